/*
 * Gives a worn item's health from its upgrade table, and passes damage through its armour.
 */
#include "items/catalogue/OutfitDataSO.h"

#include "characters/damage/ArmorDataSO.h"

int OutfitDataSO::GetHealth(int upgradeIndex) const { return Upgrades.GetParameterI(this, "Health", 0, upgradeIndex); }

DamageData OutfitDataSO::DamageAbsorb(const DamageData& damage) const {
  DamageData left = damage;
  // Armor gets the untouched damage along with the value to be lowered; without Armor the damage
  // comes back as it was.
  if (Armor) Armor->Absorb(damage, left.Value);
  return left;
}

void OutfitDataSO::Describe(Type<OutfitDataSO>& type) {
  type.Base<ItemDataSO>();
  type.Field("ModelType", &OutfitDataSO::ModelType);
  type.Field("OutfitType", &OutfitDataSO::OutfitType);
  type.Field("Armor", &OutfitDataSO::Armor);
}
