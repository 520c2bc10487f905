/*
 * Drives a kill series with raised death events and reads back the clock's scale, the lengths it
 * announces and its two banners. The fixture opens a scene with the series in it and collects the
 * announced lengths in Told. Kill raises one death, and the other helpers run frames or read a
 * banner, so the number of frames between kills is part of what is tested.
 */
#include <gtest/gtest.h>

#include "core/events/GameEvents.h"
#include "core/time/GameTime.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "world/killseries/KillSeriesController.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

struct Kills : testing::Test {
  Ref<KillSeriesController> Series;
  std::vector<int> Told;

  Kills() {
    Scenes::Open(R"({ "objects": [ { "name": "Kills", "template": "level/kills" } ] })");
    Series = Scenes::FindFirst<KillSeriesController>();
    Series->SeriesEvent.Add(nullptr, [this](int length) { Told.push_back(length); });
  }
  static void Kill(bool head = false, bool grenade = false, std::string by = "Player") {
    DamageData damage;
    damage.IsHeadshot = head;
    damage.ByGrenade = grenade;
    damage.SourceTag = by;
    GameEvents::RaiseActorDead(damage);
  }
  static float ScaleAfter(int frames) {
    while (frames--) Frame::Run();
    return Clock::Scale();
  }
  // An alpha of 0 counts as hidden, whatever the counter holds. Two results are joined in the
  // tests, so "plainX3" is a headshot banner without a number beside a grenade banner at three.
  static std::string Banner(const char* name) {
    Object* banner = Scenes::FindObject(name);
    auto* counter = banner->Find("Counter")->Get<Text>();
    return banner->Get<CanvasGroup>()->Alpha == 0 ? "none" : counter->Enabled() ? counter->Value : "plain";
  }
};

TEST_F(Kills, ASeriesSlowsTimeAnewWithEachKill) {
  Kill();
  RunFor(0.5f);
  EXPECT_EQ(Clock::Scale(), 1);
  Kill();
  EXPECT_EQ(ScaleAfter(30), 0.5f);
  Kill();
  // Slow motion is over within 44 frames of the third kill, yet it still held 66 frames after the
  // second, so the third must have begun it afresh.
  EXPECT_EQ(ScaleAfter(36), 0.5f);
  EXPECT_EQ(ScaleAfter(8), 1);
  RunFor(0.2f);
  // The series has lapsed by now. This counts as a first kill: time keeps its speed and Told gets
  // no 4.
  Kill();
  EXPECT_EQ(ScaleAfter(2), 1);
  EXPECT_EQ(Told, (std::vector{2, 3}));
}

TEST_F(Kills, SlowMotionYieldsToAPauseAndToTheLastKillAndEndsWithItsLevel) {
  Kill(), Kill();
  {
    // The request holds only as long as this scope. The hundred frames at a standstill do not use
    // up the slow motion, which is still there afterwards.
    GameTimePauseRequest pause;
    GameTime::AddPauseRequest(&pause);
    EXPECT_EQ(ScaleAfter(100), 0);
  }
  EXPECT_EQ(ScaleAfter(2), 0.5f);
  Series->SetEnabled(false);
  Kill();
  EXPECT_EQ(ScaleAfter(1), 1);

  Series->SetEnabled(true);
  GameTime::AddScaleRequest({.InTime = 0});
  Kill();
  EXPECT_EQ(ScaleAfter(45), 0.25f);
  Scenes::Open(R"({ "objects": [] })");
  EXPECT_EQ(ScaleAfter(1), 1);
}

TEST_F(Kills, EachBannerCountsItsOwnKind) {
  // A headshot tagged Bot shows no banner. The grenade kill with that tag further down does count,
  // which makes the three.
  Kill(), Kill(true, false, "Bot");
  RunFor(0.3f);
  EXPECT_EQ(Banner("Headshot") + Banner("Grenade"), "nonenone");
  Kill(true), Kill(false, true), Kill(false, true), Kill(false, true, "Bot");
  RunFor(0.3f);
  EXPECT_EQ(Banner("Headshot") + Banner("Grenade"), "plainX3");
  Kill(false, true);
  RunFor(1.1f);
  EXPECT_EQ(Banner("Headshot") + Banner("Grenade"), "noneplain");
}

}  // namespace
