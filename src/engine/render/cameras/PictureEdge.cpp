/*
 * Places a thing's sign by its offset from the middle of the area, pulled back to the border when
 * the thing is outside or behind.
 */
#include "engine/render/cameras/PictureEdge.h"

#include <algorithm>

namespace engine {

SignPlace PlaceSign(const Camera& camera, Vec3 thing, Rect area) {
  const Vec3 seen = camera.WorldToScreen(thing);
  const bool isBehind = seen.z < 0;
  Vec2 off = Vec2{seen.x, seen.y} - area.Center();
  if (isBehind) off = -off;  // there a point is mirrored
  if (off.Length() < 0.1f) off = {0, -1};
  // 1 is the border: 300 pixels aside in an area 400 wide gives 1.5, and dividing by that leaves
  // 200.
  const float beyond =
      std::max(std::abs(off.x) / std::max(area.width / 2, 1.f), std::abs(off.y) / std::max(area.height / 2, 1.f));
  if (!isBehind && beyond <= 1) return {off, false};
  return {off * (1 / beyond), true};
}

}  // namespace engine
