#pragma once

#include "engine/render/pipeline/CanvasPainter.h"
#include "engine/ui/UiPart.h"

namespace engine {

class Material;
class Texture;

// What a graphic fills in: triangles in its own space, whose zero is the pivot.
struct CanvasMesh {
  std::vector<CanvasVertex> Vertices;
  std::vector<uint16_t> Indices;

  void AddVertex(Vec2 position, const Color& color, Vec2 uv = {});
  void AddTriangle(int a, int b, int c);
  // Nothing when a side is 0 or less. The picture's rectangle runs from (0, 0), its lower left corner, to (1, 1).
  void AddQuad(const Rect& area, const Color& color, const Rect& uv = {0, 0, 1, 1});
  void Clear() { Vertices.clear(), Indices.clear(); }
};

// Something that a canvas shows. To draw a shape of your own, derive from it (or from Image) and override FillMesh:
//
//   void Arrow::FillMesh(CanvasMesh& mesh) {
//     Rect rect = Area()->Rect();
//     mesh.AddVertex({rect.x, rect.y}, Color);  ...
//     mesh.AddTriangle(0, 1, 2);
//   }
// It is asked again when the rectangle, Color or one of the base's fields changed, and after SetVerticesDirty().
class Graphic : public UiPart {
 public:
  engine::Color Color;
  bool TakesTouches = true;        // stops touches: they go to it or to the nearest object above that handles them
  Ref<engine::Material> Material;  // instead of the canvas's own

  void SetColor(const engine::Color& color) { Color = color; }
  void SetAlpha(float alpha) { Color.a = alpha; }
  void SetVerticesDirty() { _dirty = _news = true; }

  virtual void FillMesh(CanvasMesh& mesh) = 0;
  virtual Texture* MainTexture() const { return nullptr; }  // none: plain colour

  bool TakeChanges() override;
  bool StopsTouches() const override { return TakesTouches; }
  static void Describe(Type<Graphic>& type);

 protected:
  Graphic() : UiPart(Part::Graphic) {}

  // Told before the mesh is used how many pixels a unit is drawn with, and how many when nothing is scaled. True to be
  // asked again in the next frame.
  virtual bool Prepare(float /*pixelsPerUnit*/, float /*atRest*/) { return false; }
  virtual bool SnapsToPixels() const { return false; }

 private:
  friend class Canvas;
  CanvasMesh _mesh;
  bool _dirty = true, _news = true;  // the mesh must be filled; the canvas doesn't know it yet
  detail::Watch<engine::Color, Ref<engine::Material>, Ref<Texture>, Rect> _seen;
};

}  // namespace engine
