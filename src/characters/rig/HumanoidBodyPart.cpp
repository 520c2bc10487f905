/*
 * Ties a hitbox to its body, passing on the owner's damage receiver and attack target, so the body
 * needs its Owner first.
 */
#include "characters/rig/HumanoidBodyPart.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"

void HumanoidBodyPart::Init(HumanoidBody* config) {
  _config = config;
  SetDamageReceiver(config->Owner->Get<IDamageable>());
  SetAttackTarget(config->AttackTarget.Get());
}

void HumanoidBodyPart::Describe(Type<HumanoidBodyPart>& type) {
  type.Base<Hitbox>();
  type.Field("PartType", &HumanoidBodyPart::PartType);
}
