#pragma once

#include "Common.h"

struct GameTimeScaleRequest;

// Slows time for a moment when one kill follows close upon another. The scene calls OnKill.
class KillSeriesController : public Component {
 public:
  float MinKillTime = 2;         // seconds: kills less far apart are a series
  float TestSlowMoValue = 0.5f;  // the speed of time
  float TestSlowMoTime = 2;      // seconds of that slowed time, anew with each kill
  SceneEvent<int> SeriesEvent;   // its length, from 2 on

  void OnKill();

  static void Describe(Type<KillSeriesController>& type);

 protected:
  void OnDisable() override { EndSlowMotion(); }

 private:
  Routine SlowMotionIE();
  void EndSlowMotion();

  double _lastKillTime = 0;
  int _killCounter = 0;
  std::shared_ptr<GameTimeScaleRequest> _slowMotion;
};
