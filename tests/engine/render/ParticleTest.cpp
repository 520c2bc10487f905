/*
 * Follows particle effects through time by counting their particles; nothing is drawn. An effect
 * starts as its scene opens unless PlayOnEnable is false, so the first count is taken before any
 * frame. Tests that stop or end an effect also check that it lasts until its last particle is
 * gone.
 */
#include "engine/render/renderers/ParticleEffect.h"
#include "tests/World.h"

#include <gtest/gtest.h>

namespace {

// The fields are pasted into the JSON as they are, so they must be whole members without a comma
// at the end.
ParticleEffect* Open(const std::string& fields) {
  Scenes::Open(R"({ "objects": [ { "name": "Effect", "components": [ { "type": "ParticleEffect", )" + fields +
               " } ] } ] }");
  return Scenes::FindFirst<ParticleEffect>();
}
size_t Count(const ParticleEffect* effect) { return effect->Particles().size(); }

TEST(Particles, RateAndBurstsGiveTheirNumbers) {
  auto* effect = Open(
      R"("Rate": 50, "Duration": 1, "Lifetime": [10, 10], "Bursts": [ { "Count": [5, 5] }, { "Time": 0.5, "Count": [7, 7] } ])");
  EXPECT_EQ(Count(effect), 5u);
  RunFor(0.4f);
  // 5 from the first burst and 50 * 0.4 = 20 by rate. Later it is 5 + 7 + 50 = 62, as the rate
  // ends with the duration and none has yet lived its 10 seconds.
  EXPECT_NEAR(Count(effect), 25, 1);
  RunFor(1);
  EXPECT_NEAR(Count(effect), 62, 1);
  EXPECT_TRUE(effect->IsPlaying());  // some are left
  RunFor(10);
  EXPECT_EQ(Count(effect), 0u);
  EXPECT_FALSE(effect->IsPlaying());
}

TEST(Particles, LoopsUntilStoppedAndNeverHoldsMoreThanMost) {
  auto* effect =
      Open(R"("Loop": true, "Duration": 0.5, "Lifetime": [0.3, 0.3], "Most": 8, "Bursts": [ { "Count": [20, 20] } ])");
  EXPECT_EQ(Count(effect), 8u);
  RunFor(0.4f);
  EXPECT_EQ(Count(effect), 0u);
  EXPECT_TRUE(effect->IsPlaying());
  // At 0.6 the second round, begun at 0.5, has burst again; the first one's particles died at 0.3.
  RunFor(0.2f);
  EXPECT_EQ(Count(effect), 8u);
  effect->Stop();
  EXPECT_EQ(Count(effect), 8u);
  RunFor(0.3f);
  EXPECT_FALSE(effect->IsPlaying());
}

TEST(Particles, PlayGoesForThoseBelowAndSpeedFactorForNewOnes) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Root", "components": [ { "type": "ParticleEffect", "PlayOnEnable": false, "Shape": "Point", "Speed": [2, 2],
                    "Bursts": [ {} ] } ], "objects": [ { "name": "Plain", "objects": [
                    { "name": "A", "components": [ { "type": "ParticleEffect", "PlayOnEnable": false, "Bursts": [ {} ] } ] },
                    { "name": "B", "components": [ { "type": "ParticleEffect", "PlayOnEnable": false, "Bursts": [ {} ] } ] } ] } ] } ] })");
  auto* root = Scenes::FindFirst<ParticleEffect>();
  // An empty burst gives one particle at the start, and Play must reach A and B through an object
  // that has no effect itself.
  EXPECT_FALSE(root->IsPlaying());
  // Set before Play, since it works on particles as they are made: 2 * 3 = 6.
  root->SpeedFactor = 3;
  root->Play();
  for (auto* effect : Scenes::FindAll<ParticleEffect>()) EXPECT_EQ(Count(effect), 1u) << effect->Self()->Name;
  EXPECT_FLOAT_EQ(root->Particles()[0].Velocity.z, 6);
}

TEST(Particles, LeaveTheGamesDiceAloneAndEndTheirObject) {
  Random::Seed(5);
  float expected = Random::Value();
  Random::Seed(5);
  Open(R"("Duration": 0.1, "Lifetime": [0.1, 0.2], "DestroyAfter": true, "Rate": 100)");
  RunFor(0.2f);
  EXPECT_TRUE(Scenes::FindObject("/Effect"));
  EXPECT_EQ(Random::Value(), expected);
  // The last particle can be made at about 0.1 and live for 0.2, so by 0.5 the object has to be
  // gone.
  RunFor(0.3f);
  EXPECT_FALSE(Scenes::FindObject("/Effect"));
}

}  // namespace
