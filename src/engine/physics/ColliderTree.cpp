#include "engine/physics/ColliderTree.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <algorithm>

#include "engine/physics/Simulation.h"
#include "engine/scene/Frame.h"

namespace engine {

using namespace detail;

namespace {

// What is looked at again and again each frame, kept together.
struct Watched {
  const engine::Object* Object;
  uint32_t Version;  // of the pose that the tree has
  bool Moved() const { return Object->PoseVersion() != Version; }
};

struct State {
  btDbvt Tree;
  std::vector<PlacedCollider*> All, Triggers;
  std::vector<Watched> Watch;                 // for each of All
  std::vector<const btDbvtNode*> Stack{256};  // deep enough from the start
  size_t Added = 0;                           // leaves since the tree was last built as a whole
  bool Outdated = true;
  int64_t Frame = 0;  // when Sync ran last
  Step Moment = Step::FrameEnd;
} state;

btDbvtVolume VolumeOf(const Bounds& box) {
  return btDbvtVolume::FromCE(ToBullet<btVector3>(box.Center), ToBullet<btVector3>(box.Extents));
}

uint32_t AncestryOf(const Object* object) {
  uint32_t hash = 1;
  for (; object; object = object->Parent()) hash = hash * 31 + object->Id();
  return hash;
}

Rigidbody* OwnerOf(const Object* object) {
  for (; object; object = object->Parent())
    if (auto* body = object->Get<Rigidbody>(); body && body->Enabled()) return body;
  return nullptr;
}

// A box in the tree is this much larger, and reaches ahead of what moves: so the tree stays as it is for a while.
constexpr float Margin = 0.1f, Ahead = 6;  // metres, and times the last way
constexpr float Jump = 0.5f;               // metres: who moves further at once was put there, and doesn't go on

}  // namespace

void ColliderTree::Add(Collider* collider) {
  auto* placed = new Placed;
  placed->Collider = collider;
  placed->Object = collider->Self();
  placed->Place = int(state.All.size());
  collider->_placed = placed;
  collider->Reshape();
  state.All.push_back(placed);
  state.Watch.push_back({placed->Object, placed->Object->PoseVersion() - 1});
  state.Outdated = true;
}

void ColliderTree::Remove(Collider* collider) {
  Placed* placed = collider->_placed;
  if (!placed) return;
  collider->_placed = nullptr;
  if (placed->Leaf) state.Tree.remove(placed->Leaf);
  auto at = size_t(placed->Place);
  state.All[at] = state.All.back();
  state.All[at]->Place = int(at);
  state.All.pop_back();
  state.Watch[at] = state.Watch.back();
  state.Watch.pop_back();
  std::erase(state.Triggers, placed);
  Simulation::Remove(*placed);
  delete placed;
  if (state.All.empty()) {  // the next scene starts from the same state as the first
    state.Tree.clear();
    state.Added = 0;
  }
}

void ColliderTree::FindOwners(const Object* below) {
  for (Component* component : below->Components())
    if (auto* collider = dynamic_cast<Collider*>(component); collider && collider->_placed) {
      collider->_placed->Owner = nullptr;
      collider->_placed->FindOwner = true;
    }
  for (const Object* child : below->Children()) FindOwners(child);
  state.Outdated = true;
}

void ColliderTree::Place(Placed& placed) {
  if (Clock::Frame() - placed.Moved > 1) Simulation::SetsOff(placed);
  placed.World = placed.Collider->World();
  state.Watch[size_t(placed.Place)].Version = placed.Object->PoseVersion();
  placed.Moved = Clock::Frame();
  placed.MovedAt = Clock::Game();
  ++placed.Placings;
  if (placed.World.Empty()) placed.Collider->Reshape();  // a mesh that isn't there yet: ask again
  const Vec3 from = std::exchange(placed.Box, placed.World.Box()).Center, way = placed.Box.Center - from;
  btDbvtVolume volume = VolumeOf(placed.Box);
  if (placed.Leaf) {
    state.Tree.update(placed.Leaf, volume, ToBullet<btVector3>(way.Length() < Jump ? way * Ahead : Vec3()), Margin);
  } else {
    placed.Leaf = state.Tree.insert(volume, &placed);
    ++state.Added;
  }
}

// Brings the collider into line with its trigger flag and the bodies above it.
void ColliderTree::Sort(Placed& placed, bool moved) {
  if (moved && !(placed.Owner && placed.Owner->Self() == placed.Object)) {
    uint32_t ancestry = AncestryOf(placed.Object);
    placed.FindOwner |= ancestry != placed.Ancestry;
    placed.Ancestry = ancestry;
  }
  bool solid = !placed.Collider->Trigger && !placed.World.Empty();
  if (!placed.FindOwner && solid == placed.Solid) return;
  Rigidbody* owner = OwnerOf(placed.Object);
  bool regroup = owner != placed.Owner || solid != placed.Solid;
  placed.Owner = owner;
  placed.Solid = solid;
  placed.FindOwner = false;
  if (regroup) Simulation::Regroup(placed);
}

// Outside a running frame the moment is FrameEnd, and code there expects whatever it did to count at once.
static bool Outside() { return Frame::Current() == Step::FrameEnd; }

void ColliderTree::Sync() {
  bool whole =
      Outside() || state.Frame != Clock::Frame();  // poses change all the time, forms are looked at once a frame
  if (whole) state.Triggers.clear();
  for (size_t i = 0; i < state.All.size(); ++i) {
    bool moved = state.Watch[i].Moved();
    if (!moved && !whole) continue;
    Placed& placed = *state.All[i];
    if (placed.Collider->Reshaped() || moved) Place(placed);
    Sort(placed, moved);
    if (whole && placed.Collider->Trigger) state.Triggers.push_back(&placed);
  }
  // Leaves that come one by one make a poor tree: it is improved a little all the time, and a lot when a level was
  // loaded.
  bool many = state.Added > 100 && state.Added > state.All.size() / 4;
  state.Tree.optimizeIncremental(many ? int(state.All.size()) * 4 : 2);
  if (many) state.Added = 0;
  state.Outdated = false;
  state.Frame = Clock::Frame();
  state.Moment = Frame::Current();
}

void ColliderTree::SyncOnce() {
  if (state.Outdated || Outside() || state.Moment != Frame::Current() || state.Frame != Clock::Frame()) Sync();
}

void ColliderTree::Outdated() { state.Outdated = true; }
const std::vector<PlacedCollider*>& ColliderTree::All() { return state.All; }
const std::vector<PlacedCollider*>& ColliderTree::Triggers() { return state.Triggers; }

void ColliderTree::Around(const Bounds& box, std::vector<Placed*>& found) {
  if (!state.Tree.m_root) return;
  btDbvtVolume volume = VolumeOf(box);
  auto& stack = state.Stack;
  stack.assign(1, state.Tree.m_root);
  while (!stack.empty()) {
    const btDbvtNode* node = stack.back();
    stack.pop_back();
    if (!Intersect(node->volume, volume)) continue;
    if (node->isinternal()) {
      stack.push_back(node->childs[0]);
      stack.push_back(node->childs[1]);
    } else {
      found.push_back(static_cast<Placed*>(node->data));
    }
  }
}

void ColliderTree::Along(const Line& line, float radius, float distance, Visitor& visitor) {
  if (!state.Tree.m_root) return;
  auto inverse = [](float direction) { return std::fabs(direction) > 1e-20f ? 1 / direction : 1e20f; };
  const Vec3 origin = line.Origin, by{inverse(line.Direction.x), inverse(line.Direction.y), inverse(line.Direction.z)};
  // The way to the node's box, or infinity where the line misses it.
  auto wayTo = [&](const btDbvtNode* node) {
    const btVector3 &low = node->volume.Mins(), &high = node->volume.Maxs();
    float x0 = (low.x() - radius - origin.x) * by.x, x1 = (high.x() + radius - origin.x) * by.x;
    float y0 = (low.y() - radius - origin.y) * by.y, y1 = (high.y() + radius - origin.y) * by.y;
    float z0 = (low.z() - radius - origin.z) * by.z, z1 = (high.z() + radius - origin.z) * by.z;
    float enter = std::max({0.f, std::min(x0, x1), std::min(y0, y1), std::min(z0, z1)});
    float leave = std::min({std::max(x0, x1), std::max(y0, y1), std::max(z0, z1)});
    return enter <= leave ? enter : INFINITY;
  };
  struct Entry {
    const btDbvtNode* Node;
    float Way;
  };
  static std::vector<Entry> stack(64);  // deep enough from the start
  stack.assign(1, {state.Tree.m_root, wayTo(state.Tree.m_root)});
  while (!stack.empty()) {
    auto [node, way] = stack.back();
    stack.pop_back();
    if (way > distance || way == INFINITY) continue;
    if (node->isleaf()) {
      visitor.Meet(*static_cast<Placed*>(node->data), distance);
      continue;
    }
    Entry near{node->childs[0], wayTo(node->childs[0])}, far{node->childs[1], wayTo(node->childs[1])};
    if (far.Way < near.Way) std::swap(near, far);
    if (far.Way <= distance) stack.push_back(far);
    if (near.Way <= distance) stack.push_back(near);
  }
}

}  // namespace engine
