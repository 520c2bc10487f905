#pragma once

#include "characters/rig/HumanoidBodyPart.h"

// Whether the hit struck a soldier's head. Blasts and flames strike no part in particular.
inline bool IsHeadHit(const DamageData& damage) {
  const auto* part = damage.HitObject ? damage.HitObject->Get<HumanoidBodyPart>() : nullptr;
  return part && part->PartType == HumanoidBodyPart::PartTypes::Head && damage.Type != DamageTypes::Fire &&
         damage.Type != DamageTypes::Explosion;
}
