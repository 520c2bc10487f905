/*
 * Lets render features run without a renderer, by recording their draws instead of making them. A
 * test sets up the camera in Seen, directly or through Look, and calls Run, which collects the
 * feature's passes and lets them prepare and execute against this object. Draws describes the
 * latest run only, while the transient targets live as long as the recorder.
 */
#pragma once

#include "engine/render/pipeline/RenderPass.h"
// Last, for the short names that it brings.
#include "tests/World.h"

// Stands in for the renderer: runs a feature's passes for one camera and notes what they draw.
class PassRecorder : public PassContext {
 public:
  struct Drawn {
    int Pass;               // -1: a clear
    RenderTexture* Target;  // null: the picture
    Texture* Source;
    std::unique_ptr<Material> Look;  // as it stood then
    // Not for a clear, which has no material.
    Vec4 operator[](const char* name) const { return Look->GetVector(name); }
  };

  PassRecorder() {
    Seen.Size = {1080, 2400};
    Seen.Fov = 90;
    Seen.RealStep = 0.02f;
    // Written column by column: 90 degrees high, so y is scaled by 1 and x by the aspect, with the
    // near plane at 0.1 and no far plane.
    Seen.Projection = {{2400.f / 1080, 0, 0, 0, 0, 1, 0, 0, 0, 0, -1, -1, 0, 0, -0.2f, 0}};
    Look({}, 0);
  }

  void Look(Vec3 from, float yaw) {
    Seen.Position = from;
    Seen.Rotation = Quat::Euler(0, yaw, 0);
    // Built from the rotation set just above. The -1 turns z round, because view space looks along
    // negative z.
    Seen.View = Mat4::Of({from, Seen.Rotation, {1, 1, -1}}).Inverse();
  }

  // One frame. Returns the shader passes in the order drawn.
  std::vector<int> Run(RendererFeature& feature) {
    ++Seen.Frame;
    // References into the last run's draws end here, so a test must copy what it wants to compare.
    Draws.clear();
    Queue.Clear();
    feature.AddPasses(Queue, Seen);
    for (RenderPass* pass : Queue.Passes()) pass->Prepare(*this), pass->Execute(*this);
    std::vector<int> passes;
    for (const Drawn& drawn : Draws) passes.push_back(drawn.Pass);
    return passes;
  }

  CameraView Seen;
  PassQueue Queue;
  std::vector<Drawn> Draws;

 private:
  const CameraView& View() const override { return Seen; }
  RenderTexture* Color() override { return _picture.get(); }
  RenderTexture* Depth() override { return _picture.get(); }
  void SetColor(RenderTexture*) override {}
  RenderTexture* Transient(Int2 size, TextureFormat format, const char*) override {
    return _transients.emplace_back(RenderTexture::Create(size, format)).get();
  }
  void Fill(RenderTexture* target, const Material& material, int pass, Load, const PropertyBlock* block) override {
    // A fill is not told its source, so it is looked up under the name that the pass uses for its
    // input.
    Texture* source = block ? block->GetTexture("_AOHistoryTexture") : material.GetTexture("_SunRaysSource");
    Draws.push_back({pass, target, source, material.Clone()});
  }
  void Blit(Texture* source, RenderTexture* target, const Material& material, int pass, Load, Vec4) override {
    Draws.push_back({pass, target, source, material.Clone()});
  }
  void Clear(RenderTexture* target, engine::Color) override { Draws.push_back({-1, target, nullptr, nullptr}); }

  std::unique_ptr<RenderTexture> _picture = RenderTexture::Create({1, 1});
  std::vector<std::unique_ptr<RenderTexture>> _transients;
};
