#pragma once

#include "world/post/MobileAOLiteFeature.h"

// Works the occlusion out, smooths it and lays it on the picture. All cameras share one pass, and so one history.
class MobileAORenderPass : public engine::RenderPass {
 public:
  MobileAORenderPass(Material& material, const MobileAOLiteFeature::AOSettings& settings);

  const char* Name() const override { return "Mobile AO Lite Calc"; }
  void Execute(engine::PassContext& context) override;

 private:
  // What the history was seen from.
  struct Before {
    uint32_t Camera = 0;
    int64_t Frame = -1;
    engine::Mat4 ViewProjection;
    Vec4 ViewZ;
    Vec3 Position;
    Quat Rotation;
  };

  void DrawOnce(engine::PassContext& context, Int2 size);
  void DrawWithHistory(engine::PassContext& context, Int2 size);
  bool IsCut(const engine::CameraView& view) const;
  void SetUpMaterial(const engine::CameraView& view, Int2 size, bool temporal);
  void Calculate(engine::PassContext& context, engine::RenderTexture* target, Texture* history);
  void Apply(engine::PassContext& context, engine::RenderTexture* occlusion);

  Material& _material;
  const MobileAOLiteFeature::AOSettings& _settings;
  engine::PropertyBlock _calculationProperties;

  std::unique_ptr<engine::RenderTexture> _historyA, _historyB;  // written by turns
  bool _historyValid = false;
  int _temporalFrameIndex = 0;  // since the last cut
  Before _before;
};
