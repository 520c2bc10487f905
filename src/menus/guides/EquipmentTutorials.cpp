/*
 * Scripts four guided walks through the equipment menu as coroutines. A Teach that returns, early
 * or at its end, counts as done, because the base class then completes the tutorial; one that
 * awaits Postpone goes no further. In between, Begin locks the menu, and Press and PointAt lead
 * from control to control. The numbers passed to them are indices into Steps, so a tap added or
 * removed here needs the same change in that list.
 */
#include "menus/guides/EquipmentTutorials.h"

#include "core/audio/GlobalAudio.h"
#include "core/screens/DialogPopup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/tutorials/TutorialObject.h"
#include "menus/widgets/ButtonContent.h"
#include "shop/pages/Till.h"
#include "shop/upgrades/UpgradeItemDialog.h"
#include "shop/weapons/WeaponShop.h"
#include "weapons/base/WeaponDataSO.h"

using engine::RectTransform;

namespace {

WeaponDataSO* WeaponOf(std::string_view key) {
  Ref<WeaponDataSO> weapon;
  ItemsRepository::GetFromKey(key, weapon);
  return weapon.Get();
}

}  // namespace

void BuyWeaponTutorial::Describe(Type<BuyWeaponTutorial>& type) {
  type.Base<MenuTutorial>();
  type.Field("TargetWeapon", &BuyWeaponTutorial::TargetWeapon);
  type.Field("EquipButtonOrigin", &BuyWeaponTutorial::EquipButtonOrigin);
  type.Field("SlotOrigin", &BuyWeaponTutorial::SlotOrigin);
  type.Field("MissionButton", &BuyWeaponTutorial::MissionButton);
}

Routine BuyWeaponTutorial::Teach() {
  const WeaponDataSO* weapon = WeaponOf(TargetWeapon);
  // A weapon that can't be found skips this test and doesn't count as equipped.
  if (weapon && Till::Equipment().IsEquipped(weapon, weapon->AllowedSlot)) co_return;
  co_await Begin(EquipButtonOrigin);
  co_await Press(EquipButtonOrigin.Get(), 0);
  ShowInventory();
  co_await Press(SlotOrigin.Get(), 1);
  Ref<RectTransform> tile;
  co_await FindTile(TargetWeapon, tile);
  co_await Press(tile.Get(), 2);
  // The tile's click gets a frame to take effect, since PointAt postpones at once where its target
  // is inactive.
  co_await NextFrame();
  co_await Press(AreaOf(*Weapons().PurchasedEquipButton), 3);
  // Stands before the last two taps, which only lead back to the missions. Run still calls
  // Complete after them.
  Tutorial->SetAsComplete();  // in one write with the weapon
  co_await Press(AreaOf(*Weapons().CloseButton), 4);
  co_await Press(MissionButton.Get(), 5);
}

void BuyEquipTutorial::Describe(Type<BuyEquipTutorial>& type) {
  type.Base<MenuTutorial>();
  type.Field("EquipButtonOrigin", &BuyEquipTutorial::EquipButtonOrigin);
  type.Field("SlotOrigin", &BuyEquipTutorial::SlotOrigin);
}

Routine BuyEquipTutorial::Teach() {
  // With any body armour on, Teach returns before Begin, so the tutorial completes without locking
  // the screen.
  if (!Till::Equipment().GetOutfit(OutfitTypes::BodyArmor).empty()) co_return;
  co_await Begin(EquipButtonOrigin);
  co_await Press(EquipButtonOrigin.Get(), 0);
  ShowInventory();
  co_await Press(SlotOrigin.Get(), 1);
}

void UnlockWeaponTutorial::Describe(Type<UnlockWeaponTutorial>& type) {
  type.Base<MenuTutorial>();
  type.Field("TargetWeaponKey", &UnlockWeaponTutorial::TargetWeaponKey);
  type.Field("EquipButtonOrigin", &UnlockWeaponTutorial::EquipButtonOrigin);
  type.Field("EquipSlot", &UnlockWeaponTutorial::EquipSlot);
  type.Field("EndEvent", &UnlockWeaponTutorial::EndEvent);
}

Routine UnlockWeaponTutorial::Teach() {
  co_await Begin(EquipButtonOrigin);
  co_await Press(EquipButtonOrigin.Get(), 0);
  Click(*EquipSlot);  // mostly it shows that page already: a tap of his would change nothing
  Ref<RectTransform> tile;
  co_await FindTile(TargetWeaponKey, tile);
  // A missing tile is skipped here, as PointAt would postpone on it and EndEvent would then not be
  // raised.
  if (tile) co_await Press(tile.Get(), 1);
  EndEvent.Raise();
}

void UpgradeWeaponTutorial::Describe(Type<UpgradeWeaponTutorial>& type) {
  type.Base<MenuTutorial>();
  type.Field("TargetWeapon", &UpgradeWeaponTutorial::TargetWeapon);
  type.Field("WarehouseButton", &UpgradeWeaponTutorial::WarehouseButton);
}

Routine UpgradeWeaponTutorial::Teach() {
  co_await WaitForDialogs();  // he may be buying something
  WeaponDataSO* weapon = WeaponOf(TargetWeapon);
  // Postpone never returns, so below this line the weapon is not null and is his.
  if (!weapon || !ItemsRepository::Availability->IsPurchased(weapon)) co_await Postpone();
  if (weapon->Upgrades.GetUpgradeIndex(weapon) > 0) co_return;
  // Index 0 means no upgrade yet, so stage 1 is the one he is about to buy.
  const int price = weapon->Upgrades.GetUpgradeStage(1).GetPrice(GamePurchases::CurrencyTypes::Money).Value;
  if (!Till::Wallet().CanSpend("money", price)) co_await Postpone();

  co_await Begin(WarehouseButton);
  co_await Press(WarehouseButton.Get(), 0);
  Ref<RectTransform> tile;
  // Called for its wait and its scrolling. The tile is not pointed at: the next line selects the
  // weapon for him.
  co_await FindTile(weapon->Key, tile);
  Weapons().SelectItem(weapon);
  co_await Press(AreaOf(*Weapons().PurchasedUpgradeButton), 1);
  while (!Weapons().UpgradeDialog()) co_await NextFrame();
  const Ref dialog = Weapons().UpgradeDialog()->Get<UpgradeItemDialog>();
  co_await NextFrame();  // its rows are laid out
  co_await PointAt(RectTransform::Of(dialog->ParemetersContent.Get()), 2);
  if (GlobalAudio::Instance) GlobalAudio::Instance->PlayDefaultClick();  // the rows are no button
  co_await Press(AreaOf(*dialog->UpgradeButton), 3);
}
