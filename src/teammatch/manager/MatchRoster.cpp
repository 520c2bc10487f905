/*
 * Settles who fights in a match: finds the scene's one player, works out how many places are still
 * free, fills them from prefabs, and swaps dead fighters for fresh copies while the match runs.
 * PrepareBotSpawnRoster goes first, because the spawn plan counts on from the participants it
 * stores in the match. SpawnConfiguredBots then checks everything, makes the fighters under a
 * switched-off root and turns them on together. What it notes about each in _botSpawns (prefab,
 * profile, equipment, point) is what a replacement is made from later. QueueBotRespawn merely
 * writes a time into that record, and TickBotRespawns acts on it.
 */
#include "teammatch/manager/MatchRoster.h"

#include <ranges>

#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/health/Helmet.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "player/loadout/SavedEquipment.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchSpawns.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "weapons/base/WeaponDataSO.h"

// The player's health and main weapon's damage a second for which the computer's fighters are authored. As these grow,
// so do the damage and the health of all of them, friend and foe.
constexpr float AuthoredForHealth = 100, AuthoredForDamage = 216;

// --- the roster ---
bool MatchRoster::FailSpawning(const std::string& problem) {
  // The result is false whatever the problem, so a caller can log and give up in one statement.
  // LimitParticipantsToSpawnCapacity ignores it, as its problem doesn't stop the match.
  Log::Error("PVP bot spawning: " + problem, &_match);
  return false;
}

// Works on a copy of the roster and stores it at the end, so a failure leaves Participants as they
// were. ScenePlayer may already have been filled in by then.
bool MatchRoster::PrepareBotSpawnRoster() {
  std::vector<Participant> roster = _match.Everybody();

  // Whoever has a body, is active in this scene, isn't driven by the computer and doesn't belong
  // to another match.
  auto isCandidate = [this](const PVPPlayerController* fighter) {
    return fighter && fighter->Self()->Scene() == _match.Self()->Scene() && fighter->EnabledAndActive() &&
           !fighter->IsBot() && !fighter->Get<HBotHandler>() && fighter->Controlled &&
           (!fighter->Manager || fighter->Manager == &_match);
  };
  // Finding nobody counts as success here, so that the search can go on from the roster to the
  // whole scene. Only a second candidate fails, since there is no telling which of them is meant.
  auto takeTheOnly = [&](const auto& fighters, const char* where) {
    for (PVPPlayerController* fighter : fighters) {
      if (!isCandidate(fighter)) continue;
      if (_match.ScenePlayer)
        return FailSpawning(format("assign ScenePlayer explicitly when the {} contains multiple players.", where));
      _match.ScenePlayer = fighter;
    }
    return true;
  };
  const auto listed = roster | std::views::transform([](const Participant& each) { return each.Controller.Get(); });
  if (!_match.ScenePlayer && !takeTheOnly(listed, "roster")) return false;
  if (!_match.ScenePlayer && !takeTheOnly(Scenes::FindAll<PVPPlayerController>(), "scene")) return false;
  // Catches both a player assigned by hand who doesn't qualify and the null that is left when
  // neither search found anybody.
  if (!isCandidate(_match.ScenePlayer.Get()))
    return FailSpawning("ScenePlayer must reference an existing non-bot controller in this scene.");
  const bool teams = _match.Mode == PVPmanager::MatchMode::TeamDeathmatch;
  if (teams && (_match.PlayerTeamIndex < 0 || _match.PlayerTeamIndex >= int(_match.Teams.size()) ||
                _match.Teams[size_t(_match.PlayerTeamIndex)].ParticipantCount <= 0))
    return FailSpawning("PlayerTeamIndex must reference a team with room for the scene player.");
  auto player = std::find_if(roster.begin(), roster.end(), [this](const Participant& participant) {
    return participant.Controller == _match.ScenePlayer;
  });
  // The insertion may move the whole vector, so the iterator has to be taken anew from its result
  // before the team is written through it.
  if (player == roster.end()) player = roster.insert(player, {_match.ScenePlayer});
  player->PreferredTeamIndex = teams ? _match.PlayerTeamIndex : -1;
  _match.Participants = roster;
  _match.ScenePlayer->Manager = &_match;
  return true;
}

// Slots are numbered on from those already present. With 1 participant, 8 wanted and 6 spawn
// points, the limit is 6 and the plan gets numbers 2 to 6, five fighters.
bool MatchRoster::TryBuildBotSpawnPlan(std::vector<BotSpawnSlot>& plan) {
  plan.clear();
  if (_match.Mode == PVPmanager::MatchMode::Deathmatch) {
    const int present = int(_match.Participants.size());
    // More participants than wanted is an error, whereas too few spawn points just shorten the
    // plan.
    if (_match.DeathmatchParticipantCount < present)
      return FailSpawning("DeathmatchParticipantCount is smaller than the existing roster.");
    const int limit =
        LimitParticipantsToSpawnCapacity(_match.SpawnPoints, _match.DeathmatchParticipantCount, "Deathmatch");
    for (int number = present + 1; number <= limit; ++number) plan.push_back({-1, number, false});
    return true;
  }
  for (int index = 0; index < int(_match.Teams.size()); ++index) {
    const PVPmanager::TeamDefinition& team = _match.Teams[size_t(index)];
    if (team.ParticipantCount <= 0) continue;
    const int limit = LimitParticipantsToSpawnCapacity(team.SpawnPoints, team.ParticipantCount, team.Name);
    // Without teams every slot is an enemy's; here those of the player's own team become allies,
    // which later decides the prefab and the matchmaking list.
    for (int number = _match.GetTeamMemberCount(index) + 1; number <= limit; ++number)
      plan.push_back({index, number, index == _match.PlayerTeamIndex});
  }
  return true;
}

int MatchRoster::LimitParticipantsToSpawnCapacity(const std::vector<Ref<Object>>& pool, int requested,
                                                  const std::string& label) {
  const int count = MatchSpawns::Capacity(pool);
  if (count < requested)
    FailSpawning(
        format("{0} requests {1} participants, but only {2} unique active spawn points are available. The "
               "match will continue with up to {2} participants.",
               label, requested, count));
  return std::min(requested, count);
}

// --- making the computer's fighters ---
bool MatchRoster::SpawnConfiguredBots(const PVPConfig* config) {
  // Whatever can be checked beforehand is checked before the first object is made. After that, a
  // missing spawn point is the one failure handled, and CancelBotSpawning undoes the work.
  std::vector<BotSpawnSlot> plan;
  if (!TryBuildBotSpawnPlan(plan)) return false;
  const size_t allies = size_t(std::count_if(plan.begin(), plan.end(), [](const auto& slot) { return slot.Ally; }));
  const bool matchmaking = config && config->HasMatchmakingRoster();
  // The loop below walks both lists with plain counters and no bounds check, so the sizes must
  // match exactly: 9 slots with 4 allies need 4 teammates and 5 enemies.
  if (matchmaking && (allies != config->Teammates.size() || plan.size() - allies != config->Enemies.size()))
    return FailSpawning("the scene must have a spawn slot for every matchmaking bot.");
  if (plan.empty()) return true;
  if (allies > 0 && !ValidateSpawnPrefab(_match.AllyBotPrefab.Get(), "AllyBotPrefab")) return false;
  if (allies < plan.size() && !ValidateSpawnPrefab(_match.EnemyBotPrefab.Get(), "EnemyBotPrefab")) return false;
  if (!_match.EquipmentPresets || _match.EquipmentPresets->Presets.empty())
    return FailSpawning("assign EquipmentPresets with at least one preset containing a primary weapon.");
  const std::vector<BotEquipmentPreset>& presets = _match.EquipmentPresets->Presets;
  for (const BotEquipmentPreset& preset : presets)
    if (!ValidateEquipmentPreset(preset)) return false;
  // Those who are already in the match get their points before any new fighter can take them.
  for (const Participant& participant : _match.Participants)
    if (!_match.Spawns->TryReserve(participant.Controller.Get()))
      return FailSpawning("spawn pools overlap or cannot hold the existing roster.");

  // Root and staging are both switched off. The root is turned on once everybody is ready, but the
  // staging stays off for good, so a replacement made in the middle of the match can be set up
  // there before it wakes.
  _spawnedBotsRoot = Object::Create("PVP Spawned Bots");
  _spawnedBotsRoot->SetActive(false);
  _spawnedBotsRoot->SetParent(_match.Self());  // at the world's scale, whatever its own is
  _botSpawnStaging = Object::Create("Bot Spawn Staging", _spawnedBotsRoot.Get());
  _botSpawnStaging->SetActive(false);
  // Grows with each new fighter, so that TellApart also sees the names given in this loop. The
  // match gets it only when all have found a point.
  std::vector<Participant> roster = _match.Participants;
  size_t teammate = 0, enemy = 0;
  int index = -1;
  for (const BotSpawnSlot& slot : plan) {
    index = PickBotEquipmentIndex(int(presets.size()), index);
    const BotEquipmentPreset& preset = presets[size_t(index)];
    BotSpawn spawn;
    // Names from presets may repeat and are told apart; matchmaking profiles are used as they
    // come, in the order of their list.
    if (!matchmaking) TellApart(spawn.Profile = CreatePresetProfile(preset, slot), roster);
    else spawn.Profile = slot.Ally ? config->Teammates[teammate++] : config->Enemies[enemy++];
    spawn.Prefab = slot.Ally ? _match.AllyBotPrefab : _match.EnemyBotPrefab;
    spawn.Equipment = preset.Equipment.ToHandlerEquipment();
    Ref<PVPPlayerController> fighter = CreateBot(spawn);
    if (slot.Team >= 0) _match.SetCharacterTeam(fighter, slot.Team);
    // Listed before it asks for a point, so that CancelBotSpawning also covers the one that got
    // none.
    _spawnedBots.push_back(fighter);
    spawn.Point = _match.Spawns->TryReserve(fighter.Get());
    if (!spawn.Point) {
      CancelBotSpawning();
      return FailSpawning("spawn pools overlap or cannot hold all configured participants.");
    }
    spawn.Participant = {fighter, slot.Team};
    roster.push_back(spawn.Participant);
    ActivateBot(fighter.Get(), spawn.Point.Get());
    _botSpawns[fighter] = std::move(spawn);
  }
  _match.Participants = roster;
  _spawnedBotsRoot->SetActive(true);
  return true;
}

// Serves the first filling and the replacements alike. The clone is made below the staging and
// left there without a place; ActivateBot moves it out. It relies on what ValidateSpawnPrefab has
// checked and tests nothing itself.
PVPPlayerController* MatchRoster::CreateBot(const BotSpawn& spawn) {
  HBotHandler* handler = Object::Instantiate(spawn.Prefab.Get(), _botSpawnStaging.Get());
  HumanoidBot* bot = handler->Target.Get();
  PVPPlayerController* fighter = handler->Get<PVPPlayerController>();
  fighter->Manager = &_match;
  fighter->BotHandler = handler;
  fighter->Controlled = bot->Controlled;
  handler->Self()->Name = spawn.Profile.Nickname;
  handler->UseDefaultEquipment = true;
  handler->DefaultEquipment = spawn.Equipment;
  // Handler and bot each hold their own start settings, so both are written and agree.
  handler->StartMode = bot->StartMode = HumanoidBot::StartModes::External;
  handler->StartInitState = bot->StartInitState = HumanoidBot::InitStateTypes::Init;
  handler->StartWayPoint = bot->StartWaypoint = nullptr;
  if (_match.EnableBotRespawn) bot->DropWeaponOnDead = false;
  GrowWithPlayer(*bot);
  return fighter;
}

// Works on a fresh clone, so the growth isn't piled up from one replacement to the next. A player
// with 200 health gives 200 / 100 = 2, and 2 to the power of 0.73 is about 1.66 as the third
// factor. Without a player or saved equipment it is 1.
void MatchRoster::GrowWithPlayer(HumanoidBot& bot) const {
  const PlayerEquipment* gear = _match.Player ? SavedEquipment() : nullptr;
  constexpr float Felt = 0.73f;  // they also meet each other, and mustn't fall sooner than in the player's first match
  bot.ApplyDifficulty(1, 1, gear ? std::pow(float(gear->GetTotalPlayerHealth()) / AuthoredForHealth, Felt) : 1);
  bot.HealthController->SetInitialHealth(bot.HealthController->MaxHealth() * HealthGrowth());
}

// Grows in proportion: a main weapon of 432 damage a second gives 2, and one of 108 gives 0.5, so
// a weak gun also makes the fighters weaker. An empty slot, an item that isn't a weapon or a
// damage of zero gives 1.
float MatchRoster::HealthGrowth() const {
  const PlayerEquipment* gear = _match.Player ? SavedEquipment() : nullptr;
  if (!gear) return 1;
  Ref<ItemDataSO> item;
  ItemsRepository::GetFromKey(gear->GetItemFromSlot(EquipmentSlotTypes::Main), item);
  const auto* weapon = dynamic_cast<const WeaponDataSO*>(item.Get());
  return weapon && weapon->GetDPS() > 0 ? float(weapon->GetDPS()) / AuthoredForDamage : 1;
}

// The pose comes first: for a replacement the root is already on, so leaving the staging is what
// wakes it, and it should wake in its place.
void MatchRoster::ActivateBot(PVPPlayerController* controller, const Object* spawn) {
  controller->Self()->SetPose(spawn->Position(), spawn->Rotation());
  controller->Self()->SetParent(_spawnedBotsRoot.Get());
}

// Teams and points are given back while the list still tells who had them. Destroying the root is
// enough for the objects, as the fighters hang below it or below its staging.
void MatchRoster::CancelBotSpawning() {
  for (const Ref<PVPPlayerController>& fighter : _spawnedBots) {
    _match.SetCharacterTeam(fighter, -1);
    _match.Spawns->Release(fighter);
  }
  _spawnedBots.clear();
  _botSpawns.Clear();
  if (_spawnedBotsRoot) Object::Destroy(_spawnedBotsRoot.Get());
  _spawnedBotsRoot = _botSpawnStaging = nullptr;
}

// By chance, but never the same twice in a row.
int MatchRoster::PickBotEquipmentIndex(int count, int previous) {
  // With a single preset there is nothing to alternate with, so it is repeated.
  if (count < 2) return 0;
  if (previous < 0 || previous >= count) return Random::Range(0, count);
  // Draws from one fewer and skips over the previous one, which keeps the others equally likely.
  // With 4 presets and previous 1, a draw of 0 stays 0, 1 becomes 2 and 2 becomes 3.
  const int pick = Random::Range(0, count - 1);
  return pick >= previous ? pick + 1 : pick;
}

// The preset's name without the white space around it, or, if nothing is left, a made-up one such
// as "Player 3".
PvpPlayerProfile MatchRoster::CreatePresetProfile(const BotEquipmentPreset& preset, const BotSpawnSlot& slot) const {
  const size_t first = preset.Name.find_first_not_of(" \t\r\n"), last = preset.Name.find_last_not_of(" \t\r\n");
  if (first != std::string::npos) return {preset.Name.substr(first, last - first + 1), preset.Avatar};
  return {format("{} {}", slot.Team < 0 ? "Player" : _match.GetTeamName(slot.Team), slot.Number), preset.Avatar};
}

// Nobody is called as somebody in the roster is while there are other names; a face of its own comes with each.
void MatchRoster::TellApart(PvpPlayerProfile& profile, const std::vector<Participant>& roster) const {
  // The roster is searched anew for every name tried, so a spare name that was handed out earlier
  // counts as taken too.
  auto isTaken = [&](const std::string& name) {
    return std::ranges::any_of(roster, [&](const auto& each) { return each.Controller->DisplayName() == name; });
  };
  if (!isTaken(profile.Nickname)) return;
  const std::vector<BotProfile>& others = _match.EquipmentPresets->Others;
  const auto other = std::ranges::find_if(others, [&](const BotProfile& each) { return !isTaken(each.Name); });
  if (other != others.end()) profile = {other->Name, other->Avatar};
}

// Guards what CreateBot and the first activation take for granted.
bool MatchRoster::ValidateSpawnPrefab(const HBotHandler* prefab, const char* label) {
  const HumanoidBot* bot = prefab ? prefab->Target.Get() : nullptr;
  const Humanoid* body = bot ? bot->Controlled.Get() : nullptr;
  // A body is found only through a prefab and its bot, so once it is there, the rest of the
  // condition may use both. Prefab and bot must be active themselves, or switching on the root
  // wouldn't wake their clones.
  if (!body || !prefab->Self()->IsTemplate() || !prefab->Self()->ActiveSelf() || !bot->Self()->ActiveSelf() ||
      !bot->Loadout || !dynamic_cast<const HumanoidBotStartModule*>(bot->InitState.Get()) ||
      !prefab->Get<PVPPlayerController>() || !prefab->Get<PVPFakePlayerAI>())
    return FailSpawning(std::string(label) +
                        " must be an active bot prefab with HBotHandler, start module and PVP controllers.");
  const auto* motion = dynamic_cast<const HumanoidMotionNav*>(body->Motion.Get());
  if (!prefab->Get<PVPPlayerController>()->WaypointPrefab || !motion || !motion->Agent || !body->Inventory ||
      body->Inventory->SlotsCount() < 2)
    return FailSpawning(std::string(label) + " needs navigation, a waypoint prefab and at least two inventory slots.");
  return true;
}

// The primary weapon is a must. A grenade or a piece of outfit may be left out, but one that is
// given needs its prefab.
bool MatchRoster::ValidateEquipmentPreset(const BotEquipmentPreset& preset) {
  auto isValid = [](const Ref<WeaponDataSO>& weapon) {
    return weapon && weapon->Prefab && weapon->Prefab->IsTemplate() && weapon->Prefab->Get<Weapon>();
  };
  const BotEquipmentData& kit = preset.Equipment;
  if (!isValid(kit.PrimaryWeaponData))
    return FailSpawning(preset.Name + ": assign a primary WeaponDataSO with a valid weapon prefab.");
  if (kit.GrenadeData && !isValid(kit.GrenadeData))
    return FailSpawning(preset.Name + ": assign a grenade WeaponDataSO with a valid weapon prefab.");
  for (const Ref<OutfitDataSO>& outfit : {kit.Headgear, kit.BodyArmor, kit.Pants, kit.Boots})
    if (outfit && !outfit->Prefab)
      return FailSpawning(format("{}: outfit '{}' needs a prefab.", preset.Name, outfit->Key));
  return true;
}

// The profile is overwritten either way, and comes back empty for somebody who wasn't made here,
// such as the player.
bool MatchRoster::TryGetBotProfile(const PVPPlayerController* controller, PvpPlayerProfile& profile) const {
  const BotSpawn* spawn = controller ? _botSpawns.Find(controller) : nullptr;
  profile = spawn ? spawn->Profile : PvpPlayerProfile();
  return spawn;
}

// --- replacing the dead ---
void MatchRoster::QueueBotRespawn(PVPPlayerController* character) {
  // Who has no record here, such as the player, is passed over. A negative delay counts as none,
  // and queueing again starts the wait anew.
  BotSpawn* spawn = _botSpawns.Find(character);
  if (spawn && _match.EnableBotRespawn && _match.State() == LevelManager::States::Run)
    spawn->RespawnAt = Clock::Real() + std::max(_match.RespawnDelay, 0.f);
}

// A finite time doubles as the mark of being queued. It stays finite after the delay has passed,
// so a fighter who waits for its point to open is still pending.
bool MatchRoster::IsBotRespawnPending(Ref<PVPPlayerController> character) const {
  const BotSpawn* spawn = _botSpawns.Find(character);
  return spawn && _match.EnableBotRespawn && _match.State() == LevelManager::States::Run &&
         std::isfinite(spawn->RespawnAt);
}

void MatchRoster::TickBotRespawns() {
  if (!_match.EnableBotRespawn || _match.State() != LevelManager::States::Run) return;
  for (size_t i = 0; i < _spawnedBots.size(); ++i) {
    // A copy, because this entry of the list is overwritten below while the old reference is still
    // needed as a key.
    const Ref<PVPPlayerController> old = _spawnedBots[i];
    BotSpawn* known = _botSpawns.Find(old);
    // Whoever isn't queued has an infinite time, and so is never due.
    if (!known || Clock::Real() < known->RespawnAt) continue;
    const int team = known->Participant.PreferredTeamIndex;
    // A replacement returns to the very point of its predecessor. While that isn't open, the
    // record stays as it is and the next tick tries again.
    if (!_match.Spawns->IsOpenTo(team, known->Point)) continue;

    // Copied out, since the record behind `known` is erased further down, before the new one is
    // stored.
    BotSpawn spawn = *known;
    Ref<PVPPlayerController> replacement = CreateBot(spawn);
    _match.Deaths->TransferMatchStats(old, replacement.Get());
    // The old fighter may be gone by now; then just its records pass to the replacement.
    if (old) {
      if (const Humanoid* body = old->Controlled.Get()) {  // it goes too, and so does the helmet that was shot off
        const HumanoidBodySetup* looks = body->Body->BodyConfig.Get();
        const HBot_Helmet* helmet = looks ? looks->Helmet.Get() : nullptr;
        // Body and helmet may hang elsewhere in the scene. Put below the old fighter, they are
        // destroyed along with it.
        for (Object* part : {body->Self(), helmet ? helmet->Self() : nullptr})
          if (part && !part->IsBelow(old->Self())) part->SetParent(old->Self());
      }
      old->Self()->SetActive(false);
      Object::Destroy(old->Self());
    }
    _match.SetCharacterTeam(old, -1);
    if (_match.Mode == PVPmanager::MatchMode::TeamDeathmatch) _match.SetCharacterTeam(replacement, team);
    // Both hold the same point, so the old one has to let go before the new one can have it.
    _match.Spawns->Release(old);
    _match.Spawns->Reserve(replacement, spawn.Point);
    _botSpawns.Erase(old);
    for (Participant& participant : _match.Participants)
      if (participant.Controller.Id() == old.Id()) participant.Controller = replacement;
    spawn.Participant.Controller = replacement;
    // The copy still carries the time that has just passed. Left in, it would have the replacement
    // replaced at the next tick.
    spawn.RespawnAt = INFINITY;
    _botSpawns[replacement] = spawn;
    // Takes over the same place in the list, so its length doesn't change under the loop.
    _spawnedBots[i] = replacement;
    // Woken only now that team, point, roster and record all name the replacement.
    ActivateBot(replacement.Get(), spawn.Point.Get());
    _match.Spawns->PlaceParticipant(spawn.Participant);
  }
}
