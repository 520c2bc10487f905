#pragma once

#include "Common.h"

namespace engine {
class Camera;
class RectTransform;
}  // namespace engine

// Where in the picture the signs of things in the world may stand.
struct SignRoom {
  const engine::Camera& Camera;  // that the player looks through
  Rect Area;                     // pixels
  float Padding = 0;             // pixels between the area's edge and a sign
  float Scale = 1;               // pixels of a canvas unit

  // On the thing, or at the edge on the way to it; then the arrow, if there is one, comes too and points at it, and the
  // answer is false.
  bool Place(engine::RectTransform& sign, Object* arrow, Vec3 thing) const;
};
