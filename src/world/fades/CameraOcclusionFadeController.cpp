/*
 * Writes one weight, 1 with the fade on and 0 with it off, into the materials of the listed
 * renderers. Creation and both operations go through ApplyFadeState, while NameLooks writes to no
 * material and hands the faded look to a callback for each renderer.
 */
#include "world/fades/CameraOcclusionFadeController.h"

#include "engine/render/renderers/Renderer.h"

static const engine::PropertyId ClippingWeightID = "_ClipingWeight";

void CameraOcclusionFadeController::ActivateFade() {
  FadeEnabled = true;
  ApplyFadeState();
}

void CameraOcclusionFadeController::DeactivateFade() {
  FadeEnabled = false;
  ApplyFadeState();
}

void CameraOcclusionFadeController::ApplyFadeState() {
  // Also given as the fallback when a material is read, so that one without the property compares
  // as equal and gets no copy.
  const float weight = FadeEnabled ? 1 : 0;
  // No copy before one is needed: until then the thing is drawn together with its like.
  for (const Ref<engine::Renderer>& renderer : _renderers)
    for (int slot = 0; renderer && slot < int(renderer->Materials.size()); ++slot)
      if (Material* material = renderer->SharedMaterial(slot);
          material && material->GetFloat(ClippingWeightID, weight) != weight)
        renderer->OwnMaterial(slot)->Set(ClippingWeightID, weight);
}

void CameraOcclusionFadeController::NameLooks(const Foresee& foresee) const {
  engine::PropertyBlock faded;
  // The faded value whatever FadeEnabled says, since the fade may be switched on later.
  faded.Set(ClippingWeightID, 1.f);
  for (const Ref<engine::Renderer>& renderer : _renderers)
    if (renderer) foresee(*renderer, faded);
}

void CameraOcclusionFadeController::Describe(Type<CameraOcclusionFadeController>& type) {
  type.Implements<engine::IChangesLooks>();
  type.Field("_renderers", &CameraOcclusionFadeController::_renderers);
  type.Field("FadeEnabled", &CameraOcclusionFadeController::FadeEnabled);
  type.Operation("ActivateFade", &CameraOcclusionFadeController::ActivateFade);
  type.Operation("DeactivateFade", &CameraOcclusionFadeController::DeactivateFade);
}
