/*
 * Has the player hit by a foe he sees, then by the same foe from far to his left, and checks that
 * the warning shows just for the second, points left and goes out again.
 */
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, HeSeesFromWhereHeIsHitOutsideThePicture) {
  Open();
  Put(Foe, "N1");
  Put(Me, "S1");
  RunFor(1);
  Health->DamageInShelter = true;
  auto shoot = [&] {
    DamageData shot = Blow(1, DamageTypes::RifleLight);
    shot.Point = Me->AimPosition();
    shot.Direction = (shot.Point - Foe->AimPosition()).Normalized();
    Health->OnDamage(shot);
    RunFor(0.1f);
  };
  shoot();
  EXPECT_FALSE(In("*Flanked/From")->Active()) << "he sees him";
  Foe->Controlled->Self()->SetPosition({-20, 0, -8});
  shoot();
  EXPECT_TRUE(In("*Flanked/From")->Active());
  // An up axis with x near -1 lies almost flat to the left, towards the shot's origin.
  EXPECT_LT(In("*Flanked/From")->Up().x, -0.9f);
  RunFor(3);
  EXPECT_FALSE(In("*Flanked/From")->Active());
}
