/*
 * Reads the held weapon anew in each late frame and switches between the gauge, the reload row and
 * the empty sign, without keeping state of its own. What is no gun with a magazine hides them, and
 * so do thrown weapons.
 */
#include "player/hud/MagazineGauge.h"

#include "characters/combat/HumanoidCombatController.h"
#include "characters/humanoid/Humanoid.h"
#include "characters/targets/AttackTarget.h"
#include "engine/ui/Image.h"
#include "menus/layout/Followers.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerWeaponSlotView.h"

void MagazineGauge::OnLateFrame() {
  const Humanoid* soldier = Controls->Player();
  if (!soldier) return;
  const WeaponContext& held = soldier->WeaponController->Context;
  bool gun = held.Reloadable && held.Reloadable->BulletMax() > 0 && !held.IsThrowType();
  const bool reloads = gun && soldier->CombatController->IsReloadAction();
  Gauge->SetActive(gun && !reloads);
  ReloadingView->WorldTarget = soldier->SelfAttackTarget->AimTransform();
  ReloadingView->Self()->SetActive(reloads);
  EmptyView->SetActive(gun && held.IsNeedReload() && !held.CanReload());
  // Must precede the division: without a gun, Reloadable may be null or its maximum 0.
  if (!gun) return;
  const float left = float(held.Reloadable->Bullets()) / float(held.Reloadable->BulletMax());
  const HumanoidWeaponsController& weapons = *soldier->WeaponController;
  // Rounds up to whole cartridges, so the last bullet still shows: 1 of 30 is 0.27 of a cartridge
  // out of 8, drawn as one, a fill of 0.125.
  auto whole = [](float part) { return std::ceil(part * Cartridges) / Cartridges; };
  Bar->FillAmount = whole(left);
  // The reload action and the weapon's own reloading are asked separately; while only the action
  // runs, the row shows what is left.
  ReloadingBar->FillAmount = whole(weapons.IsReloading() ? weapons.ReloadProgress() : left);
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
  type.Field("EmptyView", &MagazineGauge::EmptyView);
}
