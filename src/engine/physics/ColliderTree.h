#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Form.h"

struct btDbvtNode;

namespace engine {

namespace detail {

struct Body;

// An enabled collider where it stood when it was looked at last.
struct PlacedCollider {
  engine::Collider* Collider = nullptr;
  engine::Object* Object = nullptr;
  Form World;
  Bounds Box;                  // of World
  uint32_t Placings = 0;       // how often it was placed anew
  uint32_t Ancestry = 0;       // tells whether it hangs below other objects than before
  Rigidbody* Owner = nullptr;  // the body that it belongs to
  bool FindOwner = true, Solid = false;
  int64_t Moved = 0;           // the frame in which it was placed last
  double MovedAt = 0;          // Clock::Game() then
  int Place = 0;               // in the list of all
  btDbvtNode* Leaf = nullptr;  // none until it was placed first

  // The simulation's share, see Simulation.h.
  detail::Body* Body = nullptr;
  Form InBody;         // World as the simulation has it, seen from the body's object
  uint32_t Built = 0;  // the placing that it is from
};

}  // namespace detail

// Every enabled collider, in a tree of boxes: what queries, triggers and the simulation search. For this room's own
// use.
class ColliderTree {
 public:
  using Placed = detail::PlacedCollider;

  static void Add(Collider* collider);
  static void Remove(Collider* collider);
  static Placed* Of(const Collider* collider) { return collider->_placed; }
  static void FindOwners(const Object* below);  // a body came or went

  static void Place(Placed& placed);  // where its object stands now
  static void Sync();                 // places what moved, and once a frame what changed its form
  static void SyncOnce();             // unless that was done in this step of the frame
  static void Outdated();             // physics moved things: the next SyncOnce looks again
  static const std::vector<Placed*>& All();
  static const std::vector<Placed*>& Triggers();  // as of the frame's first Sync

  // Adds the colliders whose boxes touch the given one.
  static void Around(const Bounds& box, std::vector<Placed*>& found);

  // Meets the colliders whose boxes a ball on a line passes, mostly the nearer ones first. The visitor shortens the
  // distance when nothing behind a hit is wanted.
  struct Visitor {
    virtual void Meet(Placed& placed, float& distance) = 0;
  };
  static void Along(const detail::Line& line, float radius, float distance, Visitor& visitor);

 private:
  static void Sort(Placed& placed, bool moved);
};

}  // namespace engine
