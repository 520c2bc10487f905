#include "teammatch/manager/MatchRoster.h"

#include <ranges>

#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/health/Helmet.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "engine/navigation/NavAgent.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "player/loadout/SavedEquipment.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "weapons/base/WeaponDataSO.h"

using engine::NavFilter;
using engine::Navigation;

constexpr float WidestSample = 5;  // metres
constexpr int SmallTeam = 4;
// The player for whom the computer's fighters are authored. As his health and his main weapon's damage a second grow,
// so do the damage and the health of all of them, friend and foe.
constexpr float AuthoredForHealth = 100, AuthoredForDamage = 216;

// --- spawn points ---
static bool IsUsable(const Ref<Object>& point) { return point && point->Active(); }

static bool IsSamePoint(const Ref<Object>& a, const Ref<Object>& b) {
  return a && b && (a == b || (a->Position() - b->Position()).SqrLength() <= 0.0001f);
}

static bool Holds(const std::vector<Ref<Object>>& points, const Ref<Object>& point) {
  return std::any_of(points.begin(), points.end(), [&](const Ref<Object>& each) { return IsSamePoint(each, point); });
}

static std::vector<Ref<Object>> DistinctUsable(const std::vector<Ref<Object>>& pool) {
  std::vector<Ref<Object>> points;
  for (const Ref<Object>& point : pool)
    if (IsUsable(point) && !Holds(points, point)) points.push_back(point);
  return points;
}

// --- placing a fighter ---
static std::string Spelled(Vec3 place) { return format("({:.3f}, {:.3f}, {:.3f})", place.x, place.y, place.z); }

// The ground may slope: look near first, then wide, but take only what is near.
static bool TrySampleSpawnPosition(Vec3 position, float navMeshTolerance, const NavFilter& filter, Vec3& found) {
  const float tolerance = std::max(navMeshTolerance, 0.01f);
  auto isNear = [&] { return Distance(found, position) <= tolerance; };
  if (Navigation::Sample(position, tolerance, found, filter) && isNear()) return true;
  return tolerance < WidestSample && Navigation::Sample(position, WidestSample, found, filter) && isNear();
}

static std::string DescribeSpawnNavMeshFailure(Vec3 position, float navMeshTolerance, const NavFilter& filter) {
  const float radius = std::max(navMeshTolerance, WidestSample);
  Vec3 found;
  if (Navigation::Sample(position, radius, found, filter))
    return format(
        "Nearest matching NavMesh within {:.3f} m: {}, distance={:.3f} m, verticalOffset={:.3f} m, "
        "horizontalOffset={:.3f} m.",
        radius, Spelled(found), Distance(found, position), std::abs(found.y - position.y),
        (found - position).Flat().Length());
  if (Navigation::Sample(position, navMeshTolerance, found, {filter.AgentType}))
    return "NavMesh exists at the spawn for this agent type, but its area is excluded by the agent's areaMask.";
  if (Navigation::Sample(position, navMeshTolerance, found, {NavFilter::AnyType}))
    return "NavMesh exists at the spawn, but does not match the agent type and area filter.";
  return format("No matching NavMesh found within diagnostic radius {:.3f} m either.", radius);
}

const std::vector<Ref<Object>>& MatchRoster::GetParticipantSpawnPoints(int team) const {
  static const std::vector<Ref<Object>> none;
  if (_match.Mode == PVPmanager::MatchMode::Deathmatch) return _match.SpawnPoints;
  return _match.HasTeams() && team >= 0 && team < int(_match.Teams.size()) ? _match.Teams[size_t(team)].SpawnPoints
                                                                           : none;
}

const Object* MatchRoster::SpawnPointOf(const PVPPlayerController* fighter) const {
  const Ref<Object>* point = _spawnAssignments.Find(fighter);
  return point ? point->Get() : nullptr;
}

Object* MatchRoster::TryReserveSpawn(PVPPlayerController* controller) {
  const std::vector<Ref<Object>>& pool = GetParticipantSpawnPoints(_match.GetCharacterTeam(controller));
  if (const Ref<Object>* held = _spawnAssignments.Find(controller))
    if (IsUsable(*held) && std::find(pool.begin(), pool.end(), *held) != pool.end()) return held->Get();
  _spawnAssignments.Erase(controller);
  std::vector<Ref<Object>> free = DistinctUsable(pool);
  std::erase_if(free, [&](const Ref<Object>& point) {
    return std::any_of(_spawnAssignments.begin(), _spawnAssignments.end(),
                       [&](const auto& entry) { return IsSamePoint(entry.Value, point); });
  });
  if (free.empty()) return nullptr;
  Ref<Object> point = free[size_t(Random::Range(0, int(free.size())))];
  _spawnAssignments[controller] = point;
  return point.Get();
}

// --- the roster ---
bool MatchRoster::FailSpawning(const std::string& problem) {
  Log::Error("PVP bot spawning: " + problem, &_match);
  return false;
}

bool MatchRoster::PrepareBotSpawnRoster() {
  std::vector<Participant> roster = _match.Everybody();

  auto isCandidate = [this](const PVPPlayerController* fighter) {
    return fighter && fighter->Self()->Scene() == _match.Self()->Scene() && fighter->EnabledAndActive() &&
           !fighter->IsBot() && !fighter->Get<HBotHandler>() && fighter->Controlled &&
           (!fighter->Manager || fighter->Manager == &_match);
  };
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
  if (!isCandidate(_match.ScenePlayer.Get()))
    return FailSpawning("ScenePlayer must reference an existing non-bot controller in this scene.");
  const bool teams = _match.Mode == PVPmanager::MatchMode::TeamDeathmatch;
  if (teams && (_match.PlayerTeamIndex < 0 || _match.PlayerTeamIndex >= int(_match.Teams.size()) ||
                _match.Teams[size_t(_match.PlayerTeamIndex)].ParticipantCount <= 0))
    return FailSpawning("PlayerTeamIndex must reference a team with room for the scene player.");
  auto player = std::find_if(roster.begin(), roster.end(), [this](const Participant& participant) {
    return participant.Controller == _match.ScenePlayer;
  });
  if (player == roster.end()) player = roster.insert(player, {_match.ScenePlayer});
  player->PreferredTeamIndex = teams ? _match.PlayerTeamIndex : -1;
  _match.Participants = roster;
  _match.ScenePlayer->Manager = &_match;
  return true;
}

bool MatchRoster::TryBuildBotSpawnPlan(std::vector<BotSpawnSlot>& plan) {
  plan.clear();
  if (_match.Mode == PVPmanager::MatchMode::Deathmatch) {
    const int present = int(_match.Participants.size());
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
    for (int number = _match.GetTeamMemberCount(index) + 1; number <= limit; ++number)
      plan.push_back({index, number, index == _match.PlayerTeamIndex});
  }
  return true;
}

int MatchRoster::LimitParticipantsToSpawnCapacity(const std::vector<Ref<Object>>& pool, int requested,
                                                  const std::string& label) {
  const int count = int(DistinctUsable(pool).size());
  if (count < requested)
    FailSpawning(
        format("{0} requests {1} participants, but only {2} unique active spawn points are available. The "
               "match will continue with up to {2} participants.",
               label, requested, count));
  return std::min(requested, count);
}

// --- making the computer's fighters ---
bool MatchRoster::SpawnConfiguredBots(const PVPConfig* config) {
  std::vector<BotSpawnSlot> plan;
  if (!TryBuildBotSpawnPlan(plan)) return false;
  const size_t allies = size_t(std::count_if(plan.begin(), plan.end(), [](const auto& slot) { return slot.Ally; }));
  const bool matchmaking = config && config->HasMatchmakingRoster();
  if (matchmaking && (allies != config->Teammates.size() || plan.size() - allies != config->Enemies.size()))
    return FailSpawning("the scene must have a spawn slot for every matchmaking bot.");
  if (plan.empty()) return true;
  if (allies > 0 && !ValidateSpawnPrefab(_match.AllyBotPrefab.Get(), "AllyBotPrefab")) return false;
  if (_match.MoreAlliesPrefab && !ValidateSpawnPrefab(_match.MoreAlliesPrefab.Get(), "MoreAlliesPrefab")) return false;
  if (allies < plan.size() && !ValidateSpawnPrefab(_match.EnemyBotPrefab.Get(), "EnemyBotPrefab")) return false;
  if (!_match.EquipmentPresets || _match.EquipmentPresets->Presets.empty())
    return FailSpawning("assign EquipmentPresets with at least one preset containing a primary weapon.");
  const std::vector<BotEquipmentPreset>& presets = _match.EquipmentPresets->Presets;
  for (const BotEquipmentPreset& preset : presets)
    if (!ValidateEquipmentPreset(preset)) return false;
  for (const Participant& participant : _match.Participants)
    if (!TryReserveSpawn(participant.Controller.Get()))
      return FailSpawning("spawn pools overlap or cannot hold the existing roster.");

  _spawnedBotsRoot = Object::Create("PVP Spawned Bots");
  _spawnedBotsRoot->SetActive(false);
  _spawnedBotsRoot->SetParent(_match.Self());  // at the world's scale, whatever its own is
  _botSpawnStaging = Object::Create("Bot Spawn Staging", _spawnedBotsRoot.Get());
  _botSpawnStaging->SetActive(false);
  std::vector<Participant> roster = _match.Participants;
  size_t teammate = 0, enemy = 0;
  std::set<int> taken;
  int index = -1;
  for (const BotSpawnSlot& slot : plan) {
    index = PickPreset(slot, taken, index);
    taken.insert(index);
    const BotEquipmentPreset& preset = presets[size_t(index)];
    BotSpawn spawn;
    if (!matchmaking) TellApart(spawn.Profile = CreatePresetProfile(preset, slot), roster);
    else spawn.Profile = slot.Ally ? config->Teammates[teammate++] : config->Enemies[enemy++];
    spawn.Prefab = slot.Ally ? _match.AllyBotPrefab : _match.EnemyBotPrefab;
    if (slot.Ally && slot.Number > SmallTeam && _match.MoreAlliesPrefab) spawn.Prefab = _match.MoreAlliesPrefab;
    spawn.Equipment = preset.Equipment.ToHandlerEquipment();
    Ref<PVPPlayerController> fighter = CreateBot(spawn);
    if (slot.Team >= 0) _match.SetCharacterTeam(fighter, slot.Team);
    _spawnedBots.push_back(fighter);
    spawn.Point = TryReserveSpawn(fighter.Get());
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

// Two get the same only when no other suits.
int MatchRoster::PickPreset(const BotSpawnSlot& slot, const std::set<int>& taken, int previous) const {
  const std::vector<BotEquipmentPreset>& presets = _match.EquipmentPresets->Presets;
  const int count = int(presets.size());
  const bool isWeak = slot.Ally && slot.Number <= SmallTeam;
  auto suits = [&](int each) { return !taken.contains(each) && (!isWeak || presets[size_t(each)].ForFriends); };
  const bool any = std::ranges::any_of(std::views::iota(0, count), suits);
  int index = previous;
  do index = PickBotEquipmentIndex(count, index);
  while (any && !suits(index));
  return index;
}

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
  handler->StartMode = bot->StartMode = HumanoidBot::StartModes::External;
  handler->StartInitState = bot->StartInitState = HumanoidBot::InitStateTypes::Init;
  handler->StartWayPoint = bot->StartWaypoint = nullptr;
  if (_match.EnableBotRespawn) bot->DropWeaponOnDead = false;
  GrowWithPlayer(*bot);
  HumanoidBotHealth& health = *bot->HealthController;
  health.SetInitialHealth(health.MaxHealth() * Toughness(spawn.Participant.PreferredTeamIndex));
  return fighter;
}

void MatchRoster::GrowWithPlayer(HumanoidBot& bot) const {
  const PlayerEquipment* gear = _match.Player ? SavedEquipment() : nullptr;
  constexpr float Felt = 0.73f;  // they also meet each other, and mustn't fall sooner than in his first match
  bot.ApplyDifficulty(1, 1, gear ? std::pow(float(gear->GetTotalPlayerHealth()) / AuthoredForHealth, Felt) : 1);
  if (!gear) return;
  Ref<ItemDataSO> item;
  ItemsRepository::GetFromKey(gear->GetItemFromSlot(EquipmentSlotTypes::Main), item);
  const auto* weapon = dynamic_cast<const WeaponDataSO*>(item.Get());
  if (weapon && weapon->GetDPS() > 0)
    bot.HealthController->SetInitialHealth(bot.HealthController->MaxHealth() * float(weapon->GetDPS()) /
                                           AuthoredForDamage);
}

float MatchRoster::Toughness(int team) const {
  int behind = 0;
  for (const Ref<PVPPlayerController>& fighter : *_match.Fighters())
    if (const int side = _match.GetCharacterTeam(fighter.Get()); team >= 0 && side >= 0)
      behind += _match.Deaths->GetMatchStats(fighter.Get()).Kills * (side == team ? -1 : 1);
  const int counts = std::max(std::abs(behind) - _match.FreeLead, 0);
  return std::pow(1 + _match.CatchUp, float(behind < 0 ? -counts : counts));
}

void MatchRoster::ActivateBot(PVPPlayerController* controller, const Object* spawn) {
  controller->Self()->SetPose(spawn->Position(), spawn->Rotation());
  controller->Self()->SetParent(_spawnedBotsRoot.Get());
}

void MatchRoster::CancelBotSpawning() {
  for (const Ref<PVPPlayerController>& fighter : _spawnedBots) {
    _match.SetCharacterTeam(fighter, -1);
    _spawnAssignments.Erase(fighter);
  }
  _spawnedBots.clear();
  _botSpawns.Clear();
  if (_spawnedBotsRoot) Object::Destroy(_spawnedBotsRoot.Get());
  _spawnedBotsRoot = _botSpawnStaging = nullptr;
}

// By chance, but never the same twice in a row.
int MatchRoster::PickBotEquipmentIndex(int count, int previous) {
  if (count < 2) return 0;
  if (previous < 0 || previous >= count) return Random::Range(0, count);
  const int pick = Random::Range(0, count - 1);
  return pick >= previous ? pick + 1 : pick;
}

PvpPlayerProfile MatchRoster::CreatePresetProfile(const BotEquipmentPreset& preset, const BotSpawnSlot& slot) const {
  const size_t first = preset.Name.find_first_not_of(" \t\r\n"), last = preset.Name.find_last_not_of(" \t\r\n");
  if (first != std::string::npos) return {preset.Name.substr(first, last - first + 1), preset.Avatar};
  return {format("{} {}", slot.Team < 0 ? "Player" : _match.GetTeamName(slot.Team), slot.Number), preset.Avatar};
}

// Nobody is called as somebody in the roster is while there are other names; a face of its own comes with each.
void MatchRoster::TellApart(PvpPlayerProfile& profile, const std::vector<Participant>& roster) const {
  auto isTaken = [&](const std::string& name) {
    return std::ranges::any_of(roster, [&](const auto& each) { return each.Controller->DisplayName() == name; });
  };
  if (!isTaken(profile.Nickname)) return;
  const std::vector<BotProfile>& others = _match.EquipmentPresets->Others;
  const auto other = std::ranges::find_if(others, [&](const BotProfile& each) { return !isTaken(each.Name); });
  if (other != others.end()) profile = {other->Name, other->Avatar};
}

bool MatchRoster::ValidateSpawnPrefab(const HBotHandler* prefab, const char* label) {
  const HumanoidBot* bot = prefab ? prefab->Target.Get() : nullptr;
  const Humanoid* body = bot ? bot->Controlled.Get() : nullptr;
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

bool MatchRoster::TryGetBotProfile(const PVPPlayerController* controller, PvpPlayerProfile& profile) const {
  const BotSpawn* spawn = controller ? _botSpawns.Find(controller) : nullptr;
  profile = spawn ? spawn->Profile : PvpPlayerProfile();
  return spawn;
}

void MatchRoster::PlaceParticipant(const Participant& participant) {
  if (!participant.Controller || _match.State() == LevelManager::States::End) return;
  PVPPlayerController& fighter = *participant.Controller;
  std::string& status = fighter.StartingPlacementStatus;
  status = "Preparing starting placement";
  fighter.RefreshBotReferences();
  const bool isResolved = !fighter.IsBot() || (fighter.Bot && fighter.Controlled);
  if (isResolved && !fighter.ValidateConfiguration()) {
    status = "Starting placement failed: invalid configuration";
    return;
  }
  const Object* point = TryReserveSpawn(&fighter);
  if (!point) {
    status = "Starting placement failed: no free spawn";
    return Log::Error("PVP: no free active spawn point for participant.", &fighter);
  }
  if (isResolved) fighter.PrepareBotInitialization();
  if (!isResolved || !fighter.IsBotReady()) {
    status = "Waiting for bot initialization";
    _match.StartRoutine(PlaceParticipantWhenReady(participant));
    return;
  }
  fighter.Controlled->Initialize();
  const std::string where = format("'{}' at spawn '{}'", fighter.DisplayName(), point->Name);
  Vec3 ground;
  if (!PutAtSpawn(fighter, *point, where, ground)) return;
  SendToFirstPoint(fighter, ground, where);
  if (!fighter.IsBot()) fighter.Placement->LookFromSpawn();
}

static engine::NavAgent& AgentOf(const PVPPlayerController& fighter) {
  return *dynamic_cast<HumanoidMotionNav&>(*fighter.Controlled->Motion).Agent;
}

bool MatchRoster::PutAtSpawn(PVPPlayerController& fighter, const Object& point, const std::string& where,
                             Vec3& ground) {
  engine::NavAgent& agent = AgentOf(fighter);
  const NavFilter filter{agent.AgentType, agent.Areas};
  const Vec3 place = point.Position();
  auto fail = [&](const char* reason, const std::string& problem, const auto* culprit) {
    fighter.StartingPlacementStatus = std::string("Starting placement failed: ") + reason;
    _spawnAssignments.Erase(&fighter);
    Log::Error("PVP: " + problem, culprit);
    return false;
  };
  if (!agent.EnabledAndActive())
    return fail("NavMeshAgent inactive",
                format("cannot place {} ({}): NavMeshAgent is inactive. Enabled={}, activeInHierarchy={}. "
                       "Starting waypoint search has not run.",
                       where, Spelled(place), agent.Enabled(), agent.Self()->Active()),
                &agent);
  if (!TrySampleSpawnPosition(place, _match.NavMeshTolerance, filter, ground))
    return fail("spawn NavMesh sample rejected",
                format("cannot place {} ({}): no matching NavMesh sample accepted within {:.3f} m. "
                       "AgentTypeID={}, areaMask={}. {} Starting waypoint search has not run.",
                       where, Spelled(place), _match.NavMeshTolerance, filter.AgentType, filter.Areas,
                       DescribeSpawnNavMeshFailure(place, _match.NavMeshTolerance, filter)),
                &point);
  if (agent.OnMesh()) fighter.Controlled->Motion->ForceStop();
  if (!agent.Warp(ground)) return fail("NavMeshAgent warp rejected", "could not place participant at spawn.", &fighter);
  fighter.Controlled->Self()->SetRotation(point.Rotation());
  return true;
}

void MatchRoster::SendToFirstPoint(PVPPlayerController& fighter, Vec3 ground, const std::string& where) {
  std::string& status = fighter.StartingPlacementStatus;
  PVPNavigationResult result;
  if (!_match.Places->TryFindStartingPoint(&fighter, ground, result)) {
    status = "Starting placement failed: no suitable starting waypoint";
    _match.StartRoutine(SendWhenThereIsRoom(&fighter));
    const Object* goal = _match.GoalOf(&fighter, ground);
    return Log::Warning(format("PVP: no suitable starting waypoint for {}, sampled position={}, levelTarget='{}', "
                               "collectedPoints={}. Spawn NavMesh sample and warp succeeded; staying at spawn.",
                               where, Spelled(ground), goal ? goal->Name : "None", _match.NavigationPoints.size()),
                        &fighter);
  }
  if (!fighter.IsBot()) result.HasFacingTarget = false;
  const uint32_t before = fighter.CurrentWaypoint.Id();
  fighter.ApplyNavigation(result);
  if (fighter.CurrentWaypoint.Id() != before) {
    status = "Starting waypoint assigned";
    return;
  }
  status = "Starting placement failed: waypoint application rejected";
  const Humanoid& body = *fighter.Controlled;
  const engine::NavAgent& agent = AgentOf(fighter);
  Log::Error(
      format("PVP: starting waypoint {} was found for {}, but ApplyNavigation rejected it. "
             "CanRequestMovement={}, GoToIgnore={}, MovementCommandsAllowed={}, WaitGoToAction={}, "
             "MotionInProcess={}, agentEnabled={}, isOnNavMesh={}.",
             result.SourcePointId, where, fighter.CanRequestMovement(), body.GoToIgnore, body.MovementCommandsAllowed(),
             body.WaitGoToAction(), body.Motion->InProcess(), agent.Enabled(), agent.OnMesh()),
      &fighter);
}

Routine MatchRoster::PlaceParticipantWhenReady(Participant participant) {
  Ref<PVPPlayerController> fighter = participant.Controller;
  while (fighter) {
    fighter->RefreshBotReferences();
    if (fighter->IsBotReady()) break;
    if (fighter->Controlled && fighter->Controlled->IsInitialized() && !fighter->Controlled->IsAlive()) {
      _spawnAssignments.Erase(fighter);
      co_return;
    }
    if (fighter->EnabledAndActive()) fighter->PrepareBotInitialization();
    co_await NextFrame();
  }
  if (!fighter) co_return;
  if (fighter->EnabledAndActive()) PlaceParticipant(participant);
  else _spawnAssignments.Erase(fighter);
}

// Others may stand on every point ahead of him. He would else never begin.
Routine MatchRoster::SendWhenThereIsRoom(Ref<PVPPlayerController> fighter) {
  const uint32_t stoodAt = fighter->CurrentWaypoint.Id();
  while (_match.State() != LevelManager::States::End) {
    co_await Seconds(1);
    if (!fighter || !fighter->IsOperational() || fighter->CurrentWaypoint.Id() != stoodAt) co_return;
    PVPNavigationResult result;
    if (!_match.Places->TryFindStartingPoint(fighter.Get(), fighter->TacticalPosition(), result)) continue;
    if (!fighter->IsBot()) result.HasFacingTarget = false;
    fighter->ApplyNavigation(result);
  }
}

// --- replacing the dead ---
void MatchRoster::QueueBotRespawn(PVPPlayerController* character) {
  BotSpawn* spawn = _botSpawns.Find(character);
  if (spawn && _match.EnableBotRespawn && _match.State() == LevelManager::States::Run)
    spawn->RespawnAt = Clock::Real() + std::max(_match.RespawnDelay, 0.f);
}

bool MatchRoster::IsBotRespawnPending(Ref<PVPPlayerController> character) const {
  const BotSpawn* spawn = _botSpawns.Find(character);
  return spawn && _match.EnableBotRespawn && _match.State() == LevelManager::States::Run &&
         std::isfinite(spawn->RespawnAt);
}

void MatchRoster::TickBotRespawns() {
  if (!_match.EnableBotRespawn || _match.State() != LevelManager::States::Run) return;
  for (size_t i = 0; i < _spawnedBots.size(); ++i) {
    const Ref<PVPPlayerController> old = _spawnedBots[i];
    BotSpawn* known = _botSpawns.Find(old);
    if (!known || Clock::Real() < known->RespawnAt || !IsUsable(known->Point)) continue;
    const int team = known->Participant.PreferredTeamIndex;
    const std::vector<Ref<Object>>& pool = GetParticipantSpawnPoints(team);
    if (std::find(pool.begin(), pool.end(), known->Point) == pool.end()) continue;

    BotSpawn spawn = *known;
    Ref<PVPPlayerController> replacement = CreateBot(spawn);
    _match.Deaths->TransferMatchStats(old, replacement.Get());
    if (old) {
      if (const Humanoid* body = old->Controlled.Get()) {  // it goes with him, and so does the helmet that was shot off
        const HumanoidBodySetup* looks = body->Body->BodyConfig.Get();
        const HBot_Helmet* helmet = looks ? looks->Helmet.Get() : nullptr;
        for (Object* part : {body->Self(), helmet ? helmet->Self() : nullptr})
          if (part && !part->IsBelow(old->Self())) part->SetParent(old->Self());
      }
      old->Self()->SetActive(false);
      Object::Destroy(old->Self());
    }
    _match.SetCharacterTeam(old, -1);
    if (_match.Mode == PVPmanager::MatchMode::TeamDeathmatch) _match.SetCharacterTeam(replacement, team);
    _spawnAssignments.Erase(old);
    _spawnAssignments[replacement] = spawn.Point;
    _botSpawns.Erase(old);
    for (Participant& participant : _match.Participants)
      if (participant.Controller.Id() == old.Id()) participant.Controller = replacement;
    spawn.Participant.Controller = replacement;
    spawn.RespawnAt = INFINITY;
    _botSpawns[replacement] = spawn;
    _spawnedBots[i] = replacement;
    ActivateBot(replacement.Get(), spawn.Point.Get());
    PlaceParticipant(spawn.Participant);
  }
}
