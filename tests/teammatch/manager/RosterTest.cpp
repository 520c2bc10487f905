/*
 * Checks how a match fills its roster with bots, what it logs when it refuses, and how a dead or
 * destroyed bot is replaced. Fill opens the level with SpawnMissingBots on and lets a tenth of a
 * second pass; after that the tests read the outcome from Manager, its Roster and its Deaths.
 * Changes to the presets, the saved gear or PVPConfigStorage have to come before Fill, because the
 * bots are made during it.
 */
#include <set>

#include "characters/combat/HumanoidWeaponsController.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "tests/teammatch/Match.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

// Who takes part, and where each begins.
struct MatchRosterTest : MatchTest {
  // The stored configuration outlives the match, so the fighters that one test puts there would
  // otherwise turn up in the next.
  ~MatchRosterTest() override { PVPConfigStorage::Forget(); }

  // With the computer's fighters; `set` is the manager's.
  void Fill(const std::string& set, std::string_view objects = R"({ "name": "Nothing" })") {
    // The comma is added only after settings of the test's own, so that an empty `set` still gives
    // a well-formed list.
    OpenAlone(set + (set.empty() ? "" : ", ") + R"("SpawnMissingBots": true)", objects);
    RunFor(0.1f);
  }
  // Gives the loaded asset itself, not a copy: what a test changes here is what the next Fill
  // reads.
  PVPBotEquipmentPresets& Kits() const { return *Assets::Load<PVPBotEquipmentPresets>("match/fighters"); }
  std::vector<BotEquipmentPreset>& Presets() const { return Kits().Presets; }
  std::string Names() const {
    // Bots are listed in the roster's order as name:team, such as "Cat:0 Dan:0"; a team of -1
    // means that there are no teams.
    std::string names;
    for (const Ref<PVPPlayerController>& bot : Manager->Roster->SpawnedBots())
      names += format("{}{}:{}", names.empty() ? "" : " ", bot->DisplayName(), bot->TeamIndex());
    return names;
  }
};
static const std::string everywhere =
    R"("Mode": "Deathmatch", "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Alpha/2", "/Bravo/0", "/Bravo/1"])";

TEST_F(MatchRosterTest, FillsEachTeamAsFarAsItsSpawnPointsReach) {
  // With a blank name in each preset, the bots are called by team and number instead.
  for (BotEquipmentPreset& preset : Presets()) preset.Name = " ";
  // Alpha wants 3 and the player is its first, so bots 2 and 3 are added though there are four
  // points. Bravo wants 4, but /Bravo/0 is named twice, /Off is inactive and /Near adds no place
  // of its own, which leaves two.
  Fill(
      R"("Teams": [ { "Name": "Alpha", "ParticipantCount": 3, "SpawnPoints": ["/Alpha/0", "/Alpha/1", "/Alpha/2", "/Alpha/3"] },
                     { "Name": "Bravo", "ParticipantCount": 4, "SpawnPoints": ["/Bravo/0", "/Bravo/0", "/Near", "/Bravo/1", "/Off"] } ])",
      R"({ "name": "Near", "at": [-5.995, 0, 12] }, { "name": "Off", "at": [9, 0, 9], "active": false })");
  EXPECT_EQ(Names(), "Alpha 2:0 Alpha 3:0 Bravo 1:1 Bravo 2:1");
  EXPECT_TRUE(
      Logged.Has("PVP bot spawning: Bravo requests 4 participants, but only 2 unique active spawn points are "
                 "available. The match will continue with up to 2 participants."));
  std::set<const Object*> points;
  for (const Ref<PVPPlayerController>& member : *Manager->Fighters()) points.insert(SpawnPointOf(member).Get());
  // The player and four bots make five; two fighters sharing a point would make the set smaller.
  EXPECT_EQ(points.size(), 5u);

  Wait([&] {
    return std::ranges::all_of(Manager->Roster->SpawnedBots(), [](auto& bot) { return bot->IsOperational(); });
  });
  for (const Ref<PVPPlayerController>& bot : Manager->Roster->SpawnedBots()) {
    EXPECT_LT(Distance(bot->Controlled->Self()->Position(), SpawnPointOf(bot)->Position()), 0.3f) << bot->DisplayName();
    // Alpha looks along +z and Bravo along -z, so the factor makes both positive. 0.9 allows a
    // turn of about 25 degrees.
    EXPECT_GT(bot->Controlled->Self()->Forward().z * (bot->TeamIndex() == 0 ? 1 : -1), 0.9f);
    EXPECT_TRUE(bot->Bot->Loadout->FirstWeapon);
  }
}

TEST_F(MatchRosterTest, WithoutTeamsEverybodyIsAnEnemy) {
  // The count of 5 includes the player, so four bots have to share two names. Which of them comes
  // first is left open, hence the two accepted orders.
  Presets().resize(2);
  Kits().Others.clear();
  Fill(everywhere + R"(, "DeathmatchParticipantCount": 5)");
  const std::string one = Names(), other = "Gravel:-1 Wisp:-1 Gravel:-1 Wisp:-1";  // never the same twice in a row
  EXPECT_TRUE(one == other || one == "Wisp:-1 Gravel:-1 Wisp:-1 Gravel:-1") << one;
  const auto& bots = Manager->Roster->SpawnedBots();
  EXPECT_TRUE(Manager->AreEnemies(bots[0].Get(), bots[1].Get()) && Manager->IsCharacterInMatch(bots[0].Get()));
}

TEST_F(MatchRosterTest, NobodyHasAnothersNameOrFaceEvenIfHeWearsTheSame) {
  std::set<std::string> all;
  for (const BotEquipmentPreset& preset : Presets()) all.insert(preset.Name);
  for (const BotProfile& other : Kits().Others) all.insert(other.Name);
  // Two full teams without the player are all the bots there can be, and the set has dropped
  // repeated names. This has to be counted before the presets are cut down below.
  EXPECT_GE(all.size(), 2u * PVPConfig::FullTeam - 1);

  // Two presets can't name seven bots, and one of them now bears the player's name, so the
  // remaining names and faces must come from elsewhere.
  Presets().resize(2);
  Presets()[0].Name = "Player";  // as the player is called here
  Fill("");
  std::set<std::string> names{Me->DisplayName()};
  std::set<const Texture*> faces;
  for (const Ref<PVPPlayerController>& bot : Manager->Roster->SpawnedBots()) {
    PvpPlayerProfile profile;
    Manager->Roster->TryGetBotProfile(bot.Get(), profile);
    names.insert(profile.Nickname);
    faces.insert(profile.Avatar.Get());
  }
  // Seven bots and the player; faces are gathered from the bots alone, hence 7 below.
  EXPECT_EQ(names.size(), 8u) << Names();
  EXPECT_EQ(faces.size(), 7u);
}

TEST_F(MatchRosterTest, TakesOverWhomTheSearchFound) {
  PVPConfigStorage::Load();
  // The player is put in team 1, so his teammates join him there and the enemies become team 0.
  PVPConfigStorage::Config()->Teammates = {{"Ann", nullptr}, {"Ben", nullptr}};
  PVPConfigStorage::Config()->Enemies = {{"Cat", nullptr}, {"Dan", nullptr}, {"Eve", nullptr}};
  Fill(R"("PlayerTeamIndex": 1)");
  EXPECT_EQ(Names(), "Cat:0 Dan:0 Eve:0 Ann:1 Ben:1");
  EXPECT_EQ(Manager->GetCharacterTeam(Me.Get()), 1);
  EXPECT_FALSE(Manager->AllowBotGrenadeThrows);

  // Growing the list to five adds two blank profiles, more enemies than the level has slots for.
  // The match then doesn't start at all, rather than leave somebody out.
  PVPConfigStorage::Config()->Enemies.resize(5);
  Fill("");
  EXPECT_TRUE(Logged.Has("PVP bot spawning: the scene must have a spawn slot for every matchmaking bot."));
  EXPECT_EQ(Manager->State(), States::None);
}

TEST_F(MatchRosterTest, SaysWhyItCantBeFilled) {
  const std::string twin =
      R"({ "name": "Twin", "components": [ { "type": "PVPPlayerController", "Controlled": "/Player" } ] })";
  // Spoil runs before the level is opened and changes the loaded assets, for troubles that the
  // manager's settings can't express.
  struct Case {
    std::string Set, Objects, Error;
    std::function<void()> Spoil = [] {};
  };
  const std::string nothing = R"({ "name": "Nothing" })";
  std::vector<BotEquipmentPreset>& presets = Presets();
  for (const Case& each :
       {Case{R"("ScenePlayer": null)", twin,
             "assign ScenePlayer explicitly when the roster contains multiple players."},
        {R"("ScenePlayer": "/Bot")", R"({ "name": "Bot", "template": "match/enemy" })",
         "ScenePlayer must reference an existing non-bot controller in this scene."},
        {R"("PlayerTeamIndex": 2)", nothing, "PlayerTeamIndex must reference a team with room for the scene player."},
        {everywhere + R"(, "DeathmatchParticipantCount": 0)", nothing,
         "DeathmatchParticipantCount is smaller than the existing roster."},
        {R"("AllyBotPrefab": null)", nothing,
         "AllyBotPrefab must be an active bot prefab with HBotHandler, start module and PVP controllers."},
        {R"("EnemyBotPrefab": "/Bot")", R"({ "name": "Bot", "template": "match/enemy" })",
         "EnemyBotPrefab must be an active bot prefab with HBotHandler, start module and PVP controllers."},
        {R"("EquipmentPresets": null)", nothing,
         "assign EquipmentPresets with at least one preset containing a primary weapon."},
        {R"("Teams": [ { "SpawnPoints": ["/Alpha/0", "/Alpha/1"] }, { "SpawnPoints": ["/Alpha/0", "/Alpha/1"] } ])",
         nothing, "spawn pools overlap or cannot hold all configured participants."},
        {"", nothing, "Wisp: assign a primary WeaponDataSO with a valid weapon prefab.",
         [&] { presets[1].Equipment.PrimaryWeaponData = nullptr; }},
        {"", nothing, "Gravel: assign a grenade WeaponDataSO with a valid weapon prefab.", [&] {
           // Nothing is restored between the cases: Wisp still lacks the primary weapon that the
           // case before took away. Gravel is named all the same, because his preset comes first.
           presets[0].Equipment.GrenadeData = Assets::Load<WeaponDataSO>("match/weapons/grenade"),
           presets[0].Equipment.GrenadeData->Prefab = nullptr;
         }}}) {
    // A new catcher for each case, so that a message from an earlier one can't pass for this
    // one's.
    LogCatcher log;
    each.Spoil();
    Fill(each.Set, each.Objects);
    EXPECT_TRUE(log.Has("PVP bot spawning: " + each.Error)) << each.Error;
    // A refusal is complete: no state, no bots, and not even the object that would hold them.
    EXPECT_EQ(Manager->State(), States::None) << each.Error;
    EXPECT_TRUE(Manager->Roster->SpawnedBots().empty());
    EXPECT_EQ(Scenes::FindObject("/Level/PVP Spawned Bots"), nullptr);
  }
}

TEST_F(MatchRosterTest, ASpawnPointMustLieNearTheGround) {
  // The two heights lie on either side of the 0.5 m limit. Each check below compares a finding
  // with the side it belongs to: at 0.4 he stands at the point and nothing is logged, at 0.6 it is
  // the other way round.
  for (float height : {0.4f, 0.6f}) {
    LogCatcher log;
    OpenAlone(R"("Mode": "Deathmatch", "SpawnPoints": ["/Here"], "Participants": [ { "Controller": "/Player" } ])",
              format(R"({{ "name": "Here", "at": [9, {}, 9] }})", height));
    RunFor(0.1f);
    EXPECT_EQ(Distance(He->Self()->Position(), {9, 0, 9}) < 0.2f, height < 0.5f);
    EXPECT_EQ(log.Has("PVP: cannot place 'Player' at spawn 'Here' ((9.000, 0.600, 9.000)): no matching NavMesh sample "
                      "accepted within "
                      "0.500 m."),
              height > 0.5f);
    EXPECT_EQ(log.Has("Nearest matching NavMesh within 5.000 m"), height > 0.5f);
    EXPECT_EQ(Manager->State(), States::Run);  // the match goes on either way
  }
}

TEST_F(MatchRosterTest, EverybodySetsOutForHisFirstCover) {
  Fill(R"("Targets": ["/Middle"])");
  std::set<std::string> arrived;  // the first may set out again before the last comes
  Wait([&] {
    // Collecting names is enough to count people, since no two fighters of a match share one.
    for (const auto& each : *Manager->Fighters())
      if (each->IsStationaryInCover()) arrived.insert(each->DisplayName());
    return arrived.size() == 8;
  });
  EXPECT_EQ(Me->StartingPlacementStatus, "Starting waypoint assigned");
}

TEST_F(MatchRosterTest, FriendAndFoeGrowWithThePlayersGear) {
  struct Figures {
    float Health, Damage;
  };
  // Returns plain numbers, because the next call opens another match and this bot is gone with it.
  auto play = [this] {
    Fill("");
    const PVPPlayerController& bot = *Manager->Roster->SpawnedBots().front();
    // The weapon in hand is read without a null check, so the bot has to be ready first.
    Wait([&] { return bot.IsOperational(); });
    return Figures{bot.Controlled->Health()->MaxHealth(),
                   bot.Controlled->WeaponController->Context.Weapon->DamageMultiplier};
  };
  const Figures before = play();
  // The saved gear is kept from one match to the next, so the second play differs from the first
  // in nothing but these two pieces.
  Saved->SetItemToSlot("Weapon_AKM", EquipmentSlotTypes::Main);
  Saved->SetOutfit("Outfit_Bulwark", OutfitTypes::BodyArmor);
  const Figures after = play();
  EXPECT_GT(after.Health, before.Health * 1.2f);
  EXPECT_GT(after.Damage, before.Damage * 1.2f);
}

TEST_F(MatchRosterTest, NoFriendsGrenadeKillsThePlayerAtOnce) {
  int grenades = 0;
  for (int match = 0; match < 5; ++match) {  // what they carry is drawn by lot
    Fill("");
    Wait([&] {
      return std::ranges::all_of(Manager->Roster->SpawnedBots(), [](auto& bot) { return bot->IsOperational(); });
    });
    for (const Ref<PVPPlayerController>& bot : Manager->Roster->SpawnedBots()) {
      Weapon_BotGrenade* grenade = bot->Bot->Loadout->GrenadeWeapon.Get();
      // The player is in team 0 here, so only grenades of his own side are tried.
      if (!grenade || bot->TeamIndex() != 0) continue;
      ++grenades;
      bot->Controlled->EquipController->ForceSelectWeapon(grenade);
      // He is revived before each blow, or the damage of several grenades would add up.
      Health->Revival();
      Health->OnDamage(Blow(70 * grenade->DamageMultiplier));  // match/weapons/grenade
      EXPECT_TRUE(Health->IsAlive()) << bot->DisplayName();
    }
  }
  // Had no friend drawn a grenade in five matches, the loop would have checked nothing.
  EXPECT_GT(grenades, 0);
}

TEST_F(MatchRosterTest, ADeadBotIsReplacedAsHimself) {
  Fill(R"("EnableBotRespawn": true)");
  Wait([&] {
    return std::ranges::all_of(Manager->Roster->SpawnedBots(), [](auto& bot) { return bot->IsOperational(); });
  });
  // The last in the list belongs to the second team, as the check of the team index below
  // confirms.
  const Ref<PVPPlayerController> old = Manager->Roster->SpawnedBots().back();
  const std::string name = old->DisplayName();
  // Noted while he lives, for his controller is destroyed by the time the places are compared.
  const Ref<Object> place = SpawnPointOf(old);
  // The record is asked for by controller, and the replacement is a new one. Seven kills that
  // nobody made show that the old record was handed on.
  Manager->Deaths->GetOrCreateMatchStats(old.Get())->Kills = 7;
  Kill(old);
  const double died = Clock::Real();
  Wait([&] { return Manager->Roster->SpawnedBots().back() != old; });
  EXPECT_NEAR(Clock::Real() - died, 3, 0.1);
  const Ref<PVPPlayerController> next = Manager->Roster->SpawnedBots().back();
  Wait([&] { return next->IsOperational(); });
  // A Ref to a destroyed object tests false, so the old body hasn't been left behind.
  EXPECT_FALSE(old);
  EXPECT_EQ(next->DisplayName(), name);
  EXPECT_EQ(next->TeamIndex(), 1);
  EXPECT_EQ(SpawnPointOf(next), place);
  EXPECT_EQ(Manager->Deaths->GetMatchStats(next.Get()).Kills, 7);
  EXPECT_EQ(Manager->Deaths->GetMatchStats(next.Get()).Deaths, 1);
  EXPECT_EQ(Manager->Fighters()->size(), 8u);
  Kill(next);  // and again
  Wait([&] { return Manager->Roster->SpawnedBots().back() != next; });
  // The count goes on from the first death, so the record survives more than one change of
  // controller.
  EXPECT_EQ(Manager->Deaths->GetMatchStats(Manager->Roster->SpawnedBots().back().Get()).Deaths, 2);
}

TEST_F(MatchRosterTest, OneWhoIsGoneComesBackWhenHisPlaceIsThere) {
  Fill(R"("EnableBotRespawn": true, "RespawnDelay": -1)");
  Wait([&] {
    return std::ranges::all_of(Manager->Roster->SpawnedBots(), [](auto& bot) { return bot->IsOperational(); });
  });
  const Ref<PVPPlayerController> old = Manager->Roster->SpawnedBots()[0];
  const Ref<Object> place = SpawnPointOf(old);
  place->SetActive(false);
  Kill(old);
  // Removes him at once, so that neither his body nor his point is there when his return is due.
  Object::DestroyNow(old->Self());
  RunFor(1);
  // His entry stays in the list as an empty Ref. The others keep their index, and he comes back at
  // his own.
  EXPECT_FALSE(Manager->Roster->SpawnedBots()[0]);
  place->SetActive(true);
  Wait([&] { return Manager->Roster->SpawnedBots()[0] && Manager->Roster->SpawnedBots()[0]->IsOperational(); });
  Manager->WinLevel();
  Kill(Manager->Roster->SpawnedBots()[1]);
  RunFor(1);
  EXPECT_FALSE(Manager->Roster->SpawnedBots()[1]->IsAlive());  // nobody comes back after the end
}

TEST_F(MatchRosterTest, NobodyIsPlacedInAMatchThatIsOver) {
  Fill(R"("EnableBotRespawn": true, "RespawnDelay": 0, "Targets": ["/Middle"])");
  // Refers to the roster's own list, so bots[0] becomes the new fighter as soon as he is put
  // there.
  const auto& bots = Manager->Roster->SpawnedBots();
  Wait([&] { return std::ranges::all_of(bots, [](auto& bot) { return bot->IsOperational(); }); });
  const Ref<PVPPlayerController> old = bots[0];
  Kill(old);
  Wait([&] { return bots[0] != old; });
  Manager->WinLevel();  // the next one is still drawing a weapon
  RunFor(2);
  // Two seconds are left for whatever was still under way; a late attempt to place him would show
  // in the log as rejected.
  EXPECT_FALSE(Logged.Has("rejected"));
}
