#pragma once

#include "engine/scene/Component.h"

namespace engine {

enum class LightKind { Sun, Point };
constexpr auto EnumNames(LightKind) { return std::to_array<EnumName>({{"Sun", 0}, {"Point", 1}}); }

// The sun shines along its object's forward direction; the first one that is on counts. Of point lights, the four that
// are brightest at the camera are drawn.
class Light : public Component {
 public:
  LightKind Kind = LightKind::Sun;
  engine::Color Color;  // sRGB
  float Intensity = 1;
  float Range = 8;      // metres, of a point light: dark from there on
  bool Shadows = true;  // of the sun

  void SetIntensity(float intensity) { Intensity = intensity; }

  static const std::vector<Light*>& All();  // the enabled ones
  static void Describe(Type<Light>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
