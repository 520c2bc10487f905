/*
 * Plays short controllers on the puppet and reads the pose back from its bones. A test builds an
 * animator, changes states, weights or parameters, runs frames, and compares angles and positions
 * with values that follow from the clips. Follower and Reacher sit beside the animator and answer
 * its calls, one taking root motion, the other setting limb goals. AimSolver works on a bare body
 * without an animator.
 */
#include "engine/animation/AimSolver.h"
#include "engine/animation/LimbBend.h"
#include "tests/engine/animation/Puppet.h"

namespace {

// Built once and kept for the whole run, so the address handed to the controllers stays good
// across tests.
const ModelFile& Model() {
  static const ModelFile model = Puppet::Model();
  return model;
}

struct Poses : testing::Test {
  Poses() { Scenes::Open("{}"); }
  static float Pitch(Animator* animator, const char* bone) {
    // DeltaAngle gives the signed turn from 0: an angle read as 315 comes out as -45.
    return DeltaAngle(0, animator->Self()->FindDeep(bone)->LocalAngles().x);
  }
  static float Yaw(Animator* animator, const char* bone) {
    return DeltaAngle(0, animator->Self()->FindDeep(bone)->LocalAngles().y);
  }
};

TEST_F(Poses, PlayAndFadeClips) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"("layers": [ { "name": "Base", "states": {
    "Bow": { "clip": "Bow" }, "Sink": { "clip": "Sink" }, "Turned": { "clip": "Turned" } } } ])",
                                                           &Model()));
  Object* chest = animator->Self()->FindDeep("chest");
  RunFor(0.5f);
  // Bow goes from 0 to 90 degrees in 1 s, so half a second gives 45. It doesn't loop, and later
  // holds 90 past its end.
  EXPECT_NEAR(Pitch(animator, "chest"), 45, 0.5f);
  // Whatever code does to a bone, the next frame starts from the clip again.
  chest->SetLocalAngles({0, 90, 0});
  Frame::Run();
  EXPECT_NEAR(Yaw(animator, "chest"), 0, 0.1f);
  RunFor(1);
  EXPECT_NEAR(Pitch(animator, "chest"), 90, 0.1f);

  animator->CrossFade("Sink", 0.2f);
  RunFor(0.1f);
  // Sink has no keys for the chest, which goes back to its rest at 0: half the fade leaves half of
  // 90.
  EXPECT_NEAR(Pitch(animator, "chest"), 45, 1);
  // A fade out of a fade goes on from the pose that was reached.
  animator->CrossFade("Turned", 0.2f);
  float before = Pitch(animator, "chest");
  Frame::Run();
  // One frame is a small part of 0.2 s. Jumping to the pose of any one clip would miss by about 45
  // degrees.
  EXPECT_NEAR(Pitch(animator, "chest"), before, 15);
  RunFor(0.2f);
  EXPECT_NEAR(Pitch(animator, "chest"), 0, 0.1f);
  EXPECT_NEAR(Yaw(animator, "chest"), 40, 0.1f);
  EXPECT_NEAR(animator->Self()->FindDeep("hips")->LocalPosition().y, 1, 1e-3f);
}

TEST_F(Poses, AnotherControllerStartsAfresh) {
  Animator* animator = Puppet::Make(Puppet::MakeController(
      R"("parameters": { "Old": false }, "layers": [ { "name": "Base", "states": { "Bow": { "clip": "Bow" } } } ])",
      &Model()));
  RunFor(1);
  animator->SetBool("Old", true);
  animator->Controller = Puppet::MakeController(
      R"("parameters": { "Old": false }, "layers": [
        { "name": "Base", "states": { "None": {}, "Wave": { "clip": "Wave" } } } ])",
      &Model());
  // The new parameters count as soon as the controller is set, before a frame runs; the value set
  // on the old one is gone.
  EXPECT_FALSE(animator->GetBool("Old"));
  Frame::Run();
  EXPECT_NEAR(Pitch(animator, "chest"), 0, 0.1f);  // as it stood before anything moved it
  animator->Controller = nullptr;
  // Without a controller nothing writes the bones, so the 10 degrees set by hand survive the
  // frame.
  animator->Self()->FindDeep("chest")->SetLocalAngles({10, 0, 0});
  Frame::Run();
  EXPECT_NEAR(Pitch(animator, "chest"), 10, 0.1f);
  EXPECT_EQ(animator->LayerCount(), 0);
}

TEST_F(Poses, LayersCoverAddAndShowThrough) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"("layers": [
    { "name": "Base", "states": { "Turned": { "clip": "Turned", "loop": true } } },
    { "name": "Upper", "mask": ["chest", "-head"], "states": { "None": {}, "Bow": { "clip": "Bow" } } },
    { "name": "Arm", "adds": true, "weight": 0.5, "states": { "None": {}, "Wave": { "clip": "Wave" } } } ])",
                                                           &Model()));
  Frame::Run();
  EXPECT_NEAR(Yaw(animator, "chest"), 40, 0.1f);  // empty states let the base show through
  animator->CrossFade("Bow", 0.1f, 1);
  RunFor(1.2f);
  EXPECT_NEAR(Pitch(animator, "chest"), 90, 0.1f);
  animator->SetLayerWeight(1, 0);
  Frame::Run();
  EXPECT_NEAR(Yaw(animator, "chest"), 40, 0.1f);
  animator->SetLayerWeight(1, 1);
  animator->CrossFade("None", 0.2f, 1);
  RunFor(0.1f);
  // Bow's end and Turned lie about 97 degrees apart: cos 45 times cos 20 is 0.66, the cosine of
  // half that angle. Halfway through the fade about 48 are left, and the bounds rule out either
  // end.
  float part = Angle(animator->Self()->FindDeep("chest")->LocalRotation(), Quat::Euler(0, 40, 0));
  EXPECT_GT(part, 20);
  EXPECT_LT(part, 80);
  RunFor(0.2f);
  EXPECT_NEAR(Yaw(animator, "chest"), 40, 0.1f);

  // No layer is given, and Wave is found in Arm, the only one that has it. Its 90 degrees are
  // added at a weight of 0.5, which makes 45.
  animator->Play("Wave");
  RunFor(0.6f);
  EXPECT_NEAR(Pitch(animator, "armR"), -45, 2);   // half of it, on top
  EXPECT_NEAR(Yaw(animator, "chest"), 40, 0.1f);  // the rest as it was
}

TEST_F(Poses, BlendByParameters) {
  Animator* animator = Puppet::Make(Puppet::MakeController(R"(
    "parameters": { "Along": 0.0, "Aside": 0.0 },
    "layers": [ { "name": "Base", "states": {
      "Line": { "blend": "Along", "clips": [["Turned", 1], ["Wave", 0]], "loop": true },
      "Plane": { "blend": ["Aside", "Along"], "clips": [["Wave", 0, 0], ["Turned", 1, 0], ["Sink", 0, 1]] } } } ])",
                                                           &Model()));
  animator->SetFloat("Along", 0.5f);
  Frame::Run();
  // Halfway between Wave at 0 and Turned at 1 the chest gets half of 40 degrees. The clips needn't
  // be listed in the order of their values.
  EXPECT_NEAR(Yaw(animator, "chest"), 20, 0.5f);
  EXPECT_NEAR(animator->CurrentState(0).Length, 0.75f, 1e-3f);  // between 0.5 s and 1 s
  animator->SetFloat("Along", 3);
  Frame::Run();
  EXPECT_NEAR(Yaw(animator, "chest"), 40, 0.1f);

  animator->Play("Plane");
  struct Case {
    float Aside, Along, Yaw, Sunk;
  };
  for (auto [aside, along, yaw, sunk] :
       {Case{0, 0, 0, 0}, {1, 0, 40, 0}, {0, 1, 0, 0.4f}, {0.5f, 0, 20, 0}, {5, 0, 40, 0}}) {
    animator->SetFloat("Aside", aside);
    animator->SetFloat("Along", along);
    // Starts at 1, the end of the state, where Sink has gone its full 0.4 m; at the beginning it
    // wouldn't have lowered anything yet.
    animator->Play("Plane", 0, 1);
    Frame::Run();
    EXPECT_NEAR(Yaw(animator, "chest"), yaw, 0.5f) << aside << " " << along;
    EXPECT_NEAR(1 - animator->Self()->FindDeep("hips")->LocalPosition().y, sunk, 0.01f) << aside << " " << along;
  }
}

class Follower : public Component {
 public:
  Vec3 Moved;
  int Calls = 0;

 protected:
  // Applies the turn, on the left because it is in the world's axes, but only adds up the move, so
  // the position shows whether the animator moved the object itself.
  void OnRootMotion(Vec3 move, Quat turn) override {
    Moved += move;
    Self()->SetRotation(turn * Self()->Rotation());
    ++Calls;
  }
};

TEST_F(Poses, TakeTheObjectAlong) {
  constexpr const char* Parts = R"("root": "root", "layers": [ { "name": "Base", "states": {
    "Idle": {}, "Step": { "clip": "Step", "loop": true },
    "Jump": { "length": 0.5, "path": [[0.5, 0, 1, 1], [1, 0, 0, 2, 90]] } } } ])";
  Animator* animator = Puppet::Make(Puppet::MakeController(Parts, &Model()));
  Object* self = animator->Self();
  self->SetAngles({0, 90, 0});  // looks along x
  animator->Play("Step");
  RunFor(2.5f);
  // Two and a half rounds of 2 m make 5 m, along x because of the turn. The root bone has to stay
  // at 0, or the body would be moved twice.
  EXPECT_NEAR(self->Position().x, 5, 0.01f);
  EXPECT_NEAR(self->FindDeep("root")->LocalPosition().z, 0, 1e-4f);
  // A path key holds a part of the length, then x, y, z and a turn. After 0.25 of 0.5 s the body
  // is 1 m up; at the end it is 2 m further, at x = 7, and turned from 90 to 180.
  animator->Play("Jump");
  RunFor(0.25f);
  EXPECT_NEAR(self->Position().y, 1, 0.1f);
  RunFor(1);
  EXPECT_NEAR(self->Position().x, 7, 0.02f);
  EXPECT_NEAR(self->Angles().y, 180, 0.5f);

  // Without a model it is the same; a component that takes the movement gets it in the world's axes, and the object
  // stays.
  Types::Add<Follower>();
  animator = Puppet::Make(Puppet::MakeController(Parts));
  auto* follower = animator->Self()->Add<Follower>();
  animator->Self()->SetAngles({0, 90, 0});
  Frame::Run();
  EXPECT_EQ(follower->Calls, 1);
  animator->Play("Jump");
  RunFor(1);
  // The object turns on the way, yet all 2 m count along x, the direction it faced at the start.
  EXPECT_NEAR(follower->Moved.x, 2, 0.02f);
  EXPECT_NEAR(animator->Self()->Angles().y, 180, 0.5f);
  EXPECT_EQ(animator->Self()->Position(), Vec3::Zero);
}

class Reacher : public Component {
 public:
  std::function<void(Animator&)> Reach;
  int Layer = -1;

 protected:
  void OnAnimatorIk(int layer) override {
    Layer = layer;
    if (Reach) Reach(*Get<Animator>());
  }
};

TEST_F(Poses, HandsAndFeetReachTheirGoals) {
  Types::Add<Reacher>();
  // A speed of 0 holds Bow at its first pose, so the chest is upright and positions can be added
  // up from the bones.
  Animator* animator =
      Puppet::Make(Puppet::MakeController(R"("limbs": { "RightHand": "handR", "RightFoot": "footR" }, "layers": [
    { "name": "Base", "states": { "Idle": { "clip": "Bow", "speed": 0 } } },
    { "name": "Upper", "ik": true, "states": { "Idle": {} } } ])",
                                          &Model()));
  auto* reacher = animator->Self()->Add<Reacher>();
  Object *hand = animator->Self()->FindDeep("handR"), *foot = animator->Self()->FindDeep("footR"),
         *knee = animator->Self()->FindDeep("shinR");

  // A foot's goal starts at its sole, and says how the foot is turned.
  Vec3 sole;
  reacher->Reach = [&](Animator& self) { sole = self.Goal(Limb::RightFoot).Position; };
  Frame::Run();
  EXPECT_EQ(reacher->Layer, 1);
  // The foot bone is at 1 - 0.45 - 0.45 = 0.1 m, with the sole 0.1 below it. The hand hangs at 1.5
  // + 0.2 - 0.3 - 0.3 = 1.1.
  EXPECT_NEAR(Distance(sole, {0.1f, 0, 0}), 0, 1e-3f);
  EXPECT_NEAR(hand->Position().y, 1.1f, 1e-3f);

  Object* grip = Object::Create("Grip");
  grip->SetPose({0.3f, 1.5f, 0.4f}, Quat::Euler(10, 20, 30));
  reacher->Reach = [&](Animator& self) {
    Animator::LimbGoal &right = self.Goal(Limb::RightHand), &step = self.Goal(Limb::RightFoot);
    // A right hand's goal has other axes than its bone: the goal's z is the bone's y, and its y
    // the bone's -x. Given the grip's axes in this way, the hand ends up turned like the grip.
    right = {grip->Position(), Quat::Look(grip->Up(), -grip->Right()), 1, 1};
    step.Position.y += 0.3f;
    step.Rotation = Quat::Euler(-20, 0, 0);
    step.PositionWeight = step.RotationWeight = 1;
  };
  Frame::Run();
  EXPECT_LT(Distance(hand->Position(), grip->Position()), 1e-3f);
  EXPECT_LT(Angle(hand->Rotation(), grip->Rotation()), 0.1f);
  EXPECT_GT(knee->Position().z, 0.2f);  // the knee stays in front
  EXPECT_LT(Angle(foot->Rotation(), Quat::Euler(-20, 0, 0)), 0.1f);
  EXPECT_LT(Distance(foot->ToWorld({0, -0.1f, 0}), {0.1f, 0.3f, 0}), 1e-3f);

  // Half the weight goes half the way; too far away, the arm is stretched.
  reacher->Reach = [&](Animator& self) {
    // Goals start from the animated pose again in each frame, here at z = 0, so 0.2 at half weight
    // gives 0.1, whatever the frame before had set.
    self.Goal(Limb::RightHand).Position.z += 0.2f;
    self.Goal(Limb::RightHand).PositionWeight = 0.5f;
  };
  Frame::Run();
  EXPECT_NEAR(hand->Position().z, 0.1f, 1e-3f);
  reacher->Reach = [&](Animator& self) {
    self.Goal(Limb::RightHand).Position = {0.2f, 1.7f, 9};
    self.Goal(Limb::RightHand).PositionWeight = 1;
  };
  Frame::Run();
  // The shoulder is at z = 0, and each half of the arm is the root of 0.3² + 0.03², or 0.3015 m,
  // long: 0.603 in all.
  EXPECT_NEAR(hand->Position().z, 0.603f, 2e-3f);
}

TEST_F(Poses, AimSolverBringsTheTargetIntoLine) {
  Object* body = Puppet::MakeBody();
  body->SetAngles({0, 50, 0});
  auto* solver = body->Add<AimSolver>();
  Object *aimed = Object::Create("Aim", body->FindDeep("chest")), *target = Object::Create("Target");
  aimed->SetLocal({{-0.1f, 0.2f, 0.3f}, Quat::Euler(3, -8, 0), Vec3::One});
  solver->Aimed = aimed;
  solver->Target = target;
  std::vector<Quat> rest;
  for (const char* bone : {"root", "hips", "chest"}) {
    solver->Bones.push_back({body->FindDeep(bone), 0.5f});
    rest.push_back(body->FindDeep(bone)->LocalRotation());
  }
  auto reset = [&] {
    // Solve leaves its result in the bones, so each case has to start from the same rest. Bones
    // and rest are filled together and share their indices.
    for (size_t i = 0; i < rest.size(); ++i) solver->Bones[i].Bone->SetLocalRotation(rest[i]);
  };
  auto off = [&] { return Angle(aimed->Forward(), target->Position() - aimed->Position()); };

  // The aimed object hangs from the chest and shifts when a bone turns, which matters most for the
  // last target, the nearest one.
  for (Vec3 at : {Vec3{8, 1, 6}, {0, 1.5f, 9}, {9, 6, -2}, {5, -1, 4}, {1.2f, 1.5f, 1}}) {
    reset();
    target->SetPosition(at);
    solver->Weight = 1;
    solver->Solve();
    EXPECT_LT(off(), 0.5f) << at.x << " " << at.y << " " << at.z;
    EXPECT_NEAR(aimed->Right().y, 0, 0.02f);  // and it isn't tilted
  }
  // With one bone that takes half of each round, a shot still goes within its 20 degrees.
  reset();
  // Only the chest is left, with its 0.5. A bone of weight 0 has to keep its exact rotation.
  solver->Bones[0].Weight = solver->Bones[1].Weight = 0;
  target->SetPosition({9, 2, -1});
  solver->Solve();
  EXPECT_LT(off(), 5);
  EXPECT_EQ(solver->Bones[1].Bone->LocalRotation(), rest[1]);

  reset();
  float before = off();
  solver->Weight = 0.5f;
  solver->Solve();
  EXPECT_NEAR(off(), before / 2, 8);
  reset();
  solver->SetEnabled(false);
  Frame::Run();
  EXPECT_NEAR(off(), before, 1e-3f);
}

}  // namespace
