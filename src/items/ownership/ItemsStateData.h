#pragma once

#include "Common.h"

struct ItemState {
  std::string Key;
  bool IsUnlocked = false;
  bool IsVisible = false;
  int UpgradeLevel = 0;

  static void Describe(Type<ItemState>& type);
};

// What was ever changed about items, one entry a key.
struct ItemsStateData {
  std::vector<ItemState> Items;

  const ItemState* Find(std::string_view key) const;
  ItemState* GetOrCreate(std::string_view key);  // null for an empty key
  void SetUnlocked(std::string_view key, bool value);
  void SetVisible(std::string_view key, bool value);
  void SetUpgradeLevel(std::string_view key, int value);  // never below 0
  bool GetUnlocked(std::string_view key, bool fallback) const;
  bool GetVisible(std::string_view key, bool fallback) const;
  int GetUpgradeLevel(std::string_view key, int fallback) const;

  static void Describe(Type<ItemsStateData>& type);
};
