/*
 * Bakes triangles into walkable polygons with Recast, and turns the result into bytes and back.
 * Bake runs a fixed chain: settings in whole cells, a height field, a compact one with its areas,
 * regions, contours, polygons and finer heights, where later steps read what earlier ones built.
 * Take copies the last two into plain lists, so nothing of Recast's outlives the bake. Read must
 * take the fields in the order in which Write puts them, since the file has no names for them. A
 * step that fails throws; a source without ground gives empty lists.
 */
#include "engine/navigation/NavMesh.h"

#include <Recast.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/device/Worker.h"

namespace engine {

// --- baking ----------------------------------------------------------------------------------------------------------
namespace detail {

namespace {

// Frees Recast's objects with Recast's own functions, also when Must throws in the middle of a
// bake.
template <class T, void (*Free)(T*)>
struct Freed {
  void operator()(T* thing) const { Free(thing); }
};
template <class T, void (*Free)(T*)>
using Held = std::unique_ptr<T, Freed<T, Free>>;

constexpr float CellHeight = 0.05f;  // metres

// Recast reports failure by returning false. Thrown here, it keeps the next step from working on a
// half-built field.
void Must(bool done) {
  if (!done) throw std::runtime_error("The ground is too large or too intricate to be baked");
}

}  // namespace

// The limit grows with the cell: at 0.25 m it is 4096 * 0.25 = 1024 m, for the height as well as
// for both sides.
void CheckExtent(Vec3 low, Vec3 high, float cellSize) {
  constexpr float MostCells = 4096;  // along a side
  const Vec3 size = high - low;
  const float most = MostCells * cellSize;
  if (size.x <= most && size.y <= most && size.z <= most) return;
  throw std::runtime_error(
      format("The colliders below a NavSurface reach from [{:.0f}, {:.0f}, {:.0f}] to [{:.0f}, {:.0f}, {:.0f}]; it "
             "covers at most {:.0f} m each way",
             low.x, low.y, low.z, high.x, high.y, high.z, most));
}

// Numbers count in steps of 1/64, so 0.5 goes in as 32 and smaller differences may vanish. Each
// step multiplies what came before, so the order of vertices and volumes matters too. The product
// may wrap around, which is well defined for unsigned numbers.
uint64_t NavSource::Fingerprint() const {
  uint64_t print = 0;
  auto add = [&](std::initializer_list<float> numbers) {
    for (float number : numbers) print = (print ^ uint64_t(std::llround(number * 64))) * 0x100000001B3 + 1;
  };
  add({Radius, Height, Climb, Slope});
  for (Vec3 vertex : Vertices) add({vertex.x, vertex.y, vertex.z});
  for (const Volume& volume : Volumes) {
    add({volume.Low, volume.High, float(volume.Area)});
    for (Vec3 corner : volume.Outline) add({corner.x, corner.z});
  }
  return print;
}

static rcConfig ConfigOf(const NavSource& source) {
  rcConfig config{};
  config.cs = source.CellSize;
  config.ch = CellHeight;
  config.walkableSlopeAngle = source.Slope;
  // Rounded against the agent: headroom goes up and climb goes down. With cells of 0.05 m a height
  // of 1.82 m needs 37 cells, while a climb of 0.42 m allows 8.
  config.walkableHeight = int(std::ceil(source.Height / config.ch));
  config.walkableClimb = int(source.Climb / config.ch);
  // The 0.01 forgives rounding errors: a ratio of 3.001 stays 3 cells instead of becoming 4, while
  // 2.5 still becomes 3.
  config.walkableRadius = int(std::ceil(source.Radius / config.cs - 0.01f));
  config.maxEdgeLen = int(12 / config.cs);
  config.maxSimplificationError = 1.1f;
  // With cells of 0.25 m these are 16 and 160 cells.
  config.minRegionArea = int(1 / (config.cs * config.cs));  // square metres, in cells
  config.mergeRegionArea = int(10 / (config.cs * config.cs));
  config.maxVertsPerPoly = 6;
  config.detailSampleDist = 1;
  config.detailSampleMaxError = config.ch;
  // Needs at least one vertex; Bake has returned before this when there are no triangles.
  rcCalcBounds(&source.Vertices[0].x, int(source.Vertices.size()), config.bmin, config.bmax);
  CheckExtent({config.bmin[0], config.bmin[1], config.bmin[2]}, {config.bmax[0], config.bmax[1], config.bmax[2]},
              config.cs);
  // Heights are rounded up to whole cells. With this start, and half a cell taken off at the end, floors at multiples
  // of the cell's height come out exactly.
  config.bmin[1] = (std::floor(config.bmin[1] / config.ch) - 0.5f) * config.ch;
  rcCalcGridSize(config.bmin, config.bmax, config.cs, &config.width, &config.height);
  return config;
}

using Heightfield = Held<rcHeightfield, &rcFreeHeightField>;
struct Ground {
  Heightfield Whole;
  std::vector<Heightfield> Strips;  // hold the memory that it points into
};

// Where there is ground to stand on.
static Ground FindGround(const NavSource& source, const rcConfig& config) {
  rcContext context(false);
  const float* vertices = &source.Vertices[0].x;
  const int count = int(source.Vertices.size()), triangles = int(source.Indices.size() / 3);
  Heightfield solid(rcAllocHeightfield());
  Must(rcCreateHeightfield(&context, *solid, config.width, config.height, config.bmin, config.bmax, config.cs,
                           config.ch));
  std::vector<uint8_t> areas(size_t(triangles), 0);
  const int* indices = reinterpret_cast<const int*>(source.Indices.data());
  rcMarkWalkableTriangles(&context, config.walkableSlopeAngle, vertices, count, indices, triangles, areas.data());
  for (uint8_t& area : areas) area = area ? 1 : 0;  // 0 is no ground at all; ours start behind it
  // Half of a bake's time goes here: so in strips, side by side. Each reaches beyond its own rows, since a ledge is
  // known by its neighbours, and lends those rows to the whole.
  constexpr int Rows = 100, Beyond = 2;
  // Rounded up, so that the last rows get a strip too: 250 rows make 3, the last with 50.
  std::vector<Heightfield> strips(size_t((config.height + Rows - 1) / Rows));
  std::atomic<bool> done = true;
  Worker::ForEach(strips.size(), [&](size_t number) {
    const int first = int(number) * Rows, end = std::min(first + Rows, config.height);
    const int from = std::max(first - Beyond, 0), to = std::min(end + Beyond, config.height);
    // Only z differs from the whole. Width and base height are the same, so columns and span
    // heights fit without conversion. Of 250 rows, strip 1 owns 100 to 199 and is built from 98 up
    // to, but without, 202.
    const float low[] = {config.bmin[0], config.bmin[1], config.bmin[2] + float(from) * config.cs},
                high[] = {config.bmax[0], config.bmax[1], config.bmin[2] + float(to) * config.cs};
    rcContext own(false);
    strips[number].reset(rcAllocHeightfield());
    rcHeightfield& strip = *strips[number];
    if (!rcCreateHeightfield(&own, strip, config.width, to - from, low, high, config.cs, config.ch) ||
        !rcRasterizeTriangles(&own, vertices, count, indices, areas.data(), triangles, strip, config.walkableClimb)) {
      // Only noted here, and thrown by Must once ForEach is through.
      done = false;
      return;
    }
    // This one turns low obstacles into ground and the next two take ground away, so it comes
    // first: later it could bring back what they removed.
    rcFilterLowHangingWalkableObstacles(&own, config.walkableClimb, strip);
    rcFilterLedgeSpans(&own, config.walkableHeight, config.walkableClimb, strip);
    rcFilterWalkableLowHeightSpans(&own, config.walkableHeight, strip);
    // Copies pointers, not spans, and skips the borrowed rows in front. Strips write to separate
    // rows of the whole, so they need no lock.
    std::copy_n(strip.spans + (first - from) * config.width, (end - first) * config.width,
                solid->spans + first * config.width);
  });
  Must(done);
  return {std::move(solid), std::move(strips)};
}

static void Take(const rcPolyMesh& mesh, const rcPolyMeshDetail& detail, NavMesh::Data& data) {
  // Undoes the half cell of ConfigOf. If the lowest point is at 0.12, the grid starts at 0.075; a
  // floor at 0.2 lies 2.5 cells up, is rounded to 3 and comes out at 0.225, and less 0.025 it is
  // 0.2 again.
  float lower = data.CellHeight / 2;
  data.Low = {mesh.bmin[0], mesh.bmin[1] - lower, mesh.bmin[2]};
  data.High = {mesh.bmax[0], mesh.bmax[1] - lower, mesh.bmax[2]};
  // Whole cells counted from Low, so lowering Low has moved them already. The detail vertices are
  // in metres and are lowered one by one.
  data.Vertices.assign(mesh.verts, mesh.verts + 3 * mesh.nverts);
  // For each polygon nvp corners, then nvp entries for its edges' neighbours: 12 numbers with nvp
  // at 6.
  data.Polygons.assign(mesh.polys, mesh.polys + 2 * mesh.nvp * mesh.npolys);
  data.Areas.assign(mesh.areas, mesh.areas + mesh.npolys);
  // Back to the source's numbering, which was shifted by one to keep 0 for no ground.
  for (uint8_t& area : data.Areas) --area;
  data.DetailMeshes.assign(detail.meshes, detail.meshes + 4 * detail.nmeshes);
  data.DetailVertices.assign(detail.verts, detail.verts + 3 * detail.nverts);
  for (size_t i = 1; i < data.DetailVertices.size(); i += 3) data.DetailVertices[i] -= lower;
  data.DetailTriangles.assign(detail.tris, detail.tris + 4 * detail.ntris);
}

NavMesh::Data Bake(const NavSource& source) {
  NavMesh::Data data;
  data.Source = source.Fingerprint();
  data.CellSize = source.CellSize;
  data.CellHeight = CellHeight;
  data.Radius = source.Radius;
  data.Height = source.Height;
  data.Climb = source.Climb;
  if (source.Indices.empty()) return data;

  const rcConfig config = ConfigOf(source);
  const Ground ground = FindGround(source, config);
  rcContext context(false);
  Held<rcCompactHeightfield, &rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
  Must(rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *ground.Whole, *open));
  // Volumes with a negative area cut ground away. This must come before the erosion, so that the
  // agent's radius is kept from their edges as from walls.
  for (const NavSource::Volume& volume : source.Volumes)
    if (volume.Area < 0)
      rcMarkConvexPolyArea(&context, &volume.Outline[0].x, int(volume.Outline.size()), volume.Low, volume.High, 0,
                           *open);
  Must(rcErodeWalkableArea(&context, config.walkableRadius, *open));
  // Marks only what is still ground, so a volume can't bring back eroded cells. Where volumes
  // overlap, the later one wins.
  for (const NavSource::Volume& volume : source.Volumes)
    if (volume.Area >= 0)
      rcMarkConvexPolyArea(&context, &volume.Outline[0].x, int(volume.Outline.size()), volume.Low, volume.High,
                           uint8_t(volume.Area + 1), *open);
  Must(rcBuildDistanceField(&context, *open));
  Must(rcBuildRegions(&context, *open, 0, config.minRegionArea, config.mergeRegionArea));
  Held<rcContourSet, &rcFreeContourSet> contours(rcAllocContourSet());
  Must(rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *contours));
  Held<rcPolyMesh, &rcFreePolyMesh> mesh(rcAllocPolyMesh());
  Held<rcPolyMeshDetail, &rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
  // No ground is no failure: the data keeps its settings and fingerprint, with empty lists.
  if (!contours->nconts) return data;
  Must(rcBuildPolyMesh(&context, *contours, config.maxVertsPerPoly, *mesh));
  Must(rcBuildPolyMeshDetail(&context, *mesh, *open, config.detailSampleDist, config.detailSampleMaxError, *detail));
  if (!mesh->npolys) return data;
  Take(*mesh, *detail, data);
  return data;
}

}  // namespace detail

// --- files -----------------------------------------------------------------------------------------------------------
static constexpr char Mark[8] = {'n', 'a', 'v', 'm', 'e', 's', 'h', '2'};

std::string NavMesh::Write() const {
  std::string file(Mark, sizeof Mark);
  auto write = [&](const void* data, size_t size) { file.append(static_cast<const char*>(data), size); };
  // A count of items, not of bytes, then their raw memory. A change to an item's type or layout
  // therefore changes the file.
  auto list = [&](const auto& items) {
    auto count = uint32_t(items.size());
    write(&count, sizeof count);
    write(items.data(), items.size() * sizeof items[0]);
  };
  for (float number : {Baked.CellSize, Baked.CellHeight, Baked.Radius, Baked.Height, Baked.Climb})
    write(&number, sizeof number);
  write(&Baked.Source, sizeof Baked.Source);
  write(&Baked.Low, sizeof Baked.Low);
  write(&Baked.High, sizeof Baked.High);
  list(Baked.Vertices);
  list(Baked.Polygons);
  list(Baked.Areas);
  list(Baked.DetailMeshes);
  list(Baked.DetailVertices);
  list(Baked.DetailTriangles);
  return file;
}

// The caller owns the mesh. Until the end a unique_ptr holds it, so a throw on the way leaks
// nothing.
NavMesh* NavMesh::Read(std::string_view file) {
  auto read = [&](void* data, size_t size) {
    if (file.size() < size) throw std::runtime_error("The file ends too early: bake the mesh again");
    if (size) std::memcpy(data, file.data(), size);
    file.remove_prefix(size);
  };
  char mark[sizeof Mark] = {};
  // Takes what there is, so a file shorter than the mark is refused as a wrong one, not as one
  // that ends early.
  read(mark, std::min(sizeof mark, file.size()));
  if (std::memcmp(mark, Mark, sizeof Mark))
    throw std::runtime_error("This is no navigation mesh of this version: bake it again");
  auto list = [&](auto& items) {
    uint32_t count = 0;
    read(&count, sizeof count);
    // Checked before the resize, so that a damaged count doesn't ask for a huge list first.
    if (count * sizeof items[0] > file.size()) throw std::runtime_error("The file ends too early: bake the mesh again");
    items.resize(count);
    read(items.data(), count * sizeof items[0]);
  };
  auto mesh = std::make_unique<NavMesh>();
  Data& data = mesh->Baked;
  for (float* number : {&data.CellSize, &data.CellHeight, &data.Radius, &data.Height, &data.Climb})
    read(number, sizeof *number);
  read(&data.Source, sizeof data.Source);
  read(&data.Low, sizeof data.Low);
  read(&data.High, sizeof data.High);
  list(data.Vertices);
  list(data.Polygons);
  list(data.Areas);
  list(data.DetailMeshes);
  list(data.DetailVertices);
  list(data.DetailTriangles);
  return mesh.release();
}

}  // namespace engine
