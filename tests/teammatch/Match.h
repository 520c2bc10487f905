#pragma once

#include "enemies/health/HumanoidBotHealth.h"
#include "missions/loading/SceneLoaderController.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/MatchRoster.h"
#include "teammatch/manager/MatchSpawns.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "tests/player/Hero.h"

// A match on flat ground: the player and a friend (team 0) against a foe and a rival (team 1). Open returns when all
// four are ready at their spawn points. There they stay until a test puts or sends them somewhere: the match has no
// goal to advance to, and the bots make no moves of their own. They do shoot at whom they see from cover, but no fight
// between bots ends by itself.
//
//   /Points/N0 to N3    at z 6 and x -6, -2, 2, 6, looking south over a wall that is too low to hide anybody
//   /Points/S0 to S3    at z -6, looking north, likewise
//   /Alpha/0 to 3       spawn points of team 0, at z -12
//   /Bravo/0 to 3       spawn points of team 1, at z 12
//   /Middle             for a test that wants a goal
//
// What a test needs of the private parts of the manager or a fighter gets a function here.
struct MatchTest : Hero {
  using States = LevelManager::States;
  using Side = PVPmanager::NavigationSide;
  using Verdict = PVPmanager::TargetAvailability;

  // `set` changes the manager, `more` are further objects.
  void Open(std::string_view set = "", std::string_view more = "") {
    std::string others(more);
    for (std::string_view name : {"Friend", "Foe", "Rival"})
      others += format(R"({}{{ "name": "{}", "template": "match/{}", "set": {{
                           ":HBotHandler": {{ "HealthOverride": true, "InitialHealth": 9000,
                                               "DefaultEquipment": {{ "PrimaryWeaponData": "match/weapons/heron" }} }},
                           ":PVPFakePlayerAI": {{ "AdvanceInterval": [9999, 9999], "CoverInterval": [9999, 9999],
                                                  "CorrectionInterval": [9999, 9999], "EnableCombatMovement": false }} }} }})",
                       others.empty() ? "" : ",", name, name == "Friend" ? "ally" : "enemy");
    OpenAlone(R"("Participants": [
                { "Controller": "/Player", "PreferredTeamIndex": 0 }, { "Controller": "/Friend", "PreferredTeamIndex": 0 },
                { "Controller": "/Foe", "PreferredTeamIndex": 1 }, { "Controller": "/Rival", "PreferredTeamIndex": 1 } ])" +
                  std::string(set.empty() ? "" : ",") + std::string(set),
              others);
    Friend = Fighter("/Friend");
    Foe = Fighter("/Foe");
    Rival = Fighter("/Rival");
    Wait([&] {
      return Manager->State() == States::Run && Me->CanMove() && Friend->CanMove() && Foe->CanMove() &&
             Rival->CanMove();
    });
  }

  // Without the others, and before the first frame. The match starts in the second.
  void OpenAlone(std::string_view set, std::string_view objects = R"({ "name": "Nothing" })") {
    AppContext::Instance->UserDataModule->Name.clear();  // fighters are called as their objects are
    std::string points, spawns[2];
    for (int i = 0; i < 8; ++i) {
      const int north = i / 4, column = i % 4, x = 4 * column - 6, z = north ? 6 : -6;
      const std::string place = format(R"("at": [{}, 0, {}], "turn": [0, {}, 0] }},)", x, z, 180 * north);
      points += format(R"({{ "name": "{}{}", "template": "match/crouch-right", {})", north ? 'N' : 'S', column, place);
      spawns[north] +=
          format(R"({{ "name": "{}", "at": [{}, 0, {}], "turn": [0, {}, 0] }},)", column, x, 2 * z, 180 * north);
    }
    for (std::string* list : {&points, &spawns[0], &spawns[1]}) list->pop_back();

    Scenes::Open(R"({ "objects": [
      { "name": "Level", "template": "fx/level-services", "components": [
        { "type": "SceneLoaderController" },
        { "type": "PVPmanager", "Mode": "TeamDeathmatch", "ScenePlayer": "/Player", "Player": "/Player", "SceneLoader": ".",
          "AllyBotPrefab": "match/ally", "EnemyBotPrefab": "match/enemy", "EquipmentPresets": "match/fighters",
          "WaypointsRoot": "/Points",
          "Teams": [ { "Name": "Alpha", "FlagColor": "#338CFF", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Alpha/2", "/Alpha/3"] },
                     { "Name": "Bravo", "FlagColor": "#FF3333", "SpawnPoints": ["/Bravo/0", "/Bravo/1", "/Bravo/2", "/Bravo/3"] } ])" +
                 std::string(set.empty() ? "" : ",") + std::string(set) + R"( } ] },
      { "name": "Ground", "components": [ { "type": "NavSurface" } ], "objects": [
        { "name": "Floor", "layer": "Ground", "components": [ { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [60, 1, 60] } ] },
        { "name": "Walls", "components": [ { "type": "BoxCollider", "Center": [0, 0.3, 5.4], "Size": [14, 0.6, 0.2] },
                                           { "type": "BoxCollider", "Center": [0, 0.3, -5.4], "Size": [14, 0.6, 0.2] } ] } ] },
      { "name": "Middle" },
      { "name": "Points", "objects": [)" +
                 points + R"(] },
      { "name": "Alpha", "objects": [)" +
                 spawns[0] + R"(] },
      { "name": "Bravo", "objects": [)" +
                 spawns[1] + R"(] },
      { "name": "Cameras", "template": "player/cameras" },
      { "name": "Player", "template": "player/soldier", "components": [
        { "type": "PVPPlayerController", "Controlled": ".", "WaypointPrefab": "match/waypoint" } ] }, )" +
                 std::string(objects) + "] }");
    Manager = At<PVPmanager>("/Level");
    Player = At<PlayerHumanoid>("/Player");
    He = Player->Controlled;
    Health = Player->HealthController;
    Me = Fighter("/Player");
  }

  static PVPPlayerController* Fighter(std::string_view path) { return At<PVPPlayerController>(path); }
  static PVPWaypointSettings* Point(std::string_view name) {
    return At<PVPWaypointSettings>(format("/Points/{}", name));
  }

  static void Move(std::string_view point, Vec3 to, float turn) {
    Point(point)->Self()->SetPose(to, Quat::Euler({0, turn, 0}));
  }

  // Into the cover of that point, at once: the fighter hides there when this returns.
  void Put(Ref<PVPPlayerController> fighter, std::string_view point) {
    fighter->ApplyNavigation(PVPNavigationResult::FromSettings(*Point(point)));
    ASSERT_EQ(fighter->CurrentNavigation.SourcePointId, Point(point)->Waypoint->Id()) << "not let go to " << point;
    WayPoint* place = fighter->CurrentWaypoint.Get();
    if (HumanoidBot* bot = fighter->Bot.Get())
      bot->GoTo(place, HumanoidMotion::MoveModes::Run, true, bot->WaitState.Get());
    else fighter->Controlled->GoTeleport(place);
    const int sent = fighter->NavigationPositionRevision;
    // The fighter has arrived, and perhaps been turned at once.
    Wait([&] { return fighter->NavigationPositionRevision > sent && fighter->IsStationaryInCover(); });
  }
  // Nobody looks for a new target any more.
  void HoldFire() {
    Manager->AvailabilityInterval = 1e6f;
    RunFor(0.5f);
    for (Ref<PVPPlayerController> fighter : {Me, Friend, Foe, Rival}) fighter->ClearCombatTarget();
  }
  static void Kill(Ref<PVPPlayerController> fighter, const DamageData& damage) {
    dynamic_cast<IDamageable&>(*fighter->Controlled->Health()).OnDamage(damage);
  }
  // The player's cover keeps off only bullets, and a friend bears a blast.
  static void Kill(Ref<PVPPlayerController> fighter) {
    Kill(fighter, Blow(9999, fighter->Bot ? DamageTypes::RifleHard : DamageTypes::Explosion));
  }

  // --- what is private ---
  int PickTeamWithFreeSlot(const std::vector<int>& free) const { return Manager->PickTeamWithFreeSlot(free); }
  Ref<Object> SpawnPointOf(Ref<PVPPlayerController> fighter) const {
    const Ref<Object>* point = Manager->Spawns->_spawnAssignments.Find(fighter);
    return point ? *point : nullptr;
  }

  void SetSpawnPointOf(Ref<PVPPlayerController> fighter, Object* point) {
    Manager->Spawns->_spawnAssignments[fighter] = point;
  }
  // The name of the fighter's next point from there to the goal; "none" without one.
  std::string NextPoint(Ref<PVPPlayerController> fighter, Vec3 from, const Object* goal, Side side = Side::Forward,
                        bool advance = true) {
    PVPNavigationResult result;
    if (!Manager->Places->TryFindPointFor(fighter.Get(), from, goal, advance, result, side)) return "none";
    return NameOf(result);
  }
  std::string NameOf(const PVPNavigationResult& result) const {
    for (const Ref<PVPWaypointSettings>& point : Manager->NavigationPoints)
      if (point->Waypoint->Id() == result.SourcePointId) return point->Self()->Name;
    return "none";
  }

  // Where the fighter would take cover from its attackers.
  std::string CoverFor(Ref<PVPPlayerController> fighter) {
    PVPNavigationResult result;
    return Manager->Places->TryFindCover(fighter.Get(), result) ? NameOf(result) : "none";
  }
  // Where the fighter would go during a fight with that one.
  std::string CombatMove(Ref<PVPPlayerController> fighter, Ref<PVPPlayerController> enemy, Side side) {
    PVPNavigationResult result;
    const bool found = Manager->Places->TryFindCombatMovementPosition(fighter.Get(), enemy.Get(), side, result);
    return found ? NameOf(result) : "none";
  }
  std::string StepAside(Side side) {  // the player's, with nobody to fight
    PVPNavigationResult result;
    return Manager->Places->TryFindPlayerSidePosition(Me.Get(), side, nullptr, result) ? NameOf(result) : "none";
  }
  // Where the player would go to fight that one, or another, when nothing leads on.
  std::string WayOut(Ref<PVPPlayerController> enemy) {
    PVPNavigationResult result;
    return Manager->Places->TryFindPlayerWayOut(Me.Get(), enemy.Get(), result) ? NameOf(result) : "none";
  }
  // When the manager looks for a target for that bot again.
  double NextLook(Ref<PVPPlayerController> bot) const {
    const double* time = Manager->_nextBotAvailability.Find(bot);
    return time ? *time : 0;
  }

  static void Touch(PVPGrenadeTracker* grenade, const engine::Collision& collision) {
    grenade->OnCollisionEnter(collision);
  }
  static bool MayThrow(Ref<PVPPlayerController> bot) { return bot->Grenades->CanAttemptBotGrenadeThrow(); }

  // For how many fighters the manager keeps something.
  size_t Remembered() const {
    const PVPmanager& m = *Manager;
    return std::max({m._teamAssignments.size(), m.Roster->_botSpawns.size(), m.Spawns->_spawnAssignments.size(),
                     m.Deaths->_matchStats.size(), m._nextBotAvailability.size(), m.Deaths->_confirmedTeamDeaths.size(),
                     m.Deaths->_deathBindings.size(), m.Grenades->_grenadeWeapons.size(),
                     m.Places->_occupiedWaypoints.size(), m._fighters->size()});
  }

  // As if it had happened so many seconds ago.
  void LogKill(std::string killer, std::string victim, bool headshot = false, double ago = 0) {
    MatchDeaths::KillLogEntry entry;
    entry.KillerName = std::move(killer);
    entry.VictimName = std::move(victim);
    entry.Headshot = headshot;
    entry.Time = Clock::Real() - ago;
    Manager->Deaths->_killLog.push_back(std::make_shared<MatchDeaths::KillLogEntry>(entry));
  }

  Ref<PVPmanager> Manager;
  Ref<PVPPlayerController> Me, Friend, Foe, Rival;  // Me is the player's
};
