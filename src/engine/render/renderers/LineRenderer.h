#pragma once

#include "engine/render/renderers/Renderer.h"

namespace engine {

// A band through points that always faces the camera: paths, laser beams, trails of bullets. No points show nothing.
class LineRenderer : public Renderer {
 public:
  std::vector<Vec3> Points;
  bool InWorld = true;                         // else the points stand in the object's space
  float StartWidth = 0.05f, EndWidth = 0.05f;  // metres
  Gradient Colors;                             // from the first point to the last
  bool Closed = false;                         // back to the first point

  void SetPoints(std::span<const Vec3> points) { Points.assign(points.begin(), points.end()); }

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override { return InWorld ? LocalBounds() : Renderer::WorldBounds(); }
  static void Describe(Type<LineRenderer>& type);

 protected:
  void Collect(DrawList& list) override;
};

}  // namespace engine
