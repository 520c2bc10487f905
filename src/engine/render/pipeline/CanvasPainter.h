#pragma once

#include <span>

#include "engine/base/Math.h"

namespace engine {

class Material;
class Texture;

struct CanvasVertex {
  Vec2 Position;         // pixels from the lower left corner, or the canvas's own plane when it stands in the world
  Vec2 Uv;               // (0, 0) is the picture's lower left corner
  uint32_t Color = ~0u;  // sRGB, red in the lowest byte
};

// Draws what canvases show, last in the frame, in sRGB, in the order given. Neighbours that share texture, clip and
// material become one draw call.
class CanvasPainter {
 public:
  // Between these calls; a size of the target in pixels. Without a window they only count.
  static void Begin(Int2 pixels);
  static void End();
  // Three indices a triangle. No texture draws plain colour. The clip is in pixels.
  static void Draw(const Texture* texture, std::span<const CanvasVertex> vertices, std::span<const uint16_t> indices,
                   const Rect* clip = nullptr, Material* material = nullptr);
  // What stands in the world is drawn last there, over smoke and fire; `place` turns its plane into world space.
  // Hand it over before the world is drawn, which is at place 0 of Step::Draw; the others come at a later place.
  static void DrawInWorld(const Mat4& place, const Texture* texture, std::span<const CanvasVertex> vertices,
                          std::span<const uint16_t> indices, bool behindWalls = false);

  // For the pipeline: puts what stands in the world into a camera's list; ForgetWorld when all cameras are drawn.
  static void CollectWorld(class DrawList& list);
  static void ForgetWorld();
};

}  // namespace engine
