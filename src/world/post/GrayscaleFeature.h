#pragma once

#include "Common.h"
#include "engine/render/pipeline/RenderPass.h"

// Takes the colour out of the world while the player is dead; canvases keep theirs. Costs nothing while it is off.
class GrayscaleFeature : public engine::RendererFeature {
 public:
  static inline bool IsEnabled = false;  // outlasts the scene: who sets it clears it when he ends
  static void ResetState() { IsEnabled = false; }

  void Create() override;
  void AddPasses(engine::PassQueue& queue, const engine::CameraView& view) override;
  void Dispose() override { _pass.Material = nullptr; }

  static void Describe(Type<GrayscaleFeature>& type);

 private:
  struct GrayscalePass : engine::RenderPass {
    std::unique_ptr<engine::Material> Material;

    GrayscalePass();
    const char* Name() const override { return "Grayscale"; }
    void Execute(engine::PassContext& context) override;
  };

  Ref<engine::Shader> _shader;  // authored
  GrayscalePass _pass;
};
