/*
 * Runs trains and their loads in small scenes and checks where things are after a given time. Each
 * test opens a scene from JSON, finds the component under test, steps the simulated clock by
 * frames or seconds and compares the outcome with places worked out beforehand. OpenTrain builds
 * the scene for the tests of a locomotive that pulls wagons, while the tests of a train that draws
 * level and departs write their own. Whatever rides on a wagon is measured in the wagon's local
 * space, so the expectation holds while the wagon moves. The last test adds up the damage of a
 * leaking valve.
 */
#include <gtest/gtest.h>

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/RagdollController.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "missions/targets/ShootTarget.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "world/explosives/HitReceivers.h"
#include "world/trains/ParallelTrainController.h"
#include "world/trains/TrainMovementSimulator.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

// Sets the amount alone; the other fields keep the defaults of DamageData.
DamageData Hit(float value) {
  DamageData hit;
  hit.Value = value;
  return hit;
}

// It goes along x, at up to 7 m/s, gains 1.1 m/s in a second and has 0.16 m of slack in each coupling.
TrainMovementSimulator& OpenTrain(std::string_view settings = "") {
  // The turn of 90 degrees maps local z to world x and local x to negative world z. Wagon A at
  // local z -11 thus stands at world x -11, and Wheels at (3, 0, -5) stands at (-5, 0, -3), on
  // which the sound test relies. The settings are pasted between the braces of the component, so
  // they must be a list of JSON members or empty.
  Scenes::Open(format(R"({{ "objects": [ {{ "name": "Train", "template": "props/rail/train", "turn": [0, 90, 0],
    "set": {{ ":TrainMovementSimulator": {{ {} }}, "Wheels": {{ "at": [3, 0, -5] }} }}, "objects": [
      {{ "name": "A", "template": "props/rail/wagon-box", "at": [0, 0, -11] }},
      {{ "name": "B", "template": "props/rail/wagon-flat", "at": [0, 0, -21] }} ] }} ] }})",
                      settings));
  return *Scenes::FindFirst<TrainMovementSimulator>();
}

TEST(TrainMovement, WagonsStartOneAfterTheOtherWithAClankAndAJolt) {
  TrainMovementSimulator& train = OpenTrain();
  Object *first = train.Self()->Find("A"), *last = train.Self()->Find("B");
  for (int run = 0; run < 2; ++run) {  // the second after a reset
    train.StartTrain();
    // From rest, 0.5 * 1.1 * 0.6 * 0.6 gives 0.198 m. That is more than the slack of one coupling,
    // 0.16 m, and less than that of two, 0.32 m, so A has just been pulled and B must still stand.
    RunFor(0.6f);  // the locomotive has made 0.2 m
    EXPECT_TRUE(first->GetInChildren<AudioSource>()->IsPlaying());
    EXPECT_GT(Angle(first->LocalRotation(), Quat::Identity), 0.1f);
    EXPECT_NEAR(last->Position().x, -21, 1e-4f);
    // B may have no source at all before its first clank, so a missing one passes too.
    EXPECT_FALSE(last->GetInChildren<AudioSource>() && last->GetInChildren<AudioSource>()->IsPlaying());
    RunFor(4);
    // Both couplings are taut by now, so B trails by 2 * 0.16 m and its -21 becomes -21.32 in the
    // space of the train.
    EXPECT_NEAR(last->LocalPosition().z, -21.32f, 1e-3f);
    // Still one source in the second run means that a clank reuses the source instead of adding
    // another.
    EXPECT_EQ(last->GetAllInChildren<AudioSource>().size(), 1u);
    train.ResetTrain();
    // An update has to pass after the reset, or a train that still drove on would go unnoticed.
    Frame::Run();
    EXPECT_LT(Distance(last->Position(), {-21, 0, 0}), 1e-4f);
    EXPECT_FALSE(train.movementAudioSource->IsPlaying());
  }
}

TEST(TrainMovement, GoesAsFarAtEveryFrameRateAndItsWheelsDontSlip) {
  for (int rate : {20, 144}) {
    Clock::SetStep(1.0 / rate);
    TrainMovementSimulator& train = OpenTrain(R"("braking": 2)");
    train.StartTrain();
    Frame::Run(8 * rate);
    EXPECT_FLOAT_EQ(train.locomotiveAnimator->Speed, 3);
    train.StopTrain();
    Frame::Run(5 * rate);
    // Eight seconds at 7 m/s are 56 m. Gathering speed costs 49 / (2 * 1.1) = 22.27 m of that, and
    // braking at 2 m/s² adds 49 / (2 * 2) = 12.25 m, which makes 45.98 m. Full speed is reached
    // after 6.4 s and lost again in 3.5 s, so both phases fit into their runs.
    const float way = 8 * 7 - 49 / 2.2f + 49 / 4.f;
    EXPECT_NEAR(train.Self()->Position().x, way, 0.005f);
    // A wheel that doesn't slip turns by way / radius. A trails by one slack, so its wheel of 0.44
    // m has rolled 45.82 m, or about 104.1 rad; the comparison of rotations ignores the whole
    // turns in it.
    EXPECT_LT(
        Angle(train.Self()->Find("A/Front")->LocalRotation(), Quat::Euler((way - 0.16f) / 0.44f * RadToDeg, 0, 0)), 1);
    EXPECT_LT(Angle(train.Self()->Find("*Rods")->Up(), Vec3::Up), 0.1f);
    EXPECT_EQ(train.locomotiveAnimator->Speed, 0);
    EXPECT_FALSE(train.movementAudioSource->IsPlaying());
  }
}

TEST(TrainMovement, TheSoundWaitsForTheLastWagonAndLeavesWithIt) {
  TrainMovementSimulator& train = OpenTrain(R"("playOnStart": true)");
  const Object *sound = train.movementAudioSource->Self(), *last = train.Self()->Find("B");
  // In 4 s the train makes 8.8 m, which brings B to -21 + 8.8 - 0.32 = -12.52. That is still
  // behind the sound at x -5, so the sound has to stay where it is.
  RunFor(4);
  EXPECT_TRUE(train.movementAudioSource->IsPlaying());
  EXPECT_LT(Distance(sound->Position(), {-5, 0, -3}), 1e-3f);
  RunFor(4);
  // After 8 s the train has made 33.73 m and B is near 12.4, past the place where the sound
  // waited. From then on the sound keeps level with B, 3 m to its side.
  EXPECT_GT(last->Position().x, 10);
  EXPECT_LT(Distance(sound->Position(), last->Position() + Vec3{0, 0, -3}), 0.05f);
}

TEST(TrainMovement, FaultsAreNamed) {
  struct Case {
    const char *Settings, *Says;
    bool Goes;
  };
  // The first three faults keep the train standing. The last one is reported as well, but the
  // train still goes and makes about 0.55 m in its second.
  for (const Case& c :
       {Case{R"("localDirection": [0, 0, 0])", "needs carriages and a non-zero direction", false},
        Case{R"("carriages": ["A", "A"])", "unique direct children", false},
        Case{R"("carriages": ["A", "B/Body"])", "unique direct children", false},
        Case{R"("carriages": ["A", "Wheels"], "couplingClips": [null])", "must be on a separate object", true}}) {
    // The catcher has to exist before the scene opens, because the message is looked for as soon
    // as OpenTrain returns.
    LogCatcher log;
    TrainMovementSimulator& train = OpenTrain(c.Settings);
    EXPECT_TRUE(log.Has(c.Says)) << c.Settings;
    train.StartTrain();
    RunFor(1);
    EXPECT_EQ(train.Self()->Position().x > 0, c.Goes) << c.Settings;
  }
}

TEST(ParallelTrain, DrawsLevelDriftsAndLeaves) {
  // A period of zero means no drift, so the train stands exactly at _alongsideZ. With 4 s it is
  // half a metre off that place after 3 s, and it also ends half a metre short of 20.
  for (float period : {4.f, 0.f}) {
    Scenes::Open(format(R"({{ "objects": [ {{ "at": [4, 0, -3], "components": [
      {{ "type": "ParallelTrainController", "_alongsideZ": 1, "_driftPeriod": {}, "_departureZ": 20 }} ] }} ] }})",
                        period));
    auto& train = *Scenes::FindFirst<ParallelTrainController>();
    RunFor(3);
    EXPECT_NEAR(train.Self()->Position().z, period ? 1.5f : 1, 0.01f);
    train.Depart();
    RunFor(6.8f);
    EXPECT_EQ(train.State(), ParallelTrainController::MovementState::Departed);
    EXPECT_LT(Distance(train.Self()->Position(), {4, 0, period ? 19.5f : 20}), 0.02f);
  }
}

TEST(ParallelTrain, WhatLiesOnItStaysWhereItFellAtEveryFrameRate) {
  for (int rate : {20, 60, 144}) {
    Clock::SetStep(1.0 / rate);
    const std::string crate =
        R"("components": [ { "type": "BoxCollider", "Size": [0.4, 0.4, 0.4] }, { "type": "Rigidbody", "Damping": 1 } ])";
    // The load box is 3.4 m wide around x 0, so it reaches 1.7 m to each side. Loose lies within
    // it and must be carried although it is no child of the wagon; Beside, at x 3, is outside and
    // must be left behind.
    Scenes::Open(format(R"({{ "objects": [
      {{ "name": "Lead", "components": [ {{ "type": "ParallelTrainController", "_alongsideZ": 10, "_approachSpeed": 6, "_departureSpeed": 9 }} ] }},
      {{ "name": "Train", "template": "props/rail/wagon-flat", "objects": [ {{ "name": "Own", "at": [0, 2, 2], {0} }} ],
        "components": [ {{ "type": "TrainBody", "Lead": "/Lead", "LoadCenter": [0, 3, 0], "LoadSize": [3.4, 4, 10] }} ] }},
      {{ "name": "Loose", "at": [0, 2, -2], {0} }}, {{ "name": "Beside", "at": [3, 2, 0], {0} }} ] }})",
                        crate));
    const Object *train = Scenes::FindObject("/Train"), *own = Scenes::FindObject("/Train/Own"),
                 *loose = Scenes::FindObject("/Loose");
    // The crates get a second to drop from 2 m and settle. A centre at 1.4 m with half an edge of
    // 0.2 m puts the deck at 1.2 m.
    Frame::Run(rate);
    for (int frame = 0; frame < 10 * rate; ++frame) {
      if (frame == 5 * rate) Scenes::FindFirst<ParallelTrainController>()->Depart();
      Frame::Run();
      ASSERT_LT(Distance(train->ToLocal(own->Position()), {0, 1.4f, 2}), 0.01f) << rate << " " << frame;
      ASSERT_LT(Distance(train->ToLocal(loose->Position()), {0, 1.4f, -2}), 0.01f) << rate << " " << frame;
    }
    // A train that never left would pass the checks in the loop, so its way is checked too.
    EXPECT_GT(train->Position().z, 40);
    // The crate has to count as at rest even though the wagon has carried it far through the
    // world.
    EXPECT_TRUE(loose->Get<Rigidbody>()->Sleeping()) << rate;
    EXPECT_EQ(Scenes::FindObject("/Beside")->Position().z, 0);
  }
}

TEST(ParallelTrain, ItsCrewTheirBodiesAndSootStayWithTheirWagon) {
  Clock::SetStep(0.05);
  Scenes::Open(
      R"({ "objects": [ { "template": "fx/level-services" }, { "name": "Train", "template": "props/rail/second-train",
    "set": { "Cars": { "objects": [ { "template": "props/rail/wagon-flat" }, { "name": "Shells", "template": "fx/shells" },
      { "name": "A", "template": "enemy/depot/rifleman", "at": [0, 1.2, 2], "set": { ":EnemyPost": { "Cover": "Low", "Delay": 2 },
        "Cover/Shelter:Shelter": { "AttachActorTransform": true } } } ] } } } ] })");
  const Object* cars = Scenes::FindObject("/Train/Cars");
  const Humanoid& raider = *Scenes::FindFirst<Humanoid>(true);
  // Gives the greatest distance, in the space of the wagon, from where the thing was when the call
  // began. Each call takes a new starting place, so creep is not added up from one call to the
  // next. At 0.05 s a step, 100 frames are 5 s.
  auto straying = [cars](const Object* thing, int frames) {
    const Vec3 place = cars->ToLocal(thing->Position());
    float most = 0;
    while (frames--) Frame::Run(), most = std::max(most, Distance(cars->ToLocal(thing->Position()), place));
    return most;
  };
  EXPECT_LT(straying(raider.Self(), 100), 0.01f);

  const Object* blast =
      Object::Instantiate(Assets::Load<Object>("fx/explosion"), cars->ToWorld({0, 1.3f, -2}), Quat::Identity);
  // From here on his ragdoll is measured instead of him: first that it comes down on the deck,
  // then that it stays there while the train leaves.
  raider.Self()->Get<IDamageable>()->OnDamage(Hit(1000));
  EXPECT_LT(straying(blast->Find("Ground/Soot"), 80), 0.01f);
  const Object* hips = raider.Self()->GetInChildren<RagdollController>()->MainPart->Self();
  EXPECT_NEAR(hips->Position().y, 1.4f, 0.2f) << "he lies on the deck";
  Scenes::FindObject("/Train/Lead")->Get<ParallelTrainController>()->Depart();
  EXPECT_LT(straying(hips, 100), 0.05f);
  EXPECT_LT(cars->Position().z, -20);
  EXPECT_TRUE(hips->Get<Rigidbody>()->Sleeping());

  auto* shells = cars->Find("Shells")->Get<engine::ParticleEffect>();
  engine::ParticleEffect::Particle shell;
  // The particle takes a world position, so the place on the wagon is converted first.
  shell.Position = cars->ToWorld({0, 3, 0});
  shells->Emit(shell);
  // The fuse of 9 s outlasts the 0.5 s and the 40 frames of 0.05 s that follow, 2.5 s in all, so
  // the grenade is still there to be measured.
  auto* grenade = Object::Create("Grenade")->Add<GrenadeProjectile>();
  grenade->Launch(cars->ToWorld({0, 1.3f, -3}), {},
                  {.Gravity = {0, -10, 0}, .CollisionMask = LayerMask::Default, .FuseTime = 9, .MaxGroundAngle = 45},
                  "");
  RunFor(0.5f);
  EXPECT_NEAR(cars->ToLocal(shells->Particles().at(0).Position).z, 0, 0.01f);
  EXPECT_LT(straying(grenade->Self(), 40), 0.1f);
}

TEST(LeakingWagon, HurtsUntilItsValveIsShot) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Valve", "template": "props/rail/valve", "set": { "Leak": { "active": true } } },
    { "at": [0, 0, 11], "components": [ { "type": "BoxCollider" }, { "type": "HitDamageDetector" } ] } ] })");
  // Damage of other types counts as zero, so it cannot make up the expected sum.
  float gas = 0;
  Scenes::FindFirst<HitDamageDetector>()->HitEvent.Add(
      nullptr, [&](const DamageData& hit) { gas += hit.Type == DamageTypes::Gas ? hit.Value : 0; });
  RunFor(3.5f);
  Scenes::FindObject("/Valve/Leak/Flange")->Get<IDamageable>()->OnDamage(Hit(200));
  // The sum is read three seconds after the shot, so a leak that went on would carry it past 12.
  RunFor(3);
  EXPECT_EQ(gas, 12);
  EXPECT_TRUE(Scenes::FindFirst<ShootTarget>()->IsComplete());
}

}  // namespace
