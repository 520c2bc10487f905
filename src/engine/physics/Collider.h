#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/data/Assets.h"
#include "engine/data/ModelKey.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"

namespace engine {

class Rigidbody;
namespace detail {
struct PlacedCollider;
struct Form;
class TriangleMesh;
}  // namespace detail

// What a surface is like. Shared and compared by identity: a hit names its surface's material, and effects go by that.
class PhysicsMaterial : public DataAsset {
 public:
  float Friction = 0.6f;  // 0 is ice; two surfaces together have the geometric mean of theirs
  float Bounce = 0;       // share of the speed that comes back, 0 to 1; the bouncier surface decides
  std::string Surface;    // "Metal": what people call it

  static void Describe(Type<PhysicsMaterial>& type);
};

// Gives an object a form that bodies bump into and that queries find. Its measures are metres in the object's space and
// follow the object's scale; all of them may be changed at any time.
//
// A collider belongs to the nearest Rigidbody at or above its object, and moves with it as one piece. Without one it
// stands still, or is carried about by whoever moves its object.
class Collider : public Component {
 public:
  bool Trigger = false;           // stops nothing, but notices what touches it (see Rigidbody.h for the notices)
  Ref<PhysicsMaterial> Material;  // none: a plain surface
  Vec3 Center;

  Rigidbody* Body() const;        // the body that it belongs to, or null
  Object* Target() const;         // what a hit is about: the body's object, or its own where it has no body
  engine::Bounds Bounds() const;  // in the world, for the object's pose of this moment
  void SetTrigger(bool trigger) { Trigger = trigger; }

  // Adds the surface as triangles in world space, outsides counter-clockwise by the cross product.
  void AddTriangles(std::vector<Vec3>& vertices, std::vector<uint32_t>& indices) const;

  static void Describe(Type<Collider>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

  // The numbers that the form depends on, besides Center: so that a change of them is noticed.
  Collider(const float* measures, int count) : _measures(measures), _count(count) {}
  virtual detail::Form LocalForm(Vec3 scale) const = 0;  // relative to the object, which has that scale
  void Reshape() { _known[0] = NAN; }

 private:
  friend class ColliderTree;
  detail::Form World() const;
  bool Reshaped();  // since it was asked last

  const float* _measures;
  int _count;
  float _known[6] = {NAN};
  detail::PlacedCollider* _placed = nullptr;  // while enabled
};

class BoxCollider : public Collider {
 public:
  Vec3 Size = Vec3::One;

  BoxCollider() : Collider(&Size.x, 3) {}
  static void Describe(Type<BoxCollider>& type);

 protected:
  detail::Form LocalForm(Vec3 scale) const override;
};

// Stays round: the largest part of the scale counts.
class SphereCollider : public Collider {
 public:
  float Radius = 0.5f;

  SphereCollider() : Collider(&Radius, 1) {}
  static void Describe(Type<SphereCollider>& type);

 protected:
  detail::Form LocalForm(Vec3 scale) const override;
};

enum class Axis { X, Y, Z };
constexpr auto EnumNames(Axis) { return std::to_array<EnumName>({{"X", 0}, {"Y", 1}, {"Z", 2}}); }

class CapsuleCollider : public Collider {
 public:
  float Radius = 0.5f;
  float Height = 2;  // from end to end, the round caps included
  Axis Direction = Axis::Y;

  CapsuleCollider() : Collider(&Radius, 2) {}
  static void Describe(Type<CapsuleCollider>& type);

 protected:
  detail::Form LocalForm(Vec3 scale) const override;
};

// The surface of a model, or of a mesh made at run time. Only its outside is hit. Convex takes the hull instead, which
// is solid; on a simulated body a mesh always counts as its hull.
class MeshCollider : public Collider {
 public:
  ModelKey Model;
  std::string Node;  // only what hangs at this node of the model, in the node's own space; empty: all of it
  bool Convex = false;

  MeshCollider() : Collider(nullptr, 0) {}
  void SetMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices);  // instead of Model

  static void Describe(Type<MeshCollider>& type);

 protected:
  detail::Form LocalForm(Vec3 scale) const override;

 private:
  mutable std::shared_ptr<const detail::TriangleMesh> _mesh;  // of Model, once it was needed
};

// Where two bodies touch.
struct Contact {
  Vec3 Point, Normal;  // the normal points from the other side to this one
  Vec3 Impulse;        // what this side received in this step, newton seconds
  Ref<Collider> Own, Other;
};

// What OnCollisionEnter, -Stay and -Exit are told.
struct Collision {
  Ref<engine::Collider> Collider;     // the other side's
  Ref<Object> Other;                  // the other body's object, or the collider's own where it has no body
  Vec3 RelativeVelocity;              // of this side against the other before they met, metres a second
  std::span<const Contact> Contacts;  // valid during the call; none at the exit
};

}  // namespace engine
