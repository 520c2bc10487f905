/*
 * Tests the rocket, the launcher that fires it and the stop where a player borrows that launcher.
 * Rocket flies bare projectiles and notes where they explode. Launcher drives the weapon by hand:
 * a tap starts the shot, and the rocket leaves a moment after the release. LauncherStop plays the
 * whole course on the player's scene, from taking the tube through aiming and reloading to getting
 * his own weapon back.
 */
#include "engine/physics/Physics.h"
#include "engine/ui/Image.h"
#include "player/hud/LauncherCrosshairView.h"
#include "tests/player/Hud.h"
#include "weapons/base/WeaponPickupPoint.h"
#include "weapons/launchers/ExplodingCollisionRocket.h"
#include "weapons/launchers/Weapon_RPG.h"

namespace {

using States = Weapon_RPG::States;

// Blasts outlives the rockets, which destroy themselves, so a test can still ask where and how
// often they exploded. Make gives a Ref, which turns false once its rocket is gone.
struct Rocket : testing::Test {
  // At the origin, flying along z.
  Ref<ExplodingCollisionRocket> Make() {
    auto* rocket = Object::Create("Rocket")->Add<ExplodingCollisionRocket>();
    rocket->ExplosionEvent.Add(nullptr, [this, rocket] { Blasts.push_back(rocket->Self()->Position()); });
    return rocket;
  }
  std::vector<Vec3> Blasts;
};

TEST_F(Rocket, ExplodesOnceWhereItFirstTouchesSomethingSolid) {
  struct Case {
    float Radius, Aside, Life, Ends;
  };
  // The dummy's edge is 0.6 - 0.5 = 0.1 m from the path: a cast of 0.125 m catches it, a bare ray
  // passes and the rocket flies for its whole 4 s at about 20 m a second. In the last case it
  // needs 0.485 s to the face at 9.7, so the hit has to come before the end of its life at 0.49 s.
  for (const Case& each : {Case{0.125f, 0.6f, 4, 9.7f}, {0, 0.6f, 4, 80.2f}, {0, 0, 0.49f, 9.7f}}) {
    // A trigger and a box on the IgnoreRaycast layer stand in the way, and neither may set the
    // rocket off.
    Scenes::Open(R"({ "objects": [ { "at": [0, 0, 3], "components": [ { "type": "BoxCollider", "Trigger": true } ] },
                                   { "at": [0, 0, 5], "layer": "IgnoreRaycast", "components": [ { "type": "BoxCollider" } ] } ] })");
    Dummy *struck = PlaceDummy("Struck", {each.Aside, 0, 10.2f}), *far = PlaceDummy("Far", {6, 0, 8});
    Ref<ExplodingCollisionRocket> rocket = Make();
    rocket->CastRadius = each.Radius;
    rocket->DestroyAfterSeconds = each.Life;
    rocket->ExplosionRaycasting = false;
    rocket->SetSourceTag("Player");
    Blasts.clear();
    RunFor(5);
    ASSERT_EQ(Blasts.size(), 1u);
    EXPECT_NEAR(Blasts[0].z, each.Ends, each.Ends > 10 ? 0.25f : 0.01f);
    EXPECT_FALSE(rocket);
    // A rocket that ends far behind the dummy does it no harm. The other dummy, 6 m to the side,
    // is out of the blast's reach in all cases.
    EXPECT_EQ(struck->Total(), each.Ends > 10 ? 0 : 200);
    EXPECT_EQ(far->Total(), 0);
    for (const DamageData& hit : struck->Hits) EXPECT_TRUE(hit.SourceTag == "Player" && !hit.ByGrenade);
  }
}

TEST_F(Rocket, FollowsItsPointOnATargetAndFliesOnWhenThatIsGone) {
  for (bool vanishes : {false, true}) {
    Scenes::Open(R"({ "objects": [] })");
    Dummy* target = PlaceDummy("Target", {0, 0, 20});
    RayHit hit;
    // The rocket holds on to this point relative to the target, (0, 0.4, -0.5), so after the move
    // it must arrive at (6, 0.4, 19.5).
    hit.Point = {0, 0.4f, 19.5f};
    Make()->SetTarget(target->Self(), hit);
    RunFor(0.3f);
    target->Self()->SetPosition({6, 0, 20});
    RunFor(0.1f);
    // The rocket has turned towards the new place for 0.1 s by now. It keeps that heading when the
    // target is gone and ends far beyond x = 6.
    if (vanishes) Object::Destroy(target->Self());
    RunFor(5);
    if (vanishes) EXPECT_GT(Blasts.back().x, 25);
    else EXPECT_LT(Distance(Blasts.back(), {6, 0.4f, 19.5f}), 0.15f);
  }
}

struct Launcher : testing::Test {
  void SetUp() override {
    Scenes::Open(
        R"({ "objects": [ { "template": "weapons/mule", "set": { ":Weapon_RPG": { "BlockDistance": 3 } } } ] })");
    Tube = Scenes::FindFirst<Weapon_RPG>();
    Tube->FiringEvent.Add(nullptr, [this] { ++Ends; });
  }
  static std::vector<ExplodingCollisionRocket*> Flying() { return Scenes::FindAll<ExplodingCollisionRocket>(); }
  void Tap(bool canceled = false) {
    Tube->ActionStart();
    Tube->ActionEnd(canceled);
  }
  Weapon_RPG* Tube = nullptr;
  int Ends = 0;
};

TEST_F(Launcher, FiresOnlyWithARocketAFreeWayAndAFingerThatMeansIt) {
  Object* wall = PlaceDummy("Wall", {})->Self();
  struct Case {
    float Wall;
    int Rockets;
    bool Canceled, Fires;
  };
  // The case that fires comes last, because Flying counts what is in the scene and a rocket from
  // an earlier case could still be there.
  for (const Case& each : {Case{2, 1, false, false}, {4, 1, true, false}, {4, 0, false, false}, {4, 1, false, true}}) {
    // Half the dummy's depth is added so that its near face stands at the given distance, to
    // compare with BlockDistance.
    wall->SetPosition(Tube->ShootPoint()->ToWorld({0, 0, each.Wall + 0.5f}));
    Tube->SetBullets(each.Rockets);
    Ends = 0;
    Tap(each.Canceled);
    EXPECT_EQ(Tube->LookOutControlState(), each.Fires);
    RunFor(0.16f);
    EXPECT_EQ(Flying().size(), each.Fires);
    RunFor(0.5f);
    // FiringEvent comes once for a tap, whether a rocket left or not, so whoever waits for it is
    // not left hanging.
    EXPECT_EQ(Ends, 1);
    EXPECT_FALSE(Tube->IsActionRunning() || Tube->LookOutControl());
  }
  // The rocket in the tube disappears with the shot and is shown again by FillAmmo.
  EXPECT_FALSE(Tube->GrenadeView->Active());
  EXPECT_EQ(Tube->FillAmmo(0), 1);
  EXPECT_TRUE(Tube->GrenadeView->Active());
}

TEST_F(Launcher, SendsItsRocketWhereItWasAimedLastWhateverComesAfterTheRelease) {
  const Vec3 way = Quat::Euler(0, 60, 0).Forward();
  Tube->SetAimTarget(Tube->ShootPoint()->Position() + way * 30);
  Tap();
  // The first rocket hasn't left the tube yet. Neither a new aim nor a canceled pull may change
  // where it goes or add another.
  Tube->SetAimTarget({-30, 0, 0});
  Tap(true);
  RunFor(0.2f);
  ASSERT_EQ(Flying().size(), 1u);
  EXPECT_LT(Distance(Flying()[0]->Self()->Forward(), way), 0.01f);
}

TEST_F(Launcher, PutAwayOrSwitchedOffInTheMiddleOfAShotComesToRest) {
  Tap();
  Tube->Self()->SetActive(false);
  Tube->Self()->SetActive(true);
  EXPECT_EQ(Tube->GetState(), States::Idle);
  // The weapon is put away and pulled again from within its own shot. What is left of the old shot
  // must not overwrite the new Preparing, and over both taps FiringEvent has come only once.
  Tube->ShootEvent.Add(nullptr, [this] {
    Tube->UnGrip();
    Tube->ActionStart();
  });
  Tap();
  RunFor(1);
  EXPECT_EQ(std::pair(Ends, Tube->GetState()), std::pair(1, States::Preparing));
}

// The real stop's crate and cover, and two places to go to.
struct LauncherStop : Hud {
  // Starts the scene anew with the given JSON set on the pickup point. Slot 3 is in his hands
  // before he goes there, and so is the one he must have again afterwards.
  void Arrive(const std::string& point = "{}") {
    Start(R"(, { "name": "Stop", "template": "stop/launcher", "at": [5, 0, 0], "set": {
                  ":WeaponPickupPoint": )" +
          point + R"(, ":Module": { "CompletedEvent": [] } } })");
    Tube = Scenes::FindFirst<Weapon_RPG>();
    Scenes::FindFirst<WeaponPickupPoint>()->WeaponTakenEvent.Add(nullptr, [this] { ++Taken; });
    Take(3);
    He->GoTeleport(At("/Stop/Cover")->Get<WayPoint>());
  }
  Weapon_RPG* Tube = nullptr;
  int Taken = 0;
};

TEST_F(LauncherStop, HasHimFireRocketsByItsOwnSightAndNothingElse) {
  Arrive();
  RunFor(1.5f);
  EXPECT_EQ(Held().Weapon.Get(), Tube);
  EXPECT_EQ(Taken, 1);
  // While he holds the borrowed tube, he can't change to a slot of his own.
  EXPECT_FALSE(Equip->SelectWeapon(0));
  const auto* sight = dynamic_cast<LauncherCrosshairView*>(Controls->CurrentCrosshair.Get());
  ASSERT_TRUE(sight);
  auto shown = [sight] { return std::pair(sight->ReadyView->Self()->Active(), sight->BlockedView->Self()->Active()); };
  Dummy* enemy = Enemy({5.5f, 1.5f, 12});
  int reloads = 0;
  // The flag is true when an action begins, so adding it counts beginnings and not ends.
  He->CombatController->ActionChangedEvent.Add(nullptr, [&](bool busy) { reloads += busy; });
  for (int shot = 1; shot <= 2; ++shot) {
    Press(Thumb);
    RunFor(1.2f);
    EXPECT_EQ(shown(), std::pair(true, false));
    Object* wall = PlaceDummy("Wall", Tube->ShootPoint()->ToWorld({0, 0, 2.5f}))->Self();
    Frame::Run();
    EXPECT_EQ(shown(), std::pair(false, true));
    // Destroyed at once rather than at the end of the frame, so that the way is free well before
    // he lets go.
    Object::DestroyNow(wall);
    RunFor(0.5f);
    Release();
    // Long enough for the flight and the reload, which the next round needs.
    RunFor(3.5f);
    EXPECT_EQ(shown(), std::pair(false, false));
    EXPECT_EQ(enemy->Total(), 1500.f * float(shot));
    EXPECT_EQ(reloads, shot);
  }
}

TEST_F(LauncherStop, AReloadCutShortLeavesTheTubeEmpty) {
  Arrive();
  RunFor(1.5f);
  HumanoidWeaponsController& weapons = *He->WeaponController;
  // Cut short early, halfway and late, the reload must not leave a rocket showing. He begins
  // another by himself each time, and the last one is allowed to finish.
  for (float into : {0.1f, 0.9f, 1.5f}) {
    Tube->SetBullets(0);
    Wait([&] { return weapons.IsReloading(); });
    RunFor(into);
    weapons.CancelReload();
    EXPECT_FALSE(Tube->GrenadeView->Active()) << into;
    RunFor(0.6f);
  }
  Wait([&] { return Tube->Bullets() == 1; });
  EXPECT_TRUE(Tube->GrenadeView->Active());
}

TEST_F(LauncherStop, GivesHisOwnWeaponBackWheneverHeLeaves) {
  // He leaves before, during and after the change of weapons. Whichever moment it is, the tube
  // goes back to its rack and the limits on changing weapons are lifted.
  for (float stay : {0.f, 0.3f, 0.7f, 2.f}) {
    Arrive();
    RunFor(stay);
    He->GoTeleport(At("/Cover")->Get<WayPoint>());
    RunFor(2);
    EXPECT_EQ(Equip->SelectedSlot(), 3) << stay;
    EXPECT_TRUE(Equip->CanSwapWeapon && Equip->BlockSwitchInMotion);
    EXPECT_TRUE(Tube->Self()->IsBelow(At("/Stop/Rack")));
  }
}

TEST_F(LauncherStop, ServesOnlyWhomItIsForAndMayEndWithTheFirstShot) {
  // A point that is switched off or meant for another recipient leaves him with his own weapon.
  for (const char* closed : {R"({ "Enabled": false })", R"({ "RecipientID": "Bot" })"}) {
    Arrive(closed);
    RunFor(1.5f);
    EXPECT_EQ(Equip->SelectedSlot(), 3);
  }
  // With DropAfterShoot he gives the tube back after one rocket and doesn't reload it first.
  Arrive(R"({ "DropAfterShoot": true })");
  RunFor(1.5f);
  Press(Thumb);
  RunFor(1.2f);
  Release();
  RunFor(1.5f);
  EXPECT_EQ(std::pair(Equip->SelectedSlot(), Tube->Bullets()), std::pair(3, 0));
}

TEST_F(LauncherStop, PutsNoWeaponIntoADeadMansHands) {
  Arrive();
  RunFor(1.5f);
  // He dies with the tube in his hands. Taking it away must not end in handing him his own weapon.
  Health->Kill();
  RunFor(2);
  EXPECT_FALSE(Held().Exists());
}

}  // namespace
