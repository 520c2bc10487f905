/*
 * Works out the form of a collider in the world and the body that it belongs to. Each kind gives
 * its LocalForm with the object's scale already in it, and World adds the object's turn and place;
 * bounds and triangles come from that. While enabled, a collider is listed in ColliderTree, which
 * asks Reshaped whether the form must be placed anew.
 */
#include "engine/physics/Collider.h"

#include <algorithm>

#include "engine/physics/ColliderTree.h"
#include "engine/physics/Rigidbody.h"

namespace engine {

using detail::Form;

void PhysicsMaterial::Describe(Type<PhysicsMaterial>& type) {
  type.Field("Friction", &PhysicsMaterial::Friction);
  type.Field("Bounce", &PhysicsMaterial::Bounce);
  type.Field("Surface", &PhysicsMaterial::Surface);
}

void Collider::Describe(Type<Collider>& type) {
  type.Field("Trigger", &Collider::Trigger);
  type.Field("Material", &Collider::Material);
  type.Field("Center", &Collider::Center);
  type.Operation("SetTrigger", &Collider::SetTrigger);
}

// Only lists it: the next Sync finds it marked as moved and places it.
void Collider::OnEnable() { ColliderTree::Add(this); }
void Collider::OnDisable() { ColliderTree::Remove(this); }

Rigidbody* Collider::Body() const {
  // A disabled Rigidbody is passed over, and an enabled one further up takes the collider.
  for (const Object* at = Self(); at; at = at->Parent())
    if (auto* body = at->Get<Rigidbody>(); body && body->Enabled()) return body;
  return nullptr;
}

Object* Collider::Target() const {
  Rigidbody* body = Body();
  return body ? body->Self() : Self();
}

Form Collider::World() const {
  const Pose& pose = Self()->World();
  Form form = LocalForm(pose.Scale);
  // The scale is in form.Position already: an unturned object at x = 10 with scale 2 and a Center
  // of 1 gives 12.
  form.Position = pose.Position + pose.Rotation * form.Position;
  form.Rotation = pose.Rotation * form.Rotation;
  return form;
}

Bounds Collider::Bounds() const { return World().Box(); }

void Collider::AddTriangles(std::vector<Vec3>& vertices, std::vector<uint32_t>& indices) const {
  detail::AddTriangles(World(), vertices, indices);
}

// Asking also notes the new values, so a second caller would take the change away from
// ColliderTree. The NAN that Reshape writes equals nothing, which makes the next answer true.
bool Collider::Reshaped() {
  // Reads the measures as an array: for the capsule, Height must directly follow Radius.
  auto measure = [&](int i) { return i < _count ? _measures[i] : 0; };
  const float now[6] = {Center.x, Center.y, Center.z, measure(0), measure(1), measure(2)};
  if (std::equal(now, now + 6, _known)) return false;
  std::copy(now, now + 6, _known);
  return true;
}

// --- forms -----------------------------------------------------------------------------------------------------------
static Vec3 Positive(Vec3 v) { return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)}; }

void BoxCollider::Describe(Type<BoxCollider>& type) {
  type.Base<Collider>();
  type.Field("Size", &BoxCollider::Size);
}

Form BoxCollider::LocalForm(Vec3 scale) const {
  // A negative scale mirrors the centre, but the half measures stay positive.
  return {.Position = Center * scale, .Rotation = {}, .Half = Positive(Size * scale) / 2};
}

void SphereCollider::Describe(Type<SphereCollider>& type) {
  type.Base<Collider>();
  type.Field("Radius", &SphereCollider::Radius);
}

Form SphereCollider::LocalForm(Vec3 scale) const {
  Vec3 size = Positive(scale);
  return {.Position = Center * scale,
          .Rotation = {},
          .Half = {},
          .Radius = std::fabs(Radius) * std::max({size.x, size.y, size.z})};
}

void CapsuleCollider::Describe(Type<CapsuleCollider>& type) {
  type.Base<Collider>();
  type.Field("Radius", &CapsuleCollider::Radius);
  type.Field("Height", &CapsuleCollider::Height);
  type.Field("Direction", &CapsuleCollider::Direction);
}

Form CapsuleCollider::LocalForm(Vec3 scale) const {
  Vec3 size = Positive(scale);
  float along = Direction == Axis::X ? size.x : Direction == Axis::Y ? size.y : size.z;
  float across = Direction == Axis::X   ? std::max(size.y, size.z)
                 : Direction == Axis::Y ? std::max(size.x, size.z)
                                        : std::max(size.x, size.y);
  float radius = std::fabs(Radius) * across;
  constexpr float Half = 0.70710678f;  // of a quarter turn that lays the capsule's own axis, y, down
  // About z for X and about x for Z. Both ends are alike, so the sense of the turn doesn't matter.
  Quat turn = Direction == Axis::X ? Quat{0, 0, Half, Half} : Direction == Axis::Z ? Quat{Half, 0, 0, Half} : Quat();
  // Half.y is the straight part without the caps: unscaled, Height 2 and Radius 0.5 leave 0.5.
  // Height 0.8 would give -0.1, which becomes 0, a ball.
  return {.Position = Center * scale,
          .Rotation = turn,
          .Half = {0, std::max(std::fabs(Height) * along / 2 - radius, 0.f), 0},
          .Radius = radius};
}

void MeshCollider::Describe(Type<MeshCollider>& type) {
  type.Base<Collider>();
  type.Field("Model", &MeshCollider::Model);
  type.Field("Node", &MeshCollider::Node);
  type.Field("Convex", &MeshCollider::Convex);
}

void MeshCollider::SetMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices) {
  // With Model empty, LocalForm loads nothing over this mesh. Convex is read here, so it must be
  // set before the call.
  Model.clear();
  _mesh = indices.empty() ? nullptr
                          : std::make_shared<detail::TriangleMesh>(std::move(vertices), std::move(indices), Convex);
  // No measures are watched for a mesh, so the change has to be announced.
  Reshape();
}

Form MeshCollider::LocalForm(Vec3 scale) const {
  // While Load gives null, the next call tries again; ColliderTree::Place brings that about for an
  // empty form.
  if (!Model.empty() && !_mesh) _mesh = detail::TriangleMesh::Load(Model, Node, Convex);
  return {.Position = Center * scale, .Rotation = {}, .Half = {}, .Radius = 0, .Mesh = _mesh.get(), .Scale = scale};
}

}  // namespace engine
