/*
 * Keeps grass points in square cells of the field's own space and draws them as instances for each
 * camera. Edits change the cells and mark the runtime cache as dirty. Before a camera draws, Draw
 * calls ForEachVisiblePage, which has UpdateRuntimeCache renew the world matrices if need be,
 * leaves out cells that are too far or out of view, and thins the others by distance.
 * GrassFieldInitializer gives the field beside it the settings of the current quality level.
 */
#include "world/grass/GrassField.h"

#include "engine/render/Graphics.h"
#include "engine/render/resources/Mesh.h"

using namespace engine;

namespace {

// From 0 to 1, by the place alone.
float VisibilityOrder(const GrassPoint& point) {
  // The fraction of a large multiple of a sine scatters neighbouring points, yet gives the same
  // place the same value at each rebuild, so the same blades stay when the grass is thinned.
  const float value = std::sin(Dot(point.localPosition, {12.9898f, 78.233f, 37.719f})) * 43758.547f;
  // Floor keeps negative values in range too: -2.3 gives 0.7.
  return value - std::floor(value);
}

Mat4 PlaceOf(const GrassPoint& point) {
  const Vec3 normal = point.localNormal.Normalized();
  // A zero normal gives no direction to lean in, so the blade stands upright. The turn about the
  // up axis is applied before the lean, and so goes round the blade's own stem.
  const Quat lean = normal == Vec3::Zero ? Quat::Identity : Quat::FromTo(Vec3::Up, normal);
  return Mat4::Of({point.localPosition, lean * Quat::AngleAxis(point.rotation, Vec3::Up), Vec3::One * point.scale});
}

// Compares each column by the squared length of its difference; 1e-10 stands for a length of
// 0.00001. Rounding below that doesn't cause a rebuild.
bool Differ(const Mat4& a, const Mat4& b) {
  for (int column = 0; column < 16; column += 4) {
    float squared = 0;
    for (int i = column; i < column + 4; ++i) squared += (a.m[i] - b.m[i]) * (a.m[i] - b.m[i]);
    if (squared >= 1e-10f) return true;
  }
  return false;
}

}  // namespace

void GrassPoint::Describe(Type<GrassPoint>& type) {
  type.Field("localPosition", &GrassPoint::localPosition);
  type.Field("localNormal", &GrassPoint::localNormal);
  type.Field("rotation", &GrassPoint::rotation);
  type.Field("scale", &GrassPoint::scale);
}

void GrassChunk::Describe(Type<GrassChunk>& type) {  // its bounds follow from its points
  type.Field("coordinate", &GrassChunk::coordinate);
  type.Field("points", &GrassChunk::points);
}

void GrassField::Describe(Type<GrassField>& type) {
  type.Field("MaxBatchSize", &GrassField::MaxBatchSize);
  type.Field("ChunkSize", &GrassField::ChunkSize);
  type.Field("ShowChunkBounds", &GrassField::ShowChunkBounds);
  type.Field("PaintMask", &GrassField::PaintMask);
  type.Field("OnlyHoveredObject", &GrassField::OnlyHoveredObject);
  type.Field("BrushRadius", &GrassField::BrushRadius);
  type.Field("MinSpacing", &GrassField::MinSpacing);
  type.Field("DensityPerSquareMeter", &GrassField::DensityPerSquareMeter);
  type.Field("MaxSlope", &GrassField::MaxSlope);
  type.Field("ScaleRange", &GrassField::ScaleRange);
  type.Field("_chunks", &GrassField::_chunks);
  type.Operation("ClearGrass", &GrassField::ClearGrass);
  type.Operation("RebuildChunks", &GrassField::RebuildChunks);
  type.Operation("RecalculateScales", &GrassField::RecalculateScales);
}

void GrassField::OnValidate() {
  // GetChunkCoordinate divides by this, so it must not reach zero. The points stay in their old
  // cells after a change of size until RebuildChunks sorts them anew.
  ChunkSize = std::max(ChunkSize, 1.f);
  for (GrassChunk& chunk : _chunks) RecalculateChunkBounds(chunk);
}

void GrassField::OnEnable() {
  CheckMaterial();
  Camera::BeforeDraw.Add(this, &GrassField::Draw);
}

void GrassField::OnDisable() { Camera::BeforeDraw.Remove(this, &GrassField::Draw); }

void GrassField::SetSettings(const GrassSettings& settings) {
  _settings = settings;
  _runtimeCacheDirty = true;
  CheckMaterial();
}

void GrassField::CheckMaterial() const {
  if (const Material* material = _settings.GrassMaterial.Get(); material && !material->Instancing)
    Log::Error(format("GPU instancing is disabled on grass material '{}'.", material->Name()), this);
}

// --- cells -----------------------------------------------------------------------------------------------------------
int GrassField::GrassCount() const {
  size_t count = 0;
  for (const GrassChunk& chunk : _chunks) count += chunk.points.size();
  return int(count);
}

Int2 GrassField::GetChunkCoordinate(Vec3 localPosition) const {
  // Floor, not a plain cast, which would join the cells on both sides of zero: with a size of 4,
  // -0.5 belongs to cell -1. The second number of a coordinate comes from z.
  return {int(std::floor(localPosition.x / ChunkSize)), int(std::floor(localPosition.z / ChunkSize))};
}

bool GrassField::TryGetChunk(Int2 coordinate, GrassChunk*& chunk) {
  // Filled at the first question after it was cleared. It holds indices, which stay right when
  // _chunks grows but not when a chunk is erased.
  if (_chunkLookup.empty())
    for (size_t i = 0; i < _chunks.size(); ++i) _chunkLookup[{_chunks[i].coordinate.x, _chunks[i].coordinate.y}] = i;
  const auto found = _chunkLookup.find({coordinate.x, coordinate.y});
  chunk = found == _chunkLookup.end() ? nullptr : &_chunks[found->second];
  return chunk;
}

GrassChunk& GrassField::GetOrCreateChunk(Vec3 localPosition) {
  const Int2 coordinate = GetChunkCoordinate(localPosition);
  if (GrassChunk * chunk; TryGetChunk(coordinate, chunk)) return *chunk;
  // The size before the addition is the new chunk's index. TryGetChunk has just filled the lookup,
  // so this one entry keeps it complete.
  _chunkLookup[{coordinate.x, coordinate.y}] = _chunks.size();
  return _chunks.emplace_back(GrassChunk{coordinate, CellBounds(coordinate, 0, 0), {}});
}

float GrassField::WorldRadiusToLocalRadius(float worldRadius) const {
  const Vec3 scale = Self()->World().Scale;
  // The smaller scale gives the larger local radius, which covers the wanted distance both ways:
  // at scales 2 and 4 a radius of 1 becomes 0.5, that is 1 along one axis and 2 along the other.
  // The lower limit avoids a division by zero.
  return worldRadius / std::max(std::min(std::abs(scale.x), std::abs(scale.z)), 0.0001f);
}

// How far a blade can reach from its point.
float GrassField::BoundsPadding() const {
  if (!_settings.GrassMesh) return 0;
  const Bounds& blade = _settings.GrassMesh->Bounds();
  // A limit that holds however the blade leans: the way to the centre of its box plus half the
  // diagonal, at the largest scale in ScaleRange. With 0.5, 0.6 and 1.5 it is 1.65.
  return (blade.Center.Length() + blade.Extents.Length()) * std::max(std::abs(ScaleRange.x), std::abs(ScaleRange.y));
}

Bounds GrassField::CellBounds(Int2 coordinate, float low, float high) const {
  const float size = std::max(ChunkSize, 1.f), padding = BoundsPadding();
  const float x = float(coordinate.x) * size, z = float(coordinate.y) * size;
  return Bounds::Of({x, low - padding, z}, {x + size, high + padding, z + size});
}

Bounds GrassField::BoundsOf(const GrassChunk& chunk) const {
  // The search for the lowest and highest point needs at least one.
  if (chunk.points.empty()) return CellBounds(chunk.coordinate, 0, 0);
  const auto [low, high] = std::ranges::minmax(chunk.points, {}, [](const GrassPoint& p) { return p.localPosition.y; });
  return CellBounds(chunk.coordinate, low.localPosition.y, high.localPosition.y);
}

// --- editing ---------------------------------------------------------------------------------------------------------
void GrassField::AddPoint(const GrassPoint& point) {
  GrassChunk& chunk = GetOrCreateChunk(point.localPosition);
  const Bounds own = CellBounds(chunk.coordinate, point.localPosition.y, point.localPosition.y);
  // The bounds of an empty cell lie at height 0. Joined with a first point at height 30, they
  // would span all the air between.
  chunk.localBounds = chunk.points.empty() ? own : chunk.localBounds.Around(own);
  chunk.points.push_back(point);
  _runtimeCacheDirty = true;
}

void GrassField::RemoveChunk(Int2 coordinate) {
  std::erase_if(_chunks, [&](const GrassChunk& chunk) { return chunk.coordinate == coordinate; });
  // The chunks behind the erased one have moved up, so the stored indices no longer fit.
  _chunkLookup.clear();
  _runtimeCacheDirty = true;
  // With no chunks left, drawing returns before it would renew the cache, and the old matrices
  // would be kept for nothing.
  if (_chunks.empty()) _runtimeChunks.clear();
}

void GrassField::ClearGrass() {
  _chunks.clear();
  _chunkLookup.clear();
  _runtimeChunks.clear();
  _runtimeCacheDirty = true;
}

void GrassField::RebuildChunks() {
  // Taken out first, since ClearGrass empties _chunks. AddPoint then puts each point into a cell
  // of the present ChunkSize.
  const std::vector<GrassChunk> before = std::move(_chunks);
  ClearGrass();
  for (const GrassChunk& chunk : before)
    for (const GrassPoint& point : chunk.points) AddPoint(point);
}

void GrassField::RecalculateScales() {
  // The ends of the range may be given in either order.
  const auto [least, most] = std::minmax(ScaleRange.x, ScaleRange.y);
  for (GrassChunk& chunk : _chunks) {
    for (GrassPoint& point : chunk.points) point.scale = Random::Range(least, most);
    RecalculateChunkBounds(chunk);
  }
}

void GrassField::RecalculateChunkBounds(GrassChunk& chunk) {
  chunk.localBounds = BoundsOf(chunk);
  _runtimeCacheDirty = true;
}

// --- drawing ---------------------------------------------------------------------------------------------------------
void GrassField::UpdateRuntimeCache() {
  const Pose& pose = Self()->World();
  const Mat4 field = Mat4::Of(pose);
  const float padding = BoundsPadding();
  // The fields can change without the flag being set, so the values the cache was built with are
  // compared as well. The padding stands for both the mesh and ScaleRange.
  if (!_runtimeCacheDirty && !Differ(field, _cachedFieldMatrix) && Approximately(ChunkSize, _cachedChunkSize) &&
      Approximately(padding, _cachedBoundsPadding))
    return;

  _runtimeChunks.clear();
  std::vector<std::pair<float, size_t>> order;
  for (const GrassChunk& chunk : _chunks) {
    if (chunk.points.empty()) continue;
    order.clear();
    // One entry is made per point, so the size so far is the index of the point.
    for (const GrassPoint& point : chunk.points) order.emplace_back(VisibilityOrder(point), order.size());
    // In this order any number of blades taken from the front is spread over the cell, so thinning
    // leaves no bare side.
    std::ranges::sort(order);
    GrassRuntimeChunk& made = _runtimeChunks.emplace_back(GrassRuntimeChunk{BoundsOf(chunk).Placed(pose), {}});
    made.Matrices.reserve(order.size());
    // These are world matrices, which is why a moved field needs a rebuild.
    for (const auto& [_, index] : order) made.Matrices.push_back(field * PlaceOf(chunk.points[index]));
  }
  _runtimeCacheDirty = false;
  _cachedFieldMatrix = field;
  _cachedChunkSize = ChunkSize;
  _cachedBoundsPadding = padding;
}

void GrassField::ForEachVisiblePage(const Camera& camera, const PageHandler& page) {
  if (camera.Kind != CameraKind::Game && camera.Kind != CameraKind::SceneView) return;
  // Draw uses the mesh and the material unchecked and relies on this. The cache is renewed after
  // these tests, so a camera that can't show the grass costs no rebuild.
  if (!camera.Mask.Has(Self()->Layer) || !_settings.GrassMesh || !_settings.GrassMaterial || _chunks.empty()) return;
  UpdateRuntimeCache();

  const Frustum sides = Frustum::Of(camera.Projection() * camera.View());
  const Vec3 eye = camera.Self()->Position();
  for (const GrassRuntimeChunk& chunk : _runtimeChunks) {
    // Measured to the nearest point of the box, so it is 0 for a camera inside the cell.
    const float distance = Distance(chunk.WorldBounds.Nearest(eye), eye);
    if (distance > _settings.MaxRenderDistance || !sides.Touches(chunk.WorldBounds)) continue;
    const size_t all = chunk.Matrices.size();
    // Rounded up, so that a density above zero keeps at least one blade: 0.3 of 50 gives 15, 0.01
    // of 50 gives 1. The outer limit guards the matrices against float rounding in a large cell.
    const size_t visible = std::min(size_t(std::ceil(Clamp01(_settings.CalculateDensity(distance)) * float(all))), all);
    // The last page takes what is left: 250 blades in pages of 100 would go as 100, 100 and 50. A
    // page points into the cache, so a handler must not keep it beyond the next rebuild.
    for (size_t first = 0; first < visible; first += PageSize)
      page({&chunk.Matrices[first], std::min(PageSize, visible - first)});
  }
}

void GrassField::Draw(Camera* camera) {
  ForEachVisiblePage(*camera, [this](std::span<const Mat4> page) {
    Graphics::Draw(*_settings.GrassMesh, 0, *_settings.GrassMaterial, page, Self()->Layer);
  });
}

// --- quality ---------------------------------------------------------------------------------------------------------
void GrassFieldInitializer::Describe(Type<GrassFieldInitializer>& type) {
  type.Field("SettingsByQuality", &GrassFieldInitializer::SettingsByQuality);
}

void GrassFieldInitializer::OnEnable() {
  Graphics::LevelChanged.Add(this, &GrassFieldInitializer::Apply);
  // The event tells of later changes, so the present level is applied here.
  Apply(Graphics::Level());
}

void GrassFieldInitializer::OnDisable() { Graphics::LevelChanged.Remove(this, &GrassFieldInitializer::Apply); }

void GrassFieldInitializer::Apply(int level) {
  // A level outside the list or with an empty entry falls back to default settings, which replace
  // those of the level before.
  const bool has = level >= 0 && level < int(SettingsByQuality.size()) && SettingsByQuality[size_t(level)];
  if (auto* field = Get<GrassField>())
    field->SetSettings(has ? SettingsByQuality[size_t(level)]->Settings : GrassSettings());
}
