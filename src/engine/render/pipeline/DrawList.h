#pragma once

#include <deque>

#include "engine/render/cameras/Camera.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

// As in vertices: red in the lowest byte.
inline uint32_t Packed(const Color& color) {
  auto part = [](float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); };
  return part(color.r) | part(color.g) << 8 | part(color.b) << 16 | part(color.a) << 24;
}

// What one view shows: a camera's picture or the sun's shadows. Renderers put in what they have; equal shapes with
// equal looks become one draw call. Kept from frame to frame, so that nothing is allocated once its lists have grown.
class DrawList {
 public:
  struct View {
    Frustum Sides;
    Vec3 Eye;
    Vec3 Right, Up, Forward;
    LayerMask Mask;
    const std::array<float, 32>* LayerFar = nullptr;
    bool Shadows = false;  // only what casts some, and nothing of its looks
    Frustum Casters = {};  // of shadows: what throws one into the picture
    float Smallest = 0;    // metres from the middle to a corner of the bounds; less is left out
  };

  void Begin(const View& view);
  void Gather();  // every enabled renderer that the view can see
  void Finish();  // sorts and hands instances and corners to the card

  void DrawOpaque();
  void DrawTransparent();
  bool ReadsDepth() const;  // something transparent thins out before what is solid
  void DrawShadows(const Shader& shader);

  // --- for renderers ---
  const View& Seen() const { return _view; }
  // One copy of a whole mesh with the renderer's materials.
  void Add(const Renderer& renderer, const Mesh& mesh, const Instance& instance, const Bounds& bounds);
  // Many copies of one part.
  void Add(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places);
  // Corners and triangles of what is made anew each frame. Indices count from the first corner added by this call.
  struct Piece {
    std::span<StreamVertex> Vertices;
    std::span<uint32_t> Indices;
    uint32_t First;
  };
  Piece AddPiece(const Material* material, const PropertyBlock* block, Vec3 center, size_t vertices, size_t indices);

  static const Material* Plain();  // for what has no material: its colours alone
  // A material with a colour and a roughness alone: the parts of a shape that have such ones are one draw, whose block
  // says which part has which.
  static bool IsDye(const Material& material);
  static const PropertyBlock& SomeDyes();
  static Instance Place(const Pose& pose);
  static Instance Place(const Mat4& matrix);

 private:
  struct Item {
    const Mesh* Shape = nullptr;  // null: a piece of the stream
    const engine::Material* Material = nullptr;
    const PropertyBlock *Block = nullptr, *SlotBlock = nullptr;
    int Part = 0, Parts = 1;
    int First = 0, Count = 1;  // instances, or indices of the stream
    int Arrival = 0;           // of a batch: when its first instance was added
    bool Mirrored = false;
    bool Joined = false;  // several small shapes: First and Count are their indices
    bool Dyed = false;    // its block holds the colours of its parts
    float Distance = 0;   // to its far side
    bool LooksLike(const Item& other) const;
    bool Like(const Item& other) const;  // can be drawn together
  };
  struct DyedParts {
    Mat4 Colors;
    float From[4];  // their first corners
    PropertyBlock Block;
    void Add(const Item& item, int part, const engine::Material& dye);
  };
  bool Dye(Item& item, const Item& next);  // takes it in, if both have dyes alone
  bool MayJoin(const Item& item) const;
  void JoinSmall();
  void Draw(const Item& item);

  View _view;
  std::vector<Item> _opaque, _transparent;
  std::vector<Instance> _instances, _sorted;
  std::vector<StreamVertex> _vertices;
  std::vector<uint32_t> _indices, _sortedIndices;
  std::deque<DyedParts> _dyes;  // keep their room
  size_t _dyed = 0;
};

// The matrices of all bones that any view of this frame needs.
class BonePool {
 public:
  static void Begin();
  static int64_t Frame();                         // counts up with every Begin
  static float* Add(size_t count, float& place);  // 12 floats each
  static void Finish();
};

}  // namespace engine
