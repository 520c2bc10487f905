#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace engine {

// Which ground a question is about.
struct NavFilter {
  static constexpr int AnyType = -1;

  int AgentType = 0;            // that of the NavSurface
  uint32_t Areas = 0xffffffff;  // one bit for each of the 16 areas
};

enum class PathStatus {
  Complete,
  Partial,  // ends as near to the target as one can get
  Invalid   // there is no ground at one of the ends
};

struct NavPath {
  PathStatus Status = PathStatus::Invalid;
  std::vector<Vec3> Corners;
  float Length() const;
};

// Questions about the ground that agents can walk on. All answers are empty while no NavSurface of that type is there.
class Navigation {
 public:
  static constexpr int AreaCount = 16;

  // The ground nearest to a point, if it is no further away than that.
  static bool Sample(Vec3 point, float distance, Vec3& found, const NavFilter& filter = {});
  // The shortest way, over links too.
  static NavPath Path(Vec3 from, Vec3 to, const NavFilter& filter = {});
  // Whether an edge of the ground stops a straight walk. `end` is where; the target itself where nothing does.
  static bool Raycast(Vec3 from, Vec3 to, Vec3& end, const NavFilter& filter = {});
};

}  // namespace engine
