#include "engine/render/cameras/PictureEdge.h"

#include <algorithm>

namespace engine {

SignPlace PlaceSign(const Camera& camera, Vec3 thing, Rect area) {
  const Vec3 seen = camera.WorldToScreen(thing);
  const Vec2 pixel{seen.x, seen.y}, size{float(camera.PixelSize().x), float(camera.PixelSize().y)};
  const bool isBehind = seen.z < 0;
  Vec2 off = pixel - area.Center();
  if (isBehind) off = size / 2 - pixel - Vec2{0, size.y / 8};  // there a point is mirrored
  const float beyond =
      std::max(std::abs(off.x) / std::max(area.width / 2, 1.f), std::abs(off.y) / std::max(area.height / 2, 1.f));
  if (!isBehind && beyond <= 1) return {off, false};
  return {beyond > 0 ? off * (1 / beyond) : Vec2{0, -area.height / 2}, true};
}

}  // namespace engine
