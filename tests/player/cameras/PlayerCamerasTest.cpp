/*
 * Walks a hero through small scenes and checks the cameras that belong to him. The follow camera
 * has two stages: a target object holds the wanted place relative to him, which Offset measures,
 * and the eye comes after it but gives way to walls, which is measured on Eye. Several tests also
 * limit how far the eye moves in a frame, so that a jump fails even if the final place is right.
 * The last ones cover the shake, the death view and the free rig.
 */
#include "core/time/GameTime.h"
#include "engine/physics/Physics.h"
#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/GameCamera.h"
#include "player/cameras/PlayerFreeCamera.h"
#include "tests/player/Hero.h"
#include "world/post/GrayscaleFeature.h"

namespace {

struct HisCamera : Hero {
  // Offsets and angles turn together with the yaw, so Behind(90) puts the normal seat at (-4, 2.3,
  // -0.5), behind someone who faces along x.
  static CameraComposition Behind(float yaw) {
    Quat turn = Quat::Euler(0, yaw, 0);
    return {turn * Vec3{0.5f, 2.3f, -4}, Quat::Euler(6, yaw, 0), turn * Vec3{0.3f, 2, -3}, Quat::Euler(2, yaw, 0)};
  }
  static constexpr const char* Far = R"({ "name": "Far", "at": [25, 0, 0], "components": [ { "type": "WayPoint" } ] })";

  Vec3 Offset() const { return Follower->CameraTarget->Position() - Player->Self()->Position(); }
};

TEST_F(HisCamera, StartsBehindHimAndSlidesOutWithHim) {
  Enter(R"(".": { "turn": [0, 90, 0] })");
  EXPECT_LT(Eye->Self()->Position().x, -3);
  EXPECT_GT(Eye->Self()->Forward().x, 0.99f);
  TakeCover();
  // True puts the view in place at once; with false it glides there.
  Follower->SetCameraComposition(Behind(0), true);
  EXPECT_LT(Distance(Offset(), Behind(0).NormalOffset), 0.001f);
  He->Input->SetLookOut(true);
  RunFor(3);
  EXPECT_LT(Distance(Offset(), Behind(0).CombatOffset), 0.01f);
  EXPECT_LT(Angle(Eye->Self()->Rotation(), Behind(0).CombatRotation), 0.2f);
  He->Input->SetLookOut(false);
  Follower->ResetCameraOffset();
  RunFor(3);
  EXPECT_GT(Eye->Self()->Forward().x, 0.99f);
}

TEST_F(HisCamera, TrailsHimByNoMoreThanItMayAndClosesUpWhileHeAims) {
  Enter(R"(":PlayerCameraController": { "CameraTargetSmooth": 0.5, "_maxPositionLag": 1.5 })", Far);
  // Both offsets are the same, so Offset().x shows the lag alone: 1.5 m, the limit, while he runs,
  // and about nothing once he aims.
  CameraComposition steady{{0, 2, -4}, {}, {0, 2, -4}, {}};
  Follower->SetCameraComposition(steady, true);
  Player->WalkToWithCombat(At<WayPoint>("/Far"));
  RunFor(3);
  EXPECT_NEAR(Offset().x, -1.5f, 0.01f);
  He->Input->SetLookOut(true);
  RunFor(2);
  EXPECT_NEAR(Offset().x, 0, 0.02f);
}

TEST_F(HisCamera, KeepsHimInThePictureWithoutAJerkThroughASharpTurn) {
  Enter("", Far);
  Player->RunTo(At<WayPoint>("/Far"));
  for (int frame = 0; frame < 300; ++frame) {
    // The view swings by a quarter turn in mid-run, when the eye also has to keep up with him.
    if (frame == 90) Follower->SetCameraComposition(Behind(90), false);
    Pose before = Eye->Self()->World();
    Frame::Run();
    ASSERT_NEAR(Eye->WorldToScreen(He->Body->Head->Position()).x, 270, 240) << frame;
    ASSERT_LT(Distance(before.Position, Eye->Self()->Position()), 0.25f) << frame;
    ASSERT_LT(Angle(before.Rotation, Eye->Self()->Rotation()), 3) << frame;
  }
}

TEST_F(HisCamera, GoesRoundHimToLookTheOtherWay) {
  Enter("");
  Follower->SetCameraComposition(Behind(0), true);
  // The two seats lie about 4 m on either side of him, so a straight way between them would pass
  // close over him.
  Follower->SetCameraComposition(Behind(175), false);
  for (int frame = 0; frame < 300; ++frame) {
    Frame::Run();
    ASSERT_GT(Distance(Eye->Self()->Position(), He->Body->Head->Position()), 2.5f) << frame;
  }
  EXPECT_LT(Eye->Self()->Forward().z, -0.9f);
}

TEST_F(HisCamera, StaysOnHisSideOfAWallAndHardlyMindsAPole) {
  // The wall reaches from z -8 to -2, so the wanted seat at z -4 lies inside it from x 13 to 19,
  // while the pole is only 0.2 m thick. Doubled braces come out of format as single ones.
  Enter(
      "",
      format(
          R"({}, {{ "name": "Pole", "at": [5, 2, -1.5], "components": [ {{ "type": "BoxCollider", "Size": [0.2, 4, 0.2] }} ] }},
    {{ "name": "Wall", "at": [16, 2, -5], "components": [ {{ "type": "BoxCollider", "Size": [6, 6, 6] }} ] }})",
          Far));
  Player->RunTo(At<WayPoint>("/Far"));
  while (Player->Self()->Position().x < 24.9f) {
    Vec3 before = Eye->Self()->Position();
    Frame::Run();
    ASSERT_FALSE(Physics::CheckSphere(Eye->Self()->Position(), 0.1f, Layers::Mask({"Default"}))) << before.x;
    ASSERT_LT(Distance(before, Eye->Self()->Position()), 0.4f) << before.x;
  }
  RunFor(2);
  EXPECT_NEAR(Eye->Self()->Position().z, -4, 0.05f);
}

TEST_F(HisCamera, NeitherJumpsNorSeesABareWallAsHeRunsPastACorner) {
  // With Behind(45) the seat is 2.5 m back at z -3.2 and 2.3 m up, which falls inside the
  // container: it reaches from z -3.8 to -1.4 and is 2.6 m high.
  Enter(
      "",
      format(
          R"({}, {{ "name": "Container", "at": [15, 1.3, -2.6], "components": [ {{ "type": "BoxCollider", "Size": [6, 2.6, 2.4] }} ] }})",
          Far));
  Follower->SetCameraComposition(Behind(45), true);
  RunFor(0.1f);
  Player->RunTo(At<WayPoint>("/Far"));
  while (Player->Self()->Position().x < 18) {
    const Object& eye = *Eye->Self();
    const Vec3 before = eye.Position();
    Frame::Run();
    ASSERT_LT(Distance(before, eye.Position()), 0.4f) << before.x;
    // Nothing may fill the view within a metre ahead, even where the eye itself is outside the
    // box.
    ASSERT_FALSE(Physics::Raycast(eye.Position(), eye.Forward(), 1, Layers::Mask({"Default"}))) << eye.Position().x;
  }
}

TEST_F(HisCamera, LooksOverHisHelmetWithAWallAtHisBackUnlessARoofIsInTheWay) {
  for (const float roof : {9.f, 2.2f}) {
    // The wall's face is at z -1.4, too near for a seat 4 m back, so the eye has to go up; the
    // roof at 2.2 m prevents that, the one at 9 m does not.
    Enter(
        "",
        format(
            R"({{ "name": "Wall", "at": [0, 2, -4.4], "components": [ {{ "type": "BoxCollider", "Size": [6, 9, 6] }} ] }},
      {{ "name": "Roof", "at": [0, {}, 0], "components": [ {{ "type": "BoxCollider", "Size": [9, 0.2, 9] }} ] }})",
            roof));
    RunFor(2);
    EXPECT_LT(Distance(Eye->Self()->Position(), He->Body->Head->Position()), 1.4f);
    // Both sides must agree: his head is in the lowest fifth of the 960 pixels, below 192, exactly
    // when the roof is high.
    EXPECT_EQ(Eye->WorldToScreen(He->Body->Head->Position()).y<960 * 0.2f, roof> 3);
    EXPECT_FALSE(Physics::CheckSphere(Eye->Self()->Position(), 0.1f, Layers::Mask({"Default"})));
  }
}

TEST_F(HisCamera, KeepsHisHeadInThePictureWithAWallAtHisBackWhereThatIsAsked) {
  // The two rounds are alike but for the Head setting; when it is not asked for, his head drops
  // below the lower edge, y 0.
  for (const bool asked : {false, true}) {
    Enter(format(R"("FollowCamera:GuardedCamera": {{ "Head": "{}" }})", asked ? "../*head" : ""),
          R"({ "name": "Wall", "at": [0, 2, -5], "components": [ { "type": "BoxCollider", "Size": [6, 9, 6] } ] })");
    TakeCover(ShelterType::Sit, DirectionType::Right);
    Follower->SetCameraComposition(Behind(0), true);
    RunFor(2);
    EXPECT_EQ(Eye->WorldToScreen(He->Body->Head->Position()).y > 0, asked);
  }
}

TEST_F(HisCamera, GlidesDownUnderABeamWhileItLooksOverHisHelmet) {
  // The wall runs along his whole way and keeps the eye over his helmet, above the beam's
  // underside at 2.1 m, so it must sink in time and smoothly.
  Enter(
      "",
      format(
          R"({}, {{ "name": "Wall", "at": [12, 2, -4.4], "components": [ {{ "type": "BoxCollider", "Size": [60, 9, 6] }} ] }},
    {{ "name": "Beam", "at": [9, 2.2, 0], "components": [ {{ "type": "BoxCollider", "Size": [0.3, 0.2, 9] }} ] }})",
          Far));
  Player->RunTo(At<WayPoint>("/Far"));
  RunFor(1);
  EXPECT_GT(Eye->Self()->Position().y, 2.1f);
  while (Player->Self()->Position().x < 20) {
    const Vec3 before = Eye->Self()->Position();
    Frame::Run();
    ASSERT_LT(Distance(before, Eye->Self()->Position()), 0.1f) << before.x;
    ASSERT_FALSE(Physics::CheckSphere(Eye->Self()->Position(), 0.1f, Layers::Mask({"Default"}))) << before.x;
  }
}

TEST_F(HisCamera, TakesTheViewOfATurnedTriggerThatHeRunsThrough) {
  Enter("",
        format(R"({}, {{ "name": "Gate", "at": [6, 1, 0], "turn": [0, 90, 0], "layer": "IgnoreRaycast", "components": [
      {{ "type": "BoxCollider", "Trigger": true }}, {{ "type": "TriggerEvent", "TargetTag": "Player" }},
      {{ "type": "CameraOffsetTrigger", "OffsetContainer": "." }},
      {{ "type": "CameraOffsetContainer", "DefaultOffset": "Seat", "ShootOffset": "Aim" }} ],
    "objects": [ {{ "name": "Seat", "at": [0, 3, -5] }}, {{ "name": "Aim" }} ] }})",
               Far));
  Player->RunTo(At<WayPoint>("/Far"));
  RunFor(9);
  // The gate's quarter turn takes Seat from (0, 3, -5) to (-5, 3, 0).
  EXPECT_LT(Distance(Offset(), {-5, 3, 0}), 0.01f);
  EXPECT_GT(Eye->Self()->Forward().x, 0.999f);
}

TEST_F(HisCamera, ShakesWithHisShotsAndWithHisStepsOutsideScenes) {
  Enter("", Far);
  At<PlayerCamera_WeaponShaker>("/Cameras/WeaponShaker")->ShotEvent.Add(nullptr, [&](float power) {
    Heard.push_back(format("{}", power));
  });
  Hear(At<PlayerCamera_StepShaker>("/Cameras/StepShaker")->StepEvent, "step");
  InSlot(0)->RecoilPower = 3;
  Fire(true);
  Wait([&] { return !Heard.empty(); });
  EXPECT_NE(ImpulseSource::Shake(Eye->Self()->Position()), Vec3::Zero);
  // He stops as soon as the first shot is noted, since a second would add another line to Heard.
  Fire(false);
  Player->RunTo(At<WayPoint>("/Far"));
  Wait([&] { return Heard.size() == 2; });
  He->EnterCutscene();
  // Steps in these two seconds must leave no further line.
  RunFor(2);
  EXPECT_EQ(Heard, (Lines{"3", "step"}));
}

TEST_F(HisCamera, DrawsBackFromHisDeathInAGreySlowWorldUntilHeGetsUp) {
  Enter(R"(":PlayerDeathCameraController": { "_distance": 2.5 })");
  const Pose alive = Eye->Self()->World();
  Health->Kill();
  Frame::Run();
  // The death view starts from the living one, so the first frame hardly turns.
  EXPECT_LT(Angle(alive.Rotation, Eye->Self()->Rotation()), 1);
  Frame::Run(40);
  EXPECT_TRUE(GrayscaleFeature::IsEnabled);
  EXPECT_FLOAT_EQ(GameTime::Scale(), 0.25f);
  RunFor(3);
  // This is 2.5 m straight back along the view he had when alive, the distance set above.
  EXPECT_LT(Distance(Eye->Self()->Position(), alive.Point({0, 0, -2.5f})), 0.01f);
  EXPECT_FLOAT_EQ(Eye->Fov, 50);
  EXPECT_LT(Angle(Eye->Self()->Forward(), He->Body->Head->Position() - Eye->Self()->Position()), 2);
  Player->GoToWork();
  RunFor(0.3f);
  EXPECT_FALSE(GrayscaleFeature::IsEnabled);
  EXPECT_LT(Distance(Eye->Self()->Position(), alive.Position), 0.01f);

  // The grey look is a static flag and does not vanish with a scene, so entering anew after a
  // death has to switch it off.
  Health->Kill();
  Enter();  // another try
  EXPECT_FALSE(GrayscaleFeature::IsEnabled);
}

TEST_F(HisCamera, TheFreeRigStandsAtTheMarksOfHisCoverAndTurnsWithinItsLimits) {
  Enter("", R"({ "name": "Rig", "components": [
      { "type": "AimSolver", "Aimed": "Body/Pivot", "Bones": [ { "Bone": "Body/Pivot", "Weight": 1 } ] },
      { "type": "PlayerFreeCamera", "Player": "/Player", "BodyPivot": "Body", "BodyPivotTarget": "/Player", "AimPivot": "Body/Pivot",
        "SitAimL": "*Out", "SitHideL": "*Hidden", "StayAimR": "*Open", "StayHideR": "*Open", "StayThrowR": "*Open", "CombatPoint": "Fight",
        "FollowPoint": "Follow", "FollowPointTarget": "*Behind", "CameraTarget": "Seat", "AutoAimSolver": ".", "AimMode": "User" } ],
    "objects": [ { "name": "Fight" }, { "name": "Follow" }, { "name": "Seat", "components": [ { "type": "TransformFollowSwitcher" } ] },
      { "name": "Body", "objects": [ { "name": "Behind", "at": [0, 2, -5] }, { "name": "Pivot", "objects": [
        { "name": "Out", "at": [-1, 2, -2] }, { "name": "Hidden", "at": [0, 1, -3] }, { "name": "Open" } ] } ] } ] },
    { "name": "Far", "at": [-20, 0, 20], "components": [ { "type": "WayPoint" } ] })");
  PlayerFreeCamera& rig = *At<PlayerFreeCamera>("/Rig");
  Object& seat = *Scenes::FindObject("/Seat");
  // Sitting and facing left takes SitHideL, which is Hidden; leaning out changes to SitAimL, which
  // is Out.
  TakeCover(ShelterType::Sit, DirectionType::Left);
  EXPECT_LT(Distance(seat.Position(), {0, 1, -3}), 0.1f);
  He->Input->SetLookOut(true);
  RunFor(2);
  EXPECT_LT(Distance(seat.Position(), {-1, 2, -2}), 0.1f);
  rig.MoveInput({540, 60});
  EXPECT_LT(Angle(rig.AimPivot->Rotation(), Quat::Euler(-10, 60, 0)), 0.2f);

  rig.SetAimMode(PlayerFreeCamera::AimModes::Auto);
  // From the origin, Far at (-20, 0, 20) lies at a yaw of -45 degrees.
  rig.AutoAimStart(Scenes::FindObject("/Far"));
  RunFor(2.2f);
  EXPECT_LT(Angle(seat.Rotation(), Quat::Euler(0, -45, 0)), 1);
  Player->RunTo(At<WayPoint>("/Far"));
  RunFor(3);
  // On the run the seat hangs on Behind, with 1.2 m allowed for its lag.
  EXPECT_LT(Distance(seat.Position(), Player->Self()->Position() + Vec3{0, 2, -5}), 1.2f);
}

}  // namespace
