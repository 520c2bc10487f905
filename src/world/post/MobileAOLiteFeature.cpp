/*
 * Owns the occlusion's material and pass, and queues the pass for every kind of camera but
 * previews. The pass refers to the material and settings held here, so changed settings reach it
 * without a rebuild.
 */
#include "world/post/MobileAOLiteFeature.h"

#include "world/post/MobileAORenderPass.h"

MobileAOLiteFeature::MobileAOLiteFeature() = default;
// Defined here, where the pass is a complete type, because the unique_ptr must be able to delete
// it.
MobileAOLiteFeature::~MobileAOLiteFeature() = default;

void MobileAOLiteFeature::Create() {
  Dispose();
  if (!_shader) _shader = engine::Shader::Find("Hidden/Mobile/AOLite");
  // Without a shader the pass stays null, and AddPasses queues nothing.
  if (!_shader) return;
  _material = Material::Create(_shader.Get());
  _aoRenderPass = std::make_unique<MobileAORenderPass>(*_material, _settings);
}

void MobileAOLiteFeature::AddPasses(engine::PassQueue& queue, const engine::CameraView& view) {
  if (_aoRenderPass && view.Kind != engine::CameraKind::Preview) queue.Add(_aoRenderPass.get());
}

void MobileAOLiteFeature::Dispose() {
  // The pass goes before the material, to which it holds a reference.
  _aoRenderPass = nullptr;
  _material = nullptr;
}

void MobileAOLiteFeature::Describe(Type<MobileAOLiteFeature>& type) {
  type.Base<engine::RendererFeature>();
  type.Field("_shader", &MobileAOLiteFeature::_shader);
  type.Field("_settings", &MobileAOLiteFeature::_settings);
}

void MobileAOLiteFeature::AOSettings::Describe(Type<AOSettings>& type) {
  type.Field("Intensity", &AOSettings::Intensity);
  type.Field("Radius", &AOSettings::Radius);
  type.Field("Bias", &AOSettings::Bias);
  type.Field("ResolutionScale", &AOSettings::ResolutionScale);
  type.Field("KawaseBlurEnabled", &AOSettings::KawaseBlurEnabled);
  type.Field("KawaseTwoTapEnabled", &AOSettings::KawaseTwoTapEnabled);
  type.Field("UseTwoTapNormal", &AOSettings::UseTwoTapNormal);
  type.Field("UseTemporalThreeTap", &AOSettings::UseTemporalThreeTap);
  type.Field("UseDistanceCutoff", &AOSettings::UseDistanceCutoff);
  type.Field("MaxDistance", &AOSettings::MaxDistance);
  type.Field("FadeDistance", &AOSettings::FadeDistance);
}
