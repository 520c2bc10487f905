#pragma once

#include <map>

#include "world/grass/GrassSettings.h"

namespace engine {
class Camera;
}

// Where one blade stands, in its field's space.
struct GrassPoint {
  Vec3 localPosition, localNormal = Vec3::Up;
  float rotation = 0;  // degrees about its own up
  float scale = 1;

  static void Describe(Type<GrassPoint>& type);
};

// The points of one square cell.
struct GrassChunk {
  Int2 coordinate;
  Bounds localBounds;
  std::vector<GrassPoint> points;

  static void Describe(Type<GrassChunk>& type);
};

// Blades on the ground, drawn for each game camera: those of the cells that it sees, and fewer the farther they are.
// Always the same ones go first, so that nothing flickers. A GrassFieldInitializer gives it its looks, and
// GrassFieldPainter its points.
class GrassField : public Component {
 public:
  static constexpr size_t PageSize = 1023;  // blades that are handed to the renderer at once

  int MaxBatchSize = 0;          // has no effect
  float ChunkSize = 12;          // metres of its own space
  bool ShowChunkBounds = false;  // has no effect in play

  // The painter's brush.
  LayerMask PaintMask = LayerMask::All;
  bool OnlyHoveredObject = true;  // only on what lies under the brush's middle
  float BrushRadius = 2, MinSpacing = 0.2f;
  float DensityPerSquareMeter = 10;
  float MaxSlope = 60;  // degrees
  Vec2 ScaleRange{0.8f, 1.2f};

  const std::vector<GrassChunk>& Chunks() const { return _chunks; }
  int ChunkCount() const { return int(_chunks.size()); }
  int GrassCount() const;
  const GrassSettings& Settings() const { return _settings; }
  void SetSettings(const GrassSettings& settings);

  // Calls `page` with each run of blades that the camera would be handed.
  using PageHandler = std::function<void(std::span<const engine::Mat4>)>;
  void ForEachVisiblePage(const engine::Camera& camera, const PageHandler& page);

  // --- editing; a chunk's address holds until the next chunk is made or removed ---
  void AddPoint(const GrassPoint& point);
  void RemoveChunk(Int2 coordinate);
  void ClearGrass();
  void RebuildChunks();      // sorts the points into cells of the present ChunkSize
  void RecalculateScales();  // each anew, by chance within ScaleRange
  void RecalculateChunkBounds(GrassChunk& chunk);
  Int2 GetChunkCoordinate(Vec3 localPosition) const;
  bool TryGetChunk(Int2 coordinate, GrassChunk*& chunk);
  GrassChunk& GetOrCreateChunk(Vec3 localPosition);
  float WorldRadiusToLocalRadius(float worldRadius) const;

  static void Describe(Type<GrassField>& type);

 protected:
  void OnValidate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct GrassRuntimeChunk {
    Bounds WorldBounds;
    std::vector<engine::Mat4> Matrices;  // in the order in which they stay; its pages lie one behind the other
  };

  void Draw(engine::Camera* camera);
  void CheckMaterial() const;
  void UpdateRuntimeCache();
  float BoundsPadding() const;
  Bounds CellBounds(Int2 coordinate, float low, float high) const;
  Bounds BoundsOf(const GrassChunk& chunk) const;

  std::vector<GrassChunk> _chunks;                     // authored
  std::map<std::pair<int, int>, size_t> _chunkLookup;  // made anew when it is empty
  GrassSettings _settings;

  std::vector<GrassRuntimeChunk> _runtimeChunks;
  bool _runtimeCacheDirty = true;
  engine::Mat4 _cachedFieldMatrix;
  float _cachedChunkSize = 0, _cachedBoundsPadding = 0;
};

// Gives the GrassField beside it the settings of the quality level, now and whenever that changes. Where there are
// none, no grass shows.
class GrassFieldInitializer : public Component {
 public:
  std::vector<Ref<GrassSettingsSO>> SettingsByQuality;

  static void Describe(Type<GrassFieldInitializer>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Apply(int level);
};
