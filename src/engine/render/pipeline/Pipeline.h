#pragma once

#include <span>

#include "engine/base/Math.h"
#include "engine/render/resources/Texture.h"

namespace engine {

class Material;
class Mesh;

// Draws the pictures of all cameras, one frame's worth.
class Pipeline {
 public:
  static constexpr TextureFormat WorldFormat = TextureFormat::Light;  // of what the main camera draws into

  static void Draw();
  static void Stop();  // before the window closes
  static void Hand(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places, int layer);
};

}  // namespace engine
