// The queue of searches: a few are made in each tenth of a second, the player's first.
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

void PVPmanager::RequestAdvance(Vec3 position, Object* target, NavigationAnswer completed,
                                PVPPlayerController* requester, NavigationSide side) {
  NavigationRequest request;
  request.Position = position;
  request.Target = target;
  request.Completed = std::move(completed);
  request.Controller = requester;
  request.Side = side;
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::RequestCover(PVPPlayerController* actor, NavigationAnswer completed) {
  NavigationRequest request;
  request.Controller = actor;
  request.Cover = true;
  request.Completed = std::move(completed);
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::RequestGrenadeEscape(PVPPlayerController* actor, NavigationAnswer completed) {
  NavigationRequest request;
  request.Controller = actor;
  request.SourceWaypoint = actor->CurrentWaypoint;
  request.GrenadeEscape = true;
  request.Completed = std::move(completed);
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::RequestBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy,
                                          NavigationAnswer completed) {
  NavigationRequest request;
  request.Controller = bot;
  request.AttackOpponent = enemy;
  request.BotAttackPosition = true;
  request.Completed = std::move(completed);
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::RequestCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy,
                                       NavigationAnswer completed) {
  EnqueueCombatApproach(actor, enemy, actor->CurrentWaypoint, NavigationSide::Forward, std::move(completed));
}

void PVPmanager::EnqueueCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                                       NavigationSide side, NavigationAnswer completed) {
  NavigationRequest request;
  request.Controller = actor;
  request.AttackOpponent = enemy;
  request.SourceWaypoint = source;
  request.CombatApproach = true;
  request.Side = side;
  request.Completed = std::move(completed);
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::RequestPlayerAttackPosition(PVPPlayerController* player, NavigationAnswer completed,
                                             PVPPlayerController* opponent, NavigationSide side) {
  NavigationRequest request;
  request.Controller = player;
  request.PlayerAttackPosition = true;
  request.AttackOpponent = opponent;
  request.Side = side;
  request.Completed = std::move(completed);
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::RequestPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                                  NavigationAnswer completed) {
  NavigationRequest request;
  request.Controller = player;
  request.AttackOpponent = enemy;
  request.SourceWaypoint = player->CurrentWaypoint;
  request.PlayerLocalAttackPosition = true;
  request.Completed = std::move(completed);
  EnqueueNavigationRequest(std::move(request));
}

void PVPmanager::QueueSidePreview(PVPPlayerController* player, std::shared_ptr<SideAvailability> cache,
                                  NavigationSide side) {
  NavigationRequest request;
  request.Controller = player;
  request.AttackOpponent = cache->Opponent;
  request.Side = side;
  request.SidePreview = true;
  request.PreviewVersion = cache->Version;
  request.PreviewCache = std::move(cache);
  EnqueueNavigationRequest(std::move(request));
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
  if (State() == States::End) return Answer(request.Completed, false, {});
  request.HasController = bool(request.Controller);
  if (!request.BotAttackPosition && !(request.Controller && request.Controller->IsBot()))
    return _requests.push_back(std::move(request));
  if (!request.SourceWaypoint && request.Controller) request.SourceWaypoint = request.Controller->CurrentWaypoint;
  _botRequests.push_back(std::move(request));
}

// The answer may ask for more at once.
static auto TakeFirst(auto& queue) {
  auto first = std::move(queue.front());
  queue.erase(queue.begin());
  return first;
}

void PVPmanager::ProcessNavigationRequests() {
  if (!IsInitialized() || (_requests.empty() && _botRequests.empty())) return;
  const double now = Clock::Game();
  if (now >= _nextCalculationTime) {
    _navigationRequestsRemaining = std::max(RequestsPerTick, 1);
    _nextCalculationTime = now + std::max(CalculationInterval, 0.02f);
    for (int left = std::min(_navigationRequestsRemaining, int(_requests.size()));
         left > 0 && !_requests.empty() && State() != States::End; --left) {
      --_navigationRequestsRemaining;
      ProcessNavigationRequest(TakeFirst(_requests));
    }
  }
  for (int left = std::min(
           {_navigationRequestsRemaining, int(_botRequests.size()), std::max(BotNavigationRequestsPerFrame, 1)});
       left > 0 && !_botRequests.empty() && State() != States::End; --left) {
    --_navigationRequestsRemaining;
    const NavigationRequest request = TakeFirst(_botRequests);
    const PVPPlayerController* bot = request.Controller.Get();
    if (bot && bot->Bot && bot->BotDecisionsEnabled && bot->CurrentWaypoint == request.SourceWaypoint &&
        bot->IsStationaryInCover())
      ProcessNavigationRequest(request);
    else Answer(request.Completed, false, {});
  }
}

void PVPmanager::ProcessNavigationRequest(const NavigationRequest& request) {
  PVPPlayerController* actor = request.Controller.Get();
  PVPPlayerController* opponent = request.AttackOpponent.Get();
  const bool inPlace = actor && actor->CurrentWaypoint == request.SourceWaypoint;
  PVPNavigationResult result;
  bool found = false;
  if (request.GrenadeEscape) {
    found = inPlace && TryFindGrenadeEscape(actor, result);
  } else if (request.SidePreview) {
    return ProcessSidePreview(request);
  } else if (IsGrenadeCombatSuppressed(actor)) {
  } else if (request.BotAttackPosition) {
    found = TryFindBotAttackPosition(actor, opponent, result);
  } else if (request.CombatApproach) {
    found = inPlace && TryFindCombatMovementPosition(actor, opponent, request.Side, result);
  } else if (request.PlayerAttackPosition) {
    found = actor && !actor->Bot && actor->IsStationaryInCover() &&
            (request.Side == NavigationSide::Forward || (opponent && opponent->IsOperational())) &&
            TryFindPlayerAttackPosition(actor, opponent, request.Side, result);
  } else if (request.PlayerLocalAttackPosition) {
    found = inPlace && TryFindPlayerLocalAttackPosition(actor, opponent, result);
  } else if (request.Cover) {
    found = actor && actor->IsStationaryInCover() && TryFindCover(actor, result);
  } else {
    const Object* goal = request.Target ? request.Target.Get() : FindNearestTarget(request.Position);
    found = goal && (!request.HasController || (actor && actor->IsOperational())) &&
            TryFindPointFor(actor, request.Position, goal, true, result, request.Side);
  }
  if (!found) result = {};
  Answer(request.Completed, found, result);
}

void PVPmanager::DrainNavigationRequests() {
  for (std::vector<NavigationRequest>* queue : {&_requests, &_botRequests})
    while (!queue->empty()) Answer(TakeFirst(*queue).Completed, false, {});
}

// The nearest candidate within a corridor to the goal, which widens until it holds one.
PVPWaypointSettings* PVPmanager::FindNearestInCorridor() const {
  float radius = std::max(InitialSearchRadius, 0.01f);
  const float growth = std::max(SearchRadiusMultiplier, 1.01f), largest = std::max(radius, MaximumSearchRadius);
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
