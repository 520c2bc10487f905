#pragma once

#include "items/ItemDataSO.h"

// Items in an order that someone chose. The list "ItemsDatabase" is the game's catalogue:
//
//   { "type": "ItemsListSO", "Items": [ "items/weapons/akm", "items/weapons/uzi" ] }
class ItemsListSO : public DataAsset {
 public:
  std::vector<Ref<ItemDataSO>> Items;  // entries may be none

  template <class T>
  std::vector<T*> GetItemsOfType() const {
    std::vector<T*> found;
    for (const Ref<ItemDataSO>& item : Items)
      if (T* as = dynamic_cast<T*>(item.Get())) found.push_back(as);
    return found;
  }

  static void Describe(Type<ItemsListSO>& type);
};
