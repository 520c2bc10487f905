/*
 * Translates between points of the world and pixels, through the camera that MainCameraSM's brain
 * renders with; except for Size and Nearest, it needs a MainCameraSM in the scene.
 */
#include "player/cameras/Picture.h"

#include "engine/device/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "player/cameras/MainCameraSM.h"

engine::Camera& Picture::Camera() { return *Ref(MainCameraSM::Instance->RenderCamera()); }

Vec2 Picture::Size() { return {float(engine::Screen::Width()), float(engine::Screen::Height())}; }

Vec2 Picture::PixelOf(Vec3 point) {
  const Vec3 seen = Camera().WorldToScreen(point);
  return {seen.x, seen.y};
}

// A depth of 0, level with the camera, counts as behind.
bool Picture::IsBehind(Vec3 point) { return Camera().WorldToScreen(point).z <= 0; }

Vec2 Picture::Nearest(Vec2 pixel) {
  const Vec2 size = Size();
  return {engine::Clamp(pixel.x, 0.f, size.x), engine::Clamp(pixel.y, 0.f, size.y)};
}

Vec3 Picture::AsFarAs(Vec3 point, Vec2 pixel) {
  const engine::ViewRay ray = Camera().ScreenToRay(pixel);
  // Measured straight from the ray's origin, not as depth.
  return ray.Origin + ray.Direction * Distance(ray.Origin, point);
}
