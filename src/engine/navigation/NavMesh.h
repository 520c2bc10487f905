#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Assets.h"

namespace engine {

// Where agents of one size can stand and go: baked from colliders by a NavSurface, and stored as
// content/data/navigation/KEY.nav. How it is used stands in Navigation.h.
class NavMesh : public Asset {
 public:
  struct Data {  // polygons of up to six corners on a grid, and their exact heights
    float CellSize = 0, CellHeight = 0, Radius = 0, Height = 0, Climb = 0;
    uint64_t Source = 0;  // the fingerprint of what it was baked from
    Vec3 Low, High;
    std::vector<uint16_t> Vertices;
    std::vector<uint16_t> Polygons;  // corners, then neighbours
    std::vector<uint8_t> Areas;
    std::vector<uint32_t> DetailMeshes;
    std::vector<float> DetailVertices;
    std::vector<uint8_t> DetailTriangles;
  } Baked;

  bool Empty() const { return Baked.Areas.empty(); }

  std::string Write() const;                    // the file's content
  static NavMesh* Read(std::string_view file);  // throws a text when it isn't one

  static void Describe(Type<NavMesh>& type) { type.Base<Asset>(); }
};

namespace detail {

// What a mesh is baked from.
struct NavSource {
  float Radius, Height, Climb, Slope, CellSize;
  std::vector<Vec3> Vertices;
  std::vector<uint32_t> Indices;
  struct Volume {  // an upright prism whose ground gets an area; -1: nobody walks there
    std::vector<Vec3> Outline;
    float Low, High;
    int Area;
  };
  std::vector<Volume> Volumes;

  uint64_t Fingerprint() const;
};

void CheckExtent(Vec3 low, Vec3 high, float cellSize);  // throws a text when that is more than one mesh can cover
NavMesh::Data Bake(const NavSource& source);            // any thread; throws a text when it can't be done

// A way from one ground to another that is no ground itself.
struct NavBridge {
  Vec3 Start, End;
  bool TwoWay;
  int Area;
  bool operator==(const NavBridge&) const = default;
};

}  // namespace detail

}  // namespace engine
