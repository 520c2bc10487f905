#include "enemies/kit/BlastSign.h"

#include "engine/device/Screen.h"
#include "engine/render/cameras/Camera.h"

void BlastSign::OnLateFrame() {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return;
  const Vec2 screen{float(engine::Screen::Width()), float(engine::Screen::Height())};
  const Vec3 place = Self()->Parent()->Position(), seen = camera->WorldToScreen(place);
  Vec2 off = Vec2{seen.x, seen.y} - screen / 2;
  const float beyond = std::max(std::abs(off.x) / (Room.x * screen.x), std::abs(off.y) / (Room.y * screen.y));
  if (seen.z <= 0) off = off * (-1 / std::max(beyond, 0.01f));  // behind, a point is mirrored
  else if (beyond > 1) off = off * (1 / beyond);
  const engine::ViewRay ray = camera->ScreenToRay(screen / 2 + off);
  Self()->SetPose(ray.Origin + ray.Direction * std::max(Distance(ray.Origin, place), Nearest),
                  Quat::Look(ray.Direction));
}

void BlastSign::Describe(Type<BlastSign>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // its parent has turned to the camera
  type.Field("Room", &BlastSign::Room);
  type.Field("Nearest", &BlastSign::Nearest);
}
