/*
 * Checks the small parts between a soldier's animations and the rest of the game: baked motion is
 * sampled and laid on an object, a clip's length follows from its speed, event texts reach bound
 * calls, and states report how far he looks out. The tests build their objects by hand, so none
 * needs a soldier's model.
 */
#include "characters/animation/AnimatorClipListSO.h"
#include "characters/animation/AnimatorEventsReader.h"
#include "characters/animation/AnimatorParameterSetter.h"
#include "characters/combat/HumanoidLookOutStateBehaviour.h"
#include "characters/humanoid/MotionDataSO.h"
#include "tests/World.h"

namespace {

TEST(MotionData, IsReadBetweenItsSamples) {
  MotionData motion;
  EXPECT_FALSE(motion.IsValid());
  EXPECT_EQ(motion.Evaluate(0.5f).Position, Vec3::Zero);

  std::vector<MotionData::Pose> samples;
  for (int i = 0; i < 5; ++i) samples.push_back({{float(i), 0, 0}, Quat::Euler(0, 20 * float(i), 0)});
  // A negative duration becomes 0 and a rate below 1 becomes 1, but the samples stay.
  motion.SetBakedData(-1, 0.5f, samples);
  EXPECT_EQ(motion.Duration(), 0);
  EXPECT_EQ(motion.SampleRate(), 1);
  // Time is a fraction of the whole. Five samples make four gaps, so 0.6 gives 0.6 * 4 = 2.4,
  // between the third and the fourth; before 0 and after 1 the end samples hold.
  for (auto [time, x] : {std::pair{-2.f, 0.f}, {0, 0}, {0.125f, 0.5f}, {0.6f, 2.4f}, {1, 4}, {3, 4}}) {
    EXPECT_NEAR(motion.Evaluate(time).Position.x, x, 1e-5f) << time;
    EXPECT_NEAR(motion.Evaluate(time).Rotation.EulerAngles().y, 20 * x, 1e-2f) << time;
  }

  // Seen from where it starts: turned to the right, his x is the world's -z.
  Scenes::Open("{}");
  Object* parent = Object::Create("Parent");
  parent->SetPosition({0, 5, 0});
  Object* target = Object::Create("Target", parent);
  // Here the start is given in the world, so the parent's height of 5 doesn't count. The last
  // sample has a yaw of 80, and 90 + 80 = 170.
  motion.Apply(target, {0, 1, 0}, Quat::Euler(0, 90, 0), 1);
  EXPECT_LT(Distance(target->Position(), {0, 1, -4}), 1e-4f);
  EXPECT_NEAR(target->Angles().y, 170, 1e-2f);
  // The same start, now read in the parent's space: 5 + 1 = 6.
  motion.ApplyLocal(target, {0, 1, 0}, Quat::Euler(0, 90, 0), 1);
  EXPECT_LT(Distance(target->Position(), {0, 6, -4}), 1e-4f);
}

TEST(AnimatorClipData, LastsByItsSpeed) {
  engine::AnimationClip clip;
  clip.Length = 2;
  // A speed of 0 or less can't divide the length, so the clip counts with its own 2 s.
  for (auto [speed, seconds] : {std::pair{2.f, 1.f}, {0.5f, 4}, {0, 2}, {-1, 2}})
    EXPECT_EQ((AnimatorClipData{"Taunt", 3, speed, &clip}.Lenght()), seconds);
  EXPECT_EQ(AnimatorClipData().Lenght(), 0);
}

// What a level author binds: texts of the clips reach his calls, and events write parameters.
TEST(AnimatorRelays, PassOnWhatTheyAreBoundTo) {
  Scenes::Open(R"({ "objects": [
    { "name": "Lamp", "active": false },
    { "name": "Door", "active": false },
    { "name": "Body", "components": [
      { "type": "Animator" },
      { "type": "AnimatorEventsListener" },
      { "type": "AnimatorEventsReader", "Listener": ".", "Items": [
        { "Key": "Take", "Event": [ { "target": "/Lamp", "call": "SetActive", "value": true } ] },
        { "Key": "take", "Event": [ { "target": "/Door", "call": "SetActive", "value": true } ] } ] } ] } ] })");
  Object *lamp = Scenes::FindObject("/Lamp"), *door = Scenes::FindObject("/Door");
  auto* listener = Scenes::FindFirst<AnimatorEventsListener>();
  auto* reader = Scenes::FindFirst<AnimatorEventsReader>();
  ASSERT_TRUE(listener && reader);
  // A disabled reader must not pass texts on, though its listener still gets them.
  reader->SetEnabled(false);
  listener->Call("Take");
  EXPECT_FALSE(lamp->ActiveSelf());
  reader->SetEnabled(true);
  listener->Call("Take");
  EXPECT_TRUE(lamp->ActiveSelf());
  // Keys differ by case: "Take" doesn't set off the item "take".
  EXPECT_FALSE(door->ActiveSelf());
}

TEST(HumanoidLookOutStateBehaviour, SaysHowFarOutHeIs) {
  Scenes::Open("{}");
  auto* animator = Object::Create("Body")->Add<engine::Animator>();
  using Modes = HumanoidLookOutStateBehaviour::ValueModes;
  HumanoidLookOutStateBehaviour rising, falling, full;
  rising.ValueMode = Modes::Increase;
  falling.ValueMode = Modes::Decrease;
  for (auto* state : {&rising, &falling, &full}) state->OnStateEnter(*animator, 0);
  // Who enters later has the higher order; that decides between states which are active at once.
  EXPECT_LT(rising.EnterOrder, falling.EnterOrder);
  for (auto* state : {&rising, &falling, &full}) state->OnStateUpdate(*animator, 0.25f);
  EXPECT_EQ(rising.LookOutValue, 0.25f);
  EXPECT_EQ(falling.LookOutValue, 0.75f);
  EXPECT_EQ(full.LookOutValue, 1);
  // A state may be left after more than one round; the value stays within 1.
  rising.OnStateExit(*animator, 1.5f);
  EXPECT_FALSE(rising.IsActive);
  EXPECT_EQ(rising.LookOutValue, 1);
}

}  // namespace
