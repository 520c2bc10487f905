/*
 * Keeps the bar in step with the soldier's inventory, weapons and equipment. Init binds the views
 * and listens for changes: ChangedEvent moves the selection through SelectView, the other events
 * redraw the slots through UpdateView. A tap comes from a slot view to SelectSlot, which asks the
 * equip controller for the weapon and marks the slot as next if it agrees. OnFrame dims the bar
 * while weapons can't be swapped.
 */
#include "player/controls/PlayerLoadoutView.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/ui/Canvas.h"
#include "items/carried/Inventory.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerWeaponSlotView.h"
#include "player/loadout/SavedEquipment.h"

void PlayerLoadoutView::Init(PlayerHumanoid* player) {
  _player = player;
  Humanoid& soldier = *_player->Controlled;
  for (const SlotViewDefinition& definition : ViewDefinitions) {
    bool inRange = definition.SlotIndex >= 0 && definition.SlotIndex < soldier.Inventory->SlotsCount();
    // With 4 slots the numbers 0 to 3 pass. A view that needs one outside them is hidden and left
    // unbound, while one that needs none is bound with -1 if its number doesn't fit.
    if (definition.UseInventorySlot && !inRange) definition.View->SetVisible(false);
    else definition.View->Bind(this, inRange ? definition.SlotIndex : -1, definition.CanBeSelected);
  }
  SetThrowAimingSlot(-1);

  using Me = PlayerLoadoutView;
  Equip().ChangedEvent.Add(this, &Me::SelectView);
  Equip().WeaponSelectionChanged.Add(this, &Me::UpdateView);
  soldier.WeaponController->ShootEvent.Add(this, &Me::UpdateView);
  soldier.WeaponController->EndReloadEvent.Add(this, &Me::UpdateView);
  soldier.WeaponController->ThrowedEvent.Add(this, &Me::UpdateView);
  soldier.Inventory->UpdateEvent.Add(this, &Me::UpdateView);
  if (::PlayerEquipment* equipment = PlayerEquipment()) equipment->EquipChangedEvent.Add(this, &Me::UpdateView);
  // The selection goes first, because a gun's counter reads IsSelected as UpdateView draws it.
  SelectView(Equip().SelectedSlot());
  UpdateView();
  // Until this is set, taps and OnFrame do nothing.
  _inited = true;
}

HumanoidEquipController& PlayerLoadoutView::Equip() const { return *_player->Controlled->EquipController; }

PlayerEquipment* PlayerLoadoutView::PlayerEquipment() const { return SavedEquipment(); }

InventorySystem::Item* PlayerLoadoutView::GetItemInSlot(int slotIndex) const {
  const Inventory* inventory = _player ? _player->Controlled->Inventory.Get() : nullptr;
  // The check must come before the indexing, for a negative number would turn into a huge size_t.
  return inventory && inventory->IsSlotContainsItem(slotIndex) ? inventory->Slots[size_t(slotIndex)].Item.Get()
                                                               : nullptr;
}

PlayerLoadoutSlotView* PlayerLoadoutView::FindView(int slotIndex) const {
  for (const SlotViewDefinition& definition : ViewDefinitions)
    if (definition.SlotIndex == slotIndex) return definition.View.Get();
  return nullptr;
}

void PlayerLoadoutView::SelectSlot(int index) {
  if (!_inited) return;
  SelectWeapon(index);
  SelectSlotEvent.Raise(index);
}

void PlayerLoadoutView::SelectWeapon(int slotIndex) {
  // The mark appears only if the controller accepts the change; SelectView takes it off again.
  if (_inited && Equip().SelectWeapon(slotIndex)) SetNextIndication(slotIndex);
}

void PlayerLoadoutView::SetSlotVisible(int slotIndex, bool isVisible) {
  for (const SlotViewDefinition& definition : ViewDefinitions)
    if (definition.UseInventorySlot && definition.SlotIndex == slotIndex) return definition.View->SetVisible(isVisible);
}

void PlayerLoadoutView::SetThrowAimingSlot(int slotIndex) {
  for (const SlotViewDefinition& definition : ViewDefinitions)
    if (auto* grenade = dynamic_cast<PlayerGrenadeSlotView*>(definition.View.Get()))
      grenade->SetThrowAiming(slotIndex >= 0 && definition.SlotIndex == slotIndex);
}

bool PlayerLoadoutView::IsPointerOverCancelThrowArea(Vec2 screenPoint) const {
  return std::ranges::any_of(ViewDefinitions, [&](const SlotViewDefinition& definition) {
    auto* grenade = dynamic_cast<const PlayerGrenadeSlotView*>(definition.View.Get());
    return grenade && grenade->IsPointerOverCancelThrowArea(screenPoint);
  });
}

void PlayerLoadoutView::UpdateView() {
  for (const SlotViewDefinition& definition : ViewDefinitions) UpdateSlot(definition);
}

void PlayerLoadoutView::UpdateSlot(const SlotViewDefinition& definition) {
  PlayerLoadoutSlotView& view = *definition.View;
  bool filled = false;
  if (!definition.UseInventorySlot) {
    view.SetDisabled(false);
    view.UpdateData();
    // Such a view decides by itself whether it has something, so UpdateData must run before its
    // Content is read.
    filled = view.Content && view.Content->ActiveSelf();
  } else if (InventorySystem::Item* item = GetItemInSlot(definition.SlotIndex)) {
    view.UpdateData();
    auto* weapon = dynamic_cast<const Weapon*>(item);
    // Only a selectable weapon that the controller refuses is disabled; any other item stays
    // enabled, and so does an empty slot, whose visual is hidden instead.
    view.SetDisabled(definition.CanBeSelected && weapon && !Equip().CanSelectWeapon(weapon));
    filled = true;
  } else {
    view.SetDisabled(false);
    view.ClearData();
  }
  filled ? view.VisualShow() : view.VisualHide();
}

void PlayerLoadoutView::SelectView(int slotIndex) {
  for (const SlotViewDefinition& definition : ViewDefinitions)
    if (definition.CanBeSelected)
      definition.SlotIndex == slotIndex ? definition.View->Select() : definition.View->Deselect();
  SetNextIndication(-1);  // here, for a change that is cut short raises no EndSwapEvent
}

void PlayerLoadoutView::SetNextIndication(int slotIndex) {
  // Each selectable view is either marked or cleared in the same pass, so the slot he was changing
  // to before loses its mark.
  for (const SlotViewDefinition& definition : ViewDefinitions)
    if (definition.CanBeSelected)
      definition.SlotIndex == slotIndex ? definition.View->SelectNext() : definition.View->DeselectNext();
}

void PlayerLoadoutView::OnFrame() {
  if (!_inited) return;
  const bool canSwap = Equip().CanSwapWeapon;
  if (std::exchange(_lastCanSwap, canSwap) != canSwap) _canvasGroup->Interactable = canSwap;
  // With the defaults 1 falls to 0.4 at 2 a second, so the bar takes 0.3 seconds of game time to
  // dim and as long to come back.
  _canvasGroup->Alpha =
      engine::MoveTowards(_canvasGroup->Alpha, canSwap ? 1 : FadeValue, FadeSpeed * Clock::GameStep());
}

void PlayerLoadoutView::SlotViewDefinition::Describe(Type<SlotViewDefinition>& type) {
  type.Field("SlotIndex", &SlotViewDefinition::SlotIndex);
  type.Field("UseInventorySlot", &SlotViewDefinition::UseInventorySlot);
  type.Field("CanBeSelected", &SlotViewDefinition::CanBeSelected);
  type.Field("View", &SlotViewDefinition::View);
}

void PlayerLoadoutView::Describe(Type<PlayerLoadoutView>& type) {
  type.Field("ViewDefinitions", &PlayerLoadoutView::ViewDefinitions);
  type.Field("FadeSpeed", &PlayerLoadoutView::FadeSpeed);
  type.Field("FadeValue", &PlayerLoadoutView::FadeValue);
  type.Field("_canvasGroup", &PlayerLoadoutView::_canvasGroup);
  type.Operation("SelectSlot", &PlayerLoadoutView::SelectSlot);
  type.Operation("SelectWeapon", &PlayerLoadoutView::SelectWeapon);
  type.Operation("SetSlotVisible", &PlayerLoadoutView::SetSlotVisible);
  type.Operation("CancelThrowClick", &PlayerLoadoutView::CancelThrowClick);
}
