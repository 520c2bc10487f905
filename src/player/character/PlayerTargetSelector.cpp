/*
 * Searches for a target near the player or at the crosshair, or takes one from a caller, and hands
 * him to SelectShootTarget, which swaps the selection and tells the old and the new one.
 * AutoAimingUpdate reads from _manualTargetSelection whether to search anew or keep him, and
 * _couldHitAt tells how long a held one has been hidden. Init must come first, since the searches
 * use player and camera untested.
 */
#include "player/character/PlayerTargetSelector.h"

#include "characters/damage/IDamageable.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTargets.h"
#include "engine/device/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/RectTransform.h"
#include "player/character/PlayerHumanoid.h"

using engine::Screen;

namespace {

constexpr float CrosshairReach = 1000;  // metres
constexpr double HidesForLong = 1;      // seconds

// The soldier or thing that takes the damage there.
const Object* WholeOf(const Object& struck) {
  if (const auto* soldier = struck.GetInParents<Humanoid>()) return soldier->Self();  // also by his helmet or shield
  const auto* damageable = struck.GetInParents<IDamageable>();
  const Object* whole = damageable ? damageable->GetDamagedObject() : nullptr;
  return whole ? whole : &struck;
}

// Free also when the ray strikes the target himself: what it strikes first is traced up to the
// whole that takes the damage, and the target must lie below that.
bool IsFree(Vec3 from, const AttackTarget& target, LayerMask layers) {
  const Vec3 way = target.AimTransform()->Position() - from;
  engine::RayHit hit;
  return !engine::Physics::Raycast(from, way, hit, way.Length(), layers) ||
         target.Self()->IsBelow(WholeOf(*hit.Self()));
}

}  // namespace

void PlayerTargetSelector::Init(PlayerHumanoid* player, engine::Camera* mainCamera,
                                engine::RectTransform* autoSelectTargetArea) {
  _player = player;
  _mainCamera = mainCamera;
  _autoSelectTargetArea = autoSelectTargetArea;
}

// --- choosing --------------------------------------------------------------------------------------------------------

void PlayerTargetSelector::SelectShootTarget(Ref<AttackTarget> target) {
  // The automatic search may find the same one in every frame; without this return he would be
  // deselected and selected again each time.
  if (SelectedTarget == target) return;
  DeselectCurrentTarget();
  if (SelectedTarget || !target) return;  // the old one's listeners chose another, or ended this one
  SelectedTarget = target;
  SelectedSelectableTarget = target->Get<SelectableAttackTarget>();
  _couldHitAt = Clock::Game();
  if (SelectedSelectableTarget) SelectedSelectableTarget->SelectTarget();
}

// Both fields are emptied before the old one is told, so whoever reacts to that sees no selection.
// The hold is left as it is.
void PlayerTargetSelector::DeselectCurrentTarget() {
  SelectedTarget = nullptr;
  if (Ref<SelectableAttackTarget> old = std::exchange(SelectedSelectableTarget, nullptr)) old->DeselectTarget();
}

// An active one who is held stays until he has hidden for long, and even then if nobody else can
// be hit. Otherwise those he can hit come first, then whoever is merely in view. A hold whose
// target is gone blocks nothing: the search runs, and clears it on finding somebody.
void PlayerTargetSelector::AutoAimingUpdate() {
  const bool isHeld = _manualTargetSelection != Holds::Nothing;
  if (isHeld && SelectedTarget && !SelectedTarget->IsActive()) DeselectCurrentTarget();
  if (isHeld && SelectedTarget) {
    if (HasHiddenForLong()) SelectNearTarget(true);
    return;
  }
  if (!SelectNearTarget(true)) SelectNearTarget(false);
}

bool PlayerTargetSelector::SelectNearTarget(bool onlyWhomHeCanHit) {
  const Humanoid& soldier = *_player->Controlled;
  if (soldier.WeaponController->Context.IsThrowType() && soldier.CombatController->LookOut->IsLookOut()) return false;
  auto isValid = [&](const AttackTarget* target) { return IsInView(target) && (!onlyWhomHeCanHit || CanHit(*target)); };
  Ref<AttackTarget> nearest;
  if (!AttackTargets::TryGetNearest(_player->Self()->Position(), nearest, soldier.SelfAttackTarget.Get(), isValid))
    return false;
  // Cleared before the selection, so that a hold which a listener sets meanwhile survives.
  _manualTargetSelection = Holds::Nothing;
  SelectShootTarget(nearest);
  return true;
}

void PlayerTargetSelector::SelectTargetAtCrosshair() {
  auto inArea = [this](const AttackTarget* target) {
    if (!IsAutoAimable(target)) return false;
    const std::optional<Vec2> pixel = OnScreen(target->AimTransform()->Position());
    return pixel && _autoSelectTargetArea->ContainsScreenPoint(*pixel);
  };
  // Unwraps the pixel unchecked, so it may be given only targets that inArea has accepted.
  auto pixelsAway = [this](const AttackTarget* target) {
    return Distance(*OnScreen(target->AimTransform()->Position()), _autoSelectTargetArea->ToScreen({}));
  };
  const AttackTarget* own = _player->Controlled->SelfAttackTarget.Get();
  Ref<AttackTarget> found;
  if (AutoSelectUseNearFilter) AttackTargets::TryGetNearestBy(found, own, inArea, pixelsAway);
  else AttackTargets::TryGetFirst(found, own, inArea);
  TrySelectTarget(found.Get());
}

bool PlayerTargetSelector::TryHoldTarget(AttackTarget* target, Holds by) {
  if (!target || !target->IsActive()) return false;
  // For the one already selected a hold only grows firmer: named by Level and then chosen by a
  // finger, he stays at Level, the greater value. Another target starts with the new hold, even a
  // weaker one. This relies on the order of the enum.
  _manualTargetSelection = target == SelectedTarget ? std::max(_manualTargetSelection, by) : by;
  _couldHitAt = Clock::Game();
  SelectShootTarget(target);
  return true;
}

bool PlayerTargetSelector::TrySelectTarget(AttackTarget* target) { return TryHoldTarget(target, Holds::Choice); }
bool PlayerTargetSelector::TryNameTarget(AttackTarget* target) { return TryHoldTarget(target, Holds::Level); }

void PlayerTargetSelector::ClearTarget(AttackTarget* target) {
  if (SelectedTarget != target) return;
  _manualTargetSelection = Holds::Nothing;
  DeselectCurrentTarget();
}

void PlayerTargetSelector::UserLockTarget() {
  if (_manualTargetSelection == Holds::Nothing) _manualTargetSelection = Holds::Fire;
}

// Ends only the hold that firing made; Choice and Level outlast the shots.
void PlayerTargetSelector::UserUnlockTarget() {
  if (_manualTargetSelection == Holds::Fire) _manualTargetSelection = Holds::Nothing;
}

// --- questions -------------------------------------------------------------------------------------------------------

bool PlayerTargetSelector::TryGetAutoAimPosition(Vec3& position) const {
  const bool follows = SelectedTarget && SelectedTarget->IsActive() && AutoAiming();
  position = follows ? SelectedTarget->AimTransform()->Position() : Vec3::Zero;
  return follows;
}

const Object* PlayerTargetSelector::DamageableAt(Vec2 screenPoint) const {
  const engine::ViewRay ray = _mainCamera->ScreenToRay(screenPoint);
  engine::RayHit hit;
  const bool strikes =
      engine::Physics::Raycast(ray.Origin, ray.Direction, hit, CrosshairReach, LayerMask{~IgnoredLayer.Bits});
  // Only the first thing struck counts, so a wall that takes no damage gives null even with an
  // enemy behind it.
  return strikes && hit.Self()->GetInParents<IDamageable>() ? hit.Self() : nullptr;
}

AttackTarget* PlayerTargetSelector::FindEnemyOf(const Object& struck) const {
  const Object* whole = WholeOf(struck);
  Ref<AttackTarget> enemy;
  AttackTargets::TryGetFirst(enemy, nullptr, [&](const AttackTarget* target) {
    return target->Self()->IsBelow(whole) && IsAutoAimable(target);
  });
  return enemy.Get();
}

// While he leans out.
bool PlayerTargetSelector::HasHiddenForLong() {
  const bool leansOut = _player->Controlled->CombatController->LookOut->IsLookOut();
  // The time runs only while he leans out and can't hit, without a break. If he could last hit at
  // 12.0, at 12.9 the target is kept, and at 13.0 he may be left. For Level it restarts at each
  // check, so that one is never left for hiding.
  if (!leansOut || _manualTargetSelection == Holds::Level || CanHit(*SelectedTarget)) _couldHitAt = Clock::Game();
  return Clock::Game() - _couldHitAt >= HidesForLong;
}

// The camera may look over what stops his bullets. Before he aims, nobody knows where his gun will be.
bool PlayerTargetSelector::CanHit(const AttackTarget& target) const {
  if (!IsFree(_mainCamera->Self()->Position(), target, LayerMask{~IgnoredLayer.Bits})) return false;
  const Humanoid& soldier = *_player->Controlled;
  const WeaponContext& held = soldier.WeaponController->Context;
  // Something to throw, or a weapon without sockets, gives no muzzle; then the camera's clear view
  // alone decides.
  const Object* muzzle = held.Sokets && !held.IsThrowType() ? held.Sokets->ShootPoint() : nullptr;
  return !muzzle || !soldier.Body->IKController->IsAimed() ||
         IsFree(muzzle->Position(), target, Weapon::DefaultShotMask());
}

bool PlayerTargetSelector::IsAutoAimable(const AttackTarget* target) const {
  const auto* selectable = target->Get<SelectableAttackTarget>();
  return selectable && selectable->AutoAiming && _player->Faction().IsEnemy(target->Tag);
}

bool PlayerTargetSelector::IsInView(const AttackTarget* target) const {
  if (!IsAutoAimable(target)) return false;
  // Tests the target's own position, not his aim point as the crosshair search does.
  const std::optional<Vec2> pixel = OnScreen(target->Self()->Position());
  return pixel && pixel->x > 0 && pixel->x < float(Screen::Width()) && pixel->y > 0 &&
         pixel->y < float(Screen::Height());
}

// None behind the camera, whose mirror image may well fall on the screen.
std::optional<Vec2> PlayerTargetSelector::OnScreen(Vec3 point) const {
  const Vec3 pixel = _mainCamera->WorldToScreen(point);
  return pixel.z > 0 ? std::optional(Vec2{pixel.x, pixel.y}) : std::nullopt;
}

void PlayerTargetSelector::Describe(Type<PlayerTargetSelector>& type) {
  using Me = PlayerTargetSelector;
  type.Field("AutoSelectUseNearFilter", &Me::AutoSelectUseNearFilter);
  type.Field("TargetSelectorDiameter", &Me::TargetSelectorDiameter);
  type.Field("SelectNearThresholdDistance", &Me::SelectNearThresholdDistance);
  type.Field("IgnoredLayer", &Me::IgnoredLayer);
}
