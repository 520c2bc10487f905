#pragma once

#include "core/damage/DamageData.h"

// Keeps single hits of some kinds from killing: each takes at most its share of the full health.
struct DamageClampConfig {
  struct Entry {
    DamageTypeSet DamageType;
    int MinHits = 0;  // that it takes to kill; 0 is no limit

    static void Describe(Type<Entry>& type);
  };
  std::vector<Entry> Entries;  // the first that holds a hit's kind counts

  float Clamp(const DamageData& damage, float maxHealth) const;  // what is left of its value

  static void Describe(Type<DamageClampConfig>& type);
};
