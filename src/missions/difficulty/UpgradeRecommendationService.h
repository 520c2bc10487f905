#pragma once

#include "items/equipment/PlayerEquipment.h"
#include "missions/campaign/LevelInfoSO.h"
#include "missions/difficulty/LevelDifficultyConfigSO.h"
#include "weapons/base/WeaponDataSO.h"

enum class UpgradeRecommendationSlot {
  None = 0,
  MainWeapon = 1,
  SpecialWeapon = 2,
  HeadItem = 3,
  PantsItem = 4,
  BootsItem = 5,
  VestItem = 6
};

// What of the player's loadout decides a level; any may be none.
struct EquipmentLoadoutState {
  Ref<WeaponDataSO> MainWeapon, SpecialWeapon;
  Ref<OutfitDataSO> HeadItem, PantsItem, BootsItem, VestItem;
};

struct UpgradeRecommendationResult {
  EquipmentLoadoutState Current;
  EquipmentLoadoutState AfterUpgrade;  // with the suggested item in its place
  Ref<ItemDataSO> SuggestedItem;       // none: nothing on offer is better than what the player has
  UpgradeRecommendationSlot SuggestedSlot = UpgradeRecommendationSlot::None;

  bool HasRecommendation() const { return bool(SuggestedItem); }
  Ref<WeaponDataSO> SuggestedWeapon() const { return dynamic_cast<WeaponDataSO*>(SuggestedItem.Get()); }
  Ref<OutfitDataSO> SuggestedOutfit() const { return dynamic_cast<OutfitDataSO*>(SuggestedItem.Get()); }
};

// Finds what would help a player through a hard level: the weakest of the level's recommended items that still beats
// what is in its slot. Weapons where the level is hard to win by force, outfits where it is hard to survive.
class UpgradeRecommendationService {
 public:
  UpgradeRecommendationResult GetRecommendation(LevelDifficultyConfigSO::DifficultyTypes difficultyType,
                                                const LevelUpgradeRecommendationData& levelRecommendation,
                                                const PlayerEquipment* playerEquipment) const;
  EquipmentLoadoutState GetCurrentLoadout(const PlayerEquipment* playerEquipment) const;
};
