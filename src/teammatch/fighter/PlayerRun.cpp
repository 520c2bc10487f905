#include "teammatch/fighter/PlayerRun.h"

#include "characters/humanoid/HumanoidParts.h"
#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/cameras/ShelterCameraConfiguration.h"
#include "player/character/PlayerHumanoid.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PlayerPlacement.h"

using TargetAvailability = PVPmanager::TargetAvailability;

constexpr float LastSteps = 3;        // metres; there the camera begins to look as his cover does
constexpr float LongWay = 5;          // metres; on a shorter one the camera would only swing to and fro
constexpr float Beside = 7;           // degrees from the picture's middle, where he sees an enemy on his run,
constexpr double PassesBehind = 0.8;  // and seconds for which that one may be hidden

void PlayerRun::Begin(Vec3 destination) {
  const float way = (destination - _fighter.Controlled->Self()->Position()).Flat().Length();
  const bool fallsBack = _fighter.Grenades->HasGrenadeWarning();  // then he keeps whom he fights in view
  _goesFar = way > LongWay && !fallsBack;
  _goesElsewhere = way > PlayerPlacement::OwnStep;
  _facesGoal = false;
  _opponent = _chosen = _watched = nullptr;
  if (!_fighter.IsBot() && !_goesElsewhere) LookAsCoverDoes();  // else the camera would first swing to where it looked
}

void PlayerRun::OnFrame() {
  const bool runs = _fighter.IsMoving() && !_fighter.Controlled->WaitGoToAction();  // he may have to throw first
  if (!_goesElsewhere || !runs || !_fighter.IsOperational() || !_fighter.Manager) return;
  const bool arrives = WayLeft().Length() <= LastSteps;
  if (!arrives && !_goesFar) return;
  if (!arrives) return LookAhead();
  if (!_fighter.AllowAutoAttackOutsideCurrentAngles) return LookAsCoverDoes();
  PlayerPlacement& placement = *_fighter.Placement;
  PVPPlayerController* opponent = FindOpponent();
  _facesGoal |= !opponent;
  if (opponent) {
    _opponent = opponent;
    _fighter.TurnDestination(placement.TurnedTo(opponent));
    placement.DirectPlayerCrosshair(opponent->SelfTarget());  // a finger that is down already fires at once
  } else if (std::optional<PVPNavigationResult> turned = placement.TurnedToGoal()) {
    turned->SuggestedCombatTarget = _fighter.CombatTarget;  // he may still find that one
    _fighter.TurnDestination(*turned);
  }
  LookAsCoverDoes();
}

void PlayerRun::LookAsCoverDoes() const {
  const Shelter* cover = _fighter.CurrentWaypoint->ChildShelter.Get();
  if (cover && cover->CameraConfig) cover->CameraConfig->ApplyToPlayer();
}

PlayerCameraController* PlayerRun::Camera() const {
  const auto* player = _fighter.Controlled->Get<PlayerHumanoid>();
  return player ? player->PlayerCamera.Get() : nullptr;
}

Vec3 PlayerRun::WayLeft() const {
  return (_fighter.CurrentNavigation.PointPose.Position - _fighter.Controlled->Self()->Position()).Flat();
}

void PlayerRun::LookFromSpawn() const {
  PlayerCameraController* camera = Camera();
  if (camera && camera->DefaultCameraOffset)
    camera->CutTo(_fighter.HasNavigation && _goesFar ? WayLeft() : _fighter.Controlled->Self()->Forward());
}

// Where he runs to, turned aside as far as it takes to see somebody: while he can be seen always the same, or the view
// would swing to and fro.
void PlayerRun::LookAhead() {
  PlayerCameraController* camera = Camera();
  if (!camera || !camera->DefaultCameraOffset) return;
  const PVPmanager& match = *_fighter.Manager;
  auto isSeen = [&](PVPPlayerController* enemy) {
    return enemy && match.AreEnemies(&_fighter, enemy) && enemy->CanBeFought() &&
           match.HasVisibility(_fighter.AimPosition(), enemy->TacticalAimPosition(), &_fighter, enemy);
  };
  PVPPlayerController* seen = _watched.Get();
  if (!isSeen(seen)) seen = FindOpponent();
  if (!isSeen(seen)) seen = PVPPlayerController::Nearest(*match.Fighters(), _fighter.TacticalPosition(), isSeen);
  if (seen) {
    _watched = seen;
    _watchedAt = Clock::Game();
  }
  Vec3 view = WayLeft();
  if (_watched && Clock::Game() < _watchedAt + PassesBehind) {
    const Vec3 toHim = (_watched->TacticalPosition() - _fighter.Controlled->Self()->Position()).Flat();
    const float aside = engine::SignedAngle(view, toHim, Vec3::Up);
    view = Quat::AngleAxis(aside - engine::Clamp(aside, -Beside, Beside), Vec3::Up) * view;
  }
  camera->SetCameraComposition(camera->DefaultCameraOffset->GetComposition(Quat::Look(view)), false);
}

// Whom his finger means, though that one has ducked, if that cover lets him turn there. Else whom a marker chose, who
// disputes the flag, or whom he sees, then who may have ducked in the picture, of each rather the one whom he was sent
// to fight, unless another is much nearer to that cover; then that one anyhow, then who is ahead of that cover, and at
// last who is behind something in the picture. Once found he stays the one, or the view would swing to and fro.
PVPPlayerController* PlayerRun::FindOpponent() const {
  const PVPmanager& match = *_fighter.Manager;
  PlayerPlacement& placement = *_fighter.Placement;
  auto canFace = [&](PVPPlayerController* enemy) {
    if (!enemy) return false;
    const TargetAvailability verdict = match.GetTargetAvailability(&_fighter, placement.TurnedTo(enemy), enemy);
    return verdict == TargetAvailability::Available || verdict == TargetAvailability::Obstructed;
  };
  if (PVPPlayerController* meant = placement.Meant(); canFace(meant)) return meant;
  if (canFace(_opponent.Get())) return _opponent.Get();
  if (placement.CouldFight(_chosen.Get())) return _chosen.Get();
  const Vec3 there = _fighter.CurrentNavigation.PointPose.Position;
  auto nearest = [&](auto suits) {
    return PVPPlayerController::Nearest(*match.Fighters(), there, [&](PVPPlayerController* enemy) {
      return suits(enemy) && placement.CouldFight(enemy);
    });
  };
  auto anybody = [](PVPPlayerController*) { return true; };
  PVPPlayerController* closest = nearest(anybody);
  if (!closest && _facesGoal) return nullptr;
  if (!closest)
    return PVPPlayerController::Nearest(*match.Fighters(), there, [&](PVPPlayerController* enemy) {
      return canFace(enemy) && PlayerPlacement::IsInPicture(*enemy);
    });
  auto wayTo = [there](PVPPlayerController* enemy) { return (enemy->TacticalPosition() - there).Flat().Length(); };
  auto unlessMuchNearer = [&](PVPPlayerController* found) {
    return wayTo(closest) < wayTo(found) / PlayerPlacement::MuchFarther ? closest : found;
  };
  PVPPlayerController* sentFor =
      placement.CouldFight(_fighter.CombatTarget.Get()) ? _fighter.CombatTarget.Get() : nullptr;
  auto best = [&](auto suits) { return sentFor && suits(sentFor) ? sentFor : nearest(suits); };
  PVPPlayerController* atFlag = best([&](PVPPlayerController* enemy) { return match.DisputesFlag(enemy); });
  if (atFlag && (!sentFor || wayTo(atFlag) <= wayTo(sentFor))) return unlessMuchNearer(atFlag);
  if (PVPPlayerController* seen = best([&](PVPPlayerController* enemy) { return placement.Shows(*enemy); }))
    return unlessMuchNearer(seen);
  if (PVPPlayerController* ducked =
          best([](PVPPlayerController* enemy) { return PlayerPlacement::IsInPicture(*enemy); }))
    return unlessMuchNearer(ducked);
  if (sentFor) return sentFor;
  PVPPlayerController* ahead = match.FindCombatTarget(&_fighter, _fighter.CurrentNavigation);
  return placement.CouldFight(ahead) ? ahead : closest;
}
