/*
 * Allows rifles with a scope while the player is at one way point, and hands him to the controller
 * once he holds one. On entering, the slot to return to is remembered; then a routine picks the
 * first such rifle, or his own change of weapon is awaited, and both ways end in TryEnter. Leaving
 * the point, or disabling this, takes the permission back and then ends the scope or changes his
 * weapon.
 */
#include "missions/scope/ScopePoint.h"

#include "characters/humanoid/HumanoidParts.h"
#include "missions/scope/ScopePointController.h"
#include "player/character/PlayerHumanoid.h"

using Me = ScopePoint;

void ScopePoint::OnCreate() {
  OwnerPoint->EnterEvent.Add(this, &Me::OnActorEnter);
  OwnerPoint->ExitEvent.Add(this, &Me::OnActorExit);
}

void ScopePoint::OnActorEnter(Object* actor) {
  // Whoever comes while a player is there is ignored. The assignment within the condition leaves
  // _player null for an actor who is no player.
  if (_player || !actor || !(_player = actor->Get<PlayerHumanoid>())) return;
  const Humanoid& soldier = *_player->Controlled;
  HumanoidEquipController& equip = *soldier.EquipController;
  equip.SetScopeWeaponAllowed(true);
  // With a scope already in hand, the selected slot would be the rifle's own and no way back.
  _weaponSlotBeforeScope =
      soldier.WeaponController->Context.IsScopeType() ? equip.LastSelectedSlot() : equip.SelectedSlot();
  equip.ChangedEvent.Add(this, &Me::OnWeaponChanged);
  if (EnterMode == ScopeEnterMode::Auto) _autoEnter.Start(this, AutoEnterIE());
  else TryEnter();
}

void ScopePoint::OnDisable() {
  if (_player) OnActorExit(_player->Self());
}

void ScopePoint::OnWeaponChanged(int) {
  if (EnterMode == ScopeEnterMode::WhenScopedWeaponSelected) TryEnter();
}

Routine ScopePoint::AutoEnterIE() {
  const Ref<Humanoid> soldier = _player->Controlled;
  const std::vector<Inventory::SlotData>& slots = soldier->Inventory->Slots;
  const auto scoped = std::ranges::find_if(
      slots, [](const Inventory::SlotData& slot) { return dynamic_cast<IWeaponScope*>(slot.Item.Get()) != nullptr; });
  if (scoped == slots.end()) co_return;
  const int slot = int(scoped - slots.begin());
  // He may still be busy with another change, or with a throw.
  for (Ref<HumanoidEquipController> equip = soldier->EquipController;
       equip && (equip->SwapAction() || equip->SelectedSlot() != slot); co_await NextFrame())
    equip->SelectWeapon(slot);
  TryEnter();
}

// A go-to that already waits would not be heard of, and would wait for ever.
void ScopePoint::TryEnter() {
  if (!_player || Controller->State() != ScopePointController::ScopeState::Idle) return;
  const Humanoid& soldier = *_player->Controlled;
  if (soldier.WeaponController->Context.IsScopeType() && !soldier.WaitGoToAction())
    Controller->Enter(_player.Get(), OwnerPoint->ChildShelter.Get(), _weaponSlotBeforeScope);
}

void ScopePoint::OnActorExit(Object* actor) {
  if (!_player || _player->Self() != actor) return;
  // Reset clears the player and the slot, and both are needed after it.
  const Ref<PlayerHumanoid> player = _player;
  const int slotBefore = _weaponSlotBeforeScope;
  Reset();
  Humanoid& soldier = *player->Controlled;
  // From the scope, the controller sees to his weapon itself once he is up. If he is on his way
  // out already, Exit does nothing.
  if (Controller->CurrentPlayer() == player.Get()) return Controller->Exit();
  if (!soldier.IsAlive()) return;
  soldier.EquipController->ForceEndSwap();  // he may be reaching for the rifle
  if (soldier.WeaponController->Context.IsScopeType()) ScopePointController::SelectOrdinaryWeapon(soldier, slotBefore);
}

void ScopePoint::Reset() {
  _autoEnter.Stop();
  _weaponSlotBeforeScope = -1;
  const Ref<PlayerHumanoid> player = std::exchange(_player, nullptr);
  if (!player || !player->Controlled || !player->Controlled->EquipController) return;
  HumanoidEquipController& equip = *player->Controlled->EquipController;
  equip.ChangedEvent.Remove(this, &Me::OnWeaponChanged);
  equip.SetScopeWeaponAllowed(false);
}

void ScopePoint::Describe(Type<ScopePoint>& type) {
  type.Field("OwnerPoint", &Me::OwnerPoint);
  type.Field("Controller", &Me::Controller);
  type.Field("EnterMode", &Me::EnterMode);
}
