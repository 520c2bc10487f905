#pragma once

#include "Common.h"
#include "core/control/SimplePID.h"

class UILineRenderer;

// How a drone flies: it tilts towards its goal and drifts the way that it tilts, climbs, and turns to where it looks.
// Its loops work along the world's axes, not its own. A paused frame changes nothing.
class Quadrocopter : public Component {
 public:
  std::vector<Ref<Object>> Rotors;  // the first two turn one way, the others the other
  float RotorsSpeed = 1000;         // degrees a second
  Ref<Object> FollowTarget;         // none: it holds a point
  bool LookAimTarget = false;       // while it follows it looks at AimTarget, if there is one
  Ref<Object> AimTarget;

  SimplePID ForwardPID, StrafePID, YawPID, HeightPID;  // YawPID is unused
  float InputSmooth = 5;                               // share a second by which it follows their outputs
  float RollsSpeed = 100;                              // degrees a second for an output of 1
  float YawSpeed = 10, YawChangeSpeed = 2;  // degrees a second at most, and the share of that gained a second
  float HeightSpeed = 10;                   // metres a second for an output of 1
  float MoveSpeed = 5;                      // metres a second, times the sine of its tilt
  float MaxRolls = 20;                      // degrees
  float NoisePower = 0.5f, NoiseTime = 2;   // its goal sways to the left and back: metres, seconds

  // For tuning: with both, they show how far it is off what it follows.
  Ref<UILineRenderer> PIDDebugX, PIDDebugZ;
  float PIDGraphScaleX = 2, PIDGraphScaleY = 10;
  float PIDDebugUpdateDelay = 0.5f;  // seconds

  void MoveTo(Vec3 targetPosition);  // and stays there
  void Follow(Object* target);       // none: it stays where it is
  void Yaw(float input);             // turns for one frame; -1 to 1
  void YawUpdate(float targetHeading);
  float YawAngleError() const { return _yawAngleError; }  // a quarter of the degrees that it has yet to turn
  static float ClampAngle(float value, float limit);      // a value from 0 to 360

  static void Describe(Type<Quadrocopter>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void Look();
  void Steer(float step);
  void UpdateGraphs(float step);

  Vec3 _targetPosition, _lookTarget, _vectorToTarget;
  Vec3 _inputSmooth, _thrustVector;
  float _noiseTime = 0, _yawVector = 0, _yawAngleError = 0;
  float _PIDDebugUpdateTimer = 0;
  std::vector<Vec2> _pidDebugPointsX, _pidDebugPointsZ;
};
