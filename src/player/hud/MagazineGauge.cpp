#include "player/hud/MagazineGauge.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTargets.h"
#include "engine/ui/Image.h"
#include "menus/layout/Followers.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerWeaponSlotView.h"

static constexpr float ThrowWordStays = 1.2f;   // seconds after he has let go
static constexpr float OutOfReachDelay = 0.4f;  // seconds: the arc follows the finger to whom it finds

static bool IsAnEnemyLeft(const Humanoid& soldier) {
  const auto* player = soldier.Self()->Get<PlayerHumanoid>();
  Ref<AttackTarget> enemy;
  return AttackTargets::TryGetFirst(enemy, nullptr,
                                    [&](const AttackTarget* target) { return player->Faction().IsEnemy(target->Tag); });
}

void MagazineGauge::OnLateFrame() {
  const Humanoid* soldier = Controls->Player();
  if (!soldier) return;
  const WeaponContext& held = soldier->WeaponController->Context;
  bool gun = held.Reloadable && held.Reloadable->BulletMax() > 0 && !held.IsThrowType();
  const bool reloads = gun && soldier->CombatController->IsReloadAction();
  Gauge->SetActive(gun && !reloads);
  ReloadingView->WorldTarget = NoShotView->WorldTarget = soldier->SelfAttackTarget->AimTransform();
  ReloadingView->Self()->SetActive(reloads);
  const HumanoidCombatController& combat = *soldier->CombatController;
  const HumanoidWeaponsController& weapons = *soldier->WeaponController;
  LetGoView->SetActive(gun && weapons.IsReloading() && combat.LookOut->ActionInput && combat.InCover() &&
                       combat.Cover->StandingType() != Shelter::ShelterType::Empty && IsAnEnemyLeft(*soldier));
  EmptyView->SetActive(gun && held.IsNeedReload() && !held.CanReload());
  // A finger that leads to nobody needs no word; one that rests there, or stays on a man who hides, does.
  const PlayerTargetSelector& selector = *Controls->TargetSelector();
  const AttackTarget* chosen = selector.SelectedTarget.Get();
  const bool leads = Controls->IsLeading() && !Controls->HoldsAimOn(chosen);
  // His aim is only on its way to whom he can hit; but it trails behind a runner, and a shotgun waits for it in vain.
  const bool comes = chosen && selector.IsInReach(chosen) &&
                     (held.FireMode || Controls->HoldsAimOn(chosen) || !PlayerTargetSelector::IsRunning(*chosen));
  const bool waits = gun && !reloads && !held.IsNeedReload() && combat.IsCombatReady() && soldier->Input->LookOut() &&
                     !soldier->Input->Shooting && !comes && IsAnEnemyLeft(*soldier);
  if (!waits) _firedAt = Clock::Game();
  // Once he is out, his aim gets a moment to find somebody: he may just have turned to that one.
  if (!combat.IK()->IsAimed() && !held.IsStandWeapon())
    _firedAt = std::max(_firedAt, Clock::Game() - double(NoShotDelay) * 2 / 3);
  const bool isTold = !leads && Clock::Game() - _firedAt > double(NoShotDelay);
  NoShotView->Self()->SetActive(isTold);
  // Dragging helps him to nobody while the one at his crosshair only hides.
  const bool hides = isTold && chosen && selector.IsAtCrosshair(chosen) && !selector.CanBeHit(chosen);
  DragWord->SetActive(!hides);
  HidesWord->SetActive(hides);
  const bool throws = held.IsThrowingAction(), firesAgain = gun && soldier->Input->LookOut();
  if (throws) _tooCloseAt = held.IsThrowTooClose() ? Clock::Game() : -INFINITY;
  TooCloseView->SetActive(Clock::Game() < _tooCloseAt + ThrowWordStays && !firesAgain);
  const bool aims = throws && soldier->Input->Shooting;
  const bool fallsShort = aims && !held.IsThrowTooClose() && selector.IsOutOfThrow(Controls->CrosshairPixel());
  if (aims) _fallsShortAt = fallsShort ? Clock::Game() : -INFINITY;
  else if (_aims && !held.HasThrown()) _fallsShortAt = -INFINITY;  // he has put it away
  _aims = aims;
  if (!fallsShort) _reachedAt = Clock::Game();
  const bool fellShort = Clock::Game() < _fallsShortAt + ThrowWordStays && !firesAgain;
  OutOfReachView->SetActive(aims ? Clock::Game() > _reachedAt + OutOfReachDelay : fellShort);
  if (!gun) return;
  const float left = float(held.Reloadable->Bullets()) / float(held.Reloadable->BulletMax());
  auto whole = [](float part) { return std::ceil(part * Cartridges) / Cartridges; };
  Bar->FillAmount = whole(left);
  // It is full when he can fire, and not before.
  ReloadingBar->FillAmount =
      weapons.IsReloading() ? std::floor(weapons.ReloadProgress() * Cartridges) / Cartridges : whole(left);
  Bar->Color = left < PlayerWeaponSlotView::LowMagazine ? LowColor : FullColor;
}

void MagazineGauge::Describe(Type<MagazineGauge>& type) {
  type.LateOrder(engine::Order::CameraTargets);  // after the shots
  type.Field("Controls", &MagazineGauge::Controls);
  type.Field("Gauge", &MagazineGauge::Gauge);
  type.Field("Bar", &MagazineGauge::Bar);
  type.Field("FullColor", &MagazineGauge::FullColor);
  type.Field("LowColor", &MagazineGauge::LowColor);
  type.Field("ReloadingView", &MagazineGauge::ReloadingView);
  type.Field("ReloadingBar", &MagazineGauge::ReloadingBar);
  type.Field("LetGoView", &MagazineGauge::LetGoView);
  type.Field("EmptyView", &MagazineGauge::EmptyView);
  type.Field("TooCloseView", &MagazineGauge::TooCloseView);
  type.Field("OutOfReachView", &MagazineGauge::OutOfReachView);
  type.Field("NoShotView", &MagazineGauge::NoShotView);
  type.Field("NoShotDelay", &MagazineGauge::NoShotDelay);
  type.Field("DragWord", &MagazineGauge::DragWord);
  type.Field("HidesWord", &MagazineGauge::HidesWord);
}
