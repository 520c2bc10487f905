/*
 * Builds the tint as a mesh of three outlines with 20 vertices each: clear at the hole's edge,
 * fully tinted at Softness, and equally tinted far outside.
 */
#include "menus/tutorials/CutoutImage.h"

// Three outlines with round corners, one around the other, and the bands between them.
void CutoutImage::FillMesh(engine::CanvasMesh& mesh) {
  constexpr float BeyondTheScreen = 4000;
  constexpr int CornerPoints = 5, Points = 4 * CornerPoints;
  const Rect hole = Area()->Rect();
  const Vec2 corners[] = {{hole.Right(), hole.Top()}, {hole.x, hole.Top()}, {hole.x, hole.y}, {hole.Right(), hole.y}};
  // The floor of 0.01 keeps the middle outline's reach above 0, since a reach of 0 is what makes a
  // vertex clear.
  for (float reach : {0.f, std::max(Softness, 0.01f), BeyondTheScreen})
    for (int i = 0; i < Points; ++i) {
      int corner = i / CornerPoints;
      // Each corner turns through a quarter circle: corner 1 has its five points at 90, 112.5,
      // 135, 157.5 and 180 degrees.
      float angle = (float(corner) + float(i % CornerPoints) / (CornerPoints - 1)) * engine::Pi / 2;
      mesh.AddVertex(corners[corner] + Vec2{std::cos(angle), std::sin(angle)} * reach,
                     Color.WithAlpha(reach > 0 ? Color.a * Strength : 0));
    }
  for (int band : {0, Points})
    for (int i = 0; i < Points; ++i) {
      // The remainder closes the ring: in band 0, point 19 is joined to point 0, giving the
      // triangles 19, 39, 20 and 19, 20, 0.
      int here = band + i, next = band + (i + 1) % Points;
      mesh.AddTriangle(here, here + Points, next + Points);
      mesh.AddTriangle(here, next + Points, next);
    }
}

void CutoutImage::Describe(Type<CutoutImage>& type) {
  type.Base<engine::Image>();
  type.Field("Strength", &CutoutImage::Strength);
  type.Field("Softness", &CutoutImage::Softness);
}
