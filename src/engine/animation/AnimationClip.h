#pragma once

#include "engine/data/Assets.h"

namespace engine {

// One clip of a model, "soldier:Run", for code and data that ask how long it lasts. Animator controllers play clips.
class AnimationClip : public Asset {
 public:
  float Length = 0;  // seconds

  static void Describe(Type<AnimationClip>& type) { type.Base<Asset>(); }
};

}  // namespace engine
