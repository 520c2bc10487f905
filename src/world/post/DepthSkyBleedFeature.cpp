/*
 * Draws fog, sun glare and a lens ring over the picture in one full-screen pass, and queues a
 * second pass for sun rays. Create builds a material and a pass for each shader it can get;
 * AddPasses then decides per camera what is queued. It has the pass read the sky material just
 * before queueing it, and Execute turns those values and the shared settings into shader
 * properties. The lens ring also carries state from frame to frame, kept apart for each camera.
 */
#include "world/post/DepthSkyBleedFeature.h"

#include <unordered_map>

#include "engine/render/Graphics.h"
#include "engine/render/lighting/Environment.h"
#include "world/post/DepthSkyBleedSunRaysPass.h"
#include "world/post/SkySun.h"

using namespace engine;

namespace {

Vec4 AsItIs(Color color) { return {color.r, color.g, color.b, color.a}; }
Vec4 Linear(Color color) { return AsItIs(color.ToLinear()); }

}  // namespace

// Fog, glare and lens ring.
class DepthSkyBleedFeature::DepthSkyBleedPass : public RenderPass {
 public:
  DepthSkyBleedPass(Material& material, const Settings& settings) : _material(material), _settings(settings) {}

  const char* Name() const override { return "Depth Sky Bleed Cheap"; }

  void ReadSky(const Material* sky) {
    static const PropertyId Zenith = "_ZenithColor", Horizon = "_HorizonColor", Ground = "_GroundColor",
                            HazeColor = "_HorizonHazeColor", SunColor = "_SunColor", Exposure = "_Exposure",
                            Haze = "_HorizonHaze", HazeIntensity = "_HorizonHazeIntensity", Blend = "_HorizonBlend",
                            HazeHeight = "_HorizonHazeHeight";
    // Without a sky material the values of the last one read, or the initial ones, stay in use.
    if (!sky) return;
    constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};
    _zenithColor = sky->GetColor(Zenith, {0, 0, 1, 1});
    _horizonColor = sky->GetColor(Horizon, Grey);
    _groundColor = sky->GetColor(Ground, Grey);
    _hazeColor = sky->GetColor(HazeColor, Grey);
    // Falls back on the colour already held, so a sky without this property keeps the warm initial
    // one or that of an earlier sky.
    _skySunColor = sky->GetColor(SunColor, _skySunColor);
    _skyExposure = sky->GetFloat(Exposure, 1);
    const bool hazy = sky->IsKeywordEnabled("_HORIZON_HAZE") || sky->GetFloat(Haze) > 0.5f;
    // The floors of 0.001 keep the blend and the haze height above zero. Haze that is switched off
    // is passed on as strength 0, whatever intensity the sky holds.
    _skyParams = {std::max(sky->GetFloat(Blend, 0.35f), 0.001f), _skyExposure, hazy ? sky->GetFloat(HazeIntensity) : 0,
                  std::max(sky->GetFloat(HazeHeight, 0.25f), 0.001f)};
    _sunDirection = SkySun::Direction(*sky).Normalized();
    _skySunEnabled = SkySun::IsOn(*sky);
    _sunVisualAngularRadius = SkySun::AngularRadius(*sky);
  }

  void Execute(PassContext& context) override {
    SetFog();
    SetGlare();
    SetLensRing(context.View());
    context.Fill(nullptr, _material, _settings.Debug == DebugMode::Off ? Bleed : DebugView);
  }

 private:
  // These values choose the pass in Fill, so their order matters: 0 for the effects, 1 for the
  // debug picture.
  enum ShaderPass { Bleed, DebugView };

  struct LensState {
    bool Initialized = false;
    Vec2 Offset;       // from the screen's middle
    float Motion = 0;  // 1 at 180 degrees a second
    Quat CameraRotation;
  };

  void SetFog() {
    static const PropertyId Params = "_SkyBleedParams", Debug = "_SkyBleedDebugMode", Sun = "_SkyBleedSunDirectionWS",
                            Exposure = "_SkyBleedSkyExposure", Zenith = "_SkyBleedZenithColor",
                            Horizon = "_SkyBleedHorizonColor", Ground = "_SkyBleedGroundColor",
                            Haze = "_SkyBleedHazeColor", SkyParams = "_SkyBleedSkyParams",
                            SunColor = "_SkyBleedSkySunColor";
    // Disabled fog is drawn with intensity 0 and not left out, because glare or ring may still
    // need the same pass.
    _material.Set(Params, Vec4{_settings.FogEnabled ? _settings.FogIntensity : 0, 0, 0, 0});
    _material.Set(Debug, int(_settings.Debug));
    _material.Set(Sun, Vec4{_sunDirection.x, _sunDirection.y, _sunDirection.z, 0});
    _material.Set(Exposure, _skyExposure);
    // The shader names its two poles by where the light travels: the zenith's goes to the ground.
    _material.Set(Zenith, Linear(_groundColor));
    _material.Set(Ground, Linear(_zenithColor));
    _material.Set(Horizon, Linear(_horizonColor));
    _material.Set(Haze, Linear(_hazeColor));
    _material.Set(SkyParams, _skyParams);
    // Passed on unconverted, unlike the sky colours above.
    _material.Set(SunColor, AsItIs(_skySunColor));
  }

  void SetGlare() {
    static const PropertyId GlareColor = "_SkyBleedGlareColor", Precomputed = "_SkyBleedGlarePrecomputed";
    const Settings& s = _settings;
    // OccludedOpacity scales the strength here and is also the alpha of the glare colour below. A
    // sun that is off gives 0.
    const float strength = _skySunEnabled && s.ScreenGlareEnabled ? s.OccludedOpacity * s.ScreenGlareIntensity : 0;
    _material.Set(GlareColor, s.ScreenGlareColor.WithAlpha(s.OccludedOpacity));
    // The size is turned round: 0.3 becomes 0.7, and sizes of 1 or more become 0. The falloff
    // never drops below 0.25.
    _material.Set(Precomputed,
                  Vec4{1 - Clamp01(s.ScreenGlareSize), std::max(s.ScreenGlareFalloff, 0.25f), strength, 0});
  }

  void SetLensRing(const CameraView& view) {
    static const PropertyId LensColor = "_SkyBleedLensColor", Center = "_SkyBleedLensCenterAspect",
                            Radii = "_SkyBleedLensRadii", Edges = "_SkyBleedLensEdges";
    const Settings& s = _settings;
    // Treats the sun as a point at the far distance in its direction. Only the camera's rotation
    // enters, so moving the camera doesn't shift it.
    const Vec3 seen = view.View.Direction(_sunDirection * view.Far);
    const Vec4 clip = view.Projection * Vec4{seen.x, seen.y, seen.z, 1};
    // Keeps the divisions below finite when the sun stands level with the camera's plane.
    const float w = std::abs(clip.w) < 1e-6f ? 1e-6f : clip.w;
    // Clip coordinates run from -1 to 1 after the division; halved, the screen's edges lie at -0.5
    // and 0.5.
    const Vec2 sun{clip.x / w / 2, clip.y / w / 2};  // from the screen's middle
    const LensState& lens = Follow(view, sun);

    const float outwards = std::max(std::abs(sun.x), std::abs(sun.y));
    // Full with the sun in the middle and gone at the edge: at 0.25 outwards SmoothStep gets 0.5.
    // A power of 0 switches this fade off, since pow(0, 0) is 1, and leaves the work to
    // offScreenFade.
    const float edgeFade = std::pow(SmoothStep(1 - 2 * outwards), std::max(s.LensRingEdgeFadePower, 0.f));
    // The sun's radius as a share of the field of view: 0.05 radians at 60 degrees is about 0.048.
    // The fade below then stays full up to 0.5 outwards and reaches zero at about 0.548, once the
    // disc has left the screen.
    const float sunSize = std::max(_sunVisualAngularRadius / std::max(view.Fov * DegToRad, 0.01f), 0.001f);
    const float offScreenFade = SmoothStep((0.5f - outwards + sunSize) / sunSize);
    // The camera looks along negative z in view space. A sun behind it would still project to a
    // point on the screen, mirrored, so it has to be ruled out here.
    const bool shows = s.LensRingEnabled && _skySunEnabled && seen.z < 0;
    const float strength = s.LensRingColor.a * s.LensRingIntensity * (1 + lens.Motion * s.LensRingMotionIntensity);
    const float radius = s.LensRingRadius + lens.Motion * s.LensRingMotionRadiusKick;

    _material.Set(LensColor, s.LensRingColor);
    // The radius is part of the height, so when motion widens the ring its centre rises by the
    // same amount and height minus radius stays put. The height of the view is taken as at least 1
    // for the division.
    _material.Set(Center, Vec4{lens.Offset.x + 0.5f, radius + s.LensRingVerticalPosition + lens.Offset.y,
                               float(view.Size.x) / float(std::max(view.Size.y, 1)),
                               shows ? strength * edgeFade * offScreenFade : 0});
    // Three radii around the middle one, spread by the chromatic shift; a shift of 0 makes them
    // equal.
    _material.Set(Radii, Vec4{radius + s.LensRingChromaticShift, radius, radius - s.LensRingChromaticShift, 0});
    _material.Set(Edges, Vec4{s.LensRingWidth, s.LensRingWidth + s.LensRingSoftness, 0, 0});
  }

  // Moves the camera's ring a frame's worth towards its place opposite the sun.
  const LensState& Follow(const CameraView& view, Vec2 sun) {
    const Settings& s = _settings;
    // The minus puts the ring on the other side of the middle. A sun at x 0.4 with a ghost
    // distance of 1 gives -0.14. The clamp keeps a sun far off the screen from flinging the ring
    // away.
    const Vec2 target{-Clamp(sun.x, -0.75f, 0.75f) * s.LensRingGhostDistance * 0.35f,
                      -Clamp(sun.y, -0.75f, 0.75f) * s.LensRingVerticalFollow};
    // A step of zero, as in a halted frame, would otherwise divide by zero in the turning speed.
    const float step = std::max(view.RealStep, 0.0001f);
    // A camera seen for the first time gets a fresh entry here; views without a source share entry
    // 0.
    LensState& lens = _lensStates[view.Source ? view.Source->Id() : 0];
    float turning = 0;
    // The first frame has no earlier rotation to compare with, so it counts as no turning and the
    // ring starts at its target.
    if (std::exchange(lens.Initialized, true)) {
      // Three degrees in a sixtieth of a second are 180 degrees a second and give 1; half of that
      // gives 0.5, and faster turns stay at 1.
      turning = Clamp01(Angle(lens.CameraRotation, view.Rotation) / (step * 180));
      // The exponential makes the pace independent of the frame rate: with a smoothness of 0.1, a
      // tenth of a second covers about 63 percent of the way to a resting target, in however many
      // frames.
      lens.Offset = Lerp(lens.Offset, target, 1 - std::exp(-step / std::max(s.LensRingFollowSmoothness, 0.02f)));
    } else {
      lens.Offset = target;
    }
    lens.CameraRotation = view.Rotation;
    lens.Motion = Lerp(lens.Motion, turning, 1 - std::exp(-step / 0.1f));
    return lens;
  }

  Material& _material;
  // A reference to the feature's own settings, so changed values count from the next frame without
  // a new Create.
  const Settings& _settings;
  std::unordered_map<uint32_t, LensState> _lensStates;  // by camera

  Vec3 _sunDirection = Vec3::Up;
  Color _zenithColor = Color::Clear, _horizonColor = Color::Clear, _groundColor = Color::Clear,
        _hazeColor = Color::Clear;
  Color _skySunColor{1, 0.78f, 0.45f, 1};
  float _skyExposure = 1;
  Vec4 _skyParams;                        // horizon blend, exposure, the haze's strength and height
  float _sunVisualAngularRadius = 0.05f;  // radians
  bool _skySunEnabled = false;
};

const PropertyId DepthSkyBleedFeature::AtmosphereDistanceParamsID = "_AtmosphereDistanceParams";

DepthSkyBleedFeature::DepthSkyBleedFeature() = default;
// Defined here because destroying the owned pass needs its complete class, which is declared
// above.
DepthSkyBleedFeature::~DepthSkyBleedFeature() = default;

void DepthSkyBleedFeature::Create() {
  // Create may run again, so the earlier passes and materials go first.
  Dispose();
  // The lookup by name is for a reference that hasn't been set. If it finds nothing, the pass
  // stays null and AddPasses leaves the effect out.
  if (!_sunRaysShader) _sunRaysShader = Shader::Find("Hidden/Cragmere/DepthSkyBleedSunRays");
  if (_sunRaysShader) {
    _sunRaysMaterial = Material::Create(_sunRaysShader.Get());
    _sunRaysPass = std::make_unique<DepthSkyBleedSunRaysPass>(*_sunRaysMaterial, _settings);
  }
  if (!_shader) _shader = Shader::Find("Hidden/Cragmere/DepthSkyBleed");
  if (_shader) {
    _material = Material::Create(_shader.Get());
    _pass = std::make_unique<DepthSkyBleedPass>(*_material, _settings);
  }
}

void DepthSkyBleedFeature::AddPasses(PassQueue& queue, const CameraView& view) {
  const Settings& s = _settings;
  const bool eligible =
      !view.Overlay && (view.Kind == CameraKind::Game || (view.Kind == CameraKind::SceneView && s.ShowInSceneView));
  const bool fog = s.FogEnabled && s.FogIntensity > 0, glare = s.ScreenGlareEnabled && s.ScreenGlareIntensity > 0,
             ring = s.LensRingEnabled && s.LensRingIntensity > 0;
  // Written for each view, even one that gets no pass: the third value is then 0, and the setting
  // of the camera before it doesn't linger. With a start of 50 and an end of 20, the end becomes
  // 50.01.
  Graphics::Globals().Set(AtmosphereDistanceParamsID,
                          Vec4{std::max(s.StartDistance, 0.f), std::max(s.EndDistance, s.StartDistance + 0.01f),
                               eligible && fog ? 1.f : 0.f, 0});

  const Material* sky = Environment::Current().SkyMaterial();
  if (eligible && _pass && (fog || glare || ring)) {
    _pass->ReadSky(sky);
    queue.Add(_pass.get());
  }

  if (!_sunRaysPass) return;
  // Only switching the rays off gives up their targets. A view that is merely not eligible returns
  // below and leaves them for the other cameras.
  if (!s.SunRaysEnabled || s.SunRaysIntensity <= 0) return _sunRaysPass->ReleaseTargets();
  if (!eligible || s.Debug != DebugMode::Off) return;
  // ReadSun stands first so that the sun is read in debug mode too, where the pass is queued even
  // if it returns false.
  if (_sunRaysPass->ReadSun(sky) || s.SunRaysDebug != SunRaysDebugMode::Off) queue.Add(_sunRaysPass.get());
}

void DepthSkyBleedFeature::Dispose() {
  // The passes go before the materials, as they hold references to them.
  _pass = nullptr;
  _material = nullptr;
  _sunRaysPass = nullptr;
  _sunRaysMaterial = nullptr;
}

void DepthSkyBleedFeature::Describe(Type<DepthSkyBleedFeature>& type) {
  type.Base<RendererFeature>();
  type.Field("_shader", &DepthSkyBleedFeature::_shader);
  type.Field("_sunRaysShader", &DepthSkyBleedFeature::_sunRaysShader);
  type.Field("_settings", &DepthSkyBleedFeature::_settings);
}

void DepthSkyBleedFeature::Settings::Describe(Type<Settings>& type) {
  type.Field("FogEnabled", &Settings::FogEnabled);
  type.Field("FogIntensity", &Settings::FogIntensity);
  type.Field("StartDistance", &Settings::StartDistance);
  type.Field("EndDistance", &Settings::EndDistance);
  type.Field("ScreenGlareEnabled", &Settings::ScreenGlareEnabled);
  type.Field("ScreenGlareIntensity", &Settings::ScreenGlareIntensity);
  type.Field("ScreenGlareSize", &Settings::ScreenGlareSize);
  type.Field("ScreenGlareFalloff", &Settings::ScreenGlareFalloff);
  type.Field("OccludedOpacity", &Settings::OccludedOpacity);
  type.Field("ScreenGlareColor", &Settings::ScreenGlareColor);
  type.Field("SunRaysEnabled", &Settings::SunRaysEnabled);
  type.Field("SunRaysIntensity", &Settings::SunRaysIntensity);
  type.Field("SunRaysLength", &Settings::SunRaysLength);
  type.Field("SunRaysSoftness", &Settings::SunRaysSoftness);
  type.Field("SunRaysRadius", &Settings::SunRaysRadius);
  type.Field("SunRaysEdgeFade", &Settings::SunRaysEdgeFade);
  type.Field("SunRaysTint", &Settings::SunRaysTint);
  type.Field("SunRaysDebug", &Settings::SunRaysDebug);
  type.Field("LensRingEnabled", &Settings::LensRingEnabled);
  type.Field("LensRingIntensity", &Settings::LensRingIntensity);
  type.Field("LensRingRadius", &Settings::LensRingRadius);
  type.Field("LensRingWidth", &Settings::LensRingWidth);
  type.Field("LensRingSoftness", &Settings::LensRingSoftness);
  type.Field("LensRingGhostDistance", &Settings::LensRingGhostDistance);
  type.Field("LensRingVerticalFollow", &Settings::LensRingVerticalFollow);
  type.Field("LensRingFollowSmoothness", &Settings::LensRingFollowSmoothness);
  type.Field("LensRingMotionIntensity", &Settings::LensRingMotionIntensity);
  type.Field("LensRingMotionRadiusKick", &Settings::LensRingMotionRadiusKick);
  type.Field("LensRingEdgeFadePower", &Settings::LensRingEdgeFadePower);
  type.Field("LensRingChromaticShift", &Settings::LensRingChromaticShift);
  type.Field("LensRingVerticalPosition", &Settings::LensRingVerticalPosition);
  type.Field("LensRingOffscreenFade", &Settings::LensRingOffscreenFade);
  type.Field("LensRingColor", &Settings::LensRingColor);
  type.Field("Debug", &Settings::Debug);
  type.Field("ShowInSceneView", &Settings::ShowInSceneView);
}
