/*
 * Builds the triangles that a canvas draws for a graphic, and tells the canvas once about each
 * change by comparing the watched fields, the texture and the rectangle with those seen before.
 */
#include "engine/ui/Graphic.h"

#include "engine/render/pipeline/DrawList.h"
#include "engine/render/resources/Material.h"
#include "engine/render/resources/Texture.h"

namespace engine {

void CanvasMesh::AddVertex(Vec2 position, const Color& color, Vec2 uv) {
  Vertices.push_back({position, uv, Packed(color)});
}

void CanvasMesh::AddTriangle(int a, int b, int c) {
  for (int index : {a, b, c}) Indices.push_back(uint16_t(index));
}

void CanvasMesh::AddQuad(const Rect& area, const Color& color, const Rect& uv) {
  // Indices have 16 bits, so the last corner may be number 65535 at most; a quad that would pass
  // it is left out whole.
  if (area.width <= 0 || area.height <= 0 || Vertices.size() + 4 > 65536) return;
  int first = int(Vertices.size());
  uint32_t packed = Packed(color);
  Vertices.push_back({{area.x, area.y}, {uv.x, uv.y}, packed});
  Vertices.push_back({{area.x, area.Top()}, {uv.x, uv.Top()}, packed});
  Vertices.push_back({{area.Right(), area.Top()}, {uv.Right(), uv.Top()}, packed});
  Vertices.push_back({{area.Right(), area.y}, {uv.Right(), uv.y}, packed});
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first + 2, first + 3, first);
}

bool Graphic::TakeChanges() {
  // The comparison comes before the exchange, so a change found here is reported by this same
  // call. _dirty stays set, as the mesh is still to be filled.
  if (_seen.Differs(Color, Material, Ref<Texture>(MainTexture()), Area()->Rect())) SetVerticesDirty();
  return std::exchange(_news, false);
}

void Graphic::Describe(Type<Graphic>& type) {
  type.Base<UiPart>();
  type.Field("Color", &Graphic::Color);
  type.Field("TakesTouches", &Graphic::TakesTouches);
  type.Field("Material", &Graphic::Material);
  type.Operation("SetColor", &Graphic::SetColor);
  type.Operation("SetAlpha", &Graphic::SetAlpha);
}

}  // namespace engine
