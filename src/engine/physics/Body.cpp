/*
 * Turns an object's colliders into one Bullet body and notices when the two no longer agree. Build
 * sees each part's form from the object, makes a shape of it and joins the shapes around Frame.
 * CheckParts later compares the parts with the forms that Build noted, and asks for another Build
 * through Rebuild. TakeWritten picks up poses that other code wrote into the object.
 */
#include "engine/physics/Body.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include <btBulletDynamicsCommon.h>

#include "engine/physics/Rigidbody.h"

namespace engine::detail {

btTransform TransformOf(const Pose& pose) {
  return btTransform(ToBullet<btQuaternion>(pose.Rotation), ToBullet<btVector3>(pose.Position));
}
Pose PoseOf(const btTransform& transform) {
  return {PointOf(transform.getOrigin()), TurnOf(transform.getRotation()), Vec3::One};
}
Pose PoseOf(const Object* object) { return {object->Position(), object->Rotation(), Vec3::One}; }

namespace {

// The tolerance grows with the distance from the origin, where floats are coarser: 100 m out, 1e-5
// becomes about 1e-4.
bool Same(Vec3 a, Vec3 b, float tolerance) {
  return (a - b).SqrLength() <= tolerance * tolerance * (1 + a.SqrLength() * 0.01f);
}
// A quaternion and its negative are the same turn, so b is flipped to a's side first.
bool Same(Quat a, Quat b, float tolerance) {
  float sign = Dot(a, b) < 0 ? -1.f : 1.f, x = a.x - b.x * sign, y = a.y - b.y * sign, z = a.z - b.z * sign,
        w = a.w - b.w * sign;
  return x * x + y * y + z * z + w * w <= tolerance * tolerance;
}

// Bullet's shape for a form. Its middle may lie elsewhere: `frame` says where. The margins are what its algorithms need
// to find shallow contacts; the outer measures stay exact.
std::unique_ptr<btCollisionShape> Make(const Form& form, bool dynamic, Pose& frame) {
  frame = {form.Position, form.Rotation, Vec3::One};
  // At most 4 cm, and less for thin forms: a smallest half of 0.05 gives 0.02.
  auto marginFor = [](Vec3 half) { return std::min(0.04f, 0.4f * std::min({half.x, half.y, half.z})); };
  if (!form.Mesh) {
    if (form.Half == Vec3()) return std::make_unique<btSphereShape>(form.Radius);
    if (form.Radius > 0) return std::make_unique<btCapsuleShape>(form.Radius, 2 * form.Half.y);
    auto box = std::make_unique<btBoxShape>(ToBullet<btVector3>(form.Half));
    box->setMargin(marginFor(form.Half));
    return box;
  }
  // The scaled shape only points to the mesh's tree, so the mesh must outlive it.
  if (!form.Solid() && !dynamic)
    return std::make_unique<btScaledBvhTriangleMeshShape>(form.Mesh->Tree.get(), ToBullet<btVector3>(form.Scale));
  std::unique_ptr<TriangleMesh> made;
  // A dynamic body takes the hull of a bare surface. This mesh may go at the end, since the shape
  // copies its points.
  if (!form.Solid()) made = std::make_unique<TriangleMesh>(form.Mesh->Vertices, form.Mesh->Indices, true);
  const TriangleMesh& mesh = made ? *made : *form.Mesh;
  Vec3 middle = mesh.Box.Center * form.Scale, half = mesh.Box.Extents * form.Scale;
  half = {std::fabs(half.x), std::fabs(half.y), std::fabs(half.z)};
  float margin = marginFor(half);
  // Bullet adds the margin around the hull, so the points move in by as much: a half of 0.5 with a
  // margin of 0.04 gives 0.92, and 0.46 + 0.04 is 0.5 again. The 1e-6 keeps a flat mesh from
  // dividing by zero.
  Vec3 shrink = {1 - margin / std::max(half.x, 1e-6f), 1 - margin / std::max(half.y, 1e-6f),
                 1 - margin / std::max(half.z, 1e-6f)};
  auto hull = std::make_unique<btConvexHullShape>();
  for (Vec3 vertex : mesh.Vertices) hull->addPoint(ToBullet<btVector3>((vertex * form.Scale - middle) * shrink), false);
  hull->setMargin(margin);
  hull->recalcLocalAabb();
  frame.Position = form.ToWorld(middle);
  return hull;
}

Form SeenFrom(const Pose& pose, Form form) {
  form.Position = pose.Rotation.Inverse() * (form.Position - pose.Position);
  form.Rotation = pose.Rotation.Inverse() * form.Rotation;
  return form;
}

bool Same(const Form& a, const Form& b) {
  return a.Mesh == b.Mesh && Same(a.Position, b.Position, 1e-3f) && Same(a.Rotation, b.Rotation, 1e-3f) &&
         Same(a.Half, b.Half, 1e-4f) && std::fabs(a.Radius - b.Radius) < 1e-4f && Same(a.Scale, b.Scale, 1e-4f);
}

}  // namespace

Body::Body() = default;
Body::~Body() = default;
Link::Link(engine::Joint* joint) : Joint(joint) {}
Link::~Link() = default;

void Body::Build() {
  // Kept to the end for its speeds and forces alone, as its shapes go in the next line.
  std::unique_ptr<btRigidBody> old = std::move(Bullet);
  Shapes.clear();
  Rebuild = false;

  const Pose place = PoseOf(Object);
  static std::vector<Pose> frames;
  frames.clear();
  Vec3 middle;
  float whole = 0;
  for (PlacedCollider* part : Parts) {
    ColliderTree::Place(*part);
    // Noted after Place, which raises Placings; otherwise CheckParts would look at the part again
    // for nothing.
    part->Built = part->Placings;
    part->InBody = SeenFrom(place, part->World);
    Shapes.push_back(Make(part->InBody, Dynamic, frames.emplace_back()));
    Shapes.back()->setUserPointer(part);
    Vec3 size = part->InBody.Box().Extents;
    // Half measures do, as only the ratio counts: volumes of 1 and 3 at x = 0 and 4 put the middle
    // at 3. The lower bound keeps `whole` above zero for flat parts.
    float volume = std::max(size.x * size.y * size.z, 1e-9f);
    middle += frames.back().Position * volume;
    whole += volume;
  }
  if (Parts.empty()) {
    Frame = {};
    Shapes.push_back(std::make_unique<btSphereShape>(0.1f));
  } else if (Parts.size() == 1) {
    Frame = frames[0];
  } else {
    Frame = {middle / whole, Quat::Identity, Vec3::One};
    auto compound = std::make_unique<btCompoundShape>(true, int(frames.size()));
    for (size_t i = 0; i < frames.size(); ++i)
      compound->addChildShape(TransformOf(Frame.Inverse() * frames[i]), Shapes[i].get());
    // The compound doesn't own its children, so Shapes keeps them. It goes last, because back() is
    // taken as the whole shape.
    Shapes.push_back(std::move(compound));
  }

  btCollisionShape* shape = Shapes.back().get();
  btVector3 inertia(0, 0, 0);
  Mass = Dynamic ? std::max(Rigid->Mass, 1e-3f) : 0;
  if (Dynamic) shape->calculateLocalInertia(Mass, inertia);
  btRigidBody::btRigidBodyConstructionInfo info(Mass, nullptr, shape, inertia);
  // A dynamic body starts from To, as its object may show a pose between steps; To must be set
  // before.
  info.m_startWorldTransform = TransformOf((Dynamic ? To : place) * Frame);
  Bullet = std::make_unique<btRigidBody>(info);
  Bullet->setUserPointer(this);
  Bullet->setFlags(BT_DISABLE_WORLD_GRAVITY | BT_ENABLE_GYROSCOPIC_FORCE_IMPLICIT_BODY);
  if (!Dynamic) {
    bool surface = shape->getShapeType() == SCALED_TRIANGLE_MESH_SHAPE_PROXYTYPE;
    // Replaces the static flag that Bullet sets for a mass of 0.
    Bullet->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT |
                              (surface ? btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK : 0));
  } else if (old) {  // it goes on as before
    Bullet->setLinearVelocity(old->getLinearVelocity());
    Bullet->setAngularVelocity(old->getAngularVelocity());
    Bullet->applyCentralForce(old->getTotalForce());
    Bullet->applyTorque(old->getTotalTorque());
  }
}

void Body::CheckParts() {
  Pose place;
  bool known = false;
  for (PlacedCollider* part : Parts) {
    if (part->Built == part->Placings) continue;
    part->Built = part->Placings;
    if (!known) place = PoseOf(Object), known = true;
    // InBody stays as Build left it, so small shifts add up until they count. An object that moves
    // with all its parts changes nothing here.
    Rebuild |= !Same(SeenFrom(place, part->World), part->InBody);
  }
}

void Body::TakeWritten(bool jump) {
  uint32_t version = Object->PoseVersion();
  if (version == Version) return;
  Pose now = PoseOf(Object);
  // Place and turn are taken separately: code that only moves a body leaves its simulated turn
  // alone.
  bool moved = !Same(now.Position, Written.Position, 1e-5f), turned = !Same(now.Rotation, Written.Rotation, 1e-5f);
  Version = version;
  Written = now;
  if (moved) {
    To.Position = now.Position;
    if (jump) From.Position = now.Position;
  }
  if (turned) {
    To.Rotation = now.Rotation;
    if (jump) From.Rotation = now.Rotation;
  }
  Put |= moved || turned;
}

}  // namespace engine::detail
