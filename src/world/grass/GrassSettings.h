#pragma once

#include "Common.h"

namespace engine {
class Mesh;
}

// What grass is drawn with, and how it thins out. As it is made, it draws nothing.
struct GrassSettings {
  Ref<engine::Mesh> GrassMesh;                           // one blade or tuft
  Ref<Material> GrassMaterial;                           // must allow instancing
  float MaxRenderDistance = 0, FullDensityDistance = 0;  // metres
  float MiddleDensity = 0;                               // the share that is left halfway between those two,
  float FarDensity = 0;                                  // and at seven eighths of the way

  float CalculateDensity(float distance) const;  // the share of the blades that shows from so far, 0 to 1

  static void Describe(Type<GrassSettings>& type);
};

// The grass of one quality level.
class GrassSettingsSO : public DataAsset {
 public:
  GrassSettings Settings{{}, {}, 30, 10, 0.4f, 0.12f};

  void OnLoaded() override;  // clamps
  static void Describe(Type<GrassSettingsSO>& type);
};
