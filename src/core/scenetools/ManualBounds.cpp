/*
 * Gathers the renderers below an object into one box, in the world's axes or in the object's own.
 */
#include "core/scenetools/ManualBounds.h"

#include "engine/render/renderers/Renderer.h"

Bounds GOBoundsCalculator::Calculate(const Object* object) {
  Bounds bounds{object->Position(), {}};
  for (const engine::Renderer* renderer : object->GetAllInChildren<engine::Renderer>())
    bounds = bounds.Around(renderer->WorldBounds());
  return bounds;
}

void ManualBounds::Calculate() {
  // Empty until the first corner, so the object's own origin isn't drawn in.
  std::optional<Bounds> found;
  for (const engine::Renderer* renderer : Self()->GetAllInChildren<engine::Renderer>()) {
    Bounds world = renderer->WorldBounds();
    // Bits of the number pick the sides: 5 is 101 and gives {1, -1, 1}. A turned box needs all
    // eight.
    for (int corner = 0; corner < 8; ++corner) {
      Vec3 side{corner & 1 ? 1.f : -1, corner & 2 ? 1.f : -1, corner & 4 ? 1.f : -1};
      Bounds point{Self()->ToLocal(world.Center + world.Extents * side), {}};
      found = found ? found->Around(point) : point;
    }
  }
  Sizes = found.value_or(Bounds());
}

void ManualBounds::Describe(Type<ManualBounds>& type) {
  type.Field("Sizes", &ManualBounds::Sizes);
  type.Operation("Calculate", &ManualBounds::Calculate);
}
