/*
 * Describes a body part as a Hitbox with one field more, its part type.
 */
#include "characters/HumanoidBodyPart.h"

void HumanoidBodyPart::Describe(Type<HumanoidBodyPart>& type) {
  type.Base<Hitbox>();
  type.Field("PartType", &HumanoidBodyPart::PartType);
}
