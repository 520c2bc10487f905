#pragma once

#include "Common.h"

// The sun as a sky material describes it (shaders/sky.glsl).
namespace SkySun {

bool IsOn(const Material& sky);
bool HasPlace(const Material& sky);
Vec3 Direction(const Material& sky);       // towards it; straight up where the material doesn't say
float AngularRadius(const Material& sky);  // radians, with its glow

}  // namespace SkySun
