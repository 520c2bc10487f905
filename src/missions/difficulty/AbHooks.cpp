/*
 * Picks the content a player sees by a remote test value, and reports the tests he is in. Rewards
 * and texts both go through one clamped choice, so a list may hold fewer variants than the test
 * has. The reporting doesn't use that value: it reads the shared test data at the start and again
 * at each update.
 */
#include "missions/difficulty/AbHooks.h"

#include "analytics/AnalyticsHub.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/ui/Text.h"
#include "sdk/abtests/AbTestData.h"
#include "sdk/kernel/Tessaro.h"

namespace {

// The bounds need at least one variant, hence the null for an empty list first. With three
// variants a value of 5 gives index 2, and -1 gives 0.
template <class T>
const T* Choose(const std::vector<T>& variants) {
  if (variants.empty()) return nullptr;
  return &variants[size_t(engine::Clamp(AbLevelRewards::GetRewardVariantIndex(), 0, int(variants.size()) - 1))];
}

}  // namespace

void AbLevelRewards::RewardsEntry::Describe(Type<RewardsEntry>& type) {
  type.Field("RewardItems", &RewardsEntry::RewardItems);
}

int AbLevelRewards::GetRewardVariantIndex() {
  GameConfig* config = AppContext::Instance ? AppContext::Instance->GameConfigModule.Get() : nullptr;
  return config && config->RemoteConfig ? config->RemoteConfig->GetInt("AbDifficultyTest") : 0;
}

bool AbLevelRewards::TryGetRewardItems(const std::vector<RewardsEntry>& collection,
                                       std::vector<GameRewards::RewardItem>& items) {
  const RewardsEntry* entry = Choose(collection);
  // Replaces what items held before, so a false answer leaves it empty.
  items = entry ? entry->RewardItems : std::vector<GameRewards::RewardItem>();
  return !items.empty();
}

void AbSideMissionView::Describe(Type<AbSideMissionView>& type) {
  type.Field("InfoView", &AbSideMissionView::InfoView);
  type.Field("AbTexts", &AbSideMissionView::AbTexts);
}

void AbSideMissionView::OnEnable() {
  const std::string* text = Choose(AbTexts);
  InfoView->SetText(text ? *text : "");
}

void AbAnalytics::OnStart() {
  _abTestData = Tessaro::ServiceLocator().Resolve<AbTestData>();
  if (!_abTestData) return;
  // Groups that are known already are reported now; Updated brings the later ones.
  Apply(*_abTestData);
  _abTestData->Updated.Add(this, &AbAnalytics::Apply);
}

void AbAnalytics::OnDestroy() {
  if (_abTestData) _abTestData->Updated.Remove(this, &AbAnalytics::Apply);
}

void AbAnalytics::Apply(const AbTestData& data) {
  // Takes back the groups set earlier once no test is active.
  if (!data.ActiveABTestsExist()) return AnalyticsHub::RemoveAppMetricaAbProperties();
  const Tessaro::Settings* settings = Tessaro::GetSettings();
  std::string_view service = "Unknown";
  if (settings && settings->PreferredRemoteConfigService == RemoteConfigServiceType::Firebase) service = "FBS";
  if (settings && settings->PreferredRemoteConfigService == RemoteConfigServiceType::GameAnalytics) service = "GMA";
  AnalyticsHub::AbProperties groups;
  // With Firebase preferred, a test named T goes out as FBS$T.
  for (const ABTest& test : data.ABTests) groups[format("{}${}", service, test.Name)] = test.Group;
  AnalyticsHub::SetAppMetricaAbProperties(std::move(groups));
}
