/*
 * Answers geometric questions about forms: where a ray or a moving sphere first meets one, whether
 * two of them overlap, how large they are and which triangles draw them. The public functions
 * carry the line or point into the form's own space, pick a way by kind (bare box, round box, hull
 * or triangle surface) and turn the results back into the world. Hulls are tested by their planes
 * and triangles, surfaces through Bullet's tree, which hands over the triangles near a box or
 * line. Casts shorten the caller's `distance` at a hit, so one variable can pass through many
 * tests and end with the nearest.
 */
#include "engine/physics/Form.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btConvexPointCloudShape.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <LinearMath/btConvexHullComputer.h>
#include <btBulletCollisionCommon.h>

#include <algorithm>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/data/ModelFile.h"

namespace engine::detail {

// --- meshes ----------------------------------------------------------------------------------------------------------
TriangleMesh::TriangleMesh(std::vector<Vec3> vertices, std::vector<uint32_t> indices, bool convex)
    : Vertices(std::move(vertices)), Indices(std::move(indices)) {
  // The given triangles are dropped for a hull: its corners and faces are made anew from the
  // vertices alone. There has to be at least one vertex, since the address of the first is taken
  // here and the box below starts from it.
  if (convex) {
    btConvexHullComputer hull;
    hull.compute(&Vertices[0].x, sizeof(Vec3), int(Vertices.size()), 0, 0);
    Vertices.clear();
    Indices.clear();
    for (int i = 0; i < hull.vertices.size(); ++i) Vertices.push_back(PointOf(hull.vertices[i]));
    for (int face = 0; face < hull.faces.size(); ++face) {
      const btConvexHullComputer::Edge* first = &hull.edges[hull.faces[face]];
      auto start = uint32_t(first->getSourceVertex());
      // Cuts a face into a fan around its first corner. A face with the corners s, p, q, r gives
      // (s, p, q) and (s, q, r); the walk ends at the edge that leads back to s, which would add a
      // triangle without area.
      for (const auto* edge = first->getNextEdgeOfFace(); uint32_t(edge->getTargetVertex()) != start;
           edge = edge->getNextEdgeOfFace())
        Indices.insert(Indices.end(), {start, uint32_t(edge->getSourceVertex()), uint32_t(edge->getTargetVertex())});
    }
    // The mean of the corners lies within the hull, so it tells which side of a face is the inner
    // one. A triangle whose normal points towards it has two corners swapped, and afterwards the
    // normals lead outwards.
    Vec3 middle;
    for (Vec3 vertex : Vertices) middle += vertex / float(Vertices.size());
    for (size_t i = 0; i < Indices.size(); i += 3) {
      Vec3 a = Vertices[Indices[i]], b = Vertices[Indices[i + 1]], c = Vertices[Indices[i + 2]];
      Vec3 normal = Cross(b - a, c - a).Normalized();
      if (Dot(normal, a - middle) < 0) {
        std::swap(Indices[i + 1], Indices[i + 2]);
        normal = -normal;
      }
      // A triangle too thin to have a normal bounds nothing and gets no plane. For the others, a
      // point p is on the inner side when Dot(Normal, p) <= Offset. Form::Solid() goes by this
      // list: a mesh without planes counts as a surface.
      if (normal != Vec3()) Planes.push_back({normal, Dot(normal, a)});
    }
  }
  // Starts from a vertex and not from zero, or the box of a mesh far from its origin would reach
  // back to the origin.
  Vec3 low = Vertices[0], high = Vertices[0];
  for (Vec3 vertex : Vertices) {
    low = {std::min(low.x, vertex.x), std::min(low.y, vertex.y), std::min(low.z, vertex.z)};
    high = {std::max(high.x, vertex.x), std::max(high.y, vertex.y), std::max(high.z, vertex.z)};
  }
  Box = Bounds::Of(low, high);
  if (!convex) {
    // Bullet copies neither list: the array points into Indices and Vertices, and the tree points
    // to the array. The two vectors must not grow or be replaced from here on.
    Array = std::make_unique<btTriangleIndexVertexArray>(int(Indices.size() / 3),
                                                         reinterpret_cast<int*>(Indices.data()), int(3 * sizeof(int)),
                                                         int(Vertices.size()), &Vertices[0].x, int(sizeof(Vec3)));
    Tree = std::make_unique<btBvhTriangleMeshShape>(Array.get(), true);
    Edges = std::make_unique<btTriangleInfoMap>();
    // Also hangs the map on the tree's shape, which keeps a plain pointer to it, so both have to
    // live equally long.
    btGenerateInternalEdgeInfo(Tree.get(), Edges.get());
  }
}

// Stands here because the header only declares the Bullet types, and the unique pointers need them
// complete to delete them.
TriangleMesh::~TriangleMesh() = default;

// Keeps each result under model, node and kind, so a hull and a surface of one node are two
// entries. The entry is made before the loading: a failure leaves null in it, and later requests
// get that null at once, without trying or logging again.
std::shared_ptr<const TriangleMesh> TriangleMesh::Load(const std::string& model, const std::string& node, bool convex) {
  static std::unordered_map<std::string, std::shared_ptr<const TriangleMesh>> loaded;
  std::string key = model + "|" + node + (convex ? "|hull" : "");
  auto [at, isNew] = loaded.try_emplace(key);
  if (!isNew) return at->second;
  std::shared_ptr<const ModelFile> file = ModelFile::Load(model);
  if (!file) return nullptr;
  int root = node.empty() ? -1 : file->FindNode(node);
  if (!node.empty() && root < 0) {
    Log::Error(format("The model \"{}\" has no node \"{}\" to make a collider from", model, node));
    return nullptr;
  }
  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;
  std::vector<Pose> poses(file->Nodes.size());
  std::vector<bool> wanted(file->Nodes.size());
  // One pass is enough because a node reads the pose and the mark of its parent, which needs
  // parents to stand before their children in the list.
  for (size_t i = 0; i < file->Nodes.size(); ++i) {
    const ModelFile::Node& each = file->Nodes[i];
    bool below = each.Parent >= 0 && wanted[size_t(each.Parent)];
    wanted[i] = root < 0 || int(i) == root || below;
    if (!wanted[i]) continue;
    // The chosen node keeps the pose of rest that it was given above, so the triangles come out in
    // that node's own space and its place in the model doesn't count. For a whole model, nodes
    // without a parent start from their local pose.
    if (int(i) != root) poses[i] = each.Parent >= 0 ? poses[size_t(each.Parent)] * each.Local : each.Local;
    for (int number : each.Meshes) {
      const ModelFile::Mesh& mesh = file->Meshes[size_t(number)];
      // Indices count from the start of their own mesh. When 100 vertices are there already, index
      // 2 of the next mesh becomes 102.
      auto first = uint32_t(vertices.size());
      for (const ModelFile::Vertex& vertex : mesh.Vertices) vertices.push_back(poses[i].Point(vertex.Position));
      for (uint32_t index : mesh.Indices) indices.push_back(first + index);
    }
  }
  if (indices.empty()) {
    Log::Error(format("The model \"{}\" has no triangles to make a collider from", key));
    return nullptr;
  }
  return at->second = std::make_shared<TriangleMesh>(std::move(vertices), std::move(indices), convex);
}

// --- small geometry --------------------------------------------------------------------------------------------------
namespace {

btVector3 Point(Vec3 v) { return ToBullet<btVector3>(v); }
Vec3 Divided(Vec3 a, Vec3 b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }
Vec3 Size(Vec3 v) { return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)}; }
// The point of a box around the origin that is nearest to v; a v inside comes back unchanged,
// which makes the distance 0. For round forms the box is the core within the round edge.
Vec3 Clamped(Vec3 v, Vec3 half) {
  return {Clamp(v.x, -half.x, half.x), Clamp(v.y, -half.y, half.y), Clamp(v.z, -half.z, half.z)};
}

struct Triangle {
  Vec3 A, B, C;
};

// Finds which part of the triangle faces p: first the corners, then the edges, then the inside.
// The values va, vb and vc are the weights of the corners, not yet divided by their sum; one that
// isn't positive puts p beyond the opposite edge.
Vec3 Nearest(const Triangle& triangle, Vec3 p) {
  const auto& [a, b, c] = triangle;
  Vec3 ab = b - a, ac = c - a, ap = p - a, bp = p - b, cp = p - c;
  float d1 = Dot(ab, ap), d2 = Dot(ac, ap);
  if (d1 <= 0 && d2 <= 0) return a;
  float d3 = Dot(ab, bp), d4 = Dot(ac, bp);
  if (d3 >= 0 && d4 <= d3) return b;
  float vc = d1 * d4 - d3 * d2;
  // For a = (0, 0, 0), b = (1, 0, 0), c = (0, 1, 0) and p = (0.25, -1, 0), d1 is 0.25, d3 is -0.75
  // and vc is -1: the answer lies 0.25 / (0.25 + 0.75), a quarter of the way from a to b.
  if (vc <= 0 && d1 >= 0 && d3 <= 0) return a + ab * (d1 / (d1 - d3));
  float d5 = Dot(ab, cp), d6 = Dot(ac, cp);
  if (d6 >= 0 && d5 <= d6) return c;
  float vb = d5 * d2 - d1 * d6;
  if (vb <= 0 && d2 >= 0 && d6 <= 0) return a + ac * (d2 / (d2 - d6));
  float va = d3 * d6 - d5 * d4;
  if (va <= 0 && d4 >= d3 && d5 >= d6) return b + (c - b) * ((d4 - d3) / ((d4 - d3) + (d5 - d6)));
  // With the same triangle and p = (0.25, 0.25, 1), va is 0.5 and vb and vc are 0.25 each, which
  // gives (0.25, 0.25, 0), straight below p.
  return a + ab * (vb / (va + vb + vc)) + ac * (vc / (va + vb + vc));
}

Vec3 Nearest(const TriangleMesh& hull, Vec3 scale, Vec3 p) {
  // Scaling doesn't change what is inside, so that test can use the planes of the unscaled hull.
  // It does change distances, so the nearest point is looked for on scaled triangles. No part of
  // the scale may be 0; the callers check that.
  Vec3 unscaled = Divided(p, scale);
  bool inside = true;
  for (const auto& plane : hull.Planes) inside &= Dot(plane.Normal, unscaled) <= plane.Offset;
  if (inside) return p;
  Vec3 best;
  float least = INFINITY;
  for (size_t i = 0; i < hull.Indices.size(); i += 3) {
    Triangle triangle{hull.Vertices[hull.Indices[i]] * scale, hull.Vertices[hull.Indices[i + 1]] * scale,
                      hull.Vertices[hull.Indices[i + 2]] * scale};
    Vec3 point = Nearest(triangle, p);
    float distance = (point - p).SqrLength();
    if (distance < least) least = distance, best = point;
  }
  return best;
}

// Moves a ball along a line until it touches something convex: Newton's method on the gap, which never goes too far.
template <class NearestPoint>
bool March(const Line& line, float radius, float& distance, Vec3& point, Vec3& normal, NearestPoint nearest) {
  // The steps between neighbouring floats grow with the coordinates, and so does the gap that
  // counts as touching: where they add up to 100, it is 4e-5 instead of 2e-5.
  const float close = 2e-5f + 2e-7f * (std::fabs(line.Origin.x) + std::fabs(line.Origin.y) + std::fabs(line.Origin.z));
  float way = 0;
  for (int i = 0; i < 40; ++i) {
    Vec3 at = line.Origin + line.Direction * way;
    Vec3 touched = nearest(at), away = at - touched;
    float length = away.Length(), gap = length - radius;
    // A start within reach counts as a miss. This also guards the divisions by `length` below,
    // which would be 0 for a centre that lies on the form or in it.
    if (i == 0 && gap <= 0) return false;
    float closing = -Dot(line.Direction, away) / length;
    // `closing` is how much the gap shrinks for each unit of way. The gap to something convex
    // doesn't shrink again once it has stopped shrinking, so moving alongside or away means a
    // miss.
    if (closing <= 1e-6f) return false;
    if (gap <= close) {
      distance = way;
      point = touched;
      normal = away / length;
      return true;
    }
    // A ball of radius 0.5 that starts 3 before a wall and heads straight for it has a gap of 2.5
    // and a closing of 1: it goes 2.5 at once, and the next round finds it touching. On a slanting
    // way it takes more rounds; after 40 it counts as a miss.
    way += gap / closing;
    if (way >= distance) return false;
  }
  return false;
}

// Cuts the line with the three pairs of faces: it is inside from the last entry to the first exit.
// With half sizes of 1, a start at x = -3 and the direction +x, it enters at 2 and leaves at 4, so
// `distance` becomes 2 and the normal -x.
bool CastBox(Vec3 half, const Line& line, float& distance, Vec3& normal) {
  float enter = -INFINITY, leave = distance;
  Vec3 face;
  auto slab = [&](float origin, float direction, float size, Vec3 axis) {
    if (std::fabs(direction) < 1e-9f) return std::fabs(origin) <= size;
    float side = direction > 0 ? -size : size;
    float near = (side - origin) / direction, far = (-side - origin) / direction;
    if (near > enter) {
      enter = near;
      face = axis * (direction > 0 ? -1.f : 1.f);
    }
    leave = std::min(leave, far);
    return enter <= leave;
  };
  // A negative `enter` means that the line starts inside the box or past it, and neither is a hit.
  if (!slab(line.Origin.x, line.Direction.x, half.x, Vec3::Right) ||
      !slab(line.Origin.y, line.Direction.y, half.y, Vec3::Up) ||
      !slab(line.Origin.z, line.Direction.z, half.z, Vec3::Forward) || enter < 0 || enter >= distance)
    return false;
  distance = enter;
  normal = face;
  return true;
}

// Cuts the line with the planes as CastBox does with its faces. For a plane at height 1 with its
// normal up, a line that starts at 4 and goes straight down has a height of 3 and sinks by 1, so
// it enters at 3. `normal` is set along the way and means something only when the answer is true.
bool CastHull(const TriangleMesh& hull, const Line& line, float& distance, Vec3& normal) {
  float enter = -INFINITY, leave = distance;
  for (const auto& plane : hull.Planes) {
    float height = Dot(plane.Normal, line.Origin) - plane.Offset, sinking = -Dot(plane.Normal, line.Direction);
    // A line parallel to a plane stays on one side of it: outside it misses the whole hull, inside
    // this plane sets no bound.
    if (std::fabs(sinking) < 1e-12f) {
      if (height > 0) return false;
    } else if (sinking > 0) {
      if (height / sinking > enter) enter = height / sinking, normal = plane.Normal;
    } else {
      leave = std::min(leave, height / sinking);
    }
    if (enter > leave) return false;
  }
  if (enter < 0 || enter >= distance) return false;
  distance = enter;
  return true;
}

// Calls a function for each triangle that Bullet finds.
template <class Function>
struct Each : btTriangleCallback {
  // A copy of the function, but what that caught by reference still belongs to the caller: this is
  // how `hit` and `distance` come back from Bullet's search.
  Function Call;
  explicit Each(Function call) : Call(call) {}
  void processTriangle(btVector3* corners, int, int) override {
    Call({PointOf(corners[0]), PointOf(corners[1]), PointOf(corners[2])});
  }
};

// The part of a line that passes through a box: false when it doesn't.
bool Clip(const Bounds& box, const Line& line, float distance, float& from, float& to) {
  // Unlike in CastBox, a line that starts inside counts, with `from` staying 0. For extents of 1,
  // a start at x = -3, the direction +x and a distance of 3, the part is 2 to 3.
  from = 0;
  to = distance;
  auto slab = [&](float origin, float direction, float size) {
    if (std::fabs(direction) < 1e-9f) return std::fabs(origin) <= size;
    float a = (-size - origin) / direction, b = (size - origin) / direction;
    from = std::max(from, std::min(a, b));
    to = std::min(to, std::max(a, b));
    return from <= to;
  };
  Vec3 origin = line.Origin - box.Center;
  return slab(origin.x, line.Direction.x, box.Extents.x) && slab(origin.y, line.Direction.y, box.Extents.y) &&
         slab(origin.z, line.Direction.z, box.Extents.z);
}

// A level floor has a box of height 0, and the part of a line within it would shrink to a point,
// where rounding could lose the triangle. This little extra keeps a piece on both sides.
constexpr Vec3 Skin{1e-3f, 1e-3f, 1e-3f};

// Bullet's tree gets only the part of the line within the mesh's box, yet `way` is measured from
// the line's own start, so nothing has to be added to it. The normal comes out as long as the
// cross product; the caller brings it to length 1.
bool CastMesh(const TriangleMesh& mesh, const Line& line, float& distance, Vec3& normal) {
  float from, to;
  if (!Clip({mesh.Box.Center, mesh.Box.Extents + Skin}, line, distance, from, to)) return false;
  bool hit = false;
  Each test([&](const Triangle& triangle) {
    Vec3 ab = triangle.B - triangle.A, ac = triangle.C - triangle.A, across = Cross(line.Direction, ac);
    float facing = Dot(ab, across);
    if (facing <= 0) return;  // its back, or its edge
    Vec3 origin = line.Origin - triangle.A;
    float u = Dot(origin, across);
    // u and v are the shares of ab and ac, still multiplied by `facing`, which saves the division
    // for triangles that are missed. They are compared with `facing` instead of 1 for that reason.
    if (u < 0 || u > facing) return;
    Vec3 q = Cross(origin, ab);
    float v = Dot(line.Direction, q);
    if (v < 0 || u + v > facing) return;
    float way = Dot(ac, q) / facing;
    if (way < 0 || way >= distance) return;
    distance = way;
    normal = Cross(ab, ac);
    hit = true;
  });
  mesh.Tree->performRaycast(&test, Point(line.Origin + line.Direction * from),
                            Point(line.Origin + line.Direction * to));
  return hit;
}

bool CastMesh(const TriangleMesh& mesh, Vec3 scale, const Line& line, float radius, float& distance, Vec3& point,
              Vec3& normal) {
  float from, to;
  // The centre of the sphere is what moves along the line, so the box grows by the radius on all
  // sides. Extents take the scale without its sign, or a mirrored mesh would get negative ones.
  Vec3 grown = Vec3{radius, radius, radius} + Skin, size = Size(scale);
  if (!Clip({mesh.Box.Center * scale, mesh.Box.Extents * size + grown}, line, distance, from, to)) return false;
  // An odd number of negative scales turns the corners' order round and with it the cross product.
  // The sign puts that right, so that a mirrored mesh is still hit from its front.
  float mirrored = scale.x * scale.y * scale.z < 0 ? -1.f : 1.f;
  bool hit = false;
  Each test([&](const Triangle& found) {
    Triangle triangle{found.A * scale, found.B * scale, found.C * scale};
    if (Dot(line.Direction, Cross(triangle.B - triangle.A, triangle.C - triangle.A)) * mirrored >= 0) return;
    // The |= matters: an || would stop calling March after the first hit, and a nearer triangle
    // found later would be lost.
    hit |= March(line, radius, distance, point, normal, [&](Vec3 at) { return Nearest(triangle, at); });
  });
  // The tree holds unscaled triangles, so the way and the half size of the sphere's box are
  // divided by the scale. This only picks candidates; the measuring above is done on scaled
  // triangles.
  Vec3 half = Divided(grown, size);
  mesh.Tree->performConvexcast(&test, Point(Divided(line.Origin + line.Direction * from, scale)),
                               Point(Divided(line.Origin + line.Direction * to, scale)), Point(-half), Point(half));
  return hit;
}

// A form as Bullet's algorithm takes it, without its round edge, made in place.
struct Core {
  static constexpr size_t Largest =
      std::max({sizeof(btBoxShape), sizeof(btConvexPointCloudShape), sizeof(btTriangleShape)});
  // Room for the largest of the three shapes, so that a test asks for no memory; Bullet's vectors
  // need the alignment of 16.
  alignas(16) std::byte Memory[Largest];
  btConvexShape* Shape;
  btTransform At;
  float Radius = 0;

  explicit Core(const Form& form)
      : At(ToBullet<btQuaternion>(form.Rotation), Point(form.Position)), Radius(form.Radius) {
    if (form.Mesh) {
      // Bullet wants its own vectors: the corners are few, and this is asked rarely.
      thread_local std::vector<btVector3> corners;
      corners.clear();
      for (Vec3 corner : form.Mesh->Vertices) corners.push_back(Point(corner * form.Scale));
      Shape = new (Memory) btConvexPointCloudShape(corners.data(), int(corners.size()), btVector3(1, 1, 1), false);
    } else {
      Shape = new (Memory) btBoxShape(Point(form.Half));
    }
    // Bullet's own margin would blur the size of the core. The round edge comes in as Radius when
    // Touch compares distances.
    Shape->setMargin(0);
  }
  // The corners are in the world's space already, so the shape needs no place of its own.
  explicit Core(const Triangle& triangle) : At(btTransform::getIdentity()) {
    Shape = new (Memory) btTriangleShape(Point(triangle.A), Point(triangle.B), Point(triangle.C));
    Shape->setMargin(0);
  }
  // Shape points into this object's Memory; a copy would point into the other one's.
  Core(const Core&) = delete;
  // The shape was built in place, so its destructor has to be called by hand and nothing is freed.
  ~Core() { Shape->~btConvexShape(); }
};

bool Touch(const Core& a, const Core& b) {
  btGjkEpaSolver2::sResults results;
  btVector3 guess = b.At.getOrigin() - a.At.getOrigin();
  // The search needs a direction to start with, and two centres in the same place give none.
  if (guess.length2() < 1e-8f) guess = btVector3(1, 0, 0);
  // Distance answers false when the cores themselves overlap. Otherwise the gap may be as wide as
  // both round edges together: radii of 0.3 and 0.2 touch at 0.45.
  return !btGjkEpaSolver2::Distance(a.Shape, a.At, b.Shape, b.At, guess, results) ||
         results.distance <= a.Radius + b.Radius;
}

}  // namespace

// --- shapes ----------------------------------------------------------------------------------------------------------
Bounds Form::Box() const {
  if (!Mesh && Half.x == 0 && Half.z == 0) {  // balls and capsules: hitboxes are, and they move every frame
    // How far the middle line reaches on each axis. A capsule with Half.y 1 and radius 0.5 that
    // lies along x gets the extents (1.5, 0.5, 0.5).
    Vec3 along = Size(Rotation.Up() * Half.y);
    return {Position, along + Vec3{Radius, Radius, Radius}};
  }
  Bounds box = Mesh ? Bounds{Mesh->Box.Center * Scale, Mesh->Box.Extents * Size(Scale)} : Bounds{{}, Half};
  box = box.Placed({Position, Rotation, Vec3::One});
  // Added after the turning, since a round edge sticks out equally far in each direction.
  box.Extents += {Radius, Radius, Radius};
  return box;
}

bool Cast(const Form& form, const Line& line, float& distance, Vec3& normal) {
  Line local{form.ToLocal(line.Origin), form.Rotation.Inverse() * line.Direction};
  bool hit;
  if (form.Mesh) {
    if (form.Scale.x * form.Scale.y * form.Scale.z == 0) return false;
    // The direction is divided too and isn't made length 1 again, so ways stay those of the world.
    // At scale 2, from 10 to a face at 2: the start is 5, the face 1 and the direction 0.5, and (5
    // - 1) / 0.5 is 8.
    local = {Divided(local.Origin, form.Scale), Divided(local.Direction, form.Scale)};
    hit = form.Solid() ? CastHull(*form.Mesh, local, distance, normal) : CastMesh(*form.Mesh, local, distance, normal);
    // Normals go through a scale the opposite way to points: stretching a slope to double its
    // width along x halves the x of its normal.
    if (hit) normal = Divided(normal, form.Scale).Normalized();
  } else if (form.Radius > 0) {
    Vec3 point;
    // A ray against a round box is the same as a ball of the edge's radius against the bare box
    // within it.
    hit = March(local, form.Radius, distance, point, normal, [&](Vec3 at) { return Clamped(at, form.Half); });
  } else {
    hit = CastBox(form.Half, local, distance, normal);
  }
  if (hit) normal = form.Rotation * normal;
  return hit;
}

bool Cast(const Form& form, const Line& line, float radius, float& distance, Vec3& point, Vec3& normal) {
  Line local{form.ToLocal(line.Origin), form.Rotation.Inverse() * line.Direction};
  bool hit;
  if (!form.Mesh) {
    hit = March(local, form.Radius + radius, distance, point, normal, [&](Vec3 at) { return Clamped(at, form.Half); });
    // March gives the point on the core, and the surface lies one edge radius further out. With an
    // edge of 0.3 and a sphere of 0.2, the centre stops 0.5 from the core and the point ends 0.2
    // from the centre.
    if (hit) point += normal * form.Radius;
  } else {
    if (form.Scale.x * form.Scale.y * form.Scale.z == 0) return false;
    // Here the mesh is scaled and not the line: an uneven scale would turn the sphere into an
    // ellipsoid, and March needs a direction of length 1.
    hit = form.Solid() ? March(local, radius, distance, point, normal,
                               [&](Vec3 at) { return Nearest(*form.Mesh, form.Scale, at); })
                       : CastMesh(*form.Mesh, form.Scale, local, radius, distance, point, normal);
  }
  if (hit) {
    point = form.ToWorld(point);
    normal = form.Rotation * normal;
  }
  return hit;
}

bool Touches(const Form& form, Vec3 center, float radius) {
  Vec3 at = form.ToLocal(center);
  if (!form.Mesh) return (at - Clamped(at, form.Half)).Length() <= radius + form.Radius;
  if (form.Scale.x * form.Scale.y * form.Scale.z == 0) return false;
  // Nearest returns the centre itself when it is inside the hull, so the distance is 0 and it
  // touches.
  if (form.Solid()) return Distance(at, Nearest(*form.Mesh, form.Scale, at)) <= radius;
  bool touches = false;
  Each test([&](const Triangle& found) {
    touches = touches ||
              Distance(at, Nearest({found.A * form.Scale, found.B * form.Scale, found.C * form.Scale}, at)) <= radius;
  });
  // The sphere's box in the space of the unscaled tree. The signs are taken off the scale for the
  // half size, or the lower corner would end up above the upper one.
  Vec3 middle = Divided(at, form.Scale), half = Divided(Vec3{radius, radius, radius}, Size(form.Scale));
  form.Mesh->Tree->processAllTriangles(&test, Point(middle - half), Point(middle + half));
  return touches;
}

bool Touch(const Form& a, const Form& b) {
  // Swaps the two at most once, so from here on b is solid and only a can be a surface.
  if (!b.Solid()) return a.Solid() && Touch(b, a);  // two surfaces never touch
  // Balls need just the distance from a point, which spares the general search between two shapes.
  if (!a.Mesh && a.Half == Vec3()) return Touches(b, a.Position, a.Radius);
  if (!b.Mesh && b.Half == Vec3()) return Touches(a, b.Position, b.Radius);
  Core other(b);
  if (a.Solid()) return Touch(Core(a), other);
  if (a.Scale.x * a.Scale.y * a.Scale.z == 0) return false;
  bool touches = false;
  Each test([&](const Triangle& found) {
    touches =
        touches ||
        Touch(Core(Triangle{a.ToWorld(found.A * a.Scale), a.ToWorld(found.B * a.Scale), a.ToWorld(found.C * a.Scale)}),
              other);
  });
  // Describes b in a's axes before taking its box, because the tree is searched with a box along
  // those axes. The triangles that come back are then tested in the world, where `other` stands.
  Form turned = b;
  turned.Position = a.ToLocal(b.Position);
  turned.Rotation = a.Rotation.Inverse() * b.Rotation;
  Bounds box = turned.Box();
  Vec3 middle = Divided(box.Center, a.Scale), half = Divided(box.Extents, Size(a.Scale));
  a.Mesh->Tree->processAllTriangles(&test, Point(middle - half), Point(middle + half));
  return touches;
}

void AddTriangles(const Form& form, std::vector<Vec3>& vertices, std::vector<uint32_t>& indices) {
  // Both lists may hold other forms already; new indices count from here.
  auto first = uint32_t(vertices.size());
  auto add = [&](uint32_t a, uint32_t b, uint32_t c) {
    indices.insert(indices.end(), {first + a, first + b, first + c});
  };
  if (form.Mesh) {
    // A mirrored mesh would show its inside, so the last two corners of each triangle change
    // places.
    bool mirrored = form.Scale.x * form.Scale.y * form.Scale.z < 0;
    for (Vec3 vertex : form.Mesh->Vertices) vertices.push_back(form.ToWorld(vertex * form.Scale));
    const auto& from = form.Mesh->Indices;
    for (size_t i = 0; i < from.size(); i += 3)
      add(from[i], from[i + (mirrored ? 2 : 1)], from[i + (mirrored ? 1 : 2)]);
  } else if (form.Radius <= 0) {
    // The bits of i choose the sides for x, y and z: corner 5 is 1 + 4, so it is high in x and z
    // and low in y.
    for (int i = 0; i < 8; ++i)
      vertices.push_back(form.ToWorld({i & 1 ? form.Half.x : -form.Half.x, i & 2 ? form.Half.y : -form.Half.y,
                                       i & 4 ? form.Half.z : -form.Half.z}));
    static constexpr uint8_t Faces[6][4] = {{0, 4, 6, 2}, {1, 3, 7, 5}, {0, 1, 5, 4},
                                            {2, 6, 7, 3}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    for (const auto& face : Faces) {
      add(face[0], face[1], face[2]);
      add(face[0], face[2], face[3]);
    }
  } else {  // rings from the lower end to the upper
    constexpr uint32_t Sides = 12, Rings = 6;
    constexpr float Turns[Rings] = {-90, -45, 0, 0, 45, 90};
    // The first three rings belong to the lower end and the last three to the upper one. The two
    // rings at 0 degrees make the straight wall between them, which has no height for a ball.
    for (uint32_t ring = 0; ring < Rings; ++ring)
      for (uint32_t side = 0; side < Sides; ++side) {
        float up = Turns[ring] * DegToRad, round = float(side) * 2 * Pi / float(Sides);
        Vec3 edge{std::cos(up) * std::cos(round), std::sin(up), std::cos(up) * std::sin(round)};
        vertices.push_back(
            form.ToWorld(edge * form.Radius + Vec3{0, ring < Rings / 2 ? -form.Half.y : form.Half.y, 0}));
      }
    for (uint32_t ring = 0; ring + 1 < Rings; ++ring)
      for (uint32_t side = 0; side < Sides; ++side) {
        // The remainder closes the ring: side 11 is joined to side 0.
        uint32_t a = ring * Sides + side, b = ring * Sides + (side + 1) % Sides;
        add(a, a + Sides, b + Sides);
        add(a, b + Sides, b);
      }
  }
}

}  // namespace engine::detail
