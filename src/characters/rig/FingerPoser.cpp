/*
 * Every late frame, the bones in this component's finger groups are turned towards those of the
 * target pose. They are paired by group and by place within it, so both must list their fingers in
 * the same order.
 */
#include "characters/rig/FingerPoser.h"

void FingerPoser::OnLateFrame() {
  if (!TargetPose || !TargetPose->Active || Weight <= 0) return;
  float weight = engine::Clamp01(Weight);
  auto own = Groups(), wanted = TargetPose->Groups();
  for (size_t group = 0; group < own.size(); ++group)
    for (size_t i = 0; i < std::min(own[group]->size(), wanted[group]->size()); ++i) {
      Object *bone = (*own[group])[i].Get(), *target = (*wanted[group])[i].Get();
      if (!bone || !target) continue;
      bone->SetLocalRotation(Nlerp(bone->LocalRotation(), target->LocalRotation(), weight));
      // Not local, unlike the rotation: the bone heads for where the pose's own bone stands. At a
      // weight of 0.25 it covers a quarter of the way.
      if (UsePosition) bone->SetPosition(Lerp(bone->Position(), target->Position(), weight));
    }
}

void FingerPoser::Describe(Type<FingerPoser>& type) {
  type.Base<FingerBones>();
  type.LateOrder(engine::Order::Hands);
  type.Field("UsePosition", &FingerPoser::UsePosition);
  type.Field("Weight", &FingerPoser::Weight);
  type.Field("DefaultPose", &FingerPoser::DefaultPose);
  type.Field("TargetPose", &FingerPoser::TargetPose);
  type.Operation("SetPose", &FingerPoser::SetPose);
  type.Operation("SetDefaultPose", &FingerPoser::SetDefaultPose);
}
