#pragma once

#include "Common.h"
#include "engine/animation/Animator.h"

// Lets scene events write animator parameters: the event gives the name, the component the value.
class AnimatorParameterSetter : public Component {
 public:
  Ref<engine::Animator> GetAnimator;
  bool ValueBool = false;
  float ValueFloat = 0;
  int ValueInt = 0;

  void SetBool(std::string_view name) { GetAnimator->SetBool(name, ValueBool); }
  void SetFloat(std::string_view name) { GetAnimator->SetFloat(name, ValueFloat); }
  void SetInt(std::string_view name) { GetAnimator->SetInt(name, ValueInt); }

  static void Describe(Type<AnimatorParameterSetter>& type);
};
