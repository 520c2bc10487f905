/*
 * Queues one full-screen blit for game cameras that aren't overlays while the switch is on;
 * without a shader there is no material, and nothing is queued.
 */
#include "world/post/GrayscaleFeature.h"

void GrayscaleFeature::Create() { _pass.Material = _shader ? Material::Create(_shader.Get()) : nullptr; }

void GrayscaleFeature::AddPasses(engine::PassQueue& queue, const engine::CameraView& view) {
  if (IsEnabled && _pass.Material && view.Kind == engine::CameraKind::Game && !view.Overlay) queue.Add(&_pass);
}

GrayscaleFeature::GrayscalePass::GrayscalePass() {
  Place = engine::PassPlace::AfterDevelopment;
  NeedsColor = true;
}

void GrayscaleFeature::GrayscalePass::Execute(engine::PassContext& context) {
  if (context.ToScreen()) return;
  engine::RenderTexture* source = context.Color();
  // The blit can't read and write one texture, so the result gets its own, which SetColor then
  // makes the picture for later passes.
  engine::RenderTexture* grey = context.Transient(source->Size(), source->Format(), "_GrayscaleColor");
  context.Blit(source, grey, *Material, 0);
  context.SetColor(grey);
}

void GrayscaleFeature::Describe(Type<GrayscaleFeature>& type) {
  type.Base<engine::RendererFeature>();
  type.Field("_shader", &GrayscaleFeature::_shader);
}
