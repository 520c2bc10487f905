#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Navigation.h"

class dtNavMesh;
class dtNavMeshQuery;

// A baked mesh with its links, ready for search. For this room's own use.
namespace engine::detail {

// A point on the ground.
struct Footing {
  uint32_t Polygon = 0;
  Vec3 At;
  explicit operator bool() const { return Polygon != 0; }
};

struct Corner {
  Vec3 At;
  bool Bridge = false;  // a bridge leads from here to the next corner
};

class WalkMesh {
 public:
  WalkMesh(const NavMesh::Data& data, std::span<const NavBridge> bridges);
  ~WalkMesh();

  Footing Nearest(Vec3 point, Vec3 reach, uint32_t areas) const;
  // Where a body stands that is sent to a point near that ground. A place at a wall lies beside the ground, which keeps
  // a body's width away, and is taken as it is.
  Vec3 Stand(const Footing& nearest, Vec3 point) const;
  PathStatus Path(const Footing& from, const Footing& to, uint32_t areas, std::vector<Corner>& corners) const;
  // Walks straight towards a point, sliding along edges.
  Footing Walk(const Footing& from, Vec3 to, uint32_t areas) const;
  // How far a straight walk gets: 1 is all the way.
  float Reach(const Footing& from, Vec3 to, uint32_t areas) const;

 private:
  bool StartsBridge(uint32_t polygon, Vec3 point) const;

  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
  float _beside;
};

}  // namespace engine::detail
