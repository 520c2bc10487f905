/*
 * Turns its object late in each frame: its forward axis points away from the main camera or, with
 * XAxis, only its pitch follows the line between them while its roll stays.
 */
#include "player/cameras/LookAtCamera.h"

#include "engine/render/cameras/Camera.h"

void LookAtCamera::OnLateFrame() {
  const engine::Camera* camera = engine::Camera::Main();
  // Without a main camera it keeps its last rotation.
  if (!camera) return;
  Vec3 away = Self()->Position() - camera->Self()->Position();
  if (!XAxis) return Self()->SetRotation(Quat::Look(away));
  float heading = engine::Angle(camera->Self()->Forward().Flat().Normalized(), Vec3::Forward);
  Self()->SetAngles({-Quat::Look(-away).EulerAngles().x, -heading, Self()->Angles().z});
}

void LookAtCamera::Describe(Type<LookAtCamera>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 1);  // where the camera stands in the end
  type.Field("XAxis", &LookAtCamera::XAxis);
}
