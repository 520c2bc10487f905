/*
 * Exercises the physics queries (rays, sphere casts and overlaps) against small scenes with known
 * answers. Each test builds colliders through the helpers at the top, casts at them and compares
 * name, distance, point or normal with values worked out by hand or taken from an equivalent
 * shape. The fixture opens an empty scene before each test, and the tests leave their objects
 * behind relying on that. Several expectations depend on creation order, since ties go to the
 * older collider.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "tests/World.h"

namespace {

// The pose is set before the component is added, so the collider starts out in its final place.
// The object stays in the scene; the caller gets only the component.
template <class T>
T* Make(const char* name, Vec3 at = {}, Quat turn = {}, Vec3 scale = Vec3::One) {
  Object* object = Object::Create(name);
  object->SetLocal({at, turn, scale});
  return object->Add<T>();
}

Object* Cube(const char* name, Vec3 at, Vec3 size = Vec3::One) {
  auto* box = Make<BoxCollider>(name, at);
  box->Size = size;
  return box->Self();
}

// A hit without a collider becomes "nothing", so a miss can be compared like any name.
std::string NameOf(const RayHit& hit) { return hit.Collider ? hit.Collider->Self()->Name : "nothing"; }

std::string First(Vec3 from, Vec3 direction, float distance = INFINITY, LayerMask layers = LayerMask::Default,
                  Triggers triggers = Triggers::Hit) {
  RayHit hit;
  return Physics::Raycast(from, direction, hit, distance, layers, triggers) ? NameOf(hit) : "nothing";
}

void ExpectNear(Vec3 a, Vec3 b, float tolerance, const std::string& what) {
  EXPECT_LT(Distance(a, b), tolerance) << what << ": " << a.x << " " << a.y << " " << a.z << " instead of " << b.x
                                       << " " << b.y << " " << b.z;
}

struct Queries : testing::Test {
  void SetUp() override { Scenes::Open(R"({ "objects": [] })"); }
};

}  // namespace

TEST_F(Queries, RaysMeetEveryFormWhereItsSurfaceIs) {
  struct Case {
    const char* Name;
    // Qualified because the member has the same name as the type and would otherwise hide it.
    engine::Collider* Collider;
    // A zero Normal means that the normal is not compared.
    Vec3 From, Direction, Point, Normal;
  };
  auto* capsule = Make<CapsuleCollider>("capsule", {20, 0, 0});
  capsule->Radius = 0.5f, capsule->Height = 3, capsule->Direction = Axis::Z;
  // The centre is scaled and then turned: {0, 0, 1} becomes {0, 0, 3}, and 90 degrees about y
  // swing it to {3, 0, 0}. The box therefore sits at x = 33 with its top at y = 1.
  auto* scaled = Make<BoxCollider>("scaled", {30, 0, 0}, Quat::Euler(0, 90, 0), {1, 2, 3});
  scaled->Center = {0, 0, 1};
  // A sphere stays round under uneven scale. The largest factor, 4, gives a radius of 2, hence the
  // hit at z = -2.
  auto* ball = Make<SphereCollider>("ball", {10, 0, 0}, {}, {1, 4, 2});
  auto* flat = Make<MeshCollider>("flat", {40, 0, 0}, {}, {-2, 1, 1});  // mirrored: its outside stays outside
  flat->SetMesh({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}}, {0, 1, 2, 0, 2, 3});
  auto* hull = Make<MeshCollider>("hull", {50, 0, 0}, {}, {1, 2, 1});
  hull->Convex = true;
  // The only triangle is the base and leaves out the fourth vertex. The expected hit on the slope
  // needs a hull built from all the vertices, with the apex scaled to y = 2.
  hull->SetMesh({{-1, 0, -1}, {1, 0, -1}, {0, 0, 1}, {0, 1, 0}}, {0, 1, 2});
  const float slope = std::sqrt(0.5f);
  // The rows also create the last two colliders, so everything exists before the first cast. The
  // first direction has length 3 while the expected distance is 4.5: distances are in world units,
  // not multiples of the direction. The far ray meets an upright edge of its turned box, where no
  // single normal is right, so that row leaves it empty.
  const Case cases[] = {
      {"box", Make<BoxCollider>("box"), {0.2f, 5, 0}, {0, -3, 0}, {0.2f, 0.5f, 0}, Vec3::Up},
      {"sphere grows by the largest scale", ball, {10, 0, -9}, Vec3::Forward, {10, 0, -2}, -Vec3::Forward},
      {"capsule's cap", capsule, {20, 0, -9}, Vec3::Forward, {20, 0, -1.5f}, -Vec3::Forward},
      {"capsule's side", capsule, {20, 9, 0.8f}, -Vec3::Up, {20, 0.5f, 0.8f}, Vec3::Up},
      {"centre and size follow pose and scale", scaled, {33, 9, 0.4f}, -Vec3::Up, {33, 1, 0.4f}, Vec3::Up},
      {"mirrored mesh", flat, {41.5f, 3, 0.5f}, -Vec3::Up, {41.5f, 0, 0.5f}, Vec3::Up},
      {"hull's slope", hull, {50, 1, -5}, Vec3::Forward, {50, 1, -0.5f}, Vec3{0, 1, -2}.Normalized()},
      {"from far away",
       Make<BoxCollider>("far", {0, 0, 3000}, Quat::Euler(0, 45, 0)),
       {0, 0, 1000},
       Vec3::Forward,
       {0, 0, 3000 - slope},
       {}},
  };
  for (const Case& each : cases) {
    RayHit hit;
    ASSERT_TRUE(Physics::Raycast(each.From, each.Direction, hit)) << each.Name;
    EXPECT_EQ(hit.Collider, each.Collider) << each.Name;
    ExpectNear(hit.Point, each.Point, 2e-3f, each.Name);
    if (each.Normal != Vec3()) ExpectNear(hit.Normal, each.Normal, 1e-3f, each.Name);
    EXPECT_NEAR(hit.Distance, Distance(each.From, each.Point), 2e-3f) << each.Name;
    // The same ray, stopped a centimetre before the surface, must miss.
    EXPECT_FALSE(Physics::Raycast(each.From, each.Direction, hit, hit.Distance - 0.01f)) << each.Name << ": too short";
  }
}

// The same form as a solid and as a mesh of its own triangles: every way of casting must agree with the others.
TEST_F(Queries, SolidsAndTheirTrianglesAgree) {
  // A fixed seed repeats the same 300 arrangements on every run, so the index in a failure message
  // identifies one.
  Random::Seed(7);
  auto any = [](float size) {
    return Vec3{Random::Range(-size, size), Random::Range(-size, size), Random::Range(-size, size)};
  };
  int hits = 0;
  for (int i = 0; i < 300; ++i) {
    Quat turn = Quat::Euler(any(180));
    Vec3 scale{Random::Range(0.5f, 2.f), Random::Range(0.5f, 2.f), Random::Range(0.5f, 2.f)};
    auto* solid = Make<BoxCollider>("solid", any(3), turn, scale);
    solid->Center = any(0.5f);
    std::vector<Vec3> vertices;
    std::vector<uint32_t> indices;
    // The triangles come out in world space, with pose, scale and centre applied. The two meshes
    // can thus use them without turn or scale, merely shifted by 100 and 200 along x.
    solid->AddTriangles(vertices, indices);
    auto* surface = Make<MeshCollider>("surface", {100, 0, 0});
    surface->SetMesh(vertices, indices);
    auto* hull = Make<MeshCollider>("hull", {200, 0, 0});
    hull->Convex = true;
    hull->SetMesh(vertices, indices);

    // Aims near the solid rather than anywhere, so that enough casts hit. The direction is not
    // normalized.
    Vec3 from = any(6), direction = solid->Self()->Position() + any(2) - from;
    // Odd rounds cast rays, even ones spheres.
    float radius = i % 2 ? 0 : Random::Range(0.05f, 1.f);
    RayHit found[3];
    bool hit[3];
    for (int k = 0; k < 3; ++k) {
      Vec3 origin = from + Vec3{float(k) * 100, 0, 0};
      hit[k] = radius > 0 ? Physics::SphereCast(origin, radius, direction, found[k], 50)
                          : Physics::Raycast(origin, direction, found[k], 50);
    }
    // Rays have no radius, so a tiny sphere stands in to tell whether the start lies inside.
    bool inside = Physics::CheckSphere(from, std::max(radius, 1e-3f));
    EXPECT_EQ(inside, Physics::CheckSphere(from + Vec3{200, 0, 0}, std::max(radius, 1e-3f))) << i;
    EXPECT_EQ(hit[0], hit[2]) << i;
    // Only solids have an inside. A cast that starts there must miss the box, but the open
    // triangles may answer differently, so they are compared only for starts outside.
    if (inside) {
      EXPECT_FALSE(hit[0]) << i << ": starts inside";
    } else {
      EXPECT_EQ(hit[0], hit[1]) << i;
    }
    for (int k = 1; k < 3; ++k)
      if (hit[0] && hit[k]) {
        ++hits;
        EXPECT_NEAR(found[0].Distance, found[k].Distance, 2e-3f) << i;
        ExpectNear(found[0].Normal, found[k].Normal, 0.02f, std::to_string(i));
        ExpectNear(found[0].Point, found[k].Point - Vec3{float(k) * 100, 0, 0}, 5e-3f, std::to_string(i));
      }
    // Destroyed at once, because the next round builds in the same region and leftovers would get
    // in the way of its casts.
    for (Collider* each :
         {static_cast<Collider*>(solid), static_cast<Collider*>(surface), static_cast<Collider*>(hull)})
      Object::DestroyNow(each->Self());
  }
  // Guards against a run in which nearly everything misses and the comparisons above never happen.
  EXPECT_GT(hits, 50);
}

TEST_F(Queries, SurfacesAreHitFromOutsideOnly) {
  Cube("room", {}, {4, 4, 4});
  Cube("wall", {6, 0, 0});
  auto* mesh = Make<MeshCollider>("pane", {-6, 0, 0});
  mesh->SetMesh({{0, -1, -1}, {0, 1, -1}, {0, 0, 1}}, {0, 1, 2});  // looks towards +x
  // The ray starts in the middle of the room, whose walls at 2 are not reported from within, and
  // goes on to the wall.
  EXPECT_EQ(First({}, Vec3::Right), "wall");
  EXPECT_EQ(First({-9, 0, 0}, Vec3::Right), "room") << "through the pane's back";
  EXPECT_EQ(First({-4, 0, 0}, -Vec3::Right), "pane");
}

TEST_F(Queries, LayersAndTriggersAreChosen) {
  Object* zone = Cube("zone", {1, 0, 0});
  zone->Get<BoxCollider>()->Trigger = true;
  zone->Layer = Layers::IgnoreRaycast;
  Object* helmet = Cube("helmet", {3, 0, 0});
  helmet->Get<BoxCollider>()->Trigger = true;
  Object* soldier = Cube("soldier", {5, 0, 0});
  soldier->Layer = Layers::Find("Actors");
  Cube("wall", {7, 0, 0});

  // The zone is nearer, but its layer is not in the default mask.
  EXPECT_EQ(First({-3, 0, 0}, Vec3::Right), "helmet") << "worn triggers catch shots, pure trigger volumes don't";
  EXPECT_EQ(First({-3, 0, 0}, Vec3::Right, INFINITY, LayerMask::All), "zone");
  EXPECT_EQ(First({-3, 0, 0}, Vec3::Right, INFINITY, LayerMask::All, Triggers::Ignore), "soldier");
  EXPECT_EQ(First({-3, 0, 0}, Vec3::Right, INFINITY, Layers::Mask({"Default"}), Triggers::Ignore), "wall");
  EXPECT_EQ(Physics::OverlapSphere({3, 0, 0}, 10).size(), 4u) << "overlaps look at all layers";
  LogCatcher log;
  // An unknown name adds no bit and is logged; the known one still counts.
  EXPECT_EQ(Layers::Mask({"Default", "Nonsense"}).Bits, 1u);
  EXPECT_TRUE(log.Has("Nonsense"));
}

// What a query sees right after something changed, also in the middle of a frame.
TEST_F(Queries, ChangesCountAtOnce) {
  Object* near = Cube("near", {2, 0, 0});
  Object* far = Cube("far", {4, 0, 0});
  auto look = [] { return First({}, Vec3::Right); };
  // Leaves both cubes as it found them, so it can run once between frames and once within one.
  auto check = [&](const char* when) {
    SCOPED_TRACE(when);
    EXPECT_EQ(look(), "near");
    near->Get<BoxCollider>()->SetEnabled(false);
    EXPECT_EQ(look(), "far") << "a disabled collider";
    near->Get<BoxCollider>()->SetEnabled(true);
    EXPECT_EQ(look(), "near");
    near->SetActive(false);
    EXPECT_EQ(look(), "far") << "an inactive object";
    near->SetActive(true);
    near->SetPosition({2, 5, 0});
    // Within a frame a moved object needs this call before queries are sure to see it.
    Physics::SyncTransforms();
    EXPECT_EQ(look(), "far") << "moved";
    near->SetPosition({2, 0, 0});
    Physics::SyncTransforms();
  };
  check("between frames");
  Frame::Later([&] { check("within a frame"); });
  Frame::Run();
  near->SetPosition({2, 5, 0});
  EXPECT_EQ(look(), "far") << "between frames even without a call to SyncTransforms";
  // The box now spans y from 2.5 to 3.5, above the ray, while the near cube is still lifted to 5.
  far->Get<BoxCollider>()->Center = {0, 3, 0};
  EXPECT_EQ(look(), "nothing") << "its collider sits higher now";
  far->Get<BoxCollider>()->Center = {};
  Object::Destroy(near);
  near->SetPosition({2, 0, 0});
  EXPECT_EQ(look(), "near") << "destroyed things are there until the end of the frame";
  Frame::Run();
  EXPECT_EQ(look(), "far");
}

TEST_F(Queries, OfTwoAtTheSamePlaceTheOlderOneIsHit) {
  for (int i = 0; i < 40; ++i) Cube(("c" + std::to_string(i)).c_str(), {3, 0, 0});
  EXPECT_EQ(First({}, Vec3::Right), "c0");
  Object::DestroyNow(Scenes::FindObject("/c0"));
  EXPECT_EQ(First({}, Vec3::Right), "c1");
}

TEST_F(Queries, ABufferKeepsTheNearest) {
  // 37 and 70 share no factor, so each number from 0 to 69 comes up once, in the order 0, 37, 4
  // and so on. Creation order thus differs from distance order, and a buffer that merely kept the
  // first 64 found would fail.
  for (int i = 0; i < 70; ++i)
    Cube(("c" + std::to_string((i * 37) % 70)).c_str(), {2 + 2 * float((i * 37) % 70), 0, 0});
  std::vector<RayHit> hits(64);
  EXPECT_EQ(Physics::RaycastAll({}, Vec3::Right, hits), 64);
  for (int i = 0; i < 64; ++i) EXPECT_EQ(NameOf(hits[size_t(i)]), "c" + std::to_string(i));
  // Near faces lie at 1.5, 3.5, 5.5, 7.5 and 9.5; the sixth, at 11.5, is out of reach.
  EXPECT_EQ(Physics::RaycastAll({}, Vec3::Right, hits, 11), 5);
  Collider* found[3];
  EXPECT_EQ(Physics::OverlapSphere({10, 0, 0}, 100, found), 3);
  EXPECT_EQ(found[0]->Self()->Name, "c0") << "the oldest first";
  EXPECT_EQ(found[1]->Self()->Name, "c37");
}

// The two sphere casts treat what the sphere overlaps at its start in opposite ways.
TEST_F(Queries, SphereCastsAndTheirStart) {
  Cube("floor", {0, -0.5f, 0}, {20, 1, 20});
  Cube("weapon", {0.3f, 0.2f, 0}, {0.4f, 0.4f, 0.4f});
  Cube("wall", {5, 2, 0}, {1, 4, 4});
  RayHit hit;
  // The ball reaches down to y = -0.1, so it overlaps floor and weapon from the start, and the
  // single cast passes over both. It touches the wall's face at 4.5 when its centre has gone 4.
  ASSERT_TRUE(Physics::SphereCast({0, 0.4f, 0}, 0.5f, Vec3::Right, hit));
  EXPECT_EQ(NameOf(hit), "wall");
  EXPECT_NEAR(hit.Distance, 4, 1e-3f);
  ExpectNear(hit.Point, {4.5f, 0.4f, 0}, 1e-3f, "touch");
  RayHit hits[4];
  // This cast does report the two overlaps, at distance 0 and ahead of the wall.
  ASSERT_EQ(Physics::SphereCastAll({0, 0.4f, 0}, 0.5f, Vec3::Right, hits), 3);
  EXPECT_EQ(hits[0].Distance, 0);
  EXPECT_EQ(hits[1].Distance, 0);
  EXPECT_EQ(NameOf(hits[2]), "wall");

  // A mesh counts by its triangles: a ball that scrapes the ground still meets the slope ahead.
  auto* ground = Make<MeshCollider>("ground", {0, 50, 0});
  // A flat square up to x = 9, then a 45 degree slope. Leaving out the whole mesh because its flat
  // part is overlapped would lose the hit, which comes after about 8.7.
  ground->SetMesh({{-9, 0, -9}, {-9, 0, 9}, {9, 0, 9}, {9, 0, -9}, {19, 10, 9}, {19, 10, -9}},
                  {0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5});
  ASSERT_TRUE(Physics::SphereCast({0, 50.4f, 0}, 0.5f, Vec3::Right, hit));
  ExpectNear(hit.Normal, Vec3{-1, 1, 0}.Normalized(), 1e-2f, "slope");
}

TEST_F(Queries, BoxesOverlap) {
  Make<BoxCollider>("turned", {}, Quat::Euler(0, 45, 0));
  auto* rod = Make<CapsuleCollider>("rod", {5, 0, 0});
  rod->Radius = 0.1f, rod->Height = 4;
  auto* surface = Make<MeshCollider>("surface", {10, 0, 0});
  surface->SetMesh({{-5, 0, -5}, {-5, 0, 5}, {5, 0, 5}}, {0, 1, 2});
  // Half holds half extents. The first box reaches in to x = 0.65, past the turned cube's corner
  // at 0.707. The second would overlap the cube's axis-aligned bounds, but not the cube itself.
  // Turning the box beside the rod moves its nearest point from 5.15 to about 5.07, within the
  // rod's surface at 5.1.
  struct Case {
    Vec3 Center, Half;
    Quat Turn;
    size_t Count;
  } cases[] = {
      {{0.9f, 0, 0}, {0.25f, 1, 0.25f}, {}, 1},     // against the corner that sticks out
      {{0.7f, 0, 0.7f}, {0.25f, 1, 0.25f}, {}, 0},  // beside the face
      {{5.35f, 1.5f, 0}, {0.2f, 0.2f, 0.2f}, {}, 0},
      {{5.35f, 1.5f, 0}, {0.2f, 0.2f, 0.2f}, Quat::Euler(0, 45, 0), 1},  // a corner reaches the rod
      {{8, 0.4f, 2}, {0.5f, 0.5f, 0.5f}, {}, 1},
      {{8, 0.6f, 2}, {0.5f, 0.5f, 0.5f}, {}, 0},
      {{13, 0.4f, -4}, {0.5f, 0.5f, 0.5f}, {}, 0},  // within the mesh's box, off its triangle
  };
  for (const Case& each : cases)
    EXPECT_EQ(Physics::OverlapBox(each.Center, each.Half, each.Turn).size(), each.Count) << each.Center.x;
}

TEST_F(Queries, AModelGivesItsMesh) {
  auto* crate = Make<MeshCollider>("crate", {0, 0, 5});
  crate->Model = "crate";
  RayHit hit;
  ASSERT_TRUE(Physics::Raycast({0, 0.3f, 0}, Vec3::Forward, hit));
  EXPECT_GT(hit.Distance, 3);
  ExpectNear(hit.Normal, -Vec3::Forward, 0.3f, "the side that faces the ray");
  // "crate" has five letters and "nothing" seven, so a miss fails here.
  EXPECT_LT(First({0, 9, 5}, -Vec3::Up).size(), 6u);
  LogCatcher log;
  Make<MeshCollider>("none", {0, 0, -5})->Model = "no-such-model";
  EXPECT_EQ(First({}, -Vec3::Forward), "nothing");
  // A second query on the missing model must not log it again.
  First({}, -Vec3::Forward);
  EXPECT_EQ(log.Count("no-such-model"), 1);
}
