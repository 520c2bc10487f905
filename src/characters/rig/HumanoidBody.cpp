/*
 * Wires up a character's model and answers questions about its skin and bones. HumanoidBody::Init
 * is the entry: it takes the owner, passes itself to every hit zone through BodyConfig, indexes
 * the bones, and then starts the hands' IK and the weapon animator. BodyConfig, IKController and
 * WeaponAnimator must be set by then, while BonesList is optional. Bone lookups read a map that
 * HumanoidBones::Init builds from the Bones list, so a later change to the list shows only after
 * another Init.
 */
#include "characters/rig/HumanoidBody.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/RootmotionHook.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "characters/rig/RagdollController.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"

void HumanoidBody::Init(Humanoid* humanoid) {
  Owner = humanoid;
  AttackTarget = humanoid->SelfAttackTarget;
  // Comes after Owner and AttackTarget are set, because each part's Init reads both from this
  // body.
  BodyConfig->InitBodyParts(this);
  if (BonesList) BonesList->Init();
  IKController->Init(LeftItemSocket.Get(), RightItemSocket.Get());
  WeaponAnimator->Init(this);
}

void HumanoidBodySetup::InitBodyParts(HumanoidBody* config) {
  for (const Ref<HumanoidBodyPart>& part : BodyParts)
    if (part) part->Init(config);
}

void HumanoidBodySetup::SetRandomSkin() {
  if (Renderers.empty() || Skins.empty()) return;
  // Drawn once, before the loop, so that all renderers match. The upper bound must be one that is
  // never drawn: with three skins the index is 0, 1 or 2.
  Material* skin = Skins[size_t(Random::Range(0, int(Skins.size())))].Get();
  for (const Ref<engine::Renderer>& renderer : Renderers)
    if (renderer) renderer->SetSharedMaterial(skin);
}

// Compares the material itself with the entries of Skins. -1 stands for three cases: no renderers,
// an empty first slot, or a material that is not in the list.
int HumanoidBodySetup::GetSelectedMaterialIndex() const {
  if (Renderers.empty() || !Renderers[0]) return -1;
  auto found = std::find(Skins.begin(), Skins.end(), Renderers[0]->SharedMaterial());
  return found == Skins.end() ? -1 : int(found - Skins.begin());
}

void HumanoidBones::Init() {
  // Without this a second Init would find every name taken and report each bone as a double.
  _bonesMap.clear();
  for (const Ref<Object>& bone : Bones)
    if (bone && !_bonesMap.emplace(bone->Name, bone).second)
      Log::Error(format("Two bones are called \"{}\"", bone->Name), this);
}

// Null for an unknown name, and for every name until Init has run. The map's std::less<> lets it
// search by string_view without building a string.
Object* HumanoidBones::GetBoneByName(std::string_view name) const {
  auto found = _bonesMap.find(name);
  return found == _bonesMap.end() ? nullptr : found->second.Get();
}

void HumanoidBones::FillBones() {
  Bones.clear();
  // A lambda can't call itself by name, so it is handed itself as an argument. An inactive object
  // ends its branch: its children are left out even if they are active themselves. Parents come
  // before their children in the list.
  auto add = [this](auto& self, Object* bone) -> void {
    if (!bone->ActiveSelf()) return;
    Bones.push_back(bone);
    for (Object* child : bone->Children()) self(self, child);
  };
  // Without a root the list stays empty, as the old one is already cleared.
  if (RootBone) add(add, RootBone.Get());
}

void HumanoidBody::Describe(Type<HumanoidBody>& type) {
  type.Field("LeftItemSocket", &HumanoidBody::LeftItemSocket);
  type.Field("RightItemSocket", &HumanoidBody::RightItemSocket);
  type.Field("Head", &HumanoidBody::Head);
  type.Field("HandLeft", &HumanoidBody::HandLeft);
  type.Field("HandRight", &HumanoidBody::HandRight);
  type.Field("FootLeft", &HumanoidBody::FootLeft);
  type.Field("FootRight", &HumanoidBody::FootRight);
  type.Field("Hips", &HumanoidBody::Hips);
  type.Field("SpineMid", &HumanoidBody::SpineMid);
  type.Field("GetAnimator", &HumanoidBody::GetAnimator);
  type.Field("AnimatorLayersConfig", &HumanoidBody::AnimatorLayersConfig);
  type.Field("WeaponEventsConfig", &HumanoidBody::WeaponEventsConfig);
  type.Field("RootmotionHook", &HumanoidBody::RootmotionHook);
  type.Field("EventsListener", &HumanoidBody::EventsListener);
  type.Field("AnimatorSignals", &HumanoidBody::AnimatorSignals);
  type.Field("IKController", &HumanoidBody::IKController);
  type.Field("WeaponAnimator", &HumanoidBody::WeaponAnimator);
  type.Field("BaseRenderer", &HumanoidBody::BaseRenderer);
  type.Field("BonesList", &HumanoidBody::BonesList);
  type.Field("RagdollController", &HumanoidBody::RagdollController);
  type.Field("BodyConfig", &HumanoidBody::BodyConfig);
}

void HumanoidBodySetup::Describe(Type<HumanoidBodySetup>& type) {
  type.Field("Helmet", &HumanoidBodySetup::Helmet);
  type.Field("Equipments", &HumanoidBodySetup::Equipments);
  type.Field("Renderers", &HumanoidBodySetup::Renderers);
  type.Field("Skins", &HumanoidBodySetup::Skins);
  type.Field("BodyParts", &HumanoidBodySetup::BodyParts);
  type.Operation("SetRandomSkin", &HumanoidBodySetup::SetRandomSkin);
}

void HumanoidBones::Describe(Type<HumanoidBones>& type) {
  type.Field("RootBone", &HumanoidBones::RootBone);
  type.Field("Bones", &HumanoidBones::Bones);
  type.Operation("FillBones", &HumanoidBones::FillBones);
}

void HumanoidThrowPoints::Describe(Type<HumanoidThrowPoints>& type) {
  type.Field("Spine", &HumanoidThrowPoints::Spine);
  type.Field("SitL", &HumanoidThrowPoints::SitL);
  type.Field("SitR", &HumanoidThrowPoints::SitR);
  type.Field("StayL", &HumanoidThrowPoints::StayL);
  type.Field("StayR", &HumanoidThrowPoints::StayR);
}
