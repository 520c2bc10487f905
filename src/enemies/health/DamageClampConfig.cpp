/*
 * Limits a hit's value by the first entry that holds its kind.
 */
#include "enemies/health/DamageClampConfig.h"

float DamageClampConfig::Clamp(const DamageData& damage, float maxHealth) const {
  // With a full health of 100 and MinHits 4, a hit of 60 counts as 25, while one of 20 stays 20.
  for (const Entry& entry : Entries)
    if (entry.DamageType.Contains(damage.Type))
      return entry.MinHits > 0 ? std::min(damage.Value, maxHealth / float(entry.MinHits)) : damage.Value;
  return damage.Value;
}

void DamageClampConfig::Entry::Describe(Type<Entry>& type) {
  type.Field("DamageType", &Entry::DamageType);
  type.Field("MinHits", &Entry::MinHits);
}

void DamageClampConfig::Describe(Type<DamageClampConfig>& type) { type.Field("Entries", &DamageClampConfig::Entries); }
