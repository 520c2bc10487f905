#pragma once

#include "Common.h"

// Stands on the model of something that is worn.
class OutfitItem : public Component {
 public:
  Ref<Object> RigRoot;                 // the model's own skeleton, not needed once it is bound to a soldier's
  Ref<Object> SlotPoint0, SlotPoint1;  // where the inventory's first two slots hang while it is worn; may be none
  Ref<Object> PointerBone;             // of its own skeleton
  Ref<Object> Pointer;                 // is to follow the soldier's bone of that name

  bool IsSlotOverriden() const { return SlotPoint0 || SlotPoint1; }
  bool IsPointerOnBone() const { return PointerBone && Pointer; }
  void SetPointerParent(Object* parent);  // which takes PointerBone's place
  void RemoveOriginRig();

  static void Describe(Type<OutfitItem>& type);
};
