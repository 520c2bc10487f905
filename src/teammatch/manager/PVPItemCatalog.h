#pragma once

#include "Common.h"

class OutfitDataSO;
class WeaponDataSO;

// The items that a match's authors chose from, kept with its other data. No code reads it.
class PVPItemCatalog : public DataAsset {
 public:
  std::vector<Ref<WeaponDataSO>> Rifles, Pistols, Shotguns, Heavy, Grenades;
  std::vector<Ref<OutfitDataSO>> Headgear, BodyArmor, Pants, Boots;

  static void Describe(Type<PVPItemCatalog>& type);
};
