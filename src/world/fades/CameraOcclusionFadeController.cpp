#include "world/fades/CameraOcclusionFadeController.h"

#include "engine/render/renderers/Renderer.h"

void CameraOcclusionFadeController::ActivateFade() {
  FadeEnabled = true;
  ApplyFadeState();
}

void CameraOcclusionFadeController::DeactivateFade() {
  FadeEnabled = false;
  ApplyFadeState();
}

void CameraOcclusionFadeController::ApplyFadeState() {
  static const engine::PropertyId ClippingWeightID = "_ClipingWeight";
  for (const Ref<engine::Renderer>& renderer : _renderers)
    for (int slot = 0; renderer && slot < int(renderer->Materials.size()); ++slot)
      if (Material* material = renderer->SharedMaterial(slot); material && material->HasProperty(ClippingWeightID))
        renderer->OwnMaterial(slot)->Set(ClippingWeightID, FadeEnabled ? 1.f : 0.f);
}

void CameraOcclusionFadeController::Describe(Type<CameraOcclusionFadeController>& type) {
  type.Field("_renderers", &CameraOcclusionFadeController::_renderers);
  type.Field("FadeEnabled", &CameraOcclusionFadeController::FadeEnabled);
  type.Operation("ActivateFade", &CameraOcclusionFadeController::ActivateFade);
  type.Operation("DeactivateFade", &CameraOcclusionFadeController::DeactivateFade);
}
