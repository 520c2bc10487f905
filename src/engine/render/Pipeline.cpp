/*
 * Draws the cameras one after another, each from gathered lists to a finished picture. For each
 * camera, features queue their passes, the lists for the view and the two shadow maps are
 * gathered, and then shadows, solids, transparents and development are drawn, with the queued
 * passes run in between by their Place. Textures, materials and lists live in one Kept object that
 * outlasts the frame. Pooled textures belong to a camera only until its drawing ends. Meshes given
 * to Hand() count only if they arrive while Camera::BeforeDraw is being raised.
 */
#include "engine/render/Pipeline.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/render/CanvasPainter.h"
#include "engine/render/DrawList.h"
#include "engine/render/Environment.h"
#include "engine/render/Graphics.h"

namespace engine {

namespace {

struct HandedMesh {  // by Graphics::Draw, for the camera that is being drawn
  const Mesh* Shape;
  int Part;
  const Material* Look;
  std::span<const Mat4> Places;
  int Layer;
};

// What is kept from frame to frame.
struct Kept {
  std::vector<HandedMesh> Handed;
  DrawList Picture, Shadows[2];
  PassQueue Passes;
  std::unique_ptr<RenderTexture> SampledColor, SampledDepth;  // several samples a pixel
  std::unique_ptr<RenderTexture> ShadowMap;
  struct Pooled {
    std::unique_ptr<RenderTexture> Texture;
    bool Taken = false;
    int64_t Used = 0;
  };
  std::vector<Pooled> Pool;
  std::unique_ptr<Material> Develop, Copy, Edges;
  const Shader* ShadowShader = nullptr;
  std::vector<Ref<RendererFeature>> Created;
};
Kept& TheKept() {
  // Never deleted, so no texture is destroyed while the program's statics are torn down;
  // Pipeline::Stop empties it instead.
  static auto* kept = new Kept;
  return *kept;
}

// Hands out a texture of exactly this size and format, reusing a free one where it can. It stays
// the caller's until DrawCamera clears the Taken marks. The pointer survives growth of the pool,
// since the vector moves only the owning pointers.
RenderTexture* Take(Int2 size, TextureFormat format) {
  auto& pool = TheKept().Pool;
  for (auto& pooled : pool)
    if (!pooled.Taken && pooled.Texture->Size() == size && pooled.Texture->Format() == format) {
      pooled.Taken = true;
      pooled.Used = Clock::Frame();
      return pooled.Texture.get();
    }
  pool.push_back({RenderTexture::Create(size, format), true, Clock::Frame()});
  return pool.back().Texture.get();
}

Vec4 Linear(Color color, float strength, float w = 0) {
  color = color.ToLinear();
  return {color.r * strength, color.g * strength, color.b * strength, w};
}

Vec4 With(Vec3 v, float w) { return {v.x, v.y, v.z, w}; }

// --- shadows ----------------------------------------------------------------------------------------------------------------
// The part of the view from `near` to `far` lies inside a sphere whose size never changes, and the map moves in whole texels:
// so edges of shadows stay still while the camera moves.
struct Cascade {
  Mat4 ViewProjection, ToMap;
  Vec2 Slope;
};
Cascade FitCascade(const CameraView& view, Quat sun, float near, float far, int number, int size) {
  // For a perspective view these are the tangents of the half angles, so `wide` is the squared
  // tangent towards a corner; for an orthographic one they are half the width and height.
  float across = 1 / view.Projection.m[0], up = 1 / view.Projection.m[5], wide = across * across + up * up;
  // The centre lies where near and far corners are equally distant, but no farther than `far`.
  // With near 2, far 10 and wide 0.5 it is 6 * 1.5 = 9, and the radius is hypot(1, 7.07) = 7.14;
  // the near corners give hypot(7, 1.41), the same.
  float middle = std::min((near + far) / 2 * (1 + wide), far), radius = std::hypot(far - middle, far * std::sqrt(wide));
  if (view.Orthographic) middle = (near + far) / 2, radius = std::hypot((far - near) / 2, std::sqrt(wide));
  // Rounding up to quarters, 7.14 to 7.25, keeps tiny differences in the projection from changing
  // the texel size, which would make the edges crawl.
  radius = std::ceil(radius * 4) / 4;
  float texel = 2 * radius / float(size);
  // Into the sun's own axes, where x and y run along the map. Only these two are snapped to
  // texels; z shifts depth alone. With radius 8 and 1024 texels, the step is 16 / 1024 = 0.0156.
  Vec3 center = sun.Inverse() * (view.Position + view.Rotation.Forward() * middle);
  center = {std::floor(center.x / texel) * texel, std::floor(center.y / texel) * texel, center.z};
  constexpr float Behind = 80;  // metres from where things still throw shadows into the view
  // Depth runs from 80 in front of the sphere, on the sun's side, to its far end. With radius 10
  // it is 100 deep, from center.z - 90 to center.z + 10, which the last column maps to -1 and 1.
  float depth = 2 * radius + Behind;
  Vec3 x = sun.Right(), y = sun.Up(), z = sun.Forward();
  float s = 1 / radius, d = 2 / depth;
  Cascade made;
  made.ViewProjection = {{x.x * s, y.x * s, z.x * d, 0, x.y * s, y.y * s, z.y * d, 0, x.z * s, y.z * s, z.z * d, 0,
                          -center.x * s, -center.y * s, -(center.z + radius - depth / 2) * d, 1}};
  // From -1..1 to texture coordinates, with both cascades side by side: x lands in 0..0.5 for
  // number 0 and in 0.5..1 for number 1. This must match the viewports that DrawCamera sets.
  Mat4 half{{0.25f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.25f + 0.5f * float(number), 0.5f, 0.5f, 1}};
  made.ToMap = half * made.ViewProjection;
  // Squared ratio of depth to map units per metre, along x and y. A cascade has only half the
  // map's width, so x comes out four times as large as y.
  made.Slope = {d * d / (0.25f * s * s), d * d / (s * s)};
  return made;
}

// --- passes -----------------------------------------------------------------------------------------------------------------
class Context final : public PassContext {
 public:
  explicit Context(const CameraView& view) : _view(view) {}
  const CameraView& View() const override { return _view; }
  RenderTexture* Color() override { return _color; }
  RenderTexture* Depth() override { return _depth; }
  void SetColor(RenderTexture* texture) override { _color = texture; }
  RenderTexture* Transient(Int2 size, TextureFormat format, const char*) override { return Take(size, format); }
  void Fill(RenderTexture* target, const Material& material, int pass, Load load, const PropertyBlock* block) override {
    // A null target means the current colour. If that is null too, it means the screen, which
    // DrawCamera relies on. The target is bound even when the shader can't be used, so a clear
    // still happens.
    Gpu::SetTarget(target ? target : _color, nullptr, load);
    if (material.Shader && Gpu::Use(*material.Shader, pass, Gpu::Plain, &material, block)) Gpu::DrawFullScreen();
  }
  void Blit(Texture* source, RenderTexture* target, const Material& material, int pass, Load load, Vec4 scaleBias) override {
    static const PropertyId Source = "_BlitTexture", ScaleBias = "_BlitScaleBias";
    static PropertyBlock block;  // keeps its room
    block.Set(Source, source);
    block.Set(ScaleBias, scaleBias);
    Fill(target, material, pass, load, &block);
  }
  void Clear(RenderTexture* target, engine::Color color) override { Gpu::SetTarget(target ? target : _color, nullptr, Load::Clear, color); }

  // Runs the passes whose Place is in from..to, without `to` itself, so that neighbouring ranges
  // never run a pass twice. A pass that throws is logged; its scope is still closed and the next
  // ones run.
  void Run(const PassQueue& queue, int from, int to) {
    for (RenderPass* pass : queue.Passes()) {
      if (pass->Place < from || pass->Place >= to) continue;
      Gpu::BeginScope(pass->Name());
      try {
        pass->Execute(*this);
      } catch (...) {
        Log::Caught();
      }
      Gpu::EndScope();
    }
  }
  void Set(RenderTexture* color, RenderTexture* depth) { _color = color, _depth = depth; }

 private:
  const CameraView& _view;
  RenderTexture* _color = nullptr;
  RenderTexture* _depth = nullptr;
};

// --- one camera ---------------------------------------------------------------------------------------------------------------
CameraView ViewOf(const Camera& camera, Int2 size) {
  const Pose& at = camera.Self()->World();
  return {&camera, camera.Kind, camera.Overlay, camera.Orthographic, camera.Fov, camera.Near, camera.Far, at.Position, at.Rotation,
          camera.Mask, camera.View(), camera.Projection(), size, Clock::Frame(), Clock::GameStep(), Clock::RealStep()};
}

// Keeps the strongest point lights for this view, sorted by strength. The spare slot takes the
// newcomer, which moves up past weaker ones; then the count is cut back, so the weakest falls out.
void FillLights(FrameData& frame, const CameraView& view) {
  struct Seen {
    const Light* Source;
    float Strength;
  } seen[FrameData::Lights + 1];
  int count = 0;
  for (const Light* light : Light::All()) {
    if (light->Kind != LightKind::Point || light->Intensity <= 0 || light->Range <= 0) continue;
    // Strength falls with the distance to the edge of the light's range, taken as at least 1.
    // Intensity 2 and range 10 give 2 * 10 / 20 = 1 from 30 away, but 20 from anywhere within 11.
    float distance = Distance(light->Self()->Position(), view.Position), near = std::max(distance - light->Range, 1.f);
    int at = count++;
    for (seen[at] = {light, light->Intensity * light->Range / near}; at && seen[at].Strength > seen[at - 1].Strength; --at)
      std::swap(seen[at], seen[at - 1]);
    count = std::min(count, FrameData::Lights);
  }
  for (int i = 0; i < count; ++i) {
    frame.LightPosition[i] = With(seen[i].Source->Self()->Position(), seen[i].Source->Range);
    frame.LightColor[i] = Linear(seen[i].Source->Color, seen[i].Source->Intensity);
  }
  frame.LightCount.x = float(count);
}

FrameData FrameOf(const CameraView& view, const Environment& environment, const Light* sun) {
  FrameData frame{};
  frame.ViewProjection = view.Projection * view.View;
  frame.View = view.View;
  // The clock wraps at 3600, so that the float keeps its fine steps in a long game.
  frame.Camera = With(view.Position, float(std::fmod(Clock::Game(), 3600)));
  frame.Screen = {float(view.Size.x), float(view.Size.y), 1 / float(view.Size.x), 1 / float(view.Size.y)};
  // Points towards the sun. The w stays 0 until DrawCamera has fitted the cascades and sets it to
  // 1.
  frame.SunDirection = With(sun ? -sun->Self()->Forward() : Vec3::Up, 0);
  if (sun) frame.SunColor = Linear(sun->Color, sun->Intensity);
  frame.SkyLight = Linear(environment.SkyLight, environment.AmbientStrength);
  frame.GroundLight = Linear(environment.GroundLight, environment.AmbientStrength);
  frame.Rim = Linear(environment.RimLight, environment.RimStrength);
  frame.FogColor = Linear(environment.HazeColor, 1, environment.HazeDensity);
  frame.FogSun = Linear(environment.HazeSunColor, 1, 6);
  frame.Fog = {environment.HazeStart, environment.HazeFall, environment.HazeBase, environment.HazeMost};
  FillLights(frame, view);
  return frame;
}

DrawList::View ListView(const CameraView& view, const Mat4& viewProjection, bool shadows) {
  return {Frustum::Of(viewProjection), view.Position, view.Rotation.Right(), view.Rotation.Up(), view.Rotation.Forward(),
          view.Mask, shadows ? nullptr : &view.Source->LayerFar, shadows};
}

void DrawCamera(Camera& camera) {
  Kept& kept = TheKept();
  const QualityLevel& quality = Graphics::Quality();
  const Environment& environment = Environment::Current();
  const Light* sun = environment.SunLight();
  Int2 full = camera.PixelSize();
  // A camera that draws into a texture keeps its full size; only pictures for the screen are
  // scaled.
  float scale = camera.Target ? 1 : Clamp(quality.Scale, 0.25f, 1.f);
  Int2 size{std::max(1, RoundToInt(float(full.x) * scale)), std::max(1, RoundToInt(float(full.y) * scale))};
  CameraView view = ViewOf(camera, size);

  Material* sky = environment.SkyMaterial();
  if (sun && environment.SkyFollowsSun) {
    static const PropertyId Height = "_SunHeight", Azimuth = "_SunAzimuth";
    Vec3 towards = -sun->Self()->Forward();
    sky->Set(Height, towards.y);
    // Degrees from +z towards +x: a sun in the direction of +x gives 90.
    sky->Set(Azimuth, std::atan2(towards.x, towards.z) * RadToDeg);
  }

  // Emptied just before the event, so each camera gets only what its own listeners hand over, and
  // anything handed in earlier is dropped.
  kept.Handed.clear();
  Camera::BeforeDraw.Raise(&camera);
  kept.Passes.Clear();
  for (const Ref<RendererFeature>& feature : Graphics::Settings().Features) {
    if (!feature) continue;
    // Create runs once per feature, before its first AddPasses. The list also tells Stop() what to
    // dispose of.
    if (std::find(kept.Created.begin(), kept.Created.end(), feature) == kept.Created.end()) {
      kept.Created.push_back(feature);
      feature->Create();
    }
    feature->AddPasses(kept.Passes, view);
  }

  // What is seen, by the camera and by the sun.
  FrameData frame = FrameOf(view, environment, sun);
  bool shadows = sun && sun->Shadows && quality.ShadowSize > 0 && kept.ShadowShader && !camera.Overlay;
  Cascade cascades[2];
  if (shadows) {
    // The first map covers the nearest 17 percent, where texels matter most: with a far end of 100
    // it ends at 17, and the second covers 17 to 100.
    float far = std::min(environment.ShadowDistance, view.Far), middle = far * 0.17f;
    for (int i = 0; i < 2; ++i) {
      cascades[i] = FitCascade(view, sun->Self()->Rotation(), i ? middle : view.Near, i ? far : middle, i, quality.ShadowSize);
      frame.Shadow[i] = cascades[i].ToMap;
      kept.Shadows[i].Begin(ListView(view, cascades[i].ViewProjection, true));
      kept.Shadows[i].Gather();
    }
    frame.SunDirection.w = 1;
    frame.ShadowRange = {middle, far, environment.ShadowSoftness, 1 / float(quality.ShadowSize)};
    frame.ShadowSlope = {cascades[0].Slope.x, cascades[0].Slope.y, cascades[1].Slope.x, cascades[1].Slope.y};
  }
  kept.Picture.Begin(ListView(view, frame.ViewProjection, false));
  kept.Picture.Gather();
  // These go into the picture's list alone, not into the shadow lists, so they throw no shadows.
  for (const HandedMesh& handed : kept.Handed)
    if (view.Mask.Has(handed.Layer)) kept.Picture.Add(*handed.Shape, handed.Part, *handed.Look, handed.Places);
  CanvasPainter::CollectWorld(kept.Picture);
  // Must stay after the last list has been filled and before the first draw.
  BonePool::Finish();

  if (shadows) {
    if (!kept.ShadowMap) kept.ShadowMap = RenderTexture::Create({1, 1}, TextureFormat::Depth);
    kept.ShadowMap->Resize({quality.ShadowSize * 2, quality.ShadowSize}, TextureFormat::Depth);
    Gpu::BeginScope("Shadows");
    Gpu::SetTarget(nullptr, kept.ShadowMap.get(), Load::Clear);
    for (int i = 0; i < 2; ++i) {
      // A copy, so that the camera's own matrix is still in `frame` when it is set again for the
      // picture.
      FrameData light = frame;
      light.ViewProjection = cascades[i].ViewProjection;
      Gpu::SetFrame(light);
      Gpu::SetViewport(i * quality.ShadowSize, 0, quality.ShadowSize, quality.ShadowSize);
      kept.Shadows[i].Finish();
      kept.Shadows[i].DrawShadows(*kept.ShadowShader);
    }
    Gpu::EndScope();
  }
  Gpu::SetShadowMap(shadows ? kept.ShadowMap.get() : nullptr);

  // The solid world and the sky, with several samples a pixel.
  Gpu::SetFrame(frame);
  kept.Picture.Finish();
  RenderTexture *color = Take(size, TextureFormat::HalfColor), *depth = Take(size, TextureFormat::Depth);
  // Here one sample is drawn and the Edges material smooths the finished picture instead.
  // Otherwise 4 stays 4 and 16 becomes 8.
  bool filtered = quality.Samples > 1 && Gpu::Software();  // samples cost a processor far more than a filter
  int samples = filtered ? 1 : Clamp(quality.Samples, 1, 8);
  if (samples > 1) {
    kept.SampledColor->Resize(size, TextureFormat::HalfColor, samples);
    kept.SampledDepth->Resize(size, TextureFormat::Depth, samples);
  }
  RenderTexture *solidColor = samples > 1 ? kept.SampledColor.get() : color, *solidDepth = samples > 1 ? kept.SampledDepth.get() : depth;
  Color back = camera.Background ? camera.Background->ToLinear() : Color::Clear;
  // Colour is multiplied by alpha after the change to linear light: red 1 at alpha 0.5 clears to
  // 0.5.
  Gpu::SetTarget(solidColor, solidDepth, Load::Clear, {back.r * back.a, back.g * back.a, back.b * back.a, back.a});
  Gpu::BeginScope("Solid");
  kept.Picture.DrawOpaque();
  if (!camera.Overlay && !camera.Background && sky->Shader && Gpu::Use(*sky->Shader, 0, Gpu::Plain, sky)) Gpu::DrawFullScreen();
  Gpu::EndScope();
  if (samples > 1) Gpu::Resolve(*solidColor, *solidDepth, *color, *depth);

  static const PropertyId DepthTexture = "_CameraDepthTexture";
  // Set after Resolve, so shaders read the depth with one sample a pixel, and anew for each
  // camera, since the texture comes from the pool.
  Graphics::Globals().Set(DepthTexture, depth);
  Context context(view);
  context.Set(color, depth);
  context.Run(kept.Passes, 0, PassPlace::AfterTransparent);
  // The passes before may have bound other targets or replaced the colour through SetColor.
  Gpu::SetTarget(context.Color(), depth);
  Gpu::BeginScope("Transparent");
  kept.Picture.DrawTransparent();
  Gpu::EndScope();
  context.Run(kept.Passes, PassPlace::AfterTransparent, PassPlace::AfterDevelopment);

  // Development: from the light of the world to the colours of a screen.
  bool later = filtered || std::any_of(kept.Passes.Passes().begin(), kept.Passes.Passes().end(),
                                       [](const RenderPass* pass) { return pass->Place >= PassPlace::AfterDevelopment && pass->NeedsColor; });
  RenderTexture* screen = camera.Target.Get();
  RenderTexture* developed = later ? Take(size, TextureFormat::Color) : screen;
  static const PropertyId Tone = "_Tone", Vignette = "_Vignette";
  kept.Develop->Set(Tone, Vec4{environment.Exposure, environment.Contrast, environment.Saturation, environment.Warmth});
  kept.Develop->Set(Vignette, camera.Target ? 0.f : environment.Vignette);
  auto put = [&](Texture* source, RenderTexture* target, const Material& material) {
    // An overlay keeps what is already on the target and uses the material's pass 1; any other
    // camera covers every pixel, so old contents may be discarded.
    bool over = camera.Overlay && target == screen;
    // With no current colour, a null target in Blit reaches the screen and not the texture being
    // read.
    context.Set(nullptr, depth);
    context.Blit(source, target, material, over ? 1 : 0, over ? Load::Keep : Load::Discard, {1, 1, 0, 0});
  };
  put(context.Color(), developed, *kept.Develop);
  context.Set(developed, depth);
  context.Run(kept.Passes, PassPlace::AfterDevelopment, 1000);
  if (context.Color() != screen) put(context.Color(), screen, filtered ? *kept.Edges : *kept.Copy);

  for (auto& pooled : kept.Pool) pooled.Taken = false;
}

}  // namespace

void Pipeline::Draw() {
  if (!Gpu::Ready()) return;
  Kept& kept = TheKept();
  // Develop stands for the whole set: all of these are made together on the first draw, and again
  // after Stop().
  if (!kept.Develop) {
    kept.Develop = Material::Create(Shader::Find("develop"));
    kept.Copy = Material::Create(Shader::Find("copy"));
    kept.Edges = Material::Create(Shader::Find("edges"));
    kept.ShadowShader = Shader::Find("shadow");
    kept.SampledColor = RenderTexture::Create({1, 1}, TextureFormat::HalfColor);
    kept.SampledDepth = RenderTexture::Create({1, 1}, TextureFormat::Depth);
  }
  Gpu::Count() = {};
  BonePool::Begin();
  if (!Camera::Main()) Gpu::SetTarget(nullptr, nullptr, Load::Clear, Color::Black);
  // Caught for each camera, so that a failing one doesn't cost the others their picture.
  for (Camera* camera : Camera::All()) try {
      DrawCamera(*camera);
    } catch (...) {
      Log::Caught(camera);
    }
  CanvasPainter::ForgetWorld();
  // Take() renews Used, so this drops sizes that no camera asks for any more: one last taken in
  // frame 100 is kept through frame 130 and goes in 131.
  std::erase_if(kept.Pool, [](const Kept::Pooled& pooled) { return pooled.Used < Clock::Frame() - 30; });
}

void Pipeline::Stop() {
  // Features go first, while the pipeline's textures and materials still exist; the assignment
  // then frees those.
  for (const Ref<RendererFeature>& feature : TheKept().Created)
    if (feature) feature->Dispose();
  TheKept() = {};
}

// Only addresses and the span are stored. Mesh, material and places must outlive the drawing of
// this camera.
void Pipeline::Hand(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places, int layer) {
  TheKept().Handed.push_back({&mesh, part, &material, places, layer});
}

}  // namespace engine
