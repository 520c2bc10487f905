#pragma once

#include "enemies/humanoidbot/HBotHandler.h"

// What one of the computer's fighters wears and carries. All but the rifle may be none.
struct BotEquipmentData {
  Ref<WeaponDataSO> PrimaryWeaponData, GrenadeData;
  Ref<OutfitDataSO> Headgear, BodyArmor, Pants, Boots;

  HBotEquipmentData ToHandlerEquipment() const;

  static void Describe(Type<BotEquipmentData>& type);
};

struct BotEquipmentPreset {
  std::string Name = "Loadout";  // the nickname, unless a search gives another; empty: called after the team
  Ref<Texture> Avatar;
  BotEquipmentData Equipment;

  static void Describe(Type<BotEquipmentPreset>& type);
};

struct BotProfile {
  std::string Name;
  Ref<Texture> Avatar;

  static void Describe(Type<BotProfile>& type);
};

// The computer's fighters draw from these; two in a row never get the same one.
class PVPBotEquipmentPresets : public DataAsset {
 public:
  std::vector<BotEquipmentPreset> Presets;
  std::vector<BotProfile> Others;  // for those whose preset's name somebody else has already

  static void Describe(Type<PVPBotEquipmentPresets>& type);
};
