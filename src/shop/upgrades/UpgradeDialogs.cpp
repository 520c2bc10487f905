/*
 * Fills in what the shared upgrade dialog leaves open for weapons and for outfits: the slot, how
 * to equip, the main figure and the analytics call. SetData stores the slot and hands the item to
 * SetItem, and the base class then calls back into these overrides while it draws or after it has
 * sold a level. Equipping goes through the equipment object that Till gives out, followed by a
 * redraw.
 */
#include "shop/upgrades/UpgradeDialogs.h"

#include "analytics/AnalyticsHub.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "items/catalogue/OutfitDataSO.h"
#include "shop/pages/Till.h"
#include "weapons/base/WeaponDataSO.h"

// --- weapons ---------------------------------------------------------------------------------------------------------

namespace {

// IsUpgradeable is asked first because the table is dereferenced right after it.
bool HasMagazine(const WeaponDataSO& weapon) {
  return weapon.Upgrades.IsUpgradeable() && weapon.Upgrades.UpgradeTable->GetParameter(WeaponDataSO::AmmoKey);
}

}  // namespace

void UpgradeWeaponDialog::SetData(WeaponDataSO* itemData, EquipmentSlotTypes slotType) {
  TargetSlot = slotType;
  SetItem(itemData);
}

// The cast holds because SetData, which hands the item to SetItem, takes nothing but a
// WeaponDataSO.
WeaponDataSO* UpgradeWeaponDialog::GetItem() const { return static_cast<WeaponDataSO*>(Item().Get()); }

bool UpgradeWeaponDialog::IsEquipped() const { return Till::Equipment().GetItemFromSlot(TargetSlot) == Item()->Key; }

void UpgradeWeaponDialog::EquipClick() {
  Till::Equipment().SetItemToSlot(Item()->Key, TargetSlot);
  UpdateView();
}

void UpgradeWeaponDialog::UnEquipClick() {
  // Without this test the click would empty a slot that holds some other weapon.
  if (!IsEquipped()) return;
  Till::Equipment().SetItemToSlot("", TargetSlot);
  UpdateView();
}

float UpgradeWeaponDialog::MainStatAt(int level) const {
  const WeaponDataSO& weapon = *GetItem();
  // The same test serves both the present and the next figure, so the two stay comparable.
  return HasMagazine(weapon) ? float(weapon.GetTotalDamage(level)) : weapon.GetDamage(level);
}

UpgradeItemDialog::Row UpgradeWeaponDialog::BuildParameterView(const UpgradeTableSO& upgradeTable,
                                                               const UpgradeableParameter& parameter, int currentIndex,
                                                               int nextIndex) const {
  if (parameter.PPKey != WeaponDataSO::AmmoKey)
    return UpgradeItemDialog::BuildParameterView(upgradeTable, parameter, currentIndex, nextIndex);
  auto text = [&](int level) {
    const int magazine = parameter.GetValueI(level);
    if (AppContext::Instance->GameConfigModule->InfinitePlayerReserve()) return std::to_string(magazine);
    const UpgradeableParameter* reserves = upgradeTable.GetParameter(WeaponDataSO::AmmoReserveKey);
    const int reserve = reserves ? reserves->GetValueI(level) : 0;
    // A magazine of 30 with a reserve of 90 reads "30 x 90", and with a negative reserve "30 x ∞".
    // A table without a reserve row counts as 0.
    return format("{} x {}", magazine, reserve < 0 ? "∞" : std::to_string(reserve));
  };
  // Equal indexes mean that there is no further level to show.
  return {"Ammo", text(currentIndex), currentIndex == nextIndex ? Maximum : text(nextIndex)};
}

void UpgradeWeaponDialog::OnUpgraded() { AnalyticsHub::update_weapon(*Item(), "upgrade", "buy", "weapon_dialog"); }

// --- outfits ---------------------------------------------------------------------------------------------------------

void UpgradeOutfitDialog::SetData(OutfitDataSO* itemData, OutfitTypes slotType) {
  TargetSlot = slotType;
  SetItem(itemData);
}

OutfitDataSO* UpgradeOutfitDialog::GetItem() const { return static_cast<OutfitDataSO*>(Item().Get()); }

bool UpgradeOutfitDialog::IsEquipped() const { return Till::Equipment().GetOutfit(TargetSlot) == Item()->Key; }

void UpgradeOutfitDialog::EquipClick() {
  Till::Equipment().SetOutfit(Item()->Key, TargetSlot);
  UpdateView();
}

void UpgradeOutfitDialog::UnEquipClick() {
  // As with weapons, an outfit that is not worn must not clear what is in the slot.
  if (!IsEquipped()) return;
  Till::Equipment().SetOutfit("", TargetSlot);
  UpdateView();
}

float UpgradeOutfitDialog::GetMainStat() const { return float(GetItem()->GetHealth(-1)); }
float UpgradeOutfitDialog::GetMainStatNext() const { return float(GetItem()->GetHealth(NextLevel())); }

void UpgradeOutfitDialog::OnUpgraded() { AnalyticsHub::update_equipment(*Item(), "upgrade", "buy", "outfit_dialog"); }
