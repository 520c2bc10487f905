#include "engine/render/pipeline/CanvasPainter.h"

#include <algorithm>
#include <bit>
#include <deque>

#include "engine/render/pipeline/DrawList.h"

namespace engine {

namespace {

const PropertyId Pictures[] = {"_MainTex",  "_Picture1", "_Picture2", "_Picture3", "_Picture4",
                               "_Picture5", "_Picture6", "_Picture7", "_Picture8", "_Picture9"};

// Where drivers draw without a card, they compile a program anew for each mix of kinds of textures. So each kind has
// its own places among the pictures: letters, sides that are powers of two, others.
struct Places {
  size_t First, End;
};
Places PlacesOf(const Texture* picture) {
  if (picture && picture->Format() == TextureFormat::Mask) return {0, 1};
  auto isPower = [](int side) { return std::has_single_bit(unsigned(side)); };
  return !picture || (isPower(picture->Size().x) && isPower(picture->Size().y)) ? Places{1, 7} : Places{7, 10};
}

// What is drawn at once.
struct Batch {
  Material* Look;
  std::optional<Rect> Clip;
  bool Alone;  // one picture only
  std::optional<const Texture*> Shown[std::size(Pictures)] = {};
  int First = 0, Count = 0;  // indices

  // Which of its pictures that one is from now on; nothing when it can't be drawn with the others.
  std::optional<size_t> Take(const Texture* picture, const Batch& own) {
    if (Look != own.Look || Clip != own.Clip || Alone < own.Alone) return std::nullopt;
    const Places places = Alone ? Places{0, 1} : PlacesOf(picture);
    for (size_t i = places.First; i < places.End; ++i) {
      if (!Shown[i]) Shown[i] = picture;
      if (Shown[i] == picture) return i;
    }
    return std::nullopt;
  }
};

// What one call has handed over.
struct Stroke {
  Vec2 Low, High;
  size_t Batch, First, Count;  // indices

  bool Touches(const Stroke& b) const {
    return Low.x <= b.High.x && b.Low.x <= High.x && Low.y <= b.High.y && b.Low.y <= High.y;
  }
};

struct WorldPiece {
  Ref<Texture> Picture;
  Material* Look;
  size_t FirstVertex, Vertices, FirstIndex, Indices;
  Vec3 Center;  // the same for all pieces of a canvas
  int Layer;    // within the canvas
  Bounds Room;
};

// All lists keep their room from frame to frame.
struct Kept {
  std::vector<StreamVertex> Vertices;
  std::vector<uint32_t> Indices, Sorted;
  std::vector<Stroke> Strokes;
  std::vector<Batch> Batches;
  float Large = 0;  // pixels
  std::unique_ptr<Material> Standard, Several, InWorld, ThroughWalls;
  PropertyBlock Shown, ShownAlone;  // the pictures of the batch that is drawn

  std::vector<WorldPiece> World;
  std::vector<StreamVertex> WorldVertices;
  std::vector<uint16_t> WorldIndices;
  std::deque<PropertyBlock> WorldPictures;  // one for each piece
};
Kept& TheKept() {
  static auto* kept = new Kept;
  return *kept;
}

const PropertyId CanvasSize = "_CanvasSize";

Material* Made(std::unique_ptr<Material>& material, const char* shader) {
  if (!material) material = Material::Create(Shader::Find(shader));
  return material.get();
}

float PixelsOf(std::span<const CanvasVertex> vertices, std::span<const uint16_t> indices) {
  float twice = 0;
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vec2 a = vertices[indices[i]].Position, b = vertices[indices[i + 1]].Position - a,
               c = vertices[indices[i + 2]].Position - a;
    twice += std::abs(b.x * c.y - b.y * c.x);
  }
  return twice / 2;
}

}  // namespace

void CanvasPainter::Begin(Int2 pixels) {
  Kept& kept = TheKept();
  kept.Vertices.clear();
  kept.Indices.clear();
  kept.Strokes.clear();
  kept.Batches.clear();
  kept.Large = float(pixels.x * pixels.y) / 50;
  Gpu::Globals().Set(CanvasSize, Vec4{2 / float(std::max(pixels.x, 1)), 2 / float(std::max(pixels.y, 1)), 0, 0});
}

void CanvasPainter::Draw(const Texture* texture, std::span<const CanvasVertex> vertices,
                         std::span<const uint16_t> indices, const Rect* clip, Material* material) {
  if (indices.empty() || !Gpu::Ready()) return;
  Kept& kept = TheKept();
  uint32_t first = uint32_t(kept.Vertices.size());
  Stroke stroke{{INFINITY, INFINITY}, {-INFINITY, -INFINITY}, 0, kept.Indices.size(), indices.size()};
  for (const CanvasVertex& vertex : vertices) {
    const Vec2 at = vertex.Position;
    kept.Vertices.push_back({{at.x, at.y, 0}, vertex.Uv, vertex.Color});
    stroke.Low = {std::min(stroke.Low.x, at.x), std::min(stroke.Low.y, at.y)};
    stroke.High = {std::max(stroke.High.x, at.x), std::max(stroke.High.y, at.y)};
  }
  for (uint16_t index : indices) kept.Indices.push_back(first + index);

  // It joins the first batch that can show it, and leaves it on top of all that it covers. Its corners' depth says
  // which of the batch's pictures it has. That costs time at each pixel, so what is large has a batch of its own.
  for (const Stroke& below : kept.Strokes)
    if (below.Batch > stroke.Batch && below.Touches(stroke)) stroke.Batch = below.Batch;
  const bool alone = material || PixelsOf(vertices, indices) > kept.Large;
  const Batch own{material, clip ? std::optional(*clip) : std::nullopt, alone};
  std::optional<size_t> number;
  while (!number) {
    if (stroke.Batch == kept.Batches.size()) kept.Batches.push_back(own);
    number = kept.Batches[stroke.Batch].Take(texture, own);
    stroke.Batch += !number;
  }
  for (size_t i = first; i < kept.Vertices.size(); ++i) kept.Vertices[i].Position.z = float(*number);
  kept.Strokes.push_back(stroke);
}

void CanvasPainter::End() {
  Kept& kept = TheKept();
  if (!Gpu::Ready() || kept.Batches.empty()) return;
  Gpu::BeginScope("Canvases");
  Gpu::SetTarget(nullptr);
  std::ranges::sort(kept.Strokes, {}, [](const Stroke& stroke) { return std::pair(stroke.Batch, stroke.First); });
  kept.Sorted.clear();
  for (const Stroke& stroke : kept.Strokes) {
    Batch& batch = kept.Batches[stroke.Batch];
    if (!batch.Count) batch.First = int(kept.Sorted.size());
    batch.Count += int(stroke.Count);
    std::copy_n(&kept.Indices[stroke.First], stroke.Count, std::back_inserter(kept.Sorted));
  }
  Gpu::SetStream(kept.Vertices, kept.Sorted);
  for (const Batch& batch : kept.Batches) {
    const bool several = std::ranges::count_if(batch.Shown, [](auto& picture) { return picture.has_value(); }) > 1;
    const Material* look = batch.Look ? batch.Look
                           : several  ? Made(kept.Several, "canvas-several")
                                      : Made(kept.Standard, "canvas");
    if (!look->Shader) continue;
    PropertyBlock& shown = several ? kept.Shown : kept.ShownAlone;
    for (size_t i = 0; i < std::size(Pictures); ++i) {
      if (!batch.Shown[i]) continue;  // the others stay, which saves telling the card
      const PropertyId place = Pictures[several ? i : 0];
      if (*batch.Shown[i]) shown.Set(place, const_cast<Texture*>(*batch.Shown[i]));
      else shown.Remove(place);
    }
    Gpu::SetClip(batch.Clip ? &*batch.Clip : nullptr);
    if (Gpu::Use(*look->Shader, 0, Gpu::Plain, look, &shown)) Gpu::DrawStream(batch.First, batch.Count);
  }
  Gpu::SetClip(nullptr);
  Gpu::EndScope();
}

void CanvasPainter::DrawInWorld(const Mat4& place, const Texture* texture, std::span<const CanvasVertex> vertices,
                                std::span<const uint16_t> indices, bool behindWalls) {
  if (indices.empty() || !Gpu::Ready()) return;
  Kept& kept = TheKept();
  WorldPiece piece{const_cast<Texture*>(texture),
                   behindWalls ? Made(kept.ThroughWalls, "canvas-through-walls") : Made(kept.InWorld, "canvas-world"),
                   kept.WorldVertices.size(),
                   vertices.size(),
                   kept.WorldIndices.size(),
                   indices.size(),
                   place.Point({}),
                   0,
                   {place.Point({}), {}}};
  if (!kept.World.empty() && kept.World.back().Center == piece.Center) piece.Layer = kept.World.back().Layer + 1;
  for (const CanvasVertex& vertex : vertices) {
    const Vec3 at = place.Point({vertex.Position.x, vertex.Position.y, 0});
    piece.Room = piece.Room.Around({at, {}});
    kept.WorldVertices.push_back({at, vertex.Uv, vertex.Color});
  }
  kept.WorldIndices.insert(kept.WorldIndices.end(), indices.begin(), indices.end());
  kept.World.push_back(piece);
}

void CanvasPainter::CollectWorld(DrawList& list) {
  Kept& kept = TheKept();
  if (kept.WorldPictures.size() < kept.World.size()) kept.WorldPictures.resize(kept.World.size());
  // A crowd's names, signs and bars lie over smoke and fire, all of one kind together: that makes few draws of them.
  // Within a kind the near ones come last.
  const DrawList::View& view = list.Seen();
  std::ranges::sort(kept.World, {}, [&](const WorldPiece& piece) {
    return std::tuple(piece.Layer, piece.Look == kept.ThroughWalls.get(), piece.Picture.Id(),
                      -Dot(piece.Center - view.Eye, view.Forward), piece.FirstVertex);
  });
  for (size_t i = 0; i < kept.World.size(); ++i) {
    const WorldPiece& piece = kept.World[i];
    if (!view.Sides.Touches(piece.Room)) continue;
    if (piece.Picture) kept.WorldPictures[i].Set(Pictures[0], piece.Picture.Get());
    else kept.WorldPictures[i].Clear();
    DrawList::Piece to = list.AddPiece(piece.Look, &kept.WorldPictures[i], view.Eye, piece.Vertices, piece.Indices);
    std::copy_n(&kept.WorldVertices[piece.FirstVertex], piece.Vertices, to.Vertices.begin());
    for (size_t k = 0; k < piece.Indices; ++k) to.Indices[k] = to.First + kept.WorldIndices[piece.FirstIndex + k];
  }
}

void CanvasPainter::ForgetWorld() {
  Kept& kept = TheKept();
  kept.World.clear();
  kept.WorldVertices.clear();
  kept.WorldIndices.clear();
}

}  // namespace engine
