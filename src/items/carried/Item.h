#pragma once

#include "Common.h"

namespace InventorySystem {

// Something that a soldier carries in a slot of his inventory.
class Item : public Component {
 public:
  std::string GUID;
  Event<> AttachedEvent, DeattachedEvent;  // after it came into a slot, and after it left it

  void Attached();  // for the inventory
  void Deattached();

  static void Describe(Type<Item>& type);

 protected:
  virtual void OnAttached() {}
  virtual void OnDeattached() {}
};

}  // namespace InventorySystem

// Marks the child of an item's model by which the item is held or hung.
class ItemConnectPoint : public Component {
 public:
  static ItemConnectPoint* Of(const Object* item);  // the first among its children, or null
  // Places the item below its parent so that the point, or else its own origin, lies exactly on the parent.
  static void Align(Object* item, const ItemConnectPoint* point);
};
