/*
 * Draws the saved loadout on the inventory's tiles and turns taps on them into calls on the
 * equipment screen. Init wires the taps, while UpdateSlots redraws all tiles from
 * Till::Equipment() when the component is enabled, when the page opens and whenever the equipment
 * reports a change in between. A slot that depends on a location is checked twice: when its tile
 * is drawn, for the lock, and again at the tap, to choose between the section and the unlock
 * dialog.
 */
#include "shop/equipment/PlayerEquipmentScreen.h"

#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "menus/preview/TouchWidgets.h"
#include "missions/campaign/LocationsService.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/equipment/EquipmentScreen.h"
#include "shop/equipment/EquipmentSlotUnlockDialog.h"
#include "shop/pages/Till.h"
#include "weapons/base/WeaponDataSO.h"

using Slot = EquipmentSlotTypes;

namespace {

// The reference starts out null and is returned as it is if GetFromKey doesn't fill it. Callers
// take null for an empty slot and mostly pass it straight on, so a tile's SetData has to accept
// null.
template <class T = ItemDataSO>
T* Find(std::string_view key) {
  Ref<T> item;
  ItemsRepository::GetFromKey(key, item);
  return item.Get();
}

const PlayerEquipmentConfigSO::EquipSlotUnlockData& Unlocks() { return Till::Equipment().Config->EquipSlotUnlock; }

// An empty slot has no item to point the ammo section at, so the section is then opened without
// one.
void ShowAmmoWithSlotItem(EquipmentScreen& screen, Slot slot) {
  ItemDataSO* item = Find(Till::Equipment().GetItemFromSlot(slot));
  item ? screen.ShowAmmoWithItem(item) : screen.ShowAmmo();
}

void ShowWeapon(Slot slot, EquipMenu_WeaponSlot& tile, EquipMenu_ItemSlot& charm, EquipMenu_ItemSlot& ammo) {
  auto* weapon = Find<WeaponDataSO>(Till::Equipment().GetItemFromSlot(slot));
  tile.SetData(weapon);
  // The pointer serves as the flag: a null weapon hides both tiles. The return below then skips
  // filling them, so they keep their former content while hidden.
  charm.Self()->SetActive(weapon);
  ammo.Self()->SetActive(weapon);
  if (!weapon) return;
  charm.SetData(Find(Till::Equipment().GetCharm(slot)));
  ammo.SetLocked(true);
}

}  // namespace

// Both arguments must outlive the taps, as the handlers added here run long after this returns.
// They are added on each call and not removed, so a second call would make one tap act twice.
void PlayerEquipmentScreen::Init(EquipmentPreviewController* previewController, EquipmentScreen* equipmentScreen) {
  _equipmentScreen = equipmentScreen;
  PlayerRotator->Target = previewController->GetPreviewTransform();

  OnClick(*MainSlot, &EquipmentScreen::ShowMainWeapon);
  OnClick(*SpecialSlot, &EquipmentScreen::ShowSpecialWeapon);
  OnClick(*SidearmSlot, &EquipmentScreen::ShowSidearmWeapon);
  OnClick(*OutfitSlotHead, &EquipmentScreen::ShowHead);
  OnClick(*OutfitSlotBody, &EquipmentScreen::ShowBody);
  // The slot's item is read at the tap and not here, so the section opens for what is equipped at
  // that moment.
  OnClick(*ThrowSlot1, [](EquipmentScreen& screen) { ShowAmmoWithSlotItem(screen, Slot::Throwable1); });
  OnClick(*UsageSlot1, [](EquipmentScreen& screen) { ShowAmmoWithSlotItem(screen, Slot::Utility1); });
  // The lock is tested at the tap as well, so a location that opens after Init lets the tap
  // through with no new wiring. Both charm tiles depend on the same location index.
  OnClick(*MainCharmSlot, [this](EquipmentScreen& screen) {
    if (TryOpenSlot(Unlocks().CharmLocationIndex)) screen.ShowCharms(Slot::Main);
  });
  OnClick(*SpecialCharmSlot, [this](EquipmentScreen& screen) {
    if (TryOpenSlot(Unlocks().CharmLocationIndex)) screen.ShowCharms(Slot::Special);
  });
  OnClick(*OutfitSlotPants, [this](EquipmentScreen& screen) {
    if (TryOpenSlot(Unlocks().PantsLocationIndex)) screen.ShowLegs();
  });
  OnClick(*OutfitSlotBoots, [this](EquipmentScreen& screen) {
    if (TryOpenSlot(Unlocks().BootsLocationIndex)) screen.ShowFoot();
  });
  OnClick(*ClothSkinSlot, [this](EquipmentScreen& screen) {
    if (TryOpenSlot(Unlocks().SkinLocationIndex)) screen.ShowCloth();
  });
}

// Wraps an action for one tile's button. The handler takes its own copy of the function, because
// the parameter ends with this call, and it reads _equipmentScreen at each tap, doing nothing
// while that is null.
void PlayerEquipmentScreen::OnClick(const EquipMenu_Slot& slot, std::function<void(EquipmentScreen&)> open) {
  Ref(slot.Get<engine::Button>())->Click.Add(this, [this, open] {
    if (_equipmentScreen) open(*_equipmentScreen);
  });
}

// Returns true when the tap may go on. For a locked location it also opens the dialog, so it suits
// an answer to a tap and not a plain query; UpdateSlots asks LocationsService directly instead.
bool PlayerEquipmentScreen::TryOpenSlot(int locationIndex) const {
  if (LocationsService::IsLocationUnlocked(locationIndex)) return true;
  EquipmentSlotUnlockDialog::Open(_slotUnlockDialog, locationIndex);
  return false;
}

void PlayerEquipmentScreen::OnEnable() {
  Till::Equipment().EquipChangedEvent.Add(this, &PlayerEquipmentScreen::UpdateSlots);
  // Changes are heard only while the page is enabled, so this catches up with those made in the
  // meantime.
  UpdateSlots();
}

void PlayerEquipmentScreen::OnDisable() {
  // The till may already be closed when the page is disabled, and its equipment is then not asked
  // for.
  if (Till::IsOpen()) Till::Equipment().EquipChangedEvent.Remove(this, &PlayerEquipmentScreen::UpdateSlots);
  if (PlayerRotator) PlayerRotator->ResetInertia();
}

// The state is ignored: this page has no tabs of its own and draws the same tiles whichever slot
// is named.
void PlayerEquipmentScreen::OnOpen(EquipmentViewState) {
  ScreenView()->Show();
  UpdateSlots();
}

void PlayerEquipmentScreen::UpdateSlots() {
  const PlayerEquipment& equipment = Till::Equipment();
  auto locked = [](int locationIndex) { return !LocationsService::IsLocationUnlocked(locationIndex); };
  // A lock doesn't depend on what the slot holds: a locked tile is still given its saved item
  // further down.
  MainCharmSlot->SetLocked(locked(Unlocks().CharmLocationIndex));
  SpecialCharmSlot->SetLocked(locked(Unlocks().CharmLocationIndex));
  OutfitSlotPants->SetLocked(locked(Unlocks().PantsLocationIndex));
  OutfitSlotBoots->SetLocked(locked(Unlocks().BootsLocationIndex));
  ClothSkinSlot->SetLocked(locked(Unlocks().SkinLocationIndex));

  ShowWeapon(Slot::Main, *MainSlot, *MainCharmSlot, *MainAmmoSlot);
  ShowWeapon(Slot::Special, *SpecialSlot, *SpecialCharmSlot, *SpecialAmmoSlot);
  // The sidearm has no charm or ammunition tile, so it is filled directly and not through
  // ShowWeapon.
  SidearmSlot->SetData(Find<WeaponDataSO>(equipment.GetItemFromSlot(Slot::Sidearm)));
  OutfitSlotHead->SetData(Find<OutfitDataSO>(equipment.GetOutfit(OutfitTypes::Headgear)));
  OutfitSlotBody->SetData(Find<OutfitDataSO>(equipment.GetOutfit(OutfitTypes::BodyArmor)));
  OutfitSlotPants->SetData(Find<OutfitDataSO>(equipment.GetOutfit(OutfitTypes::Pants)));
  OutfitSlotBoots->SetData(Find<OutfitDataSO>(equipment.GetOutfit(OutfitTypes::Boots)));
  ThrowSlot1->SetData(Find(equipment.GetItemFromSlot(Slot::Throwable1)));
  UsageSlot1->SetData(Find(equipment.GetItemFromSlot(Slot::Utility1)));
  ClothSkinSlot->SetData(Find(equipment.GetSkin()));

  HealthView->SetNumber(equipment.GetTotalPlayerHealth());
  FirepowerView->SetNumber(equipment.GetTotalDamage());
}

void PlayerEquipmentScreen::Describe(Type<PlayerEquipmentScreen>& type) {
  using Me = PlayerEquipmentScreen;
  type.Base<EquipmentScreenSection>();
  // _equipmentScreen is not among these fields, as Init supplies it at run time.
  type.Field("_slotUnlockDialog", &Me::_slotUnlockDialog);
  type.Field("PlayerRotator", &Me::PlayerRotator);
  type.Field("HealthView", &Me::HealthView);
  type.Field("FirepowerView", &Me::FirepowerView);
  type.Field("MainSlot", &Me::MainSlot);
  type.Field("SpecialSlot", &Me::SpecialSlot);
  type.Field("SidearmSlot", &Me::SidearmSlot);
  type.Field("MainCharmSlot", &Me::MainCharmSlot);
  type.Field("MainAmmoSlot", &Me::MainAmmoSlot);
  type.Field("SpecialCharmSlot", &Me::SpecialCharmSlot);
  type.Field("SpecialAmmoSlot", &Me::SpecialAmmoSlot);
  type.Field("ClothSkinSlot", &Me::ClothSkinSlot);
  type.Field("ThrowSlot1", &Me::ThrowSlot1);
  type.Field("UsageSlot1", &Me::UsageSlot1);
  type.Field("OutfitSlotHead", &Me::OutfitSlotHead);
  type.Field("OutfitSlotBody", &Me::OutfitSlotBody);
  type.Field("OutfitSlotPants", &Me::OutfitSlotPants);
  type.Field("OutfitSlotBoots", &Me::OutfitSlotBoots);
}
