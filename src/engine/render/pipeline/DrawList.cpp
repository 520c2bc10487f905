/*
 * Collects what one view shows and turns it into few draw calls. Begin empties the lists, Gather
 * lets the renderers that pass the view's tests add items and instances, and Finish sorts, merges
 * and hands the data to the card. Only then may the Draw methods run, since items are ranges
 * within that data. Opaque items go roughly from near to far, transparent ones from far to near.
 * Views for shadows take the same path, but their renderers' items carry no material. The bone
 * pool at the end gathers twelve floats a bone in one array for the card.
 */
#include "engine/render/pipeline/DrawList.h"

#include <algorithm>
#include <cstring>

#include "engine/render/resources/Mesh.h"

namespace engine {

namespace {

// Only the first pass is asked. A material without a shader counts as opaque, and so casts
// shadows.
bool Transparent(const Material& material) {
  const Shader* shader = material.Shader.Get();
  return shader && shader->Passes()[0].Blend != Shader::Blend::Off;
}

const PropertyId BaseColor = "_BaseColor", Roughness = "_Roughness", Dyes = "_Dyes", DyesFrom = "_DyesFrom";
const PropertyId FadeHeight = "_FadeHeight", WaveAmount = "_WaveAmount";  // are counted from where each shape stands

// An empty block counts as none, so that a renderer with an empty block and one without can share
// a draw.
const PropertyBlock* Unless(const PropertyBlock& block) { return block.Empty() ? nullptr : &block; }

bool Equal(const PropertyBlock* a, const PropertyBlock* b) { return a == b || (a && b && *a == *b); }

}  // namespace

void DrawList::Begin(const View& view) {
  _view = view;
  _opaque.clear();
  _transparent.clear();
  _instances.clear();
  _vertices.clear();
  _indices.clear();
  // The blocks in _dyes stay and are filled again from the first one on.
  _dyed = 0;
}

void DrawList::Gather() {
  for (Renderer* renderer : Renderer::All()) {
    int layer = renderer->Self()->Layer;
    if (!_view.Mask.Has(layer)) continue;
    // Normal views leave out what is there for shadows only, shadow views what casts none.
    if (renderer->CastShadows == (_view.Shadows ? ShadowMode::Off : ShadowMode::ShadowsOnly)) continue;
    Bounds bounds = renderer->WorldBounds();
    if (!_view.Sides.Touches(bounds) || bounds.Extents.Length() < _view.Smallest) continue;
    if (_view.Shadows && !_view.Casters.Touches(bounds)) continue;
    // 0 means that the layer has no limit of its own.
    float far = _view.LayerFar ? (*_view.LayerFar)[size_t(layer)] : 0;
    if (far > 0 && Distance(bounds.Center, _view.Eye) > far) continue;
    renderer->Collect(*this);
  }
}

const Material* DrawList::Plain() {
  static const auto* material = Material::Create(Shader::Find("particle")).release();
  return material;
}

// The columns are the turned and scaled axes, and each row ends in a part of the position. An odd
// number of negative scales mirrors the shape: (-1, 1, 1) gives Turned -1, (-1, -1, 1) gives 1.
Instance DrawList::Place(const Pose& pose) {
  const Quat& q = pose.Rotation;
  const Vec3 &s = pose.Scale, &p = pose.Position;
  Vec3 x = q * Vec3{s.x, 0, 0}, y = q * Vec3{0, s.y, 0}, z = q * Vec3{0, 0, s.z};
  Instance made{.Rows = {x.x, y.x, z.x, p.x, x.y, y.y, z.y, p.y, x.z, y.z, z.z, p.z}};
  made.Turned = s.x * s.y * s.z < 0 ? -1.f : 1.f;
  return made;
}

Instance DrawList::Place(const Mat4& matrix) {
  Instance made{.Rows = {}};
  // The matrix lies column by column, the instance row by row: m[12], the x of the position, lands
  // in Rows[3].
  for (size_t row = 0; row < 3; ++row)
    for (size_t column = 0; column < 4; ++column) made.Rows[row * 4 + column] = matrix.m[column * 4 + row];
  // The triple product of the axes is negative when the matrix mirrors.
  Vec3 x = matrix.Direction(Vec3::Right), y = matrix.Direction(Vec3::Up), z = matrix.Direction(Vec3::Forward);
  made.Turned = Dot(x, Cross(y, z)) < 0 ? -1.f : 1.f;
  return made;
}

void DrawList::Add(const Renderer& renderer, const Mesh& mesh, const Instance& instance, const Bounds& bounds) {
  // All parts share the one instance pushed below. The distance reaches to the far side of the
  // bounds: a crate 10 away with a radius of 1 counts as 11, a ground of radius 100 around the eye
  // as 100.
  Item item{.Shape = &mesh,
            .Block = Unless(renderer.Block()),
            .First = int(_instances.size()),
            .Mirrored = instance.Turned < 0,
            .Distance = Distance(bounds.Center, _view.Eye) + bounds.Extents.Length()};
  _instances.push_back(instance);
  if (!renderer.ReceiveShadows) _instances.back().Shaded = 0;
  if (_view.Shadows) {  // looks don't matter: the whole shape at once, unless some of it is glass or light
    auto casts = [&](int part) {
      const Material* material = renderer.SharedMaterial(part);
      return material && !Transparent(*material);
    };
    // Without blocks and material, renderers of one mesh can merge however different they look.
    item.Block = nullptr;
    const int parts = int(mesh.Parts().size());
    bool whole = true;
    for (int part = 0; part < parts; ++part) whole = whole && casts(part);
    if (whole) {
      // -1 stands for all parts at once.
      item.Part = -1;
      _opaque.push_back(item);
    } else {
      for (item.Part = 0; item.Part < parts; ++item.Part)
        if (casts(item.Part)) _opaque.push_back(item);
    }
    return;
  }
  for (size_t part = 0; part < mesh.Parts().size(); ++part) {
    const Material* material = renderer.SharedMaterial(int(part));
    if (!material || !material->Shader) continue;
    item.Part = int(part);
    item.Material = material;
    item.SlotBlock = Unless(renderer.Block(int(part)));
    if (!Transparent(*material)) {
      _opaque.push_back(item);
      continue;
    }
    _transparent.push_back(item);
    // Depth along the view direction, to the centre, because the order from back to front hangs on
    // it.
    _transparent.back().Distance = Dot(bounds.Center - _view.Eye, _view.Forward);
  }
}

void DrawList::Add(const Mesh& mesh, int part, const Material& material, std::span<const Mat4> places) {
  if (places.empty()) return;
  Item item{.Shape = &mesh,
            .Material = &material,
            .Part = part,
            .First = int(_instances.size()),
            .Count = int(places.size())};
  for (const Mat4& place : places) _instances.emplace_back(Place(place)).Shaded = 0;
  // The whole row is sorted by its first place alone.
  item.Distance = Distance(places[0].Point({}), _view.Eye);
  (Transparent(material) ? _transparent : _opaque).push_back(item);
}

// The spans point into vectors that may move when they grow, so fill them before the next call.
// Indices count from the start of all vertices: the caller adds First to its own, so 0, 1, 2
// become 40, 41, 42 when 40 vertices came before.
DrawList::Piece DrawList::AddPiece(const Material* material, const PropertyBlock* block, Vec3 center, size_t vertices,
                                   size_t indices) {
  uint32_t first = uint32_t(_vertices.size());
  size_t start = _indices.size();
  _vertices.resize(first + vertices);
  _indices.resize(start + indices);
  _transparent.push_back({.Material = material,
                          .Block = block && !block->Empty() ? block : nullptr,
                          .First = int(start),
                          .Count = int(indices),
                          .Distance = Dot(center - _view.Eye, _view.Forward)});
  return {{_vertices.data() + first, vertices}, {_indices.data() + start, indices}, first};
}

bool DrawList::Item::LooksLike(const Item& b) const {
  return Shape == b.Shape && Material == b.Material && Mirrored == b.Mirrored && Equal(Block, b.Block) &&
         Equal(SlotBlock, b.SlotBlock);
}

// Whether both fit into one instanced draw. Items without a material, as for shadows, need no
// leave for instancing.
bool DrawList::Item::Like(const Item& b) const {
  return Part == b.Part && LooksLike(b) && (!Material || Material->Instancing);
}

void DrawList::Finish() {
  // Equal things stand together, and their instances in one row.
  std::sort(_opaque.begin(), _opaque.end(), [](const Item& a, const Item& b) {
    // Only the presence of a block is sorted by, not its content, so things with equal blocks
    // merge only where they end up as neighbours.
    auto key = [](const Item& item) {
      return std::tuple(item.Material, item.Shape, item.Part, item.Mirrored, item.Block != nullptr,
                        item.SlotBlock != nullptr, item.First);
    };
    return key(a) < key(b);
  });
  _sorted.clear();
  size_t left = 0;
  for (const Item& item : _opaque) {
    Item* last = left ? &_opaque[left - 1] : nullptr;
    int place = int(_sorted.size());
    // Copied in sorted order, so the instances of a merged item stay one unbroken range and adding
    // up the counts is enough.
    _sorted.insert(_sorted.end(), _instances.begin() + item.First, _instances.begin() + item.First + item.Count);
    if (last && last->Like(item)) {
      last->Count += item.Count;
      last->Distance = std::min(last->Distance, item.Distance);
    } else {
      _opaque[left] = item;
      // item may be this very element, so its old First has to be read before the next line
      // overwrites it.
      _opaque[left].Arrival = item.First;
      _opaque[left++].First = place;
    }
  }
  _opaque.resize(left);
  // Near things first: what they hide is never shaded. The ground reaches far and comes late. Ties must not fall by
  // the addresses above, which differ from run to run: where two faces lie in one plane, the order shows. Shadows have
  // no order, and two programs.
  std::sort(_opaque.begin(), _opaque.end(), [shadows = _view.Shadows](const Item& a, const Item& b) {
    auto key = [shadows](const Item& item) {
      return std::tuple(shadows && item.Shape->Bones().empty(), item.Distance, item.Arrival, item.Part);
    };
    return key(a) < key(b);
  });
  // The parts of one shape stand in the same places, of which the card is told once; those that look alike are one.
  left = 0;
  for (Item item : _opaque) {
    Item* before = left ? &_opaque[left - 1] : nullptr;
    if (before && item.Shape == before->Shape && item.Count == before->Count &&
        !std::memcmp(&_sorted[size_t(item.First)], &_sorted[size_t(before->First)],
                     size_t(item.Count) * sizeof(Instance))) {
      item.First = before->First;
      // Three parts that look alike end as Part 0 with Parts 3. The test for more than 0 keeps
      // part 0 from following a whole shape, since -1 + 1 is 0 as well.
      if (item.Part > 0 && item.Part == before->Part + before->Parts &&
          (item.LooksLike(*before) || Dye(*before, item))) {
        ++before->Parts;
        continue;
      }
    }
    _opaque[left++] = item;
  }
  _opaque.resize(left);
  JoinSmall();

  std::sort(_transparent.begin(), _transparent.end(), [](const Item& a, const Item& b) {
    auto key = [](const Item& item) {
      // Materials marked DrawnFirst come before the rest, grouped by their Id; the others share
      // the highest value and go by distance.
      const uint32_t marks = item.Material->DrawnFirst ? item.Material->Id() : UINT32_MAX;
      return std::tuple(marks, -item.Distance, item.First, item.Part);
    };
    return key(a) < key(b);
  });
  // From back to front; but what is about as far away as others of its kind is drawn with them, past sparks and
  // flashes, or as one of these past smoke: nobody sees which of the two came first.
  static const PropertyId Glow = "_Additive";
  auto glows = [](const Item& item) { return item.Material->Values.GetFloat(Glow) > 0; };
  for (size_t i = 0; i < _transparent.size(); ++i) {
    Item& item = _transparent[i];
    item.Arrival = int(i);
    auto near = [&](const Item& other) { return other.Distance < item.Distance * 1.2f; };
    // Walks back towards farther things, up to a fifth farther away. With smoke at 11, a spark at
    // 10.5 and the same smoke at 10, the last one passes the spark, takes Arrival 0 and is drawn
    // with the first.
    for (size_t k = i; k > 0 && near(_transparent[k - 1]); --k) {
      const Item& before = _transparent[k - 1];
      if (before.Like(item)) {
        // The head of the group must be near too, or groups would creep forward: of one kind at
        // 13, 11.5 and 10, the second joins the first, but the third stays alone, as 13 is more
        // than 12.
        if (near(_transparent[size_t(before.Arrival)])) item.Arrival = before.Arrival;
        break;
      }
      // Two that don't glow must keep their order, so the search ends here.
      if (!glows(before) && !glows(item)) break;
    }
  }
  std::sort(_transparent.begin(), _transparent.end(), [](const Item& a, const Item& b) {
    return std::tuple(a.Arrival, -a.Distance, a.First, a.Part) < std::tuple(b.Arrival, -b.Distance, b.First, b.Part);
  });
  // Their order stays, within a draw too; equal neighbours become one.
  _sortedIndices.clear();
  left = 0;
  for (Item item : _transparent) {
    auto append = [&](auto& sorted, const auto& all) {
      // First changes from the place in the unsorted list to the one in the sorted list. Vertices
      // needn't move, as the indices count from the start of all of them.
      const auto first = all.begin() + std::exchange(item.First, int(sorted.size()));
      sorted.insert(sorted.end(), first, first + item.Count);
    };
    if (item.Shape) append(_sorted, _instances);
    else append(_sortedIndices, _indices);
    if (left && _transparent[left - 1].Like(item)) _transparent[left - 1].Count += item.Count;
    else _transparent[left++] = item;
  }
  _transparent.resize(left);
  // Opaque and transparent instances share this one row, so it is handed over after both are in.
  Gpu::SetInstances(_sorted);
  if (!_indices.empty()) Gpu::SetStream(_vertices, _sortedIndices);
}

// A dyed draw uses its first part's material for all parts. So a material qualifies only when it
// sets nothing but the two values that the dyes carry for each part.
bool DrawList::IsDye(const Material& material) {
  return material.Shader && material.Shader->FindProperty(Dyes) && !material.DoubleSided &&
         std::ranges::all_of(material.Values.Entries(),
                             [](const auto& entry) { return entry.Id == BaseColor || entry.Id == Roughness; });
}

const PropertyBlock& DrawList::SomeDyes() {
  static const PropertyBlock some = [] {
    PropertyBlock block;
    block.Set(Dyes, Mat4{{}});
    return block;
  }();
  return some;
}

// Takes the next part into the draw although its material differs; the caller then counts it in
// Parts. There is room for four parts, so a draw that has four already refuses.
bool DrawList::Dye(Item& item, const Item& next) {
  if (next.Block || next.SlotBlock || item.SlotBlock || (item.Block && !item.Dyed)) return false;
  if (!next.Material || next.Material->Shader != item.Material->Shader || item.Parts > 3) return false;
  if (!IsDye(*next.Material) || !IsDye(*item.Material)) return false;
  // At the first dye the parts already in the draw get their columns too. From then on the item
  // has a block, so later parts come through here even when their material is the same.
  if (!std::exchange(item.Dyed, true)) {
    if (_dyes.size() == _dyed) _dyes.emplace_back();
    DyedParts& dyes = _dyes[_dyed++];
    // Parts that aren't there start beyond any vertex number.
    std::ranges::fill(dyes.From, 1e9f);
    for (int part = 0; part < item.Parts; ++part) dyes.Add(item, part, *item.Material);
    item.Block = &dyes.Block;
  }
  // Only the last item in the list grows, so its dyes are the ones taken last.
  _dyes[_dyed - 1].Add(item, item.Parts, *next.Material);
  return true;
}

void DrawList::DyedParts::Add(const Item& item, int part, const Material& dye) {
  const Color color = dye.GetColor(BaseColor).ToLinear();
  const float column[] = {color.r, color.g, color.b, dye.GetFloat(Roughness)};
  std::ranges::copy(column, &Colors.m[part * 4]);
  // From tells at which of the shape's vertices a part begins: parts of 100, 50 and 30 vertices
  // begin at 0, 100 and 150. Parts before the draw's first one count as well.
  From[part] = 0;
  for (const ModelFile::Mesh* before : item.Shape->Parts().first(size_t(item.Part + part)))
    From[part] += float(before->Vertices.size());
  Block.Set(Dyes, Colors);
  Block.Set(DyesFrom, Vec4{From[0], From[1], From[2], From[3]});
}

// Whether the item may be merged with other shapes of its material. Blocks rule it out, as do
// values counted from where a shape stands; outside shadows each instance must also have the usual
// tint and shading.
bool DrawList::MayJoin(const Item& item) const {
  if (item.Mirrored || item.Block || item.SlotBlock) return false;
  const Material* look = item.Material;  // shadows have none
  if (look && !(look->Instancing && look->Shader && look->Shader->Passes()[0].Joins)) return false;
  if (look && (look->Values.Has(FadeHeight) || look->Values.Has(WaveAmount))) return false;
  if (!Gpu::IsSmall(*item.Shape, item.Part, item.Parts, item.Count)) return false;
  const Instance usual{.Rows = {}};
  return std::ranges::all_of(std::span(_sorted).subspan(size_t(item.First), size_t(item.Count)), [&](const auto& one) {
    return _view.Shadows || (one.Tint == usual.Tint && one.Shaded == usual.Shaded);
  });
}

// A gun's magazine, its bolt, the next man's: what looks alike and has few corners is one draw, in the place of the
// nearest.
void DrawList::JoinSmall() {
  // Joined is a mere flag until the loop below replaces it by the number of joined indices, 0 for
  // a draw of its own.
  for (Item& item : _opaque) item.Joined = MayJoin(item);
  auto join = [this](const Item& item) {
    const auto places = std::span(_sorted).subspan(size_t(item.First), size_t(item.Count));
    return Gpu::Join(*item.Shape, item.Part, item.Parts, places, _view.Shadows);
  };
  int indices = 0;
  size_t left = 0;
  for (size_t i = 0; i < _opaque.size(); ++i) {
    Item item = _opaque[i];
    if (!item.Count) continue;  // gone into an earlier one
    int joined = 0;
    for (size_t k = i + 1; item.Joined && k < _opaque.size(); ++k) {
      Item& other = _opaque[k];
      if (!other.Joined || other.Material != item.Material) continue;
      // The item itself is joined only once a partner turns up; alone it keeps its instanced draw.
      if (!joined) joined = join(item);
      joined += join(other);
      other.Count = 0;
    }
    item.Joined = joined;
    // From here on First and Count are joined indices, not instances: joins of 36 and 60 indices
    // give First 0 and Count 96, and the next joined draw starts at 96.
    if (joined) item.First = std::exchange(indices, indices + joined), item.Count = joined;
    _opaque[left++] = item;
  }
  _opaque.resize(left);
  Gpu::SetJoined();
}

// Needs a material, so the shadow items of renderers go through DrawShadows instead. What First
// and Count mean depends on the branch: joined indices, instances or stream indices.
void DrawList::Draw(const Item& item) {
  bool skinned = item.Shape && !item.Shape->Bones().empty();
  const Shader* shader = item.Material->Shader.Get();
  uint32_t variant = skinned ? Gpu::Skinned : Gpu::Plain;
  if (!shader || !Gpu::Use(*shader, 0, variant, item.Material, item.Block, item.SlotBlock, item.Mirrored)) return;
  if (item.Joined) Gpu::DrawJoined(item.First, item.Count);
  else if (item.Shape) Gpu::DrawMesh(*item.Shape, item.Part, item.Parts, item.First, item.Count);
  else Gpu::DrawStream(item.First, item.Count);
}

void DrawList::DrawOpaque() {
  for (const Item& item : _opaque) Draw(item);
}

void DrawList::DrawTransparent() {
  for (const Item& item : _transparent) Draw(item);
}

bool DrawList::ReadsDepth() const {
  static const PropertyId Thins = "_WallFade";
  return std::ranges::any_of(_transparent, [](const Item& item) { return item.Material->Values.Find(Thins); });
}

// One shader serves for all items, whatever their materials; only the variant for bones changes.
void DrawList::DrawShadows(const Shader& shader) {
  for (const Item& item : _opaque) {
    uint32_t variant = item.Shape->Bones().empty() ? Gpu::Plain : Gpu::Skinned;
    if (!Gpu::Use(shader, 0, variant, nullptr)) continue;
    if (item.Joined) Gpu::DrawJoined(item.First, item.Count);
    else Gpu::DrawMesh(*item.Shape, item.Part, item.Parts, item.First, item.Count);
  }
}

// --- bones -----------------------------------------------------------------------------------------------------------
namespace {
std::vector<float> bones;
int64_t boneFrame = 0;
}  // namespace

void BonePool::Begin() {
  bones.clear();
  // Places handed out under an earlier number are void.
  ++boneFrame;
}
int64_t BonePool::Frame() { return boneFrame; }

// place becomes the number of the first new bone: after 20 bones it is 20, and the pointer leads
// to float 240. The pointer holds only until the next Add, which may move the array.
float* BonePool::Add(size_t count, float& place) {
  place = float(bones.size() / 12);
  bones.resize(bones.size() + count * 12);
  return bones.data() + bones.size() - count * 12;
}

void BonePool::Finish() {
  if (!bones.empty()) Gpu::SetBones(bones);
}

}  // namespace engine
