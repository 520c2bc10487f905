/*
 * Works out how hard a hit pushes at a distance, and describes the ammunition's fields.
 */
#include "weapons/base/AmmoDataSO.h"

#include <algorithm>
#include <cmath>

float AmmoDataSO::GetFadedImpulse(float distance) const {
  return std::max(0.f, Impulse * std::exp(-distance / ImpulseFadeDistance) * Random::Range(0.9f, 1.1f));
}

void AmmoDataSO::Describe(Type<AmmoDataSO>& type) {
  type.Field("Key", &AmmoDataSO::Key);
  type.Field("Infinity", &AmmoDataSO::Infinity);
  type.Field("TracerPrefab", &AmmoDataSO::TracerPrefab);
  type.Field("Impulse", &AmmoDataSO::Impulse);
  type.Field("ImpulseFadeDistance", &AmmoDataSO::ImpulseFadeDistance);
  type.Field("DamageType", &AmmoDataSO::DamageType);
}
