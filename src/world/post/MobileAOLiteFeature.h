#pragma once

#include "Common.h"
#include "engine/render/pipeline/RenderPass.h"

class MobileAORenderPass;

// Darkens corners and whatever stands close to something else, judged by the depth of a smaller picture: two draws, and
// a third to smooth it.
class MobileAOLiteFeature : public engine::RendererFeature {
 public:
  struct AOSettings {
    float Intensity = 1.5f;
    float Radius = 0.5f;           // metres within which things shade each other
    float Bias = 0.025f;           // metres that a thing must stand out to count
    float ResolutionScale = 0.5f;  // 0.25 to 1
    bool KawaseBlurEnabled = false;
    bool KawaseTwoTapEnabled = false;  // a cheaper blur
    bool UseTwoTapNormal = true;       // else four, which is exact along outlines too
    bool UseTemporalThreeTap = false;  // half the looks a frame, mixed with those of the frames before
    bool UseDistanceCutoff = true;
    float MaxDistance = 30, FadeDistance = 5;  // metres

    static void Describe(Type<AOSettings>& type);
  };

  MobileAOLiteFeature();
  ~MobileAOLiteFeature() override;
  AOSettings& Tuning() { return _settings; }  // counts from the next picture on

  void Create() override;
  void AddPasses(engine::PassQueue& queue, const engine::CameraView& view) override;
  void Dispose() override;

  static void Describe(Type<MobileAOLiteFeature>& type);

 private:
  Ref<engine::Shader> _shader;  // authored; none: found by name
  AOSettings _settings;         // authored
  std::unique_ptr<Material> _material;
  std::unique_ptr<MobileAORenderPass> _aoRenderPass;
};
