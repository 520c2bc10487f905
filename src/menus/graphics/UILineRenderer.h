#pragma once

#include <span>

#include "Common.h"
#include "engine/ui/Graphic.h"

// A thick line through points on a canvas, with round ends. It narrows where it bends.
class UILineRenderer : public engine::Graphic {
 public:
  float thickness = 0.015f;  // half its width, in canvas units
  bool endCaps = true;
  bool scale = true;          // points are fractions of the rectangle; else canvas units from its lower left corner
  int endCapResolution = 16;  // vertices on each end's arc

  void SetPositions(std::span<const Vec2> points);  // at least two
  const std::vector<Vec2>& GetPositions() const { return positions; }
  Vec2 GetFirstPosition() const { return positions.empty() ? Vec2() : Placed(0); }  // in canvas units
  Vec2 GetLastPosition() const { return positions.empty() ? Vec2() : Placed(positions.size() - 1); }

  void FillMesh(engine::CanvasMesh& mesh) override;
  static void Describe(Type<UILineRenderer>& type);

 private:
  Vec2 Placed(size_t index) const;
  Vec2 Side(size_t index) const;  // from a point to the line's left edge
  void AddCap(engine::CanvasMesh& mesh, Vec2 center, Vec2 toEdge) const;

  std::vector<Vec2> positions;
};
