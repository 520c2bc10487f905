/*
 * Checks how scale requests and pauses together decide the clock's scale. The tests make a
 * request, run frames and read the scale back, since a request takes effect as frames run. Waits
 * go by the real clock, because the game time under test may be slowed or stopped. A pause gives 0
 * whatever the requests say, and when none is left the scale is 1 again.
 */
#include <gtest/gtest.h>

#include "core/audio/GameAudioTime.h"
#include "core/time/GameTime.h"
#include "tests/World.h"

namespace {

// Runs for real seconds, game time may stand still.
void Pass(double seconds) {
  // The small allowance keeps rounding errors from costing an extra frame.
  for (double end = Clock::Real() + seconds - 1e-6; Clock::Real() < end;) Frame::Run();
}

void Start() {
  Scenes::Open(R"({ "objects": [ { "name": "Time", "components": [ { "type": "GameTime" } ] } ] })");
  Frame::Run();
}

TEST(GameTime, EasesIntoSlowMotionAndBack) {
  Start();
  GameTime::AddScaleRequest(GameTimeScaleData::CreateDefault());
  double begin = Clock::Real();
  struct Moment {
    double Time;
    float Scale;
  };
  // The scale reaches 0.25 by 0.46 seconds, still holds at 1.44 and is halfway back at 1.9: (0.25
  // + 1) / 2 = 0.625.
  for (Moment each : {Moment{0.22, 0.64f}, {0.46, 0.25f}, {1.44, 0.25f}, {1.9, 0.625f}, {2.4, 1}}) {
    // Each wait is measured from the beginning, so frame lengths don't add up to a drift.
    Pass(begin + each.Time - Clock::Real());
    EXPECT_NEAR(Clock::Scale(), each.Scale, 0.02f) << each.Time;
    EXPECT_EQ(GameTime::Scale(), Clock::Scale());
  }
}

TEST(GameTime, HigherPrioritiesAndSlowerRequestsWin) {
  Start();
  auto hold = [](float target, int priority, float seconds) {
    // The fields are target, priority, and the seconds to ease in, hold and ease out. Zeros for
    // easing make the scale jump.
    auto request = GameTime::AddScaleRequest({target, priority, 0, seconds, 0});
    Frame::Run();
    return request;
  };
  hold(0.5f, 0, 10);
  EXPECT_EQ(Clock::Scale(), 0.5f);
  auto slower = hold(0.25f, 0, 1e30f);
  EXPECT_EQ(Clock::Scale(), 0.25f);
  // Priority comes before slowness: 2 wins over 0.25 for its one second, then 0.25 returns.
  hold(2, 1, 1);
  EXPECT_EQ(Clock::Scale(), 2);
  Pass(1.1);
  EXPECT_EQ(Clock::Scale(), 0.25f);
  GameTime::StopScaleRequest(slower);
  GameTime::StopScaleRequest(slower);
  Frame::Run();
  EXPECT_EQ(Clock::Scale(), 0.5f);
}

TEST(GameTime, AStoppedRequestEasesOutFromWhereItStands) {
  Start();
  auto request = GameTime::AddScaleRequest({0, 0, 1, 5, 1});
  Pass(0.5);
  float half = Clock::Scale();
  EXPECT_NEAR(half, 0.5f, 0.05f);
  GameTime::StopScaleRequest(request);
  Frame::Run();
  // Easing out starts from about 0.5, not from the target 0, and takes its full second: halfway
  // through, the scale is about 0.75.
  EXPECT_NEAR(Clock::Scale(), half, 0.05f);
  Pass(0.5);
  EXPECT_NEAR(Clock::Scale(), (1 + half) / 2, 0.05f);
  Pass(0.55);
  EXPECT_EQ(Clock::Scale(), 1);
}

TEST(GameTime, PausesStandAboveAllAndEndWithTheirOwners) {
  Start();
  GameTime::AddScaleRequest({0.5f, 9, 0, 100, 0});
  GameTimePauseRequest menu;
  GameTime::AddPauseRequest(&menu);
  // Adding the same pause twice counts once, as the single removal below is enough.
  GameTime::AddPauseRequest(&menu);
  {
    GameTimePauseRequest dialog;
    GameTime::AddPauseRequest(&dialog);
    Frame::Run();
    EXPECT_EQ(Clock::Scale(), 0);
    GameTime::RemovePauseRequest(&menu);
    // Only dialog holds the pause now, and its destructor lifts it at the closing brace.
    EXPECT_TRUE(GameTime::IsPaused());
  }
  EXPECT_FALSE(GameTime::IsPaused());
  Frame::Run();
  EXPECT_EQ(Clock::Scale(), 0.5f);
  EXPECT_THROW(GameTime::AddPauseRequest(nullptr), std::invalid_argument);
}

// A player who left a level from its pause menu once found the next scene frozen.
TEST(GameTime, RunsAgainAfterAPausedSceneIsLeft) {
  Start();
  GameTimePauseRequest menu;
  GameTime::AddPauseRequest(&menu);
  Frame::Run();
  Scenes::Open("{}");
  // The GameTime that knew this pause ended with its scene. Removing the pause must neither fail
  // nor create a new one.
  GameTime::RemovePauseRequest(&menu);
  EXPECT_EQ(Scenes::FindFirst<GameTime>(), nullptr);
  EXPECT_EQ(Clock::Scale(), 1);
  EXPECT_FALSE(GameTime::IsPaused());  // asking makes one
  EXPECT_NE(Scenes::FindFirst<GameTime>(), nullptr);
}

TEST(SlowmotionCaller, ReplacesItsOwnRequest) {
  Start();
  auto* caller = Object::Create("Slow")->Add<SlowmotionCaller>();
  caller->ScaleData = {0.5f, 0, 0, 1, 0};
  // The argument replaces the one second of hold in ScaleData. The second call comes at 1 and
  // lasts until 3, so the scale still holds at 2.5, when the first would have ended at 2.
  caller->Call(2);
  Pass(1);
  caller->Call(2);
  Pass(1.5);
  EXPECT_EQ(Clock::Scale(), 0.5f);
  caller->Cancel();
  Frame::Run(2);
  EXPECT_EQ(Clock::Scale(), 1);
}

TEST(GameAudioTime, LetsSoundsFollowTime) {
  Start();
  auto* mixer = static_cast<AudioMixer*>(Types::Of<AudioMixer>().Make());
  Object::Create("Sound")->Add<GameAudioTime>()->Mixer = mixer;
  GameTime::AddScaleRequest({0.5f, 0, 0, 1, 0});
  Frame::Run(3);
  EXPECT_EQ(mixer->Pitch, 0.5f);
  mixer->Pitch = 3;  // by someone else: it is left alone until time changes
  Frame::Run();
  EXPECT_EQ(mixer->Pitch, 3);
}

}  // namespace
