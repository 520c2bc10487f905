#pragma once

#include "engine/render/pipeline/RenderPass.h"

namespace engine {

class Mesh;

// One choice of the quality menu.
struct QualityLevel {
  std::string Name;
  float Scale = 1;        // of the world's picture; canvases stay sharp
  bool Smooth = true;     // edges without steps
  int ShadowSize = 1024;  // texels along each of the two shadow maps; 0: no shadows
  bool SoftSmoke = true;  // it thins out where it meets something solid, in place of ending in a line
  static void Describe(Type<QualityLevel>& type);
};

// content/data/graphics.json
class GraphicsSettings : public DataAsset {
 public:
  std::vector<QualityLevel> Levels;
  int Level = 0;                               // at first
  std::vector<Ref<RendererFeature>> Features;  // in the order in which they add their passes
  static void Describe(Type<GraphicsSettings>& type);
};

// How pictures are drawn as a whole.
class Graphics {
 public:
  static GraphicsSettings& Settings();
  static int Level();
  static const QualityLevel& Quality();
  static void SetLevel(int level);  // clamped
  static Event<int> LevelChanged;

  // Values for every shader that has such a property.
  static PropertyBlock& Globals();

  // Draws copies of one part of a mesh in this frame, for the camera that Camera::BeforeDraw was raised for. No
  // shadows. The list must stay as it is until the frame is drawn. At most 1023 at once.
  static void Draw(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places, int layer = 0);

  struct Counts {
    int Draws = 0, Triangles = 0;
    int Compiled = 0;  // shaders
    int Calls = 0;     // that set the card's state
  };
  static Counts LastFrame();
};

}  // namespace engine
