/*
 * Sends the dog to one target and at once to another, and expects a single arrival, at rest.
 */
#include "progression/homebase/DogBot.h"

#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "tests/World.h"

TEST(DogBotTest, TrotsToItsNewestTargetOnPawsThatDoNotSlide) {
  Scenes::Open(R"({ "objects": [ { "at": [300.1, 0, 77.7], "turn": [0, 33, 0], "objects": [ { "template": "dog" },
      { "name": "Old", "at": [0, 0, 1] }, { "name": "New", "at": [0, 0, 3.9] } ] } ] })");
  auto* dog = Scenes::FindFirst<DogBot>();
  int arrivals = 0;
  dog->DestinationEvent.Add(nullptr, [&] { ++arrivals; });
  dog->GoTo(Scenes::FindObject("Old"));
  dog->GoTo(Scenes::FindObject("New"));
  RunFor(0.5f);
  int planted = 0;
  const Object* paw = dog->Self()->FindDeep("handL");
  for (int frame = 0; frame < 100; ++frame) {
    const Vec3 before = paw->Position();
    Frame::Run();
    // A paw on the ground should stay put while the body moves on: under 5 mm in a frame counts as
    // planted, and over a quarter of the frames must be.
    planted += Distance(before, paw->Position()) < 0.005f;
  }
  EXPECT_GT(planted, 25);
  EXPECT_EQ(arrivals, 0);
  RunFor(1);
  EXPECT_EQ(arrivals, 1);
  EXPECT_TRUE(!dog->IsMoving() && dog->GetAnimator->CurrentState(0).Is("Idle"));
}
