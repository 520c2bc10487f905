#pragma once

#include "Common.h"
#include "engine/render/pipeline/RenderPass.h"

class DepthSkyBleedSunRaysPass;

// The air of an outdoor scene: far things melt into the colours of the sky behind them, the sun glares and throws a
// ring into the lens (one draw for all three), and its rays fall past whatever stands before it (four more, while it is
// in or near the picture). Colours and sun are read from the scene's sky material.
class DepthSkyBleedFeature : public engine::RendererFeature {
 public:
  enum class DebugMode { Off, FogOnly, FogMask, SkyComparison, DirectionHeight };
  enum class SunRaysDebugMode { Off, RaysOnly, SkyMask };

  // Sizes on the screen are parts of its height.
  struct Settings {
    bool FogEnabled = true;
    float FogIntensity = 1;
    float StartDistance = 150, EndDistance = 200;  // metres

    bool ScreenGlareEnabled = true;
    float ScreenGlareIntensity = 0.35f;
    float ScreenGlareSize = 0.2f;  // 1 reaches 90 degrees from the sun
    float ScreenGlareFalloff = 2;
    float OccludedOpacity = 0.3f;
    Color ScreenGlareColor;

    bool SunRaysEnabled = false;
    float SunRaysIntensity = 1.2f;
    float SunRaysLength = 0.7f, SunRaysSoftness = 0.65f;  // 0 to 1
    float SunRaysRadius = 0.18f;                          // of the sky round the sun that shines
    float SunRaysEdgeFade = 0.45f;                        // they are gone when the sun is so far outside the picture
    Color SunRaysTint;
    SunRaysDebugMode SunRaysDebug = SunRaysDebugMode::Off;

    bool LensRingEnabled = true;
    float LensRingIntensity = 0.12f;
    float LensRingRadius = 0.35f, LensRingWidth = 0.025f, LensRingSoftness = 0.05f;
    float LensRingGhostDistance = 1.2f, LensRingVerticalFollow = 0.05f;       // how far it moves against the sun
    float LensRingFollowSmoothness = 0.15f;                                   // seconds
    float LensRingMotionIntensity = 0.15f, LensRingMotionRadiusKick = 0.03f;  // more while the camera turns
    float LensRingEdgeFadePower = 1;
    float LensRingChromaticShift = 0.008f;
    float LensRingVerticalPosition = 0.25f;  // of its lowest point
    float LensRingOffscreenFade = 0.3f;      // has no effect
    Color LensRingColor{1, 0.8f, 0.55f, 1};

    DebugMode Debug = DebugMode::Off;
    bool ShowInSceneView = true;

    static void Describe(Type<Settings>& type);
  };

  // For every shader: where the fog starts and ends, and 1 while it is on.
  static const engine::PropertyId AtmosphereDistanceParamsID;

  DepthSkyBleedFeature();
  ~DepthSkyBleedFeature() override;
  Settings& Tuning() { return _settings; }  // counts from the next picture on

  void Create() override;
  void AddPasses(engine::PassQueue& queue, const engine::CameraView& view) override;
  void Dispose() override;

  static void Describe(Type<DepthSkyBleedFeature>& type);

 private:
  class DepthSkyBleedPass;

  Ref<engine::Shader> _shader, _sunRaysShader;  // authored; none: found by name
  Settings _settings;                           // authored
  std::unique_ptr<Material> _material, _sunRaysMaterial;
  std::unique_ptr<DepthSkyBleedPass> _pass;
  std::unique_ptr<DepthSkyBleedSunRaysPass> _sunRaysPass;
};

constexpr auto EnumNames(DepthSkyBleedFeature::DebugMode) {
  return std::to_array<EnumName>(
      {{"Off", 0}, {"FogOnly", 1}, {"FogMask", 2}, {"SkyComparison", 3}, {"DirectionHeight", 4}});
}
constexpr auto EnumNames(DepthSkyBleedFeature::SunRaysDebugMode) {
  return std::to_array<EnumName>({{"Off", 0}, {"RaysOnly", 1}, {"SkyMask", 2}});
}
