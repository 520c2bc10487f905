#include "teammatch/ui/PVPFlankWarning.h"

#include "characters/humanoid/Humanoid.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "player/character/PlayerHealth.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/ui/PVPPlayerUI.h"

constexpr double LookInterval = 0.5;  // seconds
constexpr double StayAfterwards = 1;  // seconds that the order is there after the warning: a finger is on its way to it
constexpr double Steady = 1;          // seconds after his last hit that a shooter is shown in place of others

void PVPFlankWarning::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
  SaferCover->Click.Add(this, &PVPFlankWarning::TakeCover);
}

void PVPFlankWarning::Listen() {
  PlayerHealth* health = Orders->Controller->Controlled->Get<PlayerHealth>();
  if (!health || _health == health) return;
  _health = health;
  health->HitEvent.Add(this, [this](const DamageData& hit, auto) { OnHit(hit); });
}

void PVPFlankWarning::OnHit(const DamageData& hit) {
  if (hit.Type == DamageTypes::Explosion || hit.Type == DamageTypes::Fire || hit.Type == DamageTypes::Gas) return;
  PVPPlayerController& player = *Orders->Controller;
  PVPPlayerController* shooter = player.IsStationaryInCover() ? FindShooter(hit) : nullptr;
  player.Placement->OnHit(shooter);
  if (!shooter || (player.Placement->IsPlayerExposed() &&
                   PVPWaypointNavigation::IsFacingTarget(player.CurrentFacingPose(), shooter->AimPosition(), Ahead)))
    return;
  if (_shooter != shooter) {
    if (_shooter && Clock::Game() < _hitAt + Steady) return;
    _nextLook = 0;
  }
  _shooter = shooter;
  _hitAt = Clock::Game();
}

// The enemy who stands where the bullet came from.
PVPPlayerController* PVPFlankWarning::FindShooter(const DamageData& hit) const {
  PVPPlayerController* found = nullptr;
  float best = 0;
  for (const Ref<PVPPlayerController>& fighter : *Orders->Controller->Manager->Fighters()) {
    if (!fighter || !fighter->IsOperational() ||
        !Orders->Controller->Manager->AreEnemies(Orders->Controller.Get(), fighter.Get()))
      continue;
    const float along = Dot((fighter->AimPosition() - hit.Point).Normalized(), hit.Direction * -1);
    if (along > best) best = along, found = fighter.Get();
  }
  return found;
}

bool PVPFlankWarning::IsWarning() const {
  return Clock::Game() < _hitAt + double(Duration) && Orders->IsMatchRunning() && _shooter &&
         _shooter->IsOperational() && Orders->Controller->IsStationaryInCover();
}

bool PVPFlankWarning::OffersCover() const { return SaferCover->Self()->ActiveSelf(); }

bool PVPFlankWarning::CanTakeCover() const {
  return _cover.SourcePointId && Clock::Real() < _warnedAt + StayAfterwards && Orders->IsMatchRunning() &&
         Orders->Controller->IsStationaryInCover() && !Orders->CoverButton->Self()->ActiveSelf() &&
         Orders->CurrentState() != PVPPlayerUI::ControlState::GrenadeCover && Orders->Controller->CanMove() &&
         !Orders->Controller->Placement->IsPlayerExposed();
}

void PVPFlankWarning::OnLateFrame() {
  if (Orders->IsMatchRunning()) Listen();
  const bool warns = IsWarning();
  if (warns) {
    _warnedAt = Clock::Real();
    LookForCover();
  } else {
    _shooter = nullptr;  // where he comes to, he is safe until the next hit
    if (Orders->IsMatchRunning() && Orders->Controller->IsMoving()) _warnedAt = -INFINITY;
  }
  const bool offers = CanTakeCover();
  // It comes up where he may just be about to aim: that touch passes through.
  if (!offers) _offeredSince = Clock::Real();
  SaferCover->Get<engine::Image>()->TakesTouches = Clock::Real() >= _offeredSince + PVPPlayerUI::Reaction;
  SaferCover->Self()->SetActive(offers);
  if (offers) Orders->ShowGoal(_cover, true);
  const engine::Camera* camera = engine::Camera::Main();
  Pointer->Self()->SetActive(warns && camera);
  if (!warns || !camera) return;
  const Vec3 way = (_shooter->AimPosition() - Orders->Controller->AimPosition()).Flat();
  const float right = Dot(way, camera->Self()->Right().Flat()), ahead = Dot(way, camera->Self()->Forward().Flat());
  Pointer->Self()->SetLocalAngles({0, 0, -std::atan2(right, ahead) * engine::RadToDeg});
}

void PVPFlankWarning::LookForCover() {
  if (Clock::Game() < _nextLook) return;
  _nextLook = Clock::Game() + LookInterval;
  Orders->Controller->Manager->Places->TryFindCoverFrom(_shooter.Get(), Orders->Controller.Get(), _cover);
}

void PVPFlankWarning::TakeCover() {
  if (CanTakeCover()) Orders->Controller->ApplyNavigation(_cover);
}

void PVPFlankWarning::Describe(Type<PVPFlankWarning>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the orders are settled
  type.Field("Orders", &PVPFlankWarning::Orders);
  type.Field("Pointer", &PVPFlankWarning::Pointer);
  type.Field("SaferCover", &PVPFlankWarning::SaferCover);
  type.Field("Duration", &PVPFlankWarning::Duration);
  type.Field("Ahead", &PVPFlankWarning::Ahead);
}
