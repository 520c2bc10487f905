/*
 * Answers fighters' requests for somewhere to go, and records who holds which navigation point.
 * The Request methods only queue their search; ProcessNavigationRequests works the two queues off
 * within a shared budget, and TryFind checks that the request still makes sense before it
 * searches. Answers therefore come later through the callback, except after the match's end, when
 * they are refused on the spot. TryReservePoint claims a point for a fighter on its way, and
 * ConfirmPointArrival turns that claim into occupation. The availability checks read the same
 * records, so that two fighters don't pick the same or a crowded place.
 */
#include "teammatch/manager/MatchPlaces.h"

#include "characters/humanoid/Humanoid.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/MatchGrenades.h"

// An error in what the asker does with it is the asker's alone: the others still get theirs, and the match its end.
static void Answer(const NavigationAnswer& completed, bool found, const PVPNavigationResult& result) {
  // Side previews are queued without a callback, so an empty one is normal.
  if (!completed) return;
  try {
    completed(found, result);
  } catch (...) {
    Log::Caught();
  }
}

// The answer may ask for more at once.
static auto TakeFirst(auto& queue) {
  // The request leaves the queue before it is handled. An answer that asks again may make the
  // vector move its storage, and a reference into it would then dangle. The queue mustn't be
  // empty.
  auto first = std::move(queue.front());
  queue.erase(queue.begin());
  return first;
}

// Both target and requester may be null. Without a target the nearest one to position is looked up
// when the request's turn comes, not now.
void MatchPlaces::RequestAdvance(Vec3 position, Object* target, NavigationAnswer completed,
                                 PVPPlayerController* requester, NavigationSide side) {
  EnqueueNavigationRequest({.Search = Searches::Advance,
                            .Controller = requester,
                            .Completed = std::move(completed),
                            .Side = side,
                            .Position = position,
                            .Target = target});
}

void MatchPlaces::RequestCover(PVPPlayerController* actor, NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::Cover, .Controller = actor, .Completed = std::move(completed)});
}

// The waypoint is noted at the time of asking. If the actor has moved to another by its turn,
// TryFind refuses, since an escape from the old place is of no use. The actor mustn't be null
// here.
void MatchPlaces::RequestGrenadeEscape(PVPPlayerController* actor, NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::GrenadeEscape,
                            .Controller = actor,
                            .Completed = std::move(completed),
                            .SourceWaypoint = actor->CurrentWaypoint});
}

void MatchPlaces::RequestBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy,
                                           NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::BotAttackPosition,
                            .Controller = bot,
                            .Completed = std::move(completed),
                            .AttackOpponent = enemy});
}

void MatchPlaces::RequestFlank(PVPPlayerController* bot, PVPPlayerController* enemy, NavigationAnswer completed) {
  EnqueueNavigationRequest(
      {.Search = Searches::Flank, .Controller = bot, .Completed = std::move(completed), .AttackOpponent = enemy});
}

void MatchPlaces::RequestCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy,
                                        NavigationAnswer completed) {
  EnqueueCombatApproach(actor, enemy, actor->CurrentWaypoint, NavigationSide::Forward, std::move(completed));
}

// Source is the waypoint the approach starts from: unless the actor is there when its turn comes,
// the answer is no.
void MatchPlaces::EnqueueCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                                        NavigationSide side, NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::CombatApproach,
                            .Controller = actor,
                            .Completed = std::move(completed),
                            .SourceWaypoint = source,
                            .AttackOpponent = enemy,
                            .Side = side});
}

// The opponent may be null for Forward only. For any other side TryFind wants one who is
// operational.
void MatchPlaces::RequestPlayerAttackPosition(PVPPlayerController* player, NavigationAnswer completed,
                                              PVPPlayerController* opponent, NavigationSide side) {
  EnqueueNavigationRequest({.Search = Searches::PlayerAttackPosition,
                            .Controller = player,
                            .Completed = std::move(completed),
                            .AttackOpponent = opponent,
                            .Side = side});
}

void MatchPlaces::RequestPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                                   NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::PlayerLocalAttackPosition,
                            .Controller = player,
                            .Completed = std::move(completed),
                            .SourceWaypoint = player->CurrentWaypoint,
                            .AttackOpponent = enemy});
}

// Carries the cache instead of a callback. The version is taken now, so that a cache that has
// moved on while the request waited can be told apart.
void MatchPlaces::QueueSidePreview(PVPPlayerController* player, std::shared_ptr<SideAvailability> cache,
                                   NavigationSide side) {
  EnqueueNavigationRequest({.Search = Searches::SidePreview,
                            .Controller = player,
                            .AttackOpponent = cache->Opponent,
                            .Side = side,
                            .PreviewVersion = cache->Version,
                            .PreviewCache = cache});
}

void MatchPlaces::EnqueueNavigationRequest(NavigationRequest request) {
  // The callback runs here, before the Request method returns, so an asker must be ready for its
  // answer by the time it asks.
  if (_match.State() == LevelManager::States::End) return Answer(request.Completed, false, {});
  // The reference may become empty while the request waits. This remembers that there was an
  // asker, so TryFind can tell one who has vanished from a request made for nobody.
  request.HasController = bool(request.Controller);
  // The first queue is for players and for requests without a controller, the second for bots. A
  // BotAttackPosition goes to the second whoever asks.
  if (request.Search != Searches::BotAttackPosition && !(request.Controller && request.Controller->IsBot()))
    return _requests.push_back(std::move(request));
  // Gives bot requests such as cover or flank, which name no waypoint, the bot's present one. The
  // request lapses if the bot leaves it.
  if (!request.SourceWaypoint && request.Controller) request.SourceWaypoint = request.Controller->CurrentWaypoint;
  _botRequests.push_back(std::move(request));
}

void MatchPlaces::ProcessNavigationRequests() {
  if (!_match.IsInitialized() || (_requests.empty() && _botRequests.empty())) return;
  const double now = Clock::Game();
  // The budget is renewed once per interval, and the first queue is served only then. Bots share
  // what is left over the calls that follow. With 4 per tick, one player request and at most 2
  // bots per call, this call serves the player and 2 bots, the next one bot, and then bots wait
  // for the renewal.
  if (now >= _nextCalculationTime) {
    _navigationRequestsRemaining = std::max(_match.RequestsPerTick, 1);
    _nextCalculationTime = now + std::max(_match.CalculationInterval, 0.02f);
    // The number is fixed beforehand, so a request added by an answer waits for a later round and
    // can't keep this loop going. The queue and the state are tested each time, because an answer
    // may empty the one or end the match.
    for (int left = std::min(_navigationRequestsRemaining, int(_requests.size()));
         left > 0 && !_requests.empty() && _match.State() != LevelManager::States::End; --left) {
      --_navigationRequestsRemaining;
      ProcessNavigationRequest(TakeFirst(_requests));
    }
  }
  for (int left = std::min(
           {_navigationRequestsRemaining, int(_botRequests.size()), std::max(_match.BotNavigationRequestsPerFrame, 1)});
       left > 0 && !_botRequests.empty() && _match.State() != LevelManager::States::End; --left) {
    // Counts even when the request is refused below.
    --_navigationRequestsRemaining;
    const NavigationRequest request = TakeFirst(_botRequests);
    const PVPPlayerController* bot = request.Controller.Get();
    // A bot's search is worth doing only if it still stands in cover where it asked and still
    // decides for itself. Otherwise it is told no rather than dropped, so that it doesn't wait for
    // an answer that never comes.
    if (bot && bot->Bot && bot->BotDecisionsEnabled && bot->CurrentWaypoint == request.SourceWaypoint &&
        bot->IsStationaryInCover())
      ProcessNavigationRequest(request);
    else Answer(request.Completed, false, {});
  }
}

void MatchPlaces::ProcessNavigationRequest(const NavigationRequest& request) {
  if (request.Search == Searches::SidePreview) return ProcessSidePreview(request);
  PVPNavigationResult result;
  const bool found = TryFind(request, result);
  // A failed search may have filled in part of the result, so the asker gets a blank one instead.
  Answer(request.Completed, found, found ? result : PVPNavigationResult());
}

bool MatchPlaces::TryFind(const NavigationRequest& request, PVPNavigationResult& result) {
  PVPPlayerController* actor = request.Controller.Get();
  PVPPlayerController* opponent = request.AttackOpponent.Get();
  // Guards the searches that start from a waypoint: their result would be wrong for an actor who
  // has since gone elsewhere.
  const bool inPlace = actor && actor->CurrentWaypoint == request.SourceWaypoint;
  // Near a grenade only the escape is searched for; any other move would compete with it.
  if (request.Search != Searches::GrenadeEscape && _match.Grenades->IsGrenadeCombatSuppressed(actor)) return false;
  switch (request.Search) {
    case Searches::GrenadeEscape: return inPlace && TryFindGrenadeEscape(actor, result);
    case Searches::Cover:
      // Only a player falls back on any cover at all; a bot without a proper one gets no answer it
      // could use.
      return actor && actor->IsStationaryInCover() &&
             (TryFindCover(actor, result) || (!actor->IsBot() && TryFindAnyCover(actor, result)));
    case Searches::BotAttackPosition: return TryFindBotAttackPosition(actor, opponent, result);
    case Searches::Flank: return TryFindFlank(actor, opponent, result);
    case Searches::CombatApproach:
      return inPlace && (TryFindCombatMovementPosition(actor, opponent, request.Side, result) ||
                         TryFindPlayerWayOut(actor, opponent, result));
    case Searches::PlayerAttackPosition:
      return actor && !actor->Bot && actor->IsStationaryInCover() &&
             (request.Side == NavigationSide::Forward || (opponent && opponent->IsOperational())) &&
             TryFindPlayerAttackPosition(actor, opponent, request.Side, result);
    case Searches::PlayerLocalAttackPosition:
      return inPlace && TryFindPlayerLocalAttackPosition(actor, opponent, result);
    case Searches::SidePreview: return false;  // ProcessSidePreview looks for itself
    case Searches::Advance: break;
  }
  // An asker who fell or vanished gets nothing, while a request made without one goes on with a
  // null actor.
  if (request.HasController && !(actor && actor->IsOperational())) return false;
  const Object* goal = request.Target ? request.Target.Get() : _match.FindNearestTarget(request.Position);
  // The way out is tried when there is no goal or no point towards it, but only for Forward:
  // someone who asked for a certain side shouldn't be sent elsewhere.
  return (goal && TryFindPointFor(actor, request.Position, goal, true, result, request.Side)) ||
         (request.Side == NavigationSide::Forward && TryFindPlayerWayOut(actor, nullptr, result));
}

// Each waiting asker is told no. Once the state is End, EnqueueNavigationRequest adds nothing
// more, so an answer that asks again can't prolong the loop.
void MatchPlaces::DrainNavigationRequests() {
  _sideAvailability.Clear();
  for (std::vector<NavigationRequest>* queue : {&_requests, &_botRequests})
    while (!queue->empty()) Answer(TakeFirst(*queue).Completed, false, {});
}

// --- who holds which ---
bool MatchPlaces::TryReservePoint(PVPPlayerController* actor, uint32_t pointId) {
  // An id of 0 means no point.
  if (!pointId || !actor) return false;
  auto point = std::find_if(_match.NavigationPoints.begin(), _match.NavigationPoints.end(),
                            [&](const auto& each) { return MatchesPoint(each.Get(), pointId) && each->IsAvailable(); });
  if (point == _match.NavigationPoints.end() || !IsPointAvailable(point->Get(), actor)) return false;
  for (WaypointOccupancy& entry : _occupiedWaypoints)
    if (entry.Character == actor) {
      // A fighter has one entry, and a new reservation replaces the last. OccupiedPoint stays as
      // it is, so the place being left remains held during the move.
      entry.ReservedPoint = *point;
      return true;
    }
  _occupiedWaypoints.push_back({actor, nullptr, *point});
  return true;
}

// Only a reservation that matches the fighter's current navigation is confirmed; otherwise nothing
// changes. A fighter at point 3 with 7 reserved keeps others off both. On arrival 7 becomes the
// occupied one, the reservation is emptied, and 3 is free.
void MatchPlaces::ConfirmPointArrival(PVPPlayerController* actor) {
  for (WaypointOccupancy& entry : _occupiedWaypoints)
    if (entry.Character == actor && MatchesPoint(entry.ReservedPoint.Get(), actor->CurrentNavigation.SourcePointId)) {
      entry.OccupiedPoint = std::exchange(entry.ReservedPoint, nullptr);
      return;
    }
}

// Entries whose fighter no longer exists are swept out as well.
void MatchPlaces::ReleaseCharacterPoints(const PVPPlayerController* actor) {
  std::erase_if(_occupiedWaypoints,
                [&](const WaypointOccupancy& entry) { return !entry.Character || entry.Character == actor; });
}

void MatchPlaces::Forget(const PVPPlayerController* actor) {
  _sideAvailability.Erase(actor);
  ReleaseCharacterPoints(actor);
}

// Drops the holdings of fighters who still exist but are dead, disabled or without a body, which
// ReleaseCharacterPoints wouldn't touch unless asked for them.
void MatchPlaces::ReleaseInactiveOccupants() {
  std::erase_if(_occupiedWaypoints, [](const WaypointOccupancy& entry) {
    const PVPPlayerController* holder = entry.Character.Get();
    return !holder || !holder->EnabledAndActive() || !holder->Controlled || !holder->IsAlive();
  });
}

Vec2 MatchPlaces::GetPlayerCorrectionLimits(PVPPlayerController* actor) const {
  const uint32_t id = actor->CurrentNavigation.SourcePointId;
  for (const WaypointOccupancy& entry : _occupiedWaypoints) {
    if (entry.Character != actor) continue;
    // While a move is under way both points are held, so the id decides which one's angles apply.
    // If neither matches, the tolerances stored with the navigation itself are used.
    for (const Ref<PVPWaypointSettings>& point : {entry.ReservedPoint, entry.OccupiedPoint})
      if (MatchesPoint(point.Get(), id)) return {point->LeftAngle, point->RightAngle};
    break;
  }
  return {actor->CurrentNavigation.LeftFacingTolerance, actor->CurrentNavigation.RightFacingTolerance};
}

// --- free points ---
bool MatchPlaces::IsBlockingCharacter(const PVPPlayerController* actor, const PVPPlayerController* requester) {
  // With a null requester nobody is exempt, so every living, active fighter blocks.
  return actor && actor != requester && actor->EnabledAndActive() && actor->Controlled &&
         actor->Controlled->Self()->Active() && actor->IsAlive();
}

bool MatchPlaces::HasEyes(const PVPNavigationResult& point) const {
  // An origin for the view matters only if visibility is tested by raycasts; with those off, any
  // point will do.
  return !_match.UseVisibilityRaycasts || point.HasVisibilityOrigin;
}

// Takes the radius already squared, 4 for a radius of 2, and counts the edge as near. A null point
// is simply not near, as an entry often has just one of its two points.
bool MatchPlaces::IsNearPoint(Vec3 position, const PVPWaypointSettings* point, float radiusSquared) {
  return point && point->Waypoint &&
         (point->Waypoint->Self()->Position() - position).Flat().SqrLength() <= radiusSquared;
}

bool MatchPlaces::HoldsNear(const WaypointOccupancy& entry, Vec3 position, float radiusSquared) {
  return IsNearPoint(position, entry.OccupiedPoint.Get(), radiusSquared) ||
         IsNearPoint(position, entry.ReservedPoint.Get(), radiusSquared);
}

bool MatchPlaces::MatchesPoint(const PVPWaypointSettings* point, uint32_t id) {
  return point && point->Waypoint && point->Waypoint->Id() == id;
}

// The requester's own holdings don't stand in its way. Holders who are dead or inactive are
// disregarded at once, even before ReleaseInactiveOccupants has removed their entries.
bool MatchPlaces::IsPointOccupied(uint32_t pointId, const PVPPlayerController* requestingCharacter) const {
  if (!pointId) return false;
  return std::any_of(_occupiedWaypoints.begin(), _occupiedWaypoints.end(), [&](const WaypointOccupancy& entry) {
    const PVPPlayerController* holder = entry.Character.Get();
    return holder && holder != requestingCharacter && holder->EnabledAndActive() && holder->Controlled &&
           holder->IsAlive() &&
           (MatchesPoint(entry.OccupiedPoint.Get(), pointId) || MatchesPoint(entry.ReservedPoint.Get(), pointId));
  });
}

bool MatchPlaces::IsPointAvailable(const PVPWaypointSettings* point, const PVPPlayerController* requester) const {
  if (!point || !point->IsAvailable() || IsPointOccupied(point->Waypoint->Id(), requester)) return false;
  const Vec3 position = point->Waypoint->Self()->Position();
  // The lower bound keeps a setting of 0 from giving an empty circle: somebody right on the spot
  // still blocks it. Friends count here as well as enemies.
  return !IsCrowded(position, std::max(_match.DeadZoneRadius, 0.01f), requester, false);
}

// A radius of 0 turns this rule off, and without a requester there are no enemies to speak of.
bool MatchPlaces::IsInsideCoverEnemyDeadZone(Vec3 position, const PVPPlayerController* requester) const {
  return requester && _match.CoverEnemyDeadZoneRadius > 0 &&
         IsCrowded(position, _match.CoverEnemyDeadZoneRadius, requester, true);
}

// Whether somebody else stands there, or holds a point there.
bool MatchPlaces::IsCrowded(Vec3 position, float radius, const PVPPlayerController* requester, bool enemiesOnly) const {
  const float radiusSquared = radius * radius;
  auto counts = [&](const PVPPlayerController* fighter) {
    return IsBlockingCharacter(fighter, requester) && (!enemiesOnly || _match.AreEnemies(requester, fighter));
  };
  auto standsThere = [&](const PVPPlayerController* fighter) {
    return counts(fighter) && (fighter->TacticalPosition() - position).Flat().SqrLength() <= radiusSquared;
  };
  // Held points count as well as bodies: a fighter still on its way to a nearby point already
  // makes the place crowded, though it stands far off.
  for (const WaypointOccupancy& entry : _occupiedWaypoints)
    if (HoldsNear(entry, position, radiusSquared) && counts(entry.Character.Get())) return true;
  // Catches those who stand there without holding any point.
  return std::any_of(_match.Fighters()->begin(), _match.Fighters()->end(),
                     [&](const Ref<PVPPlayerController>& fighter) { return standsThere(fighter.Get()); });
}
