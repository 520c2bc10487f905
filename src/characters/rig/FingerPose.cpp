/*
 * Finds the bones of a hand by name and copies their poses into an asset and back. Bones and kept
 * transforms are matched only by group and index, so both sides rely on the order of Groups() and
 * on the order within each group.
 */
#include "characters/rig/FingerPose.h"

void FingerBones::Fill(char side) {
  // In the order of Groups(), since name moves on by one with each group.
  constexpr std::string_view Names[] = {"palm", "thumb", "f_index", "f_middle", "f_ring", "f_pinky"};
  const std::string_view* name = Names;
  for (auto* bones : Groups()) {
    bones->resize(bones == &PalmBones ? 4 : 3);
    for (size_t i = 0; i < bones->size(); ++i) {
      // Bones count from 1: side 'L' and i = 1 in the Index group give "f_index.02.L". The object
      // itself may be the bone, so its own name is compared before the search.
      std::string wanted = format("{}.0{}.{}", *name, i + 1, side);
      (*bones)[i] = Self()->Name == wanted ? Self() : Self()->FindDeep(wanted);
    }
    ++name;
  }
}

void FingerBones::Describe(Type<FingerBones>& type) {
  DescribeBones(type);
  type.Operation("FillBlenderBonesL", &FingerBones::FillBlenderBonesL);
  type.Operation("FillBlenderBonesR", &FingerBones::FillBlenderBonesR);
}

void FingerPose::OnCreate() {
  if (HandView) Object::Destroy(HandView.Get());
}

void FingerPose::Describe(Type<FingerPose>& type) {
  type.Base<FingerBones>();
  type.Field("Active", &FingerPose::Active);
  type.Field("HandView", &FingerPose::HandView);
  type.Field("GizmoSize", &FingerPose::GizmoSize);
}

void FingerTransform::Describe(Type<FingerTransform>& type) {
  type.Field("Position", &FingerTransform::Position);
  type.Field("Rotation", &FingerTransform::Rotation);
}

void FingerPoseDataSO::SetFromPose(const FingerPose* pose) {
  for (size_t group = 0; group < Groups().size(); ++group) {
    auto& kept = *Groups()[group];
    // A bone that is none still gets a default entry, which keeps the later ones at their index.
    kept.clear();
    for (Ref<Object> bone : *pose->Groups()[group])
      kept.push_back(bone ? FingerTransform{bone->LocalPosition(), bone->LocalRotation()} : FingerTransform{});
  }
}

void FingerPoseDataSO::SetToPose(FingerPose* pose) const {
  for (size_t group = 0; group < Groups().size(); ++group) {
    const auto& kept = *Groups()[group];
    const auto& bones = *pose->Groups()[group];
    // The two lists may differ in length; bones beyond the shorter one stay as they are, and each
    // bone keeps its own scale.
    for (size_t i = 0; i < std::min(kept.size(), bones.size()); ++i)
      if (bones[i]) bones[i]->SetLocal({kept[i].Position, kept[i].Rotation, bones[i]->LocalScale()});
  }
}
