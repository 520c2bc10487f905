/*
 * Checks the rifle's pace, magazine, fire modes, hits, scatter, tracers and item data. SetUp puts
 * the muzzle at the origin without spread, so a point that was hit is also the direction of the
 * shot. Hold works the trigger frame by frame and returns the frames in which shots fell, while
 * CallOneShoot fires at once without regard to pace or magazine. The later tests look at the rifle
 * through its holder's WeaponContext and shoot a crate to pieces.
 */
#include <gtest/gtest.h>

#include "characters/damage/Destructible.h"
#include "core/events/GameEvents.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/LineRenderer.h"
#include "tests/characters/Targets.h"
#include "weapons/base/AmmoDataSO.h"
#include "weapons/base/WeaponContext.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/impacts/MaterialImpact.h"

namespace {

// The game's rifle with its muzzle at the origin, looking along z, and without spread.
class Rifle : public testing::Test {
 protected:
  void SetUp() override {
    Scenes::Open(R"({ "objects": [ { "template": "fx/level-services" },
      { "name": "Rifle", "template": "weapons/rifle", "set": { ":Weapon_Rifle": { "Spread": 0 } } } ] })");
    Gun = Scenes::FindFirst<Weapon_Rifle>();
    // The rifle stands at the origin, so moving it back by its shoot point's position brings the
    // muzzle there.
    Gun->Self()->SetPosition(-Gun->ShootPoint()->Position());
    Gun->OwnerID = "Anna";
    Gun->ShootEvent.Add(Gun, [this] { Shots.push_back(int(Clock::Frame() - _pulled)); });
    RunFor(1);
  }
  // Holds the trigger; gives the frames, counted from the pull, in which shots fell.
  std::vector<int> Hold(int frames) {
    Shots.clear();
    // Frames are counted from here. ActionStart itself fires nothing, so the first shot falls in
    // frame 1, not 0.
    _pulled = Clock::Frame();
    Gun->ActionStart();
    for (int i = 0; i < frames; ++i) {
      Frame::Run();
      Gun->ActionPress();
    }
    Gun->ActionEnd(false);
    return Shots;
  }
  Weapon_Rifle* Gun = nullptr;
  std::vector<int> Shots;

 private:
  int64_t _pulled = 0;
};

TEST_F(Rifle, KeepsItsPace) {
  using enum Weapon_Rifle::FireModeTypes;
  // Shots fall in the first frame at or after their time: 1 + 4.6 = 5.6 gives frame 6, then 10.2
  // gives 11 and 14.8 gives 15. Bursts follow the bullets left in the magazine: 30 allow three
  // shots before the pause, but 29 only two, down to 27. A burst count of 0 has no pauses, and a
  // rate of 0 gives a single shot.
  struct Case {
    Weapon_Rifle::FireModeTypes Mode;
    int Rate, Bullets, BurstCount;
    std::vector<int> Frames;
  };
  // 650 a minute are 4.6 frames, in a burst 3.7, and 11.2 with the pause after it. The fractions add up.
  for (const Case& each : {Case{Auto, 650, 30, 3, {1, 6, 11, 15, 20, 25, 29}},
                           {Single, 650, 30, 3, {1, 6, 11, 15, 20, 25, 29}},
                           {Auto, 650, 2, 3, {1, 6}},
                           {Auto, 0, 30, 3, {1}},
                           {Burst, 650, 30, 3, {1, 5, 9, 20, 24, 27}},
                           {Burst, 650, 29, 3, {1, 5, 16, 20, 24}},
                           {Burst, 650, 30, 0, {1, 5, 9, 13, 16, 20, 24, 27}}}) {
    // Long enough for the wait left by the case before to run out, also the one after the shot at
    // rate 0, so each case can fire in its first frame.
    RunFor(61);
    Gun->SwitchFireMode(each.Mode);
    Gun->FireRate = each.Rate;
    Gun->SetBullets(each.Bullets);
    Gun->BurstCount = each.BurstCount;
    EXPECT_EQ(Hold(30), each.Frames);
    EXPECT_EQ(Gun->Bullets(), each.Bullets - std::ssize(each.Frames));
  }
}

TEST_F(Rifle, FiresNoFasterForAQuickFinger) {
  EXPECT_EQ(Hold(1).size(), 1u);
  // The second pull comes within the wait after the first shot, so letting go does not shorten
  // that wait.
  EXPECT_TRUE(Hold(3).empty());
}

TEST_F(Rifle, KeepsCountOfItsMagazine) {
  Gun->SetBullets(28);
  Gun->CallOneShoot();
  EXPECT_EQ(Gun->FillAmmo(-3), 0);
  // CallOneShoot took no bullet, so there are still 28 and 2 fill the magazine to 30. FillAmmo
  // returns how many it took, and a negative number takes none.
  EXPECT_EQ(Gun->FillAmmo(50), 2);
  // More than the magazine holds: nothing is taken, and the count does not turn negative.
  Gun->SetBullets(33);
  EXPECT_EQ(Gun->FillAmmo(5), 0);
  Gun->SetBullets(0);
  Gun->SetIgnoreConsumption(true);
  EXPECT_EQ(Hold(1).size(), 1u);
  // With consumption ignored an empty rifle fires all the same, and its magazine is full
  // afterwards.
  EXPECT_EQ(Gun->Bullets(), 30);
}

TEST_F(Rifle, ChangesItsModeOnlyWhereThatIsAllowed) {
  Gun->SelectFireMode(1);
  EXPECT_EQ(Gun->GetFireModeIndex(), 0);
  Gun->SetCanSwitchFireMode(true);
  // The modes 7 and -1 do not exist and are passed over, so the rifle stays in mode 1.
  for (int mode : {1, 7, -1}) Gun->SelectFireMode(mode);
  EXPECT_EQ(Gun->FireMode, Weapon_Rifle::FireModeTypes::Burst);
}

TEST_F(Rifle, TellsItsTargetWhatHitIt) {
  // Its face is at z = 10, exactly where the rifle aims.
  Dummy* dummy = PlaceDummy("Dummy", {2, 0, 10.5f});
  Gun->DamageMultiplier = 2;
  Gun->SetAimTarget({2, 0, 10});
  Gun->CallOneShoot();
  ASSERT_EQ(dummy->Hits.size(), 1u);
  const DamageData& hit = dummy->Hits[0];
  // The rifle's damage of 15, doubled, give or take a tenth.
  EXPECT_NEAR(hit.Value, 30, 3);
  EXPECT_LT(Distance(hit.Point, {2, 0, 10}), 1e-3f);
  // The muzzle is at the origin, so the point itself gives the direction of flight.
  EXPECT_LT(Distance(hit.Direction, hit.Point.Normalized()), 1e-3f);
  EXPECT_NEAR(hit.Impulse, 90, 10);
  EXPECT_EQ(hit.Type, DamageTypes::RifleLight);
  EXPECT_EQ(hit.DestructionTier, 1);
  EXPECT_EQ(hit.SourceTag, "Anna");
  EXPECT_EQ(hit.HitObject, dummy->Self());
  EXPECT_EQ(hit.DamagedObject, dummy->Self());
}

// The owner's name must be taken before the target is told of the hit, because the dummy clears it
// in WhenHit and the event still has to carry Anna. The event with the damage comes before the
// plain one.
TEST_F(Rifle, ShowsAndAnnouncesAHitByItsResult) {
  Dummy* dummy = PlaceDummy("Dummy", {0, 0, 10});
  dummy->WhenHit = [this] { Gun->OwnerID.clear(); };  // the hit makes her drop it
  std::string told;
  GameEvents::WeaponHit.Add(Gun, [&](PhysicsMaterial*) { told += "hit"; });
  GameEvents::WeaponHitWithDamage.Add(Gun, [&](Weapon*, std::string owner, DamageData) { told += owner + " "; });
  struct Case {
    DamageResult Answer;
    const char* Told;
    // Impacts from earlier cases are still there, so the numbers add up: an ignored hit leaves
    // none, a rejected one the first and an applied one the second.
    size_t Effects;
  };
  for (const Case& each : {Case{DamageResult::Ignored, "hit", 0},
                           {DamageResult::Rejected, "hit", 1},
                           {DamageResult::Applied, "Anna hit", 2}}) {
    told.clear();
    // The hit of the case before has cleared the name.
    Gun->OwnerID = "Anna";
    dummy->Answer = each.Answer;
    Gun->CallOneShoot();
    EXPECT_EQ(told, each.Told);
    EXPECT_EQ(Scenes::FindAll<MaterialImpact>().size(), each.Effects);
  }
}

TEST_F(Rifle, ScattersByItsSpread) {
  Dummy* dummy = PlaceDummy("Dummy", {0, 0, 10.5f});
  dummy->Answer = DamageResult::Ignored;
  Gun->DefaultAmmo = nullptr;  // it shoots all the same
  Gun->Spread = 20;
  for (int i = 0; i < 1000; ++i) Gun->CallOneShoot();
  // Sums the squares for each axis apart, so that a scatter wide in one direction and narrow in
  // the other would show. The root of their mean is the usual deviation from the centre, here at a
  // distance of 10.
  Vec2 squares;
  for (const DamageData& hit : dummy->Hits) squares += Vec2{hit.Point.x * hit.Point.x, hit.Point.y * hit.Point.y};
  EXPECT_NEAR(std::sqrt(squares.x / 1000), 0.033f, 0.003f);
  EXPECT_NEAR(std::sqrt(squares.y / 1000), 0.033f, 0.003f);
}

TEST_F(Rifle, UsesItsTracersAgainAndTakesThemWithIt) {
  Gun->DefaultAmmo->TracerPrefab = Assets::Load<Object>("fx/tracer-line")->Get<BulletTracer>();
  // The shots of one hold follow each other slowly enough for a single tracer to serve them in
  // turn.
  Hold(52);
  auto tracers = Scenes::FindAll<BulletTracer>(true);
  ASSERT_EQ(tracers.size(), 1u);
  EXPECT_LT(Distance(tracers[0]->Tracer->Points[1], {0, 0, 101}), 1e-3f);  // a miss
  RunFor(1);
  // Two shots at the same moment need two tracers. After a second both are free again, and the
  // third shot takes one of them.
  Gun->CallOneShoot();
  Gun->CallOneShoot();
  RunFor(1);
  Gun->CallOneShoot();  // one is in the air, one waits
  // Both tracers have to go with the rifle, the one in flight and the one that is switched off.
  Object::Destroy(Gun->Self());
  RunFor(1);
  EXPECT_TRUE(Scenes::FindAll<BulletTracer>(true).empty());
}

TEST_F(Rifle, TakesItsNumbersFromItsItem) {
  LogCatcher log;
  Gun->ApplyWeaponUserData({.CustomDamage = 99});
  EXPECT_TRUE(log.Has("WeaponData is null"));
  // Without a bound item the rifle logs this and keeps its numbers.
  EXPECT_EQ(Gun->Damage, 15);

  UpgradeTableSO table;
  ReadRecord(Types::Of<UpgradeTableSO>(), &table, ReadJson(R"({ "Stages": [ {} ], "Parameters": [
    { "PPKey": "Damage", "Items": [25] }, { "PPKey": "Ammo", "Items": [40] } ] })"),
             {.Content = true});
  WeaponDataSO item;
  item.Upgrades.UpgradeTable = &table;
  Gun->BindWeaponData(&item);
  // A custom damage of -1 leaves the table's 25 in force, while 99 below replaces it. The magazine
  // grows to 40 and is filled. The table says nothing of the fire rate, so that does not change.
  Gun->ApplyWeaponUserData({.CustomDamage = -1});
  EXPECT_EQ(std::tuple(Gun->Damage, Gun->FireRate, Gun->Bullets(), Gun->BulletMax()), std::tuple(25, 600, 40, 40));
  Gun->ApplyWeaponUserData({.CustomDamage = 99});
  EXPECT_EQ(Gun->Damage, 99);
}

TEST_F(Rifle, IsKnownToItsHolderByItsAbilities) {
  WeaponContext context;
  auto reserve = std::make_shared<AmmoEntry>();
  // Without a reserve entry nothing limits reloading, so an empty magazine is enough. With an
  // entry that holds nothing it is refused, until the entry is made infinite.
  context.SetWeapon(Gun, nullptr);
  EXPECT_TRUE(context.Sokets && context.FireMode && context.Components);
  EXPECT_FALSE(context.IsThrowType() || context.IsScopeType() || context.SwapLock() || context.CanReload());
  Gun->SetBullets(0);
  EXPECT_TRUE(context.IsNeedReload() && context.CanReload());
  context.SetWeapon(Gun, reserve);
  EXPECT_FALSE(context.CanReload());
  reserve->SetInfinity(true);
  EXPECT_TRUE(context.CanReload());
  // The context outlives its weapon and must answer no from then on instead of using the destroyed
  // object.
  Object::DestroyNow(Gun->Self());
  EXPECT_FALSE(context.Exists() || context.IsNeedReload() || context.CanReload());
}

TEST_F(Rifle, ShootsACrateToBoards) {
  Object::Instantiate(Assets::Load<Object>("props/ground"), {0, -0.6f, 0}, {});
  Object* crate = Object::Instantiate(Assets::Load<Object>("props/crate-breakable"), {0, -0.6f, 5}, {});
  std::string seen;
  // Stops after 20 shots, so a crate that does not break fails the check of its stages instead of
  // looping forever.
  for (int shot = 0; shot < 20 && crate->Get<Destructible>()->IsAlive(); ++shot) {
    Frame::Run();
    // Notes the name of the visible stage when it differs from the last one noted. The joined
    // names then show that the crate went through its stages in order and skipped none.
    for (Object* stage : crate->Find("Whole")->Children())
      if (stage->Active() && !seen.ends_with(stage->Name)) seen += stage->Name;
    Gun->CallOneShoot();
  }
  EXPECT_EQ(seen, "NewWornWrecked");
  RunFor(5);
  for (MaterialImpact* impact : Scenes::FindAll<MaterialImpact>())
    EXPECT_FALSE(impact->DecalObject->Active());  // none hangs in the air
  auto boards = crate->GetAllInChildren<Rigidbody>();
  ASSERT_FALSE(boards.empty());
  Vec3 middle;
  for (Rigidbody* board : boards) {
    // The ground is at -0.6, so the boards must lie on it or close above.
    EXPECT_NEAR(board->Self()->Position().y, -0.35f, 0.3f) << board->Self()->Name;
    middle += board->Self()->Position() / float(boards.size());
  }
  // The crate stood at z = 5, so on average the boards flew on in the direction of the shots.
  EXPECT_GT(middle.z, 5.5f);
}

}  // namespace
