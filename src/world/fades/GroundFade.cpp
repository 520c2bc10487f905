/*
 * Writes a height, a smoothness and a colour as shader properties when a component is created, by
 * three routes. One writes to the renderer's own materials, one gives a group shared copies and
 * puts the sources back at its end, and one adds the values to the renderer's property block.
 */
#include "world/fades/GroundFade.h"

using engine::Renderer;

void GroundFade::WriteTo(engine::PropertyBlock& values) const {
  values.Set("_FadeHeight", Height);
  values.Set("_FadeSmoothness", Smoothness);
  values.Set("_GroundColor", GroundColor);
}

void GroundFade::Describe(Type<GroundFade>& type) {
  type.Field("Height", &GroundFade::Height);
  type.Field("Smoothness", &GroundFade::Smoothness);
  type.Field("GroundColor", &GroundFade::GroundColor);
}

void GroundFadeController::OnCreate() {
  auto* renderer = Get<Renderer>();
  for (int slot = 0; renderer && slot < int(renderer->Materials.size()); ++slot)
    if (renderer->SharedMaterial(slot)) WriteTo(renderer->OwnMaterial(slot)->Values);
}

void GroundFadeGroupController::OnCreate() {
  // Without empty entries the loop below needs no check. By OnDestroy a renderer may have gone, so
  // there it is asked again.
  std::erase(Renderers, nullptr);
  for (const Ref<Renderer>& renderer : Renderers)
    for (int slot = 0; slot < int(renderer->Materials.size()); ++slot)
      if (Material* source = renderer->SharedMaterial(slot)) renderer->SetSharedMaterial(CopyOf(source), slot);
}

Material* GroundFadeGroupController::CopyOf(Material* source) {
  // Copies are looked for too: a renderer listed twice already shows the copy at its second turn,
  // and would otherwise get a copy of that.
  for (const Pair& pair : _materialsPair)
    if (pair.Source == source || pair.Copy.get() == source) return pair.Copy.get();
  Material* copy = _materialsPair.emplace_back(Pair{source, source->Clone()}).Copy.get();
  WriteTo(copy->Values);
  return copy;
}

void GroundFadeGroupController::OnDestroy() {
  for (const Ref<Renderer>& renderer : Renderers)
    for (const Pair& pair : _materialsPair)
      if (renderer) std::ranges::replace(renderer->Materials, Ref<Material>(pair.Copy.get()), pair.Source);
}

void GroundFadeGroupController::Describe(Type<GroundFadeGroupController>& type) {
  type.Base<GroundFade>();
  type.Field("Renderers", &GroundFadeGroupController::Renderers);
}

void GPUIFadeController::OnCreate() {
  auto* renderer = Get<Renderer>();
  if (!renderer) return;
  // Starts from the block in place, so that other values in it are kept.
  engine::PropertyBlock block = renderer->Block();
  WriteTo(block);
  renderer->SetBlock(block);
}
