#pragma once

#include <span>

#include "engine/data/Assets.h"
#include "engine/data/ModelFile.h"

namespace engine {

// A shape of triangles in parts, one material each. "soldier:Body" is the one that the node Body of soldier.glb shows;
// of a model with one shape its own key will do. Its points stay readable.
class Mesh : public Asset {
 public:
  struct Bone {
    std::string Name;
    Pose Inverse;  // from the mesh's space into the bone's
  };

  ~Mesh() override;
  std::span<const ModelFile::Mesh* const> Parts() const { return _parts; }
  const std::vector<Bone>& Bones() const { return _bones; }
  const engine::Bounds& Bounds() const { return _bounds; }

  // The shape that a node of the model shows; null when it shows none.
  static Mesh* Of(std::string_view model, std::string_view node);
  // One made by code. Normals that are zero are made from the triangles, which turn clockwise seen from outside.
  static std::unique_ptr<Mesh> Create(std::vector<ModelFile::Mesh> parts);
  static std::unique_ptr<Mesh> Create(std::vector<Vec3> points, std::vector<uint32_t> indices);

  // All parts of many meshes as one part, each placed by its matrix; mirrored ones stay right side out.
  struct Placed {
    const Mesh* Shape;
    Mat4 Place;
  };
  static std::unique_ptr<Mesh> Combine(std::span<const Placed> meshes);

  // A copy with other forms of it blended in, each by 0 to 100.
  std::unique_ptr<Mesh> Blended(std::span<const float> weights) const;

  static void Describe(Type<Mesh>& type) { type.Base<Asset>(); }

 private:
  friend class Gpu;
  friend struct Loaders;
  void SetParts(std::vector<const ModelFile::Mesh*> parts, std::shared_ptr<const void> owner,
                const ModelFile* skeleton);

  std::shared_ptr<const void> _owner;
  std::vector<const ModelFile::Mesh*> _parts;
  std::vector<Bone> _bones;
  std::vector<std::vector<uint8_t>> _boneNumbers;  // each part's bones in _bones
  engine::Bounds _bounds;
  mutable struct GpuMesh* _gl = nullptr;
};

}  // namespace engine
