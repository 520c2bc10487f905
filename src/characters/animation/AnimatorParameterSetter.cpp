/*
 * Offers three operations to scene events, each writing the stored value of its own type under the
 * name it is given. GetAnimator must be set before any is called.
 */
#include "characters/animation/AnimatorParameterSetter.h"

void AnimatorParameterSetter::Describe(Type<AnimatorParameterSetter>& type) {
  type.Field("GetAnimator", &AnimatorParameterSetter::GetAnimator);
  type.Field("ValueBool", &AnimatorParameterSetter::ValueBool);
  type.Field("ValueFloat", &AnimatorParameterSetter::ValueFloat);
  type.Field("ValueInt", &AnimatorParameterSetter::ValueInt);
  type.Operation("SetBool", &AnimatorParameterSetter::SetBool);
  type.Operation("SetFloat", &AnimatorParameterSetter::SetFloat);
  type.Operation("SetInt", &AnimatorParameterSetter::SetInt);
}
