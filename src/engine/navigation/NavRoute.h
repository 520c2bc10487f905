#pragma once

#include <vector>

#include "engine/navigation/WalkMesh.h"

// The line that an agent runs. For this room's own use.
namespace engine::detail {

// A path as legs would take it: round its corners, and with some room between it and the walls where there is any.
class NavRoute {
 public:
  struct Point {
    Vec3 At;
    float Way;                  // from the start
    bool Bridge = false;        // a link leads from here to the next point
    float First = 0, Last = 0;  // where the piece of ground that it is on begins and ends
  };

  void Set(const WalkMesh& walk, const std::vector<Corner>& corners, uint32_t areas);
  void Clear() { _points.clear(); }
  bool Empty() const { return _points.empty(); }
  float Length() const { return _points.empty() ? 0 : _points.back().Way; }

  struct Place {
    Vec3 At, Direction;  // the direction has a length of 1
    size_t Next;         // the point ahead
  };
  Place At(float way) const;
  const std::vector<Point>& Points() const { return _points; }

 private:
  size_t NextOf(float way) const;
  Vec3 On(float way) const;

  std::vector<Point> _points;
};

}  // namespace engine::detail
