/*
 * Times the engine's raycasts against Bullet's own on the same street and returns the ratio, or a
 * huge number if the two didn't hit about equally often. Each thing is built twice: as a scene
 * object with an engine collider, and as a bare Bullet object that copies its pose and size. One
 * list of rays then goes through both worlds within a frame. All places, sizes and rays come from
 * one seeded random sequence, so adding or moving a draw changes everything drawn after it.
 */
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <btBulletCollisionCommon.h>

#include <memory>
#include <vector>

#include "bench/Bench.h"
#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

using namespace engine;

// A street of 2,000 boxes, balls, capsules and uneven ground, and rays of a fight through it: the same in both worlds.
double RayCasts() {
  constexpr int Things = 2000, Rays = 2000, Side = 64;
  Scenes::Open(R"({ "objects": [] })");
  Random::Seed(5);
  auto across = [](float size) { return Random::Range(-size, size); };

  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btCollisionWorld world(&dispatcher, &broadphase, &configuration);
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::vector<std::unique_ptr<btCollisionObject>> objects;
  // Takes ownership of the shape. The pose is copied once, so the object must have its final place
  // before this.
  auto add = [&](btCollisionShape* shape, Object* object) {
    shapes.emplace_back(shape);
    btCollisionObject* made = objects.emplace_back(std::make_unique<btCollisionObject>()).get();
    made->setCollisionShape(shape);
    Vec3 at = object->Position();
    Quat turn = object->Rotation();
    made->setWorldTransform(btTransform({turn.x, turn.y, turn.z, turn.w}, {at.x, at.y, at.z}));
    world.addCollisionObject(made);
  };

  for (int i = 0; i < Things; ++i) {
    Object* object = Object::Create("Thing");
    object->SetPose({across(100), Random::Range(0.f, 3.f), across(100)}, Quat::Euler(0, across(180), 0));
    if (i % 4 == 0) {
      auto* ball = object->Add<SphereCollider>();
      add(new btSphereShape(ball->Radius), object);
    } else if (i % 4 == 1) {
      auto* capsule = object->Add<CapsuleCollider>();
      capsule->Radius = 0.2f, capsule->Height = 1.8f;
      // Bullet measures a capsule between the centres of its caps: 1.8 - 2 * 0.2 = 1.4.
      add(new btCapsuleShape(0.2f, 1.4f), object);
    } else {
      auto* box = object->Add<BoxCollider>();
      box->Size = {Random::Range(0.5f, 4.f), Random::Range(0.5f, 3.f), 0.3f};
      // Bullet wants half extents, hence 0.15 for a depth of 0.3.
      add(new btBoxShape({box->Size.x / 2, box->Size.y / 2, 0.15f}), object);
    }
  }
  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;
  // 65 by 65 points, 4 apart, from -128 to 128 both ways.
  for (int x = 0; x <= Side; ++x)
    for (int z = 0; z <= Side; ++z)
      vertices.push_back({float(x) * 4 - 128, PerlinNoise(float(x) * 0.3f, float(z) * 0.3f), float(z) * 4 - 128});
  for (uint32_t x = 0; x < Side; ++x)
    for (uint32_t z = 0; z < Side; ++z) {
      // a and b are neighbours along x. For x = 1, z = 2 they are 67 and 132, which gives the
      // triangles 67, 68, 132 and 132, 68, 133. Both wind so that their fronts face up, which the
      // backface filter below depends on.
      uint32_t a = x * (Side + 1) + z, b = a + Side + 1;
      indices.insert(indices.end(), {a, a + 1, b, b, a + 1, b + 1});
    }
  Object* ground = Object::Create("Ground");
  ground->Add<MeshCollider>()->SetMesh(vertices, indices);
  // Bullet reads both vectors in place, so they mustn't change from here on.
  btTriangleIndexVertexArray triangles(int(indices.size() / 3), reinterpret_cast<int*>(indices.data()),
                                       int(3 * sizeof(int)), int(vertices.size()), &vertices[0].x, int(sizeof(Vec3)));
  add(new btBvhTriangleMeshShape(&triangles, true), ground);

  struct Ray {
    Vec3 From, Direction;
  };
  std::vector<Ray> rays;
  for (int i = 0; i < Rays; ++i)
    rays.push_back({{across(90), 1.5f, across(90)}, Vec3{across(1), across(0.1f), across(1)}.Normalized()});
  int found = 0, foundAlone = 0;
  double ratio = 0;
  Frame::Later([&] {  // as the game casts them: within a frame
    ratio = Ratio(
        [&] {
          // Counts afresh at each call, so the sum is that of one pass however often it is timed.
          found = 0;
          return TimeOf([&] {
            RayHit hit;
            for (const Ray& ray : rays) found += Physics::Raycast(ray.From, ray.Direction, hit, 100);
          });
        },
        [&] {
          foundAlone = 0;
          return TimeOf([&] {
            for (const Ray& ray : rays) {
              Vec3 end = ray.From + ray.Direction * 100;
              btVector3 from(ray.From.x, ray.From.y, ray.From.z), to(end.x, end.y, end.z);
              btCollisionWorld::ClosestRayResultCallback result(from, to);
              result.m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
              world.rayTest(from, to, result);
              foundAlone += result.hasHit();
            }
          });
        });
  });
  // Runs the lambda queued above, without which ratio would stay 0.
  Frame::Run();
  // The objects are destroyed before the world, whose destructor still goes through those it
  // holds.
  for (auto& object : objects) world.removeCollisionObject(object.get());
  // The limit is 40: a difference of 39 hits passes, one of 40 doesn't.
  return std::abs(found - foundAlone) < Rays / 50 ? ratio : 1e9;  // else they didn't cast at the same things
}
