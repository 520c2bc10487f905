#include "player/controls/PlayerReloading.h"

#include "characters/humanoid/HumanoidParts.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/AimArea.h"
#include "player/controls/PlayerLoadoutView.h"
#include "player/controls/PlayerWeaponSlotView.h"
#include "player/loadout/PlayerEquipmentLoader.h"

namespace {

constexpr double LoadTime = 1;        // seconds that he must run to load all that he carries
constexpr float SoonDone = 0.75f;     // the share of a reload, from which he rather ends it,
constexpr float WorthFiring = 0.09f;  // and of a magazine, below which he does anyhow

bool IsLow(const IWeaponReloadable& gun) {
  return float(gun.Bullets()) < PlayerWeaponSlotView::LowMagazine * float(gun.BulletMax());
}

}  // namespace

void PlayerReloading::Init(PlayerHumanoid* player, PlayerLoadoutView* slots) {
  _player = player;
  _slots = slots;
  _mainSlot = player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Main);
  _specialSlot = player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Special);
}

void PlayerReloading::Tap(int slot) {
  Humanoid& soldier = *_player->Controlled;
  const HumanoidEquipController& equip = *soldier.EquipController;
  if (slot == equip.SelectedSlot() && !equip.SwapAction()) return soldier.Reload();
  // Who takes another gun, or taps one that is still on its way to his hands, as after a throw, wants to have it;
  // filled only if it's low.
  const InventorySystem::Item* tapped = _slots->GetItemInSlot(slot);
  const bool comes = slot == equip.AwaitedSlot() || equip.NextWeapon() == tapped;
  const auto* gun = dynamic_cast<const IWeaponReloadable*>(tapped);
  _tapped = comes && gun && IsLow(*gun) ? slot : -1;
}

int PlayerReloading::TakeTapped(bool fires) {
  const HumanoidEquipController& equip = *_player->Controlled->EquipController;
  if (equip.SwapAction()) return -1;
  const int slot = std::exchange(_tapped, -1);
  return fires && slot == equip.SelectedSlot() ? -1 : slot;
}

// Who presses during a reload wants him to fire what is left. Only when that is next to nothing, or he is soon done, he
// stays hidden until he has loaded; and on his way he can't fire yet.
void PlayerReloading::BreakOff() {
  const Humanoid& soldier = *_player->Controlled;
  if (!soldier.CombatController->IsCombatReady()) return;
  const HumanoidWeaponsController& weapons = *soldier.WeaponController;
  const IWeaponReloadable* gun = weapons.Context.Reloadable.Get();
  const bool canFire = gun && float(gun->Bullets()) >= WorthFiring * float(gun->BulletMax());
  if (canFire && weapons.ReloadProgress() < SoonDone) soldier.CombatController->BreakOffReload();
}

void PlayerReloading::Press(bool fires) {
  const bool reloads = _player->Controlled->CombatController->IsReloadAction();
  _firesSince = fires && reloads ? Clock::Game() : INFINITY;
}

void PlayerReloading::Update(bool byHimself) {
  Humanoid& soldier = *_player->Controlled;
  if (Clock::Game() >= _firesSince + AimArea::ShortTap) {
    _firesSince = INFINITY;
    BreakOff();
  }
  const HumanoidWeaponsController& weapons = *soldier.WeaponController;
  const WeaponContext& held = weapons.Context;
  if (byHimself && !weapons.IsReloading() && held.CanReload() &&
      (held.IsNeedReload() || (IsOnHisWay() && IsLow(*held.Reloadable))))
    soldier.Reload();
  SwapDryGun();
}

void PlayerReloading::SwapDryGun() {
  const Humanoid& soldier = *_player->Controlled;
  HumanoidEquipController& equip = *soldier.EquipController;
  const HumanoidWeaponsController& weapons = *soldier.WeaponController;
  if (equip.SwapAction()) return soldier.CombatController->BreakOffReload();  // of the one that he puts away
  if (!equip.CanSwapWeapon || weapons.IsReloading()) return;
  if (!weapons.Context.IsNeedReload() || weapons.Context.CanReload() || equip.SelectedSlot() < 0) return;
  const bool holdsMain = equip.SelectedSlot() == _mainSlot;
  if (!holdsMain && equip.SelectedSlot() != _specialSlot) return;
  // Both are dry where a level goes on without them: then it's up to the sidearm.
  if (!equip.SelectWeapon(holdsMain ? _specialSlot : _mainSlot))
    equip.SelectWeapon(_player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Sidearm));
}

// Neither fighting as he walks nor only turning round in his cover.
bool PlayerReloading::IsOnHisWay() const {
  const Humanoid& soldier = *_player->Controlled;
  return soldier.Motion->IsMoving() && !soldier.CombatController->IsCombatReady();
}

void PlayerReloading::SetOut() { _setOutAt = Clock::Game(); }

// Who has run some way has had the time to load all that he carries, and can fire as he arrives.
void PlayerReloading::LoadAll() {
  if (!IsOnHisWay() || Clock::Game() < _setOutAt + LoadTime) return;
  const Humanoid& soldier = *_player->Controlled;
  HumanoidWeaponsController& weapons = *soldier.WeaponController;
  weapons.CancelReload();
  weapons.FillAmmo();  // it may be one that lay there, and has no slot
  for (const auto& slot : soldier.Inventory->Slots) {
    auto* weapon = dynamic_cast<Weapon*>(slot.Item.Get());
    HumanoidWeaponsController::Load(dynamic_cast<IWeaponReloadable*>(weapon), weapons.GetAmmoEntry(weapon));
  }
  _slots->UpdateView();
}
