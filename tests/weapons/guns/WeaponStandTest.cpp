/*
 * Checks how guns on stands aim, swing their tower and recoil. SetTarget takes a point, holds
 * pitch and yaw within the limits and turns WeaponPivot; a rotary stand also moves its tower one
 * step nearer with each call. The recoil pushes the gun off its resting place after a shot and
 * brings it back. Negative pitch looks up.
 */
#include "weapons/guns/WeaponStand.h"

#include <gtest/gtest.h>

#include "tests/World.h"
#include "weapons/guns/Weapon_Rifle.h"

namespace {

TEST(WeaponStand, TurnsWithinItsLimits) {
  Scenes::Open(R"({ "objects": [ { "name": "Stand", "turn": [0, 90, 0],
    "components": [ { "type": "WeaponStand", "TargetWeapon": "Gun", "WeaponPivot": "Gun", "AngleLimit": [10, 30] } ],
    "objects": [ { "name": "Gun", "template": "weapons/rifle" } ] } ] })");
  auto* stand = Scenes::FindFirst<WeaponStand>();
  EXPECT_TRUE(stand->TargetWeapon->WeaponOnStand);
  auto turned = [&](float pitch, float yaw, Quat to) {
    stand->SetTarget(Quat::Euler(pitch, yaw, 0).Forward());
    return Angle(stand->WeaponPivot->Rotation(), to) < 0.1f;
  };
  // The stand faces yaw 90, so 70 is 20 degrees off and passes. Yaw 10 would be 80 off and stops
  // at 90 - 30 = 60, with pitch -40 held at -10.
  EXPECT_TRUE(turned(-5, 70, Quat::Euler(-5, 70, 0)));
  EXPECT_TRUE(turned(-40, 10, Quat::Euler(-10, 60, 0)));
  // UpLimit keeps the gun from rising above level: pitch -5 becomes 0, and yaw 170 stops at 90 +
  // 30.
  stand->UpLimit = true;
  EXPECT_TRUE(turned(-5, 170, Quat::Euler(0, 120, 0)));
  stand->UpLimit = false;
  // 355 has to be read as -5 before it is clamped, or it would end at the limit of 10.
  stand->SetAngle(355, 50);
  EXPECT_LT(Angle(stand->WeaponPivot->LocalRotation(), Quat::Euler(-5, 30, 0)), 0.1f);
}

TEST(WeaponRotaryStand, SwingsItsTowerAfterTheGunAndComesToRest) {
  Scenes::Open(R"({ "objects": [ { "name": "Stand",
    "components": [ { "type": "WeaponRotaryStand", "TargetWeapon": "Tower/Gun", "WeaponPivot": "Tower/Gun", "TowerPivot": "Tower",
                      "AngleLimit": [10, 5] } ],
    "objects": [ { "name": "Tower", "objects": [ { "name": "Gun", "template": "weapons/rifle" } ] } ] } ] })");
  auto* stand = Scenes::FindFirst<WeaponRotaryStand>();
  EXPECT_TRUE(stand->TargetWeapon->WeaponOnStand);
  const Vec3 target{-10, 10, 0};
  Frame::Run();
  stand->SetTarget(target);
  // One call covers 2 * GameStep of the 90 degrees to go. The gun has the target's yaw at once,
  // its climb of 45 degrees cut to 10.
  EXPECT_NEAR(WeaponStand::FixAngle(stand->TowerPivot->Angles().y), -90 * 2 * Clock::GameStep(), 0.01f);
  EXPECT_LT(Angle(stand->WeaponPivot->Rotation(), Quat::Euler(-10, -90, 0)), 0.1f);
  for (int i = 0; i < 300; ++i) stand->SetTarget(target);
  for (int i = 0; i < 2; ++i) {
    stand->SetTarget(target);
    EXPECT_NEAR(stand->TowerPivot->Angles().y, 270, 0.1f);
  }
}

TEST(WeaponStandRecoil, KicksWithEveryShotFromItsRest) {
  Scenes::Open(R"({ "objects": [ { "name": "Stand", "turn": [0, 90, 0],
    "components": [ { "type": "WeaponStand", "TargetWeapon": "Gun", "WeaponPivot": "Gun" },
                    { "type": "WeaponStandRecoil", "MovingPart": "Gun", "WorldOffset": false } ],
    "objects": [ { "name": "Gun", "template": "weapons/rifle", "at": [0, 1, 0] } ] } ] })");
  auto* gun = Scenes::FindFirst<Weapon_Rifle>();
  auto after = [gun](float seconds, Vec3 place) {
    RunFor(seconds);
    return Distance(gun->Self()->LocalPosition(), place);
  };
  Frame::Run();
  gun->CallOneShoot();
  EXPECT_LT(after(0.24f, {0, 1, -0.5f}), 0.06f);
  gun->CallOneShoot();
  // The second kick starts from rest, not from the -0.5 that the first had reached.
  EXPECT_LT(after(0.1f, {0, 1, -0.24f}), 0.06f);
  EXPECT_LT(after(0.48f, {0, 1, -0.55f}), 0.12f) << "on its way back";
  EXPECT_EQ(after(0.2f, {0, 1, 0}), 0);
  // The same kick is now turned by the stand's 90 degrees, so it shows along -x of the local
  // position.
  Scenes::FindFirst<WeaponStandRecoil>()->WorldOffset = true;
  gun->CallOneShoot();
  EXPECT_LT(after(0.24f, {-0.5f, 1, 0}), 0.06f);
}

}  // namespace
