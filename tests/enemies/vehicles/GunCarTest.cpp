/*
 * Sends a car with a gunner along a curved path to its stop before the player, and checks its
 * ride, its fire and how car and gunner end. Drive builds the scene, finds the car, player and
 * gunner, and lets a tenth of a second pass. The tests then step the game until the walker's
 * NormalizedT reaches 1, or strike the car with Blow and the gunner with Shot. Whether the whole
 * group counts as beaten is read from the ConditionsController at its root.
 */
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/vehicles/BotCarController.h"
#include "engine/animation/BezierSpline.h"
#include "engine/physics/Rigidbody.h"
#include "missions/conditions/ConditionsController.h"
// Last, for the short names that they bring.
#include "tests/enemies/Yard.h"
#include "tests/world/vehicles/Paused.h"

namespace {

struct GunCar : Yard {
  // It comes round a bend to its left, and stops 12 m before the player.
  void Drive(std::string_view car = R"("Health": 100)", std::string_view more = R"("Path": {})") {
    Types::Add<Dummy>();
    // The slots take more first and then car, the reverse of the parameters. A comma follows more
    // in the JSON, so it must never be empty; its default is a harmless entry for that reason.
    Scenes::Open(
        format(R"({{ "objects": [ {{ "template": "fx/level-services" }}, {{ "components": [ {{ "type": "Camera" }} ] }},
      {{ "components": [ {{ "type": "NavSurface" }}, {{ "type": "BoxCollider", "Center": [0, -0.5, 8], "Size": [40, 1, 40] }} ] }},
      {{ "name": "Player", "at": [0, 1, 0], "components": [ {{ "type": "BoxCollider", "Size": [4, 4, 1] }}, {{ "type": "Dummy" }}, {{ "type": "AttackTarget", "Tag": 0 }} ] }},
      {{ "name": "A", "template": "enemy/gun-car", "at": [0, 0, 12], "set": {{ {},
         "Path:BezierSpline": {{ "Points": [[30, 0, 12], [8, 0, 10], [0, 0, 0]] }}, "Car:BotCarController": {{ {} }} }} }} ] }})",
               more, car));
    Car = Find<BotCarController>("/A/Car");
    Player = Find<Dummy>("/Player");
    He = Car->Self()->GetInChildren<Humanoid>(true);
    RunFor(0.1f);
  }
  static DamageData Blow(float value, DamageType type) {
    DamageData damage;
    damage.Type = type;
    damage.Value = value;
    return damage;
  }
  Ref<BotCarController> Car;
};

TEST_F(GunCar, DrivesUpWithItsGunnerWhoFiresAndDiesWithIt) {
  Drive();
  const CarWheel& wheel = Car->Wheels[0];
  EXPECT_NEAR(wheel.Visual->LocalPosition().y, wheel.Radius - Car->SuspensionDistance, 0.001f) << "no ground yet";
  float steer = 0, dip = 0;
  // Steps frame by frame, because the sharpest steering and the deepest dip last a moment and
  // would be missed at the end. Left is negative, hence std::min. DeltaAngle turns an angle such
  // as 359 into -1, so a slight tilt backwards isn't taken for a huge dip.
  for (int frame = 0; Car->Walker->NormalizedT < 1; ++frame, Frame::Run()) {
    if (frame % 20 == 0) ExpectStillInAPause(Car->Body.Get());
    steer = std::min(steer, Car->Steer);
    dip = std::max(dip, DeltaAngle(0, Car->Body->LocalAngles().x));
    // The gunner must keep to his seat in each frame of the ride, not just on arrival.
    ASSERT_LT(Distance(He->Self()->Position(), Car->SitPositions[0]->Position()), 0.01f);
  }
  EXPECT_LT(steer, -15);
  EXPECT_GE(steer, -45);
  EXPECT_NEAR(dip, Car->BrakeBodyAngle, 0.2f);
  EXPECT_TRUE(Fires(8));
  EXPECT_NEAR(wheel.Visual->Position().y, wheel.Radius, 0.01f);

  Hear(Car->DestroyEvent, "destroyed");
  Car->ConditionEvent.Add(nullptr, [&](ICondition*) { Told += "complete "; });
  Player->Hits.clear();
  // Struck on the cab, which passes the damage to the car. Of 100 health 0.5 is left, and less
  // than 1 counts as destroyed, so the next blow is rejected.
  EXPECT_EQ(Find<IDamageable>("/A/Car/Cab")->OnDamage(Blow(99.5f, DamageTypes::RifleLight)), DamageResult::Applied);
  EXPECT_EQ(Car->OnDamage(Blow(100, DamageTypes::Explosion)), DamageResult::Rejected);
  EXPECT_EQ(Told, "destroyed complete ");
  EXPECT_FALSE(He->IsAlive());
  // The gunner is taken out of the car's hierarchy when it is destroyed.
  EXPECT_FALSE(He->Self()->IsBelow(Car->Self()));
  EXPECT_FALSE(Find<AttackTarget>("/A/Car/Target")->IsActive());
  RunFor(0.5f);
  EXPECT_GT(Car->Self()->Position().y, 1) << "it leaps";
  EXPECT_TRUE(Find<ConditionsController>("/A")->IsComplete());
  EXPECT_EQ(Player->Total(), 0);
}

TEST_F(GunCar, CountsForNothingOnceItsGunnerIsDead) {
  Drive();
  // Waits for the target to become active first, so that finding it inactive below proves that the
  // gunner's death switched it off.
  EXPECT_TRUE(Comes([&] { return Find<AttackTarget>("/A/Car/Target")->IsActive(); }, 20));
  Hit(Shot(1000));
  RunFor(0.1f);
  EXPECT_TRUE(Car->IsAlive() && Find<ConditionsController>("/A")->IsComplete());
  EXPECT_FALSE(Find<AttackTarget>("/A/Car/Target")->IsActive());
}

TEST_F(GunCar, IsNeverSeenWhereItWillStop) {
  Drive();
  Object* car = Object::Instantiate(Assets::Load<Object>("enemy/gun-car"))->Find("Car");
  // No frame has run since it was made, so the car must be at the far start of its path from the
  // outset, or it would be seen for a moment at its stop.
  EXPECT_GT(car->Position().z, 39);
}

TEST_F(GunCar, ItsWheelsRollAndSteerAsFarAtEveryFrameRate) {
  std::vector<float> rolled, steered;
  for (float step : {1 / 30.f, 1 / 120.f}) {
    // Set before Drive, so that the short run inside it already uses the new step.
    Clock::SetStep(step);
    Drive();
    const float from = Car->Wheels[0].Rotation;
    steered.push_back(0);
    // The comma keeps the lowest steering angle in each frame and returns whether the car has
    // arrived.
    Comes([&] { return steered.back() = std::min(steered.back(), Car->Steer), Car->Walker->NormalizedT >= 1; });
    rolled.push_back(Car->Wheels[0].Rotation - from);
  }
  EXPECT_GT(rolled[0], 1000);
  EXPECT_NEAR(rolled[0] / rolled[1], 1, 0.05f);
  EXPECT_NEAR(steered[0] / steered[1], 1, 0.1f);
}

TEST_F(GunCar, ItsFilterNamesTheOneKindThatHarmsIt) {
  Drive(R"("Health": 100, "ReceiveDamageFilter": "explosion")");
  EXPECT_EQ(Car->OnDamage(Blow(500, DamageTypes::RifleLight)), DamageResult::Rejected);
  EXPECT_EQ(Car->OnDamage(Blow(100, DamageTypes::Explosion)), DamageResult::Applied);
  EXPECT_TRUE(Car->IsComplete());
}

TEST_F(GunCar, ARecruitFightsFromItToo) {
  // Switches off the usual gunner, hangs a recruit in the body and points the seat's fields at
  // him. His own NavAgent is disabled, since the car carries him.
  Drive(R"("Health": 100)", R"("Car/Body/Gunner": { "active": false },
    "Car/Body": { "objects": [ { "name": "Recruit", "template": "enemy/recruit", "at": [0, 1.5, 0], "turn": [0, 180, 0],
                                 "set": { "Bot": { "active": true, "at": [3, 0, 0] }, "Bot:NavAgent": { "enabled": false } } } ] },
    "Car/Seat:CarGunnerController": { "HGunner": null, "Gunner": "../Body/Recruit/Bot",
                                      "GunnerPosition": "../Body/Recruit/Cover/Shelter", "GunnerParent": "../Body/Recruit/Cover" })");
  EXPECT_TRUE(Fires(10));
  // The bot was placed 3 m to the side of Recruit, so equal positions show that the car has put
  // him in his place.
  EXPECT_EQ(Scenes::FindFirst<SimpleBot>()->Self()->Position(), Car->Self()->FindDeep("Recruit")->Position());
}

TEST_F(GunCar, OnlyItBreaksTheBoom) {
  Drive();
  const Object* boom = Object::Instantiate(Assets::Load<Object>("props/boom"), {10, 0, 25}, Quat::Euler(0, 90, 0));
  const Object* piece = boom->Find("Piece2");
  Object* walker = PlaceDummy("Walker", piece->Position())->Self();
  // A kinematic body standing right in the boom must leave it whole; the piece then flies up when
  // the car comes through on its path from (30, 0, 24) towards (0, 0, 12).
  walker->Add<Rigidbody>()->Kinematic = true;
  RunFor(0.3f);
  EXPECT_NEAR(piece->Position().y, 1.05f, 0.01f);
  EXPECT_TRUE(Comes([&] { return piece->Position().y > 3; }, 4));
  RunFor(5);
  EXPECT_NEAR(piece->Position().y, 0, 0.2f) << "it lies on the ground";
}

}  // namespace
