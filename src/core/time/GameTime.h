#pragma once

#include "Common.h"

// How time is to run for a while: it eases to TargetScale, stays there, and eases back. All in seconds of real time.
struct GameTimeScaleData {
  float TargetScale = 0.25f;
  int Priority = 0;  // the higher one wins
  float InTime = 0.45f;
  float HoldTime = 1;
  float OutTime = 0.9f;

  static GameTimeScaleData CreateDefault() { return {}; }
  static void Describe(Type<GameTimeScaleData>& type);
};

// What GameTime::AddScaleRequest returns: the way to end it early.
struct GameTimeScaleRequest {
  GameTimeScaleData Data;
  double StartTime = 0, EndTime = 0;  // Clock::Real
  bool IsStopping = false;

  double GetTotalTime() const;
  void StartRequest(double time);
  bool IsExpired(double now) const { return now >= EndTime; }
  void Stop(double time, float scale);
  // Its scale at this moment, over the scale that there would be without it.
  float Evaluate(double now, float baseScale, const Curve& inCurve, const Curve& outCurve) const;

 private:
  float EvaluateStopping(double now, float baseScale, const Curve& outCurve) const;

  double _stopTime = 0;
  float _stopScale = 1;
};

// Stops time as long as GameTime holds it. Keep it as a member: with its owner the pause ends.
struct GameTimePauseRequest : engine::Referable {};

// The only one that sets the speed of time. Whoever wants it stopped or slowed asks here; a pause stands above all
// requests, and among those the highest priority wins, then the slowest. Requests belong to the scene and end with it.
class GameTime : public Component {
 public:
  float BaseScale = 1;                        // without requests
  Curve InCurve{{0, 1, 0, 0}, {1, 0, 0, 0}};  // how much of the scale underneath shows while easing in
  Curve OutCurve = Curve::EaseInOut();        // and out

  static GameTime* Instance();  // made when the scene has none
  static float Scale();
  static bool IsPaused();

  static GameTimePauseRequest* AddPauseRequest(GameTimePauseRequest* request);
  static void RemovePauseRequest(GameTimePauseRequest* request);
  static std::shared_ptr<GameTimeScaleRequest> AddScaleRequest(const GameTimeScaleData& data);
  static void StopScaleRequest(const std::shared_ptr<GameTimeScaleRequest>& request);  // eases out from where it stands

  static void Describe(Type<GameTime>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  bool HasPauseRequests() const;
  const GameTimeScaleRequest* GetTopScaleRequestBelowPriority(double now, int64_t priority) const;
  float GetScaleBelowPriority(int64_t priority, double now) const;

  static Ref<GameTime> _instance;
  std::vector<Ref<GameTimePauseRequest>> _pauseRequests;
  std::vector<std::shared_ptr<GameTimeScaleRequest>> _scaleRequests;
  float _currentScale = 1;
};

// Slow motion for scene events.
class SlowmotionCaller : public Component {
 public:
  GameTimeScaleData ScaleData;
  bool SingleRequest = true;  // a new one ends the one before

  void Call(float duration);  // seconds at the target scale
  void Cancel();

  static void Describe(Type<SlowmotionCaller>& type);

 private:
  std::shared_ptr<GameTimeScaleRequest> _activeRequest;
};
