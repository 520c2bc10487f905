/*
 * Kills fighters directly and checks what the match makes of it: kill log, statistics, respawn and
 * the end. A death and the shot or blast behind it are told separately, so several tests raise
 * GameEvents by hand, and their order matters: the death first, then the report that names the gun
 * or the thrower, then the event that closes the case. The log is read after the game has run on
 * for at least a frame.
 */
#include "core/events/GameEvents.h"
#include "missions/level/LevelResult.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "tests/teammatch/Match.h"
#include "weapons/base/Weapon.h"

// Who killed whom, who comes back, and which team is out.
struct MatchDeathsTest : MatchTest {
  // A deadly hit on the player, as a gun deals it.
  void Shoot(DamageType type, Weapon* gun, const std::string& owner, std::string_view part = "chest") {
    DamageData shot = Blow(9999, type);
    shot.HitObject = He->Self()->FindDeep(part);
    Kill(Me, shot);
    // The kill has to come before its report. RaiseWeaponHit then ends the shot, and a death still
    // without a gun stays without a killer.
    GameEvents::RaiseWeaponHitWithDamage(gun, owner, shot);
    GameEvents::RaiseWeaponHit(nullptr);
  }
  static Weapon* GunOf(Ref<PVPPlayerController> fighter) {
    return fighter->Controlled->EquipController->SelectedWeapon();
  }
  std::string Log() const {
    // A death without a killer begins with ">", and "!" marks a headshot.
    std::string lines;
    for (const auto& entry : Manager->Deaths->KillLog())
      lines += format("{}>{}{} ", entry->KillerName, entry->VictimName, entry->Headshot ? "!" : "");
    return lines;
  }
};

TEST_F(MatchDeathsTest, AFightNamesItsKiller) {
  Open();
  Foe->Controlled->Get<HumanoidBotHealth>()->SetInitialHealth(1);
  Put(Friend, "S1");
  Put(Foe, "N1");
  Wait([&] { return !Manager->Deaths->KillLog().empty(); });
  EXPECT_EQ(Log(), "Friend>Foe ");
  EXPECT_EQ(Manager->Deaths->KillLog()[0]->Killer, Friend);
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Friend.Get()).Kills, 1);
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Foe.Get()).Deaths, 1);
  EXPECT_EQ(Manager->Deaths->MatchStatsVersion(), 2);
}

TEST_F(MatchDeathsTest, AKillIsHisWhoseGunItWas) {
  Open(R"("EnablePlayerRespawn": false)");
  Health->DamageInShelter = Health->DamageOutOfShelter = true;
  Foe->Controlled->ID = "foe";
  Friend->Controlled->ID = Rival->Controlled->ID = "twins";
  // A copy that nobody holds, so only the owner's ID can tell whose it was.
  Weapon* dropped = Object::Instantiate(GunOf(Foe));
  struct Case {
    DamageType Type;
    Weapon* Gun;
    std::string Owner, Entry;
    std::string_view Part = "chest";
  };
  // The holder goes before the ID: Rival's gun with "foe" is Rival's kill. A loose gun needs an ID
  // that fits just one fighter. Fire and explosions credit no gun, and fire on the head is no
  // headshot. That leaves Foe two kills, from the second row and the last.
  for (const Case& each : {Case{DamageTypes::RifleLight, GunOf(Rival), "foe", "Rival>Player "},
                           {DamageTypes::Shotgun, dropped, "foe", "Foe>Player "},
                           {DamageTypes::RifleHard, dropped, "twins", ">Player "},  // which of them?
                           {DamageTypes::Heavy, dropped, "", ">Player "},
                           {DamageTypes::Fire, GunOf(Foe), "foe", ">Player ", "head"},
                           {DamageTypes::Explosion, GunOf(Foe), "foe", ">Player "},
                           {DamageTypes::None, GunOf(Foe), "", "Foe>Player! ", "head"}}) {
    Manager->KillLogCapacity = 0;  // counts as 1
    Shoot(each.Type, each.Gun, each.Owner, each.Part);
    Frame::Run();
    EXPECT_EQ(Log(), each.Entry) << each.Type.Key;
    // Respawn is off, so the player is brought back by hand for the next row. Friend still lives,
    // so the team isn't out meanwhile.
    Player->GoToWork();
    Frame::Run();
  }
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Me.Get()).Deaths, 7);
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Foe.Get()).Kills, 2);
}

TEST_F(MatchDeathsTest, AHitThatKillsNobodyTakesNoCredit) {
  Open(R"("EnablePlayerRespawn": false)");
  Health->DamageInShelter = Health->DamageOutOfShelter = true;
  Kill(Rival, Blow(9999));                                                                 // by nobody
  GameEvents::RaiseWeaponHitWithDamage(GunOf(Foe), "", Blow(1, DamageTypes::RifleLight));  // hit something else
  // The report above came before this death and the one below comes after RaiseWeaponHit, so
  // neither may claim it, though the damage type fits.
  Kill(Me, Blow(9999, DamageTypes::RifleLight));
  GameEvents::RaiseWeaponHit(nullptr);
  GameEvents::RaiseWeaponHitWithDamage(GunOf(Foe), "", Blow(1, DamageTypes::RifleLight));
  Frame::Run();
  EXPECT_EQ(Log(), ">Rival >Player ");
}

TEST_F(MatchDeathsTest, ABlastIsWhoseGrenadeItWas) {
  Open();
  Object* grenade = Object::Create("Grenade");
  grenade->SetActive(false);
  // The grenade stays switched off; its tracker is filled here and AttributeGrenadeKills is called
  // by hand.
  auto* tracker = grenade->Add<PVPGrenadeTracker>();
  tracker->Thrower = Manager->Deaths->GetOrCreateMatchStats(Foe.Get());
  tracker->ThrowerName = "Foe";
  DamageData blast = Blow(9999);
  blast.ByGrenade = true;
  Kill(Friend, blast);
  EXPECT_TRUE(Friend->IsAlive());  // who bears some
  while (Friend->IsAlive()) Kill(Friend, blast);
  Kill(Rival, blast);
  Kill(Foe, blast);  // the thrower, which is no kill
  // Credit has to be given before RaiseExplosion closes the blast. For the player the order is
  // reversed, so the same tracker finds nothing left to claim.
  Manager->Deaths->AttributeGrenadeKills(*tracker);
  GameEvents::RaiseExplosion({});
  Health->DamageInShelter = Health->DamageOutOfShelter = true;
  Kill(Me, blast);  // by another, which nobody follows
  GameEvents::RaiseExplosion({});
  Manager->Deaths->AttributeGrenadeKills(*tracker);
  Frame::Run();
  EXPECT_EQ(Log(), "Foe>Friend Foe>Rival Foe>Foe >Player ");
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Foe.Get()).Kills, 2);
}

TEST_F(MatchDeathsTest, WhoeverHearsOfAKillMayEndItAll) {
  for (bool wins : {true, false}) {
    Open(R"("EnableBotRespawn": true)");
    int told = 0;
    Manager->Deaths->KillLogged.Add(nullptr, [&](const std::shared_ptr<const MatchDeaths::KillLogEntry>&) {
      ++told;
      if (wins) Manager->WinLevel();
      else Manager->Self()->SetActive(false);
    });
    Kill(Foe);
    Kill(Me);
    // Longer than the 3 s the player's respawn takes, so a respawn still pending would show. A won
    // match still tells of the second death, a manager switched off doesn't.
    RunFor(4);
    EXPECT_EQ(told, wins ? 2 : 1);
    EXPECT_FALSE(Health->IsAlive());
  }
}

TEST_F(MatchDeathsTest, ThePlayerComesBackToAFreePlaceOfHisTeam) {
  // Friend and the player will both be dead for a while, and an eliminated team would lose the
  // match here. That the state is still Run shows that a pending respawn keeps the team in.
  Open(R"("TeamEliminated": [ { "target": ".", "call": "LoseLevel" } ])");
  Kill(Friend);
  Put(Me, "N1");
  Kill(Me);
  const double died = Clock::Real();
  RunFor(0.1f);
  float seconds = 0;
  EXPECT_TRUE(Manager->Deaths->TryGetPlayerRespawnTime(seconds));
  EXPECT_NEAR(Clock::Real() + seconds - died, 3, 0.05);
  EXPECT_TRUE(Manager->Places->OccupiedWaypoints().empty());  // the dead hold no points
  Wait([&] { return Health->IsAlive(); });
  EXPECT_NEAR(Clock::Real() - died, 3, 0.05);  // although the game slows down over a death
  EXPECT_EQ(Manager->State(), States::Run);
  EXPECT_LT(Distance(He->Self()->Position(), SpawnPointOf(Me)->Position()), 0.3f);
  const Object& camera = *Camera::Main()->Self();  // behind the player at once
  EXPECT_LT(Distance(camera.Position(), He->Self()->Position()), 6);
  // 0.9 allows about 26 degrees between the two directions.
  EXPECT_GT(Dot(camera.Forward(), SpawnPointOf(Me)->Forward()), 0.9f);
  Wait([&] { return Me->CanMove(); });
  EXPECT_FALSE(Manager->Deaths->TryGetPlayerRespawnTime(seconds));

  Manager->EnablePlayerRespawn = false;  // now the player is the last one
  Kill(Me);
  RunFor(0.1f);
  EXPECT_EQ(Manager->State(), States::End);
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Me.Get()).Deaths, 2);
}

TEST_F(MatchDeathsTest, ATeamIsOutWhenItsLastManIs) {
  Open();
  Manager->PlayerVictory.Add(nullptr, [&](int team) { Heard.push_back(format("victory {}", team)); });
  Manager->TeamEliminated.Add(nullptr, [&](int team) { Heard.push_back(format("out {}", team)); });
  Kill(Foe);
  // Even with his object gone, Foe has to count as fallen, so that Rival's death alone puts team 1
  // out.
  Object::Destroy(Foe->Self());
  RunFor(0.1f);
  EXPECT_EQ(Heard, Lines());
  Kill(Rival);
  RunFor(1);
  EXPECT_EQ(Heard, (Lines{"victory 0", "out 1"}));
  // Heard still holds the two lines from before. Team 0 adds only its elimination, as team 1 is
  // dead too.
  Manager->EnablePlayerRespawn = false;
  Kill(Friend);
  Kill(Me);
  RunFor(0.1f);
  EXPECT_EQ(Heard.back(), "out 0");
  EXPECT_EQ(Heard.size(), 3u);  // nobody has won by that
}

TEST_F(MatchDeathsTest, WithoutTeamsWhoLeadsInTheEndWins) {
  for (const bool leads : {true, false}) {
    Open(R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Bravo/0", "/Bravo/1"])");
    Health->DamageInShelter = Health->DamageOutOfShelter = true;
    // A single kill credited to Foe takes the lead from the player. EndByKills ends the match in
    // both rounds, but only the first is won.
    if (leads) Kill(Foe);
    else Shoot(DamageTypes::None, GunOf(Foe), "");
    RunFor(0.1f);
    Manager->EndByKills();
    EXPECT_EQ(Manager->State(), LevelManager::States::End);
    EXPECT_EQ(Manager->LastResult()->Context.IsWon, leads);
  }
}

TEST_F(MatchDeathsTest, WithoutTeamsNobodyIsEliminated) {
  // Only the player is left standing, yet the event stays silent, while the log still takes all
  // three deaths.
  Open(R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Bravo/0", "/Bravo/1"])");
  Hear(Manager->TeamEliminated, "out");
  for (Ref<PVPPlayerController> fighter : {Friend, Foe, Rival}) Kill(fighter);
  RunFor(0.1f);
  EXPECT_EQ(Heard, Lines());
  EXPECT_EQ(Manager->Deaths->KillLog().size(), 3u);
}
