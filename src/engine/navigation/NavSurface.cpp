/*
 * Turns the colliders below a surface into ground that agents can query. SourceOf gathers
 * triangles, blocks and areas into a NavSource, Bake makes mesh data of it, Install makes that the
 * surface's mesh, and Walk joins it with the links as they stand. Walk is where the rest meets: it
 * bakes when there is no usable mesh and rebuilds only when mesh or links have changed. Enabled
 * surfaces and links enter themselves in two lists shared by the whole program. Bakes in the
 * background compete through _requests, so that a late result can't replace a newer one.
 */
#include "engine/navigation/NavSurface.h"

#include <algorithm>

#include "engine/data/Files.h"
#include "engine/device/Worker.h"
#include "engine/navigation/WalkMesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Scene.h"

namespace engine {

using namespace detail;

static std::vector<NavSurface*> surfaces;
static std::vector<NavLink*> links;

// --- the surface -----------------------------------------------------------------------------------------------------
NavSurface::NavSurface() : Layers{LayerMask::Default & ~engine::Layers::Mask({"Player", "Actors"})} {}

void NavSurface::Describe(Type<NavSurface>& type) {
  type.Field("AgentType", &NavSurface::AgentType);
  type.Field("Radius", &NavSurface::Radius);
  type.Field("Height", &NavSurface::Height);
  type.Field("Climb", &NavSurface::Climb);
  type.Field("Slope", &NavSurface::Slope);
  type.Field("Layers", &NavSurface::Layers);
  type.Field("Baked", &NavSurface::_baked);
  type.Operation("SetBaked", &NavSurface::SetBaked);
  type.Operation("Bake", &NavSurface::Bake);
  type.Operation("BakeNow", &NavSurface::BakeNow);
  type.Operation("Store", &NavSurface::Store);
}

const std::vector<NavSurface*>& NavSurface::All() { return surfaces; }

// The list keeps the order of enabling, so the surface enabled first serves its agent type. When
// that one is disabled, the next of the same type takes over.
NavSurface* NavSurface::Of(int agentType) {
  for (NavSurface* surface : surfaces)
    if (surface->AgentType == agentType) return surface;
  return nullptr;
}

void NavSurface::OnEnable() {
  // Must come before the surface enters the list, or it would find itself and warn every time.
  if (Of(AgentType))
    Log::Warning(format("There is a NavSurface for agent type {} already: agents go by that one", AgentType), this);
  surfaces.push_back(this);
}
void NavSurface::OnDisable() { std::erase(surfaces, this); }

// Drops the mesh baked here, and takes a new ticket so that a bake still running in the background
// can't install its result over this choice. With null, _removed keeps Walk from baking a
// replacement.
void NavSurface::SetBaked(NavMesh* mesh) {
  _baked = mesh;
  _own = nullptr;
  _removed = !mesh;
  _requests.Next();
}

// A third of the agents' radius: 0.3 m gives cells of 0.1 m. Radii below 0.1 m count as 0.1, so
// that a radius of zero can't lead to cells without size.
static float CellSizeOf(const NavSurface& surface) { return std::max(surface.Radius, 0.1f) / 3; }

// A collider that has strayed far is named while the content is read, long before anything is baked.
void NavSurface::OnValidate() {
  if (_baked) return;
  std::optional<Bounds> reach;
  for (const Collider* collider : Self()->GetAllInChildren<Collider>(true)) {
    if (collider->Trigger || !Layers.Has(collider->Self()->Layer)) continue;
    // Only the position counts here, not the collider's size: the box around it has no extent.
    const Bounds at{collider->Self()->Position(), {}};
    reach = reach ? reach->Around(at) : at;
    try {
      // Tested after each collider, while the box grows, so the warning names the one that made it
      // too large.
      CheckExtent(reach->Min(), reach->Max(), CellSizeOf(*this));
    } catch (const std::runtime_error& problem) {
      return Log::Warning(format("{} stands too far off. {}", collider->Self()->Path(), problem.what()), this);
    }
  }
}

// Also in a scene that is only built, to be checked: there nothing is active yet.
static bool IsOn(const Component* part) {
  // The climb ends at null only when the object and all its parents are active themselves;
  // otherwise it stops at the first inactive one.
  const Object* object = part->Self();
  while (object && object->ActiveSelf()) object = object->Parent();
  return !object && part->Enabled();
}

static std::vector<Collider*> CollidersOf(const NavSurface& surface) {
  std::vector<Collider*> colliders = surface.Self()->GetAllInChildren<Collider>(true);
  // Things that a NavPart lists are added unless they lie below the surface, where the first
  // search has found them already: their triangles would count twice.
  for (const NavPart* part : Scenes::FindAll<NavPart>(true))
    for (const Ref<Object>& thing : part->Objects)
      if (IsOn(part) && thing && !thing->IsBelow(surface.Self()))
        std::ranges::copy(thing->GetAllInChildren<Collider>(true), std::back_inserter(colliders));
  std::erase_if(colliders, [](const Collider* collider) { return !IsOn(collider); });
  return colliders;
}

// Both the bake and the stale check take their input from here, so whatever changes this result
// also makes a stored mesh stale.
static NavSource SourceOf(const NavSurface& surface) {
  NavSource source{surface.Radius, surface.Height, surface.Climb, surface.Slope, CellSizeOf(surface), {}, {}, {}};
  for (Collider* collider : CollidersOf(surface)) {
    Rigidbody* body = collider->Body();
    if (collider->Trigger || !surface.Layers.Has(collider->Self()->Layer) || (body && body->Kinematic)) continue;
    collider->AddTriangles(source.Vertices, source.Indices);
    auto* box = dynamic_cast<BoxCollider*>(collider);
    // Only boxes within about 2.5 degrees of upright, or of upside down, get a volume, as a volume
    // is always an upright prism.
    if (!box || std::fabs(box->Self()->Up().y) < 0.999f) continue;
    // Nobody walks inside a solid block, even where it is large enough to hold a room.
    NavSource::Volume& inside = source.Volumes.emplace_back();
    Vec3 half = box->Size / 2;
    for (Vec3 corner :
         {Vec3{-half.x, 0, -half.z}, Vec3{half.x, 0, -half.z}, Vec3{half.x, 0, half.z}, Vec3{-half.x, 0, half.z}})
      inside.Outline.push_back(box->Self()->ToWorld(box->Center + corner));
    Bounds bounds = box->Bounds();
    // Shifted down by 0.1 m so that the top face stays outside: a block from 0 to 3 m closes off
    // -0.1 to 2.9, and its roof at 3 can still be walked on.
    inside.Low = bounds.Min().y - 0.1f;
    inside.High = bounds.Max().y - 0.1f;
    inside.Area = -1;
  }
  for (NavArea* area : surface.Self()->GetAllInChildren<NavArea>(true)) {
    if (!IsOn(area)) continue;
    NavSource::Volume& volume = source.Volumes.emplace_back();
    const Object* object = area->Self();
    Vec3 half = area->Size / 2, middle = object->ToWorld(area->Center);
    // Only the heading is taken from the object, so the outline stays level on a tilted one.
    Quat turn = Quat::Look(object->Forward().Flat());
    for (Vec3 corner :
         {Vec3{-half.x, 0, -half.z}, Vec3{half.x, 0, -half.z}, Vec3{half.x, 0, half.z}, Vec3{-half.x, 0, half.z}})
      volume.Outline.push_back(middle + turn * (corner * object->WorldScale()));
    // The absolute value keeps Low below High when the object is mirrored. A height of 2 with a
    // scale of -1.5 reaches 1.5 m up and down from the middle.
    float high = half.y * std::fabs(object->WorldScale().y);
    volume.Low = middle.y - high;
    volume.High = middle.y + high;
    volume.Area = Clamp(area->Area, -1, Navigation::AreaCount - 1);
  }
  return source;
}

// The result isn't needed here: the call gets baking and building done at the start instead of at
// the first question.
void NavSurface::OnStart() { Walk(); }

bool NavSurface::IsStale() const {
  if (!_baked) return false;
  const NavSource source = SourceOf(*this);
  // Without any triangles there is nothing to bake from, so the stored mesh counts as current.
  return !source.Indices.empty() && source.Fingerprint() != _baked->Baked.Source;
}

void NavSurface::Install(NavMesh::Data data) {
  if (data.Areas.empty()) Log::Warning("There is no ground to walk on among the colliders below this NavSurface", this);
  // Mesh() prefers _baked, so it has to go for the new mesh to be seen. _walk may stay: Walk
  // notices the other mesh by its id.
  _baked = nullptr;
  _own = std::make_shared<NavMesh>();
  _own->Baked = std::move(data);
  _removed = false;
}

// A bake that fails leaves no ground, so that it isn't tried again in every frame.
static NavMesh::Data BakeOrSay(const NavSource& source) {
  try {
    return Bake(source);
  } catch (const std::runtime_error& problem) {
    Log::Error(problem.what());
    // Empty data still becomes a mesh in Install, so Mesh() isn't null afterwards and Walk answers
    // null without another bake.
    return {};
  }
}

void NavSurface::BakeNow() {
  _requests.Next();
  Install(BakeOrSay(SourceOf(*this)));
}

std::shared_ptr<AsyncOperation> NavSurface::Bake() {
  auto data = std::make_shared<NavMesh::Data>();
  // The source is gathered right now, on the calling thread; the worker touches only this copy and
  // never the scene.
  auto work = [data, source = SourceOf(*this)] { *data = BakeOrSay(source); };
  // Checked when the work is done: the result is dropped if the surface is gone by then or another
  // mesh was asked for meanwhile.
  auto then = [data, surface = Ref<NavSurface>(this), ticket = _requests.Next()] {
    if (surface && ticket) surface->Install(std::move(*data));
  };
  return Worker::Start(std::move(work), std::move(then));
}

void NavSurface::Store(std::string_view key) {
  BakeNow();
  auto file = Assets::Root() / "data/navigation" / (std::string(key) + ".nav");
  std::filesystem::create_directories(file.parent_path());
  // _own is set at this point, since Install creates it even for empty data.
  ReplaceFile(file, _own->Write());
  Log::Info(format("Wrote {}. Name it in the surface: \"Baked\": \"{}\"", file.string(), key), this);
}

const WalkMesh* NavSurface::Walk() {
  // The stale check collects all triangles again, so the cheap tests stand first and it is skipped
  // once a _walk exists.
  if (!_walk && !_requests.Begun() && IsStale()) {
    Log::Info("The colliders have changed since their mesh was stored: it is baked anew, which slows the loading",
              this);
    BakeNow();
  }
  if (!Mesh() && !_removed) BakeNow();
  const NavMesh* mesh = Mesh();
  if (!mesh || mesh->Empty()) return nullptr;

  static std::vector<NavBridge> now;
  // Filled anew in each call with the links' places in the world, so moving, enabling or changing
  // a link shows in the comparison below without any notice from it.
  now.clear();
  for (const NavLink* link : links)
    if (link->AgentType < 0 || link->AgentType == AgentType)
      now.push_back({link->Self()->ToWorld(link->Start), link->Self()->ToWorld(link->End), link->TwoWay,
                     Clamp(link->Area, 0, Navigation::AreaCount - 1)});
  if (_walk && _source == mesh->Id() && now == _bridges) return _walk.get();

  // The links' ends are put on the ground, which takes a mesh without links: the old one will do unless it is of other
  // ground.
  std::vector<NavBridge> placed;
  if (!now.empty()) {
    auto ground = _walk && _source == mesh->Id()
                      ? _walk
                      : std::make_shared<const WalkMesh>(mesh->Baked, std::span<const NavBridge>());
    for (NavBridge bridge : now) {
      // An end may lie up to 1 m to the sides and 2 m above or below the ground, of whatever area.
      // A link with either end further off is left out.
      Footing start = ground->Nearest(bridge.Start, {1, 2, 1}, ~0u), end = ground->Nearest(bridge.End, {1, 2, 1}, ~0u);
      if (!start || !end) continue;
      bridge.Start = start.At;
      bridge.End = end.At;
      placed.push_back(bridge);
    }
  }
  _walk = std::make_shared<const WalkMesh>(mesh->Baked, placed);
  _source = mesh->Id();
  // The links as they stood, not as placed: an end 0.5 m beside the edge is moved onto it in
  // `placed`, and comparing with that would find a difference, and rebuild, in every call.
  _bridges = now;
  ++_version;
  // The surface keeps ownership. A later call may replace the mesh, so callers should ask again
  // instead of keeping the pointer.
  return _walk.get();
}

// --- links and areas -------------------------------------------------------------------------------------------------
void NavLink::Describe(Type<NavLink>& type) {
  type.Field("Start", &NavLink::Start);
  type.Field("End", &NavLink::End);
  type.Field("TwoWay", &NavLink::TwoWay);
  type.Field("Area", &NavLink::Area);
  type.Field("AgentType", &NavLink::AgentType);
}

// Entering the list is enough, as Walk compares all links whenever it is called.
void NavLink::OnEnable() { links.push_back(this); }
void NavLink::OnDisable() { std::erase(links, this); }

void NavArea::Describe(Type<NavArea>& type) {
  type.Field("Center", &NavArea::Center);
  type.Field("Size", &NavArea::Size);
  type.Field("Area", &NavArea::Area);
}

}  // namespace engine
