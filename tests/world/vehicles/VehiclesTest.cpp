/*
 * Drives a pickup and a motorcycle along spline paths and checks their pose, wheels, sound, events
 * and end. The pickup tests open a flat ground with one path and call the car directly. The
 * motorcycle tests build on the Yard fixture: Ride opens the scene and records the driver's
 * getting on and off in Told, then each test waits for a state and inspects rider and bike. Both
 * vehicles are also held in a pause in mid-drive, where they must not move.
 */
#include "engine/animation/BezierSpline.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/Renderer.h"
#include "missions/cutpoints/AnimationCutPoints.h"
#include "world/vehicles/Transport_Motorcycle.h"
#include "world/vehicles/Transport_Pickup.h"
// Last, for the short names that they bring.
#include "tests/enemies/Yard.h"
#include "tests/world/vehicles/Paused.h"

namespace {

// A bend to the right, in which it crosses north.
Transport_Pickup* OpenPickup() {
  // The box is 1 m high with its centre at -0.5, so the ground is at height 0. The path runs
  // towards positive z and is furthest left at z 0.
  Scenes::Open(
      R"({ "objects": [ { "components": [ { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [99, 1, 99] } ] },
    { "name": "Path", "components": [ { "type": "BezierSpline", "Points": [[8, 0, -20], [0, 0, 0], [8, 0, 20]] } ] },
    { "template": "vehicles/pickup", "set": { ":Transport_Pickup": { "StartPath": "/Path", "Health": 100 } } } ] })");
  return Scenes::FindFirst<Transport_Pickup>();
}

TEST(Pickup, SteersIntoItsBendRollsOnTheGroundAndDipsBeforeItArrives) {
  Transport_Pickup* car = OpenPickup();
  int arrivals = 0;
  car->DestinationEvent.Add(nullptr, [&] { ++arrivals; });
  Frame::Run();
  // Taken after the first frame, so that only what is rolled from here on is counted.
  const float rolled = car->Wheels[2].Rotation;
  float dip = 0;
  for (int frame = 0; frame < 300; ++frame) {
    Frame::Run();
    if (std::abs(car->Self()->Position().z) < 3) {
      EXPECT_GT(car->Steer, 10) << "no flick at north";
      // The heading of the front wheel is built from its Right, because its Forward goes round as
      // it rolls. DeltaAngle takes the short way across north: from 359 to 12 degrees is 13, not
      // -347.
      EXPECT_NEAR(DeltaAngle(car->Self()->Angles().y,
                             Quat::Look(Cross(car->Wheels[0].Visual->Right(), Vec3::Up)).EulerAngles().y),
                  car->Steer, 1);
      ExpectStillInAPause(car->Body.Get());
    }
    ASSERT_NEAR(car->Wheels[1].Visual->Position().y, 0.42f, 0.01f);
    // DeltaAngle from zero makes the pitch signed, so 358 counts as -2 and not as a deep dip.
    dip = std::max(dip, DeltaAngle(0, car->Body->LocalAngles().x));
  }
  EXPECT_EQ(arrivals, 1);
  EXPECT_GT(dip, 2.5f);
  // The path is at least 40 m long, so the value has to run past 3600 and must not wrap at a full
  // turn.
  EXPECT_NEAR(car->Wheels[2].Rotation - rolled, 90 * car->StartPath->GetLength(), 40);
  EXPECT_LT(Angle(car->Body->LocalRotation(), Quat::Identity), 0.3f);
}

TEST(Pickup, BlowsUpBelowOneHealthAndOnlyOnce) {
  Transport_Pickup* car = OpenPickup();
  RunFor(1);
  const Dummy *near = PlaceDummy("Near", car->Self()->Position() + Vec3(4, 1, 0)), *far = PlaceDummy("Far", {30, 1, 0});
  std::string told;
  car->DestroyEvent.Add(nullptr, [&] { told += "destroyed "; });
  car->ConditionEvent.Add(nullptr, [&](ICondition*) { told += "complete"; });
  DamageData hit;
  // Of 100 health, 99 leaves exactly 1, which is not yet below the limit. Another 0.5 destroys the
  // car, and the last hit is rejected because it is a wreck.
  for (auto [value, result, complete] : {std::tuple{99.f, DamageResult::Applied, false},
                                         {0.5f, DamageResult::Applied, true},
                                         {5.f, DamageResult::Rejected, true}}) {
    hit.Value = value;
    EXPECT_EQ(car->OnDamage(hit), result);
    EXPECT_EQ(car->IsComplete(), complete);
  }
  EXPECT_EQ(told, "destroyed complete");
  // The single 1000 shows one blast; the rejected hit must not set off another.
  EXPECT_EQ(near->Total(), 1000);
  EXPECT_EQ(far->Total(), 0);
  EXPECT_EQ(car->Renderers[0]->SharedMaterial(1), car->ExplodedMaterial.Get()) << "its lamps too";
  const Vec3 place = car->Self()->Position();
  // A new path must not make the wreck drive. The distance leaves room for it to settle.
  car->SetPath(car->StartPath.Get());
  RunFor(2);
  EXPECT_LT(Distance(car->Self()->Position(), place), 1.5f);
}

struct Motorcycle : Yard {
  // Opens the yard afresh, so a test may call it more than once; Bike then refers to the new one.
  // The points are relative to a parent 10 m along z, so the path runs from (-9, 0, 18) to (4, 0,
  // 6) in the world.
  void Ride(std::string_view set = R"("DriverTeleport": true)") {
    Open("biker", format(R"("Path:BezierSpline": {{ "Points": [[-9, 0, 8], [3, 0, 7], [8, 0, 0], [4, 0, -4]] }},
                            "Bike:Transport_Motorcycle": {{ {} }})",
                         set));
    Bike = Find<Transport_Motorcycle>("/A/Bike");
    Hear(Bike->DriverEnteredEvent, "on");
    Hear(Bike->DriverExitEvent, "off");
  }
  Ref<Transport_Motorcycle> Bike;
};

TEST_F(Motorcycle, HeRidesLeansGetsOffAndFightsFromHisPost) {
  for (const char* teleport : {R"("DriverTeleport": true)", R"("DriverTeleport": false)"}) {
    Ride(teleport);
    ASSERT_TRUE(Comes([&] { return Bike->IsDriving(); }, 2));
    // Raised again for the same driver, this must not count as a second start, or Told would hold
    // another "on".
    Bike->EnterPoint->EnterEvent.Raise(He.Get());  // it is taken
    RunFor(1.9f);
    EXPECT_EQ(Playing(), "Cut.Moto_Idle");
    EXPECT_LT(Distance(He->Self()->Position(), Bike->Self()->Position()), 0.03f) << teleport;
    // Right pointing down by 0.15 is a lean of about 9 degrees to the right.
    EXPECT_LT(Bike->Self()->Right().y, -0.15f) << "it leans into its bend to the right";
    ExpectStillInAPause(He->Self());
    EXPECT_NEAR(Bike->MotorAudio->Pitch, 1.5f, 0.02f);

    ASSERT_TRUE(Comes([&] { return !Bike->IsDriving(); }, 5));
    EXPECT_EQ(Told, "on off ");
    // He stands about 0.7 m from the end of the path, so he gets off beside the bike and not on
    // it.
    EXPECT_NEAR(Distance(He->Self()->Position(), Vec3(4, 0, 6)), 0.7f, 0.1f);
    EXPECT_EQ(He->Self()->Parent(), Post->Self());
    EXPECT_TRUE(Comes([&] { return IsAt("/A/Cover"); }, 4));
    EXPECT_TRUE(Fires());
    EXPECT_LT(Bike->Self()->Up().y, 0.5f) << "it has fallen over";
    EXPECT_EQ(Bike->MotorAudio->Volume, 0);
  }
}

TEST_F(Motorcycle, LeansAsFarAtEveryFrameRate) {
  std::vector<float> leans;
  for (float step : {1 / 30.f, 1 / 120.f}) {
    Clock::SetStep(step);
    Ride();
    float& lowest = leans.emplace_back();
    // The comma keeps the lowest value in each check and then tells whether the ride is over. Told
    // has to be looked at too, since he is not driving before he gets on either.
    Comes([&] { return lowest = std::min(lowest, Bike->Self()->Right().y), !Told.empty() && !Bike->IsDriving(); }, 4);
  }
  EXPECT_LT(leans[0], -0.15f);
  EXPECT_NEAR(leans[0], leans[1], 0.02f);
}

TEST_F(Motorcycle, ShotAfterAPauseHeTumblesOnWithIt) {
  Ride();
  RunFor(1.6f);
  ExpectStillInAPause(Bike->Self());
  // The direction is taken before the shot, because both bodies tumble afterwards. Their speed is
  // read without a frame in between, so it must be handed over by the hit itself.
  const Vec3 way = Bike->Self()->Forward();
  Hit(Shot(500));
  EXPECT_FALSE(Bike->IsDriving());
  EXPECT_NEAR(Dot(Bike->Get<Rigidbody>()->Velocity(), way), 10, 0.5f);
  EXPECT_NEAR(Dot(He->Body->Hips->Get<Rigidbody>()->Velocity(), way), 10, 0.5f);
  RunFor(6);
  // Being shot is not getting off, so no "off" may follow.
  EXPECT_EQ(Told, "on ");
  EXPECT_TRUE(Post->IsComplete());
}

TEST_F(Motorcycle, SwitchedOffOnItsWayItDrivesNoMore) {
  Ride();
  ASSERT_TRUE(Comes([&] { return Bike->IsDriving(); }, 2));
  // No frame runs after this, so switching off has to end the drive at once.
  Bike->Self()->SetActive(false);
  EXPECT_FALSE(Bike->IsDriving());
}

TEST_F(Motorcycle, AListenerMayStopItAsHeGetsOn) {
  Ride();
  // StopDrive is called from within the event that announces the driver, so the bike must not
  // start driving after its listeners return. It stays owned and exactly at the start of its path.
  Bike->DriverEnteredEvent.Add(nullptr, [&] { Bike->StopDrive(); });
  RunFor(2);
  EXPECT_TRUE(Bike->IsOwned());
  EXPECT_FALSE(Bike->IsDriving());
  EXPECT_EQ(Bike->Self()->Position(), Vec3(-9, 0, 18));
}

}  // namespace
