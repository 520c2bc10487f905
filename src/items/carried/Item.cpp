/*
 * Announces that an item has entered or left a slot, and fits a held model to its parent.
 */
#include "items/carried/Item.h"

namespace InventorySystem {

void Item::Attached() {
  // The class's own hook runs before the outside listeners do.
  OnAttached();
  AttachedEvent.Raise();
}

void Item::Deattached() {
  OnDeattached();
  DeattachedEvent.Raise();
}

void Item::Describe(Type<Item>& type) { type.Field("GUID", &Item::GUID); }

}  // namespace InventorySystem

ItemConnectPoint* ItemConnectPoint::Of(const Object* item) {
  for (const Object* child : item->Children())
    if (auto* point = child->Get<ItemConnectPoint>()) return point;
  return nullptr;
}

void ItemConnectPoint::Align(Object* item, const ItemConnectPoint* point) {
  engine::Pose held = point ? point->Self()->Local() : engine::Pose();
  Quat rotation = held.Rotation.Inverse();
  // The minus undoes the point's offset: unturned, at scale 2 and with the point at (0, 1, 0), the
  // item goes to (0, -2, 0).
  item->SetLocal({-(rotation * (item->LocalScale() * held.Position)), rotation, item->LocalScale()});
}
