#pragma once

#include "items/catalogue/ItemDataSO.h"
#include "items/catalogue/OutfitTypes.h"

class ArmorDataSO;
struct DamageData;

// Something to wear. Its upgrade table's "Health" (Int) is the health that it adds at each level. Headgear with a
// static parameter "GasFilter", whatever its value, keeps gas off.
class OutfitDataSO : public ItemDataSO {
 public:
  enum class ConnectTypes { Object = 0, Skinned = 1 };  // a thing of its own, or bound to the character's skeleton

  ConnectTypes ModelType = ConnectTypes::Object;
  OutfitTypes OutfitType = OutfitTypes::None;
  Ref<ArmorDataSO> Armor;  // takes off some of the damage; may be none

  bool GasFilter() const { return GetStaticParameter("GasFilter"); }
  int GetHealth(int upgradeIndex = -1) const;               // below 0: at the item's current level
  DamageData DamageAbsorb(const DamageData& damage) const;  // what is left of it

  static void Describe(Type<OutfitDataSO>& type);
};
constexpr auto EnumNames(OutfitDataSO::ConnectTypes) {
  return std::to_array<EnumName>({{"Object", 0}, {"Skinned", 1}});
}
