#pragma once

#include "core/damage/DamageData.h"

// How much of each kind of damage an armour takes off. Kinds without a row pass whole.
class ArmorAbsorptionTableSO : public DataAsset {
 public:
  struct AbsorptionData {
    ::DamageType DamageType;
    float AbsorptionValue = 0;  // 0 nothing, 1 all
    float ArmorDamageMultiplier = 0;

    static void Describe(Type<AbsorptionData>& type);
  };
  std::vector<AbsorptionData> Items;

  bool GetAbsorptionData(const DamageType& type, AbsorptionData& row) const;  // the first row of that kind

  static void Describe(Type<ArmorAbsorptionTableSO>& type);
};

class ArmorDataSO : public DataAsset {
 public:
  Ref<ArmorAbsorptionTableSO> AbsorptionTable;

  void Absorb(const DamageData& damage, float& newDamageValue) const;  // never below 0

  static void Describe(Type<ArmorDataSO>& type);
};
