/*
 * Draws the picture of each camera, from finding what is visible to the finished colours on its
 * target. Pipeline::Draw makes the shared materials once and builds a Drawing for each camera,
 * whose Run fixes the order: features add their passes, everything visible is gathered, then come
 * shadows, solid things, transparent things and development. Context hands the passes the current
 * colour and depth textures, and a pass may replace the colour. Kept holds what outlives a frame,
 * such as draw lists, the shadow map and a pool of textures; the cameras share it without locks
 * and so are drawn one after another.
 */
#include "engine/render/pipeline/Pipeline.h"

#include <algorithm>

#include "engine/base/Pictures.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/lighting/Environment.h"
#include "engine/render/pipeline/CanvasPainter.h"
#include "engine/render/pipeline/DrawList.h"

namespace engine {

namespace {

// Holds pointers and a span, no copies: mesh, material and matrices must stay valid until Gather
// has read them.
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
  std::unique_ptr<RenderTexture> ShadowMap;
  // A texture that is lent out while one camera is drawn. Used is the frame in which it was last
  // taken, from which Pipeline::Draw decides when to drop it.
  struct Pooled {
    std::unique_ptr<RenderTexture> Texture;
    bool Taken = false;
    int64_t Used = 0;
  };
  std::vector<Pooled> Pool;
  std::unique_ptr<Material> Develop, Copy, Edges;
  const Shader* ShadowShader = nullptr;
  // Features whose Create was called, so that it is called once and Stop knows which to dispose
  // of.
  std::vector<Ref<RendererFeature>> Created;
};
// Made at first use and never deleted, so nothing in it is destroyed while the program exits; Stop
// empties it instead.
Kept& TheKept() {
  static auto* kept = new Kept;
  return *kept;
}

// Lends a texture of exactly this size and format until Run ends, making one if none is free. A
// reused one still holds its old pixels, so the taker has to clear or overwrite it. The pointer
// stays good when the pool grows, for the vector moves only the owning pointers.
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

// The strength is applied after the conversion, so it scales light and not the sRGB value; results
// may exceed 1.
Vec4 Linear(Color color, float strength, float w = 0) {
  color = color.ToLinear();
  return {color.r * strength, color.g * strength, color.b * strength, w};
}

Vec4 With(Vec3 v, float w) { return {v.x, v.y, v.z, w}; }

// --- shadows ---------------------------------------------------------------------------------------------------------
// The part of the view from `near` to `far` lies inside a sphere whose size never changes, and the map moves in whole
// texels: so edges of shadows stay still while the camera moves.
struct Cascade {
  // ViewProjection is for drawing into the map, ToMap for reading from it: the latter ends in
  // texture coordinates of the half that belongs to this cascade.
  Mat4 ViewProjection, ToMap;
  Vec2 Slope;
};
// Finds the smallest sphere on the view's axis that holds the slice. `wide` is the squared tangent
// of the half angle to a corner; the middle lies where near and far corners are equally distant,
// but no further than `far`. With `across` 1 and `up` 0.5, `wide` is 1.25 and the middle is held
// at `far`; for a `far` of 10 the radius is 11.18, rounded up to 11.25.
Cascade FitCascade(const CameraView& view, Quat sun, float near, float far, int number, int size) {
  float across = 1 / view.Projection.m[0], up = 1 / view.Projection.m[5], wide = across * across + up * up;
  float middle = std::min((near + far) / 2 * (1 + wide), far), radius = std::hypot(far - middle, far * std::sqrt(wide));
  // Without perspective `across` and `up` are half the width and height in metres, the same at
  // every distance, so the middle is simply halfway.
  if (view.Orthographic) middle = (near + far) / 2, radius = std::hypot((far - near) / 2, std::sqrt(wide));
  // Rounding to quarter metres hides tiny errors of arithmetic, which would otherwise change the
  // size of a texel from frame to frame.
  radius = std::ceil(radius * 4) / 4;
  float texel = 2 * radius / float(size);
  // Into the sun's own axes, since only there does a step in x or y match a step in the map. z
  // stays unrounded, for it doesn't shift the grid of texels.
  Vec3 center = sun.Inverse() * (view.Position + view.Rotation.Forward() * middle);
  center = {std::floor(center.x / texel) * texel, std::floor(center.y / texel) * texel, center.z};
  constexpr float Behind = 80;  // metres from where things still throw shadows into the view
  float depth = 2 * radius + Behind;
  Vec3 x = sun.Right(), y = sun.Up(), z = sun.Forward();
  float s = 1 / radius, d = 2 / depth;
  Cascade made;
  // Depth runs from -1 at 80 metres before the sphere, on the sun's side, to 1 at the sphere's far
  // end: the extra room is all on the side that casters stand on.
  made.ViewProjection = {{x.x * s, y.x * s, z.x * d, 0, x.y * s, y.y * s, z.y * d, 0, x.z * s, y.z * s, z.z * d, 0,
                          -center.x * s, -center.y * s, -(center.z + radius - depth / 2) * d, 1}};
  // Squeezes x from -1..1 into 0..0.5 for the first cascade and 0.5..1 for the second; y and depth
  // go to 0..1.
  Mat4 half{{0.25f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.25f + 0.5f * float(number), 0.5f, 0.5f, 1}};
  made.ToMap = half * made.ViewProjection;
  // Squares of how fast depth changes against each map coordinate: 0.5 d to 0.25 s across, 0.5 d
  // to 0.5 s up. The first is four times the second because each cascade has only half the map's
  // width.
  made.Slope = {d * d / (0.25f * s * s), d * d / (s * s)};
  return made;
}

// What may throw a shadow on something that is seen between `near` and `far`.
Frustum CastersFor(const CameraView& view, Vec3 toSun, float near, float far) {
  constexpr float Blur = 0.5f;  // metres
  Frustum seen = Frustum::Of(view.Projection * view.View);
  const Vec3 ahead = view.Rotation.Forward();
  const float eye = Dot(ahead, view.Position);
  seen.Planes[4] = With(ahead, -eye - near);
  seen.Planes[5] = With(-ahead, eye + far);
  for (Vec4& plane : seen.Planes) {
    const bool open = Dot({plane.x, plane.y, plane.z}, toSun) < 0;  // from beyond it, shadows fall back inside
    // The plane 0, 0, 0, 1 has every point on its inner side. The others move outwards a little,
    // as a blurred edge reaches further than its caster.
    plane = open ? Vec4{0, 0, 0, 1} : Vec4{plane.x, plane.y, plane.z, plane.w + Blur};
  }
  return seen;
}

// --- passes ----------------------------------------------------------------------------------------------------------
class Context final : public PassContext {
 public:
  explicit Context(const CameraView& view) : _view(view) {}
  const CameraView& View() const override { return _view; }
  RenderTexture* Color() override { return _color; }
  RenderTexture* Depth() override { return _depth; }
  void SetColor(RenderTexture* texture) override { _color = texture; }
  RenderTexture* Transient(Int2 size, TextureFormat format, const char*) override { return Take(size, format); }
  // A null target means the current colour, and if that is null too, the back buffer. Put relies
  // on this order.
  void Fill(RenderTexture* target, const Material& material, int pass, Load load, const PropertyBlock* block) override {
    Gpu::SetTarget(target ? target : _color, nullptr, load);
    if (material.Shader && Gpu::Use(*material.Shader, pass, Gpu::Plain, &material, block)) Gpu::DrawFullScreen();
  }
  void Blit(Texture* source, RenderTexture* target, const Material& material, int pass, Load load,
            Vec4 scaleBias) override {
    static const PropertyId Source = "_BlitTexture", ScaleBias = "_BlitScaleBias";
    static PropertyBlock block;  // keeps its room
    block.Set(Source, source);
    block.Set(ScaleBias, scaleBias);
    Fill(target, material, pass, load, &block);
  }
  void Clear(RenderTexture* target, engine::Color color) override {
    Gpu::SetTarget(target ? target : _color, nullptr, Load::Clear, color);
  }

  // Swaps the innermost scope for another, so the count stays even and the EndScope in Run still
  // fits. It needs an open scope.
  void Label(const char* name) override {
    Gpu::EndScope();
    Gpu::BeginScope(name);
  }

  // Runs the passes whose Place is at least `from` and below `to`. All of them prepare before the
  // first executes. An exception is logged and the scope closed, after which the next pass has its
  // turn; a pass that failed to prepare is still executed.
  void Run(const PassQueue& queue, int from, int to) {
    auto each = [&](auto&& run) {
      for (RenderPass* pass : queue.Passes()) {
        if (pass->Place < from || pass->Place >= to) continue;
        Gpu::BeginScope(pass->Name());
        try {
          run(*pass);
        } catch (...) {
          Log::Caught();
        }
        Gpu::EndScope();
      }
    };
    each([this](RenderPass& pass) {
      // Marked before the call, so a rehearsal that throws is not repeated.
      if (!std::exchange(pass.Rehearsed, true)) pass.Rehearse(*this);
      pass.Prepare(*this);
    });
    each([this](RenderPass& pass) { pass.Execute(*this); });
  }
  void Set(RenderTexture* color, RenderTexture* depth) { _color = color, _depth = depth; }

 private:
  const CameraView& _view;
  RenderTexture* _color = nullptr;
  RenderTexture* _depth = nullptr;
};

// --- one camera ------------------------------------------------------------------------------------------------------
CameraView ViewOf(const Camera& camera, Int2 size) {
  const Pose& at = camera.Self()->World();
  return {.Source = &camera,
          .Kind = camera.Kind,
          .Overlay = camera.Overlay,
          .Orthographic = camera.Orthographic,
          .Fov = camera.Fov,
          .Near = camera.Near,
          .Far = camera.Far,
          .Position = at.Position,
          .Rotation = at.Rotation,
          .Mask = camera.Mask,
          .View = camera.View(),
          .Projection = camera.Projection(),
          .Size = size,
          .Frame = Pictures::Number(),
          .Step = Clock::GameStep(),
          .RealStep = Pictures::RealStep()};
}

// Keeps the four strongest point lights, sorted by an insertion into an array with one place to
// spare: a fifth light lands there, moves up if it is stronger, and whatever is last then falls
// off. Strength is intensity times range over the distance to the edge of its range, at least 1
// metre: intensity 2 and range 10 at 30 metres give 20 / 20 = 1.
void FillLights(FrameData& frame, const CameraView& view) {
  struct Seen {
    const Light* Source;
    float Strength;
  } seen[FrameData::Lights + 1];
  int count = 0;
  for (const Light* light : Light::All()) {
    if (light->Kind != LightKind::Point || light->Intensity <= 0 || light->Range <= 0) continue;
    float distance = Distance(light->Self()->Position(), view.Position), near = std::max(distance - light->Range, 1.f);
    int at = count++;
    seen[at] = {light, light->Intensity * light->Range / near};
    for (; at && seen[at].Strength > seen[at - 1].Strength; --at) std::swap(seen[at], seen[at - 1]);
    count = std::min(count, FrameData::Lights);
  }
  for (int i = 0; i < count; ++i) {
    frame.LightPosition[i] = With(seen[i].Source->Self()->Position(), seen[i].Source->Range);
    frame.LightColor[i] = Linear(seen[i].Source->Color, seen[i].Source->Intensity);
  }
  frame.LightCount.x = float(count);
}

// Fields for shadows stay zero here, the sun's w included, until Gather fills them in. Without a
// sun its direction is up and its colour black.
FrameData FrameOf(const CameraView& view, const Environment& environment, const Light* sun) {
  FrameData frame{};
  frame.ViewProjection = view.Projection * view.View;
  frame.View = view.View;
  // Time starts again each hour, 7300 seconds becoming 100, because a float that grows for long
  // loses its fine steps.
  frame.Camera = With(view.Position, float(std::fmod(Clock::Game(), 3600)));
  frame.Screen = {float(view.Size.x), float(view.Size.y), 1 / float(view.Size.x), 1 / float(view.Size.y)};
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

// For shadows the sides are those of the cascade, but eye and axes remain the camera's. LayerFar
// points into the camera, which has to outlive the list.
DrawList::View ListView(const CameraView& view, const Mat4& viewProjection, bool shadows) {
  return {.Sides = Frustum::Of(viewProjection),
          .Eye = view.Position,
          .Right = view.Rotation.Right(),
          .Up = view.Rotation.Up(),
          .Forward = view.Rotation.Forward(),
          .Mask = view.Mask,
          .LayerFar = shadows ? nullptr : &view.Source->LayerFar,
          .Shadows = shadows};
}

// One camera's picture, step by step.
class Drawing {
 public:
  explicit Drawing(Camera& camera) : _camera(camera), _view(ViewOf(camera, SizeOf(camera))), _context(_view) {}

  void Run() {
    PlaceSkysSun();
    AskFeatures();
    Gather();
    DrawShadows();
    DrawSolidThings();
    DrawTransparentThings();
    Develop();
    // Nothing taken for this camera is needed any more, so the next one may have the same
    // textures.
    for (auto& pooled : _kept.Pool) pooled.Taken = false;
  }

 private:
  // Only cameras without a texture of their own are scaled: 1920 by 1080 at 0.5 becomes 960 by
  // 540. At least one pixel remains, as a texture can't be empty.
  static Int2 SizeOf(const Camera& camera) {
    Int2 full = camera.PixelSize();
    float scale = camera.Target ? 1 : Clamp(Graphics::Quality().Scale, 0.25f, 1.f);
    return {std::max(1, RoundToInt(float(full.x) * scale)), std::max(1, RoundToInt(float(full.y) * scale))};
  }

  void PlaceSkysSun() {
    if (!_sun || !_environment.SkyFollowsSun) return;
    static const PropertyId Height = "_SunHeight", Azimuth = "_SunAzimuth";
    Vec3 towards = -_sun->Self()->Forward();
    _sky->Set(Height, towards.y);
    _sky->Set(Azimuth, std::atan2(towards.x, towards.z) * RadToDeg);
  }

  void AskFeatures() {
    // Emptied before the event, for its handlers hand over their meshes for this camera. What was
    // handed over earlier is dropped.
    _kept.Handed.clear();
    Camera::BeforeDraw.Raise(&_camera);
    _kept.Passes.Clear();
    for (const Ref<RendererFeature>& feature : _environment.Features) Ask(feature);
    for (const Ref<RendererFeature>& feature : Graphics::Settings().Features) Ask(feature);
  }

  void Ask(const Ref<RendererFeature>& feature) {
    if (!feature || Graphics::Level() < feature->LeastQuality) return;
    if (std::find(_kept.Created.begin(), _kept.Created.end(), feature) == _kept.Created.end()) {
      // Listed before Create runs: should it throw, it isn't tried again for the next picture.
      _kept.Created.push_back(feature);
      feature->Create();
    }
    feature->AddPasses(_kept.Passes, _view);
  }

  // What the sun and the camera see. All of it before anything is drawn: the bones are handed over at once.
  void Gather() {
    _frame = FrameOf(_view, _environment, _sun);
    _shadows = _sun && _sun->Shadows && _quality.ShadowSize > 0 && _kept.ShadowShader && !_camera.Overlay;
    if (_shadows) {
      // The near cascade takes 17 percent of the distance, so its half of the map is spent on
      // little ground: with 60 metres it ends at 10.2.
      float far = std::min(_environment.ShadowDistance, _view.Far), middle = far * 0.17f;
      Quat sun = _sun->Self()->Rotation();
      _cascades[0] = FitCascade(_view, sun, _view.Near, middle, 0, _quality.ShadowSize);
      _cascades[1] = FitCascade(_view, sun, middle, far, 1, _quality.ShadowSize);
      for (int i = 0; i < 2; ++i) {
        _frame.Shadow[i] = _cascades[i].ToMap;
        DrawList::View casters = ListView(_view, _cascades[i].ViewProjection, true);
        casters.Casters = CastersFor(_view, -_sun->Self()->Forward(), i ? middle : _view.Near, i ? far : middle);
        casters.Smallest = i ? 0.6f : 0.2f;  // nobody misses a magazine's shadow, and each is a draw
        _kept.Shadows[i].Begin(casters);
        _kept.Shadows[i].Gather();
      }
      // Tells the shaders that the shadow fields below are filled.
      _frame.SunDirection.w = 1;
      _frame.ShadowRange = {middle, far, _environment.ShadowSoftness, 1 / float(_quality.ShadowSize)};
      _frame.ShadowSlope = {_cascades[0].Slope.x, _cascades[0].Slope.y, _cascades[1].Slope.x, _cascades[1].Slope.y};
    }
    _kept.Picture.Begin(ListView(_view, _frame.ViewProjection, false));
    _kept.Picture.Gather();
    for (const HandedMesh& handed : _kept.Handed)
      if (_view.Mask.Has(handed.Layer)) _kept.Picture.Add(*handed.Shape, handed.Part, *handed.Look, handed.Places);
    CanvasPainter::CollectWorld(_kept.Picture);
    // Only after both shadow lists and the picture have gathered, as each may add bones.
    BonePool::Finish();
  }

  void DrawShadows() {
    if (!_shadows) return Gpu::SetShadowMap(nullptr);
    int size = _quality.ShadowSize;
    if (!_kept.ShadowMap) _kept.ShadowMap = RenderTexture::Create({size * 2, size}, TextureFormat::Depth);
    // Follows a changed quality setting. The cascades lie side by side, so a ShadowSize of 2048
    // needs 4096 by 2048, and the second one begins at x 2048.
    _kept.ShadowMap->Resize({size * 2, size}, TextureFormat::Depth);
    Gpu::BeginScope("Shadows");
    Gpu::SetTarget(nullptr, _kept.ShadowMap.get(), Load::Clear);
    for (int i = 0; i < 2; ++i) {
      // A copy with only the matrix replaced: the vertices are seen from the sun, while everything
      // else stays as in the camera's picture.
      FrameData light = _frame;
      light.ViewProjection = _cascades[i].ViewProjection;
      Gpu::SetFrame(light);
      Gpu::SetViewport(i * size, 0, size, size);
      _kept.Shadows[i].Finish();
      _kept.Shadows[i].DrawShadows(*_kept.ShadowShader);
    }
    Gpu::EndScope();
    // Offered to the shaders only now that drawing into it is over.
    Gpu::SetShadowMap(_kept.ShadowMap.get());
  }

  void DrawSolidThings() {
    // True when the sky fills whatever the solid things leave open. An overlay or a camera with a
    // background colour gets no sky.
    const bool covers = !_camera.Overlay && !_camera.Background;
    RenderTexture* color = Take(_view.Size, covers ? Pipeline::WorldFormat : TextureFormat::HalfColor);
    RenderTexture* depth = Take(_view.Size, TextureFormat::Depth);
    Color back = _camera.Background ? _camera.Background->ToLinear() : Color::Clear;
    // DrawShadows has left the sun's matrix in the frame, so the camera's has to be put back.
    Gpu::SetFrame(_frame);
    _kept.Picture.Finish();
    Gpu::BeginScope("Solid");
    // The colour is multiplied with its alpha beforehand: a linear red of 1 at alpha 0.5 is
    // cleared to 0.5.
    Gpu::SetTarget(color, depth, Load::Clear, {back.r * back.a, back.g * back.a, back.b * back.a, back.a});
    _kept.Picture.DrawOpaque();
    // The sky comes after the solid things and on the same depth, so its pass has to spare the
    // pixels they cover.
    if (covers && _sky->Shader && Gpu::Use(*_sky->Shader, 0, Gpu::Plain, _sky)) Gpu::DrawFullScreen();
    Gpu::EndScope();
    _context.Set(color, depth);
  }

  void DrawTransparentThings() {
    static const PropertyId DepthTexture = "_CameraDepthTexture", DepthParams = "_CameraDepthParams";
    const float* m = _view.Projection.m;
    // The entries that make depth and w out of a distance along the view: m[10] z + m[14] over
    // m[11] z + m[15]. With them a shader can turn a stored depth back into a distance, with or
    // without perspective.
    Graphics::Globals().Set(DepthParams, Vec4{m[10], m[14], m[11], m[15]});  // see shaders/depth.glslh
    Graphics::Globals().Set(DepthTexture, _context.Depth());
    _context.Run(_kept.Passes, 0, PassPlace::AfterTransparent);
    Gpu::BeginScope("Transparent");
    // While the depth is the target again, the property must not name it; it gets the copy or
    // null, and the real one returns after the draw.
    Graphics::Globals().Set(DepthTexture, DepthForSmoke());
    // Asks the context again, since an earlier pass may have changed the colour or the target.
    Gpu::SetTarget(_context.Color(), _context.Depth());
    _kept.Picture.DrawTransparent();
    Graphics::Globals().Set(DepthTexture, _context.Depth());
    Gpu::EndScope();
    auto mayReadDepth = [](const RenderPass* pass) { return pass->Place >= PassPlace::AfterTransparent; };
    // Must come before the next passes run, while this depth is still the target. One later pass
    // is enough to keep it.
    if (std::ranges::none_of(_kept.Passes.Passes(), mayReadDepth)) Gpu::DropDepth();
    _context.Run(_kept.Passes, PassPlace::AfterTransparent, PassPlace::AfterDevelopment);
  }

  // What is drawn into can't be read, so smoke reads a copy.
  RenderTexture* DepthForSmoke() {
    // The copy costs a full-size texture, so it is made only if the quality wants it and something
    // in the list reads depth.
    if (!_quality.SoftSmoke || !_kept.Picture.ReadsDepth()) return nullptr;
    RenderTexture* copy = Take(_view.Size, TextureFormat::Depth);
    Gpu::CopyDepth(*_context.Depth(), *copy);
    return copy;
  }

  // From the light of the world to the colours of a screen: straight onto it, unless something is still to be done.
  void Develop() {
    static const PropertyId Tone = "_Tone", Vignette = "_Vignette";
    const Environment& e = _environment;
    _kept.Develop->Set(Tone, Vec4{e.Exposure, e.Contrast, e.Saturation, e.Warmth});
    _kept.Develop->Set(Vignette, _camera.Target ? 0 : e.Vignette);
    bool later = _quality.Smooth;
    for (const RenderPass* pass : _kept.Passes.Passes())
      later = later || (pass->Place >= PassPlace::AfterDevelopment && pass->NeedsColor);
    RenderTexture* screen = _camera.Target.Get();
    RenderTexture* developed = later ? Take(_view.Size, TextureFormat::Color) : screen;
    Put(_context.Color(), developed, *_kept.Develop);
    _context.Set(developed, _context.Depth());
    // The upper limit is exclusive: a pass with a Place of 1000 or more isn't run.
    _context.Run(_kept.Passes, PassPlace::AfterDevelopment, 1000);
    // Also true when a late pass has set another colour, which then still has to reach the target.
    if (_context.Color() != screen) Put(_context.Color(), screen, _quality.Smooth ? *_kept.Edges : *_kept.Copy);
  }

  void Put(Texture* source, RenderTexture* target, const Material& material) {
    // Only the last step of an overlay blends, with the material's second pass over what is there.
    // A step into a texture in between overwrites all of it, so its old content may be discarded.
    bool over = _camera.Overlay && target == _camera.Target;
    // Fill takes a null target for the current colour, which here is often the source itself.
    // Cleared first, null means the back buffer.
    _context.Set(nullptr, _context.Depth());
    _context.Blit(source, target, material, over ? 1 : 0, over ? Load::Keep : Load::Discard, {1, 1, 0, 0});
  }

  // The order of these members matters: sun and sky are asked of the environment above them, and
  // the context keeps a reference to the view, which is therefore built before it.
  Kept& _kept = TheKept();
  const QualityLevel& _quality = Graphics::Quality();
  const Environment& _environment = Environment::Current();
  const Light* _sun = _environment.SunLight();
  Material* _sky = _environment.SkyMaterial();
  Camera& _camera;
  CameraView _view;
  FrameData _frame;
  Context _context;
  bool _shadows = false;
  Cascade _cascades[2];
};

}  // namespace

void Pipeline::Draw() {
  if (!Gpu::Ready()) return;
  Kept& kept = TheKept();
  // Waits for the first draw with a working card; after Stop the materials are made again in the
  // same way.
  if (!kept.Develop) {
    kept.Develop = Material::Create(Shader::Find("develop"));
    kept.Copy = Material::Create(Shader::Find("copy"));
    kept.Edges = Material::Create(Shader::Find("edges"));
    kept.ShadowShader = Shader::Find("shadow");
  }
  Gpu::Count() = {};
  BonePool::Begin();
  // Without a main camera nothing may cover the back buffer, and the last picture would remain.
  if (!Camera::Main()) Gpu::SetTarget(nullptr, nullptr, Load::Clear, Color::Black);
  // An exception ends this camera's picture, is logged with the camera, and the loop goes on to
  // the next.
  for (Camera* camera : Camera::All()) try {
      Drawing(*camera).Run();
    } catch (...) {
      Log::Caught(camera);
    }
  CanvasPainter::ForgetWorld();
  // Drops textures of sizes no longer asked for, as after a resized window: one last taken in
  // frame 100 survives frame 130 and goes in frame 131.
  std::erase_if(kept.Pool, [](const Kept::Pooled& pooled) { return pooled.Used < Clock::Frame() - 30; });
}

// Disposes first, for the reset empties the list of created features. If drawing starts again,
// their Create is called anew.
void Pipeline::Stop() {
  for (const Ref<RendererFeature>& feature : TheKept().Created)
    if (feature) feature->Dispose();
  TheKept() = {};
}

// Takes effect for the current camera only when called from BeforeDraw or while features add their
// passes: AskFeatures empties the list before, and Gather reads it right after.
void Pipeline::Hand(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places, int layer) {
  TheKept().Handed.push_back({&mesh, part, &material, places, layer});
}

}  // namespace engine
