/*
 * Drives one rifleman through his fight from cover: leaning out, firing, reloading, hiding,
 * taunting, choosing targets, serving a mounted gun and throwing grenades. The tests open a scene
 * with overrides, give orders through Handler or set fields of Combat, and let the game run. They
 * read the outcome from the hits on the player, from the blasts that GameEvents reports and from
 * the order of events in Told. Several reopen the scene inside a loop, so references must be read
 * again after Open, while counters declared outside it live on.
 */
#include "characters/combat/CombatStates.h"
#include "core/events/GameEvents.h"
#include "tests/enemies/Rifleman.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/guns/WeaponStand.h"

namespace {

using BotCombat = Rifleman;

TEST_F(BotCombat, LooksOutFiresReloadsAnEmptyGunAndHidesOrTaunts) {
  for (bool taunts : {false, true}) {
    Open();
    Combat->TeaseAfterReload = taunts;
    Gun->SetBullets(3);
    He->CombatController->LookOut->LookOutEvent.Add(nullptr, [&](bool out) { Told += out ? "out " : "back "; });
    Hear(It->TakeAimEvent, "aim");
    Hear(Gun->ShootEvent, "fire");
    Hear(Gun->EndReloadEvent, "reload");
    Hear(He->CombatController->TeaseState->TeaseEvent, "taunt");
    // After a taunt he aims again without going back, while otherwise he hides and leans out anew.
    // Both texts end before the second "fire ", so exactly the 3 bullets of the first magazine
    // have hit.
    const std::string cycle = taunts ? "out aim fire reload taunt aim " : "out aim fire reload back out ";
    Comes([&] { return Told.size() >= cycle.size(); });
    EXPECT_EQ(Told.substr(0, cycle.size()), cycle);
    EXPECT_EQ(Player->Hits.size(), 3u);
  }
}

TEST_F(BotCombat, StaysDownForHisFirstHideTimeInEachCover) {
  Open(R"("Bot/States:HumanoidBotCombatModule": { "FirstHideTime": 2 })");
  for (const char* cover : {"/A/Cover", "/Next"}) {
    ASSERT_TRUE(Comes([&] { return IsAt(cover); }));
    EXPECT_FALSE(Comes([&] { return Leans(); }, 2));
    EXPECT_TRUE(Fires(2));
    // Sends him on for the second round, where the hide time must apply afresh; in that round he
    // is already there.
    Handler->GoToRun(Find<WayPoint>("/Next"));
  }
}

TEST_F(BotCombat, TakesTheDifficultyBeforeHeIsAwake) {
  Open(R"(":EnemyPost": { "Delay": 1 }, "Bot/States:HumanoidBotCombatModule": { "AfterShootDelay": 4 })");
  // The magazine doesn't run down, so no reload can fall between his last shot and his hiding and
  // spoil the time measured below.
  Gun->SetIgnoreConsumption(true);
  It->ApplyDifficulty(9, 9, 9);
  It->ApplyDifficulty(0.25f, 2, 3);
  ASSERT_TRUE(Fires());
  EXPECT_NEAR(Player->Hits[0].Value, 3 * float(Gun->Damage), 1.5f);
  EXPECT_EQ(Gun->SpreadMultiplier, 2);
  ASSERT_TRUE(Comes([&] { return !He->Input->Shooting; }));
  const double ceased = Clock::Game();
  ASSERT_TRUE(Comes([&] { return !He->Input->LookOut(); }));
  // The first factor shortens the delay after firing: 0.25 * 4 s = 1 s. The other two set spread
  // and damage, and the earlier call with nines must leave no trace.
  EXPECT_NEAR(Clock::Game() - ceased, 1, 0.1);
}

TEST_F(BotCombat, ChoosesByPriorityThenByDistanceAndKeepsWhatHeWasGiven) {
  Open("", R"({ "name": "Other", "at": [0, 1, -3], "components": [ { "type": "AttackTarget", "Tag": 0 } ] })");
  auto *player = Player->Get<AttackTarget>(), *other = Find<AttackTarget>("/Other");
  auto aimed = [&] {
    // Searches at once, so that each check sees the choice for the positions just set.
    Combat->FindAttackTarget();
    return He->CombatController->AimTarget();
  };
  EXPECT_EQ(aimed(), player);
  other->Self()->SetPosition({0, 1, 0.4f});
  EXPECT_EQ(aimed(), player) << "hardly nearer";
  // A gain of 0.4 didn't make him change and 0.6 does: a rival must be nearer by a margin, which
  // keeps him from wavering between two that are about as far.
  other->Self()->SetPosition({0, 1, 0.6f});
  EXPECT_EQ(aimed(), other);
  player->Priority = 1;
  EXPECT_EQ(aimed(), player);

  other->Tag = 1;  // his own side
  // A target given by order holds even though the search would not pick his own side. It lasts
  // until that target is disabled, and then the search decides again.
  Handler->SetAimTarget(other);
  EXPECT_EQ(aimed(), other);
  other->DisableTarget();
  EXPECT_EQ(aimed(), player);
}

TEST_F(BotCombat, CeasesFireAndHidesWhileHeHasNoTarget) {
  Open();
  ASSERT_TRUE(Fires());
  Player->Get<AttackTarget>()->DisableTarget();
  EXPECT_FALSE(Fires(5));
  EXPECT_FALSE(Leans());
  Player->Get<AttackTarget>()->ActiveTarget();
  EXPECT_TRUE(Fires(2.5f));
}

TEST_F(BotCombat, ServesAMountedWeaponAndLeavesItWithTheCover) {
  Open(
      R"("Bot/States:HumanoidBotCombatModule": { "ShootAllBullets": true }, "Cover/Shelter:Shelter": { "Stand": "../Stand" },
    "Cover": { "objects": [ { "name": "Stand", "at": [0, 1, 1], "objects": [ { "name": "Gun", "template": "weapons/rifle" } ],
      "components": [ { "type": "WeaponStand", "TargetWeapon": "Gun", "WeaponPivot": "Gun", "AngleLimit": [20, 40] } ] } ] })");
  auto* mounted = Find<Weapon_Rifle>("/A/Cover/Stand/Gun");
  ASSERT_TRUE(Comes([&] { return mounted->Bullets() == 0; }));
  EXPECT_EQ(Player->Hits.size(), 30u);
  EXPECT_EQ(Gun->Bullets(), 30);
  Handler->GoToRun(Find<WayPoint>("/Next"));
  ASSERT_TRUE(Fires());
  EXPECT_TRUE(IsAt("/Next"));
  // On leaving the cover he must have let go of the mounted gun and taken his own rifle, whose
  // magazine was still full.
  EXPECT_EQ(Held(), Gun.Get());
}

TEST_F(BotCombat, ThrowsOneGrenadeWheneverHeIsAskedAndThenFiresAgain) {
  int blasts = 0;
  GameEvents::Explosion.Add(nullptr, [&](Vec3) { ++blasts; });
  for (const char* cover : {"Low", "Open"})
    for (float after : {0.f, 1.5f, 3.f, 6.4f, 8.f}) {  // entering, firing, reloading, taunting
      SCOPED_TRACE(format("{} {}", cover, after));
      Open(format(R"({}, ":EnemyPost": {{ "Cover": "{}" }})", WithGrenade, cover));
      blasts = 0;
      Gun->SetBullets(5);
      Combat->TeaseAfterReload = true;
      RunFor(after);
      // Two orders in the same frame must give one grenade. The blasts are counted again after he
      // has gone back to firing, so a second throw kept waiting would show.
      Handler->ThrowGrenade();
      Handler->ThrowGrenade();
      ASSERT_TRUE(Comes([&] { return blasts > 0; }, 13));
      Comes([&] { return Held() == Gun.Get(); });
      ASSERT_TRUE(Fires(9));
      EXPECT_EQ(Player->Hits[0].Type, DamageTypes::RifleLight);
      EXPECT_EQ(blasts, 1);
    }
}

TEST_F(BotCombat, AHeldGrenadeIsKeptForTheNextCoverAndDiesWithHim) {
  int blasts = 0;
  GameEvents::Explosion.Add(nullptr, [&](Vec3) { ++blasts; });
  // The killed round has to come first: blasts isn't reset between rounds, so it must stay 0 there
  // for the second round to end at exactly 1.
  for (bool killed : {true, false}) {
    Open(WithGrenade);
    ASSERT_TRUE(Fires());
    Handler->ThrowGrenade();
    ASSERT_TRUE(Comes([&] { return It->Loadout->GrenadeWeapon->ThrowingAction(); }));
    if (killed) Handler->Kill();
    else Handler->GoToRun(Find<WayPoint>("/Next"));
    EXPECT_EQ(Comes([&] { return It->Loadout->GrenadeWeapon->HasThrown; }, 8), !killed);
    EXPECT_EQ(IsAt("/Next"), !killed);
    RunFor(6);
    EXPECT_EQ(blasts, !killed);
  }
}

TEST_F(BotCombat, HisGrenadeClearsHisOwnWallAndGoesOffBesideThePlayer) {
  std::vector<Vec3> blasts;
  GameEvents::Explosion.Add(nullptr, [&](Vec3 at) { blasts.push_back(at); });
  // The low wall is 1 m high and he throws over it. The corner walls are 2.6 m high and reach from
  // x -0.25 to 2.75, or the mirror of that, which leaves one side open to throw round.
  for (auto [cover, wall] : {std::pair("Low", R"("Center": [0, 0.5, 0], "Size": [3, 1, 0.5])"),
                             {"CornerLeft", R"("Center": [1.25, 1.3, 0], "Size": [3, 2.6, 0.5])"},
                             {"CornerRight", R"("Center": [-1.25, 1.3, 0], "Size": [3, 2.6, 0.5])"}}) {
    Open(format(R"({}, ":EnemyPost": {{ "Cover": "{}" }})", WithGrenade, cover),
         format(R"({{ "at": [0, 0, 9.25], "components": [ {{ "type": "BoxCollider", {} }} ] }})", wall));
    ASSERT_TRUE(Fires());
    for (int round = 0; round < 4; ++round) {
      blasts.clear();
      Handler->ThrowGrenade();
      ASSERT_TRUE(Comes([&] { return !blasts.empty(); }));
      EXPECT_LT(blasts[0].Length(), 3) << cover;
    }
    // Four throws without any loss of health show that none burst against his own wall.
    EXPECT_EQ(Health->Health(), 100) << cover;
  }
}

TEST_F(BotCombat, TheGrenadeOfTheDeadFallsToTheGround) {
  Open(WithGrenade);
  ASSERT_TRUE(Fires());
  Handler->ThrowGrenade();
  const Weapon_BotGrenade* grenade = It->Loadout->GrenadeWeapon.Get();
  ASSERT_TRUE(Comes([&] { return grenade->ThrowingAction() && Leans(); }));
  Handler->Kill();
  RunFor(3);
  EXPECT_NEAR(grenade->Self()->Position().y, 0.1f, 0.15f);
}

TEST_F(BotCombat, KilledAsHeBeginsATauntHeNeverSpeaksIt) {
  Open();
  ASSERT_TRUE(Fires());
  Hear(He->CombatController->TeaseState->TeaseEvent, "taunt");
  Handler->Tease();
  // One frame lets the taunt begin without reaching its event, so the death falls between the two.
  Frame::Run();
  Handler->Kill();
  RunFor(5);
  EXPECT_EQ(Told, "");
}

}  // namespace
