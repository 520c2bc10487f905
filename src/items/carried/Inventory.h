#pragma once

#include "items/carried/Item.h"

class Weapon;

// What a soldier carries, and where on his body each thing hangs while it isn't in his hands.
class Inventory : public Component {
 public:
  enum class CarryTypes { None = 0, Back = 1, Chest = 2, Hip = 3 };  // picks the motions of drawing and putting away

  struct SlotData {
    Ref<InventorySystem::Item> Item;
    CarryTypes CarryType = CarryTypes::None;
    Ref<Object> AttachPoint;  // none: the inventory's own object

    static void Describe(Type<SlotData>& type);
  };
  std::vector<SlotData> Slots;
  SceneEvent<> UpdateEvent;  // after every change of a slot's item

  void Init();  // once, by the soldier: hangs up the authored items
  int SlotsCount() const { return int(Slots.size()); }
  bool IsSlotContainsItem(int slotIndex) const { return Has(slotIndex) && Slots[size_t(slotIndex)].Item; }
  int ContainsInInventory(const Weapon* weapon) const;  // its slot, or -1

  // attach: hangs it on the slot's point as well.
  void SetToSlot(int index, InventorySystem::Item* item, bool attach);      // what was there isn't told
  void ReplaceInSlot(int index, InventorySystem::Item* item, bool attach);  // what was there is
  InventorySystem::Item* ClearSlot(int index);  // gives what was there; it stays where it hangs

  bool TryAttachToSlotPoint(int slotIndex, Object* item);  // hangs it there by its ItemConnectPoint
  bool TryAttachToInventory(Weapon* weapon);               // on the point of the slot that holds it
  void OnWeaponSwaped(Weapon* prev, Weapon* next);         // puts prev back

  // Outfits move the points.
  void SetAttachPointLocal(int slotIndex, const Object* target);  // to its local pose; null: back
  void ResetAttachPoint(int slotIndex);
  void RecalculateItemPositions();

  static void Describe(Type<Inventory>& type);

 private:
  struct AttachPointPose {
    Vec3 LocalPosition;
    Quat LocalRotation;
  };

  bool Has(int index) const { return index >= 0 && index < SlotsCount(); }
  bool Expect(int index) const;  // says so when there is no such slot
  void CacheDefaultAttachPointPoses();
  void MoveAttachPoint(int slotIndex, AttachPointPose pose);

  std::vector<AttachPointPose> _defaultAttachPointPoses;
};
constexpr auto EnumNames(Inventory::CarryTypes) {
  return std::to_array<EnumName>({{"None", 0}, {"Back", 1}, {"Chest", 2}, {"Hip", 3}});
}
