// The queue of searches: a few are made in each tenth of a second, the player's first.
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

// Turns each kind of search into a NavigationRequest, keeps it in one of two queues and later
// answers it through its callback. EnqueueNavigationRequest chooses the queue,
// ProcessNavigationRequests takes requests out within a shared budget, and TryFind checks that the
// fighter's situation still fits before it searches. Side previews take their own path through
// ProcessSidePreview and carry a cache instead of a callback. Once the match has ended, new
// requests are refused at once, and DrainNavigationRequests answers the waiting ones with false.
void PVPmanager::RequestAdvance(Vec3 position, Object* target, NavigationAnswer completed,
                                PVPPlayerController* requester, NavigationSide side) {
  EnqueueNavigationRequest({.Search = Searches::Advance,
                            .Controller = requester,
                            .Completed = std::move(completed),
                            .Side = side,
                            .Position = position,
                            .Target = target});
}

void PVPmanager::RequestCover(PVPPlayerController* actor, NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::Cover, .Controller = actor, .Completed = std::move(completed)});
}

// The actor must not be null, as its waypoint is read here. The waypoint is stored because the
// search runs later: TryFind refuses it if the actor has moved to another point by then.
void PVPmanager::RequestGrenadeEscape(PVPPlayerController* actor, NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::GrenadeEscape,
                            .Controller = actor,
                            .Completed = std::move(completed),
                            .SourceWaypoint = actor->CurrentWaypoint});
}

// No source waypoint is given; EnqueueNavigationRequest fills in the bot's current one.
void PVPmanager::RequestBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy,
                                          NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::BotAttackPosition,
                            .Controller = bot,
                            .Completed = std::move(completed),
                            .AttackOpponent = enemy});
}

void PVPmanager::RequestCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy,
                                       NavigationAnswer completed) {
  EnqueueCombatApproach(actor, enemy, actor->CurrentWaypoint, NavigationSide::Forward, std::move(completed));
}

void PVPmanager::EnqueueCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                                       NavigationSide side, NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::CombatApproach,
                            .Controller = actor,
                            .Completed = std::move(completed),
                            .SourceWaypoint = source,
                            .AttackOpponent = enemy,
                            .Side = side});
}

// Stores no waypoint, so a player who has changed cover while waiting still gets a search,
// provided he is stationary in cover when it runs.
void PVPmanager::RequestPlayerAttackPosition(PVPPlayerController* player, NavigationAnswer completed,
                                             PVPPlayerController* opponent, NavigationSide side) {
  EnqueueNavigationRequest({.Search = Searches::PlayerAttackPosition,
                            .Controller = player,
                            .Completed = std::move(completed),
                            .AttackOpponent = opponent,
                            .Side = side});
}

void PVPmanager::RequestPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                                  NavigationAnswer completed) {
  EnqueueNavigationRequest({.Search = Searches::PlayerLocalAttackPosition,
                            .Controller = player,
                            .Completed = std::move(completed),
                            .SourceWaypoint = player->CurrentWaypoint,
                            .AttackOpponent = enemy});
}

// There is no callback here. The request shares ownership of the cache, which therefore lives as
// long as the request waits, and notes the version the cache has now.
void PVPmanager::QueueSidePreview(PVPPlayerController* player, std::shared_ptr<SideAvailability> cache,
                                  NavigationSide side) {
  EnqueueNavigationRequest({.Search = Searches::SidePreview,
                            .Controller = player,
                            .AttackOpponent = cache->Opponent,
                            .Side = side,
                            .PreviewVersion = cache->Version,
                            .PreviewCache = cache});
}

// An error in what the asker does with it is his alone: the others still get theirs, and the match its end.
static void Answer(const PVPmanager::NavigationAnswer& completed, bool found, const PVPNavigationResult& result) {
  if (!completed) return;
  try {
    completed(found, result);
  } catch (...) {
    Log::Caught();
  }
}

void PVPmanager::EnqueueNavigationRequest(NavigationRequest request) {
  // The callback runs before the request method returns in this case, so a caller must be ready
  // for an answer at once.
  if (State() == States::End) return Answer(request.Completed, false, {});
  // Remembers whether a fighter was named at all. An advance without one is allowed, but one whose
  // fighter has gone in the meantime must fail, and later both would show an empty Controller.
  request.HasController = bool(request.Controller);
  // A bot attack goes to the bots' queue whoever asks; the other searches go there if their
  // controller is a bot.
  if (request.Search != Searches::BotAttackPosition && !(request.Controller && request.Controller->IsBot()))
    return _requests.push_back(std::move(request));
  // The bots' queue compares this waypoint with the current one before it searches, so a request
  // left without it would be refused for any bot that stands at a waypoint.
  if (!request.SourceWaypoint && request.Controller) request.SourceWaypoint = request.Controller->CurrentWaypoint;
  _botRequests.push_back(std::move(request));
}

// The answer may ask for more at once.
static auto TakeFirst(auto& queue) {
  // Moved out and erased before anything is answered: a callback that adds a request may make the
  // vector reallocate, and a reference into it would then dangle.
  auto first = std::move(queue.front());
  queue.erase(queue.begin());
  return first;
}

// Each tick renews the budget, and what was left over is dropped. The player's queue is served at
// the tick; bots use the rest, also in the frames until the next one. With 4 per tick, 2 bot
// requests per frame, 1 player request and 5 from bots, this frame handles 1 and 2, the next frame
// 1, and the last 2 wait for the next tick.
void PVPmanager::ProcessNavigationRequests() {
  if (!IsInitialized() || (_requests.empty() && _botRequests.empty())) return;
  const double now = Clock::Game();
  if (now >= _nextCalculationTime) {
    _navigationRequestsRemaining = std::max(RequestsPerTick, 1);
    _nextCalculationTime = now + std::max(CalculationInterval, 0.02f);
    // The count is fixed before the loop, so requests added by an answer wait their turn.
    // Emptiness and state are tested again each time because an answer may drain the queue or end
    // the match.
    for (int left = std::min(_navigationRequestsRemaining, int(_requests.size()));
         left > 0 && !_requests.empty() && State() != States::End; --left) {
      --_navigationRequestsRemaining;
      ProcessNavigationRequest(TakeFirst(_requests));
    }
  }
  for (int left = std::min(
           {_navigationRequestsRemaining, int(_botRequests.size()), std::max(BotNavigationRequestsPerFrame, 1)});
       left > 0 && !_botRequests.empty() && State() != States::End; --left) {
    // A request that turns out to be stale uses up budget as well.
    --_navigationRequestsRemaining;
    const NavigationRequest request = TakeFirst(_botRequests);
    const PVPPlayerController* bot = request.Controller.Get();
    // The bot may have moved, lost its decisions or left its cover since it asked. The asker still
    // gets an answer, so that it doesn't wait for one.
    if (bot && bot->Bot && bot->BotDecisionsEnabled && bot->CurrentWaypoint == request.SourceWaypoint &&
        bot->IsStationaryInCover())
      ProcessNavigationRequest(request);
    else Answer(request.Completed, false, {});
  }
}

void PVPmanager::ProcessNavigationRequest(const NavigationRequest& request) {
  if (request.Search == Searches::SidePreview) return ProcessSidePreview(request);
  PVPNavigationResult result;
  const bool found = TryFind(request, result);
  // A failed search may have left a half-filled result, so the asker gets an empty one.
  Answer(request.Completed, found, found ? result : PVPNavigationResult());
}

bool PVPmanager::TryFind(const NavigationRequest& request, PVPNavigationResult& result) {
  PVPPlayerController* actor = request.Controller.Get();
  PVPPlayerController* opponent = request.AttackOpponent.Get();
  const bool inPlace = actor && actor->CurrentWaypoint == request.SourceWaypoint;
  // While grenades suppress combat, escaping from them is the one search still made.
  if (request.Search != Searches::GrenadeEscape && IsGrenadeCombatSuppressed(actor)) return false;
  switch (request.Search) {
    case Searches::GrenadeEscape: return inPlace && TryFindGrenadeEscape(actor, result);
    case Searches::Cover: return actor && actor->IsStationaryInCover() && TryFindCover(actor, result);
    // Needs no inPlace test, since this search goes through the bots' queue, where the waypoint
    // has been compared already.
    case Searches::BotAttackPosition: return TryFindBotAttackPosition(actor, opponent, result);
    case Searches::CombatApproach:
      return inPlace && TryFindCombatMovementPosition(actor, opponent, request.Side, result);
    case Searches::PlayerAttackPosition:
      // A side step is taken in relation to an opponent, so it needs an operational one; Forward
      // can do without.
      return actor && !actor->Bot && actor->IsStationaryInCover() &&
             (request.Side == NavigationSide::Forward || (opponent && opponent->IsOperational())) &&
             TryFindPlayerAttackPosition(actor, opponent, request.Side, result);
    case Searches::PlayerLocalAttackPosition:
      return inPlace && TryFindPlayerLocalAttackPosition(actor, opponent, result);
    case Searches::SidePreview: return false;  // ProcessSidePreview looks for itself
    case Searches::Advance: break;
  }
  // Without a target, or with one that has gone, the target nearest to the requested position
  // serves as goal.
  const Object* goal = request.Target ? request.Target.Get() : FindNearestTarget(request.Position);
  return goal && (!request.HasController || (actor && actor->IsOperational())) &&
         TryFindPointFor(actor, request.Position, goal, true, result, request.Side);
}

// Each waiting request is taken out before it is answered. In the End state a request made by an
// answer is refused instead of queued, so the queues can only shrink.
void PVPmanager::DrainNavigationRequests() {
  for (std::vector<NavigationRequest>* queue : {&_requests, &_botRequests})
    while (!queue->empty()) Answer(TakeFirst(*queue).Completed, false, {});
}

// The nearest candidate within a corridor to the goal, which widens until it holds one.
PVPWaypointSettings* PVPmanager::FindNearestInCorridor() const {
  float radius = std::max(InitialSearchRadius, 0.01f);
  const float growth = std::max(SearchRadiusMultiplier, 1.01f), largest = std::max(radius, MaximumSearchRadius);
  // With no candidates, widening the corridor would be pointless.
  if (_advanceCandidates.empty()) return nullptr;
  for (int pass = engine::Clamp(MaximumSearchSteps, 1, 16); pass > 0; --pass) {
    const AdvanceCandidate* nearest = nullptr;
    for (const AdvanceCandidate& candidate : _advanceCandidates)
      if (candidate.CorridorDistanceSquared <= radius * radius &&
          (!nearest || candidate.DistanceSquared < nearest->DistanceSquared))
        nearest = &candidate;
    if (nearest) return nearest->Point.Get();
    if (radius >= largest) return nullptr;
    radius = std::min(radius * growth, largest);
  }
  return nullptr;
}
