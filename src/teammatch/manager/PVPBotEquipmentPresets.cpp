/*
 * Turns a bot's equipment into the form its handler takes, and registers the fields of the
 * presets, profiles and item catalog under their names. The data passes through unchecked, so an
 * empty slot stays empty.
 */
#include "teammatch/manager/PVPBotEquipmentPresets.h"

#include "teammatch/manager/PVPItemCatalog.h"

// Copies slot by slot between two separate types. A slot added to BotEquipmentData reaches the
// handler only if it is copied here, and needs a line in Describe as well.
HBotEquipmentData BotEquipmentData::ToHandlerEquipment() const {
  HBotEquipmentData kit;
  kit.PrimaryWeaponData = PrimaryWeaponData;
  kit.GrenadeData = GrenadeData;
  kit.Headgear = Headgear;
  kit.BodyArmor = BodyArmor;
  kit.Pants = Pants;
  kit.Boots = Boots;
  return kit;
}

// The names are plain strings, so renaming a member does not change the name it is registered
// under.
void BotEquipmentData::Describe(Type<BotEquipmentData>& type) {
  type.Field("PrimaryWeaponData", &BotEquipmentData::PrimaryWeaponData);
  type.Field("GrenadeData", &BotEquipmentData::GrenadeData);
  type.Field("Headgear", &BotEquipmentData::Headgear);
  type.Field("BodyArmor", &BotEquipmentData::BodyArmor);
  type.Field("Pants", &BotEquipmentData::Pants);
  type.Field("Boots", &BotEquipmentData::Boots);
}

void BotEquipmentPreset::Describe(Type<BotEquipmentPreset>& type) {
  type.Field("Name", &BotEquipmentPreset::Name);
  type.Field("Avatar", &BotEquipmentPreset::Avatar);
  type.Field("Equipment", &BotEquipmentPreset::Equipment);
}

void BotProfile::Describe(Type<BotProfile>& type) {
  type.Field("Name", &BotProfile::Name);
  type.Field("Avatar", &BotProfile::Avatar);
}

void PVPBotEquipmentPresets::Describe(Type<PVPBotEquipmentPresets>& type) {
  type.Field("Presets", &PVPBotEquipmentPresets::Presets);
  type.Field("Others", &PVPBotEquipmentPresets::Others);
}

// The catalog's fields are registered here, beside the presets, though it has a header of its own.
void PVPItemCatalog::Describe(Type<PVPItemCatalog>& type) {
  type.Field("Rifles", &PVPItemCatalog::Rifles);
  type.Field("Pistols", &PVPItemCatalog::Pistols);
  type.Field("Shotguns", &PVPItemCatalog::Shotguns);
  type.Field("Heavy", &PVPItemCatalog::Heavy);
  type.Field("Grenades", &PVPItemCatalog::Grenades);
  type.Field("Headgear", &PVPItemCatalog::Headgear);
  type.Field("BodyArmor", &PVPItemCatalog::BodyArmor);
  type.Field("Pants", &PVPItemCatalog::Pants);
  type.Field("Boots", &PVPItemCatalog::Boots);
}
