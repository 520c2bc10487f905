/*
 * Answers ray, sphere and overlap queries against the tree of placed colliders. Casts run through
 * Look, which sends a Search along the line and has it sort what it meets into the caller's
 * buffer. Overlaps run through Overlapping, which gathers candidates by their boxes and then tests
 * the exact forms. Both call SyncOnce before they search, so that the tree is up to date. The list
 * from Overlapping is shared, so its callers copy from it or test it before another query can run.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/physics/Simulation.h"

namespace engine {

using namespace detail;

// Read anew when a body is tuned: a change reaches awake bodies at their next refresh, and
// sleepers once they wake.
Vec3 Physics::Gravity{0, -9.81f, 0};

namespace {

struct Filter {
  LayerMask Layers;
  engine::Triggers Triggers;

  bool Takes(const PlacedCollider& placed) const {
    return Layers.Has(placed.Object->Layer) && !(placed.Collider->Trigger && Triggers == Triggers::Ignore);
  }
};

// Meets what a ray (radius 0) or a ball passes, and keeps the nearest hits.
struct Search : ColliderTree::Visitor {
  detail::Line Line;
  float Radius;
  engine::Filter Filter;
  std::span<RayHit> Hits;
  // The caller's limit, kept apart because the distance given to Meet shrinks once the buffer is
  // full.
  float Longest;
  int Count = 0;
  bool WithStart = false;  // what a ball overlaps at the start counts

  void Meet(PlacedCollider& placed, float& distance) override {
    if (!Filter.Takes(placed)) return;
    // With a full buffer, distance is that of the last kept hit. The margin lets an equally near,
    // older collider through Cast to be compared by Id; the exact tests below drop what is really
    // farther.
    float way = distance * 1.000001f;  // what is exactly as near counts too: see below
    Vec3 point, normal;
    if (Radius <= 0) {
      if (!Cast(placed.World, Line, way, normal)) return;
      point = Line.Origin + Line.Direction * way;
    } else if (WithStart && Touches(placed.World, Line.Origin, Radius)) {
      way = 0;
      point = Line.Origin;
      normal = -Line.Direction;
    } else if (!Cast(placed.World, Line, Radius, way, point, normal)) {
      return;
    }
    // Of two at the same distance the older one comes first, in whatever order the tree holds them.
    auto before = [&, id = placed.Collider->Id()](const RayHit& other) {
      return way < other.Distance || (way == other.Distance && id < other.Collider.Id());
    };
    bool full = Count == int(Hits.size());
    if (way > Longest || (full && !before(Hits.back()))) return;
    // With slots at 2, 5 and 9 and a new hit at 4, the 9 is given up, 5 moves to the last slot and
    // 4 takes the middle one.
    int at = full ? Count - 1 : Count++;
    for (; at > 0 && before(Hits[size_t(at - 1)]); --at) Hits[size_t(at)] = Hits[size_t(at - 1)];
    Hits[size_t(at)] = {point, normal, way, placed.Collider};
    // Shortens the search only when no slot is free; until then a farther hit still has a place.
    if (Count == int(Hits.size())) distance = Hits.back().Distance;
  }
};

int Look(Vec3 origin, float radius, Vec3 direction, std::span<RayHit> hits, float distance, Filter filter,
         bool withStart) {
  float length = direction.Length();
  // Written with ! so that NaN is turned away too. A zero direction can't be normalized, and Meet
  // reads Hits.back(), which needs at least one slot.
  if (!(length > 0) || !(distance > 0) || hits.empty()) return 0;
  ColliderTree::SyncOnce();
  Search search;
  // With a unit direction the distances are world lengths: a direction of (0, 0, 5) and a limit of
  // 10 search 10 metres, not 50.
  search.Line = {origin, direction / length};
  search.Radius = radius;
  search.Filter = filter;
  search.Hits = hits;
  search.Longest = distance;
  search.WithStart = withStart;
  // A negative radius counts as 0 here, just as Meet treats it as a ray.
  ColliderTree::Along(search.Line, std::max(radius, 0.f), distance, search);
  return search.Count;
}

// The colliders that touch the form, the oldest first.
const std::vector<PlacedCollider*>& Overlapping(const Form& form, Filter filter) {
  // Kept between calls to reuse its memory; the returned reference holds its contents only until
  // the next overlap query.
  static std::vector<PlacedCollider*> found;
  found.clear();
  ColliderTree::SyncOnce();
  ColliderTree::Around(form.Box(), found);
  // A box is roomier than its form: the corners around a ball of radius 1 lie 1.73 from its
  // centre. Touch decides, after the cheaper filter.
  std::erase_if(found,
                [&](const PlacedCollider* placed) { return !filter.Takes(*placed) || !Touch(form, placed->World); });
  std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->Collider->Id() < b->Collider->Id(); });
  return found;
}

std::vector<Collider*> Listed(const std::vector<PlacedCollider*>& found) {
  std::vector<Collider*> colliders;
  for (PlacedCollider* placed : found) colliders.push_back(placed->Collider);
  return colliders;
}

int Written(const std::vector<PlacedCollider*>& found, std::span<Collider*> to) {
  // When more are found than fit, the oldest are kept, and the returned count can't exceed the
  // buffer.
  size_t count = std::min(found.size(), to.size());
  for (size_t i = 0; i < count; ++i) to[i] = found[i]->Collider;
  return int(count);
}

Form Ball(Vec3 center, float radius) { return {.Position = center, .Rotation = {}, .Half = {}, .Radius = radius}; }
Form Box(Vec3 center, Vec3 half, Quat rotation) { return {.Position = center, .Rotation = rotation, .Half = half}; }

}  // namespace

bool Physics::Raycast(Vec3 origin, Vec3 direction, RayHit& hit, float distance, LayerMask layers, Triggers triggers) {
  // The single hit serves as a buffer of one, so only the nearest survives. It stays untouched
  // when nothing is met.
  return Look(origin, 0, direction, {&hit, 1}, distance, {layers, triggers}, false) > 0;
}

bool Physics::Raycast(Vec3 origin, Vec3 direction, float distance, LayerMask layers, Triggers triggers) {
  RayHit hit;
  return Raycast(origin, direction, hit, distance, layers, triggers);
}

int Physics::RaycastAll(Vec3 origin, Vec3 direction, std::span<RayHit> hits, float distance, LayerMask layers,
                        Triggers triggers) {
  return Look(origin, 0, direction, hits, distance, {layers, triggers}, false);
}

bool Physics::SphereCast(Vec3 origin, float radius, Vec3 direction, RayHit& hit, float distance, LayerMask layers,
                         Triggers triggers) {
  return Look(origin, radius, direction, {&hit, 1}, distance, {layers, triggers}, false) > 0;
}

int Physics::SphereCastAll(Vec3 origin, float radius, Vec3 direction, std::span<RayHit> hits, float distance,
                           LayerMask layers, Triggers triggers) {
  return Look(origin, radius, direction, hits, distance, {layers, triggers}, true);
}

std::vector<Collider*> Physics::OverlapSphere(Vec3 center, float radius, LayerMask layers, Triggers triggers) {
  return Listed(Overlapping(Ball(center, radius), {layers, triggers}));
}

int Physics::OverlapSphere(Vec3 center, float radius, std::span<Collider*> found, LayerMask layers, Triggers triggers) {
  return Written(Overlapping(Ball(center, radius), {layers, triggers}), found);
}

std::vector<Collider*> Physics::OverlapBox(Vec3 center, Vec3 halfSize, Quat rotation, LayerMask layers,
                                           Triggers triggers) {
  return Listed(Overlapping(Box(center, halfSize, rotation), {layers, triggers}));
}

bool Physics::CheckSphere(Vec3 center, float radius, LayerMask layers, Triggers triggers) {
  return !Overlapping(Ball(center, radius), {layers, triggers}).empty();
}

void Physics::SyncTransforms() { ColliderTree::Sync(); }

void Physics::IgnoreCollision(const Collider* a, const Collider* b, bool ignore) {
  // The pair is stored under both colliders' ids, so neither may be null, and a collider paired
  // with itself means nothing.
  if (a && b && a != b) Simulation::Ignore(a, b, ignore);
}

}  // namespace engine
