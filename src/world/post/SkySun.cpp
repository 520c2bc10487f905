/*
 * Reads the sun's switch, place and size out of a sky material's properties, with fallbacks for
 * those that are missing. It keeps no state besides the property ids.
 */
#include "world/post/SkySun.h"

#include "engine/render/resources/Material.h"

using namespace engine;

namespace SkySun {

bool IsOn(const Material& sky) {
  static const PropertyId Enabled = "_SunEnabled";
  return sky.IsKeywordEnabled("_SKY_SUN") || sky.GetFloat(Enabled) > 0.5f;
}

bool HasPlace(const Material& sky) {
  static const PropertyId Height = "_SunHeight", Azimuth = "_SunAzimuth";
  return sky.HasProperty(Height) && sky.HasProperty(Azimuth);
}

Vec3 Direction(const Material& sky) {
  static const PropertyId Height = "_SunHeight", Azimuth = "_SunAzimuth";
  const float height = Clamp(sky.GetFloat(Height, 1), -1.f, 1.f), turn = sky.GetFloat(Azimuth) * DegToRad;
  // Keeps the vector's length at 1: height 0.6 leaves 0.8 for the sides, so at 90 degrees the
  // result is (0.8, 0.6, 0).
  const float side = std::sqrt(std::max(1 - height * height, 0.f));
  return {std::sin(turn) * side, height, std::cos(turn) * side};
}

float AngularRadius(const Material& sky) {
  static const PropertyId Size = "_SunSize", Softness = "_SunEdgeSoftness", EdgeGlow = "_SunEdgeGlowSize",
                          Glow = "_SunGlowSize";
  const float disc = sky.GetFloat(EdgeGlow, 1.5f) + sky.GetFloat(Size, 2) * (sky.GetFloat(Softness, 0.25f) + 1) + 0.05f;
  // The wider of disc and glow: the fallbacks give 4.05 degrees against about 44, so 0.77 radians.
  return std::max(disc * DegToRad, std::acos(Clamp(1 - sky.GetFloat(Glow, 0.28f), -1.f, 1.f)));
}

}  // namespace SkySun
