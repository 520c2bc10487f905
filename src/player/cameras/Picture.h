#pragma once

#include "Common.h"

namespace engine {
class Camera;
}

// What the player sees: pixels, and the points of the world that show there.
namespace Picture {

engine::Camera& Camera();
Vec2 Size();
Vec2 PixelOf(Vec3 point);  // a mirror image of what is behind the camera
bool IsBehind(Vec3 point);
Vec2 Nearest(Vec2 pixel);              // that is in the picture
Vec3 AsFarAs(Vec3 point, Vec2 pixel);  // what would show there, at the point's distance

}  // namespace Picture
