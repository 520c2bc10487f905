/*
 * Turns trees of UI objects into batches of textured triangles for CanvasPainter. A frame needs
 * this order: LayOutAll finds changed objects and lays them out, BuildAll paints changed pictures,
 * DrawWorld and DrawScreen hand them over. A nested canvas is painted as part of its root, so
 * those passes skip canvases that LayOutAll didn't mark as roots. A change sets both _layoutDirty
 * and _pictureDirty; LayOut clears the first, Build the second. Pictures also hold places in the
 * shared letter texture, so a new generation of it makes them stale.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/resources/Material.h"
#include "engine/ui/Fonts.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace engine {

namespace {

std::vector<Canvas*>& Listed() {
  static std::vector<Canvas*> all;
  return all;
}

// Null for a disabled component as well as for one that is no UiPart, so callers treat both alike.
UiPart* PartOf(Component* component) {
  return component->Enabled() ? static_cast<UiPart*>(component->Info()->As(component, IdOf<UiPart>())) : nullptr;
}

// Multiplies two packed colours byte by byte, with 255 as one; adding 127 rounds to the nearest:
// 128 by 128 gives (16384 + 127) / 255 = 64.
uint32_t Multiply(uint32_t a, uint32_t b) {
  uint32_t product = 0;
  for (int shift = 0; shift < 32; shift += 8)
    product |= (((a >> shift & 255) * (b >> shift & 255) + 127) / 255) << shift;
  return product;
}

// No first rectangle means no limit yet. Rectangles that don't meet give a size of 0, not a
// negative one: 0..10 with 20..30 starts at 20 with width 0.
std::optional<Rect> Intersection(const std::optional<Rect>& a, const Rect& b) {
  if (!a) return b;
  float left = std::max(a->x, b.x), bottom = std::max(a->y, b.y);
  return Rect{left, bottom, std::max(std::min(a->Right(), b.Right()) - left, 0.f),
              std::max(std::min(a->Top(), b.Top()) - bottom, 0.f)};
}

}  // namespace

// --- place and scale -------------------------------------------------------------------------------------------------
float Canvas::ScaleFactor() const { return IsRoot() ? OwnScale() : Area()->RootCanvas()->OwnScale(); }

// The smaller ratio wins, so that the whole ReferenceSize fits: a 1440 x 1920 screen with 1080 x
// 1920 gives min(1.33, 1) = 1. Zero, negative, infinite or NaN results become 1, which keeps the
// division in FillScreen valid.
float Canvas::OwnScale() const {
  if (Mode == CanvasMode::World) return 1;
  float scale = PixelsPerUnit;
  if (Scaling == CanvasScaling::WithScreen)
    scale = std::min(float(Screen::Width()) / ReferenceSize.x, float(Screen::Height()) / ReferenceSize.y);
  return scale > 0 && std::isfinite(scale) ? scale : 1;
}

// Centres the object on the screen and returns the canvas's size in units: 2160 x 3840 pixels at
// scale 2 are 1080 x 1920 units. The parent's scale is divided out, so that the canvas ends up at
// its own scale whatever it hangs below; a parent scale of 0 is left out of the division.
Vec2 Canvas::FillScreen() {
  Vec2 pixels{float(Screen::Width()), float(Screen::Height())};
  float scale = ScaleFactor();
  Vec3 outer = Self()->Parent() ? Self()->Parent()->WorldScale() : Vec3::One;
  auto part = [scale](float by) { return by == 0 ? scale : scale / by; };
  Self()->SetPose({pixels.x / 2, pixels.y / 2, 0}, Quat::Identity);
  Self()->SetLocalScale({part(outer.x), part(outer.y), part(outer.z)});
  return pixels / scale;
}

// Cuts the ray through the pixel with the canvas's plane. A ray parallel to the plane has no such
// point and gives its origin; without a main camera the pixel itself comes back.
Vec3 Canvas::FromScreen(Vec2 pixel) const {
  Camera* camera = Mode == CanvasMode::World ? Camera::Main() : nullptr;
  if (!camera) return {pixel.x, pixel.y, 0};
  ViewRay ray = camera->ScreenToRay(pixel);
  Vec3 normal = Self()->Forward();
  float speed = Dot(ray.Direction, normal);
  return speed == 0 ? ray.Origin : ray.Origin + ray.Direction * (Dot(Self()->Position() - ray.Origin, normal) / speed);
}

Vec2 Canvas::ToScreen(Vec3 world) const {
  Camera* camera = Mode == CanvasMode::World ? Camera::Main() : nullptr;
  if (camera) world = camera->WorldToScreen(world);
  return {world.x, world.y};
}

// --- the frame -------------------------------------------------------------------------------------------------------
void Canvas::OnEnable() {
  Listed().push_back(this);
  // Capacity means that an earlier enabling has made room already, so switching a canvas off and
  // on doesn't walk the tree again.
  if (_nodes.capacity() || !IsRoot()) return;
  // Room for all that stands below, so that showing it later takes no memory: a frame of nine parts, or a few words.
  size_t objects = 0, graphics = 0, quads = 0;
  // The lambda gets itself as an argument because it can't name itself. It also goes into inactive
  // children, which Visit and Paint pass over.
  auto makeRoom = [&](auto& self, const Object* object) -> void {
    ++objects;
    if (auto* graphic = object->Get<Graphic>()) {
      // Counted in quads of 4 vertices and 6 indices: a text gets 32, thus 128 and 192. This is no
      // limit, as larger meshes just make the vectors grow.
      const size_t own = object->Get<Text>() ? 32 : 9;
      graphic->_mesh.Vertices.reserve(own * 4);
      graphic->_mesh.Indices.reserve(own * 6);
      ++graphics, quads += own;
    }
    for (const Object* child : object->Children()) self(self, child);
  };
  makeRoom(makeRoom, Self());
  _nodes.reserve(objects);
  _pieces.reserve(graphics);
  _traces.reserve(graphics);
  _vertices.reserve(quads * 4);
  _indices.reserve(quads * 6);
}

void Canvas::OnDisable() { std::erase(Listed(), this); }

// Sorts by layer, then SortOrder, then, on the screen, by the place of the topmost parent. The
// settings may change at any time, so each call checks the order, which is a single pass when
// nothing moved. Nested canvases are in the list too.
const std::vector<Canvas*>& Canvas::All() {
  auto key = [](const Canvas* canvas) {
    int layer = canvas->Mode == CanvasMode::World ? 0 : canvas->Mode == CanvasMode::Camera ? 1 : 2;
    return std::tuple(layer, canvas->SortOrder, layer ? canvas->Self()->RootParent()->SiblingIndex() : 0);
  };
  auto before = [&](const Canvas* a, const Canvas* b) { return key(a) < key(b); };
  std::vector<Canvas*>& all = Listed();
  // An insertion sort: the first element out of order is rotated to behind its equals, so ties
  // keep their order. With keys 1, 3, 2 the 2 is found and moved before the 3.
  for (auto next = all.begin(); (next = std::is_sorted_until(all.begin(), all.end(), before)) != all.end();)
    std::rotate(std::upper_bound(all.begin(), next, *next, before), next, next + 1);  // stable_sort would allocate
  return all;
}

void Canvas::LayOutAll() {
  const std::vector<Canvas*>& all = All();
  // Counts by index and reads the size anew, so that the loop stays valid should the list grow
  // while a canvas is laid out.
  for (size_t i = 0; i < all.size(); ++i) {
    Canvas& canvas = *all[i];
    canvas._wasRoot = canvas.IsRoot();
    if (canvas._wasRoot) canvas.LayOut();
  }
}

// The second Look takes in what the rebuild itself moved. Without it, those changes would be found
// in the next frame and cause another layout. _pictureDirty stays set for Build.
void Canvas::LayOut() {
  Look();
  if (!_layoutDirty) return;
  Layout::Rebuild(Self(), false);
  Look();
  _layoutDirty = false;
}

void Canvas::Look() {
  if (_seen.Differs(Mode, OwnScale(), Screen::Size()) && Mode != CanvasMode::World) Area()->Place();
  size_t index = 0;
  Visit(Self(), index);
  // Visit has counted the active objects. Fewer than last time means that some are gone from the
  // end: with ten nodes and an index of 8, the last two are cut off. Losses further up show as
  // differing nodes.
  if (index == _nodes.size()) return;
  _nodes.resize(index);
  _layoutDirty = _pictureDirty = true;
}

// Walks parents before children and compares each object with the node at the same index, so an
// object that came, went or moved among its siblings shows as a difference. Nodes are reached by
// index, never by a kept reference, because the recursion may make the vector grow.
void Canvas::Visit(Object* object, size_t& index) {
  if (index == _nodes.size()) _nodes.emplace_back();
  const bool known = _nodes[index].Id == object->Id();  // the search among its components costs more than all else here
  RectTransform* area = known ? _nodes[index].Place : RectTransform::Of(object);
  bool changed = false;
  Node now{object->Id(), 0, area, object->Local(), area->Rect(), area->DrawScale, area->DrawTint};
  for (Component* component : object->Components()) {
    UiPart* part = PartOf(component);
    // One bit a component, set for an enabled UiPart: part, other, part gives binary 101.
    // Switching a part on or off thus changes the node.
    now.Parts = now.Parts << 1 | (part != nullptr);
    // The |= asks every part even when a change is already known; a short-circuiting || would
    // leave the later ones' changes to be taken in the next frame.
    if (part) changed |= part->TakeChanges();
  }
  // A canvas in the world takes its picture along.
  if (object == Self() && Mode == CanvasMode::World) now.Local = {};
  if (_nodes[index] != now) {
    _nodes[index] = now;
    changed = true;
  }
  ++index;
  if (changed) _layoutDirty = _pictureDirty = true;
  for (Object* child : object->Children())
    if (child->ActiveSelf()) Visit(child, index);
}

// --- the picture -----------------------------------------------------------------------------------------------------
void Canvas::Build() {
  // A new generation means that the texture places in the vertices belong to an atlas that is
  // gone.
  if (_generation != Fonts::Generation() || _unsettled) _pictureDirty = true;
  if (!_pictureDirty) return;
  _unsettled = false;
  _scale = ScaleFactor();
  // When the letters' texture was begun anew on the way, those put before must be put again.
  for (int tries = 0; tries < 3; ++tries) {
    // Taken before painting: if all three tries are overtaken, it stays behind the current
    // generation and the next Build paints again.
    _generation = Fonts::Generation();
    _vertices.clear();
    _indices.clear();
    _pieces.clear();
    _traces.clear();
    Brush brush;
    // Paint multiplies by the canvas's own Local, so the start is its parent's world pose;
    // together they give the pose in pixels that FillScreen set. In the world, Paint resets the
    // pose instead, and Draw applies the matrix.
    if (Mode != CanvasMode::World) brush.Place = Self()->Parent() ? Self()->Parent()->World() : Pose();
    Paint(Self(), brush);
    if (_generation == Fonts::Generation()) break;
  }
  _pictureDirty = false;
}

// The brush is a copy, so what an object changes reaches its children but not its siblings.
void Canvas::Paint(Object* object, const Brush& above) {
  RectTransform& area = *RectTransform::Of(object);
  Brush brush = above;
  brush.Place = above.Place * object->Local();
  if (object == Self() && Mode == CanvasMode::World) brush.Place = {};
  auto onCanvas = [&](Vec2 point) {
    Vec3 placed = brush.Place.Point({point.x, point.y, 0});
    return Vec2{placed.x, placed.y} * brush.Scale + brush.Shift;
  };
  Rect rect = area.Rect();
  if (area.DrawScale != 1) {  // about the middle
    Vec2 middle = onCanvas(rect.Center());
    // Keeps the middle in place while all else moves away from or towards it. With scale 1, shift
    // 0, middle 100 and DrawScale 2, the shift becomes -100: 100 stays at 100, and 110 goes to
    // 120.
    brush.Shift = middle + (brush.Shift - middle) * area.DrawScale;
    brush.Scale *= area.DrawScale;
  }
  const Color &tint = area.DrawTint, &outer = above.Tint;
  brush.Tint = {tint.r * outer.r, tint.g * outer.g, tint.b * outer.b, tint.a * outer.a};

  bool masks = false;
  // Returning here leaves out the children too, so a disabled nested canvas hides all below it.
  if (const auto* canvas = object->Get<Canvas>(); canvas && !canvas->Enabled()) return;
  // Groups and masks are gathered before anything is drawn, so a group also fades graphics that
  // stand before it among the components.
  for (Component* component : object->Components()) {
    UiPart* part = PartOf(component);
    if (!part) continue;
    if (part->Kind() == UiPart::Part::Group) {
      auto* group = static_cast<CanvasGroup*>(part);
      // Groups of 0.5 within 0.5 give 0.25; with IgnoreParents the inner one gives 0.5.
      brush.Alpha = (group->IgnoreParents ? 1 : brush.Alpha) * Clamp01(group->Alpha);
    }
    masks |= part->Kind() == UiPart::Part::Mask;
  }
  // At alpha 0 only the object's own graphics are left out. The children are still walked, as a
  // group with IgnoreParents below may be visible.
  if (brush.Alpha > 0)
    for (Component* component : object->Components())
      if (UiPart* part = PartOf(component); part && part->Kind() == UiPart::Part::Graphic)
        Put(*static_cast<Graphic*>(part), brush);

  // Set after the object's own graphics, so the mask cuts its children alone.
  if (masks) brush.Clip = Intersection(brush.Clip, detail::BoundsOf(rect, onCanvas));
  for (Object* child : object->Children())
    if (child->ActiveSelf()) Paint(child, brush);
}

void Canvas::Put(Graphic& graphic, const Brush& brush) {
  const Pose& place = brush.Place;
  // These are the steps on the canvas for one unit to the right and one up; a vertex lands at
  // origin + right * x + up * y.
  Vec3 right = place.Rotation * Vec3{place.Scale.x * brush.Scale, 0, 0},
       up = place.Rotation * Vec3{0, place.Scale.y * brush.Scale, 0};
  Vec2 origin = Vec2{place.Position.x, place.Position.y} * brush.Scale + brush.Shift;
  bool flat = right.y == 0 && up.x == 0 && right.x == up.y && up.y > 0;
  // What doesn't stand upright needs finer letters to look smooth.
  float fineness = Mode == CanvasMode::World ? PixelsPerUnit : flat ? 1.f : 2.f;
  // An upright text on a screen canvas of scale 2 asks for (2, 2), a turned one for (4, 4). A true
  // result makes the next Build paint again and keeps the origin from being rounded below.
  bool stretched = graphic.Prepare(up.Length() * fineness, _scale * fineness);
  _unsettled |= stretched;
  if (graphic._dirty) {
    // Cleared before FillMesh, so that one that throws is logged once and not in every picture
    // until something marks it again.
    graphic._dirty = graphic._news = false;
    graphic._mesh.Clear();
    try {
      graphic.FillMesh(graphic._mesh);
    } catch (...) {
      Log::Caught(&graphic);
    }
  }
  const CanvasMesh& mesh = graphic._mesh;
  if (mesh.Indices.empty() || graphic.Color.a <= 0) return;  // a clear one over the whole screen would cost every pixel
  if (flat && !stretched && graphic.SnapsToPixels() && Mode != CanvasMode::World)
    origin = {std::round(origin.x), std::round(origin.y)};

  // Plain colour comes from the letters' texture, so that panels and texts are drawn in one go.
  engine::Texture* texture = graphic.MainTexture();
  bool plain = !texture && !graphic.Material;
  // Null until the first letter is drawn; that letter raises the generation, and the picture is
  // painted again.
  if (plain) texture = Fonts::Atlas();
  Vec2 white = Fonts::White();
  auto byte = [](float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); };
  const Color& tint = brush.Tint;
  // Red is the lowest byte, alpha the highest. Tint and fading go into the vertices, so
  // differently faded elements can still share a piece.
  uint32_t color = byte(tint.r) | byte(tint.g) << 8 | byte(tint.b) << 16 | byte(tint.a * brush.Alpha) << 24;

  uint32_t firstVertex = uint32_t(_vertices.size()), count = uint32_t(mesh.Vertices.size());
  Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (const CanvasVertex& vertex : mesh.Vertices) {
    Vec2 at{origin.x + right.x * vertex.Position.x + up.x * vertex.Position.y,
            origin.y + right.y * vertex.Position.x + up.y * vertex.Position.y};
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    _vertices.push_back({at, plain ? white : vertex.Uv, color == ~0u ? vertex.Color : Multiply(vertex.Color, color)});
  }
  std::optional<Rect> clip = brush.Clip;
  if (clip) {
    // Wholly outside the clip: its vertices are taken back before any piece or trace counts them.
    if (high.x <= clip->x || high.y <= clip->y || low.x >= clip->Right() || low.y >= clip->Top()) {
      _vertices.resize(firstVertex);
      return;
    }
    // Wholly inside, the clip changes nothing; dropping it lets the element join unclipped
    // neighbours in one piece.
    if (low.x >= clip->x && low.y >= clip->y && high.x <= clip->Right() && high.y <= clip->Top()) clip = std::nullopt;
  }

  // A panel after letters may be a table's next row: apart from them, all panels are one draw, and all letters.
  Piece* piece = _pieces.empty() ? nullptr : &_pieces.back();
  // Indices have 16 bits, hence at most 65536 vertices a piece. _traces.back() exists here, as
  // each piece is followed by a trace. Panel, letters, panel makes two pieces: the letters join
  // the first panel, the second panel starts anew.
  if (!piece || piece->Texture.Get() != texture || piece->Material != graphic.Material || piece->Clip != clip ||
      piece->Vertices + count > 65536 || (plain && !_traces.back().Plain)) {
    _pieces.push_back({texture, graphic.Material, clip, firstVertex, uint32_t(_indices.size()), 0, 0});
    piece = &_pieces.back();
  }
  // Indices count from the piece's first vertex: after 8 vertices, a mesh's index 3 becomes 11. So
  // this must come before the count is raised.
  for (uint16_t index : mesh.Indices) _indices.push_back(uint16_t(index + piece->Vertices));
  piece->Vertices += count;
  piece->Indices += uint32_t(mesh.Indices.size());
  _traces.push_back({&graphic, clip, firstVertex, count, plain});
}

void Canvas::Draw() {
  Mat4 place = Mode == CanvasMode::World ? Mat4::Of(Self()->World()) : Mat4();
  for (const Piece& piece : _pieces) {
    // An id without an object tells an ended texture from none at all, which has no id and is
    // still drawn.
    if (piece.Texture.Id() && !piece.Texture) {  // it ended after the picture was built
      _pictureDirty = true;
      continue;
    }
    std::span vertices(&_vertices[piece.FirstVertex], piece.Vertices);
    std::span indices(&_indices[piece.FirstIndex], piece.Indices);
    if (Mode == CanvasMode::World)
      CanvasPainter::DrawInWorld(place, piece.Texture.Get(), vertices, indices, BehindWalls);
    else
      CanvasPainter::Draw(piece.Texture.Get(), vertices, indices, piece.Clip ? &*piece.Clip : nullptr,
                          piece.Material.Get());
  }
}

void Canvas::BuildAll() {
  for (Canvas* canvas : All())
    if (canvas->_wasRoot) canvas->Build();
  for (Canvas* canvas : All())  // a later one may have begun the letters' texture anew
    if (canvas->_wasRoot && canvas->_generation != Fonts::Generation()) canvas->Build();
}

void Canvas::DrawWorld() {
  for (Canvas* canvas : All())
    if (canvas->Mode == CanvasMode::World && canvas->_wasRoot) canvas->Draw();
}

void Canvas::DrawScreen() {
  CanvasPainter::Begin(Screen::Size());
  for (Canvas* canvas : All())
    if (canvas->Mode != CanvasMode::World && canvas->_wasRoot) canvas->Draw();
  CanvasPainter::End();
}

// Lays out and builds by itself, so it needs no frame before it. The vertices are copies and
// outlast the next Build.
std::vector<Canvas::Drawn> Canvas::Drawing() {
  LayOut();
  Build();
  std::vector<Drawn> all;
  for (const Trace& trace : _traces) {
    auto first = _vertices.begin() + trace.FirstVertex;
    all.push_back({trace.Source,
                   trace.Plain || !trace.Source ? nullptr : trace.Source->MainTexture(),
                   trace.Clip,
                   {first, first + trace.Vertices}});
  }
  return all;
}

// Without vertices the start values remain: an infinite position and a size of minus infinity.
Rect Canvas::Drawn::Bounds() const {
  Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (const CanvasVertex& vertex : Vertices) {
    low = {std::min(low.x, vertex.Position.x), std::min(low.y, vertex.Position.y)};
    high = {std::max(high.x, vertex.Position.x), std::max(high.y, vertex.Position.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Names the settings alone; nodes, pieces and vertices are worked out from them again.
void Canvas::Describe(Type<Canvas>& type) {
  type.Base<UiPart>();
  type.Field("Mode", &Canvas::Mode);
  type.Field("Scaling", &Canvas::Scaling);
  type.Field("ReferenceSize", &Canvas::ReferenceSize);
  type.Field("PixelsPerUnit", &Canvas::PixelsPerUnit);
  type.Field("SortOrder", &Canvas::SortOrder);
  type.Field("BehindWalls", &Canvas::BehindWalls);
}

void CanvasGroup::Describe(Type<CanvasGroup>& type) {
  type.Base<UiPart>();
  type.Field("Alpha", &CanvasGroup::Alpha);
  type.Field("Interactable", &CanvasGroup::Interactable);
  type.Field("BlocksTouches", &CanvasGroup::BlocksTouches);
  type.Field("IgnoreParents", &CanvasGroup::IgnoreParents);
  type.Operation("SetAlpha", &CanvasGroup::SetAlpha);
  type.Operation("SetInteractable", &CanvasGroup::SetInteractable);
  type.Operation("SetBlocksTouches", &CanvasGroup::SetBlocksTouches);
}

}  // namespace engine
