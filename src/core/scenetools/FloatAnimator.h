#pragma once

#include "Common.h"

// Runs a number along a curve and tells a scene about it: a lamp that lights up, a gauge that swings.
class FloatAnimator : public Component {
 public:
  engine::Curve Curve;   // over the run from 0 to 1
  float Multiplier = 1;  // on what the curve gives
  float AnimTime = 1;    // seconds
  SceneEvent<float> StartEvent, TickEvent, EndEvent;

  void Play();
  void CancePlay();  // ends it with the curve's last value; also after it had ended by itself
  float GetCurvedValue(float value) const { return Curve.Evaluate(value) * Multiplier; }

  static void Describe(Type<FloatAnimator>& type);

 protected:
  void OnDisable() override { CancePlay(); }

 private:
  Routine Run();
  void RaiseEnd();

  bool _hasPlayed = false, _isEnding = false;
  engine::RoutineHandle _run;
};
