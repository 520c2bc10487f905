#pragma once

#include "engine/render/cameras/Camera.h"

namespace engine {

// Where the sign of a thing stands in a part of the screen, in pixels from the middle of that: on the thing, or at the
// edge on the way there. For what lies behind the camera that is low at its side, and straight behind the lower edge.
struct SignPlace {
  Vec2 OffMiddle;
  bool AtEdge = false;
};
SignPlace PlaceSign(const Camera& camera, Vec3 thing, Rect area);

}  // namespace engine
