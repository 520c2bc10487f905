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
