#pragma once

#include "weapons/impacts/SurfaceEffects.h"

class CharmPoint;
class Weapon;
namespace engine {
class ParticleEffect;
}

// What is seen and heard of a weapon's shots and reloads, and the charm that hangs on it.
class WeaponVisuals : public Component {
 public:
  Ref<Weapon> OwnerWeapon;
  Ref<Object> Pointer;            // what its label follows in the shop
  Ref<Component> OcclusionFader;  // fades it when it comes before the camera
  Ref<CharmPoint> CharmPoint0;    // may be none
  Ref<AudioSource> ShootSource;
  std::vector<Ref<engine::ParticleEffect>> Particles;  // all of them with each shot
  std::vector<Ref<AudioClip>> ShootSounds;             // one of them, by chance
  Ref<AudioClip> ReloadStartSound, ReloadDumpSound, ReloadPutSound, ReloadShutterSound,
      ReloadEndSound;  // each may be none

  void OnShoot();
  void SetCharm(std::string_view key);  // of an item; an empty or unknown one leaves it without

  static void Describe(Type<WeaponVisuals>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void Sound(Ref<AudioClip> clip);
};

// A weapon casts a shadow in the hands, and none while it hangs on its owner or lies where he dropped it.
class WeaponShadowController : public ShadowcaserSwitcher {
 public:
  Ref<Weapon> Owner;

  static void Describe(Type<WeaponShadowController>& type);

 protected:
  void OnCreate() override;
};
