#pragma once

#include "engine/render/cameras/Camera.h"
#include "engine/render/resources/Material.h"

// Extra steps in a camera's picture: effects that read or change it. A feature is listed in the scene's Environment or,
// for all scenes, in content/data/graphics.json. It is asked for its passes once for each camera and frame, and its
// passes run at their place:
//
//   solid things, sky - 450 - transparent things - 500 - development (tone, colours) - 600 - canvases
namespace engine {

namespace PassPlace {
constexpr int BeforeTransparent = 450, AfterTransparent = 500, AfterDevelopment = 600;
}

// What a pass may know of the camera that is drawn.
struct CameraView {
  const Camera* Source = nullptr;
  CameraKind Kind = CameraKind::Game;
  bool Overlay = false, Orthographic = false;
  float Fov = 60, Near = 0.1f, Far = 400;
  Vec3 Position;
  Quat Rotation;
  LayerMask Mask;
  Mat4 View, Projection;
  Int2 Size;  // of the target, in pixels
  int64_t Frame = 0;
  float Step = 0, RealStep = 0;  // seconds since the last frame, scaled and not
};

// What to do with a target's earlier content.
enum class Load : uint8_t { Keep, Discard, Clear };

// What a pass works with. Tests can put a recorder in its place.
class PassContext {
 public:
  virtual ~PassContext() = default;
  virtual const CameraView& View() const = 0;

  // The camera's picture so far. Null, and ToScreen() true, when it goes to the screen directly: ask for it with
  // NeedsColor.
  virtual RenderTexture* Color() = 0;
  virtual RenderTexture* Depth() = 0;  // readable as a texture, also as _CameraDepthTexture
  bool ToScreen() { return !Color(); }
  virtual void SetColor(RenderTexture* texture) = 0;  // what the rest of the frame goes on with

  // A texture for this camera's picture only; its content is undefined.
  virtual RenderTexture* Transient(Int2 size, TextureFormat format, const char* name) = 0;

  // Draws the material's pass over the whole target; null is the camera's picture.
  virtual void Fill(RenderTexture* target, const Material& material, int pass, Load load = Load::Keep,
                    const PropertyBlock* block = nullptr) = 0;
  // The same with _BlitTexture set to the source and _BlitScaleBias to how its coordinates follow from the target's.
  virtual void Blit(Texture* source, RenderTexture* target, const Material& material, int pass,
                    Load load = Load::Discard, Vec4 scaleBias = {1, 1, 0, 0}) = 0;
  virtual void Clear(RenderTexture* target, engine::Color color) = 0;

  virtual void Label(const char*) {}  // for frame debuggers: names the pass's draws from here on
};

class RenderPass {
 public:
  virtual ~RenderPass() = default;
  virtual const char* Name() const = 0;  // for frame debuggers
  // What it draws into targets of its own, before any pass of its place is executed: so a phone's chip takes the
  // camera's picture into its fast memory once for them all.
  virtual void Prepare(PassContext&) {}
  virtual void Execute(PassContext& context) = 0;
  // Before its first Execute. A pass that doesn't draw in every frame does so here without a trace, so that its
  // programs and targets aren't made in the middle of play.
  virtual void Rehearse(PassContext&) {}
  bool Rehearsed = false;
  int Place = PassPlace::BeforeTransparent;
  bool NeedsColor = false;  // the picture as a texture also at 600
};

// Takes a camera's passes. Those of one place run in the order in which they were queued.
class PassQueue {
 public:
  void Add(RenderPass* pass);
  const std::vector<RenderPass*>& Passes() const { return _passes; }  // in their order
  void Clear() { _passes.clear(); }

 private:
  std::vector<RenderPass*> _passes;
};

// Makes passes. A data asset: its settings stand in its file.
class RendererFeature : public DataAsset {
 public:
  int LeastQuality = 0;  // the lowest quality level that can afford it

  virtual void Create() {}  // before its first picture
  virtual void AddPasses(PassQueue& queue, const CameraView& view) = 0;
  virtual void Dispose() {}  // when the window closes: gives back what Create made
  static void Describe(Type<RendererFeature>& type);
};

}  // namespace engine
