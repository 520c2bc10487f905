#pragma once

#include "Common.h"

namespace engine {
class ParticleEffect;
}

// Lets a vehicle's speed be seen and heard, whatever moves it. Switched off, it raises no dust and its motor stops.
class DrivingEffects : public Component {
 public:
  float FullSpeed = 10;              // metres a second
  Ref<engine::ParticleEffect> Dust;  // has its authored rate at full speed, and none at rest
  Ref<AudioSource> Motor;            // may be none
  Vec2 Pitch{0.8f, 1.5f};            // at rest, and at full speed

  static void Describe(Type<DrivingEffects>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override { _lastPosition = Self()->Position(); }
  void OnFrame() override;
  void OnDisable() override;

 private:
  float _fullRate = 0, _pace = 0;  // the last from 0 to 1
  Vec3 _lastPosition;
};

// Keeps a rotor's dust on the ground below it: the nearer that is, the more there is.
class Downwash : public Component {
 public:
  Ref<engine::ParticleEffect> Dust;  // has its authored rate at no height
  float Reach = 12;                  // metres

  static void Describe(Type<Downwash>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  float _fullRate = 0;
};
