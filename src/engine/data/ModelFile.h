#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// What a glTF file holds, in the engine's axes: read once, then shared by meshes, skeletons and clips.
struct ModelFile {
  struct Node {
    std::string Name;
    int Parent = -1;  // parents come before their children
    Pose Local;
    std::vector<int> Meshes;  // numbers in Meshes
  };
  struct Material {
    std::string Name;
    Color Base;  // linear
    Color Emission{0, 0, 0, 1};
    float Roughness = 1, Metallic = 0;
    bool DoubleSided = false, Transparent = false;
    std::string Texture;  // key below content/textures, or empty
  };
  struct Vertex {
    Vec3 Position, Normal;
    Vec2 Uv;
    Color Shade;            // baked light and paint, linear; multiplied with the material
    uint8_t Bones[4] = {};  // numbers in the mesh's Bones
    float Weights[4] = {};
  };
  struct Bone {
    int Node;
    Pose Inverse;  // from the mesh's space into the bone's
  };
  struct Shape {  // another form of a mesh, blended in by weight
    std::string Name;
    std::vector<Vec3> Moves, Turns;  // added to each vertex's position and normal
  };
  struct Mesh {  // one material each
    std::string Name;
    int Material = 0;
    std::vector<Vertex> Vertices;
    std::vector<uint32_t> Indices;
    std::vector<Bone> Bones;  // empty unless it is skinned
    std::vector<Shape> Shapes;
    Bounds Box;
  };
  struct Track {  // keys of one node; an empty list leaves that part as it is in the node
    int Node;
    std::vector<float> PositionTimes, RotationTimes, ScaleTimes;
    std::vector<Vec3> Positions, Scales;
    std::vector<Quat> Rotations;
  };
  struct Clip {
    std::string Name;
    float Duration = 0;  // seconds
    std::vector<Track> Tracks;
  };
  std::vector<Node> Nodes;
  std::vector<Material> Materials;
  std::vector<Mesh> Meshes;
  std::vector<Clip> Clips;

  int FindNode(std::string_view name) const;  // -1 when there is none

  // The model of that key (below content/models), read once. Null, with a message, when it can't be read. Any thread.
  static std::shared_ptr<const ModelFile> Load(std::string_view key);
};

}  // namespace engine
