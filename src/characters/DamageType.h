#pragma once

#include "Common.h"

// A kind of damage, named by its key. Authored as that text.
struct DamageType {
  std::string Key;

  bool operator==(const DamageType&) const = default;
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
