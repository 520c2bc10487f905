/*
 * Compares what touches in this step with what touched in the last one and calls the hooks for
 * beginning, staying and ending. Collisions are read from Bullet's manifolds, while triggers are
 * searched for in the collider tree and tested exactly. Each of the two functions keeps a static
 * list `before`, sorted by ids so that it can be searched by halves, and swaps the new list into
 * it at its end. It therefore has to run once for each step, or the stages no longer fit.
 */
#include <btBulletDynamicsCommon.h>

#include <algorithm>

#include "engine/physics/Physics.h"
#include "engine/physics/Simulation.h"

// Tells objects what touched them in a step. Everything is found first, then told: the hooks may change anything.
namespace engine {

using namespace detail;

namespace {

using Stage = void (Component::*)(const Collision&);
using TriggerStage = void (Component::*)(Collider*);

// Two sides that touch; the order of their ids makes the order of the notices the same in every run.
struct Side {
  uint32_t Id = 0;
  Ref<engine::Object> Object;  // who is told
  Ref<Rigidbody> Body;
  Ref<engine::Collider> Collider;
};

// First and Count mark a range in `contacts`, by number because that vector still grows while they
// are gathered. The range holds for the step that made it; of older meetings only the ids and
// sides are read. Sorting looks at the ids alone.
struct Meeting {
  Side A, B;
  Vec3 Speed;  // of A against B
  size_t First = 0, Count = 0;
  bool operator<(const Meeting& b) const { return A.Id != b.A.Id ? A.Id < b.A.Id : B.Id < b.B.Id; }
};

// Holds plain pointers, so it is used only while gathering, before a hook can destroy something.
struct Patch {
  const btPersistentManifold* Manifold;
  Body *A, *B;
  int Place;  // among the manifolds
};

struct Pair {
  uint32_t A, B;
  Ref<Collider> First, Second;
  bool operator<(const Pair& b) const { return A != b.A ? A < b.A : B < b.B; }
};

// A body without a Rigidbody goes by its first collider, so it must have at least one part.
uint32_t IdOf(const Body& body) { return body.Rigid ? body.Rigid->Id() : body.Parts[0]->Collider->Id(); }

bool Listens(const Object* object, Hook enter, Hook stay, Hook exit) {
  return Hooks::Takes(object, enter) || Hooks::Takes(object, stay) || Hooks::Takes(object, exit);
}
bool Listens(const Body& body) {
  return Listens(body.Object, Hook::CollisionEnter, Hook::CollisionStay, Hook::CollisionExit);
}

// Finds the collider behind a contact: in a compound shape, Bullet's index names the child. The
// clamp keeps an index out of range, such as -1, on an existing child.
Collider* PartOf(const btCollisionObject* object, int index) {
  const btCollisionShape* shape = object->getCollisionShape();
  if (shape->isCompound()) {
    auto* compound = static_cast<const btCompoundShape*>(shape);
    shape = compound->getChildShape(Clamp(index, 0, compound->getNumChildShapes() - 1));
  }
  return static_cast<PlacedCollider*>(shape->getUserPointer())->Collider;
}

bool Moving(const Side& side) { return side.Body && !side.Body->Kinematic && !side.Body->Sleeping(); }

void Tell(Hook hook, Stage stage, const Side& to, const Side& from, Vec3 speed, std::span<const Contact> contacts) {
  if (to.Object) Hooks::Call(to.Object.Get(), hook, stage, Collision{from.Collider, from.Object, speed, contacts});
}

}  // namespace

void TellCollisions(btDispatcher& dispatcher) {
  static std::vector<Patch> patches;
  static std::vector<Meeting> before, now;
  static std::vector<Contact> contacts, turned;
  patches.clear();
  now.clear();
  contacts.clear();
  for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold* manifold = dispatcher.getManifoldByIndexInternal(i);
    // Bullet keeps manifolds for pairs that are merely near each other, too.
    if (manifold->getNumContacts() == 0) continue;
    auto *a = static_cast<Body*>(manifold->getBody0()->getUserPointer()),
         *b = static_cast<Body*>(manifold->getBody1()->getUserPointer());
    // Two sleeping sides get no notices; the meeting is carried over further down, so that it
    // doesn't end.
    if (!manifold->getBody0()->isActive() && !manifold->getBody1()->isActive()) continue;
    if (Listens(*a) || Listens(*b)) patches.push_back({manifold, a, b, i});
  }
  // Bullet's order of the two bodies isn't fixed, so the lower id comes first. That puts the
  // patches of one pair side by side, which the joining below relies on; the place decides between
  // them.
  auto key = [](const Patch& patch) {
    uint32_t a = IdOf(*patch.A), b = IdOf(*patch.B);
    return std::tuple(std::min(a, b), std::max(a, b), patch.Place);
  };
  std::sort(patches.begin(), patches.end(), [&](const Patch& a, const Patch& b) { return key(a) < key(b); });

  for (const Patch& patch : patches) {
    // A is the side with the lower id from here on. Bullet's normal points from its second body to
    // its first, so it is turned round when the two change places.
    bool swapped = IdOf(*patch.A) > IdOf(*patch.B);
    const Body &a = swapped ? *patch.B : *patch.A, &b = swapped ? *patch.A : *patch.B;
    Meeting meeting{
        {IdOf(a), a.Object, a.Rigid, nullptr}, {IdOf(b), b.Object, b.Rigid, nullptr}, {}, contacts.size(), 0};
    bool known = std::binary_search(before.begin(), before.end(), meeting);
    for (int i = 0; i < patch.Manifold->getNumContacts(); ++i) {
      const btManifoldPoint& point = patch.Manifold->getContactPoint(i);
      // Starting to touch asks for more than going on. A gap of 0.01 without an impulse begins no
      // meeting, but keeps a known one, so a body that trembles on the ground doesn't end and
      // begin its contact again and again.
      if (!known && point.getDistance() > 0.005f && point.getAppliedImpulse() <= 0)
        continue;  // near, but it doesn't touch yet
      Vec3 normal = PointOf(point.m_normalWorldOnB) * (swapped ? -1.f : 1.f);
      Collider* first = PartOf(patch.Manifold->getBody0(), point.m_index0);
      Collider* second = PartOf(patch.Manifold->getBody1(), point.m_index1);
      contacts.push_back({PointOf(point.getPositionWorldOnB()), normal, normal * point.getAppliedImpulse(),
                          swapped ? second : first, swapped ? first : second});
    }
    meeting.Count = contacts.size() - meeting.First;
    if (!meeting.Count) continue;
    // The list is in order, so if the last entry isn't smaller, it is the same pair. Its contacts
    // end just where these begin, and a larger Count takes them in.
    if (!now.empty() && !(now.back() < meeting)) {  // another patch of the same two
      now.back().Count += meeting.Count;
      continue;
    }
    auto speed = [](const Body& body) { return body.Dynamic ? body.Speed : PointOf(body.Bullet->getLinearVelocity()); };
    meeting.Speed = speed(a) - speed(b);
    meeting.A.Collider = contacts[meeting.First].Own;
    meeting.B.Collider = contacts[meeting.First].Other;
    now.push_back(meeting);
  }

  // Who fell asleep touching goes on touching, without notices.
  size_t met = now.size();
  // Carried over entries go behind the first `met`, which alone are sorted and searched here and
  // alone are told about below. A pair is dropped from this when a collider is gone or one side
  // moves.
  for (const Meeting& old : before)
    if (!std::binary_search(now.begin(), now.begin() + ptrdiff_t(met), old) && old.A.Collider && old.B.Collider &&
        !Moving(old.A) && !Moving(old.B))
      now.push_back(old);
  for (size_t i = 0; i < met; ++i) {
    const Meeting meeting = now[i];
    bool known = std::binary_search(before.begin(), before.end(), meeting);
    Hook hook = known ? Hook::CollisionStay : Hook::CollisionEnter;
    Stage stage = known ? Hooks::CollisionStay : Hooks::CollisionEnter;
    std::span<const Contact> own(contacts.data() + meeting.First, meeting.Count);
    Tell(hook, stage, meeting.A, meeting.B, meeting.Speed, own);
    // The other side gets the same contacts seen from its own place: own and other collider
    // swapped, normal and impulse reversed.
    turned.assign(own.begin(), own.end());
    for (Contact& contact : turned) {
      std::swap(contact.Own, contact.Other);
      contact.Normal = -contact.Normal;
      contact.Impulse = -contact.Impulse;
    }
    Tell(hook, stage, meeting.B, meeting.A, -meeting.Speed, turned);
  }
  // The carried over entries stand at the end, and both the search below and the one in the next
  // step need the whole list in order.
  std::sort(now.begin(), now.end());
  for (const Meeting& old : before) {
    if (std::binary_search(now.begin(), now.end(), old)) continue;
    auto there = [](const Side& side) { return side.Collider && side.Collider->EnabledAndActive(); };
    // No end is told when either collider has been destroyed or switched off; the pair just leaves
    // the list.
    if (!there(old.A) || !there(old.B)) continue;
    Tell(Hook::CollisionExit, Hooks::CollisionExit, old.A, old.B, {}, {});
    Tell(Hook::CollisionExit, Hooks::CollisionExit, old.B, old.A, {}, {});
  }
  before.swap(now);
}

// --- triggers --------------------------------------------------------------------------------------------------------
namespace {

// Asks the collider's own object and also that of its body, the two that Tell calls.
bool Listens(const PlacedCollider& placed) {
  auto listens = [](const Object* object) {
    return Listens(object, Hook::TriggerEnter, Hook::TriggerStay, Hook::TriggerExit);
  };
  return listens(placed.Object) ||
         (placed.Owner && placed.Owner->Self() != placed.Object && listens(placed.Owner->Self()));
}

void Tell(Hook hook, TriggerStage stage, Ref<Collider> to, Ref<Collider> from) {
  if (!to || !from) return;
  Ref<Object> own = to->Self(), body = to->Target();
  Hooks::Call(own.Get(), hook, stage, from.Get());
  // `from` is tested again because the hook just called may have destroyed it. A body on the
  // collider's own object isn't told twice.
  if (body && body != own && from) Hooks::Call(body.Get(), hook, stage, from.Get());
}

void Tell(Hook hook, TriggerStage stage, const Pair& pair) {
  Tell(hook, stage, pair.First, pair.Second);
  Tell(hook, stage, pair.Second, pair.First);
}

}  // namespace

void TellTriggers() {
  static std::vector<Pair> before, now;
  static std::vector<PlacedCollider*> found(512);  // long enough from the start
  ColliderTree::SyncOnce();
  now.clear();
  for (PlacedCollider* trigger : ColliderTree::Triggers()) {
    bool listens = Listens(*trigger);
    found.clear();
    ColliderTree::Around(trigger->Box, found);
    for (PlacedCollider* other : found) {
      // Equal owners also covers two colliders that both have no body.
      if (other == trigger || (other->Owner == trigger->Owner)) continue;  // of one body, or both without
      // Two triggers find each other, so the one with the lower id keeps the pair: of 3 and 8,
      // trigger 3 records it and 8 skips it. This also gives the pair the same ids in each step.
      if (other->Collider->Trigger && other->Collider->Id() < trigger->Collider->Id())
        continue;  // that one found this one
      if (!listens && !Listens(*other)) continue;
      // The exact test comes last, since it costs the most and the tree has compared only boxes.
      if (Simulation::Ignored(trigger->Collider, other->Collider) || !Touch(trigger->World, other->World)) continue;
      now.push_back({trigger->Collider->Id(), other->Collider->Id(), trigger->Collider, other->Collider});
    }
  }
  // The tree's order may differ from step to step; sorting by ids fixes the order of the notices
  // and allows the searches below.
  std::sort(now.begin(), now.end());
  for (const Pair& pair : now) {
    bool known = std::binary_search(before.begin(), before.end(), pair);
    Tell(known ? Hook::TriggerStay : Hook::TriggerEnter, known ? Hooks::TriggerStay : Hooks::TriggerEnter, pair);
  }
  // As with collisions, a pair whose collider is gone or switched off ends without a notice.
  for (const Pair& pair : before)
    if (!std::binary_search(now.begin(), now.end(), pair) && pair.First && pair.Second &&
        pair.First->EnabledAndActive() && pair.Second->EnabledAndActive())
      Tell(Hook::TriggerExit, Hooks::TriggerExit, pair);
  before.swap(now);
}

}  // namespace engine
