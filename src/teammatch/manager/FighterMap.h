#pragma once

#include "Common.h"

class PVPPlayerController;

// Names a fighter, also one who is gone.
struct FighterId {
  FighterId(Ref<PVPPlayerController> fighter) : Id(fighter.Id()) {}
  template <class F>
  FighterId(F* fighter) : Id(fighter ? fighter->Id() : 0) {}

  uint32_t Id;
};

// What is kept for each fighter, in the order in which they came. Fighters who are gone keep their place until it is
// erased. There are too few of them for anything but a list.
template <class V>
class FighterMap {
 public:
  struct Entry {
    Ref<PVPPlayerController> Fighter;
    V Value;
  };

  V* Find(FighterId fighter) {
    for (Entry& entry : _entries)
      if (entry.Fighter.Id() == fighter.Id) return &entry.Value;
    return nullptr;
  }
  const V* Find(FighterId fighter) const { return const_cast<FighterMap*>(this)->Find(fighter); }
  V& operator[](Ref<PVPPlayerController> fighter) {  // made on first use
    if (V* found = Find(fighter)) return *found;
    return _entries.emplace_back(Entry{fighter, V()}).Value;
  }
  bool Erase(FighterId fighter) {
    return std::erase_if(_entries, [&](const Entry& entry) { return entry.Fighter.Id() == fighter.Id; }) > 0;
  }
  void Clear() { _entries.clear(); }

  size_t size() const { return _entries.size(); }
  auto begin() { return _entries.begin(); }
  auto end() { return _entries.end(); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }

 private:
  std::vector<Entry> _entries;
};
