#pragma once

#include "world/grass/GrassField.h"

namespace engine {
struct RayHit;
}

// A brush; GrassField says what the values mean.
struct GrassPaintingSettings {
  bool OnlyHoveredObject;
  LayerMask PaintMask;
  float BrushRadius, MinSpacing, DensityPerSquareMeter, MaxSlope;
  Vec2 ScaleRange;

  explicit GrassPaintingSettings(const GrassField& field);
};

class GrassFieldPainter {
 public:
  // One dab round the hit: blades on what rays along its normal meet. Returns how many it added. It has its own chance,
  // so that grass changes nothing of what happens in a level.
  static int Paint(GrassField* field, const engine::RayHit& hit, const GrassPaintingSettings& settings,
                   engine::RandomSource& chance);
  static bool HasEnoughSpacing(GrassField& field, Vec3 worldPoint, float spacing);
  static bool ContainsLayer(LayerMask mask, int layer) { return mask.Has(layer); }
};

// Paints the GrassField beside it as the scene starts, the same every time: so a level's file holds a few numbers in
// place of thousands of points.
class GrassSower : public Component {
 public:
  std::vector<Vec3> Patches;  // x, z and radius, on the ground that the field's object stands on

  static void Describe(Type<GrassSower>& type) { type.Field("Patches", &GrassSower::Patches); }

 protected:
  void OnStart() override;
};
