/*
 * Wraps a Detour mesh and its query object, built once from baked data and bridges and not changed
 * afterwards. Nearest turns a point into a Footing, a polygon with a place on it, and Path, Walk
 * and Reach start from such a footing. If building fails or there are no polygons, _query stays
 * null, and each question then gives its empty answer. Areas are matched as bits: the constructor
 * gives each polygon one flag, and Over makes the filter that lets flags through.
 */
#include "engine/navigation/WalkMesh.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>

#include <algorithm>

namespace engine::detail {

namespace {

// A way with more polygons than this is cut off, and Path then reports it as partial.
constexpr int Longest = 1024;  // polygons and corners of a path

// Only the lower 16 bits count, one for each area. A polygon is open when its flag is among them:
// area 3 has the flag 8, so a mask of 9 lets areas 0 and 3 through.
dtQueryFilter Over(uint32_t areas) {
  dtQueryFilter filter;
  filter.setIncludeFlags(uint16_t(areas));
  filter.setExcludeFlags(0);
  return filter;
}

}  // namespace

WalkMesh::WalkMesh(const NavMesh::Data& data, std::span<const NavBridge> bridges)
    : _mesh(nullptr, &dtFreeNavMesh), _query(nullptr, &dtFreeNavMeshQuery), _beside(data.Radius + data.CellSize) {
  if (data.Areas.empty()) return;
  std::vector<uint16_t> flags, bridgeFlags;
  std::vector<Vec3> ends;
  std::vector<float> radii;
  std::vector<uint8_t> directions, bridgeAreas;
  std::vector<uint32_t> ids;
  for (uint8_t area : data.Areas) flags.push_back(uint16_t(1 << area));
  for (const NavBridge& bridge : bridges) {
    // Two points in a row for each bridge, start then end, as Detour expects; the other lists hold
    // one entry for each.
    ends.insert(ends.end(), {bridge.Start, bridge.End});
    radii.push_back(data.Radius);
    directions.push_back(bridge.TwoWay ? DT_OFFMESH_CON_BIDIR : 0);
    bridgeAreas.push_back(uint8_t(bridge.Area));
    bridgeFlags.push_back(uint16_t(1 << bridge.Area));
    ids.push_back(uint32_t(ids.size()));
  }
  dtNavMeshCreateParams params{};
  params.verts = data.Vertices.data();
  params.vertCount = int(data.Vertices.size() / 3);
  params.polys = data.Polygons.data();
  params.polyAreas = data.Areas.data();
  params.polyFlags = flags.data();
  params.polyCount = int(data.Areas.size());
  // Each polygon stores as many neighbours as corners, hence the half: 120 values for 10 polygons
  // make 6 corners. The early return for empty data keeps this from dividing by zero.
  params.nvp = int(data.Polygons.size() / data.Areas.size() / 2);
  params.detailMeshes = data.DetailMeshes.data();
  params.detailVerts = data.DetailVertices.data();
  params.detailVertsCount = int(data.DetailVertices.size() / 3);
  params.detailTris = data.DetailTriangles.data();
  params.detailTriCount = int(data.DetailTriangles.size() / 4);
  if (!bridges.empty()) {
    params.offMeshConVerts = &ends[0].x;
    params.offMeshConRad = radii.data();
    params.offMeshConFlags = bridgeFlags.data();
    params.offMeshConAreas = bridgeAreas.data();
    params.offMeshConDir = directions.data();
    params.offMeshConUserID = ids.data();
    params.offMeshConCount = int(bridges.size());
  }
  dtVcopy(params.bmin, &data.Low.x);
  dtVcopy(params.bmax, &data.High.x);
  params.walkableHeight = data.Height;
  params.walkableRadius = data.Radius;
  params.walkableClimb = data.Climb;
  params.cs = data.CellSize;
  params.ch = data.CellHeight;
  params.buildBvTree = true;

  unsigned char* tile = nullptr;
  int size = 0;
  if (!dtCreateNavMeshData(&params, &tile, &size)) return;
  _mesh.reset(dtAllocNavMesh());
  // With this flag the mesh owns the tile once init succeeds and frees it later. After a failure
  // it still belongs to this code, which has to free it.
  if (dtStatusFailed(_mesh->init(tile, size, DT_TILE_FREE_DATA))) {
    dtFree(tile);
    _mesh = nullptr;
    return;
  }
  _query.reset(dtAllocNavMeshQuery());
  // The search can hold 4096 nodes at most; when they run out, findPath gives the best part that
  // it has found.
  _query->init(_mesh.get(), 4096);
}

WalkMesh::~WalkMesh() = default;

Footing WalkMesh::Nearest(Vec3 point, Vec3 reach, uint32_t areas) const {
  Footing found;
  if (!_query) return found;
  dtQueryFilter filter = Over(areas);
  // `reach` is half the size of the searched box: {1, 2, 1} looks 1 m to the sides and 2 m up and
  // down.
  _query->findNearestPoly(&point.x, &reach.x, &filter, &found.Polygon, &found.At.x);
  return found;
}

Vec3 WalkMesh::Stand(const Footing& nearest, Vec3 point) const {
  // A point slightly beside the mesh keeps its x and z and only takes the ground's height. With a
  // radius of 0.3 and cells of 0.1 the limit is 0.4 m: 0.35 m off stays there, 0.5 m off moves to
  // the nearest ground.
  return (point - nearest.At).Flat().Length() <= _beside ? Vec3{point.x, nearest.At.y, point.z} : nearest.At;
}

PathStatus WalkMesh::Path(const Footing& from, const Footing& to, uint32_t areas, std::vector<Corner>& corners) const {
  corners.clear();
  if (!_query || !from || !to) return PathStatus::Invalid;
  // Shared by all calls, so two threads must not search for paths at the same time.
  static dtPolyRef polygons[Longest], refs[Longest];
  static Vec3 points[Longest];
  static unsigned char flags[Longest];
  dtQueryFilter filter = Over(areas);
  int count = 0;
  _query->findPath(from.Polygon, to.Polygon, &from.At.x, &to.At.x, &filter, polygons, &count, Longest);
  if (!count) return PathStatus::Invalid;
  // When the target can't be reached, findPath leads to the polygon nearest to it. The path then
  // ends at the point of that polygon closest to the target.
  bool complete = polygons[count - 1] == to.Polygon;
  Vec3 end = to.At;
  if (!complete) _query->closestPointOnPoly(polygons[count - 1], &to.At.x, &end.x, nullptr);
  // Has to be asked before findStraightPath, which overwrites `count` with the number of corners.
  bool atBridge = count > 1 && StartsBridge(polygons[1], from.At);
  _query->findStraightPath(&from.At.x, &end.x, polygons, count, &points[0].x, flags, refs, &count, Longest);
  for (int i = 0; i < count; ++i) corners.push_back({points[i], (flags[i] & DT_STRAIGHTPATH_OFFMESH_CONNECTION) != 0});
  if (atBridge && !corners.empty()) corners[0].Bridge = true;
  return complete ? PathStatus::Complete : PathStatus::Partial;
}

// Detour doesn't say that a path begins with a bridge when it begins right at its end.
bool WalkMesh::StartsBridge(uint32_t polygon, Vec3 point) const {
  const dtMeshTile* tile = nullptr;
  const dtPoly* found = nullptr;
  _mesh->getTileAndPolyByRefUnsafe(polygon, &tile, &found);
  if (found->getType() != DT_POLYTYPE_OFFMESH_CONNECTION) return false;
  // Both ends are compared, as a two-way bridge can be entered from either; within 1 cm counts as
  // standing there.
  return dtVdist(&tile->verts[found->verts[0] * 3], &point.x) < 0.01f ||
         dtVdist(&tile->verts[found->verts[1] * 3], &point.x) < 0.01f;
}

Footing WalkMesh::Walk(const Footing& from, Vec3 to, uint32_t areas) const {
  if (!_query || !from) return from;
  dtQueryFilter filter = Over(areas);
  dtPolyRef visited[16];
  int count = 0;
  Footing found = from;
  if (dtStatusFailed(
          _query->moveAlongSurface(from.Polygon, &from.At.x, &to.x, &filter, &found.At.x, visited, &count, 16)) ||
      !count)
    return from;
  found.Polygon = visited[count - 1];
  float height;
  // moveAlongSurface doesn't fit the result to the ground's height, so it is looked up here; if
  // that fails, y stays as it was.
  if (dtStatusSucceed(_query->getPolyHeight(found.Polygon, &found.At.x, &height))) found.At.y = height;
  return found;
}

float WalkMesh::Reach(const Footing& from, Vec3 to, uint32_t areas) const {
  if (!_query || !from) return 0;
  dtQueryFilter filter = Over(areas);
  float reached = 0, normal[3];
  int count = 0;
  _query->raycast(from.Polygon, &from.At.x, &to.x, &filter, &reached, normal, nullptr, &count, 0);
  // Detour reports a huge number when nothing is hit, which becomes 1 here. An edge after 3 m of a
  // 4 m walk gives 0.75.
  return std::min(reached, 1.f);
}

}  // namespace engine::detail
