#pragma once

#include "Common.h"

class Humanoid;

// Stands on top of a level's camera rig and names its shakers.
class GameCamera : public Component {
 public:
  Ref<Object> StepShaker, WeaponShaker;

  static void Describe(Type<GameCamera>& type);
};

// The shakers pass on what the level's player does, for an ImpulseSource to shake the picture. They are silent outside
// a level, and while their object is switched off.

class PlayerCamera_StepShaker : public Component {
 public:
  SceneEvent<> StepEvent;  // not in a scripted scene

  static void Describe(Type<PlayerCamera_StepShaker>& type);

 protected:
  void OnStart() override;

 private:
  void OnStep();

  Ref<Humanoid> _player;
};

class PlayerCamera_WeaponShaker : public Component {
 public:
  SceneEvent<float> ShotEvent;  // with the weapon's RecoilPower

  static void Describe(Type<PlayerCamera_WeaponShaker>& type);

 protected:
  void OnStart() override;

 private:
  void OnShoot();

  Ref<Humanoid> _player;
};
