/*
 * Keeps items in numbered slots and hangs them on the body's attach points. SetToSlot and
 * ClearSlot change a slot, tell the item and then raise UpdateEvent; TryAttachToSlotPoint does the
 * hanging, also after a weapon swap. Init has to run before a point is moved, because it stores
 * the poses that ResetAttachPoint goes back to.
 */
#include "items/carried/Inventory.h"

#include "engine/physics/Rigidbody.h"
#include "weapons/base/Weapon.h"

using InventorySystem::Item;

void Inventory::Init() {
  CacheDefaultAttachPointPoses();
  // Setting an authored item into its own slot again hangs it up and calls its Attached.
  for (int index = 0; index < SlotsCount(); ++index)
    if (Item* item = Slots[size_t(index)].Item.Get()) SetToSlot(index, item, true);
}

int Inventory::ContainsInInventory(const Weapon* weapon) const {
  // A null weapon must give -1; if compared, it would match the first empty slot.
  for (int index = 0; weapon && index < SlotsCount(); ++index)
    if (Slots[size_t(index)].Item.Get() == weapon) return index;
  return -1;
}

bool Inventory::Expect(int index) const {
  if (!Has(index)) Log::Error(format("Slot {} not exist", index), this);
  return Has(index);
}

// --- slots ---
void Inventory::SetToSlot(int index, Item* item, bool attach) {
  if (!Expect(index)) return;
  Slots[size_t(index)].Item = item;
  if (item) {
    if (attach) TryAttachToSlotPoint(index, item->Self());
    item->Attached();
  }
  UpdateEvent.Raise();
}

void Inventory::ReplaceInSlot(int index, Item* item, bool attach) {
  // A filled slot raises UpdateEvent twice, once empty and once with the new content. A wrong
  // index falls through to SetToSlot, which logs it.
  if (IsSlotContainsItem(index)) ClearSlot(index);
  SetToSlot(index, item, attach);
}

Item* Inventory::ClearSlot(int index) {
  if (!Expect(index)) return nullptr;
  // Emptied before Deattached is called, so the item and the listeners find the slot free.
  Ref<Item> removed = std::exchange(Slots[size_t(index)].Item, nullptr);
  if (removed) removed->Deattached();
  UpdateEvent.Raise();
  return removed.Get();
}

// --- hanging things up ---
bool Inventory::TryAttachToSlotPoint(int slotIndex, Object* item) {
  if (!Has(slotIndex) || !item) return false;
  // Otherwise physics would go on moving the item away from its point.
  if (auto* body = item->Get<engine::Rigidbody>()) body->Kinematic = true;
  Object* point = Slots[size_t(slotIndex)].AttachPoint.Get();
  item->SetParent(point ? point : Self(), false);
  ItemConnectPoint::Align(item, ItemConnectPoint::Of(item));
  return true;
}

bool Inventory::TryAttachToInventory(Weapon* weapon) {
  // A weapon in no slot gives -1, which TryAttachToSlotPoint turns down.
  return weapon && TryAttachToSlotPoint(ContainsInInventory(weapon), weapon->Self());
}

void Inventory::OnWeaponSwaped(Weapon* prev, Weapon*) { TryAttachToInventory(prev); }

void Inventory::RecalculateItemPositions() {
  for (int index = 0; index < SlotsCount(); ++index) {
    const SlotData& slot = Slots[size_t(index)];
    // Leaves alone what hangs elsewhere, such as a weapon in the hands.
    if (slot.Item && slot.AttachPoint && slot.AttachPoint == slot.Item->Self()->Parent())
      TryAttachToSlotPoint(index, slot.Item->Self());
  }
}

// --- the points ---
void Inventory::CacheDefaultAttachPointPoses() {
  // One entry for each slot, even without a point, so that the indices match Slots.
  _defaultAttachPointPoses.assign(Slots.size(), {});
  for (size_t index = 0; index < Slots.size(); ++index)
    if (Object* point = Slots[index].AttachPoint.Get())
      _defaultAttachPointPoses[index] = {point->LocalPosition(), point->LocalRotation()};
}

void Inventory::SetAttachPointLocal(int slotIndex, const Object* target) {
  // The local values are copied as they are, so they mean the same place only under the same
  // parent.
  if (target) MoveAttachPoint(slotIndex, {target->LocalPosition(), target->LocalRotation()});
  else ResetAttachPoint(slotIndex);
}

void Inventory::ResetAttachPoint(int slotIndex) {
  // Before Init the list is empty, and this does nothing.
  if (slotIndex >= 0 && slotIndex < std::ssize(_defaultAttachPointPoses))
    MoveAttachPoint(slotIndex, _defaultAttachPointPoses[size_t(slotIndex)]);
}

void Inventory::MoveAttachPoint(int slotIndex, AttachPointPose pose) {
  if (Object* point = Has(slotIndex) ? Slots[size_t(slotIndex)].AttachPoint.Get() : nullptr)
    point->SetLocal({pose.LocalPosition, pose.LocalRotation, point->LocalScale()});
}

void Inventory::SlotData::Describe(Type<SlotData>& type) {
  type.Field("Item", &SlotData::Item);
  type.Field("CarryType", &SlotData::CarryType);
  type.Field("AttachPoint", &SlotData::AttachPoint);
}

void Inventory::Describe(Type<Inventory>& type) {
  type.Field("Slots", &Inventory::Slots);
  type.Field("UpdateEvent", &Inventory::UpdateEvent);
  type.Operation("ClearSlot", &Inventory::ClearSlot);
  type.Operation("OnWeaponSwaped", &Inventory::OnWeaponSwaped);
  type.Operation("RecalculateItemPositions", &Inventory::RecalculateItemPositions);
}
