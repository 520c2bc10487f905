#pragma once

#include "engine/render/cameras/Camera.h"

namespace engine {

// Where the sign of a thing stands in a part of the screen, in pixels from the middle of that: on the thing, or at the
// edge on the way there, which for what lies straight behind the camera is the lower one.
struct SignPlace {
  Vec2 OffMiddle;
  bool AtEdge = false;
};
SignPlace PlaceSign(const Camera& camera, Vec3 thing, Rect area);

}  // namespace engine
