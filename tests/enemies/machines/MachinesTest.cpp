/*
 * Puts a turret or a drone before a dummy player on a bare floor and checks its firing rhythm, its
 * movement and its end. Place builds the scene from text, with the machine under the object A,
 * whose condition must be met once the machine is destroyed. The tests then read time from the
 * game clock, shots from Player->Hits or the gun itself, and damage the machine directly through
 * OnDamage. Several waits follow on from one another, so their lengths add up and cannot be
 * changed singly.
 */
#include "enemies/machines/AutoTurret.h"
#include "enemies/machines/Quadrocopter.h"
#include "enemies/machines/QuadrocopterBot.h"
#include "engine/physics/Physics.h"
#include "tests/enemies/Yard.h"
#include "weapons/guns/WeaponStand.h"

namespace {

struct Machines : Yard {
  // Without a player the object is still created, but inactive, so that Player is set and a test
  // can switch him on later. The floor is 1 thick around y = -0.5, which puts its surface at y =
  // 0.
  void Place(std::string_view machine, bool withPlayer = true) {
    // The type must be known before the scene opens, because the text below names it.
    Types::Add<Dummy>();
    Scenes::Open(format(R"({{ "objects": [
      {{ "template": "fx/level-services" }}, {{ "at": [0, 2, -4], "components": [ {{ "type": "Camera" }} ] }},
      {{ "components": [ {{ "type": "BoxCollider", "Center": [0, -0.5, 8], "Size": [60, 1, 60] }} ] }},
      {{ "name": "Player", "active": {}, "at": [0, 1.2, 0],
         "components": [ {{ "type": "BoxCollider", "Size": [1, 1, 0.5] }}, {{ "type": "Dummy" }}, {{ "type": "AttackTarget", "Tag": 0 }} ] }},
      {{ "name": "A", {} }} ] }})",
                        withPlayer, machine));
    Player = Find<Dummy>("/Player");
    Frame::Run();
  }
  QuadrocopterBot* PlaceDrone(bool withPlayer = true, float heading = 0) {
    // OffPost measures from this same point, so the two must change together.
    Place(format(R"("template": "enemy/drone", "at": [1, 3.5, 12], "turn": [0, {}, 0])", heading), withPlayer);
    return Find<QuadrocopterBot>("/A/Drone");
  }
  static DamageData Blow(float value) {
    DamageData damage;
    damage.Type = DamageTypes::Gas;
    damage.Value = value;
    return damage;
  }
  static float OffPost(const Component& drone) { return Distance(drone.Self()->Position(), Vec3{1, 3.5f, 12}); }
};

TEST_F(Machines, TheTurretSweepsOnlyWhileItFiresAndNeverPastItsLimit) {
  Place(R"("template": "enemy/turret", "at": [0, 0, 10])");
  const WeaponStand& stand = *Find<AutoTurret>("/A/Turret")->Stand;
  // The angle is needed with its sign, as a swing to the left should read -15 and not 345.
  auto yaw = [&] { return WeaponStand::FixAngle(stand.WeaponPivot->LocalAngles().y); };
  ASSERT_TRUE(Comes([&] { return stand.TargetWeapon->ActionActive(); }, 1.5f));
  const double began = Clock::Game();
  // Both extremes start at 0 and are widened frame by frame for as long as the burst lasts.
  float least = 0, most = 0;
  for (; stand.TargetWeapon->ActionActive(); Frame::Run()) least = std::min(least, yaw()), most = std::max(most, yaw());
  EXPECT_NEAR(Clock::Game() - began, 3, 0.4);
  EXPECT_NEAR(least, -15, 0.5f);
  EXPECT_NEAR(most, 15, 0.01f);
  EXPECT_FALSE(Player->Hits.empty());
  // Between bursts the gun may not creep, hence the exact comparison. The pause lasts at least 2.5
  // seconds and at most 5.5.
  const float resting = yaw();
  EXPECT_FALSE(Fires(2.5f));
  EXPECT_EQ(yaw(), resting);
  EXPECT_TRUE(Fires(3));
}

TEST_F(Machines, TheTurretDiesBelowOneAndStaysSilentWhenItIsSwitchedOnAgain) {
  Place(R"("template": "enemy/turret", "at": [0, 0, 10])");
  Ref<AutoTurret> turret = Find<AutoTurret>("/A/Turret");
  Hear(turret->DeadEvent, "dead");
  Hear(turret->IHealthChangedEvent, "health");
  // After 399 points it still fires. Half a point more leaves less than one, which counts as dead,
  // and its health then reads 0.
  turret->OnDamage(Blow(399));
  ASSERT_TRUE(Fires(4));
  turret->OnDamage(Blow(0.5f));
  // The first word comes from the first blow; the fatal one tells of the death before the change
  // of health.
  EXPECT_EQ(Told, "health dead health ");
  EXPECT_EQ(turret->Health(), 0);
  EXPECT_EQ(turret->OnDamage(Blow(1)), DamageResult::Rejected);
  // Enabling it again must not start its firing cycle anew.
  turret->SetEnabled(false);
  turret->SetEnabled(true);
  EXPECT_FALSE(Fires(8));
  EXPECT_TRUE(Scenes::FindObject("/A")->Get<ICondition>()->IsComplete());
}

TEST_F(Machines, TheirWrecksShieldNobody) {
  for (const char* machine : {"enemy/turret", "enemy/drone"}) {
    SCOPED_TRACE(machine);
    Place(format(R"("template": "{}", "at": [0, 0, 10])", machine));
    RunFor(0.1f);  // the drone sets out
    auto* collider = Scenes::FindObject("/A")->GetInChildren<engine::Collider>();
    auto stopsShots = [&] {
      engine::RayHit hit;
      // The ray starts 3 above the middle of the collider and is 4 long, so it ends 1 below the
      // middle.
      return engine::Physics::Raycast(collider->Bounds().Center + Vec3::Up * 3, -Vec3::Up, hit, 4) &&
             hit.Self() == collider->Self();
    };
    EXPECT_TRUE(stopsShots());
    collider->Get<IDamageable>()->OnDamage(Blow(1000));
    // No frame runs after the blow, so the wreck has to let shots through as soon as OnDamage
    // returns.
    EXPECT_FALSE(stopsShots());
  }
}

TEST_F(Machines, TheDroneArrivesAndHoldsItsPostWhateverTheFrameRateAndItsHeading) {
  for (auto [framesASecond, heading] : {std::pair{60, 0.f}, {30, 90.f}, {10, -140.f}}) {
    SCOPED_TRACE(framesASecond);
    Clock::SetStep(1.0 / framesASecond);
    Ref<QuadrocopterBot> drone = PlaceDrone(true, heading);
    ASSERT_TRUE(Comes([&] { return drone->IsCombatState(); }, 5));
    // The first shot is due 1.9 to 2.5 seconds after the combat state begins, at 60, 30 and 10
    // frames a second alike.
    EXPECT_FALSE(Fires(1.9f));
    EXPECT_TRUE(Fires(0.6f));
    EXPECT_FALSE(Comes([&] { return OffPost(*drone) > 1.5f; }, 5.1f));
    // Together with the 5.1 seconds just watched, the next volley comes 11.6 to 13.1 seconds after
    // the first was seen.
    EXPECT_FALSE(Fires(6.5f));
    EXPECT_TRUE(Fires(1.5f));
    // Below -0.85 means within about 32 degrees of straight towards the player, whichever way it
    // was turned at first.
    EXPECT_LT(drone->Self()->Forward().z, -0.85f) << "it faces him";
  }
}

TEST_F(Machines, APauseLeavesTheDroneWhereItIs) {
  Ref<QuadrocopterBot> drone = PlaceDrone();
  RunFor(1);
  const Vec3 before = drone->Self()->Position();
  Clock::SetScale(0);
  // Frames go on with no game time passing, so even the slightest drift would break the exact
  // comparison.
  for (int frame = 0; frame < 5; ++frame) Frame::Run();
  EXPECT_EQ(drone->Self()->Position(), before);
  Clock::SetScale(1);
  EXPECT_TRUE(Fires(8));
}

TEST_F(Machines, WithoutAPlayerTheDroneHoversAndHoldsItsFireUntilOneComes) {
  Ref<QuadrocopterBot> drone = PlaceDrone(false);
  // With the player inactive there is no one to record hits, so the gun itself is watched.
  EXPECT_FALSE(Comes([&] { return drone->Stand->TargetWeapon->ActionActive(); }, 10));
  EXPECT_LT(OffPost(*drone), 1.5f);
  Player->Self()->SetActive(true);
  EXPECT_TRUE(Fires(4));
}

TEST_F(Machines, ShotDownTheDroneCeasesFireAndFalls) {
  Ref<QuadrocopterBot> drone = PlaceDrone();
  ASSERT_TRUE(Fires(8));
  // 249 points leave it fighting and the 250th brings it down.
  drone->OnDamage(Blow(249));
  EXPECT_TRUE(drone->ShootTarget->IsActive());
  drone->OnDamage(Blow(1));
  EXPECT_FALSE(drone->ShootTarget->IsActive());
  EXPECT_EQ(drone->OnDamage(Blow(1)), DamageResult::Rejected);
  // 14 seconds exceed the longest gap between volleys allowed above, 13.1, so the silence cannot
  // be a mere pause.
  EXPECT_FALSE(Fires(14));
  EXPECT_NEAR(drone->Self()->Position().y, 0.4f, 0.4f);
  EXPECT_TRUE(Scenes::FindObject("/A")->Get<ICondition>()->IsComplete());
}

}  // namespace
