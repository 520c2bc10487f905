#pragma once

#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/NavigationAnswer.h"
#include "teammatch/manager/PVPmanager.h"

// Finds every place that a fighter moves to, and knows who holds which. A fighter asks by a Request..., which is
// answered exactly once, in a later frame or when the match ends.
//
//   MatchPlaces.cpp  the queue of searches, who holds which point
//   Points.cpp       the next point towards the goal; cover, an escape, a better place for a bot
//   Movement.cpp     moves during a fight
//   PlayerMoves.cpp  where the player's fighter could go, and which buttons are worth showing
class MatchPlaces {
 public:
  using NavigationSide = PVPmanager::NavigationSide;
  using TargetAvailability = PVPmanager::TargetAvailability;

  struct WaypointOccupancy {
    Ref<PVPPlayerController> Character;
    Ref<PVPWaypointSettings> OccupiedPoint;  // where the fighter is, or was until it arrives
    Ref<PVPWaypointSettings> ReservedPoint;  // where it is going
  };

  explicit MatchPlaces(PVPmanager& match) : _match(match) {}

  // --- requests ---
  void RequestAdvance(Vec3 position, Object* target, NavigationAnswer completed, PVPPlayerController* requester,
                      NavigationSide side);  // without a target: to the nearest
  void RequestCover(PVPPlayerController* actor, NavigationAnswer completed);
  void RequestGrenadeEscape(PVPPlayerController* actor, NavigationAnswer completed);
  void RequestBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy, NavigationAnswer completed);
  void RequestFlank(PVPPlayerController* bot, PVPPlayerController* enemy, NavigationAnswer completed);
  void RequestCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, NavigationAnswer completed);
  void RequestPlayerAttackPosition(PVPPlayerController* player, NavigationAnswer completed,
                                   PVPPlayerController* opponent, NavigationSide side);
  void RequestPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                        NavigationAnswer completed);
  void RequestBotCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy,
                                NavigationAnswer completed);  // one of the possible directions
  void ProcessNavigationRequests();
  void DrainNavigationRequests();  // as the match ends

  // --- who holds which ---
  const std::vector<WaypointOccupancy>& OccupiedWaypoints() const { return _occupiedWaypoints; }
  bool TryReservePoint(PVPPlayerController* actor, uint32_t pointId);
  void ConfirmPointArrival(PVPPlayerController* actor);
  void ReleaseCharacterPoints(const PVPPlayerController* actor);
  void ReleaseInactiveOccupants();
  void Forget(const PVPPlayerController* actor);  // who leaves
  bool IsPointOccupied(uint32_t pointId, const PVPPlayerController* requestingCharacter) const;
  bool IsPointAvailable(const PVPWaypointSettings* point, const PVPPlayerController* requester) const;
  bool IsInsideCoverEnemyDeadZone(Vec3 position, const PVPPlayerController* requester) const;
  Vec2 GetPlayerCorrectionLimits(PVPPlayerController* actor) const;  // how far it may turn on the spot: left, right

  // --- what a fighter should do about its place ---
  bool TryFindStartingPoint(PVPPlayerController* controller, Vec3 position, PVPNavigationResult& result);
  bool NeedsCover(PVPPlayerController* actor);                              // somebody shoots at it past its cover
  PVPPlayerController* FindBotRetaliationTarget(PVPPlayerController* bot);  // who does
  PVPPlayerController* FindBotCorrectionTarget(PVPPlayerController* bot);   // who is seen, but perhaps not reached
  bool IsBotCorrectionTarget(PVPPlayerController* bot, PVPPlayerController* enemy) const;
  bool IsWithinCombatMovementRange(const PVPPlayerController* actor, Vec3 destination) const;
  bool IsInCombatMovementSector(PVPPlayerController* actor, Vec3 destination, NavigationSide side) const;
  bool ShouldBotPushForward(const PVPPlayerController* bot) const;  // its side is losing the flag

  // What the player could do now: around the opponent, or without one, towards the goal. Up to half a second old.
  void GetPlayerMovementAvailability(PVPPlayerController* player, PVPPlayerController* opponent, bool& left,
                                     bool& right, bool& approach, bool& forward);

 private:
  friend struct MatchTest;  // tests/teammatch

  struct SideAvailability {  // which moves the player has, as last looked up
    Ref<WayPoint> Waypoint;
    Ref<PVPPlayerController> Opponent;
    bool HasOpponent = false, SideMovementEnabled = false;
    bool Left = false, Right = false, Approach = false, Forward = false;
    double NextCheck = 0;
    int Pending = 0, Version = 0;
  };
  enum class Searches {
    Advance,
    Cover,
    GrenadeEscape,
    BotAttackPosition,
    Flank,
    CombatApproach,
    PlayerAttackPosition,
    PlayerLocalAttackPosition,
    SidePreview
  };
  struct NavigationRequest {
    Searches Search;
    Ref<PVPPlayerController> Controller;
    bool HasController = false;  // who may be gone when it is served
    NavigationAnswer Completed = {};
    Ref<WayPoint> SourceWaypoint = {};  // where the asker stood
    Ref<PVPPlayerController> AttackOpponent = {};
    NavigationSide Side = NavigationSide::Forward;
    Vec3 Position = {};  // these two are an advance's
    Ref<Object> Target = {};
    int PreviewVersion = 0;  // and these a preview's
    std::shared_ptr<SideAvailability> PreviewCache = {};
  };
  struct Range {  // how far from the spawn point a fighter may go
    Vec3 Spawn;
    float RadiusSquared = INFINITY;

    bool Holds(Vec3 place) const { return !((place - Spawn).Flat().SqrLength() > RadiusSquared); }
  };
  static constexpr float LastResort = 1e6f;  // square metres; so far off counts a place for want of a better one
  // What a bot could do next in a fight, in this order.
  static constexpr std::array CombatMovementSides{NavigationSide::Left, NavigationSide::Right, NavigationSide::Forward};
  using CombatMovementOptions = std::array<std::optional<PVPNavigationResult>, 3>;

  // MatchPlaces.cpp
  void EnqueueNavigationRequest(NavigationRequest request);
  void EnqueueCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                             NavigationSide side, NavigationAnswer completed);
  void ProcessNavigationRequest(const NavigationRequest& request);
  bool TryFind(const NavigationRequest& request, PVPNavigationResult& result);
  static bool IsBlockingCharacter(const PVPPlayerController* actor, const PVPPlayerController* requester);
  bool IsCrowded(Vec3 position, float radius, const PVPPlayerController* requester, bool enemiesOnly) const;
  bool HasEyes(const PVPNavigationResult& point) const;  // where eyes are needed
  static bool IsNearPoint(Vec3 position, const PVPWaypointSettings* point, float radiusSquared);
  static bool HoldsNear(const WaypointOccupancy& entry, Vec3 position, float radiusSquared);
  static bool MatchesPoint(const PVPWaypointSettings* point, uint32_t id);

  // The nearest free point that suits. `way` tells the square of its distance, and infinity when it doesn't count;
  // `suits` may also say how to stand there.
  template <class Way, class Suits>
  bool FindNearest(const PVPPlayerController* actor, Way way, Suits suits, PVPNavigationResult& result);

  // Points.cpp
  bool TryFindPointFor(PVPPlayerController* actor, Vec3 position, const Object* target, bool advance,
                       PVPNavigationResult& result, NavigationSide side);
  bool IsOnNavigationSide(Vec3 origin, Vec3 target, Vec3 candidate, NavigationSide side) const;
  Range GetRange(const PVPPlayerController* actor, const Object* target) const;
  const Object* TeamGoalOf(const PVPPlayerController* player) const;  // without teams none: one fights anywhere
  bool LeadsAway(const PVPPlayerController* player, Vec3 place) const;
  bool IsOnTheWay(const PVPPlayerController* player, Vec3 place) const;  // to that goal
  float WayToCover(const PVPPlayerController* actor, const Range& range, Vec3 place) const;
  bool TryFindCover(PVPPlayerController* actor, PVPNavigationResult& result);
  bool TryFindGrenadeEscape(PVPPlayerController* actor, PVPNavigationResult& result);
  template <class Suits>
  bool FindFacing(PVPPlayerController* bot, PVPPlayerController* enemy, Suits suits, PVPNavigationResult& result);
  bool TryFindBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy, PVPNavigationResult& result);
  // From where no cover hides the enemy.
  bool TryFindFlank(PVPPlayerController* bot, PVPPlayerController* enemy, PVPNavigationResult& result);
  // Each of _attackers is in front of the placement, or can't see who would stand there.
  bool IsSafeFromAttackers(PVPPlayerController* actor, const PVPNavigationResult& placement) const;

  // Movement.cpp
  bool TryFindCombatMovementPosition(PVPPlayerController* actor, PVPPlayerController* enemy, NavigationSide side,
                                     PVPNavigationResult& result);
  bool IsCombatApproachAvailable(PVPPlayerController* actor, const PVPNavigationResult& candidate,
                                 PVPPlayerController* enemy) const;
  void RequestBotCombatMovementOptions(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                                       NavigationAnswer completed, bool forwardChecked,
                                       const PVPNavigationResult* forwardOption);
  bool PickCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                          CombatMovementOptions& options, PVPNavigationResult& pick);
  bool CanFinishBotCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source);

  // PlayerMoves.cpp
  bool TryFindPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                        PVPNavigationResult& result);
  bool TryFindPlayerLocalAttackPositionForEnemy(PVPPlayerController* player, PVPPlayerController* enemy,
                                                PVPNavigationResult& result);
  bool TryConfigurePlayerLocalAttackPosition(PVPPlayerController* player, const PVPNavigationResult& point,
                                             PVPPlayerController* enemy, PVPNavigationResult& result);
  bool TryFindPlayerAttackPosition(PVPPlayerController* player, PVPPlayerController* opponent, NavigationSide side,
                                   PVPNavigationResult& result);
  // To the flag if it is near, or else to the next cover on the way there, whoever is being fought.
  bool TryFindWayToFlag(PVPPlayerController* player, PVPPlayerController* enemy, bool safely,
                        PVPNavigationResult& result);
  void QueueSidePreview(PVPPlayerController* player, std::shared_ptr<SideAvailability> cache, NavigationSide side);
  void ProcessSidePreview(const NavigationRequest& request);
  // Where that enemy could be shot from. With a distance: at least so far from here, not beside an enemy, and
  // safe from _attackers.
  bool TryFindPlayerCoverAgainst(PVPPlayerController* player, PVPPlayerController* enemy, float beyond,
                                 PVPNavigationResult& result);
  // For when nothing leads on: straight to the flag, to where there is a fight, or else to any other cover. Away
  // from the flag only when there is no other place.
  bool TryFindPlayerWayOut(PVPPlayerController* player, PVPPlayerController* opponent, PVPNavigationResult& result);
  bool TryFindAnyCover(PVPPlayerController* actor, PVPNavigationResult& result);
  bool TryFindPlayerSidePosition(PVPPlayerController* player, NavigationSide side, PVPPlayerController* opponent,
                                 PVPNavigationResult& result);

  PVPmanager& _match;
  std::vector<NavigationRequest> _requests, _botRequests;
  int _navigationRequestsRemaining = 0;
  double _nextCalculationTime = 0;                    // Clock::Game()
  std::vector<std::pair<float, size_t>> _candidates;  // of the running search: their ways and their places in the list
  std::vector<WaypointOccupancy> _occupiedWaypoints;
  std::vector<Ref<PVPPlayerController>> _attackers;  // of whoever was looked at last
  FighterMap<std::shared_ptr<SideAvailability>> _sideAvailability;
};

template <class Way, class Suits>
bool MatchPlaces::FindNearest(const PVPPlayerController* actor, Way way, Suits suits, PVPNavigationResult& result) {
  const std::vector<Ref<PVPWaypointSettings>>& points = _match.NavigationPoints;
  _candidates.clear();
  for (size_t i = 0; i < points.size(); ++i)
    if (points[i] && points[i]->IsAvailable())
      if (const float distance = way(*points[i], points[i]->Waypoint->Self()->Position()); distance < INFINITY)
        _candidates.push_back({distance, i});
  std::sort(_candidates.begin(), _candidates.end());
  for (const auto& [distance, index] : _candidates) {
    const PVPWaypointSettings& point = *points[index];
    if (!IsPointAvailable(&point, actor)) continue;
    PVPNavigationResult placement = PVPNavigationResult::FromSettings(point);
    if (!suits(placement, point)) continue;
    result = placement;
    return true;
  }
  result = {};
  return false;
}
