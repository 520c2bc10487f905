#include "engine/physics/Simulation.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <unordered_map>

#include "engine/physics/Carrying.h"
#include "engine/physics/Physics.h"

namespace engine {

using namespace detail;

// --- the world -------------------------------------------------------------------------------------------------------
namespace {

// Asked when the boxes of two bodies begin to overlap. Who can't touch makes no pair: Bullet would let them sleep only
// together.
struct Encounter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
};

// Room for a thousand contacts, in place of Bullet's four: the memory alone took 15 ms. More are made when needed.
struct Pools : btDefaultCollisionConstructionInfo {
  Pools() { m_defaultMaxPersistentManifoldPoolSize = m_defaultMaxCollisionAlgorithmPoolSize = 1024; }
};

struct World {
  btDefaultCollisionConfiguration Configuration{Pools()};
  btCollisionDispatcher Dispatcher{&Configuration};
  Encounter Meets;
  btDbvtBroadphase Broadphase;
  btSequentialImpulseConstraintSolver Solver;
  btDiscreteDynamicsWorld Dynamics{&Dispatcher, &Broadphase, &Solver, &Configuration};
};

struct IgnoredPair {
  Ref<const Collider> A, B;
};

struct State {
  State() {
    for (auto* list : {&Bodies, &Dynamic, &Shown, &Neighbours}) list->reserve(512);
    Found.reserve(512);
  }
  std::unique_ptr<engine::World> World;
  std::vector<Body*> Bodies;      // of every enabled Rigidbody
  std::vector<Body*> Dynamic;     // the simulated ones, as of the last step
  std::vector<Body*> Shown;       // whose objects show the poses between steps; parents first
  std::vector<Body*> Neighbours;  // still and kinematic ones that take part
  std::vector<Link*> Links;
  std::unordered_map<uint64_t, IgnoredPair> Ignored;
  size_t Prune = 64;  // look for dead ones among them when there are this many
  std::vector<PlacedCollider*> Found;
  std::vector<Body*> Still;  // within MoveWithLoad
  uint32_t Step = 0;
} state;

constexpr uint32_t Linger = 25;     // steps that a neighbour stays after the last moving body has left
constexpr uint32_t NoteEvery = 20;  // steps; less than the quiet before a body sleeps
constexpr float Bottom = -200;      // metres: who has fallen out of the world falls no further
constexpr double JustMoved = 0.25;  // seconds in which a collider that has moved wakes those who touch it
constexpr float FarthestStep = 1;   // metres: who moves further in one step was put there, and pushes nobody

uint64_t PairOf(const Collider* a, const Collider* b) {
  uint64_t low = std::min(a->Id(), b->Id()), high = std::max(a->Id(), b->Id());
  return low << 32 | high;
}

bool MayTouch(const PlacedCollider& a, const PlacedCollider& b) {
  auto passes = [](const PlacedCollider& one, const PlacedCollider& other) {
    return one.Body && one.Body->Dynamic && one.Body->Rigid->Passes.Has(other.Collider->Self()->Layer);
  };
  return !(passes(a, b) || passes(b, a) || Simulation::Ignored(a.Collider, b.Collider));
}

bool MayTouch(const btCollisionShape* a, const btCollisionShape* b) {
  auto *first = static_cast<PlacedCollider*>(a->getUserPointer()),
       *second = static_cast<PlacedCollider*>(b->getUserPointer());
  return !first || !second || MayTouch(*first, *second);
}

bool Encounter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
  auto shape = [](const btBroadphaseProxy* proxy) {
    return static_cast<btCollisionObject*>(proxy->m_clientObject)->getCollisionShape();
  };
  return (a->m_collisionFilterGroup & b->m_collisionFilterMask) &&
         (b->m_collisionFilterGroup & a->m_collisionFilterMask) && MayTouch(shape(a), shape(b));
}

// Turns the normals at a mesh's inner edges up, so that bodies don't stumble over them.
bool Smooth(btManifoldPoint& point, const btCollisionObjectWrapper* a, int partA, int indexA,
            const btCollisionObjectWrapper* b, int partB, int indexB) {
  if (b->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE)
    btAdjustInternalEdgeContacts(point, b, a, partB, indexB);
  else btAdjustInternalEdgeContacts(point, a, b, partA, indexA);
  return true;
}

btDiscreteDynamicsWorld& Dynamics() {
  if (!state.World) {
    state.World = std::make_unique<World>();
    state.World->Dynamics.setForceUpdateAllAabbs(false);
    state.World->Dynamics.getDispatchInfo().m_deterministicOverlappingPairs = true;
    state.World->Broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&state.World->Meets);
    gDeactivationTime = 0.8f;  // seconds of quiet before a body sleeps
    gCompoundChildShapePairCallback = gCompoundCompoundChildShapePairCallback = &MayTouch;
    gContactAddedCallback = &Smooth;
    gCalculateCombinedFrictionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
      return std::sqrt(a->getFriction() * b->getFriction());
    };
    gCalculateCombinedRestitutionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
      return std::max(a->getRestitution(), b->getRestitution());
    };
  }
  return state.World->Dynamics;
}

// The next scene starts from the same state as the first.
void ForgetWorld() {
  if (!state.World || !state.Bodies.empty() || !state.Neighbours.empty()) return;
  state.World = nullptr;
  state.Step = 0;
  for (PlacedCollider* placed : ColliderTree::All())
    if (placed->Body) placed->Body->Near = 0;
}

// --- in and out ------------------------------------------------------------------------------------------------------
void Cut(Link& link) {
  if (link.Bullet) Dynamics().removeConstraint(link.Bullet.get());
  link.Bullet = nullptr;
}

void Leave(Body& body) {
  if (!body.Taking) return;
  for (Link* link : state.Links)
    if (link->Inner == &body || link->Outer == &body) Cut(*link);
  Dynamics().removeRigidBody(body.Bullet.get());
  body.Taking = false;
  std::erase(state.Neighbours, &body);
}

void Enter(Body& body) {
  enum { Still = 1, Moving = 2 };
  bool collides = !body.Parts.empty() && (!body.Rigid || body.Rigid->Collides);
  const int group = body.Dynamic ? Moving : Still, touches = body.Dynamic ? Still | Moving : Moving;
  Dynamics().addRigidBody(body.Bullet.get(), collides ? group : 0, collides ? touches : 0);
  body.Collides = collides;
  if (body.Rigid) body.Passes = body.Rigid->Passes;
  body.Taking = true;
  if (!body.Dynamic) state.Neighbours.push_back(&body);
}

void Rebuild(Body& body) {
  Leave(body);
  body.Build();
}

// --- poses -----------------------------------------------------------------------------------------------------------
// Writes the poses into the objects. Parents come first; a child whose parent was moved is put back where it belongs.
void Show(float blend) {
  for (Body* body : state.Shown) {
    const Pose pose = body->From == body->To ? body->To
                                             : Pose{Lerp(body->From.Position, body->To.Position, blend),
                                                    Nlerp(body->From.Rotation, body->To.Rotation, blend), Vec3::One};
    if (body->Version == body->Object->PoseVersion() && pose == body->Told) continue;
    body->Object->SetPose(pose.Position, pose.Rotation);
    body->Told = pose;
    body->Written = PoseOf(body->Object);
    body->Version = body->Object->PoseVersion();
  }
}

// Sleepers near that box, if they are concerned.
template <class Filter>
void WakeAround(const Bounds& box, Filter concerns) {
  for (Body* body : state.Bodies) {
    if (!body->Dynamic || !body->Bullet || body->Bullet->isActive()) continue;
    btVector3 low, high;
    body->Bullet->getAabb(low, high);
    Vec3 apart = Bounds::Of(PointOf(low), PointOf(high)).Center - box.Center,
         reach = PointOf((high - low) / 2) + box.Extents + Vec3{0.1f, 0.1f, 0.1f};
    if (std::fabs(apart.x) < reach.x && std::fabs(apart.y) < reach.y && std::fabs(apart.z) < reach.z && concerns(*body))
      body->Bullet->activate(true);
  }
}

void SetSurface(btRigidBody& bullet, const PhysicsMaterial* material) {
  bullet.setFriction(material ? material->Friction : 0.6f);
  bullet.setRestitution(material ? material->Bounce : 0);
}

// How it moves, slides, rolls and comes to rest.
void Tune(Body& body) {
  const Rigidbody& rigid = *body.Rigid;
  btRigidBody& bullet = *body.Bullet;
  bullet.setDamping(1 - std::exp(-std::max(rigid.Damping, 0.f)), 1 - std::exp(-std::max(rigid.AngularDamping, 0.f)));
  float slow = std::sqrt(2 * std::max(rigid.SleepThreshold, 0.f));
  // In a heap something always trembles, and would keep all of it awake.
  if (state.Step % NoteEvery == 0) {
    body.Stalled =
        Distance(body.To.Position, body.Lately.Position) < 0.04f && Angle(body.To.Rotation, body.Lately.Rotation) < 12;
    body.Lately = body.To;
  }
  if (body.Stalled) slow *= 30;
  bullet.setSleepingThresholds(slow, slow * 2);
  Vec3 gravity = rigid.Gravity ? Physics::Gravity : Vec3();
  bullet.setGravity(ToBullet<btVector3>(gravity));
  const PhysicsMaterial* material = nullptr;
  for (PlacedCollider* part : body.Parts)
    if (!material) material = part->Collider->Material.Get();
  SetSurface(bullet, material);
  Vec3 size = body.Parts.empty() ? Vec3() : body.Parts[0]->InBody.Box().Extents;
  float least = std::min({size.x, size.y, size.z});
  bool round = !body.Parts.empty() && body.Parts[0]->InBody.Radius > 0;
  bullet.setRollingFriction(round ? least * 0.25f : 0);  // else a grenade would roll for ever
  bullet.setSpinningFriction(round ? least * 0.05f : 0);
  bullet.setCcdMotionThreshold(rigid.Continuous ? least : 0);
  bullet.setCcdSweptSphereRadius(rigid.Continuous ? least * 0.8f : 0);
}

// Brings a body into line with its fields, its colliders and its object.
void Refresh(Body& body) {
  const Rigidbody& rigid = *body.Rigid;
  if (body.Dynamic == rigid.Kinematic) {
    Leave(body);
    body.Bullet = nullptr;
    body.Rebuild = true;
    body.Dynamic = !rigid.Kinematic;
    body.From = body.To = body.Written = PoseOf(body.Object);
    body.Version = body.Object->PoseVersion();
  }
  if (!body.Dynamic) return;
  body.TakeWritten(true);
  if (body.Rebuild || !body.Bullet || body.Mass != std::max(rigid.Mass, 1e-3f)) Rebuild(body);
  btRigidBody& bullet = *body.Bullet;
  if (body.Put) {
    body.Put = false;
    btTransform transform = TransformOf(body.To * body.Frame);
    bullet.setWorldTransform(transform);
    bullet.setInterpolationWorldTransform(transform);
    bullet.activate(true);
  }
  if (body.Taking && (body.Collides != (rigid.Collides && !body.Parts.empty()) || body.Passes != rigid.Passes)) {
    Leave(body);
    for (const PlacedCollider* part : body.Parts)
      WakeAround(part->Box, [&body](const Body& other) { return &other != &body; });  // who lay on it
  }
  if (!body.Taking || bullet.isActive()) Tune(body);  // else it counts when it wakes
}

// --- neighbours ------------------------------------------------------------------------------------------------------
void MakeBody(PlacedCollider& placed) {  // of its own
  placed.Body = new Body;
  placed.Body->Object = placed.Object;
  placed.Body->Parts.push_back(&placed);
  placed.Body->Shapes.reserve(1);
}

// Lets a still or kinematic body take part where its object stands.
void Follow(Body& body) {
  if (body.Taking && body.Near == state.Step) return;
  bool followed = body.Taking && body.Near + 1 == state.Step;
  body.Near = state.Step;
  body.CheckParts();
  uint32_t version = body.Object->PoseVersion();
  bool moved = version != body.Given;
  body.Given = version;
  if (body.Rebuild || !body.Bullet) Rebuild(body);
  btRigidBody& bullet = *body.Bullet;
  SetSurface(bullet, body.Parts.empty() ? nullptr : body.Parts[0]->Collider->Material.Get());
  if (moved || !body.Taking) {
    btTransform transform = TransformOf(PoseOf(body.Object) * body.Frame);
    if (!followed ||
        transform.getOrigin().distance2(bullet.getWorldTransform().getOrigin()) > FarthestStep * FarthestStep)
      bullet.setInterpolationWorldTransform(transform);
    bullet.setWorldTransform(transform);
    // Who only joins them, as the ground does when the first of them wakes, must not wake all who lie on it.
    if (body.Taking) bullet.activate(true);
    else bullet.forceActivationState(ISLAND_SLEEPING);
  } else if (bullet.isActive()) {  // it stands still: those who lie on it may rest
    bullet.setInterpolationWorldTransform(bullet.getWorldTransform());
    bullet.setLinearVelocity({0, 0, 0});
    bullet.setAngularVelocity({0, 0, 0});
    bullet.forceActivationState(ISLAND_SLEEPING);
  }
  if (!body.Taking) Enter(body);
}

bool Older(const PlacedCollider* a, const PlacedCollider* b) { return a->Collider->Id() < b->Collider->Id(); }

// Neither simulated itself nor without substance.
bool StandsInTheWay(const Body& body) { return !body.Dynamic && (!body.Rigid || body.Rigid->Collides); }

void FindNeighbours() {
  for (Body* body : state.Dynamic) {
    if (!body->Bullet->isActive() || !body->Rigid->Collides) continue;
    btVector3 low, high;
    body->Bullet->getAabb(low, high);
    Bounds box = Bounds::Of(PointOf(low), PointOf(high));
    float reach = 0.1f + body->Bullet->getLinearVelocity().length() * Clock::FixedStep * 2;
    box.Extents += {reach, reach, reach};
    state.Found.clear();
    ColliderTree::Around(box, state.Found);
    std::sort(state.Found.begin(), state.Found.end(), Older);  // who enters first must not depend on the tree
    for (PlacedCollider* placed : state.Found) {
      if (!placed->Solid) continue;
      if (!placed->Body) MakeBody(*placed);
      Body& other = *placed->Body;
      if (StandsInTheWay(other)) Follow(other);
    }
  }
  for (size_t i = state.Neighbours.size(); i-- > 0;)
    if (state.Neighbours[i]->Near + Linger < state.Step) Leave(*state.Neighbours[i]);
}

// Wakes sleeping bodies whose surroundings moved. Each looks around every eighth step.
void WakeTouched() {
  for (size_t i = state.Step % 8; i < state.Dynamic.size(); i += 8) {
    Body* body = state.Dynamic[i];
    if (Clock::Game() < body->CarriedUntil || body->Bullet->isActive()) continue;
    for (PlacedCollider* part : body->Parts) {
      state.Found.clear();
      ColliderTree::Around(part->Box, state.Found);
      for (PlacedCollider* other : state.Found)
        if (other->Solid && (!other->Body || StandsInTheWay(*other->Body)) &&
            Clock::Game() - other->MovedAt < JustMoved && other->Placings > 1 && MayTouch(*part, *other) &&
            !body->Bullet->isActive() && Touch(part->World, other->World))
          body->Bullet->activate(true);
    }
  }
}

// A mesh has no thickness: once the middle of a thin body is through it, the contacts push it on. Brings it back.
void KeepInFront(Body& body) {
  btRigidBody& bullet = *body.Bullet;
  Vec3 from = (body.From * body.Frame).Position, to = PointOf(bullet.getWorldTransform().getOrigin());
  Vec3 way = (to - from).Normalized();
  if (way == Vec3::Zero) return;
  state.Found.clear();
  ColliderTree::Around(Bounds{from, {}}.Around({to, {}}), state.Found);
  float distance = Distance(from, to);
  std::optional<Vec3> crossed;
  for (PlacedCollider* other : state.Found) {
    bool meets = other->Solid && !other->World.Solid() && other->Body && other->Body->Collides &&
                 !other->Body->Dynamic && !Simulation::Ignored(body.Parts[0]->Collider, other->Collider);
    if (Vec3 normal; meets && Cast(other->World, Line{from, way}, distance, normal)) crossed = normal;
  }
  if (!crossed) return;
  bullet.getWorldTransform().setOrigin(
      ToBullet<btVector3>(from + way * distance + *crossed * bullet.getCcdMotionThreshold()));
  bullet.setLinearVelocity(ToBullet<btVector3>(ProjectOnPlane(PointOf(bullet.getLinearVelocity()), *crossed)));
}

}  // namespace

// --- who takes part --------------------------------------------------------------------------------------------------
void Simulation::Add(Rigidbody* rigidbody) {
  auto* body = new Body;
  body->Rigid = rigidbody;
  body->Object = rigidbody->Self();
  body->Version = body->Object->PoseVersion() - 1;
  rigidbody->_body = body;
  state.Bodies.push_back(body);
  ColliderTree::FindOwners(body->Object);
}

void Simulation::Remove(Rigidbody* rigidbody) {
  Body* body = rigidbody->_body;
  if (!body) return;
  Leave(*body);
  rigidbody->_body = nullptr;
  for (PlacedCollider* part : body->Parts) part->Body = nullptr;
  for (Link* link : state.Links) {
    if (link->Inner == body) link->Inner = nullptr;
    if (link->Outer == body) link->Outer = nullptr;
  }
  for (auto* list : {&state.Bodies, &state.Dynamic, &state.Shown}) std::erase(*list, body);
  ColliderTree::FindOwners(body->Object);
  delete body;
  ForgetWorld();
}

void Simulation::Remove(PlacedCollider& placed) {
  Body* body = placed.Body;
  placed.Body = nullptr;
  if (body && body->Rigid) {
    std::erase(body->Parts, &placed);
    body->Rebuild = true;
    if (!body->Dynamic) Leave(*body);
  } else if (body) {
    Leave(*body);
    delete body;
  }
  if ((placed.Solid || body) && !state.Dynamic.empty()) WakeAround(placed.Box, [](const Body&) { return true; });
  ForgetWorld();
}

void Simulation::SetsOff(const PlacedCollider& placed) {
  if (state.Dynamic.empty() || !placed.Solid || (placed.Body && !StandsInTheWay(*placed.Body))) return;
  WakeAround(placed.Box, [&placed](const Body& body) {
    return Clock::Game() >= body.CarriedUntil && std::ranges::any_of(body.Parts, [&](const PlacedCollider* part) {
             Form lower = part->World;  // who lies on something may touch it by a hair's breadth, or not quite
             lower.Position += Physics::Gravity.Normalized() * 0.02f;
             return MayTouch(*part, placed) && Touch(lower, placed.World);
           });
  });
}

void Simulation::Regroup(PlacedCollider& placed) {
  Remove(placed);
  if (!placed.Solid) return;
  Body* body = placed.Owner ? placed.Owner->_body : nullptr;
  if (!body) return MakeBody(placed);  // now, not when something first falls near it
  body->Parts.push_back(&placed);
  body->Shapes.reserve(body->Parts.size() + 1);  // one for all together
  body->Rebuild = true;
  placed.Body = body;
}

void Simulation::Add(Joint* joint) { state.Links.push_back(joint->_link = new Link(joint)); }

void Simulation::Remove(Joint* joint) {
  if (!joint->_link) return;
  Cut(*joint->_link);
  std::erase(state.Links, joint->_link);
  delete joint->_link;
  joint->_link = nullptr;
}

bool Simulation::Ignored(const Collider* a, const Collider* b) {
  return !state.Ignored.empty() && state.Ignored.contains(PairOf(a, b));
}

void Simulation::Ignore(const Collider* a, const Collider* b, bool ignore) {
  if (ignore) state.Ignored[PairOf(a, b)] = {a, b};
  else state.Ignored.erase(PairOf(a, b));
  if (state.Ignored.size() > state.Prune) {
    std::erase_if(state.Ignored, [](const auto& pair) { return !pair.second.A || !pair.second.B; });
    state.Prune = 64 + 2 * state.Ignored.size();
  }
  for (const Collider* collider : {a, b})  // they meet anew
    if (PlacedCollider* placed = ColliderTree::Of(collider); placed && placed->Body && placed->Body->Taking)
      Dynamics().refreshBroadphaseProxy(placed->Body->Bullet.get());
}

btRigidBody* Simulation::Of(const Rigidbody* rigidbody) {
  Body* body = rigidbody->_body;
  if (!body || rigidbody->Kinematic) return nullptr;
  if (!body->Bullet) ColliderTree::SyncOnce();  // which colliders are its own?
  Refresh(*body);
  return body->Bullet.get();
}

// --- joints ----------------------------------------------------------------------------------------------------------
namespace {

Pose AxesOf(Vec3 anchor, Vec3 axis, Vec3 second) {
  axis = axis == Vec3() ? Vec3::Right : axis.Normalized();
  Vec3 third = Cross(axis, second).Normalized();
  if (third == Vec3()) third = Cross(axis, std::fabs(axis.y) < 0.9f ? Vec3::Up : Vec3::Right).Normalized();
  return {anchor, Quat::Look(third, Cross(third, axis)), Vec3::One};
}

}  // namespace

void Simulation::LinkBodies() {
  for (Link* link : state.Links) {
    Joint& joint = *link->Joint;
    if (!link->Inner) {
      auto* rigidbody = joint.Get<Rigidbody>();
      link->Inner = rigidbody ? rigidbody->_body : nullptr;
    }
    Rigidbody* connected = joint.Connected.Get();
    Body* outer = connected ? connected->_body : nullptr;
    if (outer != link->Outer) Cut(*link);
    link->Outer = outer;
    bool torn = joint.Connected.Id() && !outer;
    if (!link->Inner || torn || !(link->Inner->Dynamic || (outer && outer->Dynamic))) {
      Cut(*link);
      continue;
    }
    for (Body* body : {link->Inner, outer})
      if (body && !body->Dynamic) Follow(*body);
    if (!link->Bullet) {
      joint.FindRest();
      Object* object = joint.Self();
      Pose axes = AxesOf(joint.Anchor * object->WorldScale(), joint.Axis, joint.SecondAxis());
      Pose inner = link->Inner->Frame.Inverse() * axes, rest = joint._rest * axes;
      if (outer) rest = outer->Frame.Inverse() * rest;
      link->Bullet =
          std::make_unique<btGeneric6DofSpring2Constraint>(outer ? *outer->Bullet : btTypedConstraint::getFixedBody(),
                                                           *link->Inner->Bullet, TransformOf(rest), TransformOf(inner));
      Dynamics().addConstraint(link->Bullet.get(), !joint.Collides);
    }
    int iterations = std::max(link->Inner->Rigid->SolverIterations, outer ? outer->Rigid->SolverIterations : 0);
    link->Bullet->setOverrideNumSolverIterations(iterations);
    joint.Tune(*link->Bullet);
  }
}

void Joint::FindRest() {
  uint32_t outer = Connected.Id();
  if (_restOf == outer && _found) return;
  _found = true;
  _restOf = outer;
  Pose own = PoseOf(Self());
  _rest = Connected ? PoseOf(Connected->Self()).Inverse() * own : own;
}

float Simulation::AngleOf(const HingeJoint* joint) {
  Pose own = PoseOf(joint->Self()), rest = joint->_rest;
  if (joint->Connected) rest = PoseOf(joint->Connected->Self()) * rest;
  Vec3 axis = joint->Axis.Normalized(), side = AxesOf({}, axis, Vec3::Up).Rotation.Up();
  return SignedAngle(rest.Rotation * side, own.Rotation * side, rest.Rotation * axis);
}

// Where a hard hit tore a joint apart, the inner body follows at once. The solver would take a dozen steps.
void Simulation::ProjectJoints() {
  constexpr float Loose = 0.02f;
  for (Link* link : state.Links) {
    if (!link->Bullet || !link->Joint->Projects() || !link->Inner->Dynamic) continue;
    btTransform inner = link->Inner->Bullet->getWorldTransform();
    btVector3 own = inner * link->Bullet->getFrameOffsetB().getOrigin();
    btVector3 gap =
        link->Bullet->getRigidBodyA().getWorldTransform() * link->Bullet->getFrameOffsetA().getOrigin() - own;
    float length = gap.length();
    if (length <= Loose) continue;
    inner.getOrigin() += gap * (1 - Loose / length);
    link->Inner->Bullet->setWorldTransform(inner);
    link->Inner->Bullet->setInterpolationWorldTransform(inner);
  }
}

// --- a step ----------------------------------------------------------------------------------------------------------
// Finds out who is simulated and whose object is shown between steps. True when anybody is awake.
bool Simulation::GatherBodies() {
  state.Dynamic.clear();
  state.Shown.clear();
  bool awake = false;
  for (Body* body : state.Bodies) {
    if (body->Dynamic) body->CheckParts();
    if (!body->Rigid->Kinematic || body->Dynamic) Refresh(*body);
    if (body->Dynamic) {
      if (!body->Taking) Enter(*body);
      body->Awake = body->Bullet->isActive();
      awake |= body->Awake;
      state.Dynamic.push_back(body);
    } else if (body->Rigid->Interpolate) {
      if (!body->Shown) body->TakeWritten(true);
      body->From = body->To;
      body->TakeWritten(false);
    }
    body->Shown = body->Dynamic || body->Rigid->Interpolate;
    if (body->Shown) state.Shown.push_back(body);
  }
  for (Body* body : state.Shown) {
    body->Depth = 0;
    for (Object* at = body->Object->Parent(); at; at = at->Parent()) ++body->Depth;
  }
  std::sort(state.Shown.begin(), state.Shown.end(), [](const Body* a, const Body* b) {
    return a->Depth != b->Depth ? a->Depth < b->Depth : a->Rigid->Id() < b->Rigid->Id();
  });
  return awake;
}

void Simulation::Step() {
  ColliderTree::Sync();
  ++state.Step;
  if (!state.Bodies.empty()) Dynamics();  // takes milliseconds to make: not when the first thing falls
  bool awake = GatherBodies();
  WakeTouched();
  if (awake) {
    FindNeighbours();
    LinkBodies();
    for (Body* body : state.Dynamic) body->Speed = PointOf(body->Bullet->getLinearVelocity());
    Dynamics().stepSimulation(Clock::FixedStep, 0);
    ProjectJoints();
  }
  for (Body* body : state.Dynamic) {
    body->From = body->To;
    btRigidBody& bullet = *body->Bullet;
    if (!body->Awake && !bullet.isActive()) continue;
    float spin = bullet.getAngularVelocity().length(), most = std::max(body->Rigid->MaxAngularVelocity, 0.f);
    if (spin > most) bullet.setAngularVelocity(bullet.getAngularVelocity() * (most / spin));
    if (body->Rigid->Continuous && body->Collides) KeepInFront(*body);
    body->To = PoseOf(bullet.getWorldTransform()) * body->Frame.Inverse();
    if (body->To.Position.y < Bottom) bullet.forceActivationState(ISLAND_SLEEPING);
  }
  Show(1);
  if (awake) {
    ColliderTree::Outdated();
    TellCollisions(state.World->Dispatcher);
  }
  TellTriggers();
}

void Simulation::ShowLast() {
  for (Body* body : state.Shown) body->TakeWritten(true);
  Show(1);
}

void Simulation::ShowBetween() {
  for (Body* body : state.Shown) body->TakeWritten(true);
  Show(Clock::FixedBlend());
}

void MoveWithLoad(Object* carrier, Vec3 way, const Bounds& space) {
  auto shift = [way](Body& body) {
    if (!body.Bullet) return;
    body.Bullet->getWorldTransform().getOrigin() += ToBullet<btVector3>(way);
    body.Bullet->getInterpolationWorldTransform().getOrigin() += ToBullet<btVector3>(way);
    if (body.Taking) Dynamics().updateSingleAabb(body.Bullet.get());
  };
  for (Body* body : state.Shown) body->TakeWritten(true);
  for (Body* body : state.Dynamic) {
    if (const Vec3 place = carrier->ToLocal(body->To.Position); space.Nearest(place) != place) continue;
    body->From.Position += way;
    body->To.Position += way;
    body->Lately.Position += way;
    body->CarriedUntil = Clock::Game() + JustMoved + 2 * Clock::GameStep();  // colliders are placed a frame later
    shift(*body);
  }
  // Parts of the carrier that have no motion of their own go on standing still, so that their load may sleep.
  state.Still.clear();
  for (Body* body : state.Neighbours) {
    if (!body->Object->IsBelow(carrier)) continue;
    shift(*body);
    if (body->Given == body->Object->PoseVersion()) state.Still.push_back(body);
  }
  carrier->SetPosition(carrier->Position() + way);
  for (Body* body : state.Still) body->Given = body->Object->PoseVersion();
  Show(Clock::FixedBlend());
}

}  // namespace engine
