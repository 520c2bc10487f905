#pragma once

#include "core/damage/DamageType.h"

class BulletTracer;

// What a weapon fires.
class AmmoDataSO : public DataAsset {
 public:
  std::string Key;
  bool Infinity = false;
  Ref<BulletTracer> TracerPrefab;   // a template, drawn for each shot
  float Impulse = 100;              // push of a hit at the muzzle
  float ImpulseFadeDistance = 100;  // metres over which the push falls to a good third
  ::DamageType DamageType = DamageTypes::None;

  float GetFadedImpulse(float distance) const;  // a tenth more or less, by chance

  static void Describe(Type<AmmoDataSO>& type);
};
