/*
 * Answers questions about the ground by finding the surface of the wanted agent type, taking its
 * WalkMesh, and putting the given points on it before asking. Since NavSurface::Walk may bake, the
 * first question can take far longer than later ones. Without ground, the answers are false, an
 * invalid path, or a ray that is stopped at once.
 */
#include "engine/navigation/Navigation.h"

#include "engine/navigation/NavSurface.h"
#include "engine/navigation/WalkMesh.h"

namespace engine {

using namespace detail;

float NavPath::Length() const {
  float length = 0;
  for (size_t i = 1; i < Corners.size(); ++i) length += Distance(Corners[i - 1], Corners[i]);
  return length;
}

static const WalkMesh* GroundOf(int agentType) {
  NavSurface* surface = NavSurface::Of(agentType);
  return surface ? surface->Walk() : nullptr;
}

// Ends of paths may stand a little beside the ground.
static constexpr Vec3 EndReach{1, 2, 1};

bool Navigation::Sample(Vec3 point, float distance, Vec3& found, const NavFilter& filter) {
  float least = INFINITY;
  auto look = [&](const WalkMesh* walk) {
    if (!walk) return;
    // The search covers a box, whose corners lie further off than `distance`: with 1 m, ground at
    // 0.9 m along both x and z is 1.27 m away and gets refused below. `found` stays untouched
    // unless something fits.
    Footing footing = walk->Nearest(point, {distance, distance, distance}, filter.Areas);
    float away = Distance(footing.At, point);
    if (!footing || away > distance || away >= least) return;
    least = away;
    found = footing.At;
  };
  if (filter.AgentType == NavFilter::AnyType)
    for (NavSurface* surface : NavSurface::All()) look(surface->Walk());
  else look(GroundOf(filter.AgentType));
  return least < INFINITY;
}

NavPath Navigation::Path(Vec3 from, Vec3 to, const NavFilter& filter) {
  NavPath path;
  const WalkMesh* walk = GroundOf(filter.AgentType);
  if (!walk) return path;
  std::vector<Corner> corners;
  path.Status = walk->Path(walk->Nearest(from, EndReach, filter.Areas), walk->Nearest(to, EndReach, filter.Areas),
                           filter.Areas, corners);
  for (const Corner& corner : corners) path.Corners.push_back(corner.At);
  return path;
}

bool Navigation::Raycast(Vec3 from, Vec3 to, Vec3& end, const NavFilter& filter) {
  end = to;
  const WalkMesh* walk = GroundOf(filter.AgentType);
  Footing start = walk ? walk->Nearest(from, EndReach, filter.Areas) : Footing();
  if (!start) {
    end = from;
    return true;
  }
  float reach = walk->Reach(start, to, filter.Areas);
  // The share counts from the footing, not from `from`: 0.25 of a 10 m walk ends 2.5 m after
  // start.At.
  if (reach < 1) end = start.At + (to - start.At) * reach;
  return reach < 1;
}

}  // namespace engine
