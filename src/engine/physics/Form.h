#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"

class btBvhTriangleMeshShape;
class btTriangleIndexVertexArray;
struct btTriangleInfoMap;

// The geometry behind colliders: forms in space, and how rays, spheres and other forms meet them. For this room's own
// use.
namespace engine::detail {

// Between this engine's numbers and Bullet's, which are metres in the same axes: ToBullet<btVector3>(point).
template <class V>
V ToBullet(Vec3 v) {
  return V(v.x, v.y, v.z);
}
template <class Q>
Q ToBullet(Quat q) {
  return Q(q.x, q.y, q.z, q.w);
}
template <class V>
Vec3 PointOf(const V& v) {
  return {v.x(), v.y(), v.z()};
}
template <class Q>
Quat TurnOf(const Q& q) {
  return {q.x(), q.y(), q.z(), q.w()};
}

// Triangles ready for search, shared by all colliders of the same model.
class TriangleMesh {
 public:
  struct Plane {
    Vec3 Normal;
    float Offset;  // of its points along the normal
  };

  // With `convex`, the hull of the vertices.
  TriangleMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices, bool convex);
  ~TriangleMesh();

  // The triangles of a model, or of what hangs at one of its nodes. Null, with a message, when there is no such thing.
  static std::shared_ptr<const TriangleMesh> Load(const std::string& model, const std::string& node, bool convex);

  std::vector<Vec3> Vertices;
  std::vector<uint32_t> Indices;
  std::vector<Plane> Planes;  // of a hull; empty otherwise
  Bounds Box;

  std::unique_ptr<btTriangleIndexVertexArray> Array;
  std::unique_ptr<btBvhTriangleMeshShape> Tree;  // none for a hull
  std::unique_ptr<btTriangleInfoMap> Edges;      // lets bodies slide over the seams between triangles
};

// A box with round edges, or a mesh. A sphere is a box of size 0, a capsule one that is only high.
struct Form {
  Vec3 Position;
  Quat Rotation;
  Vec3 Half;  // half the size of the box within the round edge
  float Radius = 0;
  const TriangleMesh* Mesh = nullptr;
  Vec3 Scale = Vec3::One;  // of the mesh

  Vec3 ToLocal(Vec3 point) const { return Rotation.Inverse() * (point - Position); }
  Vec3 ToWorld(Vec3 point) const { return Position + Rotation * point; }
  Bounds Box() const;
  bool Solid() const { return !Mesh || !Mesh->Planes.empty(); }
  bool Empty() const { return !Mesh && Radius <= 0 && Half == Vec3(); }
};

struct Line {
  Vec3 Origin, Direction;  // the direction has a length of 1
};

// Where a line first enters the form, if that is nearer than `distance`, which then becomes the way to it.
bool Cast(const Form& form, const Line& line, float& distance, Vec3& normal);
// The same for a sphere. What it overlaps at the start is left out. `point` is where it touches.
bool Cast(const Form& form, const Line& line, float radius, float& distance, Vec3& point, Vec3& normal);

bool Touches(const Form& form, Vec3 center, float radius);
bool Touch(const Form& a, const Form& b);

void AddTriangles(const Form& form, std::vector<Vec3>& vertices, std::vector<uint32_t>& indices);

}  // namespace engine::detail
