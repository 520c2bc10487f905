/*
 * Runs small scenes of boxes, capsules and joints and checks what the physics makes of them:
 * motion, notices, sleep, joints and ragdolls. Helpers put a collider on an object and, where it
 * should move by itself, a Rigidbody; what has no body stands still unless a test moves it. The
 * fixture sets frames of 0.02 s, as long as one physics step, and some tests choose shorter ones
 * to see the poses between steps. Many expected values are worked out from speed, time and
 * gravity, with a tolerance for the steps. Gravity is shared by all the tests, so the fixture puts
 * it back after each.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "tests/World.h"

namespace {

// Writes down every notice that its object gets.
class Listener : public Component {
 public:
  std::vector<std::string> Heard;
  Vec3 Speed, Normal, Impulse;
  std::string OwnPart;

  static void Describe(Type<Listener>&) {}
  // Counts by the beginning of the text, so "in" takes "in chest" and "in head" but not "still
  // in", and "hit floor" leaves out hits on other things.
  int Count(std::string_view start) const {
    return int(
        std::count_if(Heard.begin(), Heard.end(), [&](const std::string& each) { return each.starts_with(start); }));
  }

 protected:
  // The details are those of the last hit and of its first contact, so a later hit overwrites
  // them. The texts in Heard remain in the order in which they came.
  void OnCollisionEnter(const Collision& collision) override {
    Heard.push_back("hit " + collision.Other->Name);
    Speed = collision.RelativeVelocity;
    Normal = collision.Contacts[0].Normal;
    Impulse = collision.Contacts[0].Impulse;
    OwnPart = collision.Contacts[0].Own->Self()->Name;
  }
  void OnCollisionStay(const Collision&) override { Heard.push_back("stay"); }
  void OnCollisionExit(const Collision& collision) override { Heard.push_back("left " + collision.Other->Name); }
  void OnTriggerEnter(Collider* other) override { Heard.push_back("in " + other->Self()->Name); }
  void OnTriggerStay(Collider*) override { Heard.push_back("still in"); }
  void OnTriggerExit(Collider* other) override { Heard.push_back("out " + other->Self()->Name); }
};

// The place is in the world even when there is a parent, because it is set after the object has
// been hung below it.
Object* Cube(const char* name, Vec3 at, Vec3 size = Vec3::One, Object* parent = nullptr) {
  Object* object = Object::Create(name, parent);
  object->SetPosition(at);
  object->Add<BoxCollider>()->Size = size;
  return object;
}

Rigidbody* Body(Object* object, float mass = 1) {
  auto* body = object->Add<Rigidbody>();
  body->Mass = mass;
  return body;
}

// The top of the floor is at y = 0, so a cube of 1 m lies on it with its centre at 0.5.
Object* Floor() { return Cube("floor", {0, -0.5f, 0}, {100, 1, 100}); }

struct Bodies : testing::Test {
  void SetUp() override {
    Types::Add<Listener>();
    Clock::SetStep(0.02);
    Scenes::Open(R"({ "objects": [] })");
  }
  // The fixture remembers gravity when it is built, before the test can change it, and the tests
  // that follow get that value back.
  void TearDown() override { Physics::Gravity = _gravity; }

 private:
  const Vec3 _gravity = Physics::Gravity;
};

}  // namespace

TEST_F(Bodies, FallAndComeToRest) {
  Floor();
  Rigidbody* body = Body(Cube("box", {0, 3, 0}));
  RunFor(0.5f);
  // Half a second of free fall is 9.81 * 0.25 / 2, about 1.23 m, which brings it from 3 to about
  // 1.77.
  EXPECT_NEAR(body->Self()->Position().y, 3 - 9.81f * 0.5f * 0.5f / 2, 0.15f);
  EXPECT_NEAR(body->Velocity().y, -9.81f * 0.5f, 0.01f);
  RunFor(4);
  EXPECT_NEAR(body->Self()->Position().y, 0.5f, 0.01f);
  EXPECT_TRUE(body->Sleeping());
  // A sleeping body isn't moved, so the loss of the floor has to wake it, or it would hang in the
  // air.
  Object::Destroy(Scenes::FindObject("/floor"));
  RunFor(0.5f);
  EXPECT_LT(body->Self()->Position().y, 0) << "what it lay on is gone";
}

TEST_F(Bodies, PushesCountByTheirMode) {
  struct Case {
    ForceMode Mode;
    // A step lasts 0.02 s. Force gives 8 / 4 * 0.02 = 0.04, an impulse 8 / 4 = 2, a change of
    // velocity the full 8 whatever the mass, and an acceleration 8 * 0.02 = 0.16.
    float Speed;  // of 4 kg after a push of 8 for one step
  } cases[] = {{ForceMode::Force, 0.04f},
               {ForceMode::Impulse, 2},
               {ForceMode::VelocityChange, 8},
               {ForceMode::Acceleration, 0.16f}};
  for (const Case& each : cases) {
    // The mode also sets the box's place, 5 m from one to the next, since the earlier ones stay in
    // the scene and mustn't be touched.
    Rigidbody* body = Body(Cube("box", {0, 50, float(each.Mode) * 5}), 4);
    body->Gravity = false;
    body->AddForce({8, 0, 0}, each.Mode);
    Frame::Run();
    EXPECT_NEAR(body->Velocity().x, each.Speed, 1e-3f) << int(each.Mode);
    // Stopped first, so that the second push is measured from rest like the first.
    body->SetVelocity({});
    body->AddForceAt({8, 0, 0}, body->Self()->Position() + Vec3{0, 0.5f, 0}, each.Mode);
    Frame::Run();
    EXPECT_NEAR(body->Velocity().x, each.Speed, 1e-3f) << int(each.Mode);
    EXPECT_LT(body->AngularVelocity().z, -1e-3f) << "pushed at the top, it tumbles forwards";
    body->SetAngularVelocity({});
    body->AddTorque({0, 1, 0}, each.Mode);
    Frame::Run();
    EXPECT_GT(body->AngularVelocity().y, 1e-3f);
  }
  Rigidbody* held = Body(Cube("held", {0, 70, 0}));
  held->Kinematic = true;
  held->AddForce({9, 0, 0}, ForceMode::Impulse);
  // A kinematic body takes no push, and none is saved up for later: after it is let go, its speed
  // comes from the second push alone.
  EXPECT_EQ(held->Velocity(), Vec3());
  held->Kinematic = false;
  held->AddForce({9, 0, 0}, ForceMode::Impulse);
  EXPECT_NEAR(held->Velocity().x, 9, 1e-4f) << "in the same frame as it was let go";
}

TEST_F(Bodies, ObjectsShowThePosesBetweenSteps) {
  // A physics step is 0.02 s, so there are now four frames to each. Without poses between them the
  // box would stand for three frames and then jump by 0.08 m; instead it moves 4 * 0.005 = 0.02 m
  // in each.
  Clock::SetStep(0.005);
  Rigidbody* body = Body(Cube("box", {}));
  body->Gravity = false;
  body->SetVelocity({4, 0, 0});
  RunFor(0.2f);
  float last = body->Self()->Position().x;
  for (int i = 0; i < 20; ++i) {
    Frame::Run();
    EXPECT_NEAR(body->Self()->Position().x - last, 0.02f, 1e-3f) << "every frame moves it on by the same amount";
    last = body->Self()->Position().x;
  }
  // Who turns it leaves its way alone; who moves it moves it there, not to some pose between.
  for (int i = 0; i < 8; ++i) {
    body->Self()->SetRotation(Quat::Euler(0, float(i), 0));
    Frame::Run();
  }
  // Eight frames of 0.02 m make 0.16 m, the same as without the turning.
  EXPECT_NEAR(body->Self()->Position().x - last, 0.16f, 5e-3f);
  body->Self()->SetPosition({10, 0, 0});
  body->SetVelocity({});
  for (int i = 0; i < 12; ++i) {
    Frame::Run();
    // Compared exactly: a pose mixed with one from before the move would show up as some other
    // number.
    EXPECT_EQ(body->Self()->Position().x, 10);
  }
}

TEST_F(Bodies, PausedTimeMovesNothing) {
  Rigidbody* body = Body(Cube("box", {0, 5, 0}));
  RunFor(0.2f);
  Clock::SetScale(0);
  Frame::Run();
  Vec3 at = body->Self()->Position();
  Frame::Run(20);
  // The place was read after a frame with the scale already at 0, so what the last step had left
  // to show is over.
  EXPECT_EQ(body->Self()->Position(), at);
  Clock::SetScale(1);
  RunFor(0.1f);
  EXPECT_LT(body->Self()->Position().y, at.y);
}

// Which body a collider belongs to follows the tree and the bodies in it.
TEST_F(Bodies, CollidersBelongToTheNearestBodyAbove) {
  Floor();
  Object* truck = Cube("truck", {0, 0.5f, 0});
  Object* crate = Cube("crate", {0, 1.5f, 0}, Vec3::One, truck);
  Rigidbody* body = Body(truck, 100);
  EXPECT_EQ(crate->Get<Collider>()->Body(), body);
  RunFor(1);
  EXPECT_NEAR(crate->Position().y, 1.5f, 0.02f) << "one rigid piece";
  body->SetVelocity({3, 0, 0});
  RunFor(0.2f);
  EXPECT_NEAR(Distance(crate->Position(), truck->Position()), 1, 1e-4f);

  // The crate stays a child of the truck but has a body of its own from now on, so it no longer
  // moves with it as one piece.
  Rigidbody* own = Body(crate);
  EXPECT_EQ(crate->Get<Collider>()->Body(), own);
  own->SetVelocity({0, 0, 4});
  RunFor(2);
  EXPECT_GT(crate->Position().z, 0.9f) << "slid off its truck";
  EXPECT_NEAR(crate->Position().y, 0.5f, 0.02f);

  Object::Destroy(own);
  // Destroy takes effect with a frame; until then the crate would still count as having its own
  // body.
  Frame::Run();
  EXPECT_EQ(crate->Get<Collider>()->Body(), body) << "the truck's again";
  crate->SetParent(nullptr);
  EXPECT_EQ(crate->Get<Collider>()->Body(), nullptr);
  Object* ball = Cube("ball", {crate->Position().x, 4, crate->Position().z}, {0.5f, 0.5f, 0.5f});
  Rigidbody* falling = Body(ball);
  RunFor(2);
  // The crate has no body above it any more and acts as fixed ground: its top is at 1, and half of
  // the ball's 0.5 m comes on top.
  EXPECT_NEAR(ball->Position().y, 1.25f, 0.02f) << "lies on the crate, which stands still now";
  EXPECT_NEAR(Distance(falling->CenterOfMass(), ball->Position()), 0, 1e-3f);
}

// Blocks that break off become one body: re-parented in the middle of the game.
TEST_F(Bodies, ACollapsedGroupFallsAsOnePiece) {
  Floor();
  std::vector<Object*> blocks;
  for (int i = 0; i < 4; ++i) blocks.push_back(Cube("block", {float(i), 5, 0}));
  RunFor(0.1f);
  Object* group = Object::Create("group");
  group->SetPosition({1.5f, 5, 0});
  Body(group, 4);
  // Until now the blocks had no body and hung still in the air. Below the group they become parts
  // of its body, and their distances from each other must stay as they were.
  for (Object* block : blocks) block->SetParent(group);
  RunFor(3);
  for (int i = 0; i < 4; ++i) {
    EXPECT_NEAR(blocks[size_t(i)]->Position().y, 0.5f, 0.03f);
    EXPECT_NEAR(Distance(blocks[size_t(i)]->Position(), blocks[0]->Position()), float(i), 1e-3f);
  }
  RayHit hit;
  ASSERT_TRUE(Physics::Raycast(blocks[2]->Position() + Vec3{0, 3, 0}, -Vec3::Up, hit));
  // The hit knows both: the object whose collider was struck and the object that carries the body.
  EXPECT_EQ(hit.Self(), blocks[2]);
  EXPECT_EQ(hit.Target(), group);
}

TEST_F(Bodies, KinematicOnesPushOthers) {
  Floor();
  Rigidbody* ram = Body(Cube("ram", {-3, 0.5f, 0}));
  ram->Kinematic = true;
  Object* crate = Cube("crate", {0, 0.5f, 0});
  Body(crate);
  RunFor(1);
  for (int i = 0; i < 100; ++i) {
    ram->Self()->SetPosition(ram->Self()->Position() + Vec3{0.04f, 0, 0});
    Frame::Run();
  }
  // The ram goes 100 times 0.04 m, from x = -3 to 1, which is 2 m/s. Its face ends at 1.5, so the
  // crate of 1 m has been pushed to about 2.
  EXPECT_GT(crate->Position().x, 1.9f);
  EXPECT_NEAR(ram->Self()->Position().x, 1, 1e-4f);
  // Who is put somewhere, far from where he was, pushes nobody on the way.
  Vec3 at = crate->Position();
  // A leap of about 2 m in one frame, to just behind the crate with 5 cm between them. Taken as a
  // motion it would sweep the crate along.
  ram->Self()->SetPosition({at.x + 1.05f, 0.5f, 0});
  RunFor(0.5f);
  EXPECT_LT(Distance(crate->Position(), at), 0.3f);
}

TEST_F(Bodies, AKinematicBodyMovedInStepsCanShowThePosesBetween) {
  class Rocket : public Component {
   public:
    static void Describe(Type<Rocket>&) {}
    void OnFixedStep() override { Self()->SetPosition(Self()->Position() + Vec3{0, 0, 0.4f}); }
  };
  Types::Add<Rocket>();
  Clock::SetStep(0.005);
  Rigidbody* body = Body(Cube("rocket", {}));
  // Moved by 0.4 m once in a fixed step, the rocket is to show 0.1 m in each of the four frames of
  // that step. Interpolate asks for this on a kinematic body.
  body->Kinematic = body->Interpolate = true;
  body->Self()->Add<Rocket>();
  RunFor(0.2f);
  for (int i = 0; i < 20; ++i) {
    float last = body->Self()->Position().z;
    Frame::Run();
    EXPECT_NEAR(body->Self()->Position().z - last, 0.1f, 2e-3f);
  }
}

TEST_F(Bodies, FastOnesStopAtThinWallsWhenContinuous) {
  Cube("wall", {5, 0, 0}, {0.05f, 4, 4});
  for (bool continuous : {true, false}) {
    Rigidbody* body = Body(Cube("bullet", {}, {0.1f, 0.1f, 0.1f}));
    body->Gravity = false;
    body->Continuous = continuous;
    // 70 m/s are 1.4 m a step, so the bullet is at x = 4.2 and then at 5.6. It never overlaps the
    // wall at 5, and only the check of the way between can stop it.
    body->SetVelocity({70, 0, 0});
    RunFor(0.3f);
    EXPECT_EQ(body->Self()->Position().x < 5, continuous);
    Object::DestroyNow(body->Self());
  }
}

TEST_F(Bodies, MaterialsDecideBounceAndSlide) {
  Floor();
  PhysicsMaterial rubber, ice;
  rubber.Bounce = 0.8f;
  ice.Friction = 0;
  Rigidbody* ball = Body(Cube("ball", {0, 2.5f, 0}));
  ball->Get<Collider>()->Material = &rubber;
  Rigidbody* puck = Body(Cube("puck", {0, 0.5f, 5}));
  puck->Get<Collider>()->Material = &ice;
  Rigidbody* crate = Body(Cube("crate", {0, 0.5f, 9}));
  for (Rigidbody* body : {puck, crate}) body->SetVelocity({3, 0, 0});
  float highest = 0;
  for (int i = 0; i < 100; ++i) {
    Frame::Run();
    // The ball needs about 0.64 s, or 32 frames, for its fall. Leaving out the first 41 keeps the
    // height it was dropped from out of the result.
    if (i > 40) highest = std::max(highest, ball->Self()->Position().y);
  }
  // It falls 2 m and keeps 0.8 of its speed. The height goes with the square of that, so it comes
  // up 2 * 0.64 = 1.28 m above its resting place.
  EXPECT_NEAR(highest, 0.5f + 2 * 0.64f, 0.25f);
  // Without friction it keeps its 3 m/s for the whole 2 s.
  EXPECT_NEAR(puck->Self()->Position().x, 6, 0.2f);
  EXPECT_LT(crate->Self()->Position().x, 1.5f);
}

TEST_F(Bodies, CollisionsAreTold) {
  Object* floor = Floor();
  auto* ground = floor->Add<Listener>();
  Object* truck = Cube("truck", {0, 3, 0}, {2, 1, 1});
  Object* foot = Cube("foot", {0, 2, 0}, {0.5f, 1, 0.5f}, truck);
  Rigidbody* body = Body(truck, 2);
  body->SetVelocity({1, 0, 0});
  auto* listener = truck->Add<Listener>();
  auto* deaf = foot->Add<Listener>();
  RunFor(1);
  ASSERT_EQ(listener->Count("hit floor"), 1);
  // The foot reaches down to y = 1.5, so the fall is 1.5 m and ends at about 5.4 m/s. The value
  // must not be the speed after the ground has stopped it.
  EXPECT_NEAR(listener->Speed.y, -std::sqrt(2 * 9.81f * 1.5f), 0.3f) << "the speed before the hit";
  EXPECT_NEAR(listener->Speed.x, 1, 0.1f);
  EXPECT_GT(listener->Normal.y, 0.99f) << "out of the ground, towards the one who is told";
  EXPECT_GT(listener->Impulse.y, 0.5f);
  EXPECT_EQ(listener->OwnPart, "foot");
  EXPECT_EQ(ground->Count("hit truck"), 1);
  // The same hit told from the other side: the normal points away from the truck and into the
  // floor, so it is turned round for each listener.
  EXPECT_LT(ground->Normal.y, -0.99f);
  EXPECT_GT(listener->Count("stay"), 5);
  EXPECT_TRUE(deaf->Heard.empty()) << "the body's object is told";
  RunFor(5);
  EXPECT_TRUE(body->Sleeping());
  EXPECT_EQ(listener->Count("left"), 0) << "asleep it still lies there";
  truck->SetPosition({0, 8, 0});
  Frame::Run(2);
  EXPECT_EQ(listener->Count("left floor"), 1);
  EXPECT_EQ(listener->Count("hit floor"), 1);
}

TEST_F(Bodies, TriggersNoticeWhatEnters) {
  Object* zone = Cube("zone", {}, {4, 4, 4});
  zone->Get<Collider>()->Trigger = true;
  zone->Layer = Layers::IgnoreRaycast;
  auto* listener = zone->Add<Listener>();
  Cube("wall", {1, 0, 0});  // two without a body don't notice each other
  Object* soldier = Object::Create("soldier");
  Body(soldier)->Kinematic = true;
  auto* own = soldier->Add<Listener>();
  // The parts are 9 m to the side of the soldier, so moving him to x = -9 puts both of them into
  // the zone.
  Cube("chest", {9, 0, 0}, Vec3::One, soldier);
  Cube("head", {9, 1, 0}, Vec3::One, soldier);
  Frame::Run();
  EXPECT_TRUE(listener->Heard.empty());
  soldier->SetPosition({-9, 0, 0});
  Frame::Run(3);
  // Three frames: both parts enter in the first, and in the second and third each of them is told
  // as still inside, which makes four.
  EXPECT_EQ(listener->Heard,
            (std::vector<std::string>{"in chest", "in head", "still in", "still in", "still in", "still in"}));
  EXPECT_EQ(own->Count("in zone"), 2) << "the body's object hears of it too";
  soldier->SetPosition({0, 20, 0});
  Frame::Run();
  EXPECT_EQ(listener->Count("out"), 2);

  // Who vanishes inside leaves no exit behind.
  soldier->SetPosition({-9, 0, 0});
  Frame::Run();
  // One collider is switched off and then the whole soldier is destroyed while he is inside, so
  // neither way of vanishing may tell an exit.
  soldier->Find("head")->Get<Collider>()->SetEnabled(false);
  Object::Destroy(soldier);
  Frame::Run(2);
  // Two entries from each of the two visits; the exits are still those of the first visit.
  EXPECT_EQ(listener->Count("in"), 4);
  EXPECT_EQ(listener->Count("out"), 2);
}

TEST_F(Bodies, IgnoredPairsPassThrough) {
  Object* floor = Floor();
  Object* box = Cube("box", {0, 0.5f, 0});
  Object* stack = Cube("stack", {3, 0.5f, 0});
  Cube("part", {3, 1.5f, 0}, Vec3::One, stack);
  Body(box);
  Body(stack);
  RunFor(0.5f);
  Physics::IgnoreCollision(box->Get<Collider>(), floor->Get<Collider>());
  // The pair is named the other way round than in the call before, as the order must not matter.
  // Both bodies already lie on the floor, so the change has to reach contacts that exist.
  Physics::IgnoreCollision(floor->Get<Collider>(), stack->Get<Collider>());
  RunFor(1);
  EXPECT_LT(box->Position().y, -2);
  // The lower cube sinks through until the bottom of the upper one, 1 m above it, lies on the
  // floor: that one is at 0.5 and the stack itself at -0.5.
  EXPECT_NEAR(stack->Position().y, -0.5f, 0.05f) << "its other part still lies on the floor";

  Object *crate = Cube("crate", {6, 0.5f, 0}), *other = Cube("other", {6, 0.9f, 0});
  Physics::IgnoreCollision(crate->Get<Collider>(), other->Get<Collider>());
  Body(crate);
  Body(other);
  RunFor(1);
  // The two boxes overlap from the start, and while they ignore each other both lie on the floor
  // at the same height. Taking that back has to push them apart.
  EXPECT_NEAR(other->Position().y, 0.5f, 0.02f);
  Physics::IgnoreCollision(crate->Get<Collider>(), other->Get<Collider>(), false);
  RunFor(1);
  EXPECT_GT(Distance(crate->Position(), other->Position()), 0.5f);
}

// --- joints ----------------------------------------------------------------------------------------------------------
TEST_F(Bodies, AHingeSpringsToItsTarget) {
  Object* target = Cube("target", {0, 1, 0}, {1, 2, 0.1f});
  Rigidbody* body = Body(target, 5);
  auto* hinge = target->Add<HingeJoint>();
  // The anchor is the foot of the target, at the origin of the world, so it tips about its lower
  // edge.
  hinge->Anchor = {0, -1, 0};
  hinge->UseSpring = true;
  hinge->Spring = {300, 30};
  RunFor(1);
  EXPECT_NEAR(hinge->Angle(), 0, 3);
  body->AddForceAt({0, 0, 10}, {0, 2, 0}, ForceMode::Impulse);
  RunFor(0.1f);
  EXPECT_GT(hinge->Angle(), 3) << "falls forwards: pitch is positive";
  RunFor(3);
  EXPECT_NEAR(hinge->Angle(), 0, 3);
  hinge->SetTarget(-80);
  // The target may have fallen asleep by now, so it is woken to make sure that it follows the new
  // angle.
  body->WakeUp();
  RunFor(3);
  // The spring gives way a little: gravity pulls the leaning target beyond the -80 that was asked
  // for.
  EXPECT_NEAR(hinge->Angle(), -85, 12);
  EXPECT_GT(target->Forward().y, 0.9f) << "lies on its back";
  EXPECT_NEAR(Distance(target->ToWorld({0, -1, 0}), {0, 0, 0}), 0, 0.02f);
  hinge->UseSpring = false;
  hinge->UseLimits = true;
  hinge->Low = -10, hinge->High = 30;
  // Thrown from its back over the upright position, it is stopped by the upper limit. The spring
  // is off, so nothing brings it back from there.
  body->AddForceAt({0, 0, 60}, target->ToWorld({0, 1, 0}), ForceMode::Impulse);
  RunFor(3);
  EXPECT_NEAR(hinge->Angle(), 30, 3) << "gravity holds it at the limit";
}

namespace {

// A body of eleven parts on one skeleton, as the game's soldiers have it.
Object* Soldier(Vec3 at) {
  struct Part {
    const char* Name;
    int Parent;
    Vec3 Joint, Center;  // from the feet
    float Radius, Height, Mass;
    float Low, High, Swing;
  };
  static const Part parts[] = {
      {"hips", -1, {0, 1, 0}, {0, 1, 0}, 0.14f, 0.3f, 12, 0, 0, 0},
      {"chest", 0, {0, 1.15f, 0}, {0, 1.3f, 0}, 0.16f, 0.42f, 16, -20, 20, 15},
      {"head", 1, {0, 1.52f, 0}, {0, 1.65f, 0}, 0.11f, 0.26f, 5, -30, 30, 25},
      {"arm.l", 1, {-0.2f, 1.45f, 0}, {-0.2f, 1.3f, 0}, 0.05f, 0.3f, 3, -70, 70, 60},
      {"hand.l", 3, {-0.2f, 1.15f, 0}, {-0.2f, 1.0f, 0}, 0.045f, 0.3f, 2, -90, 5, 5},
      {"arm.r", 1, {0.2f, 1.45f, 0}, {0.2f, 1.3f, 0}, 0.05f, 0.3f, 3, -70, 70, 60},
      {"hand.r", 5, {0.2f, 1.15f, 0}, {0.2f, 1.0f, 0}, 0.045f, 0.3f, 2, -90, 5, 5},
      {"thigh.l", 0, {-0.1f, 0.95f, 0}, {-0.1f, 0.72f, 0}, 0.08f, 0.46f, 8, -80, 20, 25},
      {"shin.l", 7, {-0.1f, 0.5f, 0}, {-0.1f, 0.25f, 0}, 0.06f, 0.5f, 5, -5, 110, 5},
      {"thigh.r", 0, {0.1f, 0.95f, 0}, {0.1f, 0.72f, 0}, 0.08f, 0.46f, 8, -80, 20, 25},
      {"shin.r", 9, {0.1f, 0.5f, 0}, {0.1f, 0.25f, 0}, 0.06f, 0.5f, 5, -5, 110, 5},
  };
  Object* root = Object::Create("soldier");
  std::vector<Object*> bones;
  for (const Part& part : parts) {
    // A part names its parent by index, so in the table parents have to come before their
    // children.
    Object* bone = Object::Create(part.Name, part.Parent < 0 ? root : bones[size_t(part.Parent)]);
    // The table gives places from the feet. They are right as world positions because the root is
    // still at the origin; it is moved only when everything has been built.
    bone->SetPosition(part.Joint);
    bones.push_back(bone);
    auto* capsule = bone->Add<CapsuleCollider>();
    capsule->Center = part.Center - part.Joint;
    capsule->Radius = part.Radius, capsule->Height = part.Height;
    Rigidbody* body = Body(bone, part.Mass);
    // Kinematic until Ragdoll::Kill lets them go, as long as animation leads the bones.
    body->Kinematic = true;
    body->Damping = body->AngularDamping = 1;
    body->SolverIterations = 12;
    body->SleepThreshold = 0.1f;
    // The hips have no parent part and so no joint: they are free, and the others hang on them.
    if (part.Parent < 0) continue;
    auto* joint = bone->Add<CharacterJoint>();
    joint->Connected = bones[size_t(part.Parent)]->Get<Rigidbody>();
    joint->LowTwist = part.Low, joint->HighTwist = part.High;
    joint->Swing1 = joint->Swing2 = part.Swing;
    joint->TwistSpring = joint->SwingSpring = {50, 10};
    joint->Projection = true;
  }
  // Neighbouring capsules overlap by design: the hips reach up to 1.15 m and the chest down to
  // 1.09 m. If they collided, the contacts would push against the joints for ever.
  for (size_t i = 0; i < bones.size(); ++i)
    for (size_t k = i + 1; k < bones.size(); ++k)
      Physics::IgnoreCollision(bones[i]->Get<Collider>(), bones[k]->Get<Collider>());
  root->SetPosition(at);
  return root;
}

struct Ragdoll {
  std::vector<Rigidbody*> Parts;
  explicit Ragdoll(Object* soldier) : Parts(soldier->GetAllInChildren<Rigidbody>()) {}
  void Kill(Vec3 impulse, int part) {
    // All parts are released before the push, since a kinematic body takes no impulse and would
    // hold its neighbours fast.
    for (Rigidbody* each : Parts) each->Kinematic = false;
    Parts[size_t(part)]->AddForceAt(impulse, Parts[size_t(part)]->Self()->Position(), ForceMode::Impulse);
  }
  // Bones have their origin in the joint, so turning a limb leaves its local position as it was,
  // and any change of it is a gap. Remember has to be called first, or at() throws for a part that
  // isn't known. The hips are skipped because they have no joint.
  float Stretch() const {  // how far the joints are torn apart
    float most = 0;
    for (Rigidbody* each : Parts)
      if (each->Get<CharacterJoint>()) most = std::max(most, (each->Self()->LocalPosition() - _rest.at(each)).Length());
    return most;
  }
  void Remember() {
    for (Rigidbody* each : Parts) _rest[each] = each->Self()->LocalPosition();
  }

 private:
  std::map<Rigidbody*, Vec3> _rest;
};

}  // namespace

TEST_F(Bodies, FallThroughTheLayersThatTheyPass) {
  Floor();
  Cube("table", {0, 0.5f, 0}, {9, 1, 9})->Layer = 7;
  Rigidbody *plain = Body(Cube("plain", {-2, 2, 0})), *ghost = Body(Cube("ghost", {2, 2, 0}));
  // Passes is a mask with one bit for each layer. The table's top is at 1, so one box stops at 1.5
  // and the other falls on to the floor.
  ghost->Passes = {1u << 7};
  RunFor(2);
  EXPECT_NEAR(plain->Self()->Position().y, 1.5f, 0.02f);
  EXPECT_NEAR(ghost->Self()->Position().y, 0.5f, 0.02f);
}

TEST_F(Bodies, SleepBesideOneThatTheyPass) {
  Floor();
  Rigidbody *still = Body(Cube("still", {0, 0.5f, 0})), *spinning = Body(Cube("spinning", {0.5f, 1, 0}));
  // Both boxes share a layer and overlap. The one that spins has no gravity and stays where it is,
  // so something moves inside the other all the time and must not keep it awake.
  spinning->Passes = {1u << still->Self()->Layer};
  spinning->Gravity = false;
  spinning->SetAngularVelocity({0, 3, 0});
  RunFor(2);
  EXPECT_TRUE(still->Sleeping());
  EXPECT_FALSE(spinning->Sleeping());
}

TEST_F(Bodies, SleepWhileWhatTheyCannotTouchMovesThroughThem) {
  Floor();
  Rigidbody *still = Body(Cube("still", {0, 0.5f, 0})), *airy = Body(Cube("airy", {0.5f, 1, 0}));
  airy->Kinematic = true;
  airy->Collides = false;
  for (int step = 0; step < 150; ++step) {
    // Goes up and down by 1 cm from frame to frame, inside the sleeping box but without colliding.
    airy->Self()->SetPosition({0.5f, 1 + 0.01f * float(step % 2), 0});
    Frame::Run();
  }
  EXPECT_TRUE(still->Sleeping());
}

TEST_F(Bodies, SleepOnWhenAnotherWakesOnTheSameGround) {
  Floor();
  Rigidbody *still = Body(Cube("still", {-5, 0.5f, 0})), *pushed = Body(Cube("pushed", {5, 0.5f, 0})),
            *elsewhere = Body(Cube("elsewhere", {0, 50, 0}));
  // This one never comes to rest, so the world has a body awake the whole time while the other two
  // fall asleep.
  elsewhere->Gravity = false;
  elsewhere->SetVelocity({1, 0, 0});
  RunFor(3);
  // At 3 m/s upwards it is in the air for about 0.6 s, longer than the 20 frames. The floor that
  // both lay on must not pass its waking on to the other.
  pushed->AddForce({0, 3, 0}, ForceMode::VelocityChange);
  for (int frame = 0; frame < 20; ++frame) {
    Frame::Run();
    EXPECT_TRUE(still->Sleeping()) << frame;
  }
  EXPECT_FALSE(pushed->Sleeping());
}

TEST_F(Bodies, FallOutOfTheWorldButNotForEver) {
  Rigidbody* lost = Body(Cube("lost", {0, -190, 0}));
  RunFor(3);
  EXPECT_TRUE(lost->Sleeping());
  // In 3 s it would fall about 44 m, to -234. It has to be stopped and put to sleep well before
  // that.
  EXPECT_GT(lost->Self()->Position().y, -210);
}

TEST_F(Bodies, FallWhenWhatTheySleepOnLosesItsSubstance) {
  Floor();
  Object *rubble = Cube("rubble", {0, 0.5f, 0}, {4, 1, 4}), *hatch = Cube("hatch", {9, 0.5f, 0}, {4, 1, 4});
  Rigidbody *sinking = Body(rubble), *one = Body(Cube("one", {0, 1.5f, 0})), *other = Body(Cube("other", {9, 1.5f, 0}));
  RunFor(3);
  EXPECT_TRUE(one->Sleeping() && other->Sleeping());
  // The ground is taken away in two ways: the rubble is a body that stops colliding and sinks, the
  // hatch has no body and turns into a trigger. The sleepers aren't woken by the test and have to
  // notice by themselves.
  sinking->Collides = false;
  sinking->WakeUp();
  hatch->Get<BoxCollider>()->Trigger = true;
  RunFor(2);
  for (const Rigidbody* body : {one, other}) EXPECT_NEAR(body->Self()->Position().y, 0.5f, 0.02f) << body->Self()->Name;
}

TEST_F(Bodies, GoDownWithTheLiftOnWhichTheySleep) {
  Floor();
  Object *slow = Cube("slow", {0, 3.5f, 0}, {4, 1, 4}), *fast = Cube("fast", {9, 3.5f, 0}, {4, 1, 4});
  Rigidbody *dozing = Body(Cube("dozing", {0, 4.5f, 0})), *sleeping = Body(Cube("sleeping", {9, 4.5f, 0}));
  RunFor(3);
  EXPECT_TRUE(dozing->Sleeping() && sleeping->Sleeping());
  for (int step = 1; step <= 100; ++step) {
    // This lift creeps down by 2 mm a frame, 0.2 m in all, which brings its box to 4.3. Such small
    // steps must add up and not be overlooked because each of them is tiny.
    slow->SetPosition({0, 3.5f - 0.002f * float(step), 0});
    // At 0.1 m a frame this one is down after 30 frames. It is faster than its box falls at first,
    // so the box has to be woken, fall after it and land at 1.5.
    fast->SetPosition({9, std::max(3.5f - 0.1f * float(step), 0.5f), 0});
    Frame::Run();
  }
  EXPECT_NEAR(dozing->Self()->Position().y, 4.3f, 0.02f);
  EXPECT_NEAR(sleeping->Self()->Position().y, 1.5f, 0.02f);
}

TEST_F(Bodies, GiveWayToADoorThatIsShutOnThemWhileTheySleep) {
  for (const double rate : {20, 50, 90}) {
    Clock::SetStep(1 / rate);
    for (int i = 0; i < 8; ++i) {  // they don't all look about at once
      Object *floor = Floor(), *door = Cube("door", {-1.2f, 0.5f, 0}), *crate = Cube("crate", {0, 0.5f, 0});
      const Rigidbody* sleeper = Body(crate);
      // Each round waits 0.02 s longer, so the door comes at another moment of the sleeper's
      // watch.
      RunFor(2 + 0.02f * float(i));
      EXPECT_TRUE(sleeper->Sleeping());
      for (float way = 0; way < 0.4f;) {
        // The door moves at 8 m/s whatever the rate: 0.4 m in one frame at 20 frames a second,
        // five smaller moves at 90. The gap before the crate is 0.2 m, so it ends at least 0.2 m
        // inside the place where the crate slept.
        door->SetPosition({-1.2f + (way += 8 / float(rate)), 0.5f, 0});
        Frame::Run();
      }
      RunFor(0.5f);
      EXPECT_GT(crate->Position().x, 0.1f) << rate << " frames a second, " << i;
      for (Object* each : {floor, door, crate}) Object::Destroy(each);
      // Destroy waits for a frame; without one the next round would begin among the old objects.
      Frame::Run();
    }
  }
}

TEST_F(Bodies, OneThatOnlyTremblesSleepsAndOneThatCreepsDoesNot) {
  Rigidbody *rattling = Body(Cube("rattling", {})), *creeping = Body(Cube("creeping", {0, 0, 5}));
  creeping->Gravity = false;
  creeping->SetVelocity({0.3f, 0, 0});
  for (int step = 0; step < 150; ++step) {
    // Gravity changes sides every two steps and adds or takes 0.4 m/s a step, so the box swings
    // between 0.4 and -0.4 m/s and gets nowhere. The other creeps at a steady 0.3 m/s, slower than
    // those peaks, yet must stay awake: speed alone can't decide.
    Physics::Gravity = {(step + 1) % 4 < 2 ? 20.f : -20.f, 0, 0};
    Frame::Run();
  }
  EXPECT_TRUE(rattling->Sleeping());
  EXPECT_FALSE(creeping->Sleeping());
}

TEST_F(Bodies, AJointsFrictionEndsALimbsSwingAndHoldsNoneUp) {
  Object* arm = Object::Create("arm");
  // Starts 30 degrees from upright, so gravity has a hold on it and the arm must end hanging down,
  // with no swinging left after 4 s.
  arm->SetPose({0, 2, 0}, Quat::Euler(0, 0, 30));
  auto* capsule = arm->Add<CapsuleCollider>();
  capsule->Center = {0, 0.17f, 0}, capsule->Radius = 0.055f, capsule->Height = 0.38f;
  Rigidbody* body = Body(arm, 2);
  auto* joint = arm->Add<CharacterJoint>();
  joint->Axis = Vec3::Forward;
  joint->LowTwist = -170, joint->HighTwist = 170;
  joint->Friction = 4;  // more than its weight
  RunFor(4);
  EXPECT_LT(arm->Up().y, -0.9f);
  EXPECT_LT(body->AngularVelocity().Length(), 0.2f);
}

TEST_F(Bodies, ARagdollCollapsesAndLiesStill) {
  Floor();
  Ragdoll ragdoll(Soldier({}));
  // Taken before the pose is changed. The pose only turns the bones, so their local places stay
  // valid as a measure.
  ragdoll.Remember();
  for (Rigidbody* part : ragdoll.Parts) part->Self()->SetLocalRotation(Quat::Euler(-8, 0, 3));  // some animated pose
  RunFor(0.2f);
  ragdoll.Kill({0, 20, -150}, 2);
  float stretch = 0, speed = 0;
  for (int i = 0; i < 100; ++i) {
    Frame::Run();
    stretch = std::max(stretch, ragdoll.Stretch());
    for (Rigidbody* part : ragdoll.Parts) speed = std::max(speed, part->Velocity().Length());
  }
  EXPECT_LT(stretch, 0.03f);
  // The impulse has a length of about 151, which would give the head of 5 kg about 30 m/s if it
  // flew alone. Anything faster would mean that the joints add speed.
  EXPECT_LT(speed, 31);
  RunFor(4);
  EXPECT_LT(ragdoll.Stretch(), 0.02f);
  for (Rigidbody* part : ragdoll.Parts) {
    EXPECT_TRUE(part->Sleeping()) << part->Self()->Name;
    EXPECT_LT(part->Self()->Position().y, 0.5f) << part->Self()->Name;
    EXPECT_GT(part->Self()->Position().y, 0) << part->Self()->Name;
  }
  for (Rigidbody* part : ragdoll.Parts) part->Kinematic = true;
  Vec3 head = ragdoll.Parts[2]->Self()->Position();
  RunFor(0.1f);
  // Once kinematic again, the head must not move at all, neither by what was left of its speed nor
  // by the joints.
  EXPECT_EQ(ragdoll.Parts[2]->Self()->Position(), head) << "animation owns the bones again";
}

TEST_F(Bodies, TheSameSceneGivesTheSameStateTwice) {
  auto play = [] {
    Scenes::Open(R"({ "objects": [] })");
    Random::Seed(3);
    Floor();
    Ragdoll ragdoll(Soldier({0, 0.5f, 0}));
    std::vector<Object*> boxes;
    // The boxes are stacked 1 m apart in height and shifted at random, so they come down one after
    // another on the soldier and on each other. In such a heap a small difference grows quickly.
    for (int i = 0; i < 20; ++i) {
      boxes.push_back(Cube("box", {Random::Range(-1.f, 1.f), 2 + float(i), Random::Range(-1.f, 1.f)}));
      Body(boxes.back());
    }
    RunFor(0.5f);
    ragdoll.Kill({30, 0, 0}, 0);
    RunFor(3);
    std::vector<Vec3> end;
    for (Object* box : boxes) end.push_back(box->Position());
    for (Rigidbody* part : ragdoll.Parts) end.push_back(part->Self()->Position());
    return end;
  };
  // Compared without a tolerance. The seed is set in each run and the scene opened anew, so
  // nothing of the first run may carry over into the second.
  EXPECT_EQ(play(), play());
}
