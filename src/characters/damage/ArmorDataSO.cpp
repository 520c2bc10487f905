/*
 * Reduces damage by the share that the armour's table gives for its kind: ArmorDataSO looks up the
 * row and applies it, while the table only searches.
 */
#include "characters/damage/ArmorDataSO.h"

#include <algorithm>

bool ArmorAbsorptionTableSO::GetAbsorptionData(const DamageType& type, AbsorptionData& row) const {
  auto found =
      std::find_if(Items.begin(), Items.end(), [&](const AbsorptionData& item) { return item.DamageType == type; });
  // A miss also clears the caller's row, so no old values stay in it.
  row = found == Items.end() ? AbsorptionData() : *found;
  return found != Items.end();
}

void ArmorDataSO::Absorb(const DamageData& damage, float& newDamageValue) const {
  newDamageValue = damage.Value;
  ArmorAbsorptionTableSO::AbsorptionData row;
  // With 0.25, 40 damage becomes 30; a value above 1 would go negative, hence the floor at 0.
  if (AbsorptionTable && AbsorptionTable->GetAbsorptionData(damage.Type, row))
    newDamageValue = std::max(0.f, damage.Value - damage.Value * row.AbsorptionValue);
}

void ArmorAbsorptionTableSO::AbsorptionData::Describe(Type<AbsorptionData>& type) {
  type.Field("DamageType", &AbsorptionData::DamageType);
  type.Field("AbsorptionValue", &AbsorptionData::AbsorptionValue);
  type.Field("ArmorDamageMultiplier", &AbsorptionData::ArmorDamageMultiplier);
}

void ArmorAbsorptionTableSO::Describe(Type<ArmorAbsorptionTableSO>& type) {
  type.Field("Items", &ArmorAbsorptionTableSO::Items);
}

void ArmorDataSO::Describe(Type<ArmorDataSO>& type) { type.Field("AbsorptionTable", &ArmorDataSO::AbsorptionTable); }
