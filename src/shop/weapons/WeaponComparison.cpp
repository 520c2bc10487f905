/*
 * Fills a panel with four whole-number figures for a selected gun, each followed by its signed
 * difference from the weapon equipped in the same slot. Show puts both weapons through the same
 * figure functions, so that a value and its difference rest on the same rounding. An item that
 * fails IsGun gets its description text instead.
 */
#include "shop/weapons/WeaponComparison.h"

#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "shop/pages/Till.h"
#include "shop/weapons/WeaponItemView.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

int Parameter(const WeaponDataSO& weapon, std::string_view key) {
  int value = 0;
  // Read at the weapon's own current upgrade index. If the table writes nothing, the caller gets
  // the 0 from above.
  weapon.Upgrades.UpgradeTable->TryGetValueI(key, weapon.Upgrades.GetUpgradeIndex(&weapon), value);
  return value;
}

int Firepower(const WeaponDataSO& weapon) { return weapon.GetTotalDamage(); }
int Damage(const WeaponDataSO& weapon) { return engine::RoundToInt(weapon.GetDamage()); }
int Ammo(const WeaponDataSO& weapon) { return Parameter(weapon, WeaponDataSO::AmmoKey); }
int Rate(const WeaponDataSO& weapon) {
  if (!weapon.IsFireType) return Parameter(weapon, WeaponDataSO::FireRateKey);
  // Damage per second over damage per hit gives hits per second, and 60 makes it a minute: 50 and
  // 5 give 600.
  return engine::RoundToInt(60 * float(weapon.GetDPS()) / weapon.GetDamage());  // flames have an interval
}

// The order counts: null is ruled out before the weapon is read, and the upgrade table is read
// only for what is upgradeable.
bool IsGun(const WeaponDataSO* weapon) { return weapon && weapon->Upgrades.IsUpgradeable() && Ammo(*weapon) > 0; }

}  // namespace

void WeaponComparison::Show(const ItemDataSO* item) {
  Self()->SetActive(item);
  if (!item) return;
  const auto* gun = dynamic_cast<const WeaponDataSO*>(item);
  Figures->SetActive(IsGun(gun));
  DescriptionView->SetText(IsGun(gun) ? "" : item->ShopData.Description);
  if (!IsGun(gun)) return;
  FirepowerNameView->SetText(WeaponItemView::TitleOf(*gun));

  Ref<WeaponDataSO> carried;
  ItemsRepository::GetFromKey(Till::Equipment().GetItemFromSlot(gun->AllowedSlot), carried);
  for (auto [view, figure] :
       {std::pair{FirepowerView, &Firepower}, {DamageView, &Damage}, {RateView, &Rate}, {AmmoView, &Ammo}}) {
    // Without a comparable gun in the slot the change is 0 and the number stands alone. A value of
    // 120 against 100 gets a green +20, 90 against 100 a red -10.
    const int value = figure(*gun), change = IsGun(carried.Get()) ? value - figure(*carried) : 0;
    if (change == 0) view->SetNumber(value);
    else
      view->SetText(
          format("{} <size=78%><color={}>{:+}</color></size>", value, change > 0 ? "#8FE06A" : "#FF8672", change));
  }
}

void WeaponComparison::Describe(Type<WeaponComparison>& type) {
  using Me = WeaponComparison;
  type.Field("Figures", &Me::Figures);
  type.Field("FirepowerNameView", &Me::FirepowerNameView);
  type.Field("FirepowerView", &Me::FirepowerView);
  type.Field("DamageView", &Me::DamageView);
  type.Field("RateView", &Me::RateView);
  type.Field("AmmoView", &Me::AmmoView);
  type.Field("DescriptionView", &Me::DescriptionView);
}
