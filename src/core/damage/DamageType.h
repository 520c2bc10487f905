#pragma once

#include <unordered_set>

#include "Common.h"

// A kind of damage, named by its key. Authored as that text.
struct DamageType {
  std::string Key;

  bool operator==(const DamageType&) const = default;
};
template <>
struct std::hash<DamageType> {
  size_t operator()(const DamageType& type) const { return type.Key.empty() ? 0 : std::hash<std::string>()(type.Key); }
};
template <>
struct engine::SpecialKind<DamageType> {
  static const Kind* Get();
};

// The kinds that the game knows.
struct DamageTypes {
  static inline const DamageType None{"none"}, Explosion{"explosion"}, Fire{"fire"}, Gas{"gas"};
  static inline const DamageType RifleLight{"rifle_light"}, RifleHard{"rifle_hard"}, Shotgun{"shotgun"}, Heavy{"heavy"};
  static inline const DamageType Impact{"impact"};
};

// The kinds that a filter lets through or keeps out. Authored as { "_types": ["fire", "gas"] }.
class DamageTypeSet {
 public:
  DamageTypeSet() = default;
  explicit DamageTypeSet(std::vector<DamageType> types) : _types(std::move(types)) {}

  bool Contains(const DamageType& type) const;  // by the list as it was when this was first asked

  static void Describe(Type<DamageTypeSet>& type);

 private:
  std::vector<DamageType> _types;
  mutable std::optional<std::unordered_set<DamageType>> _cache;
};
