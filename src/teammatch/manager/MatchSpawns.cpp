/*
 * Gives each fighter a spawn point, warps its agent there and looks for a first waypoint to send
 * it to. PlaceParticipant runs the steps in order: reserve, make the bot ready, put at the spawn,
 * send on. Two routines carry on in later frames: one waits for a bot and then calls
 * PlaceParticipant again, the other looks for a waypoint once a second. They share
 * _spawnAssignments, where a reservation outlasts the wait for a bot and is given back when
 * putting the fighter at its spawn fails. StartingPlacementStatus tells how far a fighter got.
 */
#include "teammatch/manager/MatchSpawns.h"

#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/humanoid/HumanoidParts.h"
#include "engine/navigation/NavAgent.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchPlaces.h"

using engine::NavFilter;
using engine::Navigation;

// Radius of the second, wider search and the least radius of the failure report. It does not widen
// what is accepted.
static constexpr float WidestSample = 5;  // metres

// --- spawn points ---
static bool IsUsable(const Ref<Object>& point) { return point && point->Active(); }

// Two objects within 1 cm of each other count as one point, since 0.0001 is 0.01 squared. A null
// matches nothing, not even another null.
static bool IsSamePoint(const Ref<Object>& a, const Ref<Object>& b) {
  return a && b && (a == b || (a->Position() - b->Position()).SqrLength() <= 0.0001f);
}

static bool Holds(const MatchSpawns::Points& points, const Ref<Object>& point) {
  return std::any_of(points.begin(), points.end(), [&](const Ref<Object>& each) { return IsSamePoint(each, point); });
}

// Keeps the first of any points that coincide, in the pool's order. A pool of A, null, A and B,
// with B 5 mm from A, yields A alone.
static MatchSpawns::Points DistinctUsable(const MatchSpawns::Points& pool) {
  MatchSpawns::Points points;
  for (const Ref<Object>& point : pool)
    if (IsUsable(point) && !Holds(points, point)) points.push_back(point);
  return points;
}

// Uses the same filter as TryReserve, so a point that is listed twice or inactive adds no room.
int MatchSpawns::Capacity(const Points& points) { return int(DistinctUsable(points).size()); }

// Deathmatch has one list for all, whatever the team. Otherwise a team index out of range gets the
// static empty list, so the returned reference stays valid.
const MatchSpawns::Points& MatchSpawns::PointsOf(int team) const {
  static const Points none;
  if (_match.Mode == PVPmanager::MatchMode::Deathmatch) return _match.SpawnPoints;
  return _match.HasTeams() && team >= 0 && team < int(_match.Teams.size()) ? _match.Teams[size_t(team)].SpawnPoints
                                                                           : none;
}

// Compares with ==, not by distance: a point that merely stands in the same place as a listed one
// is not open.
bool MatchSpawns::IsOpenTo(int team, const Ref<Object>& point) const {
  return IsUsable(point) && std::ranges::count(PointsOf(team), point);
}

const Object* MatchSpawns::SpawnPointOf(const PVPPlayerController* fighter) const {
  const Ref<Object>* point = _spawnAssignments.Find(fighter);
  return point ? point->Get() : nullptr;
}

// Asking again gives the same point while it stays active and on the team's list. PlaceParticipant
// needs this, as it runs a second time for a bot that had to wait.
Object* MatchSpawns::TryReserve(PVPPlayerController* fighter) {
  const int team = _match.GetCharacterTeam(fighter);
  if (const Ref<Object>* held = _spawnAssignments.Find(fighter); held && IsOpenTo(team, *held)) return held->Get();
  // Erased before the free points are gathered, or the fighter's own former point would block that
  // place. If nothing is free, the fighter is left without a reservation.
  _spawnAssignments.Erase(fighter);
  Points free = DistinctUsable(PointsOf(team));
  // Compares by place, so no two reservations made here stand on the same spot, even through
  // different objects.
  std::erase_if(free, [&](const Ref<Object>& point) {
    return std::any_of(_spawnAssignments.begin(), _spawnAssignments.end(),
                       [&](const auto& entry) { return IsSamePoint(entry.Value, point); });
  });
  if (free.empty()) return nullptr;
  Ref<Object> point = free[size_t(Random::Range(0, int(free.size())))];
  _spawnAssignments[fighter] = point;
  return point.Get();
}

// --- placing a fighter ---
static std::string Spelled(Vec3 place) { return format("({:.3f}, {:.3f}, {:.3f})", place.x, place.y, place.z); }

// The ground may slope: look near first, then wide, but take only what is near.
static bool TrySampleSpawnPosition(Vec3 position, float navMeshTolerance, const NavFilter& filter, Vec3& found) {
  // The floor of 1 cm keeps a zero or negative tolerance from refusing practically every hit.
  const float tolerance = std::max(navMeshTolerance, 0.01f);
  auto isNear = [&] { return Distance(found, position) <= tolerance; };
  if (Navigation::Sample(position, tolerance, found, filter) && isNear()) return true;
  // The wide search may return a hit the narrow one missed, but the same limit applies. With a
  // tolerance of 0.5 m, a hit 0.4 m away is taken and one 2 m away is refused. Height counts in
  // that distance.
  return tolerance < WidestSample && Navigation::Sample(position, WidestSample, found, filter) && isNear();
}

// Searches again with ever looser filters and reports the first hit: the full filter in the wide
// radius, then the agent type without its areas, then any type. The order matters, as a looser
// filter would also find what a stricter one does and hide the real reason.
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

// May run twice for one participant: a bot that is not ready gets a reservation and a routine, and
// that routine starts this method again from the top.
void MatchSpawns::PlaceParticipant(const PVPmanager::Participant& participant) {
  if (!participant.Controller || _match.State() == LevelManager::States::End) return;
  PVPPlayerController& fighter = *participant.Controller;
  std::string& status = fighter.StartingPlacementStatus;
  status = "Preparing starting placement";
  fighter.RefreshBotReferences();
  // A bot still lacking its Bot or Controlled is not checked for a valid configuration, as it
  // would fail merely for being unfinished. It waits instead.
  const bool isResolved = !fighter.IsBot() || (fighter.Bot && fighter.Controlled);
  if (isResolved && !fighter.ValidateConfiguration()) {
    status = "Starting placement failed: invalid configuration";
    return;
  }
  // Reserved before the bot is ready, so that others cannot take the point during the wait.
  const Object* point = TryReserve(&fighter);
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
  // On failure the status is set and the point given back already. Use ground only after a true
  // result.
  if (!PutAtSpawn(fighter, *point, where, ground)) return;
  SendToFirstPoint(fighter, ground, where);
  if (!fighter.IsBot()) fighter.Placement->LookFromSpawn();
}

// The cast is to a reference, so a Motion of another type throws std::bad_cast instead of giving
// null. Controlled must be set.
static engine::NavAgent& AgentOf(const PVPPlayerController& fighter) {
  return *dynamic_cast<HumanoidMotionNav&>(*fighter.Controlled->Motion).Agent;
}

// Checks the agent, then the mesh, then the warp. Each failure goes through fail, which sets the
// status, frees the point for others and logs.
bool MatchSpawns::PutAtSpawn(PVPPlayerController& fighter, const Object& point, const std::string& where,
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
  // Warps to the sampled ground, not to the point itself, which may lie off the mesh by up to the
  // tolerance. The rotation still comes from the point.
  if (!agent.Warp(ground)) return fail("NavMeshAgent warp rejected", "could not place participant at spawn.", &fighter);
  fighter.Controlled->Self()->SetRotation(point.Rotation());
  return true;
}

// Finding no waypoint leaves the fighter at its spawn and starts the routine that retries. A
// waypoint that was found but not applied is only logged, without a retry.
void MatchSpawns::SendToFirstPoint(PVPPlayerController& fighter, Vec3 ground, const std::string& where) {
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
  // The player gets no facing target from the waypoint. PlaceParticipant sets the view with
  // LookFromSpawn afterwards.
  if (!fighter.IsBot()) result.HasFacingTarget = false;
  // Whether ApplyNavigation accepted the result is read from the waypoint's id: unchanged counts
  // as rejected.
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

// Takes the participant by value, because the routine outlives the call that started it. The loop
// ends when the bot is ready, when the fighter is gone, or when its body died first.
Routine MatchSpawns::PlaceParticipantWhenReady(PVPmanager::Participant participant) {
  Ref<PVPPlayerController> fighter = participant.Controller;
  while (fighter) {
    fighter->RefreshBotReferences();
    if (fighter->IsBotReady()) break;
    // A body that was initialized but is dead will not be placed, so its point goes back to the
    // others.
    if (fighter->Controlled && fighter->Controlled->IsInitialized() && !fighter->Controlled->IsAlive()) {
      _spawnAssignments.Erase(fighter);
      co_return;
    }
    // A disabled fighter is not prepared, but the wait goes on in case it is enabled again.
    if (fighter->EnabledAndActive()) fighter->PrepareBotInitialization();
    co_await NextFrame();
  }
  if (!fighter) co_return;
  // The reservation is still held here, so PlaceParticipant gets the same point back if that is
  // still open to the team.
  if (fighter->EnabledAndActive()) PlaceParticipant(participant);
  else _spawnAssignments.Erase(fighter);
}

// Others may stand on every point ahead. The fighter would else never begin.
Routine MatchSpawns::SendWhenThereIsRoom(Ref<PVPPlayerController> fighter) {
  // Any later change of waypoint ends the routine, whoever made it. Its own success is noticed the
  // same way, one turn later.
  const uint32_t stoodAt = fighter->CurrentWaypoint.Id();
  while (_match.State() != LevelManager::States::End) {
    co_await Seconds(1);
    if (!fighter || !fighter->IsOperational() || fighter->CurrentWaypoint.Id() != stoodAt) co_return;
    PVPNavigationResult result;
    // Searches from where the fighter is now, which may no longer be its spawn.
    if (!_match.Places->TryFindStartingPoint(fighter.Get(), fighter->TacticalPosition(), result)) continue;
    if (!fighter->IsBot()) result.HasFacingTarget = false;
    fighter->ApplyNavigation(result);
  }
}
