/*
 * Asks the launcher for its state in each late frame and shows one of two pictures while it is
 * being prepared, or neither.
 */
#include "player/hud/LauncherCrosshairView.h"

#include "engine/ui/Image.h"
#include "weapons/launchers/Weapon_RPG.h"

void LauncherCrosshairView::SetWeapon(Weapon* weapon) {
  ReadyView->Self()->SetActive(false);
  if (auto* launcher = dynamic_cast<Weapon_RPG*>(weapon)) _launcher = launcher;
}

void LauncherCrosshairView::OnLateFrame() {
  // False without a launcher, which keeps the calls below from reaching a null one.
  const bool aims = _launcher && _launcher->GetState() == Weapon_RPG::States::Preparing;
  ReadyView->Self()->SetActive(aims && _launcher->IsActionPrepared());
  BlockedView->Self()->SetActive(aims && !_launcher->IsActionPrepared());
}

void LauncherCrosshairView::Describe(Type<LauncherCrosshairView>& type) {
  type.Base<PulsingCrosshairView>();
  type.LateOrder(engine::Order::CameraTargets);  // after the trigger was worked
  type.Field("BlockedView", &LauncherCrosshairView::BlockedView);
  type.Field("ReadyView", &LauncherCrosshairView::ReadyView);
}
