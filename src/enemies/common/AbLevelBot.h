#pragma once

#include "Common.h"

// A bot's health and damage for each variant of the remote value "AbDifficultyTest". It stands beside the bot or his
// handler, and does nothing by itself.
class AbLevelBot : public Component {
 public:
  struct PresetData {
    int Health = 0, Damage = 0;  // 0 leaves his own

    static void Describe(Type<PresetData>& type);
  };

  std::vector<PresetData> Presets;  // a list that is too short gives its last one
  int ID = -1;                      // for authors

  static int GetPresetIndex();  // -1 without a remote configuration
  bool TryGetPreset(PresetData& preset) const;
  void ApplyPreset(PresetData preset);
  void ApplyHealth(int health);
  void ApplyWeaponDamage(int damage);  // of his first weapon, if that is a gun

  static void Describe(Type<AbLevelBot>& type);
};
