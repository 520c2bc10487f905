#include "world/killseries/KillSeriesController.h"

#include "core/time/GameTime.h"

void KillSeriesController::OnKill() {
  if (!EnabledAndActive()) return;
  double now = Clock::Game();
  _killCounter = now < std::exchange(_lastKillTime, now) + MinKillTime ? _killCounter + 1 : 1;
  if (_killCounter < 2) return;
  EndSlowMotion();
  StartRoutine(SlowMotionIE());
  Log::Info(format("KillCounter: {}", _killCounter));
  SeriesEvent.Raise(_killCounter);
}

// The request has no end of its own, since that would be in real time and pass during a pause. It lies beneath all
// others, so that the slow motion which a level asks for takes over from it.
Routine KillSeriesController::SlowMotionIE() {
  _slowMotion = GameTime::AddScaleRequest(
      {.TargetScale = TestSlowMoValue, .Priority = -1, .InTime = 0, .HoldTime = INFINITY, .OutTime = 0});
  co_await Seconds(TestSlowMoTime);
  EndSlowMotion();
}

void KillSeriesController::EndSlowMotion() {
  StopAllRoutines();
  GameTime::StopScaleRequest(std::exchange(_slowMotion, nullptr));
}

void KillSeriesController::Describe(Type<KillSeriesController>& type) {
  type.Field("MinKillTime", &KillSeriesController::MinKillTime);
  type.Field("TestSlowMoValue", &KillSeriesController::TestSlowMoValue);
  type.Field("TestSlowMoTime", &KillSeriesController::TestSlowMoTime);
  type.Field("SeriesEvent", &KillSeriesController::SeriesEvent);
  type.Operation("OnKill", &KillSeriesController::OnKill);
}
