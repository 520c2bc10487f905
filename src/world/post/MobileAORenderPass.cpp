/*
 * Computes occlusion into a smaller target, blurs it if asked and lays it on the picture. Execute
 * picks between a transient target that lasts one picture and, for game cameras with the temporal
 * setting, two history targets that change roles each time. That second way depends on what its
 * last run stored, and a cut makes it start over.
 */
#include "world/post/MobileAORenderPass.h"

using namespace engine;

namespace {

enum ShaderPass { Occlusion, Composite, Blur };

constexpr float CutDistance = 5, CutAngle = 45;  // metres and degrees in one frame

void SetKeyword(Material& material, std::string_view keyword, bool on) {
  if (on) material.EnableKeyword(keyword);
  else material.DisableKeyword(keyword);
}

// Views without a source all get 0, and so count as one camera.
uint32_t CameraOf(const CameraView& view) { return view.Source ? view.Source->Id() : 0; }

}  // namespace

MobileAORenderPass::MobileAORenderPass(Material& material, const MobileAOLiteFeature::AOSettings& settings)
    : _material(material),
      _settings(settings),
      _historyA(RenderTexture::Create({1, 1})),
      _historyB(RenderTexture::Create({1, 1})) {
  NeedsColor = true;
  _historyA->Key = "_MobileAOHistoryA";
  _historyB->Key = "_MobileAOHistoryB";
}

void MobileAORenderPass::Execute(PassContext& context) {
  if (context.ToScreen()) return;
  const CameraView& view = context.View();
  const float scale = Clamp(_settings.ResolutionScale, 0.25f, 1.f);
  // At a scale of 0.5 a picture of 1920 by 1080 gives 960 by 540; neither side falls below 1.
  const Int2 size{std::max(RoundToInt(float(view.Size.x) * scale), 1),
                  std::max(RoundToInt(float(view.Size.y) * scale), 1)};
  const bool game = view.Kind == CameraKind::Game;
  if (game && _settings.UseTemporalThreeTap) return DrawWithHistory(context, size);
  DrawOnce(context, size);
  // A game picture drawn without history leaves the stored one out of date, so the temporal way
  // must start afresh. Other kinds of camera never write it and leave it alone.
  if (game) _historyValid = false;
}

void MobileAORenderPass::DrawOnce(PassContext& context, Int2 size) {
  SetUpMaterial(context.View(), size, false);
  RenderTexture* occlusion = context.Transient(size, TextureFormat::Mask, "_MobileAOTex");
  Calculate(context, occlusion, nullptr);
  Apply(context, occlusion);
}

void MobileAORenderPass::DrawWithHistory(PassContext& context, Int2 size) {
  const CameraView& view = context.View();
  // Two separate calls on purpose: joined by ||, a new A would skip the resize of B.
  const bool newA = _historyA->Resize(size, TextureFormat::Color), newB = _historyB->Resize(size, TextureFormat::Color);
  if (newA || newB || IsCut(view)) {
    _historyValid = false;
    _temporalFrameIndex = 0;
  }
  RenderTexture *written = _historyA.get(), *read = _historyB.get();
  // Even frames write A and read B, odd ones the reverse: frame 0 writes A, frame 1 reads it and
  // writes B.
  if (_temporalFrameIndex & 1) std::swap(written, read);
  SetUpMaterial(view, size, true);
  Calculate(context, written, read);
  Apply(context, written);

  // Stored only after the draw, since SetUpMaterial still needs the previous camera. The four
  // elements of the view matrix turn a world position into its view-space z.
  const float* v = view.View.m;
  _historyValid = true;
  ++_temporalFrameIndex;
  _before = {CameraOf(view), view.Frame,   view.Projection * view.View, {v[2], v[6], v[10], v[14]},
             view.Position,  view.Rotation};
}

bool MobileAORenderPass::IsCut(const CameraView& view) const {
  // A gap counts as a cut: after frame 100, a next draw in frame 102 is 2 later and the history is
  // dropped. The first test also covers the very first draw, when nothing has been stored.
  return !_historyValid || view.Frame - _before.Frame > 1 || CameraOf(view) != _before.Camera ||
         Distance(view.Position, _before.Position) > CutDistance || Angle(view.Rotation, _before.Rotation) > CutAngle;
}

void MobileAORenderPass::SetUpMaterial(const CameraView& view, Int2 size, bool temporal) {
  static const PropertyId Params = "_AOParams", DistanceParams = "_AODistanceParams", ProjParams = "_AOProjParams",
                          TexelSize = "_AOTexelSize", TemporalParams = "_AOTemporalParams",
                          ViewToWorld = "_AOViewToWorld", PrevViewProjection = "_AOPrevViewProjection",
                          PrevViewZ = "_AOPrevViewZ";
  const MobileAOLiteFeature::AOSettings& s = _settings;
  SetKeyword(_material, "_AO_TEMPORAL_3X3", temporal);
  SetKeyword(_material, "_AO_NORMAL_2_TAP", s.UseTwoTapNormal);
  // Only with history and without blur does the composite read a history target directly;
  // otherwise it gets a Mask texture.
  SetKeyword(_material, "_AO_COMPOSITE_GREEN", temporal && !s.KawaseBlurEnabled);
  SetKeyword(_material, "_AO_KAWASE_2_TAP", s.KawaseBlurEnabled && s.KawaseTwoTapEnabled);

  // The fade can't be longer than the distance, so its start never drops below 0: 30 and 5 fade
  // from 25 to 30, while 30 and 50 fade from 0. The third value below is 0 when the fade is too
  // short to divide by.
  const float most = std::max(s.MaxDistance, 0.1f), fade = Clamp(s.FadeDistance, 0.f, most);
  _material.Set(Params, Vec4{s.Intensity, s.Radius, s.Bias, 0});
  _material.Set(DistanceParams, Vec4{most - fade, most, fade > 0.001f ? 1.f : 0.f, s.UseDistanceCutoff ? 1.f : 0.f});
  _material.Set(ProjParams, Vec4{view.Projection.m[0], view.Projection.m[5], 0, 0});
  _material.Set(TexelSize, Vec4{1 / float(size.x), 1 / float(size.y), float(size.x), float(size.y)});
  // After a cut the second value is 0, which tells the shader that the history holds nothing
  // usable.
  _material.Set(TemporalParams, temporal ? Vec4{float(_temporalFrameIndex & 1), _historyValid ? 1.f : 0.f} : Vec4{});
  _material.Set(ViewToWorld, temporal ? view.View.Inverse() : Mat4{});
  _material.Set(PrevViewProjection, temporal ? _before.ViewProjection : Mat4{});
  _material.Set(PrevViewZ, temporal ? _before.ViewZ : Vec4{});
}

void MobileAORenderPass::Calculate(PassContext& context, RenderTexture* target, Texture* history) {
  static const PropertyId Depth = "_CameraDepthTexture", ScaleBias = "_AODepthScaleBias", History = "_AOHistoryTexture";
  // Cleared each time, or a draw without history would keep the texture set by an earlier one.
  _calculationProperties.Clear();
  _calculationProperties.Set(Depth, static_cast<Texture*>(context.Depth()));
  _calculationProperties.Set(ScaleBias, Vec4{1, 1, 0, 0});  // all our targets are used whole, and from the bottom up
  if (history) _calculationProperties.Set(History, history);
  context.Fill(target, _material, Occlusion, Load::Discard, &_calculationProperties);
}

void MobileAORenderPass::Apply(PassContext& context, RenderTexture* occlusion) {
  if (_settings.KawaseBlurEnabled) {
    RenderTexture* blurred = context.Transient(occlusion->Size(), TextureFormat::Mask, "_MobileAOBlurredMask");
    context.Label("Mobile AO Lite Kawase Blur");
    context.Blit(occlusion, blurred, _material, Blur);
    // Only the composite sees the blurred copy. The history keeps the unblurred values, so blur
    // doesn't build up from frame to frame.
    occlusion = blurred;
  }
  context.Label("Mobile AO Lite Composite");
  // Keeps what is already there, because the occlusion is laid over the finished picture.
  context.Blit(occlusion, nullptr, _material, Composite, Load::Keep);
}
