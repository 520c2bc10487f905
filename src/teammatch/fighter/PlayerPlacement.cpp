#include "teammatch/fighter/PlayerPlacement.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "engine/device/Screen.h"
#include "engine/render/cameras/PictureEdge.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PlayerRun.h"
#include "teammatch/manager/MatchGrenades.h"

constexpr float SlightTurn = 12;        // degrees that aren't worth turning for,
constexpr float SlightTurnTo = 25;      // or to an enemy, who may run about
constexpr float ViewFollows = 45;       // degrees that it turns by itself after whom a finger means
constexpr float EdgeOfPicture = 0.04f;  // parts of its width: who stands half outside isn't seen
constexpr double Alone = 2;             // seconds without an enemy, until he looks to his goal
constexpr double JustHit = 3;           // seconds that he remembers who has hit him,
constexpr double Steady = 1;            // and that nobody else takes that one's place
constexpr double InVain = 0.6;          // that he leans out with nobody to fire at, until he turns to that one,
constexpr double SeesNobody = 1.5;      // for which he still looks there once nobody is to be seen
constexpr double AwaitsHim = 3;         // or to anybody while the one whom he aims at may look out again,
constexpr double KeepsFacing = 4;       // and looks there, though he could fight another
constexpr double Obeys = 3;             // that he tries to face whom the player has told him to
constexpr double AwaitsClose = 4;       // that he keeps to whom he has fought or sees close by, before he turns
constexpr float CloseBy = 12;           // metres

bool PlayerPlacement::IsPlayerExposed() const {
  if (!_fighter.Controlled || !_fighter.Controlled->Input) return false;
  const HumanoidCombatController& combat = *_fighter.Controlled->CombatController;
  if (combat.CanShoot() || _fighter.Controlled->Input->Shooting || _fighter.Controlled->Input->LookOut()) return true;
  const LookOutController* lookOut = combat.LookOut.Get();
  return lookOut &&
         (lookOut->IsLookOut() || lookOut->IsTransition() || lookOut->LookOutValue() > 0 || lookOut->ActionInput);
}

bool PlayerPlacement::CanPreparePlayerAutomaticPlacement() const { return CanTurn() && !IsPlayerExposed(); }

bool PlayerPlacement::CanTurn() const {
  return !_fighter.IsNavigationPending() && _fighter.IsStationaryInCover() && _fighter.CanMove();
}

// --- his window ---
const PlayerAttackAngles* PlayerPlacement::GetPlayerAttackAngles(const PVPNavigationResult& point) const {
  if (_fighter.IsBot() || !point.HasShelter) return nullptr;
  if (point.ShelterDirection == Shelter::DirectionType::Right) return &_fighter.RightShelterAttackAngles;
  return point.ShelterDirection == Shelter::DirectionType::Left ? &_fighter.LeftShelterAttackAngles : nullptr;
}

bool PlayerPlacement::IsPlayerAttackTargetInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) const {
  const PlayerAttackAngles* angles = GetPlayerAttackAngles(point);
  return angles && PVPWaypointNavigation::IsFacingTarget(point.GetPlacementPose(), targetPosition, angles->LeftAngle,
                                                         angles->RightAngle);
}

bool PlayerPlacement::CanAutomaticallyRepositionToTarget(PVPPlayerController* target) {
  if (_fighter.IsBot() || !_fighter.HasNavigation || !target || !target->IsOperational()) return false;
  return _fighter.AllowAutoAttackOutsideCurrentAngles ||
         IsPlayerAttackTargetInsideAngles(_fighter.CurrentNavigation, target->TacticalAimPosition());
}

void PlayerPlacement::ConfigurePlayerAttackFacing(PVPNavigationResult& result) const {
  if (_fighter.IsBot()) return;
  result.FacingLocalOrigin = Vec3::Zero;
  result.FacingLocalForward = Vec3::Forward;
  if (result.HasFacingTarget && !result.HasCustomFacingTargetAngle)
    ConfigurePlayerFacingWindow(result, result.PointPose);
}

void PlayerPlacement::ConfigurePlayerFacingWindow(PVPNavigationResult& result, const engine::Pose& reference) const {
  const PlayerAttackAngles* angles = GetPlayerAttackAngles(result);
  result.FacingTargetAngle = angles ? PVPWaypointNavigation::GetClampedFacingCorrection(
                                          reference, result.FacingTargetPosition, angles->LeftAngle, angles->RightAngle)
                                    : 0;
  result.HasCustomFacingTargetAngle = true;
}

// --- whom to face ---
// Whom he sees close by will look out again, and while no bullet finds him, whom he has just fought. He is asked again
// and again while he waits.
bool PlayerPlacement::AwaitsAnother(const PVPPlayerController& target) {
  const PVPmanager& match = *_fighter.Manager;
  const Vec3 way = WayTo(target);
  const bool isSafe = !IsPlayerExposed() && !(_isFlanked && Shooter() == &target) &&
                      !(_fought && match.DisputesFlag(&target) && IsMuchNearer(target, *_fought));
  const bool seesAnother = std::ranges::any_of(*match.Fighters(), [&](const Ref<PVPPlayerController>& other) {
    return other && match.AreEnemies(&_fighter, other.Get()) && other->CanBeFought() && IsInPicture(*other) &&
           engine::Angle(WayTo(*other), way) > SlightTurnTo &&
           ((other == _fought && isSafe) || (WayTo(*other).Length() < CloseBy && IsMuchNearer(*other, target)));
  });
  if (!seesAnother) return false;
  const double now = Clock::Game();
  if (now > std::exchange(_awaitsAt, now) + Steady) _awaitsSince = now;
  return now < _awaitsSince + AwaitsClose;
}

bool PlayerPlacement::PrefersAnother(const PVPPlayerController& enemy) {
  return AwaitsAnother(enemy) || ShowsAnother(enemy.SelfTarget());
}

bool PlayerPlacement::StaysAsHeIs() const { return KeepsTurned() || HandlesWeapons() || WatchesThrow(); }

bool PlayerPlacement::ConsumePlayerArrivalScan() {
  if (!HasPendingPlayerArrivalScan() || !_fighter.IsStationaryInCover()) return false;
  // Sent to fight somebody he aims at that one, whomever his crosshair showed before.
  PVPPlayerController* sentFor = _fighter.CombatTarget.Get();
  if (sentFor && !HasPlayerAimEngagement() &&
      _fighter.Manager->IsTargetAvailable(&_fighter, _fighter.CurrentNavigation, sentFor))
    DirectPlayerCrosshair(sentFor->SelfTarget());
  _arrivalScanPending = false;
  _leansOutSince = Clock::Game();  // a finger may have lain there all the way: he leans out only now
  _hasFought = false;
  if (PVPPlayerController* chosen = _fighter.Run->Chosen()) {  // he doesn't turn away from that one at once
    _turnedTo = chosen;
    _turnedAt = Clock::Game();
  }
  return true;
}

// From his goal; when he is there himself, whoever is nearest will come to him.
const Object* PlayerPlacement::WhereTheyComeFrom(Vec3 place) const {
  const PVPmanager& match = *_fighter.Manager;
  if (!match.IsAtFlag(place)) return match.GoalOf(&_fighter, place);
  const PVPPlayerController* enemy = PVPPlayerController::Nearest(
      *match.Fighters(), place,
      [&](PVPPlayerController* other) { return match.AreEnemies(&_fighter, other) && other->CanBeFought(); });
  return enemy ? enemy->Controlled->Self() : nullptr;
}

void PlayerPlacement::LookToGoal(bool hasArrived) {
  const PVPmanager& match = *_fighter.Manager;
  const double now = Clock::Game();
  const bool sawSomebody = now > std::exchange(_aloneAt, now) + 2 * match.AvailabilityInterval;
  // From afar he looks there at once, but not when he has only turned: to one who has just hidden and will be back.
  if (hasArrived || sawSomebody) _aloneSince = hasArrived && _fighter.Run->IsLong() ? now - Alone : now;
  if (!_fighter.AllowAutoAttackOutsideCurrentAngles || !CanPreparePlayerAutomaticPlacement() ||
      now < _aloneSince + Alone || StaysAsHeIs())
    return;
  if (const std::optional<PVPNavigationResult> turned = TurnedToGoal()) _fighter.ApplyNavigation(*turned);
}

std::optional<PVPNavigationResult> PlayerPlacement::TurnedToGoal() const {
  const Vec3 place = _fighter.CurrentNavigation.PointPose.Position;
  const Object* goal = WhereTheyComeFrom(place);
  if (!goal) return {};
  PVPNavigationResult turned = Turned(goal->Position());
  ConfigurePlayerAttackFacing(turned);
  const float turn = engine::Angle(turned.GetPlacementPose().Rotation, _fighter.CurrentPlacementPose().Rotation);
  if (turn <= (_fighter.Manager->IsAtFlag(place) ? SlightTurnTo : SlightTurn)) return {};
  return turned;
}

PVPNavigationResult PlayerPlacement::Turned(Vec3 to) const {
  PVPNavigationResult turned = _fighter.CurrentNavigation;
  turned.HasFacingTarget = true;
  turned.HasCustomFacingTargetAngle = false;
  turned.FacingTargetAngle = 0;
  turned.FacingTargetPosition = to;
  turned.SuggestedCombatTarget = nullptr;
  return turned;
}

PVPNavigationResult PlayerPlacement::TurnedTo(PVPPlayerController* enemy) const {
  PVPNavigationResult turned = Turned(enemy->TacticalAimPosition());
  turned.HasCustomFacingTargetAngle = true;  // straight ahead
  turned.SuggestedCombatTarget = enemy;
  return turned;
}

bool PlayerPlacement::HandlesWeapons() const {
  const Humanoid& he = *_fighter.Controlled;
  return he.EquipController->SwapAction() || he.WeaponController->Context.IsThrowType();
}

bool PlayerPlacement::WatchesThrow() const { return _fighter.Manager->Grenades->HasThrown(&_fighter); }

// --- who hits him from outside the picture ---
bool PlayerPlacement::IsAtCover() const {
  return _fighter.IsOperational() && _fighter.CurrentWaypoint &&
         _fighter.Controlled->CombatController->Cover->IsAtCurrentCover(_fighter.CurrentWaypoint->ChildShelter.Get());
}

void PlayerPlacement::OnHit(const DamageData& hit) {
  if (hit.Type == DamageTypes::Explosion || hit.Type == DamageTypes::Fire || hit.Type == DamageTypes::Gas) return;
  PVPPlayerController* shooter = _fighter.Manager && IsAtCover() ? FindShooter(hit) : nullptr;
  const bool exposed = IsPlayerExposed();
  if (!shooter || (exposed && IsInPicture(*shooter))) return;
  const bool isFlanked = (!exposed && _fighter.IsStationaryInCover()) || !HidesHimFrom(*shooter);
  if (!_hasHit) _shooter = nullptr;  // who only takes aim gives way
  _hasHit = Remember(shooter, isFlanked) || _hasHit;
}

bool PlayerPlacement::OnAimedAt(PVPPlayerController* enemy) {
  const bool isFlanked = !HidesHimFrom(*enemy), isKnown = Shooter() == enemy;
  if (!IsAtCover() || (IsPlayerExposed() ? IsInPicture(*enemy) : !isFlanked) || !Remember(enemy, isFlanked))
    return false;
  _hasHit = _hasHit && isKnown;
  return !isKnown;
}

// False: he keeps an eye on another.
bool PlayerPlacement::Remember(PVPPlayerController* shooter, bool isFlanked) {
  if (Shooter() && _shooter != shooter && Clock::Game() < _threatenedAt + Steady) return false;
  _shooter = shooter;
  _threatenedAt = Clock::Game();
  _isFlanked = isFlanked;
  return true;
}

bool PlayerPlacement::HidesHimFrom(const PVPPlayerController& enemy) const {
  return PVPWaypointNavigation::IsInFront(_fighter.CurrentFacingPose(), enemy.AimPosition());
}

// The enemy who stands where the bullet came from.
PVPPlayerController* PlayerPlacement::FindShooter(const DamageData& hit) const {
  PVPPlayerController* found = nullptr;
  float best = 0;
  for (const Ref<PVPPlayerController>& fighter : *_fighter.Manager->Fighters()) {
    if (!fighter || !fighter->IsOperational() || !_fighter.Manager->AreEnemies(&_fighter, fighter.Get())) continue;
    const float along = Dot((fighter->AimPosition() - hit.Point).Normalized(), hit.Direction * -1);
    if (along > best) best = along, found = fighter.Get();
  }
  return found;
}

bool PlayerPlacement::IsInPicture(const PVPPlayerController& fighter) {
  const engine::Camera* camera = engine::Camera::Main();
  Rect area = engine::Screen::SafeArea();
  area.x += EdgeOfPicture * area.width;
  area.width *= 1 - 2 * EdgeOfPicture;
  return camera && !engine::PlaceSign(*camera, fighter.AimPosition(), area).AtEdge;
}

PVPPlayerController* PlayerPlacement::Shooter() const {
  const bool counts = _shooter && Clock::Game() < _threatenedAt + JustHit && _shooter->CanBeFought() && IsAtCover() &&
                      !(IsPlayerExposed() && IsInPicture(*_shooter));
  return counts ? _shooter.Get() : nullptr;
}

bool PlayerPlacement::KeepsTurned() const {
  return _turnedTo && _turnedTo->CanBeFought() && Clock::Game() < _turnedAt + KeepsFacing &&
         IsPlayerAttackTargetInsideAngles(_fighter.CurrentNavigation, _turnedTo->TacticalAimPosition());
}

// Once he has had somebody to fight, the picture stands still until he hides again or sees nobody. What stops his
// bullets shows only when he aims.
bool PlayerPlacement::IsBusyAiming() {
  const bool aims = IsPlayerExposed();
  if (!aims || CanHitWhomHeAimsAt() || SeesSomebody()) _sawSomebodyAt = Clock::Game();
  if (Clock::Game() > _sawSomebodyAt + SeesNobody) _hasFought = false;
  const bool looksAbout = Clock::Game() < _leansOutSince + InVain;
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  _hasFought =
      aims && (_hasFought || (selector && selector->IsLed()) || (!looksAbout && _fighter.Controlled->Input->Shooting) ||
               (_fighter.Controlled->Body->IKController->IsAimed() && CanHitWhomHeAimsAt()));
  const bool isInVain = aims && !_hasFought && !looksAbout;
  if (isInVain || _hasFought) _missed = isInVain ? GetPlayerAimEngagementTarget() : nullptr;
  return aims && !isInVain;
}

// Whom he could hit from here, or once that one looks out.
bool PlayerPlacement::SeesSomebody() const {
  const PVPmanager& match = *_fighter.Manager;
  return std::ranges::any_of(*match.Fighters(), [&](const Ref<PVPPlayerController>& other) {
    return other && IsInPicture(*other) && match.IsTargetAvailable(&_fighter, _fighter.CurrentNavigation, other.Get());
  });
}

bool PlayerPlacement::CanFace(PVPPlayerController* enemy) const {
  return _fighter.AllowAutoAttackOutsideCurrentAngles &&
         IsPlayerAttackTargetInsideAngles(TurnedTo(enemy), enemy->TacticalAimPosition());
}

bool PlayerPlacement::CouldFight(PVPPlayerController* enemy) const {
  return enemy && _fighter.Manager->IsTargetAvailable(&_fighter, TurnedTo(enemy), enemy);
}

bool PlayerPlacement::CouldFightUnseen(PVPPlayerController* enemy) const {
  return !IsInPicture(*enemy) && CouldFight(enemy);
}

PVPPlayerController* PlayerPlacement::FindBeside(float side) const {
  const Vec3 view = engine::Camera::Main()->Self()->Forward().Flat();
  PVPPlayerController* next = nullptr;
  float least = 180;
  for (const Ref<PVPPlayerController>& other : *_fighter.Manager->Fighters()) {
    if (!other || !_fighter.Manager->AreEnemies(&_fighter, other.Get()) || !other->CanBeFought()) continue;
    const float aside = engine::SignedAngle(view, WayTo(*other), Vec3::Up) * side;
    if (aside > 0 && aside < least && CouldFightUnseen(other.Get())) least = aside, next = other.Get();
  }
  return next;
}

PVPPlayerController* PlayerPlacement::FindUnseen() {
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  if (KeepsTurned() || (selector && selector->HoldsPlace())) return nullptr;
  const bool hides = !IsPlayerExposed();
  const PVPPlayerController* aimedAt = GetPlayerAimEngagementTarget();
  if (aimedAt && IsInPicture(*aimedAt) && Clock::Game() < _leansOutSince + AwaitsHim) return nullptr;
  PVPPlayerController* shooter = _hasHit ? Shooter() : nullptr;  // else the view would turn to and fro
  const PVPPlayerController* ahead =
      hides ? _fighter.Manager->FindCombatTarget(&_fighter, _fighter.CurrentNavigation) : nullptr;
  auto isUrgent = [&](const PVPPlayerController& other) { return !ahead || IsMuchNearer(other, *ahead); };
  const bool isWorthIt = shooter && (!ahead || (isUrgent(*shooter) && CouldFight(shooter)));  // not for a wall
  if (isWorthIt && !AwaitsAnother(*shooter)) return shooter;
  return PVPPlayerController::Nearest(
      *_fighter.Manager->Fighters(), _fighter.TacticalPosition(), [&](PVPPlayerController* other) {
        return (!hides || (_fighter.Manager->DisputesFlag(other) && isUrgent(*other))) && CouldFightUnseen(other) &&
               !AwaitsAnother(*other);
      });
}

bool PlayerPlacement::IsMuchNearer(const PVPPlayerController& one, const PVPPlayerController& other) const {
  return WayTo(one).Length() < WayTo(other).Length() / MuchFarther;
}

bool PlayerPlacement::HoldsThrow() const {
  const Humanoid& he = *_fighter.Controlled;
  const HumanoidEquipController& equip = *he.EquipController;
  const WeaponContext& held = he.WeaponController->Context;
  const InventorySystem::Item* next = equip.NextWeapon();
  if (const int slot = equip.AwaitedSlot(); slot >= 0) next = he.Inventory->Slots[size_t(slot)].Item.Get();
  return (held.IsThrowType() && !held.HasThrown()) || (equip.SwapAction() && dynamic_cast<const IWeaponThrow*>(next));
}

void PlayerPlacement::FaceAsked(PVPPlayerController* shooter) {
  PlayerTargetSelector* selector = GetPlayerTargetSelector();
  if (!selector || !shooter->CanBeFought()) return;
  if (_fighter.Controlled->Input->LookOut()) selector->Mean(shooter->SelfTarget());  // else that finger is gone again
  _asked = shooter;
  _askedAt = Clock::Game();
}

bool PlayerPlacement::IsAsked() {
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  return _asked && Clock::Game() < _askedAt + Obeys && selector &&
         (selector->SelectedTarget == _asked->SelfTarget() || !(selector->IsMeant() || selector->IsLed()));
}

// The picture is hardly wider than his window, and while he leans out narrower.
bool PlayerPlacement::TurnToUnseen() {
  PlayerTargetSelector* selector = GetPlayerTargetSelector();
  PVPPlayerController* meant = selector && selector->IsMeant() ? GetPlayerAimEngagementTarget() : nullptr;
  if (meant && !PVPWaypointNavigation::IsFacingTarget(_fighter.CurrentPlacementPose(), meant->TacticalAimPosition(),
                                                      ViewFollows, ViewFollows)) {
    _asked = meant;  // he may have been turned away from that one just as the finger came down
    _askedAt = Clock::Game();
  }
  const bool isBusy = IsBusyAiming(), isAsked = IsAsked();
  const bool reloads = _fighter.Controlled->WeaponController->IsReloading();
  if (isAsked && reloads) _askedAt = Clock::Game();  // then he turns as soon as he has
  if (((isBusy || WatchesThrow()) && !isAsked) || !_fighter.AllowAutoAttackOutsideCurrentAngles || !CanTurn() ||
      HandlesWeapons() || (reloads && IsPlayerExposed()))
    return false;
  // Who has hit him may have ducked since.
  const bool canFaceHim = isAsked && !IsInPicture(*_asked) && (_asked == Shooter() || CouldFight(_asked.Get()));
  Ref<PVPPlayerController> enemy = !isAsked ? FindUnseen() : canFaceHim ? _asked.Get() : nullptr;
  if (!enemy || (enemy->IsMoving() && !isAsked && !IsPlayerExposed())) return false;
  const bool facesHim = !isAsked && !IsPlayerExposed() &&
                        IsPlayerAttackTargetInsideAngles(_fighter.CurrentNavigation, enemy->TacticalAimPosition());
  if (facesHim || !CanFace(enemy.Get())) return false;
  const uint32_t stoodAt = _fighter.CurrentWaypoint.Id();
  _fighter.ApplyNavigation(TurnedTo(enemy.Get()));
  if (_fighter.CurrentWaypoint.Id() == stoodAt) return false;  // somebody else stands too near
  // Or, still leaning out, he would go on aiming at the other.
  if (selector) selector->SuggestTarget(enemy->SelfTarget());
  _turnedTo = enemy;
  _turnedAt = Clock::Game();
  _asked = nullptr;
  return true;
}

// --- his own aim ---
PlayerTargetSelector* PlayerPlacement::GetPlayerTargetSelector() {
  if (!_fighter.Controlled || !_fighter.Controlled->IsInitialized()) return nullptr;
  if (_targetSelectorBody != _fighter.Controlled || !_targetSelector) {
    _targetSelectorBody = _fighter.Controlled;
    const PlayerHumanoid* player = _fighter.Controlled->Get<PlayerHumanoid>();
    _targetSelector = player ? player->TargetSelector() : nullptr;
  }
  return _targetSelector.Get();
}

PVPPlayerController* PlayerPlacement::GetPlayerAimEngagementTarget() { return IsPlayerExposed() ? Chosen() : nullptr; }

PVPPlayerController* PlayerPlacement::Meant() {
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  return selector && selector->IsMeant() ? Chosen() : nullptr;
}

PVPPlayerController* PlayerPlacement::Chosen() {
  if (_fighter.IsBot() || !_fighter.Manager || !_fighter.IsOperational()) return nullptr;
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  const AttackTarget* selected = selector ? selector->SelectedTarget.Get() : nullptr;
  if (!selected || !selected->IsActive() || selected == _fighter.SelfTarget()) return nullptr;
  for (const Ref<PVPPlayerController>& member : *_fighter.Manager->Fighters()) {
    PVPPlayerController* fighter = member.Get();
    if (fighter && fighter->SelfTarget() == selected && fighter->IsOperational() &&
        _fighter.Manager->AreEnemies(&_fighter, fighter))
      return fighter;
  }
  return nullptr;
}

bool PlayerPlacement::ShowsAnother(const AttackTarget* enemy) {
  const PVPPlayerController* shown = Chosen();
  return shown && !_arrivalScanPending && shown->SelfTarget() != enemy && shown != _missed &&
         GetPlayerTargetSelector()->CouldJustBeHit();
}

bool PlayerPlacement::ShowsOrDucks(const PVPPlayerController& enemy) {
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  return selector && enemy.CanBeFought() && selector->ShowsOrDucks(enemy.SelfTarget());
}

bool PlayerPlacement::Shows(const PVPPlayerController& enemy) {
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  return selector && selector->CanBeHit(enemy.SelfTarget());
}

bool PlayerPlacement::CanHitWhomHeAimsAt() {
  PVPPlayerController* enemy = GetPlayerAimEngagementTarget();
  return enemy && GetPlayerTargetSelector()->IsInReach(enemy->SelfTarget());
}

bool PlayerPlacement::RegisterPlayerAimIntent(PVPPlayerController* target) {
  if (_fighter.IsBot() || !_fighter.Manager || !_fighter.Manager->IsPlayerProspectiveTarget(&_fighter, target))
    return false;
  _fought = target;
  if (_fighter.PlayerAimIntentTarget == target && _fighter.CombatTarget == target) return true;
  _fighter.PlayerAimIntentTarget = target;
  _fighter.AssignCombatTarget(target);
  _fighter.Manager->InvalidatePlayerTargetScan(&_fighter);
  return true;
}

void PlayerPlacement::DirectPlayerCrosshair(AttackTarget* attackTarget) {
  if (_fighter.IsBot() || !_fighter.EnabledAndActive() || !attackTarget || !attackTarget->IsActive()) return;
  PlayerTargetSelector* selector = GetPlayerTargetSelector();
  const bool throws = _fighter.Controlled && _fighter.Controlled->WeaponController->Context.IsThrowingAction();
  if (selector && !selector->HoldsPlace() && !selector->IsMeant() && !throws && !ShowsAnother(attackTarget))
    selector->SuggestTarget(attackTarget);
}

void PlayerPlacement::BeginMove() {
  _shooter = _turnedTo = _asked = _missed = nullptr;
  _arrivalScanPending = !_fighter.Bot;
}

void PlayerPlacement::OnFrame() {
  if (!_fighter.Controlled->Input->LookOut()) {  // a finger that is down again soon begins anew, too
    _hasFought = false;
    _leansOutSince = Clock::Game();
  }
}

void PlayerPlacement::Stop() {
  _arrivalScanPending = false;
  ClearPlayerAimIntent();
}
