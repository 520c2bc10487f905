/*
 * Moves a skinned mesh onto another skeleton by swapping each of its bones for the one of the same
 * name there. All the work ends in the FillBones that takes a list; the one that takes a flag
 * first collects that list from the hierarchy.
 */
#include "characters/rig/SkinnedMeshSwapper.h"

#include "engine/render/renderers/SkinnedMeshRenderer.h"

namespace {

// Goes depth first, parents before children, which settles who is the later of two namesakes. A
// child that is switched off is left out with all below it, but the starting bone goes in
// unchecked.
void Gather(Object& bone, bool includeInactive, std::vector<Ref<Object>>& bones) {
  bones.push_back(&bone);
  for (Object* child : bone.Children())
    if (includeInactive || child->ActiveSelf()) Gather(*child, includeInactive, bones);
}

Ref<Object> LastNamed(std::span<const Ref<Object>> bones, const std::string& name) {
  auto found = std::find_if(bones.rbegin(), bones.rend(), [&](Ref<Object> bone) { return bone->Name == name; });
  return found == bones.rend() ? nullptr : *found;
}

}  // namespace

void SkinnedMeshSwapper::FillBones(Skin& skin, Object& rootBone, bool includeInactive) {
  std::vector<Ref<Object>> bones;
  Gather(rootBone, includeInactive, bones);
  FillBones(skin, rootBone, bones);
}

void SkinnedMeshSwapper::FillBones(Skin& skin, Object& rootBone, std::span<const Ref<Object>> bones) {
  bool hasBones = false;
  // Slots are rewritten in place because a skinned mesh refers to its bones by index. One without
  // a match becomes null, so a later binding skips it.
  for (Ref<Object>& bone : skin.Bones) {
    if (!bone) continue;
    hasBones = true;
    bone = LastNamed(bones, bone->Name);
  }
  // The root is looked up by name as well, so it ends up null if the list does not hold it.
  skin.RootBone = hasBones ? LastNamed(bones, rootBone.Name) : nullptr;
}

SkinnedMeshSwapper::Skin* SkinnedMeshSwapper::PlaceInstantiante(Object& parent, const Skin& skin, Object& rootBone,
                                                                bool includeInactive) {
  Skin* copy = Object::Instantiate(&skin);
  Object& object = *copy->Self();
  object.SetParent(&parent);
  object.SetLocal({Vec3::Zero, Quat::Identity, object.LocalScale()});
  FillBones(*copy, rootBone, includeInactive);
  return copy;
}
