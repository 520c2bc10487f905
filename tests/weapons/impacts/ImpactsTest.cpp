/*
 * Tests what a bullet leaves behind: the effect and hole on a surface, the sound it makes and the
 * tracer in the air. MaterialImpactManager picks an effect by the collider's material, places it
 * along the surface's normal and takes it back for reuse when its lifetime is over. The fixture
 * builds two such effects, a wall to shoot at and a manager, and Shoot sends one ray through them.
 * The tracers are tested apart, with and without a pool to go back to.
 */
#include <gtest/gtest.h>

#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"
#include "engine/render/renderers/LineRenderer.h"
#include "tests/World.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/impacts/MaterialImpactManager.h"

namespace {

class Impacts : public testing::Test {
 protected:
  void SetUp() override {
    Scenes::Open(R"({ "objects": [
      { "name": "Dust", "active": false, "components": [ { "type": "MaterialImpact", "Lifetime": 1, "DecalObject": "Hole" } ], "objects": [ { "name": "Hole" } ] },
      { "name": "Sparks", "active": false, "components": [ { "type": "MaterialImpact", "Lifetime": 1 } ] },
      { "name": "Wall", "at": [0, 0, 5], "scale": [1, 2, 1], "components": [ { "type": "BoxCollider" } ] } ] })");
    Collection.Impacts.resize(2);
    Collection.Impacts[0].EffectAsset = Scenes::FindObject("/Dust")->Get<MaterialImpact>();
    Collection.Impacts[1].EffectAsset = Scenes::FindObject("/Sparks")->Get<MaterialImpact>();
    Collection.Impacts[1].MaterialRef = &Metal;
    Object* object = Object::Create("Impacts");
    // Kept off until its collection and ignored layers are set, so that the manager starts with
    // both in place.
    object->SetActive(false);
    Manager = object->Add<MaterialImpactManager>();
    Manager->ImpactsCollection = &Collection;
    Manager->IgnoredLayers = Layers::Mask({"Water"});
    object->SetActive(true);
    Wall = Scenes::FindObject("/Wall");
  }
  // Shoots along z and gives the effect that it left, or null.
  Object* Shoot(bool decal = true) {
    RayHit hit;
    EXPECT_TRUE(Physics::Raycast({}, Vec3::Forward, hit));
    // An effect that waits in the pool is switched off and not found here, so one that is used
    // again counts as new, just like a fresh one. The ray itself must hit; null means that the
    // manager left nothing.
    std::vector<MaterialImpact*> before = Scenes::FindAll<MaterialImpact>();
    MaterialImpactManager::Instance->InstantiateImpact(hit, decal);
    for (MaterialImpact* impact : Scenes::FindAll<MaterialImpact>())
      if (!std::ranges::count(before, impact)) return impact->Self();
    return nullptr;
  }
  PhysicsMaterial Metal, Glass;
  MaterialImpactCollectionSO Collection;
  MaterialImpactManager* Manager = nullptr;
  Object* Wall = nullptr;
};

TEST_F(Impacts, FitTheSurface) {
  auto* collider = Wall->Get<BoxCollider>();
  // Metal has an entry of its own. No material at all and Glass, which has no entry, both fall
  // back to the first one. The wall's centre is at 5 and its depth is 1, so the near face lies at
  // 4.5.
  for (auto [material, name] : {std::pair{static_cast<PhysicsMaterial*>(nullptr), "Impact0_Pooled"},
                                {&Metal, "Impact1_Pooled"},
                                {&Glass, "Impact0_Pooled"}}) {
    collider->Material = material;
    Object* effect = Shoot();
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->Name, name);
    EXPECT_LT(Distance(effect->Position(), {0, 0, 4.5f}), 1e-4f);
    EXPECT_LT(Distance(effect->Forward(), {0, 0, -1}), 1e-4f);
  }
  // The ray still hits the wall on this layer; it is the manager's IgnoredLayers that turns the
  // impact down.
  Wall->Layer = Layers::Find("Water");
  EXPECT_EQ(Shoot(), nullptr);
}

TEST_F(Impacts, LeaveHolesOnWhatStandsStill) {
  struct Case {
    bool Body, Kinematic, Enabled, Hole;
  };
  // Without a body the hole depends on the decal flag alone. With one it also needs the body to be
  // kinematic. The body added in the third case stays for the fourth, and has no gravity so that
  // the wall remains in the line of fire.
  for (Case each : {Case{false, false, true, true},
                    {false, false, false, false},
                    {true, true, true, true},
                    {true, false, true, false}}) {
    auto* body = each.Body ? Wall->Get<Rigidbody>() ? Wall->Get<Rigidbody>() : Wall->Add<Rigidbody>() : nullptr;
    if (body) body->Kinematic = each.Kinematic, body->Gravity = false;
    Object* effect = Shoot(each.Enabled);
    EXPECT_EQ(effect->Child(0)->ActiveSelf(), each.Hole) << each.Body << each.Kinematic << each.Enabled;
  }
  Wall->Get<Rigidbody>()->Kinematic = true;
  Frame::Run(2);
  // A hole made on a kinematic body goes as soon as the body is let loose. The next effect is made
  // on a loose body, so it has no hole from the start, and none may appear when the body is held
  // again.
  Object* effect = Shoot();
  Wall->Get<Rigidbody>()->Kinematic = false;  // it begins to fall
  Frame::Run(2);
  EXPECT_FALSE(effect->Child(0)->ActiveSelf());
  effect = Shoot();
  Wall->Get<Rigidbody>()->Kinematic = true;  // it comes to rest
  Frame::Run(2);
  EXPECT_FALSE(effect->Child(0)->ActiveSelf());
}

TEST_F(Impacts, ComeBackToBeUsedAgain) {
  Object* first = Shoot();
  RunFor(0.5f);
  Object* second = Shoot();
  EXPECT_NE(first, second);
  // The first effect is now 1.1 s old and past its lifetime of 1 s, the second only 0.6 s.
  RunFor(0.6f);
  EXPECT_FALSE(first->ActiveSelf());
  EXPECT_TRUE(second->ActiveSelf());
  EXPECT_EQ(Shoot(), first);
  RunFor(0.9f);
  EXPECT_TRUE(first->ActiveSelf());  // its time began anew
}

// A shot that breaks a crate still raises dust.
TEST_F(Impacts, OutliveWhatTheySatOn) {
  Ref<Object> effect = Shoot();
  Frame::Run();
  Object::Destroy(Wall);
  // Destroy takes effect later in the frame, so this shot still hits the wall. Its effect, too,
  // must get away before the wall goes.
  Shoot();
  Frame::Run();
  ASSERT_TRUE(effect);
  EXPECT_TRUE(effect->ActiveSelf());
  EXPECT_FALSE(effect->Child(0)->ActiveSelf());
  int alive = 0;
  // Both effects must now be roots of the scene; had they stayed below the wall, they would have
  // died with it and left the pool holding dead objects.
  for (Object* root : Scenes::Active()->Roots()) alive += root->Active() && root->Name == "Impact0_Pooled";
  EXPECT_EQ(alive, 2);
  RunFor(1.1f);
  EXPECT_FALSE(effect->ActiveSelf());
}

TEST_F(Impacts, MoveWithWhatTheySitOn) {
  Object* effect = Shoot();
  Wall->SetPose({10, 0, 0}, Quat::Euler(0, 90, 0));
  Frame::Run();
  // The effect keeps its place on the wall: (0, 0, -0.5) from the centre turns by 90 degrees into
  // (-0.5, 0, 0), which gives 10 - 0.5 = 9.5.
  EXPECT_LT(Distance(effect->Position(), {9.5f, 0, 0}), 1e-4f);
  EXPECT_LT(Distance(effect->Forward(), {-1, 0, 0}), 1e-4f);
}

TEST_F(Impacts, ComeBackFromWhatWasSwitchedOff) {
  Object* effect = Shoot();
  Wall->SetActive(false);
  Frame::Run();
  EXPECT_FALSE(effect->Child(0)->Active());
  // The lifetime runs on while the wall is off, so the effect is back in the pool when the wall
  // returns.
  RunFor(1);
  Wall->SetActive(true);
  EXPECT_EQ(Shoot(), effect);
}

TEST(ImpactData, SoundsTakeTurns) {
  MaterialImpactCollectionSO::ImpactData data;
  EXPECT_EQ(data.GetNext(), nullptr);
  AudioClip *a = Assets::Load<AudioClip>("impact/dirt-1"), *b = Assets::Load<AudioClip>("impact/dirt-2"),
            *c = Assets::Load<AudioClip>("impact/wood-1");
  ASSERT_TRUE(a && b && c);
  data.Sounds = {a, b, c};
  // The turn moves on before a sound is read, so the round begins with the second one and wraps
  // after the third.
  for (AudioClip* expected : {b, c, a, b}) EXPECT_EQ(data.GetNext(), expected);
}

// --- tracers ---
TEST(BulletTracer, IsSeenForItsTimeAndGoesBack) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Tracer", "components": [ { "type": "BulletTracer", "Tracer": ".", "Lifetime": 0.1 }, { "type": "LineRenderer" } ] } ] })");
  auto* tracer = Scenes::FindFirst<BulletTracer>();
  // The pool never has to make a tracer here; it just counts the one that is returned and switches
  // it off.
  ObjectPool<BulletTracer> pool(
      {.Create = [] { return nullptr; }, .Return = [](BulletTracer& each) { each.Self()->SetActive(false); }});
  tracer->Pool = &pool;
  tracer->Init({0, 1, 0}, {0, 1, 9});
  EXPECT_EQ(tracer->Tracer->Points, (std::vector<Vec3>{{0, 1, 0}, {0, 1, 9}}));
  RunFor(0.08f);
  EXPECT_EQ(pool.CountInactive(), 0u);
  RunFor(0.04f);
  EXPECT_EQ(pool.CountInactive(), 1u);
  tracer->Self()->SetActive(true);
  // Without a pool the tracer destroys itself, and with a lifetime of 0 it does so within Init.
  tracer->Pool = nullptr;
  tracer->Lifetime = 0;
  tracer->Init({}, {});
  EXPECT_TRUE(tracer->Self()->Doomed());
}

TEST(BulletTracerShort, FliesUntilItsTipIsThere) {
  // An ordinary flight, a target nearer than the shortest streak of 0.5 m, and a speed of 0, which
  // must not leave the tracer hanging in the air for good.
  for (auto [distance, speed] : {std::pair{20.f, 100.f}, {0.2f, 100}, {20, 0}}) {
    Scenes::Open(
        R"({ "objects": [ { "name": "Tracer", "components": [ { "type": "BulletTracerShort", "Tracer": "." }, { "type": "LineRenderer", "InWorld": false } ] } ] })");
    Ref<BulletTracerShort> tracer = Scenes::FindFirst<BulletTracerShort>();
    tracer->MoveSpeed = speed;
    tracer->Init({0, 1, 0}, {distance, 1, 0});
    float length = tracer->Tracer->Points[1].z, width = tracer->Tracer->StartWidth;
    EXPECT_TRUE((length >= 0.5f && length <= 0.75f) || (length >= 1.8f && length <= 2.5f)) << length;
    EXPECT_TRUE(width >= 0.09f && width <= 0.11f);
    Vec3 tip;
    int frames = 0;
    for (; tracer && frames < 100; ++frames) {
      // Taken before each frame, because the tracer is gone after its last one. What remains is
      // the tip's final place, which has to be the target.
      tip = tracer->Self()->ToWorld({0, 0, length});
      Frame::Run();
    }
    EXPECT_LT(frames, 15);
    EXPECT_TRUE(speed == 0 || Distance(tip, {distance, 1, 0}) < 1e-3f) << tip.x;
  }
}

}  // namespace
