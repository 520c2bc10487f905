/*
 * Runs the item's own hook before raising the event, on attaching and on detaching.
 */
#include "weapons/Item.h"

namespace InventorySystem {

void Item::Attached() {
  OnAttached();
  AttachedEvent.Raise();
}

void Item::Deattached() {
  OnDeattached();
  DeattachedEvent.Raise();
}

void Item::Describe(Type<Item>& type) { type.Field("GUID", &Item::GUID); }

}  // namespace InventorySystem
