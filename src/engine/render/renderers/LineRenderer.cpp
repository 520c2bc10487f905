/*
 * Turns a row of points into a flat band with two corners per point and two triangles per gap.
 * Collect builds it anew for the eye of the list it is given, while the bounds enclose the points,
 * widened on all sides by half the larger width.
 */
#include "engine/render/renderers/LineRenderer.h"

#include <algorithm>

#include "engine/render/pipeline/DrawList.h"

namespace engine {

Bounds LineRenderer::LocalBounds() const {
  if (Points.empty()) return {};
  Vec3 low = Points[0], high = Points[0];
  for (const Vec3& at : Points) {
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
  }
  float half = std::max(StartWidth, EndWidth) / 2;
  return Bounds::Of(low - Vec3::One * half, high + Vec3::One * half);
}

void LineRenderer::Collect(DrawList& list) {
  // A closed line counts its first point again at the end, and at() wraps round to it: 4 points
  // give a count of 5, so 10 corners and 24 indices.
  size_t count = Points.size() + (Closed && Points.size() > 2);
  if (count < 2 || list.Seen().Shadows) return;
  const Pose& world = Self()->World();
  auto at = [&](size_t i) { return InWorld ? Points[i % Points.size()] : world.Point(Points[i % Points.size()]); };
  DrawList::Piece piece = list.AddPiece(SharedMaterial() ? SharedMaterial() : DrawList::Plain(), &Block(),
                                        at(count / 2), count * 2, (count - 1) * 6);
  Vec3 side;
  for (size_t i = 0; i < count; ++i) {
    // The direction runs from the point before to the point after; an end stands in for its
    // missing neighbour.
    Vec3 point = at(i), along = at(std::min(i + 1, count - 1)) - at(i ? i - 1 : 0);
    Vec3 across = Cross(along, list.Seen().Eye - point).Normalized();
    // Coinciding points, or a line running straight at the eye, give no direction across, so the
    // previous point's side is kept.
    if (across != Vec3()) side = across;
    float part = float(i) / float(count - 1);
    Vec3 half = side * ((StartWidth + (EndWidth - StartWidth) * part) / 2);
    uint32_t color = Packed(Colors.Evaluate(part));
    piece.Vertices[i * 2] = {point - half, {part, 0}, color};
    piece.Vertices[i * 2 + 1] = {point + half, {part, 1}, color};
  }
  for (uint32_t i = 0, first = piece.First; i + 1 < count; ++i, first += 2) {
    const uint32_t corners[] = {first, first + 1, first + 2, first + 2, first + 1, first + 3};
    std::copy_n(corners, 6, &piece.Indices[i * 6]);
  }
}

void LineRenderer::Describe(Type<LineRenderer>& type) {
  type.Base<Renderer>();
  type.Field("Points", &LineRenderer::Points);
  type.Field("InWorld", &LineRenderer::InWorld);
  type.Field("StartWidth", &LineRenderer::StartWidth);
  type.Field("EndWidth", &LineRenderer::EndWidth);
  type.Field("Colors", &LineRenderer::Colors);
  type.Field("Closed", &LineRenderer::Closed);
}

}  // namespace engine
