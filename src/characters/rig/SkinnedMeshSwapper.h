#pragma once

#include <span>

#include "Common.h"

namespace engine {
class SkinnedMeshRenderer;
}

// Binds a skinned outfit, which comes with a skeleton of its own, to a character's. Bones are matched by their exact
// names: of two with one name the later counts, and one without a match is left empty.
class SkinnedMeshSwapper {
 public:
  using Skin = engine::SkinnedMeshRenderer;

  // To the root bone and all below it, or to the listed bones.
  static void Place(Skin& skin, Object& rootBone, bool includeInactive) { FillBones(skin, rootBone, includeInactive); }
  static void Place(Skin& skin, Object& rootBone, std::span<const Ref<Object>> bones) {
    FillBones(skin, rootBone, bones);
  }
  static void FillBones(Skin& skin, Object& rootBone, bool includeInactive);
  static void FillBones(Skin& skin, Object& rootBone, std::span<const Ref<Object>> bones);

  // Binds a copy of the skin's object, which it puts right on the parent.
  static Skin* PlaceInstantiante(Object& parent, const Skin& skin, Object& rootBone, bool includeInactive);
};
