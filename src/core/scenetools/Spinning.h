#pragma once

#include "Common.h"

// Turns its object about its own axes, without end.
class AxisRotate : public Component {
 public:
  Vec3 Rotation;  // degrees a second

  void Reset() { Self()->SetRotation(Quat::Identity); }

  static void Describe(Type<AxisRotate>& type);

 protected:
  void OnFrame() override;
};

// The same, and can be stopped: then it turns on to where it began, ever slower.
class AxisRotator : public Component {
 public:
  Vec3 Speeds;                // degrees a second
  bool StopAtZero = false;    // else it stops where it is
  float MaxStopTime = 0.25f;  // seconds in which it would reach its beginning if it didn't slow down
  bool IsPlaying = false;

  void Play() { IsPlaying = true; }
  void Stop() { IsPlaying = false; }

  static void Describe(Type<AxisRotator>& type);

 protected:
  void OnFrame() override;

 private:
  float WindBack(float angle, float speed) const;
};

// Looks at something, upright.
class SimpleLookAt : public Component {
 public:
  Ref<Object> Target;

  static void Describe(Type<SimpleLookAt>& type);

 protected:
  void OnLateFrame() override;
};
