#pragma once

#include "Common.h"
#include "engine/animation/AnimationClip.h"

// An animation that code plays by its state's name and waits for.
struct AnimatorClipData {
  std::string Name;  // of the state
  int Layer = 0;
  float Speed = 1;  // at which the state is played; 0 and less count as 1
  Ref<engine::AnimationClip> Clip;

  float Lenght() const;  // seconds that it lasts at that speed

  static void Describe(Type<AnimatorClipData>& type);
};

// A choice of animations, such as the taunts.
class AnimatorClipListSO : public DataAsset {
 public:
  std::vector<AnimatorClipData> Clips;

  static void Describe(Type<AnimatorClipListSO>& type);
};
