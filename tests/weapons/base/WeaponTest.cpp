/*
 * Tests the weapon base class through a small subclass that writes down each hook as it is called.
 * One test reads that record for the order of calls, one compares shot directions for different
 * aims, and one draws many random values to check their distribution.
 */
#include "weapons/base/Weapon.h"

#include <gtest/gtest.h>

#include "tests/World.h"

namespace {

class Pistol : public Weapon {
 public:
  std::string Told;
  static void Describe(Type<Pistol>& type) { type.Base<Weapon>(); }

 protected:
  // The plus sign records whether the action counted as active at the moment of the call.
  void Tell(const char* what) { Told += std::string(what) + (ActionActive() ? "+ " : " "); }
  void OnActionStart() override { Tell("start"); }
  void OnActionPress() override { Tell("press"); }
  void OnActionEnd(bool canceled) override { Tell(canceled ? "cancel" : "end"); }
  void OnGrip() override { Tell("grip"); }
  void OnUnGrip() override { Tell("ungrip"); }
};

Pistol* Make() {
  Types::Add<Pistol>();
  // The two turns cancel out: the pistol itself looks along x and its muzzle along z, so a test
  // can tell which of them gave the direction.
  Scenes::Open(R"({ "objects": [ { "name": "Pistol", "turn": [0, 90, 0], "components": [ { "type": "Pistol" } ],
    "objects": [ { "name": "Muzzle", "turn": [0, -90, 0] } ] } ] })");
  return Scenes::FindFirst<Pistol>();
}

TEST(Weapon, TellsItsKindWhatTheTriggerDoes) {
  Pistol* pistol = Make();
  pistol->GripEvent.Add(pistol, [&] { pistol->Told += "gripped "; });
  pistol->Grip();
  pistol->ActionStart();
  pistol->ActionPress();
  pistol->ActionEnd(true);
  EXPECT_FALSE(pistol->ActionActive());
  // The hook comes before the event on a grip. The action is already active in the start hook and
  // still active in the end hook, and ends only after it.
  EXPECT_EQ(pistol->Told, "grip gripped start+ press+ cancel+ ");
}

TEST(Weapon, ShootsAtTheAimWhereTheBarrelAllows) {
  Pistol* pistol = Make();
  Object* muzzle = pistol->Self()->Child(0);  // looks along z
  auto towards = [](float degrees) { return Quat::Euler(0, degrees, 0).Forward(); };
  pistol->SetAimTarget(towards(15) * 10);
  EXPECT_LT(Distance(pistol->GetShotDirection(nullptr), {1, 0, 0}), 1e-5f);
  struct Case {
    Vec3 Aim;
    bool Limit;
    float Degrees;
  };
  // The limit lies between 15 and 25 degrees: beyond it the shot follows the barrel, unless the
  // limit is off. An aim on the muzzle, or almost on it, has no usable direction and also falls
  // back to the barrel.
  for (const Case& each : {Case{towards(15) * 10, true, 15},
                           {towards(25) * 10, true, 0},
                           {towards(25) * 10, false, 25},
                           {muzzle->Position(), true, 0},
                           {{1e-7f, 0, 0}, true, 0}}) {
    pistol->SetAimTarget(each.Aim);
    pistol->UseMuzzleAimAngleLimit = each.Limit;
    EXPECT_LT(Distance(pistol->GetShotDirection(muzzle), towards(each.Degrees)), 1e-4f) << each.Aim.x;
  }
  pistol->SetAimTarget(towards(15));
  pistol->ClearAimTarget();
  EXPECT_LT(Distance(pistol->GetShotDirection(muzzle), {0, 0, 1}), 1e-5f);
}

TEST(Weapon, StraysLikeABellCurve) {
  EXPECT_FLOAT_EQ(Make()->GetSpreadRadius(10), 0.00165f);
  double sum = 0, squares = 0;
  int beyondOne = 0;
  constexpr int Count = 20000;
  for (int i = 0; i < Count; ++i) {
    float value = Weapon::RandomGaussian();
    ASSERT_TRUE(std::isfinite(value));
    sum += value;
    squares += value * value;
    beyondOne += std::abs(value) > 1;
  }
  // For a standard normal curve the mean is 0, the mean square 1, and about 31.7 percent lie
  // beyond one deviation. With 20000 draws the mean strays by some 0.007, so 0.03 leaves ample
  // room for chance.
  EXPECT_NEAR(sum / Count, 0, 0.03);
  EXPECT_NEAR(squares / Count, 1, 0.05);
  EXPECT_NEAR(double(beyondOne) / Count, 0.317, 0.02);
}

}  // namespace
