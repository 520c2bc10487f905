#pragma once

#include "items/catalogue/ItemDataSO.h"

// Items in an order that someone chose. The list "ItemsDatabase" is the game's catalogue:
//
//   { "type": "ItemsListSO", "Items": [ "items/weapons/heron", "items/weapons/swift" ] }
//
// Reading a list reads none of its items, so that a long one can be taken in over several frames.
class ItemsListSO : public DataAsset {
 public:
  // The key of an item's file; it may be empty.
  struct Entry {
    std::string File;

    ItemDataSO* Get() const;  // the first call reads it with its table and model. Null when it is empty or damaged
  };
  std::vector<Entry> Items;

  template <class T>
  std::vector<T*> GetItemsOfType() const {
    std::vector<T*> found;
    for (const Entry& entry : Items)
      if (T* as = dynamic_cast<T*>(entry.Get())) found.push_back(as);
    return found;
  }

  static void Describe(Type<ItemsListSO>& type);
};

template <>
struct engine::SpecialKind<ItemsListSO::Entry> {
  static const Kind* Get();
};
