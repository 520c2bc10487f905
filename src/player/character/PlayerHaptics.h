#pragma once

#include "core/damage/DamageData.h"
#include "core/device/HapticImpulse.h"

class PlayerHumanoid;
class Weapon;

// Lets the player's hand feel his hits, the steps of his reloading and what blows up near him, as far as the game's
// setting allows vibration.
class PlayerHaptics : public Component {
 public:
  virtual bool IsEnabled() const;

  void Hit() { Play(HapticPreset::LightImpact); }
  void Headshot() { Play(HapticPreset::RigidImpact); }
  void Play(HapticPreset preset) { Play(nullptr, 1, preset); }
  void Play(HapticClip* clip, float level, HapticPreset fallbackPreset);  // no device plays clips: the preset counts

  static void Describe(Type<PlayerHaptics>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnWeaponHit(Weapon*, std::string, DamageData damage);
  void OnHeadshot(DamageData damage);
  void OnImpulse(HapticImpulse impulse);
  void OnReloadStep() { Play(HapticPreset::Selection); }

  Ref<PlayerHumanoid> _player;  // authored
  double _headshotTime = -1;
};
