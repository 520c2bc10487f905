/*
 * Checks how remote test settings reach the game: a variant number picks rewards and a text, and
 * test groups become analytics properties. The first test changes the number between turns, and
 * the second changes the groups while the listening component lives and again after its scene is
 * gone.
 */
#include <gtest/gtest.h>

#include "analytics/AnalyticsHub.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/ui/Text.h"
#include "missions/difficulty/AbHooks.h"
#include "sdk/abtests/AbTestData.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/TessaroRemoteConfig.h"
#include "tests/World.h"

namespace {

struct Remote : TessaroRemoteConfig {
  bool GetBool(const std::string&) override { return true; }
  // Other keys give -1, so reading the wrong one would fail the turns that expect a later variant.
  int GetInt(const std::string& key) override { return key == "AbDifficultyTest" ? Variant : -1; }
  int Variant = 0;
};

TEST(AbHooks, TheRemoteValueChoosesTheVariant) {
  Scenes::Open("{}");
  Object* root = Object::Create("Root");
  AppContext::Instance = root->Add<AppContext>();
  auto* config = root->Add<GameConfig>();
  AppContext::Instance->GameConfigModule = config;
  Remote remote;
  config->RemoteConfig = &remote;
  std::vector<AbLevelRewards::RewardsEntry> variants(3);
  // The count is the index plus one, so it reveals which variant was picked.
  for (int i = 0; i < 3; ++i) variants[size_t(i)].RewardItems.emplace_back().Count = i + 1;
  auto* view = Object::Create("View")->Add<AbSideMissionView>();
  view->SetEnabled(false);
  view->InfoView = Object::Create("Text")->Add<Text>();

  struct Case {
    int Variant, Reward;
    const char* Text;
  };
  // Numbers outside a list are clamped to its ends: 7 takes the third reward and the second text,
  // -2 the first of both.
  for (Case each : {Case{1, 2, "b"}, {7, 3, "b"}, {-2, 1, "a"}}) {
    remote.Variant = each.Variant;
    std::vector<GameRewards::RewardItem> items;
    EXPECT_TRUE(AbLevelRewards::TryGetRewardItems(variants, items));
    EXPECT_EQ(items[0].Count, each.Reward);
    view->AbTexts = {"a", "b"};
    // The text is chosen on enabling, so AbTexts must be filled while the view is off.
    view->SetEnabled(true);
    EXPECT_EQ(view->InfoView->Value, each.Text);
    view->SetEnabled(false);
  }
  // Starts with one item to show that a failing call empties the list.
  std::vector<GameRewards::RewardItem> items(1);
  EXPECT_FALSE(AbLevelRewards::TryGetRewardItems({}, items));
  EXPECT_TRUE(items.empty());
  view->AbTexts.clear();
  view->SetEnabled(true);
  EXPECT_EQ(view->InfoView->Value, "");
  // The config outlives the local remote, so its pointer is cleared first.
  config->RemoteConfig = nullptr;
}

TEST(AbAnalytics, HandsTheTestGroupsOn) {
  AbTestData tests;
  tests.ABTests = {{"difficulty", "B"}, {"shop", "A"}};
  Tessaro::ServiceLocator().Bind(&tests);
  Scenes::Open(R"({ "objects": [ { "name": "Tests", "components": [ { "type": "AbAnalytics" } ] } ] })");
  Frame::Run();
  using Properties = std::map<std::string, std::string>;
  EXPECT_EQ(AnalyticsHub::AppMetricaAbProperties, (Properties{{"FBS$difficulty", "B"}, {"FBS$shop", "A"}}));
  // No frame runs before the check, so the change must arrive at once.
  tests.SetAbTestData({});
  EXPECT_TRUE(AnalyticsHub::AppMetricaAbProperties.empty());
  Scenes::Open("{}");
  tests.SetAbTestData({{"late", "A"}});
  EXPECT_TRUE(AnalyticsHub::AppMetricaAbProperties.empty());
}

}  // namespace
