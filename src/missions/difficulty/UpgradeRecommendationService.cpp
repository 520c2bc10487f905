/*
 * Suggests one item to a player from those that a level recommends. GetRecommendation reads his
 * loadout, copies it as the state after the upgrade, and lets Recommend try either weapons or
 * outfits on that copy. Overloads of SlotOf, ValueOf and Place hide the difference between the two
 * kinds, so one template serves both. At most one slot of the copy changes.
 */
#include "missions/difficulty/UpgradeRecommendationService.h"

#include <algorithm>

#include "items/catalogue/ItemsRepository.h"

using Slot = UpgradeRecommendationSlot;

namespace {

// A weapon for another slot, such as a sidearm, gets None and is never suggested.
Slot SlotOf(const WeaponDataSO& weapon) {
  switch (weapon.AllowedSlot) {
    case EquipmentSlotTypes::Main: return Slot::MainWeapon;
    case EquipmentSlotTypes::Special: return Slot::SpecialWeapon;
    default: return Slot::None;
  }
}

Slot SlotOf(const OutfitDataSO& outfit) {
  switch (outfit.OutfitType) {
    case OutfitTypes::Headgear: return Slot::HeadItem;
    case OutfitTypes::BodyArmor: return Slot::VestItem;
    case OutfitTypes::Pants: return Slot::PantsItem;
    case OutfitTypes::Boots: return Slot::BootsItem;
    default: return Slot::None;
  }
}

// An empty slot counts as 0, so an item worth more than 0 beats it.
int ValueOf(const WeaponDataSO* weapon) { return weapon ? weapon->GetTotalDamage(-1) : 0; }
int ValueOf(const OutfitDataSO* outfit) { return outfit ? outfit->GetHealth(-1) : 0; }

// The last parameter only picks the overload. The result refers into the loadout, so writing to it
// puts the item there.
Ref<WeaponDataSO>& Place(EquipmentLoadoutState& loadout, Slot slot, const WeaponDataSO&) {
  return slot == Slot::MainWeapon ? loadout.MainWeapon : loadout.SpecialWeapon;
}

Ref<OutfitDataSO>& Place(EquipmentLoadoutState& loadout, Slot slot, const OutfitDataSO&) {
  switch (slot) {
    case Slot::HeadItem: return loadout.HeadItem;
    case Slot::PantsItem: return loadout.PantsItem;
    case Slot::BootsItem: return loadout.BootsItem;
    default: return loadout.VestItem;
  }
}

// Takes the lowest value that improves a slot, not the largest gain. With Main at 100 and Special
// at 50, offers of 90 and 130 for Main and 60 for Special are tried as 60, 90, 130, and 60 wins.
template <class T>
void Recommend(const std::vector<Ref<T>>& offered, UpgradeRecommendationResult& result) {
  std::vector<std::pair<int, T*>> candidates;  // by value; the same one twice does no harm
  for (const Ref<T>& item : offered)
    if (item && SlotOf(*item) != Slot::None) candidates.emplace_back(ValueOf(item.Get()), item.Get());
  // Stable, so of equal values the one listed first is tried first.
  std::stable_sort(candidates.begin(), candidates.end(), [](auto& a, auto& b) { return a.first < b.first; });
  for (auto [value, item] : candidates) {
    Slot slot = SlotOf(*item);
    Ref<T>& place = Place(result.AfterUpgrade, slot, *item);
    if (place == item || value <= ValueOf(place.Get())) continue;
    place = item;
    result.SuggestedItem = item;
    result.SuggestedSlot = slot;
    return;
  }
}

}  // namespace

EquipmentLoadoutState UpgradeRecommendationService::GetCurrentLoadout(const PlayerEquipment* playerEquipment) const {
  EquipmentLoadoutState loadout;
  ItemsRepository::GetFromKey(playerEquipment->GetItemFromSlot(EquipmentSlotTypes::Main), loadout.MainWeapon);
  ItemsRepository::GetFromKey(playerEquipment->GetItemFromSlot(EquipmentSlotTypes::Special), loadout.SpecialWeapon);
  ItemsRepository::GetFromKey(playerEquipment->GetOutfit(OutfitTypes::Headgear), loadout.HeadItem);
  ItemsRepository::GetFromKey(playerEquipment->GetOutfit(OutfitTypes::Pants), loadout.PantsItem);
  ItemsRepository::GetFromKey(playerEquipment->GetOutfit(OutfitTypes::Boots), loadout.BootsItem);
  ItemsRepository::GetFromKey(playerEquipment->GetOutfit(OutfitTypes::BodyArmor), loadout.VestItem);
  return loadout;
}

UpgradeRecommendationResult UpgradeRecommendationService::GetRecommendation(
    LevelDifficultyConfigSO::DifficultyTypes difficultyType, const LevelUpgradeRecommendationData& levelRecommendation,
    const PlayerEquipment* playerEquipment) const {
  UpgradeRecommendationResult result;
  // Both start alike, so without a suggestion they stay equal.
  result.Current = result.AfterUpgrade = GetCurrentLoadout(playerEquipment);
  if (difficultyType == LevelDifficultyConfigSO::DifficultyTypes::Offense)
    Recommend(levelRecommendation.Weapons, result);
  else Recommend(levelRecommendation.Outfits, result);
  return result;
}
