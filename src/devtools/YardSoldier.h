#pragma once

#include "Common.h"
#include "core/AnimatorSignals.h"

namespace engine {
class AimSolver;
class Animator;
class NavAgent;
}  // namespace engine

// The soldiers of the training yard: what no engine component does by itself. Turns the body where it walks or looks, tells
// the animator how it moves, and lets it fall as a ragdoll. Everything else is bound in the scene.
class YardSoldier : public Component {
 public:
  Ref<engine::NavAgent> Agent;
  Ref<engine::Animator> Body;
  Ref<engine::AimSolver> Aim;
  Ref<Object> AimPoint;         // what the aim solver looks at; moved smoothly to the target
  float TurnSpeed = 540;        // degrees a second
  Ref<Material> Side;           // his faction's colour, in place of the model's own; none: as it is
  bool Patrols = false;         // walks on from place to place
  std::vector<Ref<Object>> Places;
  SceneEvent<bool> Fell;        // false when he is up again

  void GoTo(Object* place);     // and takes over its rotation on arrival
  void GoToNext();              // through Places, in turn
  void Crouch();                // behind cover, or up again
  void LeanOut();               // out of cover, or back
  void AimAt(Object* target);   // none: looks ahead again
  void Reload();
  void Fall();                  // as a ragdoll, or up again

  static void Describe(Type<YardSoldier>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  Routine Patrol();
  void SetLimp(bool limp);

  Ref<Object> _place, _target;
  size_t _next = 0;
  bool _crouching = false, _leaning = false, _limp = false;
};
