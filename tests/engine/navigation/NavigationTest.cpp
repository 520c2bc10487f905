/*
 * Bakes small grounds made of box colliders and checks path queries and moving agents on them. The
 * fixture lays a floor under a NavSurface, a test adds blocks and agents, and Navigation answers
 * at once while agents move as frames run. A mesh that has been baked doesn't follow later changes
 * of the blocks, so obstacles have to stand before the first query or be followed by a new bake.
 * The clock advances 0.02 s a frame, which turns frame counts into times: 50 frames are one
 * second. Limits on distance, speed and turning are mostly checked frame by frame, so that a jump
 * on the way isn't hidden by a good end.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Physics.h"
#include "tests/World.h"

namespace {

// A yard of 30 x 30 m around the origin; each test puts up what it needs.
struct Navigations : testing::Test {
  Object* Yard = nullptr;
  NavSurface* Surface = nullptr;

  // The floor block is 1 m thick with its centre at y = -0.5, so the ground lies at y = 0. Blocks
  // are children of the yard because the surface bakes what stands below its own object.
  void SetUp() override {
    Clock::SetStep(0.02);
    Scenes::Open(R"({ "objects": [] })");
    Yard = Object::Create("yard");
    Surface = Yard->Add<NavSurface>();
    Block({0, -0.5f, 0}, {30, 1, 30});
  }

  Object* Block(Vec3 at, Vec3 size, Vec3 turn = {}) {
    Object* object = Object::Create("block", Yard);
    object->SetPose(at, Quat::Euler(turn));
    object->Add<BoxCollider>()->Size = size;
    return object;
  }

  // A wall from the western edge to x = 8, with a way around its eastern end.
  void Wall() { Block({-3.5f, 1, 0}, {23, 2, 0.4f}); }

  // The soldier has no parent and so stays outside the yard. The stopping distance of 0.05 m is
  // kept below the tolerances, mostly 0.1 m, with which the tests check where he ends.
  NavAgent* Soldier(Vec3 at) {
    Object* object = Object::Create("soldier");
    object->SetPosition(at);
    auto* agent = object->Add<NavAgent>();
    agent->Speed = 4;
    agent->StoppingDistance = 0.05f;
    return agent;
  }
};

Vec3 At(const NavAgent* agent) { return agent->Self()->Position(); }

// Waits in game time, so the default of 20 s is about 1000 frames of 0.02 s. HasPath is asked
// first, so that an agent without a way to go doesn't count as arrived.
bool Arrives(NavAgent* agent, float seconds = 20) {
  for (double end = Clock::Game() + seconds; Clock::Game() < end;) {
    Frame::Run();
    if (agent->HasPath() && agent->RemainingDistance() <= agent->StoppingDistance) return true;
  }
  return false;
}

}  // namespace

TEST_F(Navigations, SamplesTheNearestGround) {
  Block({0, 2, 5}, {6, 4, 6});  // a house without a door
  struct Case {
    Vec3 Point;
    float Distance;
    bool Found;
    Vec3 At;
  } cases[] = {
      {{2, 0.4f, -3}, 0.5f, true, {2, 0, -3}},
      {{2, 0.6f, -3}, 0.5f, false, {}},
      {{16, 0, -3}, 2, true, {14.6f, 0, -3}},  // beside the edge: a body's width inside
      {{16, 0, -3}, 1, false, {}},
      {{0, 0.1f, 5}, 1, false, {}},        // nobody stands inside a solid block
      {{0, 4.2f, 5}, 1, true, {0, 4, 5}},  // but on it
  };
  // The house covers z = 2 to 8 and is 4 m high. A point 0.4 m above the ground is found within
  // 0.5 m, one at 0.6 m isn't. The floor ends at x = 15 but its mesh near 14.6, so from x = 16 the
  // ground is 1.4 m away: inside a reach of 2, outside a reach of 1. From within the house both
  // the roof and the ground around it are more than 1 m off.
  for (const Case& each : cases) {
    Vec3 found;
    EXPECT_EQ(Navigation::Sample(each.Point, each.Distance, found), each.Found) << each.Point.x << " " << each.Point.y;
    if (!each.Found) continue;
    EXPECT_LT(Distance(found, each.At), 0.13f) << found.x << " " << found.y << " " << found.z;
  }
}

TEST_F(Navigations, FiltersByAgentTypeAndArea) {
  auto* water = Object::Create("water", Yard)->Add<NavArea>();
  water->Self()->SetPosition({0, 0, 5});
  // The strip is as wide as the yard and covers z = 3 to 7, so there is no dry way around it from
  // z = 0 to z = 10.
  water->Size = {30, 1, 4};
  water->Area = 3;
  Vec3 found;
  // The mask has a bit for each area: with bit 3 cleared, area 3 is shut and the others stay open.
  constexpr uint32_t Dry = ~(1u << 3);
  EXPECT_TRUE(Navigation::Sample({0, 0, 5}, 0.5f, found));
  EXPECT_FALSE(Navigation::Sample({0, 0, 5}, 0.5f, found, {0, Dry}));
  EXPECT_FALSE(Navigation::Sample({0, 0, 5}, 0.5f, found, {7}));
  // The surface was baked for type 0. Type 7 finds no ground on it, while AnyType doesn't ask for
  // the type.
  EXPECT_TRUE(Navigation::Sample({0, 0, 5}, 0.5f, found, {NavFilter::AnyType}));
  EXPECT_EQ(Navigation::Path({0, 0, 0}, {0, 0, 10}).Status, PathStatus::Complete);
  EXPECT_EQ(Navigation::Path({0, 0, 0}, {0, 0, 10}, {0, Dry}).Status, PathStatus::Partial);
  NavAgent* agent = Soldier({});
  agent->Areas = Dry;
  agent->SetDestination({0, 0, 10});
  EXPECT_EQ(agent->PathStatus(), PathStatus::Partial);
}

TEST_F(Navigations, WhatStandsElsewhereCountsOnlyAsAPart) {
  Object* named = Block({0, 1, 5}, {2, 2, 2});
  named->SetParent(nullptr);
  Block({0, 1, -5}, {2, 2, 2})->SetParent(nullptr);
  // Both blocks have left the yard, but the one named in a NavPart is baked all the same. The
  // empty entry in the list must do no harm. Raycast returns true when something stops it, so the
  // way north is blocked and the one south is free.
  Object::Create("stop")->Add<NavPart>()->Objects = {named, nullptr};
  Vec3 end;
  EXPECT_TRUE(Navigation::Raycast({}, {0, 0, 10}, end));
  EXPECT_FALSE(Navigation::Raycast({}, {0, 0, -10}, end));
}

TEST_F(Navigations, PathsHaveTheirTrueLength) {
  Wall();
  Vec3 end;
  EXPECT_TRUE(Navigation::Raycast({0, 0, -5}, {0, 0, 5}, end));
  // The wall's face is at z = -0.2, and the ray ends about 0.3 m before it, where the mesh stops
  // to leave room for a body.
  EXPECT_NEAR(end.z, -0.5f, 0.15f);
  EXPECT_FALSE(Navigation::Raycast({12, 0, -5}, {12, 0, 5}, end));
  NavPath path = Navigation::Path({0, 0, -5}, {0, 0, 5});
  // Two legs round the wall's end at x = 8 and 1 m past it: the root of 8.3² + 4.5² is about 9.44,
  // so the whole way is about 19.9 m instead of the 10 m straight through.
  float around = 2 * Distance({0, 0, -5}, {8.3f, 0, -0.5f}) + 1;
  EXPECT_NEAR(path.Length(), around, 0.5f);

  NavAgent* agent = Soldier({0, 0, -5});
  ASSERT_TRUE(agent->SetDestination({0, 0, 5}));
  EXPECT_NEAR(agent->RemainingDistance(), around, 0.7f) << "at once, not only near the end";
  Frame::Run(50);
  float left = agent->RemainingDistance();
  Vec3 before = At(agent);
  Frame::Run(10);
  // After one second he is still on the first straight leg of over 9 m, so the way he covers in
  // ten frames is exactly what the remaining distance has to lose.
  EXPECT_NEAR(left - agent->RemainingDistance(), Distance(before, At(agent)), 0.01f);
}

TEST_F(Navigations, WhatStandsInTheWayIsGoneAround) {
  struct Case {
    const char* What;
    bool Goes;  // straight on
    void (*Make)(Object* crate);
  } cases[] = {
      {"a crate that could be pushed", false, [](Object* crate) { crate->Add<Rigidbody>(); }},
      {"a car that drives", true, [](Object* crate) { crate->Add<Rigidbody>()->Kinematic = true; }},
      {"a trigger", true, [](Object* crate) { crate->Get<Collider>()->Trigger = true; }},
      {"a person", true, [](Object* crate) { crate->Layer = Layers::Find("Actors"); }},
  };
  for (const Case& each : cases) {
    Object* crate = Block({0, 0.6f, 0}, {2, 1.2f, 1});
    each.Make(crate);
    // The crate must have its final components before the bake, as these decide whether it counts.
    // Baking anew for each case also clears away the crate of the case before.
    Surface->BakeNow();
    Vec3 end;
    EXPECT_EQ(Navigation::Raycast({0, 0, -4}, {0, 0, 4}, end), !each.Goes) << each.What;
    Object::DestroyNow(crate);
  }
}

TEST_F(Navigations, ASoldiersRunLooksRight) {
  Wall();
  Block({3, 0.6f, -3}, {1, 1.2f, 1}, {0, 30, 0});
  NavAgent* agent = Soldier({-6, 0, -6});
  agent->Self()->SetRotation(Quat::Euler(0, 77, 0));
  agent->SetDestination({-4, 0, 6});
  Vec3 last;
  float nearest = 9, sharpest = 0, hardest = 0, fastest = 0;
  int frames = 0;
  // This relies on the remaining distance being known right after SetDestination; otherwise the
  // loop would end before the first frame. The limit of 1000 frames ends the test if he never
  // arrives.
  while (agent->RemainingDistance() > agent->StoppingDistance && ++frames < 1000) {
    Frame::Run();
    Vec3 velocity = agent->Velocity();
    fastest = std::max(fastest, velocity.Length());
    // The change of speed in one frame divided by 0.02 s gives an acceleration in m/s².
    hardest = std::max(hardest, std::fabs(velocity.Length() - last.Length()) / 0.02f);
    // Below 1 m/s the direction says little, so turns are measured only between two frames that
    // are both faster.
    if (velocity.Length() > 1 && last.Length() > 1) sharpest = std::max(sharpest, Angle(velocity, last));
    last = velocity;
    // Measures the gap to the nearest wall: the sphere shrinks by 2 cm at a time until it touches
    // nothing, and the last radius that still touched is kept. Its centre is 0.8 m up and its
    // radius at most 0.7 m, so the ground itself is never touched.
    for (Collider* wall : Physics::OverlapSphere(At(agent) + Vec3{0, 0.8f, 0}, 0.7f)) {
      for (float radius = 0.7f; radius > 0 && Physics::CheckSphere(At(agent) + Vec3{0, 0.8f, 0}, radius);
           radius -= 0.02f)
        nearest = std::min(nearest, radius);
      EXPECT_NE(wall, nullptr);
    }
  }
  EXPECT_LT(frames, 1000);
  EXPECT_GT(nearest, 0.35f) << "scrapes no wall";
  EXPECT_LT(sharpest, 8) << "degrees a frame: takes corners in a curve";
  EXPECT_LT(hardest, 25) << "starts and brakes without a jerk";
  EXPECT_NEAR(fastest, 4, 0.1f);
  EXPECT_LT(Distance(At(agent), {-4, 0, 6}), 0.08f);
  EXPECT_NEAR(agent->Self()->Angles().y, 77, 1e-3f) << "turning is the body's own affair";
  Vec3 end = At(agent);
  Frame::Run(50);
  EXPECT_LT(Distance(At(agent), end), 1e-4f) << "stands still";
}

TEST_F(Navigations, PartialAndMissingWaysAreTold) {
  Wall();
  // This block runs along x = 8 to 8.4 from the wall to the northern edge, so the way round the
  // wall's end no longer leads to z = 5.
  Block({8.2f, 1, 7.5f}, {0.4f, 2, 15.4f});  // closes the north-west
  NavAgent* agent = Soldier({0, 0, -5});
  // A goal that has ground but can't be reached is still accepted, and the status tells that the
  // way ends short of it. At z = 50 there is no ground near, so the order is refused and no path
  // is left.
  EXPECT_TRUE(agent->SetDestination({0, 0, 5}));
  EXPECT_EQ(agent->PathStatus(), PathStatus::Partial);
  EXPECT_FALSE(agent->SetDestination({0, 0, 50}));
  EXPECT_EQ(agent->PathStatus(), PathStatus::Invalid);
  EXPECT_FALSE(agent->HasPath());
  Surface->SetEnabled(false);
  EXPECT_FALSE(agent->SetDestination({0, 0, -9})) << "no ground at all";
  EXPECT_FALSE(agent->Warp({0, 0, -9}));
  EXPECT_FALSE(agent->OnMesh());
  Frame::Run(5);
  EXPECT_EQ(At(agent), (Vec3{0, 0, -5}));
}

// Cover poses and cut scenes place a body by hand while its agent is on.
TEST_F(Navigations, AnIdleAgentMayBeMovedByAnybody) {
  Wall();
  NavAgent* agent = Soldier({0, 0, -5});
  Frame::Run();
  // A pose pressed against the wall, one in the air and one far outside the yard. Without a
  // destination the agent must leave them alone to the last digit, hence the exact comparison.
  for (Vec3 at : {Vec3{2, 0.3f, -0.25f}, Vec3{2, 1.5f, -4}, Vec3{-40, 3, 0}}) {
    agent->Self()->SetPosition(at);
    Frame::Run(5);
    EXPECT_EQ(At(agent), at);
  }
  // From a pose at the wall, off the ground, it runs off without a jump.
  agent->Self()->SetPosition({2, 0.3f, -0.25f});
  Frame::Run();
  ASSERT_TRUE(agent->SetDestination({6, 0, -6}));
  EXPECT_TRUE(agent->OnMesh());
  for (int i = 0; i < 50; ++i) {
    Vec3 before = At(agent);
    Frame::Run();
    // At 4 m/s a frame covers 0.08 m. The limit of 0.11 m leaves a little for coming down 0.3 m
    // and away from the wall, which therefore has to be spread over several frames.
    EXPECT_LT(Distance(before, At(agent)), 0.11f);
  }
  EXPECT_NEAR(At(agent).y, 0, 0.01f);
  // Stopped with a way to go it waits where it is put, and finds on from there.
  agent->SetStopped(true);
  // 30 frames are 0.6 s, enough to brake to exactly zero before he is put elsewhere.
  Frame::Run(30);
  EXPECT_EQ(agent->Velocity(), Vec3());
  agent->Self()->SetPosition({-8, 0, -8});
  Frame::Run(5);
  EXPECT_EQ(At(agent), (Vec3{-8, 0, -8}));
  // The order outlives the stop: no new destination is given, so the way to (6, 0, -6) has to be
  // found again from (-8, 0, -8).
  agent->SetStopped(false);
  EXPECT_TRUE(Arrives(agent));
  EXPECT_LT(Distance(At(agent), {6, 0, -6}), 0.1f);
}

TEST_F(Navigations, WarpsToTheGroundWhateverTheHeight) {
  Wall();
  NavAgent* agent = Soldier({0, 0, -5});
  ASSERT_TRUE(agent->Warp({4, 1.7f, -7}));
  EXPECT_LT(Distance(At(agent), {4, 0, -7}), 0.05f);
  ASSERT_TRUE(agent->Warp({4, -1, 0.02f})) << "within the wall, by more than a cell";
  // The point is inside the wall and below the ground, and either side will do, so only the
  // distance from the wall's middle is checked.
  EXPECT_GT(std::fabs(At(agent).z), 0.45f);
  agent->SetDestination({0, 0, -5});
  // There is no ground near z = 40. The agent must neither move nor lose the destination set just
  // before, to which he then runs.
  EXPECT_FALSE(agent->Warp({0, 0, 40}));
  EXPECT_TRUE(agent->HasPath()) << "a failed warp changes nothing";
  EXPECT_TRUE(Arrives(agent));
}

// The ground keeps a body's width away from walls, cover points don't.
TEST_F(Navigations, CoverPointsAtWallsAreReached) {
  Wall();
  NavAgent* agent = Soldier({0, 0, -8});
  // The wall's face is at z = -0.2, so the point is 0.15 m away from it and beyond the edge of the
  // mesh near z = -0.5. The agent has to keep the exact point and walk the last bit off the mesh
  // instead of stopping at its edge.
  const Vec3 cover{4, 0, -0.35f};
  ASSERT_TRUE(agent->SetDestination(cover));
  EXPECT_LT(Distance(agent->Destination(), cover), 1e-3f);
  EXPECT_EQ(agent->PathStatus(), PathStatus::Complete);
  EXPECT_TRUE(Arrives(agent));
  EXPECT_LT(Distance(At(agent), cover), 0.08f);
  EXPECT_TRUE(agent->Warp(cover));
  EXPECT_LT(Distance(At(agent), cover), 1e-3f);
}

TEST_F(Navigations, ANewOrderInTheMiddleOfARunKeepsThePace) {
  NavAgent* agent = Soldier({-10, 0, 0});
  agent->SetDestination({10, 0, 0});
  RunFor(1.5f);
  agent->ResetPath();
  EXPECT_FALSE(agent->HasPath());
  // No frame runs between the reset and the new order, so the velocity of the run has to survive
  // the reset. The loop then checks that it turns towards the new goal by less than 0.9 m/s a
  // frame and never falls to 2 m/s.
  agent->SetDestination({0, 0, 8});
  Vec3 last = agent->Velocity();
  for (int i = 0; i < 40; ++i) {
    Frame::Run();
    EXPECT_LT(Distance(last, agent->Velocity()), 0.9f) << "a curve, no corner";
    EXPECT_GT(agent->Velocity().Length(), 2);
    last = agent->Velocity();
  }
  EXPECT_TRUE(Arrives(agent));
}

TEST_F(Navigations, AgentsStepAsideForEachOther) {
  NavAgent* a = Soldier({-6, 0, 0});
  NavAgent* b = Soldier({6, 0, 0});
  // The idle one stands 0.1 m beside the line on which the other two meet head-on. He must be
  // passed without being pushed, so his place is compared exactly at the end.
  NavAgent* idle = Soldier({-3, 0, 0.1f});
  a->SetDestination({6, 0, 0});
  b->SetDestination({-6, 0, 0});
  float nearest = 9;
  // 12 m at 4 m/s take 3 s; the 200 frames give 4 s, which leaves time for stepping aside and
  // braking.
  for (int i = 0; i < 200; ++i) {
    Frame::Run();
    nearest = std::min({nearest, Distance(At(a), At(b)), Distance(At(a), At(idle)), Distance(At(b), At(idle))});
  }
  EXPECT_GT(nearest, 0.5f);
  EXPECT_LT(Distance(At(a), {6, 0, 0}), 0.1f);
  EXPECT_LT(Distance(At(b), {-6, 0, 0}), 0.1f);
  EXPECT_EQ(At(idle), (Vec3{-3, 0, 0.1f}));
}

TEST_F(Navigations, NobodyIsLeftBehindACornerWhereOthersStand) {
  Block({0, 1, 0}, {2, 2, 4});
  // The man starts at z = 1.5, so the shorter way leads round the northern end of the block at z =
  // 2, just where these four stand.
  for (Vec3 at : {Vec3{-0.3f, 0, 2.7f}, {-0.8f, 0, 3.5f}, {1.8f, 0, 3.9f}, {0.1f, 0, 3.8f}}) Soldier(at);
  NavAgent* man = Soldier({-5, 0, 1.5f});
  man->Speed = 5;
  man->SetDestination({5, 0, -0.8f});
  Frame::Run(600);
  EXPECT_LT(Distance(At(man), {5, 0, -0.8f}), 0.1f);
}

TEST_F(Navigations, WhoIsHeldUpByThoseWhoStandGoesPastThem) {
  // The two long blocks leave a corridor from z = -1.4 to 1.4. The small one at z = 0.55 to 1.25
  // almost touches its northern side, so the passage is to the south of it, where two soldiers
  // stand.
  for (float side : {-3.4f, 3.4f}) Block({0, 1, side}, {12, 2, 4});
  Block({0, 1, 0.9f}, {0.7f, 2, 0.7f});
  for (Vec3 at : {Vec3{-0.5f, 0, 0.1f}, {-1, 0, 0}}) Soldier(at);
  NavAgent* man = Soldier({-5, 0, 0.9f});
  man->Acceleration = 20;
  man->SetDestination({0.8f, 0, -0.4f});
  Frame::Run(250);
  EXPECT_LT(Distance(At(man), {0.8f, 0, -0.4f}), 0.1f);

  const NavAgent* next = Soldier({2.3f, 0, -0.3f});
  man->SetDestination({5, 0, -0.4f});
  for (int i = 0; i < 150; ++i) {
    Frame::Run();
    // Checked in each frame, since he could pass through the other and still arrive.
    ASSERT_GT(Distance(At(man), At(next)), 0.6f) << "there is room to go round him";
  }
}

TEST_F(Navigations, NobodyTurnsBackForWhoFillsAGap) {
  // The blocks leave a gap from x = -0.7 to 0.7, and the man standing in it is 0.1 m off its
  // middle, to one side or the other.
  for (float side : {-1.7f, 1.7f}) Block({side, 1, 0}, {2, 2, 1.2f});
  for (float right : {-3.f, -1.f, 1.f, 3.f})
    for (float stands : {-0.1f, 0.1f}) {
      NavAgent *other = Soldier({stands, 0, -0.3f}), *man = Soldier({right, 0, -7});
      man->Speed = 4.4f;
      man->Acceleration = 20;
      man->SetDestination({0, 0, 4});
      float furthest = -7, back = 0;
      for (int i = 0; i < 240; ++i) {
        Frame::Run();
        furthest = std::max(furthest, At(man).z);
        // How far he has fallen back behind the furthest z he had reached. Turning round to try
        // another way would show here even if he arrived in the end.
        back = std::max(back, furthest - At(man).z);
      }
      EXPECT_LT(back, 0.05f) << right << " " << stands;
      EXPECT_LT(Distance(At(man), {0, 0, 4}), 0.1f);
      // Destroyed at once, so that they don't stand in the way of the next pair.
      for (NavAgent* each : {other, man}) Object::DestroyNow(each->Self());
    }
}

TEST_F(Navigations, TwoWhoMeetNearACornerStepAside) {
  Wall();
  for (const float later : {-1.f, 1.f}) {
    // Both starts are shifted the same way: one is 1 m further from the end of the wall and the
    // other 1 m nearer. So they meet on one side of the corner in the first round and on the other
    // side in the second.
    NavAgent *a = Soldier({4, 0, -5 + later}), *b = Soldier({4, 0, 5 + later});
    for (NavAgent* each : {a, b}) each->Acceleration = 20;
    a->SetDestination({4, 0, 5});
    b->SetDestination({4, 0, -5});
    float nearest = 9;
    for (int i = 0; i < 250; ++i) {
      Frame::Run();
      nearest = std::min(nearest, Distance(At(a), At(b)));
    }
    EXPECT_GT(nearest, 0.5f) << later << ": they run through each other";
    for (NavAgent* each : {a, b}) Object::DestroyNow(each->Self());
  }
}

TEST_F(Navigations, WhoStandsAtAWallIsPassedOnTheOpenSide) {
  Block({0, 1, 0.95f}, {10, 2, 0.5f});
  // He stands 0.5 m from the wall's face at z = 0.7. Whoever squeezed through between them would
  // come nearer than 0.5 m, so a distance above 0.6 m proves that the open side was taken.
  const NavAgent* idle = Soldier({0, 0, 0.2f});
  NavAgent* man = Soldier({-3.4f, 0, 0.3f});
  man->Speed = 4.1f;
  man->Acceleration = 20;
  for (float end : {3.4f, -3.4f}) {  // the wall is to his left, then to his right
    man->SetDestination({end, 0, 0.3f});
    float nearest = 9;
    // 6.8 m at 4.1 m/s take about 1.7 s and the loop lasts 2.1 s, which leaves no time for
    // standing still on the way.
    for (int i = 0; i < 105; ++i) {
      Frame::Run();
      nearest = std::min(nearest, Distance(At(man), At(idle)));
    }
    EXPECT_GT(nearest, 0.6f) << "on his way to " << end;
    EXPECT_LT(Distance(At(man), {end, 0, 0.3f}), 0.1f) << "without a halt";
  }
}

TEST_F(Navigations, WhoCrossesAnothersWayPassesHimAtAWalk) {
  for (Vec3 from : {Vec3{0, 0, 6}, Vec3{-6, 0, 0.1f}, Vec3{5, 0, 3}}) {
    NavAgent *man = Soldier({6, 0, 0}), *other = Soldier(from);
    // Everyone goes to the point opposite his start through the origin, so the ways always cross
    // there: at a right angle, nearly head-on and at a slant.
    for (NavAgent* agent : {man, other}) agent->Speed = 1.3f, agent->SetDestination(-At(agent));
    float nearest = 9, fastest = 0;
    for (int i = 0; i < 500; ++i) {
      Frame::Run();
      nearest = std::min(nearest, Distance(At(man), At(other)));
      fastest = std::max({fastest, man->Velocity().Length(), other->Velocity().Length()});
    }
    EXPECT_GT(nearest, 0.6f);
    // They walk at 1.3 m/s and may hurry a little to make room, but not break into a run.
    EXPECT_LT(fastest, 1.8f);
    for (NavAgent* agent : {man, other}) agent->Self()->SetActive(false);
  }
}

TEST_F(Navigations, StairsAndRampsCarryTheBody) {
  // The top of step i is at 0.2 + 0.2 * i, so ten steps of 0.3 m depth lead from 0.2 up to 2 m.
  // The last one ends at z = 3.85, where the platform of the same height begins.
  for (int i = 0; i < 10; ++i)
    Block({5, 0.1f + 0.1f * float(i), 1 + 0.3f * float(i)}, {3, 0.2f + 0.2f * float(i), 0.3f});
  Block({5, 1, 6.5f}, {3, 2, 5.3f});
  NavAgent* agent = Soldier({5, 0, -4});
  ASSERT_TRUE(agent->SetDestination({5, 2, 7}));
  EXPECT_EQ(agent->PathStatus(), PathStatus::Complete);
  float jump = 0;
  for (int i = 0; i < 400; ++i) {
    float before = At(agent).y;
    Frame::Run();
    jump = std::max(jump, At(agent).y - before);
  }
  EXPECT_NEAR(At(agent).y, 2, 0.06f);
  // A step is 0.2 m high, so the body may not be lifted a whole step in one frame. On the slope of
  // the stairs, 4 m/s makes a rise of about 0.05 m a frame.
  EXPECT_LT(jump, 0.15f);
}

// --- links -----------------------------------------------------------------------------------------------------------
namespace {

struct NavLinks : Navigations {
  NavLink* Link = nullptr;
  void SetUp() override {
    Navigations::SetUp();
    Block({0, -0.5f, 30}, {30, 1, 20});  // another piece of ground, 5 m away
    Link = Object::Create("link", Yard)->Add<NavLink>();
    Link->Self()->SetPosition({3, 0, 14.5f});
    // The end counts from the link's own position: 14.5 + 6 puts it at z = 20.5, just inside the
    // second ground, as the start is just inside the first.
    Link->End = {0, 0, 6};
  }
};

}  // namespace

TEST_F(NavLinks, LeadFromOneGroundToAnother) {
  NavAgent* agent = Soldier({0, 0, 5});
  ASSERT_TRUE(agent->SetDestination({0, 0, 30}));
  EXPECT_EQ(agent->PathStatus(), PathStatus::Complete);
  // About 10 m to the link, 6 m over it and 10 m beyond: the link's length counts as part of the
  // way.
  EXPECT_NEAR(agent->RemainingDistance(), 26.5f, 1);
  bool crossed = false;
  for (int i = 0; i < 600 && agent->RemainingDistance() > 0.05f; ++i) {
    Vec3 before = At(agent);
    Frame::Run();
    crossed |= agent->OnLink();
    EXPECT_LT(Distance(before, At(agent)), 0.1f);
  }
  EXPECT_TRUE(crossed);
  EXPECT_FALSE(agent->OnLink());
  EXPECT_LT(Distance(At(agent), {0, 0, 30}), 0.1f);

  // From the very start of the link, too.
  agent->Warp({3, 0, 20.5f});
  agent->SetDestination({0, 0, 5});
  // He stands at the far end of the link, so he must be on it within a few frames. He crosses it
  // backwards, which it allows until TwoWay is switched off below.
  Frame::Run(5);
  EXPECT_TRUE(agent->OnLink());
  EXPECT_TRUE(Arrives(agent));
  EXPECT_LT(Distance(At(agent), {0, 0, 5}), 0.1f);

  agent->Warp({0, 0, 30});
  Link->TwoWay = false;
  EXPECT_TRUE(agent->SetDestination({0, 0, 5}));
  EXPECT_EQ(agent->PathStatus(), PathStatus::Partial);
  Link->Self()->SetPosition({-40, 0, 0});
  agent->Warp({0, 0, 5});
  agent->SetDestination({0, 0, 30});
  // Neither moving the link nor closing one direction is followed by a bake: paths have to heed
  // both at once.
  EXPECT_EQ(agent->PathStatus(), PathStatus::Partial) << "the link leads elsewhere now";
}

TEST_F(NavLinks, WhoStandsBeforeOneIsPassedWithoutAHalt) {
  for (const float stands : {13.2f, 14.f}) {
    NavAgent *man = Soldier({3, 0, 5}), *idle = Soldier({3, 0, stands});
    man->Acceleration = 20;
    man->SetDestination({3, 0, 25});
    float nearest = 9, slowest = 9;
    // 250 frames at 4 m/s are just under the 20 m of the way, so the loop ends about where he
    // would begin to brake. The first 20 frames are left out of the slowest speed because he is
    // still starting.
    for (int i = 0; i < 250; ++i) {
      Frame::Run();
      nearest = std::min(nearest, Distance(At(man), At(idle)));
      if (i > 20) slowest = std::min(slowest, man->Velocity().Length());
    }
    EXPECT_GT(nearest, 0.5f) << stands;
    EXPECT_GT(slowest, 3) << stands;
    for (NavAgent* each : {man, idle}) Object::DestroyNow(each->Self());
  }
}

// The game's bodies cross links by code.
TEST_F(NavLinks, CanBeCrossedByCode) {
  NavAgent* agent = Soldier({0, 0, 5});
  // Now the agent stops at the start of the link and reports OnLink, and the test's own code has
  // to bring the body across.
  agent->CrossesLinks = false;
  agent->SetDestination({0, 0, 30});
  for (int i = 0; i < 400 && !agent->OnLink(); ++i) Frame::Run();
  ASSERT_TRUE(agent->OnLink());
  EXPECT_LT(Distance(At(agent), agent->LinkStart()), 0.1f);
  EXPECT_LT(Distance(agent->LinkEnd(), {3, 0, 20.5f}), 0.4f);
  Vec3 start = At(agent);
  Frame::Run(10);
  EXPECT_EQ(At(agent), start) << "waits for the code";
  // From here the agent no longer writes the object's position. The code moves the object and
  // tells the agent the same place with SetNextPosition, so that the two don't drift apart.
  agent->MovesObject = false;
  for (int i = 1; i <= 60; ++i) {
    Vec3 at = Lerp(start, agent->LinkEnd(), float(i) / 60);
    agent->Self()->SetPosition(at);
    agent->SetNextPosition(at);
    Frame::Run();
    EXPECT_EQ(At(agent), at);
    // Dropping the path must not drop the link: LinkEnd is still read in each round, and a body
    // halfway over the gap has no ground to plan from.
    if (i == 30) agent->ResetPath();  // another order comes in the middle
    EXPECT_TRUE(agent->OnLink());
    if (i == 40) {
      agent->SetDestination({5, 0, 32});
      // The new order waits until the link is completed; after CompleteLink it is no longer
      // pending and the run goes on from the far side.
      EXPECT_TRUE(agent->PathPending());
    }
  }
  agent->CompleteLink();
  agent->MovesObject = true;
  EXPECT_FALSE(agent->OnLink());
  EXPECT_FALSE(agent->PathPending());
  EXPECT_TRUE(Arrives(agent));
  EXPECT_LT(Distance(At(agent), {5, 0, 32}), 0.1f);
}

// --- data sets -------------------------------------------------------------------------------------------------------
TEST_F(Navigations, DataSetsAreStoredAndSwapped) {
  Wall();
  auto length = [] { return Navigation::Path({0, 0, -5}, {0, 0, 5}).Length(); };
  float around = length();
  NavMesh closed;
  closed.Baked = Surface->Mesh()->Baked;
  std::unique_ptr<NavMesh> read(NavMesh::Read(closed.Write()));
  // Comparing what both sets write covers the whole content without looking into it. Half of a set
  // and a foreign text must throw rather than give a mesh with holes.
  EXPECT_EQ(read->Write(), closed.Write());
  EXPECT_THROW(NavMesh::Read(closed.Write().substr(0, closed.Write().size() / 2)), std::exception);
  EXPECT_THROW(NavMesh::Read("something else"), std::exception);

  // The wall is the yard's last child: the floor came first, and soldiers aren't children of the
  // yard.
  Object::DestroyNow(Yard->Children().back());
  EXPECT_NEAR(length(), around, 1e-3f) << "what was baked stays until it is baked again";
  NavAgent* agent = Soldier({0, 0, -5});
  agent->SetDestination({0, 0, 5});
  // Bake works in the background of the game: it isn't done when the call returns, and the result
  // takes over when a frame runs. Then the wall is gone and the way is the straight 10 m.
  std::shared_ptr<AsyncOperation> baking = Surface->Bake();
  EXPECT_FALSE(baking->Done());
  EXPECT_NEAR(agent->RemainingDistance(), around, 0.7f) << "the old one serves on";
  Frame::Run();
  ASSERT_TRUE(baking->Done());
  EXPECT_NEAR(length(), 10, 0.1f);
  Frame::Run();
  EXPECT_LT(agent->RemainingDistance(), 10) << "who is on his way looks for a better one";

  // The set that was read still has the wall in it, so the long way is back although no wall
  // stands in the scene.
  Surface->SetBaked(read.get());
  EXPECT_NEAR(length(), around, 1e-3f);
  Surface->SetBaked(nullptr);
  EXPECT_EQ(Navigation::Path({0, 0, -5}, {0, 0, 5}).Status, PathStatus::Invalid);
  Vec3 at = At(agent);
  Frame::Run(5);
  EXPECT_LT(Distance(At(agent), at), 0.02f) << "without ground it stands";
  Surface->SetBaked(read.get());
  EXPECT_NEAR(length(), around, 1e-3f);
}

TEST_F(Navigations, AStoredSetIsNamedInTheScene) {
  // The process number keeps test runs that go on at the same time out of each other's folder.
  auto content = std::filesystem::temp_directory_path() / ("content-" + std::to_string(getpid()));
  Assets::SetRoot(content);
  Surface->Store("levels/yard");
  Assets::SetRoot(content);
  Scenes::Open(
      R"({ "objects": [ { "name": "yard", "components": [ { "type": "NavSurface", "Baked": "levels/yard" } ] } ] })");
  Vec3 found;
  EXPECT_TRUE(Navigation::Sample({5, 0.2f, 5}, 0.5f, found)) << "without a single collider in the scene";

  // A level whose ground has been moved since doesn't go by the old mesh.
  Scenes::Open(R"({ "objects": [ { "name": "yard", "at": [0, 3, 0], "components": [
      { "type": "NavSurface", "Baked": "levels/yard" }, { "type": "BoxCollider", "Size": [20, 1, 20] } ] } ] })");
  // The yard now stands at y = 3 with a box 1 m thick, so its ground is at 3.5. The stored mesh
  // would have offered ground at y = 0, which must not be found any more.
  EXPECT_FALSE(Navigation::Sample({5, 0.2f, 5}, 0.5f, found));
  EXPECT_TRUE(Navigation::Sample({5, 3.5f, 5}, 0.5f, found));
  std::filesystem::remove_all(content);
}
