/*
 * Moves a worn model's pointer object from the model's own skeleton to another parent, and removes
 * that skeleton.
 */
#include "items/carried/OutfitItem.h"

void OutfitItem::SetPointerParent(Object* parent) {
  if (!parent || !Pointer) return;
  if (!PointerBone) return Pointer->SetParent(parent);
  // Measured against the bone before the move, so that the pointer keeps the offset and turn from
  // its new parent that it had from PointerBone.
  Vec3 position = PointerBone->ToLocal(Pointer->Position());
  Quat rotation = PointerBone->Rotation().Inverse() * Pointer->Rotation();
  Pointer->SetParent(parent);
  Pointer->SetPose(parent->ToWorld(position), parent->Rotation() * rotation);
}

void OutfitItem::RemoveOriginRig() {
  // PointerBone belongs to this skeleton, so SetPointerParent has to come first.
  if (RigRoot) Object::Destroy(RigRoot.Get());
}

void OutfitItem::Describe(Type<OutfitItem>& type) {
  type.Field("RigRoot", &OutfitItem::RigRoot);
  type.Field("SlotPoint0", &OutfitItem::SlotPoint0);
  type.Field("SlotPoint1", &OutfitItem::SlotPoint1);
  type.Field("PointerBone", &OutfitItem::PointerBone);
  type.Field("Pointer", &OutfitItem::Pointer);
}
