/*
 * Drives two signs that belong to a humanoid: a canvas that follows his head and vanishes close to
 * the camera, and a reload sign that follows the events of his weapon controller. Death takes the
 * reload sign away as well.
 */
#include "characters/feedback/HumanoidOverheadViews.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/render/cameras/Camera.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "player/cameras/FollowTarget.h"

constexpr float TooNear = 3.5f;  // metres from the camera

void HumanoidBodyCanvas::OnStart() { Follower->Target = Owner->Body->Head; }

void HumanoidBodyCanvas::OnLateFrame() {
  const engine::Camera* camera = engine::Camera::Main();
  const bool isTooNear = camera && Distance(camera->Self()->Position(), Self()->Position()) < TooNear;
  // Shrinks the canvas to nothing but leaves it active, so this method goes on running and can
  // bring it back. Without a main camera it keeps its full size.
  Self()->SetLocalScale(Vec3::One * (isTooNear ? 0 : 1));
}

void HumanoidReloadIndicator::OnCreate() {
  HumanoidWeaponsController& weapons = *_humanoid->WeaponController;
  weapons.StartReloadEvent.Add(this, &HumanoidReloadIndicator::OnStartReload);
  weapons.EndReloadEvent.Add(this, &HumanoidReloadIndicator::OnEndReload);
  weapons.CancelReloadEvent.Add(this, &HumanoidReloadIndicator::OnEndReload);
  if (IAlive* health = _humanoid->Health())
    health->IHealthChangedEvent.Add(this, &HumanoidReloadIndicator::OnHealthChanged);
}

void HumanoidReloadIndicator::OnStartReload() { View->Show(); }

void HumanoidReloadIndicator::OnEndReload() { View->SetShowed(false); }

void HumanoidReloadIndicator::OnHealthChanged(float) {
  // Each health change comes through here, but only one that finds him dead hides the sign.
  if (!_humanoid->IsAlive()) OnEndReload();
}

void HumanoidBodyCanvas::Describe(Type<HumanoidBodyCanvas>& type) {
  type.Field("Owner", &HumanoidBodyCanvas::Owner);
  type.Field("Follower", &HumanoidBodyCanvas::Follower);
}

void HumanoidReloadIndicator::Describe(Type<HumanoidReloadIndicator>& type) {
  type.Field("_humanoid", &HumanoidReloadIndicator::_humanoid);
  type.Field("View", &HumanoidReloadIndicator::View);
}
