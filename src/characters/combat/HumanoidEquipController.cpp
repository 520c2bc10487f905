/*
 * Changes the weapon in a humanoid's hands in two ways. TrySwapWeapon starts a routine that puts
 * the old weapon away, draws the next and finishes in EndSwap; the Force methods stop that routine
 * and do the work within the call. Both go through EmptyHands, PutAway and OnWeaponGrip and leave
 * the attaching to the weapon controller, whose context says what he holds, while _selectedSlot
 * says which slot it belongs to. Init has to run before any change, and the events are raised
 * after the state they tell of is set.
 */
#include "characters/combat/HumanoidEquipController.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Rigidbody.h"

using engine::Rigidbody;

namespace {

// Seconds, for weapons that have no slot.
constexpr float OutsideHolsterTime = 0.25f, OutsideDrawLead = 0.5f, OutsideGripTime = 0.2f;

// Does nothing for a null item or one without a body, so callers may pass on a weapon that is
// gone.
void SetFalling(const Component* item, bool falling) {
  Rigidbody* body = item ? item->Get<Rigidbody>() : nullptr;
  if (!body) return;
  body->Kinematic = !falling;
  body->Collides = falling;  // what he carries pushes nothing about
}

// The item must not be null. Falling comes before the speeds, because a kinematic body isn't moved
// by them.
Rigidbody* Throw(const Component* item, Vec3 velocity, Vec3 spin) {
  Rigidbody* body = item->Get<Rigidbody>();
  if (!body) return nullptr;
  SetFalling(item, true);
  body->SetVelocity(velocity);
  body->SetAngularVelocity(spin);
  return body;
}

}  // namespace

void HumanoidEquipController::Init(Humanoid* owner, Inventory* inventory) {
  Owner = owner;
  _inventory = inventory;
  _weaponController = owner->WeaponController;
  _weaponAnimator = owner->Body->WeaponAnimator;
}

// --- questions -------------------------------------------------------------------------------------------------------

Weapon* HumanoidEquipController::SelectedWeapon() const {
  // Asks the context, not _selectedSlot: a weapon without a slot counts as selected too, and one
  // that was destroyed in his hands reads as null.
  return _weaponController ? _weaponController->Context.Weapon.Get() : nullptr;
}

// Null also for an item that is no weapon. The slot check comes first, since -1 cast to size_t
// would index far outside.
Weapon* HumanoidEquipController::WeaponInSlot(int slotIndex) const {
  if (!_inventory || !_inventory->IsSlotContainsItem(slotIndex)) return nullptr;
  return dynamic_cast<Weapon*>(_inventory->Slots[size_t(slotIndex)].Item.Get());
}

int HumanoidEquipController::ResolveWeaponSlot(const Weapon* weapon) const {
  return weapon && _inventory ? _inventory->ContainsInInventory(weapon) : -1;
}

int HumanoidEquipController::FindSlotWithWeapon() const {
  for (int slot = 0; _inventory && slot < _inventory->SlotsCount(); ++slot)
    if (_inventory->IsSlotContainsItem(slot)) return slot;
  return -1;
}

bool HumanoidEquipController::CanSwitch() const {
  if (BlockSwitchInMotion && Owner->Motion && Owner->Motion->IsMoving()) return false;
  return CanSwapWeapon && !_weaponController->Context.SwapLock();
}

// Loaded bullets are enough, whatever the reserve holds. With 0 bullets the reserve decides, and a
// weapon with no registered entry passes, as FillAmmo fills it without limit.
bool HumanoidEquipController::CanSelectWeaponByAmmo(const Weapon* weapon) const {
  if (!weapon) return false;
  if (auto* consumable = dynamic_cast<const IWeaponConsumable*>(weapon); consumable && consumable->Count() <= 0)
    return false;
  auto* reloadable = dynamic_cast<const IWeaponReloadable*>(weapon);
  if (!reloadable || reloadable->Bullets() > 0) return true;
  std::shared_ptr<AmmoEntry> reserve = _weaponController->GetAmmoEntry(weapon);
  return !reserve || reserve->HasAmmo();
}

bool HumanoidEquipController::CanSelectWeaponByType(const Weapon* weapon) const {
  return weapon && (_scopeWeaponAllowed || !dynamic_cast<const IWeaponScope*>(weapon));
}

void HumanoidEquipController::SetScopeWeaponAllowed(bool allowed) {
  // The exchange hands back the old value, so listeners hear of real changes only.
  if (std::exchange(_scopeWeaponAllowed, allowed) != allowed) WeaponSelectionChanged.Raise();
}

// --- animated --------------------------------------------------------------------------------------------------------

bool HumanoidEquipController::SelectLastNonThrowingWeapon() {
  // Without a last weapon the throw test passes on null, but SelectWeapon then refuses null, so
  // the answer is false.
  Weapon* last = WeaponInSlot(_lastSelectedSlot);
  return !dynamic_cast<IWeaponThrow*>(last) && SelectWeapon(last);
}

bool HumanoidEquipController::TrySwapWeapon(Weapon* nextWeapon) {
  // Asking for the weapon that he already holds is refused, and so is null with empty hands. A
  // routine needs an active object.
  if (!CanSwitch() || _swapAction || nextWeapon == SelectedWeapon() || !Self()->Active()) return false;
  _weaponSwapRoutine.Start(this, SwapWeaponIE(nextWeapon));
  return true;
}

// The last slot is overwritten only when he had one, so a slotless weapon doesn't erase it. The
// ticket is asked again after each step that waits or raises an event: a listener may have forced
// another weapon, and this routine must not touch what that change has set.
Routine HumanoidEquipController::SwapWeaponIE(Ref<Weapon> nextWeapon) {
  RoutineSlot::Ticket running(_weaponSwapRoutine);
  if (_selectedSlot != -1) _lastSelectedSlot = _selectedSlot;
  _nextWeaponSwapBuffer = nextWeapon;
  _swapAction = true;
  _weaponController->StartWeaponTransition();
  StartSwapEvent.Raise();
  const int slot = ResolveWeaponSlot(nextWeapon.Get());
  if (running) co_await HideWeaponIE();
  if (running && nextWeapon) co_await ShowWeaponIE(nextWeapon, slot);
  if (running) EndSwap();
}

// The state is cleared before the events, so a listener of EndSwapEvent may begin the next change
// at once.
void HumanoidEquipController::EndSwap() {
  _nextWeaponSwapBuffer = nullptr;
  _weaponSwapRoutine.Stop();
  _swapAction = false;
  _weaponController->EndWeaponTransition();
  EndSwapEvent.Raise();
  ChangedEvent.Raise(_selectedSlot);
}

Routine HumanoidEquipController::HideWeaponIE() {
  if (Ref<Weapon> weapon = SelectedWeapon(); ResolveWeaponSlot(weapon.Get()) != -1) {
    _weaponAnimator->Holster(weapon.Get(), false);
    Play(HideSound);
    WeaponAnimatorController::LayerData times = _weaponAnimator->GetLayerConfigByWeapon(weapon.Get());
    co_await Seconds(times.ToUngripTime);
    // The hands are emptied first, because detaching clears the weapon's parent and would undo the
    // place that PutAway gives it.
    EmptyHands();
    PutAway(weapon.Get(), false);
    co_await Seconds(times.ToHolsterTime);
  } else if (weapon) {
    if (!weapon->WeaponOnStand) {
      _weaponAnimator->HolsterOutside();
      co_await Seconds(OutsideHolsterTime);
    }
    EmptyHands();
    PutAway(weapon.Get(), true);
  }
  _selectedSlot = -1;
  HideEvent.Raise();
}

// The weapon may be destroyed while he reaches for it: then his hands stay empty.
Routine HumanoidEquipController::ShowWeaponIE(Ref<Weapon> weapon, int slotIndex) {
  SetLayerFor(weapon.Get());
  WeaponAnimatorController::LayerData times = _weaponAnimator->GetLayerConfigByWeapon(weapon.Get());
  if (slotIndex != -1) {
    _weaponAnimator->Equip(weapon.Get(), _inventory->Slots[size_t(slotIndex)].CarryType);
    co_await Seconds(times.ToGripTime);
    Play(ShowSound);
  } else {
    // The draw starts half a second before the holster time is over: with 0.8 he waits 0.3 seconds
    // and then reaches, with 0.4 he reaches at once.
    co_await Seconds(std::max(times.ToHolsterTime - OutsideDrawLead, 0.f));
    _weaponAnimator->EquipOutside();
    co_await Seconds(OutsideGripTime);
  }
  // Attaching the weapon may set off code that forces another one. That change has then set
  // _selectedSlot itself, so this routine leaves without writing to it.
  RoutineSlot::Ticket running(_weaponSwapRoutine);
  _weaponController->ApplyWeapon(weapon.Get());
  if (!running) co_return;
  OnWeaponGrip(weapon.Get());
  _selectedSlot = weapon ? slotIndex : -1;
  if (slotIndex != -1) co_await Seconds(times.ToEquipTime);
  ShowEvent.Raise(_selectedSlot);
}

// Being switched off took the routine with it.
void HumanoidEquipController::OnEnable() {
  if (_swapAction && !_weaponSwapRoutine.Running()) _weaponSwapRoutine.Start(this, FinishLostSwapIE());
}

Routine HumanoidEquipController::FinishLostSwapIE() {
  co_await NextFrame();  // until all of him is awake
  // Either call clears _swapAction and ends the weapon controller's transition, but raises no
  // EndSwapEvent; the one below answers the StartSwapEvent of the lost routine.
  if (_nextWeaponSwapBuffer) ForceSelectWeapon(_nextWeaponSwapBuffer.Get());
  else ForceHideWeapon(false);
  EndSwapEvent.Raise();
}

// --- at once ---------------------------------------------------------------------------------------------------------

void HumanoidEquipController::ForceEquip(Weapon* weapon, int slotIndex) {
  if (!weapon) return;
  // Going from slot 1 to 2, listeners get ChangedEvent with -1 and then with 2. slotIndex is a
  // copy, so the slot that RestoreWeapon passes outlives the reset of _selectedSlot in here.
  ForceHideWeapon(false);
  SetLayerFor(weapon);
  _weaponController->ApplyWeapon(weapon);
  _weaponAnimator->EquipForce(weapon->EquipType);
  OnWeaponGrip(weapon);
  _selectedSlot = slotIndex;
  ShowEvent.Raise(slotIndex);
  ChangedEvent.Raise(_selectedSlot);
}

void HumanoidEquipController::ForceHideWeapon(bool drop) {
  _weaponSwapRoutine.Stop();
  _nextWeaponSwapBuffer = nullptr;
  _swapAction = false;
  // Read before EmptyHands, after which the context no longer knows the weapon that has to be put
  // away.
  Weapon* weapon = SelectedWeapon();
  EmptyHands();
  if (weapon) {
    _weaponAnimator->ToNone();
    PutAway(weapon, drop);
  }
  if (_selectedSlot != -1) _lastSelectedSlot = std::exchange(_selectedSlot, -1);
  _weaponController->EndWeaponTransition();
  HideEvent.Raise();
  ChangedEvent.Raise(-1);
}

void HumanoidEquipController::ForceEndSwap() {
  if (_swapAction) ForceSelectWeapon(SelectedWeapon() ? SelectedWeapon() : _nextWeaponSwapBuffer.Get());
}

void HumanoidEquipController::InterruptWeaponState() {
  _weaponController->CancelReload();
  ForceEndSwap();
}

// He goes on holding the weapon, and RestoreWeapon can bring its layer back.
void HumanoidEquipController::DisableWeaponLayer() {
  // Only that layer could signal the end of a throw, or of a reload.
  if (const WeaponContext& held = _weaponController->Context; held.IsThrowingAction()) held.Throw->CancelThrow();
  _weaponController->CancelReload();
  _weaponAnimator->ToNone();
}

void HumanoidEquipController::DropSelected(Vec3 force, Vec3 torque) {
  Weapon* weapon = SelectedWeapon();
  if (!weapon) return;
  ForceHideWeapon(true);
  if (weapon->WeaponOnStand) return;
  if (Rigidbody* body = Throw(weapon, force, torque)) body->Continuous = true;
}

// The selected slot goes by way of his hands, so that they are emptied too. An item in another
// slot is unparented before it is thrown, or it would stay tied to his body.
void HumanoidEquipController::DropFromSlot(int slot, Vec3 force, Vec3 torque) {
  if (slot == _selectedSlot) return DropSelected(force, torque);
  if (!_inventory || !_inventory->IsSlotContainsItem(slot)) return;
  InventorySystem::Item* item = _inventory->ClearSlot(slot);
  item->Self()->SetParent(nullptr);
  Throw(item, force, torque);
}

// --- steps that both ways share --------------------------------------------------------------------------------------

void HumanoidEquipController::SetLayerFor(const Weapon* weapon) {
  // The weapon must not be null. One that isn't thrown gets the plain Throw type, so that of an
  // earlier weapon doesn't linger.
  auto* thrown = dynamic_cast<const IWeaponThrow*>(weapon);
  _weaponAnimator->SetThrowType(thrown ? thrown->ThrowType() : ThrowTypes::Throw);
  _weaponAnimator->SetEquipType(weapon->EquipType);
}

void HumanoidEquipController::EmptyHands() {
  _weaponAnimator->SetEquipType(Weapon::EquipTypes::Empty);
  _weaponController->ApplyWeapon(nullptr);
}

// Onto its place on his body; one that has none falls, unless it is mounted.
void HumanoidEquipController::PutAway(Weapon* weapon, bool drop) {
  if (weapon && weapon->WeaponOnStand) return;
  // With drop set, the inventory isn't even asked to take it.
  SetFalling(weapon, drop || !_inventory || !_inventory->TryAttachToInventory(weapon));
}

void HumanoidEquipController::OnWeaponGrip(Weapon* weapon) {
  if (weapon) weapon->Self()->SetActive(true);
  // A held weapon has to be kinematic to follow the hand; null is let through for one that was
  // destroyed during the draw.
  SetFalling(weapon, false);
}

void HumanoidEquipController::Play(Ref<AudioClip> sound) {
  if (sound && EquipAudio) EquipAudio->PlayOneShot(sound);
}

void HumanoidEquipController::Describe(Type<HumanoidEquipController>& type) {
  using Me = HumanoidEquipController;
  type.Field("CanSwapWeapon", &Me::CanSwapWeapon);
  type.Field("ScopeWeaponAllowed", &Me::_scopeWeaponAllowed);
  type.Field("BlockSwitchInMotion", &Me::BlockSwitchInMotion);
  type.Field("StartSwapEvent", &Me::StartSwapEvent);
  type.Field("EndSwapEvent", &Me::EndSwapEvent);
  type.Field("ChangedEvent", &Me::ChangedEvent);
  type.Field("ShowEvent", &Me::ShowEvent);
  type.Field("HideEvent", &Me::HideEvent);
  type.Field("ShowSound", &Me::ShowSound);
  type.Field("HideSound", &Me::HideSound);
  type.Field("EquipAudio", &Me::EquipAudio);
  // The cast picks the overload that takes a slot; the name alone would be ambiguous.
  type.Operation("SelectWeapon", static_cast<bool (Me::*)(int)>(&Me::SelectWeapon));
  type.Operation("ForceSelectWeapon", static_cast<void (Me::*)(int)>(&Me::ForceSelectWeapon));
  type.Operation("TrySwapWeapon", &Me::TrySwapWeapon);
  type.Operation("HideWeapon", &Me::HideWeapon);
  type.Operation("SelectLastWeapon", &Me::SelectLastWeapon);
  type.Operation("SelectLastNonThrowingWeapon", &Me::SelectLastNonThrowingWeapon);
  type.Operation("SetScopeWeaponAllowed", &Me::SetScopeWeaponAllowed);
  type.Operation("ForceEquip", &Me::ForceEquip);
  type.Operation("ForceHideWeapon", &Me::ForceHideWeapon);
  type.Operation("RestoreWeapon", &Me::RestoreWeapon);
  type.Operation("ForceEndSwap", &Me::ForceEndSwap);
  type.Operation("InterruptWeaponState", &Me::InterruptWeaponState);
  type.Operation("DisableWeaponLayer", &Me::DisableWeaponLayer);
  type.Operation("DropSelected", &Me::DropSelected);
  type.Operation("DropFromSlot", &Me::DropFromSlot);
}
