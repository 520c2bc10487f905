#pragma once

#include "characters/targets/AttackTarget.h"

namespace engine {
class Camera;
class RectTransform;
}  // namespace engine
class PlayerHumanoid;

// Chooses whom the player aims at; the controls drive it every frame. By itself it takes the nearest enemy on the
// screen whom he can hit, again and again. One whom he fires at, or whom a finger or a level has chosen, is held while
// he is active; but for whom a level has named, he is left once he stays hidden while another can be hit.
class PlayerTargetSelector : public Component {
 public:
  Ref<AttackTarget> SelectedTarget;  // for others to read; may be none, or no longer active
  Ref<SelectableAttackTarget> SelectedSelectableTarget;
  bool AutoSelectUseNearFilter = true;  // at the crosshair the nearest counts; else the first that was switched on
  float TargetSelectorDiameter = 10, SelectNearThresholdDistance = 0.5f;  // unused
  LayerMask IgnoredLayer;                                                 // what the crosshair looks through

  void Init(PlayerHumanoid* player, engine::Camera* mainCamera, engine::RectTransform* autoSelectTargetArea);

  bool IsLocked() const { return SelectedSelectableTarget && SelectedSelectableTarget->AimLock; }
  bool AutoAiming() const { return SelectedSelectableTarget && SelectedSelectableTarget->AutoAiming; }

  // Neither changes the selection when it finds nobody.
  void AutoAimingUpdate();         // while the player doesn't drag
  void SelectTargetAtCrosshair();  // while he does: an enemy whose aim point lies in the area

  bool TryGetAutoAimPosition(Vec3& position) const;    // where the crosshair is drawn to; zero when nowhere
  const Object* DamageableAt(Vec2 screenPoint) const;  // the collider's that shows at that pixel, or null
  bool IsDamagableAtCrosshair(Vec2 screenPoint) const { return DamageableAt(screenPoint); }
  AttackTarget* FindEnemyOf(const Object& struck) const;  // to whom that collider belongs, or null

  void UserLockTarget();                       // holds the selected one while he fires
  void UserUnlockTarget();                     // he has ceased to
  bool TrySelectTarget(AttackTarget* target);  // any active one, and holds him
  bool TryNameTarget(AttackTarget* target);    // the same for a level
  void ClearTarget(AttackTarget* target);      // if it is the selected one

  static void Describe(Type<PlayerTargetSelector>& type);

 private:
  // What holds the selected one, ever more firmly; nothing: he is chosen anew in every frame.
  enum class Holds { Nothing, Fire, Choice, Level };

  bool TryHoldTarget(AttackTarget* target, Holds by);
  bool SelectNearTarget(bool onlyWhomHeCanHit);
  void SelectShootTarget(Ref<AttackTarget> target);
  void DeselectCurrentTarget();
  bool HasHiddenForLong();
  bool CanHit(const AttackTarget& target) const;
  bool IsAutoAimable(const AttackTarget* target) const;
  bool IsInView(const AttackTarget* target) const;
  std::optional<Vec2> OnScreen(Vec3 point) const;

  Ref<PlayerHumanoid> _player;
  Ref<engine::Camera> _mainCamera;
  Ref<engine::RectTransform> _autoSelectTargetArea;
  Holds _manualTargetSelection = Holds::Nothing;
  double _couldHitAt = 0;  // game time
};
