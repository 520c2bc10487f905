/*
 * Builds the line as a strip of quads with two vertices at each point, one on either side, and a
 * fan of triangles at each end. Placed turns a stored point into canvas units, and Side gives the
 * offset from it to the edge; strip and caps share both, so they meet.
 */
#include "menus/graphics/UILineRenderer.h"

void UILineRenderer::Describe(Type<UILineRenderer>& type) {
  type.Base<Graphic>();
  type.Field("thickness", &UILineRenderer::thickness);
  type.Field("endCaps", &UILineRenderer::endCaps);
  type.Field("scale", &UILineRenderer::scale);
  type.Field("positions", &UILineRenderer::positions);
  type.Field("endCapResolution", &UILineRenderer::endCapResolution);
}

void UILineRenderer::SetPositions(std::span<const Vec2> points) {
  if (points.size() < 2) return Log::Warning("Positions array must have at least 2 elements.", this);
  // A span that begins at the stored points must not be assigned to them, so the vector is only
  // cut to its length.
  if (points.data() != positions.data()) positions.assign(points.begin(), points.end());
  else positions.resize(points.size());
  SetVerticesDirty();
}

Vec2 UILineRenderer::Placed(size_t index) const {
  return scale ? positions[index] * Area()->Rect().Size() : positions[index];
}

Vec2 UILineRenderer::Side(size_t index) const {
  auto direction = [this](size_t from) { return (Placed(from + 1) - Placed(from)).Normalized(); };
  // Averages the directions before and after the point; at an end both are the same segment. A
  // right angle gives a length of 0.71, and the line is that much thinner there.
  Vec2 along = (direction(index ? index - 1 : 0) + direction(std::min(index, positions.size() - 2))) / 2;
  return Vec2{-along.y, along.x} * thickness;
}

void UILineRenderer::FillMesh(engine::CanvasMesh& mesh) {
  if (positions.size() < 2) return;
  const Rect rect = Area()->Rect();
  const Vec2 corner{rect.x, rect.y};
  const size_t last = positions.size() - 1;
  if (endCaps) AddCap(mesh, corner + Placed(0), -Side(0));
  // Taken after the first cap, whose vertices come before the strip's.
  int left = int(mesh.Vertices.size());
  for (size_t i = 0; i <= last; ++i) {
    Vec2 point = corner + Placed(i), side = Side(i);
    mesh.AddVertex(point + side, Color);
    mesh.AddVertex(point - side, Color);
  }
  for (size_t i = 0; i < last; ++i, left += 2) {
    mesh.AddTriangle(left, left + 2, left + 3);
    mesh.AddTriangle(left, left + 3, left + 1);
  }
  if (endCaps) AddCap(mesh, corner + Placed(last), Side(last));
}

// Half a disc, clockwise from one edge to the other.
void UILineRenderer::AddCap(engine::CanvasMesh& mesh, Vec2 center, Vec2 toEdge) const {
  // With a single vertex the angle's step would divide by 0.
  const int first = int(mesh.Vertices.size()), count = std::max(endCapResolution, 2);
  mesh.AddVertex(center, Color);
  for (int i = 0; i < count; ++i) {
    float angle = -engine::Pi * float(i) / float(count - 1);
    mesh.AddVertex(center + toEdge * std::cos(angle) + Vec2{-toEdge.y, toEdge.x} * std::sin(angle), Color);
    if (i > 0) mesh.AddTriangle(first, first + i, first + i + 1);
  }
}
