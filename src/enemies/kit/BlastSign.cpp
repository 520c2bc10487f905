/*
 * Places a sign each late frame on the camera's ray towards its parent, with its screen position
 * and its distance limited.
 */
#include "enemies/kit/BlastSign.h"

#include "engine/device/Screen.h"
#include "engine/render/cameras/PictureEdge.h"

void BlastSign::OnLateFrame() {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return;
  // Room counts from the middle: 0.4 by 0.3 of 1920 by 1080 gives an area from (192, 216), 1536
  // wide and 648 high.
  const Vec2 screen{float(engine::Screen::Width()), float(engine::Screen::Height())}, half = screen * Room;
  const Rect area{screen.x / 2 - half.x, screen.y / 2 - half.y, half.x * 2, half.y * 2};
  const Vec3 place = Self()->Parent()->Position();
  const engine::ViewRay ray = camera->ScreenToRay(area.Center() + engine::PlaceSign(*camera, place, area).OffMiddle);
  // A parent 3 metres away still puts the sign at 8.
  Self()->SetPose(ray.Origin + ray.Direction * std::max(Distance(ray.Origin, place), Nearest),
                  Quat::Look(ray.Direction));
}

void BlastSign::Describe(Type<BlastSign>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // its parent has turned to the camera
  type.Field("Room", &BlastSign::Room);
  type.Field("Nearest", &BlastSign::Nearest);
}
