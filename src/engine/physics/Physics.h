#pragma once

#include <span>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"

namespace engine {

// What a cast met.
struct RayHit {
  Vec3 Point, Normal;
  float Distance = 0;  // travelled by the ray, or by the sphere's centre
  Ref<engine::Collider> Collider;

  Object* Self() const { return Collider->Self(); }  // the collider's object
  // The body's object, or the collider's own where it has no body.
  Object* Target() const { return Collider->Target(); }
  Rigidbody* Body() const { return Collider->Body(); }
  PhysicsMaterial* Material() const { return Collider->Material.Get(); }
};

enum class Triggers { Hit, Ignore };
constexpr auto EnumNames(Triggers) { return std::to_array<EnumName>({{"Hit", 0}, {"Ignore", 1}}); }

// Queries and settings of the physical world.
//
// Queries find every enabled collider on the wanted layers, and triggers too unless told otherwise. Casts leave out
// layer 2 (IgnoreRaycast) by default, where pure trigger volumes stand; overlaps look at all layers. A collider that is
// switched off or on counts at once. Moved objects are found where they stood when the running step of the frame began;
// who moves things and casts in the same step calls SyncTransforms in between. Changed measures of a collider count
// from the next frame on. Outside a running frame every query sees the very moment.
//
// Surfaces are hit from outside: a ray that starts inside a solid form passes out of it, and the back of a mesh lets it
// through. None of the queries with a buffer allocates.
class Physics {
 public:
  static Vec3 Gravity;

  // The nearest hit. The direction needs no length of 1.
  static bool Raycast(Vec3 origin, Vec3 direction, RayHit& hit, float distance = INFINITY,
                      LayerMask layers = LayerMask::Default, Triggers triggers = Triggers::Hit);
  // Only whether there is one.
  static bool Raycast(Vec3 origin, Vec3 direction, float distance = INFINITY, LayerMask layers = LayerMask::Default,
                      Triggers triggers = Triggers::Hit);
  // One hit for each collider, the nearest first. When there are more than the buffer holds, it is filled with the
  // nearest.
  static int RaycastAll(Vec3 origin, Vec3 direction, std::span<RayHit> hits, float distance = INFINITY,
                        LayerMask layers = LayerMask::Default, Triggers triggers = Triggers::Hit);

  // The first thing that a moving sphere touches. What it overlaps at the start doesn't count; of a mesh, those
  // triangles.
  static bool SphereCast(Vec3 origin, float radius, Vec3 direction, RayHit& hit, float distance = INFINITY,
                         LayerMask layers = LayerMask::Default, Triggers triggers = Triggers::Hit);
  // All that it touches. What it overlaps at the start does count here: with distance 0, the start as its point and the
  // way back as its normal.
  static int SphereCastAll(Vec3 origin, float radius, Vec3 direction, std::span<RayHit> hits, float distance = INFINITY,
                           LayerMask layers = LayerMask::Default, Triggers triggers = Triggers::Hit);

  // Colliders that touch a sphere or box, the oldest first. The buffered form returns how many it wrote.
  static std::vector<Collider*> OverlapSphere(Vec3 center, float radius, LayerMask layers = LayerMask::All,
                                              Triggers triggers = Triggers::Hit);
  static int OverlapSphere(Vec3 center, float radius, std::span<Collider*> found, LayerMask layers = LayerMask::All,
                           Triggers triggers = Triggers::Hit);
  static std::vector<Collider*> OverlapBox(Vec3 center, Vec3 halfSize, Quat rotation = Quat::Identity,
                                           LayerMask layers = LayerMask::All, Triggers triggers = Triggers::Hit);
  static bool CheckSphere(Vec3 center, float radius, LayerMask layers = LayerMask::Default,
                          Triggers triggers = Triggers::Hit);

  // Takes over every pose that code or animation changed.
  static void SyncTransforms();

  // Lets two colliders pass through each other from now on, or no longer.
  static void IgnoreCollision(const Collider* a, const Collider* b, bool ignore = true);
};

}  // namespace engine
