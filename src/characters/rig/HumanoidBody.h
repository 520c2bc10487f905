#pragma once

#include <map>

#include "Common.h"

namespace engine {
class Animator;
class Renderer;
class SkinnedMeshRenderer;
}  // namespace engine
namespace Vask::AnimatorSignals {
class AnimatorSignalDispatcher;
}
class AnimatorEventsListener;
class AttackTarget;
class HBot_Helmet;
class Humanoid;
class HumanoidBodyPart;
class HumanoidBodySetup;
class HumanoidBones;
class HumanoidIK;
class HumanoidLayersConfigSO;
class HumanoidWeaponEventsSO;
class RagdollController;
class RootmotionHook;
class WeaponAnimatorController;

// Stands on a character's model: the one place where code finds its sockets, bones and what animates them.
class HumanoidBody : public Component {
 public:
  Ref<Humanoid> Owner;  // both set by Init
  Ref<::AttackTarget> AttackTarget;

  Ref<Object> LeftItemSocket, RightItemSocket;  // where the hands hold things
  Ref<Object> Head, HandLeft, HandRight, FootLeft, FootRight, Hips, SpineMid;
  Ref<engine::Animator> GetAnimator;
  Ref<HumanoidLayersConfigSO> AnimatorLayersConfig;
  Ref<HumanoidWeaponEventsSO> WeaponEventsConfig;
  Ref<::RootmotionHook> RootmotionHook;
  Ref<AnimatorEventsListener> EventsListener;
  Ref<Vask::AnimatorSignals::AnimatorSignalDispatcher> AnimatorSignals;
  Ref<HumanoidIK> IKController;
  Ref<WeaponAnimatorController> WeaponAnimator;
  Ref<engine::SkinnedMeshRenderer> BaseRenderer;  // the body itself, for outfits
  Ref<HumanoidBones> BonesList;                   // may be none
  Ref<::RagdollController> RagdollController;
  Ref<HumanoidBodySetup> BodyConfig;

  void Init(Humanoid* humanoid);

  static void Describe(Type<HumanoidBody>& type);
};

// A model's looks, and the zones in which it is hit.
class HumanoidBodySetup : public Component {
 public:
  Ref<HBot_Helmet> Helmet;                       // of a bot; may be none
  std::vector<Ref<Object>> Equipments;           // gear that it can do without
  std::vector<Ref<engine::Renderer>> Renderers;  // that wear the skin
  std::vector<Ref<Material>> Skins;
  std::vector<Ref<HumanoidBodyPart>> BodyParts;

  void InitBodyParts(HumanoidBody* config);
  void SetRandomSkin();
  int GetSelectedMaterialIndex() const;  // of the skin that the first renderer wears, or -1

  static void Describe(Type<HumanoidBodySetup>& type);
};

// A model's bones by name, for the outfits that are bound to them.
class HumanoidBones : public Component {
 public:
  Ref<Object> RootBone;
  std::vector<Ref<Object>> Bones;  // of two with one name the first counts, with an error

  void Init();
  Object* GetBoneByName(std::string_view name) const;
  void FillBones();  // for authors: everything active from RootBone down

  static void Describe(Type<HumanoidBones>& type);

 private:
  std::map<std::string, Ref<Object>, std::less<>> _bonesMap;
};

// Where a body's throws start, by how it stands in its cover.
class HumanoidThrowPoints : public Component {
 public:
  Ref<Object> Spine, SitL, SitR, StayL, StayR;

  static void Describe(Type<HumanoidThrowPoints>& type);
};
