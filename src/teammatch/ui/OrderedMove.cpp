/*
 * Carries out an order to move, now or once it becomes possible. Go tries it and, where he is
 * still settling or the place is only briefly blocked, keeps the goal in _kept; OnLateFrame tries
 * again until it works, times out or is forgotten. If he then still belongs to the point he was to
 * leave, the caller's other action runs once.
 */
#include "teammatch/ui/OrderedMove.h"

#include "characters/humanoid/Humanoid.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/ui/PVPPlayerUI.h"

static constexpr double PassesBy = 1;  // seconds until somebody is past a place

bool OrderedMove::IsSettling() const {
  const PVPPlayerController& player = *_orders.Controller;
  const Vec3 left = player.CurrentNavigation.PointPose.Position - player.Controlled->Self()->Position();
  // Settling means not yet at rest but within OwnStep of his point, height left out.
  return _orders.IsMatchRunning() && !player.IsStationaryInCover() && left.Flat().Length() < PlayerPlacement::OwnStep;
}

bool OrderedMove::IsFree(const PVPNavigationResult& goal) const {
  if (!_orders.IsMatchRunning() || !goal.SourcePointId) return false;
  const PVPPlayerController* player = _orders.Controller.Get();
  const MatchPlaces& places = *player->Manager->Places;
  return !places.IsPointOccupied(goal.SourcePointId, player) &&
         !places.IsInsideCoverEnemyDeadZone(goal.PointPose.Position, player);
}

bool OrderedMove::CanGo(const PVPNavigationResult& goal) const {
  return IsFree(goal) && _orders.Controller->CanMove() && _orders.Controller->IsStationaryInCover();
}

bool OrderedMove::IsSound(const PVPNavigationResult& goal) const {
  return CanGo(goal) || (IsFree(goal) && IsSettling());
}

bool OrderedMove::Go(const PVPNavigationResult& goal, std::function<void()> instead) {
  PVPPlayerController* player = _orders.Controller.Get();
  _leaves = player->CurrentNavigation.SourcePointId;
  _instead = std::move(instead);
  _waitsUntil = Clock::Game() + PassesBy;
  const uint32_t stoodAt = player->CurrentWaypoint.Id();
  _kept = IsFree(goal) && IsSettling() ? goal : PVPNavigationResult();
  if (CanGo(goal)) player->ApplyNavigation(goal);
  // Whether ApplyNavigation took effect is read from his waypoint having changed.
  if (_kept.SourcePointId || player->CurrentWaypoint.Id() != stoodAt) return true;
  // Nothing moved though he could go: a place held by another is refused, else the goal waits.
  if (!CanGo(goal) || player->Manager->Places->IsHeldByAnother(goal.PointPose.Position, player)) return false;
  _kept = goal;
  return true;
}

void OrderedMove::Forget() {
  _kept = {};
  _leaves = 0;
}

void OrderedMove::OnLateFrame() {
  if (_orders.IsMatchRunning() && _orders.Controller->Controlled->Input->LookOut()) Forget();  // he wants to fight here
  GoWhereHeWasSent();
  GoElsewhere();
}

void OrderedMove::GoWhereHeWasSent() {
  if (!_kept.SourcePointId) return;
  if (IsFree(_kept) && IsSettling()) {
    // The second for passers-by starts to count only when he has settled.
    _waitsUntil = Clock::Game() + PassesBy;
    return;
  }
  // Taken out first, so that a goal he can't go to is dropped; it is put back below only while
  // there is still time to wait.
  const PVPNavigationResult goal = std::exchange(_kept, {});
  if (!CanGo(goal)) return;
  PVPPlayerController& player = *_orders.Controller;
  const uint32_t stoodAt = player.CurrentWaypoint.Id();
  player.ApplyNavigation(goal);
  if (player.CurrentWaypoint.Id() == stoodAt && Clock::Game() < _waitsUntil &&
      !player.Manager->Places->IsHeldByAnother(goal.PointPose.Position, &player))
    _kept = goal;
}

// Others may come to stand where he was sent, and nothing else lead that way.
void OrderedMove::GoElsewhere() {
  if (!_leaves) return;
  PVPPlayerController* player = _orders.Controller.Get();
  // _leaves is cleared before _instead runs: it runs once only, and a Go called from there keeps
  // the value it sets.
  if (!_orders.IsMatchRunning() || player->CurrentNavigation.SourcePointId != _leaves) _leaves = 0;
  else if (!_kept.SourcePointId && player->IsReadyForCombat() && std::exchange(_leaves, 0)) _instead();
}
