/*
 * Sets one kind of enemy at a time against a dummy player and judges it by the damage, poses and
 * objects that result. A case calls Open first, which gives it He, Post and Player to work with,
 * and then mostly waits for the first shots, so that the man is armed and in position before he is
 * measured or hit. Comes runs the game until a condition holds or the time is up, so expecting it
 * to be false on a negated condition proves that the condition held throughout. Damage to the
 * enemy goes through Hit, and damage he deals is read from Player->Hits.
 */
#include "characters/rig/RagdollController.h"
#include "enemies/health/Helmet.h"
#include "enemies/kit/BlastSign.h"
#include "enemies/kit/BlastWarning.h"
#include "engine/device/Screen.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/Renderer.h"
#include "tests/enemies/Yard.h"
#include "weapons/guns/WeaponStand.h"
#include "weapons/guns/Weapon_Sniper.h"

namespace {

using Kinds = Yard;

TEST_F(Kinds, TheRusherRunsUpFiresBuckshotPastHisFriendAndNeverHides) {
  // The friend is a box 3 wide and 0.2 thick across z = 2, in the line of fire from the post at z
  // = 5. The full damage must arrive in spite of him.
  Open(
      "yard/rusher", R"("": { "at": [0, 0, 5] }, "Bot": { "at": [-3, 0, 6] })",
      R"({ "name": "Friend", "layer": "Actors", "at": [0, 1, 2], "components": [ { "type": "BoxCollider", "Size": [3, 3, 0.2] } ] })");
  ASSERT_TRUE(Fires(8));
  EXPECT_LT(Distance(He->Self()->Position(), Vec3{0, 0, 5}), 0.1f);
  // The damage is added up because buckshot may arrive as several hits; what matters is that the
  // pellets come to 20 together.
  float sum = 0;
  for (const DamageData& hit : Player->Hits) sum += hit.Value;
  EXPECT_NEAR(sum, 20, 0.1f);
  // He has to keep leaning for the whole 8 seconds; one frame without it ends the wait and fails
  // the test.
  EXPECT_FALSE(Comes([&] { return !Leans(); }, 8));
  RunFor(20);
  EXPECT_TRUE(Fires(8)) << "he reloads";
}

TEST_F(Kinds, TheMarksmanFiresSingleShotsThatHitFromAfar) {
  Open("depot/marksman", R"("": { "at": [0, 0, 16] })");
  ASSERT_TRUE(Fires(5));
  // Two more seconds must bring no second hit, which tells a single shot from a burst. The
  // assertion on the count also guards the index below it.
  RunFor(2);
  ASSERT_EQ(Player->Hits.size(), 1);
  EXPECT_NEAR(Player->Hits[0].Value, 26, 3);
  RunFor(40);
  EXPECT_TRUE(Fires(10)) << "he reloads";
}

TEST_F(Kinds, TheGunnerKeepsHisGunFiringAndLeavesItOnItsStandWhenHeDies) {
  Open("yard/gunner", R"("": { "at": [4, 0, 10] })");
  Ref<WeaponStand> stand = Find<WeaponStand>("/A/Cover/Stand");
  ASSERT_TRUE(Fires(4));
  // From x = 4, z = 10 the direction to the origin has an x of -4 / 10.8, about -0.37, so a pivot
  // that is turned on the player lies below -0.3, while one left straight ahead stays near 0.
  EXPECT_LT(stand->WeaponPivot->Forward().x, -0.3f);
  RunFor(60);
  EXPECT_TRUE(Fires(10)) << "a belt does not last that long";
  // 149 points leave the post incomplete and one more completes it, which pins the limit at
  // exactly 150.
  Hit(Shot(149));
  EXPECT_FALSE(Post->IsComplete());
  Hit(Shot(1));
  EXPECT_TRUE(Post->IsComplete());
  EXPECT_FALSE(Fires(6));
  ASSERT_TRUE(stand->TargetWeapon);
  // The gun must still hang on the pivot, neither dropped nor destroyed with its gunner.
  EXPECT_EQ(stand->TargetWeapon->Self()->Parent(), stand->WeaponPivot.Get());
}

TEST_F(Kinds, TheGunnerHoldsHisGunBehindAShieldThatLeavesTheAimPointOpen) {
  Open("yard/gunner", R"("": { "at": [2, 0, 10] })");
  ASSERT_TRUE(Fires(4));
  RunFor(1);
  const Humanoid& he = *Find<Humanoid>("/A/Bot");
  const IWeaponSockets& gun = *he.WeaponController->Context.Sokets;
  EXPECT_LT(Distance(he.Body->LeftItemSocket->Position(), gun.LeftHandPoint()->Position()), 0.06f);
  EXPECT_LT(Distance(he.Body->RightItemSocket->Position(), gun.RightHandPoint()->Position()), 0.06f);
  // True if the first thing on the Actors layer along the ray belongs to him. It is false both
  // when something else there is struck first and when nothing is struck at all; other layers do
  // not count.
  auto reaches = [&](Vec3 from, Vec3 point) {
    RayHit hit;
    return Physics::Raycast(from, point - from, hit, 30, Layers::Mask({"Actors"})) && hit.Self()->IsBelow(he.Self());
  };
  // The ray at his hips starts straight in front and must be stopped, while the aim point below
  // has to be open from a low, a level and a high position alike.
  EXPECT_FALSE(reaches({0, 1.2f, 1}, he.Body->Hips->Position()));
  for (float height : {-2.f, 1.2f, 4.f})  // as if he stood on a tower, or in a pit
    EXPECT_TRUE(reaches({0.4f, height, 1}, he.SelfAttackTarget->AimTransform()->Position())) << height;
}

TEST_F(Kinds, ABlastIsAnnouncedForLongAndKillingHimMeanwhilePreventsIt) {
  for (const char* kind : {"harbour/grenadier", "harbour/rocketeer"}) {
    SCOPED_TRACE(kind);
    Open(kind, R"(":EnemyPost": { "Cover": "Low" })");
    Ref<BlastWarning> warning = Find<BlastWarning>("/A/Bot/Overhead/Warning");
    auto blasts = [&] { return std::ranges::count(Player->Hits, DamageTypes::Explosion, &DamageData::Type); };
    ASSERT_TRUE(Comes([&] { return warning->IsShown(); }));
    // The warning has to stay up without a gap for 2.3 seconds; the blast may then take up to 5
    // more.
    EXPECT_FALSE(Comes([&] { return !warning->IsShown(); }, 2.3f));
    ASSERT_TRUE(Comes([&] { return blasts() == 1; }, 5));
    EXPECT_EQ(Player->Hits.back().Value, 25);

    ASSERT_TRUE(Comes([&] { return warning->IsShown(); })) << "he does it again";
    // Two seconds lie inside the 2.3 proven above, so he dies while the warning is up and before
    // anything has gone off.
    RunFor(2);
    Hit(Shot(100));
    // Twelve seconds are well beyond the longest wait allowed for the first blast, so a count that
    // is still 1 means the second was prevented, not late.
    RunFor(12);
    EXPECT_FALSE(warning->IsShown());
    EXPECT_EQ(blasts(), 1);
  }
}

TEST_F(Kinds, WhereverThePlayerLooksHeSeesTheSignUntilTheGrenadeGoesOff) {
  Open("harbour/grenadier", R"(":EnemyPost": { "Cover": "Low" })");
  ASSERT_TRUE(Comes([&] { return Find<BlastWarning>("/A/Bot/Overhead/Warning")->IsShown(); }));
  const Camera& camera = *Camera::Main();
  const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
  // Emptied so that the loop ends at the first hit after the warning.
  Player->Hits.clear();
  float seconds = 0;
  for (; Player->Hits.empty() && seconds < 9; seconds += Clock::GameStep()) {
    // The camera turns 100 degrees a second, a full circle in 3.6 seconds, so the sign is tried in
    // front, beside and behind before the blast.
    camera.Self()->SetAngles({10, seconds * 100, 0});
    Frame::Run();
    // The frame in which the blast lands is excused, because the sign may already be gone by then.
    EXPECT_TRUE(!Player->Hits.empty() || std::ranges::any_of(Scenes::FindAll<BlastSign>(), [&](const BlastSign* sign) {
      const Vec3 seen = camera.WorldToScreen(sign->Self()->Position());
      // A point behind the camera can still project into the screen rectangle, so its depth must
      // be positive too.
      return seen.z > 0 && screen.Contains({seen.x, seen.y});
    })) << seconds;
  }
  // This also catches a loop that ran into its 9 second limit without a hit.
  EXPECT_TRUE(seconds > 4 && seconds < 6) << seconds;
}

TEST_F(Kinds, TheHeavysVisorCatchesShotsAtHisHeadUntilItFliesOff) {
  Open("harbour/heavy");
  ASSERT_TRUE(Fires(4));
  // Whatever the ray meets first becomes the object hit, so the same call strikes the visor while
  // it is on and the bare head afterwards.
  auto shootHead = [&](int tier = 1) {  // 0: of the fire gun
    const Vec3 from{0, 1.8f, 1}, head = He->Body->Head->ToWorld({0, 0.1f, 0});
    RayHit hit;
    Physics::Raycast(from, head - from, hit, 30, Weapon::DefaultShotMask());
    DamageData shot = Shot(30);
    shot.HitObject = hit.Self();
    shot.DestructionTier = tier;
    Hit(shot);
    RunFor(0.6f);
  };
  const IAlive& health = *He->Self()->Get<IAlive>();
  Ref<Helmet> visor = He->Self()->FindDeep("Headgear")->Get<Helmet>();
  // Two shots, one of each tier, break the visor and leave his health at 300. The third takes 105,
  // so 30 points count three and a half times on the bare head.
  shootHead();
  shootHead(0);
  EXPECT_TRUE(visor->IsBroken());
  EXPECT_EQ(health.Health(), 300);
  shootHead();
  EXPECT_EQ(health.Health(), 195);
}

TEST_F(Kinds, ASniperRiflesShotsWearDownWhatCoversARaider) {
  for (auto [kind, cover] :
       {std::pair{"refinery/heavy", "Headgear"}, {"depot/plated", "Breastplate"}, {"refinery/shielded", "Shield"}}) {
    Open(kind);
    ASSERT_TRUE(Fires(4));
    const Object* worn = He->Self()->FindDeep(cover);
    // Helmet is the component that holds the wear of breastplates and shields as well as headgear.
    const float before = worn->Get<Helmet>()->Health;
    auto* rifle = Object::Instantiate(Assets::Load<Object>("weapons/longbow"))->Get<Weapon_Sniper>();
    const Vec3 middle = worn->Get<engine::Collider>()->Bounds().Center;
    // The rifle is put 3 in front of the middle of the cover and looks along +z, straight at it,
    // so aim and distance play no part in the result.
    rifle->Self()->SetPose(middle - Vec3::Forward * 3, Quat::Identity);
    rifle->SetAimTarget(middle);
    rifle->Shoot();
    EXPECT_LT(worn->Get<Helmet>()->Health, before) << kind;
  }
}

TEST_F(Kinds, BreastplateAndShieldLeaveTheHeadFreeAndCoverNobodyOnceTheyHaveFallen) {
  for (auto [kind, cover] : {std::pair{"depot/plated", "Breastplate"}, {"refinery/shielded", "Shield"}}) {
    Open(kind);
    ASSERT_TRUE(Fires(4));
    // Looked up while he still wears it, since the checks after its fall need the same object.
    Ref<Object> plate = He->Self()->FindDeep(cover);
    // Gives the object that a shot from slightly above head height would strike first.
    const auto firstHit = [](Vec3 at) {
      const Vec3 from{0, 2.2f, 1};
      RayHit hit;
      Physics::Raycast(from, at - from, hit, 30, Weapon::DefaultShotMask());
      return hit.Self();
    };
    EXPECT_EQ(firstHit(He->Body->Head->ToWorld({0, 0.1f, 0})), He->Body->Head.Get()) << kind;
    EXPECT_EQ(firstHit(He->Self()->FindDeep("chest")->Position()), plate.Get()) << kind;
    const float health = He->Self()->Get<IAlive>()->Health();
    // 600 points break the cover, and none of the excess may pass on to the man behind it.
    Hit(Shot(600, cover));
    EXPECT_EQ(He->Self()->Get<IAlive>()->Health(), health) << kind;
    EXPECT_EQ(plate->Layer, engine::Layers::IgnoreRaycast) << kind;
    Hit(Shot(10));
    EXPECT_EQ(plate->Get<engine::Renderer>()->SharedMaterial()->Name(), "dead") << "hits on him light it up no more";
  }
}

TEST_F(Kinds, AShieldFallsToTheGroundShotOffOrFromADeadMansHands) {
  // A hit on the shield tears it off, while one on the chest kills its bearer; both must end with
  // the shield on the ground and without a parent.
  for (const char* part : {"Shield", "chest"}) {
    Open("refinery/shielded");
    ASSERT_TRUE(Fires(4));
    Ref<Object> shield = He->Self()->FindDeep("Shield");
    DamageData shot = Shot(1000, part);
    shot.Point = shield->ToWorld({0, -0.2f, 0.53f});
    Hit(shot);
    RunFor(3);
    EXPECT_NEAR(shield->ToWorld({0, -0.2f, 0.48f}).y, 0.1f, 0.2f) << part;
    EXPECT_FALSE(shield->Parent());
  }
}

TEST_F(Kinds, WhoFallsOnHisBackLiesOnWhatHeCarriesThere) {
  for (auto [kind, depth] : {std::pair{"rifleman", 0.25f}, {"grenadier", 0.25f}, {"rocketeer", 0.32f}}) {
    Open(kind);
    // He is laid on his back half a metre up and killed there, so the ragdoll drops onto whatever
    // he carries.
    He->Self()->SetPose({0, 0.5f, 10}, Quat::Euler(-90, 0, 0));
    He->Body->RagdollController->Kill({});
    RunFor(3);
    // The point lies 0.25 or 0.32 behind his chest, where the load is. It would sink below the
    // ground if he came to rest on his bare back.
    EXPECT_GT(He->Self()->FindDeep("chest")->ToWorld({0, 0.07f, -depth}).y, -0.03f) << kind;
  }
}

}  // namespace
