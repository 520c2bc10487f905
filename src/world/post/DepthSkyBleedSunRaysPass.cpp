/*
 * Finds the sky material's sun on the screen and draws its rays in four fills: a mask, two smears
 * that pass between two small targets, and one that adds the result to the picture. ReadSun has to
 * run before Prepare, which works from the direction, colour and intensity stored there. Prepare
 * leaves a strength behind, and Execute adds the rays only when that is above zero.
 */
#include "world/post/DepthSkyBleedSunRaysPass.h"

#include "world/post/SkySun.h"

using namespace engine;

namespace {

// Given to Fill as the shader's pass numbers, so the order must match the passes in the shader.
enum ShaderPass { Mask, Blur, Shafts, Composite, DebugComposite };

const PropertyId RaysSource = "_SunRaysSource";

float AspectOf(const CameraView& view) { return float(view.Size.x) / float(std::max(view.Size.y, 1)); }

}  // namespace

DepthSkyBleedSunRaysPass::DepthSkyBleedSunRaysPass(Material& material, const DepthSkyBleedFeature::Settings& settings)
    : _material(material),
      _settings(settings),
      _mask(RenderTexture::Create({1, 1}, TextureFormat::Half)),
      _blurred(RenderTexture::Create({1, 1}, TextureFormat::Half)) {
  _mask->Key = "_SunRaysMask";
  _blurred->Key = "_SunRaysBlurred";
}

bool DepthSkyBleedSunRaysPass::ReadSun(const Material* sky) {
  static const PropertyId SunColor = "_SunColor", Intensity = "_SunIntensity", Exposure = "_Exposure";
  Place = Debugging() ? PassPlace::AfterTransparent : PassPlace::BeforeTransparent;
  // Zeroed before the tests, so that a sky without a sun can't leave last frame's intensity
  // behind: Strength then returns 0.
  _sunIntensity = 0;
  if (!sky || !SkySun::HasPlace(*sky) || !SkySun::IsOn(*sky)) return false;
  _sunDirection = SkySun::Direction(*sky);
  _sunColor = sky->GetColor(SunColor);
  _sunIntensity = sky->GetFloat(Intensity, 1) * sky->GetFloat(Exposure, 1);
  return _sunIntensity > 0;
}

void DepthSkyBleedSunRaysPass::ReleaseTargets() {
  _mask->Release();
  _blurred->Release();
}

void DepthSkyBleedSunRaysPass::Prepare(PassContext& context) {
  Vec2 sun;
  // Strength leaves the sun's place unset when it returns early, so it is used only with a
  // positive strength.
  _strength = Strength(context.View(), sun);
  if (_strength > 0) Smear(context, sun);
}

void DepthSkyBleedSunRaysPass::Rehearse(PassContext& context) {
  // Draws every step with no strength and the sun in the middle, whatever the view and the sky.
  _strength = 0;
  Smear(context, {0.5f, 0.5f});
  Add(context);
}

void DepthSkyBleedSunRaysPass::Execute(PassContext& context) {
  if (_strength > 0) return Add(context);
  // With a debug view on, a picture without rays turns black instead of showing the ordinary
  // scene.
  if (!Debugging()) return;
  context.Label("Sun Rays Empty Debug");
  context.Clear(nullptr, Color::Black);
}

float DepthSkyBleedSunRaysPass::Strength(const CameraView& view, Vec2& sun) const {
  if (view.Orthographic || _sunIntensity <= 0) return 0;
  // The last component is 0 because the sun is a direction: the camera's position then has no
  // effect.
  const Vec4 clip = view.Projection * (view.View * Vec4{_sunDirection.x, _sunDirection.y, _sunDirection.z, 0});
  // Behind the camera or square to it; dividing by such a w would mirror the sun onto the screen
  // or throw it far off.
  if (clip.w <= 0.001f) return 0;
  sun = {clip.x / clip.w * 0.5f + 0.5f, clip.y / clip.w * 0.5f + 0.5f};
  // How far outside the picture, in screen heights: at 16:9 a sun at x = 1.2 is 0.2 widths out, so
  // about 0.36 heights, which is 0.79 of the default edge fade.
  const Vec2 outside{std::max(std::abs(sun.x - 0.5f) - 0.5f, 0.f) * AspectOf(view),
                     std::max(std::abs(sun.y - 0.5f) - 0.5f, 0.f)};
  const float fade = 1 - SmoothStep(outside.Length() / std::max(_settings.SunRaysEdgeFade, 0.01f));
  return fade * _settings.SunRaysIntensity * _sunIntensity;
}

void DepthSkyBleedSunRaysPass::Smear(PassContext& context, Vec2 sun) {
  static const PropertyId Sun = "_SunRaysSun", Params = "_SunRaysParams", TexelSize = "_SunRaysTexelSize",
                          BlurLength = "_SunRaysBlurLength", Tint = "_SunRaysColor";
  const DepthSkyBleedFeature::Settings& s = _settings;
  const CameraView& view = context.View();
  // Rounded up, so 1918 gives 480 and a tiny picture still gets one texel.
  const Int2 size{std::max((view.Size.x + 3) / 4, 1), std::max((view.Size.y + 3) / 4, 1)};
  _mask->Resize(size, TextureFormat::Half);
  _blurred->Resize(size, TextureFormat::Half);

  _material.Set(Sun, Vec4{sun.x, sun.y, AspectOf(view), std::max(s.SunRaysRadius, 0.01f)});
  // A length of 0 to 1 becomes 0.25 to 1.5; the default 0.7 gives 1.125.
  _material.Set(Params,
                Vec4{s.SunRaysSoftness, _strength, Clamp01(s.SunRaysLength) * 1.25f + 0.25f, float(s.SunRaysDebug)});
  _material.Set(TexelSize, Vec4{1 / float(size.x), 1 / float(size.y), float(size.x), float(size.y)});
  _material.Set(Tint, Color{_sunColor.r * s.SunRaysTint.r, _sunColor.g * s.SunRaysTint.g, _sunColor.b * s.SunRaysTint.b,
                            _sunColor.a * s.SunRaysTint.a});

  auto blur = [&](Texture* from, RenderTexture* to, float length, ShaderPass pass) {
    _material.Set(RaysSource, from);
    _material.Set(BlurLength, length);
    context.Fill(to, _material, pass, Load::Discard);
  };
  context.Fill(_mask.get(), _material, Mask, Load::Discard);
  blur(_mask.get(), _blurred.get(), 0.35f, Blur);
  // The second smear goes back into the mask's target, so that is where Add finds the finished
  // rays.
  blur(_blurred.get(), _mask.get(), 0.9f, Shafts);
}

void DepthSkyBleedSunRaysPass::Add(PassContext& context) {
  _material.Set(RaysSource, static_cast<Texture*>(_mask.get()));
  context.Fill(nullptr, _material, Debugging() ? DebugComposite : Composite);
}
