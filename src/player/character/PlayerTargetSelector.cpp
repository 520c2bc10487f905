#include "player/character/PlayerTargetSelector.h"

#include <array>

#include "characters/damage/IDamageable.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTargets.h"
#include "engine/device/Screen.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/RectTransform.h"
#include "player/character/PlayerHumanoid.h"
#include "weapons/grenades/Weapon_Grenade.h"
#include "world/explosives/ExplodingObject.h"

using engine::Screen;

namespace {

constexpr float CrosshairReach = 1000;          // metres
constexpr Vec3 HeadMiddle{0, 0.1f, 0};          // from its bone
constexpr Vec3 Crown{0, 0.1f, 0};               // from there, however he bows it
constexpr Vec3 Standing{0, 1.7f, 0};            // to the head of who stands, from his feet,
constexpr float StandingHeart = 1.2f;           // and to his heart
constexpr double Reaction = 0.25;               // seconds from where he sees somebody to his finger on the glass
constexpr float Unsure = 0.3f;                  // heights of the screen for each second before that, or after
constexpr float MeantPatience = 0.9f;           // seconds for whom the player's finger came down on
constexpr float ShortPatience = 0.4f;           // seconds: who leans out anew wants to hit somebody
constexpr float FarPatience = 0.8f;             // seconds, before the crosshair goes far: most look out again sooner
constexpr double ViewComes = 1.2;               // seconds that it takes to one outside the picture
constexpr float LooksOutAgain = 2;              // seconds: all do within that, and shall still be in the picture
constexpr double HoldsPlaceFor = 3;             // seconds; at nobody, as long as WaitsForSomebody
constexpr double Pause = 0.5;                   // seconds from a kill until it goes far: he may drag from there
constexpr float Aside = 0.025f;                 // heights of the screen, by which one who has ducked must be nearer
constexpr float AtHead = 0.65f;                 // of the way from his heart to his head, from which a finger means that
constexpr float Shoulder = 0.5f;                // times as far from his heart as his head
constexpr float ThingsHalf = 0.25f;             // metres: the same of a drone
constexpr float NearMiss = 0.9f;                // metres from where he aims
constexpr float UpperPart = 0.75f;              // of the way from a barrel's middle to its top
constexpr float ComesNear = 2;                  // times as far as a blast reaches
constexpr float SoonGone = 0.7f;                // seconds
constexpr float CloseBy = 7, FarNearer = 1.5f;  // metres, and how many times as far the other one is

bool IsFree(Vec3 from, Vec3 to, LayerMask layers) {
  engine::RayHit hit;
  return !engine::Physics::Raycast(from, to - from, hit, Distance(from, to), layers) ||
         hit.Self()->GetInParents<IDamageable>();
}

// Also as he walks up. Who runs by soon hides.
bool CanFire(const AttackTarget& target) {
  const auto* soldier = target.Self()->GetInParents<Humanoid>();
  return !soldier || soldier->CombatController->IsCombatReady();
}

// So near to a finger one who has ducked must be, where another shows so many pixels from it.
float DuckedWithin(float pixelsToOther) {
  const float aside = Aside * float(Screen::Height());
  return std::min(aside, pixelsToOther - aside);
}

}  // namespace

void PlayerTargetSelector::Init(PlayerHumanoid* player, engine::Camera* mainCamera,
                                engine::RectTransform* autoSelectTargetArea) {
  _player = player;
  _mainCamera = mainCamera;
  _autoSelectTargetArea = autoSelectTargetArea;
}

// --- questions -------------------------------------------------------------------------------------------------------

bool PlayerTargetSelector::IsRunning(const AttackTarget& target) {
  const auto* soldier = target.Self()->GetInParents<Humanoid>();
  return soldier && soldier->Motion->IsMoving();
}

Vec3 PlayerTargetSelector::Run(const AttackTarget& runner) {
  const auto* agent = runner.Self()->GetInParents<Humanoid>()->Self()->Get<engine::NavAgent>();
  return agent ? agent->Velocity() : Vec3::Zero;
}

bool PlayerTargetSelector::TryGetAutoAimPosition(Vec3& position) const {
  const bool follows = SelectedTarget && SelectedTarget->IsActive() && AutoAiming();
  const std::optional<Vec3> inReach = follows ? PointInReach(*SelectedTarget) : std::nullopt;
  position = !follows ? Vec3::Zero : inReach.value_or(SelectedTarget->AimTransform()->Position());
  // Above what he has ducked behind: there he looks out again, and a grenade flies over it. What fires all the same, as
  // a launcher, shall strike that: its blast reaches him.
  const Weapon* held = _player->Controlled->WeaponController->Context.Weapon.Get();
  const bool aimsOver = HeldGrenade() || !held || held->ShootOnlyAtDamageable;  // none: while he changes weapons
  const bool isHidden = follows && !inReach && aimsOver && !IsInTheOpen(position);
  const auto* soldier = isHidden ? SelectedTarget->Self()->GetInParents<Humanoid>() : nullptr;
  if (soldier) position.y = std::max(position.y, soldier->Self()->Position().y + StandingHeart);
  return follows;
}

bool PlayerTargetSelector::TryGetHeldPosition(Vec3& position, bool leadsUp) const {
  if (!TryGetAutoAimPosition(position)) return false;
  const auto* soldier = SelectedTarget->Self()->GetInParents<Humanoid>();
  if (!soldier || (soldier->Motion->IsMoving() && !leadsUp)) return true;
  const Vec3 head = soldier->Body->Head->ToWorld(HeadMiddle);
  if (IsInTheOpen(head) || !IsInTheOpen(position)) position = head;
  return true;
}

const Object* PlayerTargetSelector::DamagableAt(Vec2 screenPoint, Vec3* point) const {
  engine::ViewRay ray = _mainCamera->ScreenToRay(screenPoint);
  engine::RayHit hit;
  if (!engine::Physics::Raycast(ray.Origin, ray.Direction, hit, CrosshairReach, LayerMask{~IgnoredLayer.Bits}))
    return nullptr;
  if (point) *point = hit.Point;
  return hit.Self()->GetInParents<IDamageable>() ? hit.Self() : nullptr;
}

const Object* PlayerTargetSelector::WholeAt(Vec2 screenPoint) const {
  const Object* struck = DamagableAt(screenPoint);
  if (!struck) return nullptr;
  const auto* soldier = struck->GetInParents<Humanoid>();  // also when it is his helmet or shield
  return soldier ? soldier->Self() : struck->GetInParents<IDamageable>()->GetDamagedObject();
}

bool PlayerTargetSelector::IsDamagableAtCrosshair(Vec2 screenPoint) const {
  Vec3 point;
  if (!DamagableAt(screenPoint, &point) || !GunReaches(point)) return false;
  const Weapon_Grenade* grenade = HeldGrenade();
  return !grenade || grenade->Reaches(point);
}

bool PlayerTargetSelector::IsOutOfThrow(Vec2 screenPoint) const {
  const Weapon_Grenade* grenade = HeldGrenade();
  Vec3 point;
  if (!grenade || grenade->LandsNowhere()) return grenade;
  if (!DamagableAt(screenPoint, &point) || grenade->Reaches(point)) return false;
  Ref<AttackTarget> other;  // he won't call that a miss
  return !AttackTargets::TryGetFirst(other, nullptr, [&](AttackTarget* target) {
    return IsAutoAimable(target) && grenade->Reaches(target->Self()->Position());
  });
}

bool PlayerTargetSelector::IsNearTarget(Vec2 screenPoint) const {
  if (!SelectedTarget || !IsInView(SelectedTarget.Get())) return false;
  const std::optional<Vec3> aim = PointInReach(*SelectedTarget);
  if (!aim) return false;
  const engine::ViewRay ray = _mainCamera->ScreenToRay(screenPoint);
  const Vec3 way = *aim - ray.Origin;
  return Distance(way, ray.Direction * Dot(way, ray.Direction)) < NearMiss;
}

bool PlayerTargetSelector::IsThingAt(Vec2 screenPoint) const {
  const Object* struck = DamagableAt(screenPoint);
  return struck && !struck->GetInParents<Humanoid>();
}

// Also behind panes: his first shot breaks them.
const Object* PlayerTargetSelector::ExplosiveAt(Vec2 screenPoint) const {
  const engine::ViewRay ray = _mainCamera->ScreenToRay(screenPoint);
  std::array<engine::RayHit, 4> hits;
  const int count =
      engine::Physics::RaycastAll(ray.Origin, ray.Direction, hits, CrosshairReach, LayerMask{~IgnoredLayer.Bits});
  for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) {
    if (hit.Self()->GetInParents<ExplodingObject>()) return hit.Self();
    const bool isPane = hit.Material() && hit.Material()->Surface == "Glass" && hit.Self()->GetInParents<IDamageable>();
    if (!isPane) break;
  }
  return nullptr;
}

std::optional<Vec3> PlayerTargetSelector::ExplosiveNear(Vec2 screenPoint, float pixels, bool isTouched) const {
  constexpr Vec2 Around[] = {{0, 0}, {0.5f, 0}, {-0.5f, 0},   {0, 0.5f},     {0, -0.5f},    {1, 0},        {-1, 0},
                             {0, 1}, {0, -1},   {0.7f, 0.7f}, {-0.7f, 0.7f}, {0.7f, -0.7f}, {-0.7f, -0.7f}};
  for (const Vec2 way : Around) {
    const Object* struck = ExplosiveAt(screenPoint + way * pixels);
    const bool isOnIt = way == Vec2{};
    const std::optional<Vec3> middle = struck ? MiddleIfWorthIt(*struck, isTouched && isOnIt) : std::nullopt;
    if (middle && (isOnIt || PixelsTo(*middle, screenPoint) < PixelsToNearest(screenPoint))) return middle;
  }
  return {};
}

std::optional<Vec3> PlayerTargetSelector::MiddleIfWorthIt(const Object& struck, bool isTouched) const {
  const auto* explosive = struck.GetInParents<ExplodingObject>();
  if (!explosive || explosive->IsSetOff() || !explosive->CanReceiveDamage || !HurtsOnlyThem(*explosive, isTouched))
    return {};
  const engine::Bounds whole = struck.Get<engine::Collider>()->Bounds();
  return IsInTheOpen(whole.Center) ? whole.Center : whole.Center + Vec3::Up * (whole.Extents.y * UpperPart);
}

bool PlayerTargetSelector::HurtsOnlyThem(const ExplodingObject& explosive, bool soon) const {
  const Vec3 blast = (explosive.ExplosionPivot ? explosive.ExplosionPivot.Get() : explosive.Self())->Position();
  Ref<AttackTarget> enemy;
  AttackTargets::TryGetNearest(blast, enemy, nullptr, [this](AttackTarget* target) { return IsAutoAimable(target); });
  auto reaches = [&](Vec3 place, float times) {
    return Distance(place.Flat(), blast.Flat()) < explosive.Radius * times;
  };
  return enemy && reaches(enemy->AimTransform()->Position(), soon ? ComesNear : 1) &&
         !reaches(_player->Self()->Position(), 1);
}

float PlayerTargetSelector::PixelsToNearest(Vec2 screenPoint) const {
  auto pixelsAway = [this, screenPoint](AttackTarget* target) {
    return PixelsTo(target->AimTransform()->Position(), screenPoint);
  };
  Ref<AttackTarget> enemy;
  AttackTargets::TryGetNearestBy(
      enemy, nullptr, [this](AttackTarget* target) { return IsInView(target); }, pixelsAway);
  return enemy ? pixelsAway(enemy.Get()) : INFINITY;
}

bool PlayerTargetSelector::IsAutoAimable(const AttackTarget* target) const {
  const auto* selectable = target->Get<SelectableAttackTarget>();
  return _player && selectable && selectable->AutoAiming && target->IsActive() &&
         _player->Faction().IsEnemy(target->Tag);
}

bool PlayerTargetSelector::IsInView(const AttackTarget* target) const {
  if (!IsAutoAimable(target)) return false;
  std::optional<Vec2> pixel = OnScreen(target->Self()->Position());
  return pixel && pixel->x > 0 && pixel->x < float(Screen::Width()) && pixel->y > 0 &&
         pixel->y < float(Screen::Height());
}

// Where enemies run about, one close by fires next.
bool PlayerTargetSelector::RunsBy(const AttackTarget& target) const {
  return IsRunning(target) && !(KeepsShown && WayTo(target) < CloseBy);
}

// Who passes close by is worth a shot all the same.
bool PlayerTargetSelector::RunsOutOfView(const AttackTarget& target) const {
  if (!IsRunning(target) || WayTo(target) < CloseBy) return false;
  const std::optional<Vec2> soon = OnScreen(target.Self()->Position() + Run(target) * SoonGone);
  return !soon || soon->x < 0 || soon->x > float(Screen::Width());
}

bool PlayerTargetSelector::CanBeHit(const AttackTarget* target) const {
  return IsInView(target) && FreePoint(*target, [this](Vec3 point) { return IsInTheOpen(point); });
}

bool PlayerTargetSelector::ShowsOrDucks(const AttackTarget* target) const {
  return CanBeHit(target) || (IsInView(target) && IsInTheOpen(target->Self()->Position() + Standing));
}

bool PlayerTargetSelector::CouldJustBeHit() const {
  return SelectedTarget && IsInView(SelectedTarget.Get()) && Clock::Game() < _inTheOpenAt + LooksOutAgain;
}

bool PlayerTargetSelector::IsAtCrosshair(const AttackTarget* target) const {
  const std::optional<Vec2> heart = OnScreen(target->AimTransform()->Position());
  return heart && _autoSelectTargetArea->ContainsScreenPoint(*heart);
}

bool PlayerTargetSelector::IsAwaited(const AttackTarget* target) const {
  return IsAtCrosshair(target) && IsInView(target) && !IsRunning(*target);
}

bool PlayerTargetSelector::IsInReach(const AttackTarget* target) const {
  return IsInView(target) && PointInReach(*target);
}

std::optional<Vec3> PlayerTargetSelector::PointInReach(const AttackTarget& target) const {
  return FreePoint(target, [this](Vec3 point) { return IsInTheOpen(point) && GunReaches(point); });
}

// His heart or, above what hides it, his neck. The head, or only its crown, is left to who drags, or puts his finger on
// one who shows no more.
std::optional<Vec3> PlayerTargetSelector::FreePoint(const AttackTarget& target, const PointFilter& isFree) const {
  const Vec3 heart = target.AimTransform()->Position();
  if (isFree(heart)) return heart;
  const auto* soldier = target.Self()->GetInParents<Humanoid>();
  if (!soldier) return {};
  const Vec3 head = soldier->Body->Head->ToWorld(HeadMiddle), neck = (heart + head) / 2;
  if (isFree(neck)) return neck;
  return _meant == &target ? FreeHead(*soldier, isFree) : std::nullopt;
}

std::optional<Vec3> PlayerTargetSelector::FreeHead(const Humanoid& soldier, const PointFilter& isFree) {
  const Vec3 head = soldier.Body->Head->ToWorld(HeadMiddle), crown = head + Crown;
  if (isFree(head)) return head;
  return isFree(crown) ? std::optional(crown) : std::nullopt;
}

bool PlayerTargetSelector::IsInTheOpen(Vec3 point) const {
  return IsFree(_mainCamera->Self()->Position(), point, LayerMask{~IgnoredLayer.Bits});
}

// The camera looks over what stops his bullets. Before he aims, nobody knows where his gun will be.
bool PlayerTargetSelector::GunReaches(Vec3 point) const {
  const Humanoid& soldier = *_player->Controlled;
  const WeaponContext& held = soldier.WeaponController->Context;
  const Object* muzzle = held.Sokets && !held.IsThrowType() ? held.Sokets->ShootPoint() : nullptr;
  return !muzzle || !soldier.Body->IKController->IsAimed() ||
         IsFree(muzzle->Position(), point, Weapon::DefaultShotMask());
}

const Weapon_Grenade* PlayerTargetSelector::HeldGrenade() const {
  return dynamic_cast<const Weapon_Grenade*>(_player->Controlled->WeaponController->Context.Weapon.Get());
}

// None behind the camera, whose mirror image may well fall on the screen.
std::optional<Vec2> PlayerTargetSelector::OnScreen(Vec3 point) const {
  Vec3 pixel = _mainCamera->WorldToScreen(point);
  return pixel.z > 0 ? std::optional(Vec2{pixel.x, pixel.y}) : std::nullopt;
}

// From his heart to his head.
std::optional<PlayerTargetSelector::Upright> PlayerTargetSelector::OnScreen(const AttackTarget& target) const {
  const Vec3 middle = target.AimTransform()->Position();
  const std::optional<Vec2> heart = OnScreen(middle);
  if (!heart) return {};
  const auto* soldier = target.Self()->GetInParents<Humanoid>();
  if (!soldier) return Upright{*heart, *heart, PixelsTo(middle + _mainCamera->Self()->Up() * ThingsHalf, *heart)};
  return Soldier(*heart, OnScreen(soldier->Body->Head->ToWorld(HeadMiddle)).value_or(*heart));
}

bool PlayerTargetSelector::IsOnBody(const AttackTarget& target, Vec2 screenPoint) const {
  const std::optional<Upright> body = OnScreen(target);
  return body && body->From(screenPoint) < 0;
}

// What counts is where he was as the finger set off, if it went to him then.
bool PlayerTargetSelector::IsAtHead(const AttackTarget& target, Vec2 screenPoint, bool lately) const {
  const std::optional<Upright> body = OnScreen(target);
  const bool isNow = body && body->HasHeadAt(screenPoint);
  if (!lately) return isNow;
  const double answers = Clock::Real() - Reaction;
  const Glimpse* seen = nullptr;
  bool wasEver = isNow;
  for (const Glimpse& glimpse : _glimpses) {
    if (glimpse.Who != &target || glimpse.Shown == Sight::None) continue;
    wasEver |= glimpse.Body.HasHeadAt(screenPoint);
    if (!seen || std::abs(glimpse.At - answers) < std::abs(seen->At - answers)) seen = &glimpse;
  }
  return seen && seen->Body.From(screenPoint) < 0 ? seen->Body.HasHeadAt(screenPoint) : wasEver;
}

bool PlayerTargetSelector::Upright::HasHeadAt(Vec2 pixel) const {
  const Vec2 up = Head - Heart, way = pixel - Heart;
  const float aside = std::max(up.Length(), Aside * float(Screen::Height()));
  return up != Vec2() && Dot(way, up) > AtHead * Dot(up, up) && std::abs(way.x) < aside;
}

bool PlayerTargetSelector::HidesElsewhere(Vec2 screenPoint, float pixels) const {
  if (!SelectedTarget || (KeepsShown && !IsInView(SelectedTarget.Get()) && HiddenFor() < ViewComes)) return false;
  return SelectedTarget->IsActive() && !_isNamed && !IsInReach(SelectedTarget.Get()) &&
         PixelsTo(SelectedTarget->AimTransform()->Position(), screenPoint) >= pixels &&
         PixelsToDucked(*SelectedTarget, screenPoint) >= pixels;
}

PlayerTargetSelector::Upright PlayerTargetSelector::Soldier(Vec2 heart, Vec2 head) {
  return {heart, head, Distance(heart, head) * Shoulder};
}

float PlayerTargetSelector::PixelsToDucked(const AttackTarget& target, Vec2 from) const {
  const auto* soldier = target.Self()->GetInParents<Humanoid>();
  if (!soldier || IsRunning(target) || CanBeHit(&target)) return INFINITY;
  const Vec3 feet = soldier->Self()->Position(), head = feet + Standing;
  const std::optional<Vec2> heartSeen = OnScreen(feet + Vec3::Up * StandingHeart), headSeen = OnScreen(head);
  return heartSeen && headSeen && IsInTheOpen(head) ? Soldier(*heartSeen, *headSeen).From(from) : INFINITY;
}

Vec2 PlayerTargetSelector::Upright::NearestTo(Vec2 pixel) const {
  const Vec2 up = Head - Heart;
  const float length = up.Length();
  return length > 0 ? Heart + up * engine::Clamp01(Dot(pixel - Heart, up) / (length * length)) : Heart;
}

float PlayerTargetSelector::Upright::From(Vec2 pixel) const { return Distance(pixel, NearestTo(pixel)) - Around; }

float PlayerTargetSelector::PixelsTo(Vec3 point, Vec2 from) const {
  const std::optional<Vec2> pixel = OnScreen(point);
  return pixel ? Distance(*pixel, from) : INFINITY;
}

float PlayerTargetSelector::PixelsAway(const AttackTarget& target) const {
  return PixelsTo(target.AimTransform()->Position(), _autoSelectTargetArea->ToScreen({}));
}

// --- choosing --------------------------------------------------------------------------------------------------------

float PlayerTargetSelector::WayTo(const AttackTarget& target) const {
  return Distance(target.Self()->Position(), _player->Self()->Position());
}

bool PlayerTargetSelector::IsMuchNearer(const AttackTarget& target, const AttackTarget& other) const {
  return WayTo(target) < WayTo(other) / FarNearer;
}

bool PlayerTargetSelector::SelectCloseTarget() {
  if (!SelectedTarget || !SelectedTarget->IsActive() || _isNamed || IsMeant()) return false;
  const bool keepsFar = Clock::Game() < _selectedAt + KeepsFar;
  auto isClose = [&](const AttackTarget* target) {
    const bool isWorthIt = !keepsFar || (WayTo(*target) < CloseBy && CanFire(*target));
    return isWorthIt && IsMuchNearer(*target, *SelectedTarget) && IsInReach(target);
  };
  if (!SelectNearTarget(isClose)) return false;
  _isManualTargetSelection = true;
  return true;
}

void PlayerTargetSelector::AutoAimingUpdate(bool canHit) {
  _isLed = false;
  const bool leansOut = _player->Controlled->CombatController->IsLookOutRequested();
  if (SelectedTarget && !SelectedTarget->IsActive() && (_isManualTargetSelection || KeepsShown)) {
    DeselectCurrentTarget();
    if (KeepsShown && leansOut) _holdsPlaceSince = Clock::Game() - WaitsForSomebody + Pause;
  }
  if (IsNamed()) return;
  if (_meant && !IsMeant() && IsInReach(_meant.Get())) SuggestTarget(_meant.Get());  // he has looked out again
  auto standsInReach = [this](const AttackTarget* target) { return !RunsBy(*target) && IsInReach(target); };
  auto isInReach = [this](const AttackTarget* target) { return IsInReach(target); };
  if (SelectedTarget && (canHit || isInReach(SelectedTarget.Get()))) {
    _inTheOpenAt = Clock::Game();
    if (IsMeant()) HoldPlace();
  }
  const float patience = IsMeant()                                                   ? MeantPatience
                         : leansOut && SelectedTarget && !IsRunning(*SelectedTarget) ? Patience
                                                                                     : ShortPatience;
  if (SelectedTarget && Clock::Game() >= _inTheOpenAt + patience) {
    const bool isCloseBy = KeepsShown && WayTo(*SelectedTarget) < CloseBy;
    auto waits = [&](bool longer) {
      return (leansOut || longer) && Clock::Game() < _inTheOpenAt + (longer ? LooksOutAgain : FarPatience);
    };
    // One close by is left sooner for who is as close than for somebody far behind him.
    auto isBetter = [&](const AttackTarget* target) {
      const bool waitsLonger = isCloseBy && IsMuchNearer(*SelectedTarget, *target);
      return isInReach(target) && (!waits(waitsLonger) || IsAtCrosshair(target));
    };
    auto standsBetter = [&](const AttackTarget* target) { return !RunsBy(*target) && isBetter(target); };
    if (SelectNearTarget(standsBetter) || SelectNearTarget(std::ref(isBetter))) {
      _isManualTargetSelection = true;  // or the hidden one, who is nearer, would be taken again
      return;
    }
    const bool isBehindSomething = !IsInTheOpen(SelectedTarget->AimTransform()->Position());
    if (leansOut && !waits(isCloseBy) && isBehindSomething && !IsAwaited(SelectedTarget.Get())) DeselectCurrentTarget();
  }
  // Who hides sees whom his next shots will go to: they are for who could hit him, not for one far behind him.
  if (SelectedTarget && KeepsShown && !leansOut && !IsMeant())
    SelectNearTarget(
        [&](AttackTarget* target) { return IsMuchNearer(*target, *SelectedTarget) && standsInReach(target); });
  if (SelectedTarget && _isManualTargetSelection) return;
  const bool stays = SelectedTarget && (leansOut || KeepsShown) && isInReach(SelectedTarget.Get());
  if (leansOut && stays) return;
  if (!leansOut) {
    SelectNearTarget(
        [&](AttackTarget* target) { return IsInView(target) && (!stays || IsMuchNearer(*target, *SelectedTarget)); });
  } else if (!SelectNearTarget(standsInReach) && !SelectNearTarget(isInReach)) {
    SelectNearTarget([this](AttackTarget* target) { return IsAwaited(target) || CanBeHit(target); });
  }
}

// Every frame: by reference, or a filter with so much to look at would be copied into new memory.
bool PlayerTargetSelector::SelectNearTarget(const AttackTargets::Filter& isValid) {
  const Humanoid& soldier = *_player->Controlled;
  const WeaponContext& held = soldier.WeaponController->Context;
  const bool aimsThrow =
      held.IsThrowingAction() || (held.IsThrowType() && soldier.CombatController->LookOut->IsLookOut());
  if (aimsThrow) return false;
  const AttackTarget* own = soldier.SelfAttackTarget.Get();
  Ref<AttackTarget> nearest;
  const bool isGone = _meant && _meant->IsActive() && !IsInView(_meant.Get());  // then nobody is awaited there
  const bool holdsPlace = HoldsPlace() && !isGone;
  const bool leansOut = soldier.CombatController->IsLookOutRequested();
  auto isWanted = [&](AttackTarget* each) {
    return (!holdsPlace || IsAtCrosshair(each)) && !(leansOut && RunsOutOfView(*each)) && isValid(each);
  };
  if (!AttackTargets::TryGetNearest(_player->Self()->Position(), nearest, own, std::ref(isWanted))) return false;
  if (leansOut) {
    Ref<AttackTarget> atCrosshair;
    AttackTargets::TryGetNearestBy(atCrosshair, own, std::ref(isWanted),
                                   [this](AttackTarget* each) { return PixelsAway(*each); });
    if (!IsMuchNearer(*nearest, *atCrosshair)) nearest = atCrosshair;
  }
  _isManualTargetSelection = _isNamed = false;
  SelectShootTarget(nearest);
  return true;
}

bool PlayerTargetSelector::SelectTargetAtCrosshair(bool rests) {
  _isLed = true;
  const bool throws = _player->Controlled->WeaponController->Context.IsThrowType();
  const Vec2 led = _autoSelectTargetArea->ToScreen({});
  auto inArea = [this, throws, led](AttackTarget* target) {
    if (!IsAutoAimable(target)) return false;
    const std::optional<Upright> body = OnScreen(*target);
    return body && _autoSelectTargetArea->ContainsScreenPoint(body->NearestTo(led)) && (throws || CanBeHit(target));
  };
  auto pixelsAway = [this, led](const AttackTarget* target) { return OnScreen(*target)->From(led); };
  const AttackTarget* own = _player->Controlled->SelfAttackTarget.Get();
  Ref<AttackTarget> found;
  if (AutoSelectUseNearFilter) AttackTargets::TryGetNearestBy(found, own, std::ref(inArea), pixelsAway);
  else AttackTargets::TryGetFirst(found, own, std::ref(inArea));
  // A finger that rests where one has ducked waits for him, though another can be hit farther aside.
  Ref<AttackTarget> ducked;
  const float most = DuckedWithin(found ? pixelsAway(found.Get()) : INFINITY);
  if (rests && !throws &&
      AttackTargets::TryGetNearestBy(
          ducked, own, [this](AttackTarget* target) { return IsInView(target); },
          [this, led](AttackTarget* target) { return PixelsToDucked(*target, led); }) &&
      PixelsToDucked(*ducked, led) < most)
    found = ducked;
  if (found && found != _meant) _meant = nullptr;
  return SuggestTarget(found.Get());
}

void PlayerTargetSelector::Watch() {
  const double now = Clock::Real();  // also in a pause, or they would never end
  std::erase_if(_glimpses, [now](const Glimpse& glimpse) { return glimpse.At < now - 2 * Reaction; });
  Ref<AttackTarget> none;
  AttackTargets::TryGetFirst(none, nullptr, [this, now](AttackTarget* target) {
    const std::optional<Upright> body = IsAutoAimable(target) ? OnScreen(*target) : std::nullopt;
    if (body) _glimpses.push_back({target, *body, SightOf(*target), now});
    return false;
  });
}

PlayerTargetSelector::Sight PlayerTargetSelector::SightOf(const AttackTarget& target) const {
  if (FreePoint(target, [this](Vec3 point) { return IsInTheOpen(point); })) return Sight::Body;
  const auto* soldier = target.Self()->GetInParents<Humanoid>();
  auto isInReach = [this](Vec3 point) { return IsInTheOpen(point) && GunReaches(point); };
  return soldier && FreeHead(*soldier, isInReach) ? Sight::Helmet : Sight::None;
}

PlayerTargetSelector::Gap PlayerTargetSelector::GapTo(const AttackTarget& target, Vec2 from, bool shown,
                                                      bool lately) const {
  const double now = Clock::Real(), answers = now - Reaction;
  Gap gap;
  auto add = [&](const Upright& body, Sight seen, double at) {
    if (shown && seen == Sight::None) return;
    const double off = std::abs(at - answers) - double(Clock::RealStep()) / 2;  // as near as a frame comes to it
    const float unsure = lately ? Unsure * float(Screen::Height()) * float(std::max(off, 0.)) : 0;
    const float away = body.From(from) + unsure;
    const bool isSmall = shown && seen == Sight::Helmet && away >= 0;  // beside that a finger must be nearer
    gap.ToHeart = std::min(gap.ToHeart, Distance(body.Heart, from) + unsure);
    gap.ToBody = std::min(gap.ToBody, isSmall ? away + Aside * float(Screen::Height()) : away);
  };
  if (const std::optional<Upright> body = OnScreen(target)) add(*body, shown ? SightOf(target) : Sight::None, now);
  if (lately)
    for (const Glimpse& glimpse : _glimpses)
      if (glimpse.Who == &target) add(glimpse.Body, glimpse.Shown, glimpse.At);
  return gap;
}

bool PlayerTargetSelector::SelectTargetBelow(Vec2 screenPoint, float pixels, bool lately) {
  const Ref<AttackTarget> found = FindTargetBelow(screenPoint, pixels, lately);
  if (found) Mean(found.Get());
  return bool(found);
}

Ref<AttackTarget> PlayerTargetSelector::FindTargetBelow(Vec2 screenPoint, float pixels, bool lately) const {
  const Object* body = WholeAt(screenPoint);
  auto isTouched = [&](const AttackTarget* target) {
    return body && target->Self()->IsBelow(body) && IsAutoAimable(target);
  };
  // Of who stands at the picture's edge, perhaps only an arm shows.
  auto isThere = [&](const AttackTarget* target, bool shown) {
    if (!IsAutoAimable(target)) return false;
    const Gap gap = GapTo(*target, screenPoint, shown, lately);
    return gap.ToHeart < pixels || gap.ToBody < pixels / 3;  // who is close by is large
  };
  auto shows = [&](const AttackTarget* target) { return isThere(target, true); };
  // Nobody means one who stands behind a wall; a grenade may go to him.
  const bool throws = !lately && _player->Controlled->WeaponController->Context.IsThrowType();
  auto hasDucked = [&](const AttackTarget* target) {
    return isThere(target, false) && (throws || IsInTheOpen(target->Self()->Position() + Standing));
  };
  const AttackTarget* own = _player->Controlled->SelfAttackTarget.Get();
  Ref<AttackTarget> found;
  auto pixelsOff = [&](const AttackTarget* target) { return GapTo(*target, screenPoint, false, lately).ToBody; };
  // The view may have turned past one far off: a finger as near to him means who stands there large.
  auto pixelsOffShown = [&](const AttackTarget* target) { return GapTo(*target, screenPoint, true, lately).ToBody; };
  const AttackTargets::Measure away = std::ref(pixelsOff);  // as in SelectNearTarget
  // Until the finger is on the glass, somebody else may have come below it.
  auto touches = [&] { return AttackTargets::TryGetNearestBy(found, own, std::ref(isTouched), away); };
  if (!lately && touches()) return found;
  const bool isShown = AttackTargets::TryGetNearestBy(found, own, std::ref(shows), std::ref(pixelsOffShown));
  if (isShown ? !lately : lately && touches()) return found;
  // Nor does a finger right beside one who has just ducked mean who shows farther aside.
  Ref<AttackTarget> ducked;
  const bool isDucked = AttackTargets::TryGetNearestBy(ducked, own, std::ref(hasDucked), away) &&
                        (!isShown || pixelsOff(ducked.Get()) < DuckedWithin(pixelsOffShown(found.Get())));
  return isDucked ? ducked : found;
}

bool PlayerTargetSelector::IsNearer(const AttackTarget& one, const AttackTarget& other, Vec2 screenPoint,
                                    float pixels) const {
  const std::optional<Upright> his = OnScreen(one), others = OnScreen(other);
  return his && (!others || his->From(screenPoint) < others->From(screenPoint) + pixels);
}

void PlayerTargetSelector::Mean(AttackTarget* target) {
  if (SuggestTarget(target)) _meant = target;
}

void PlayerTargetSelector::BeginAiming(AttackTarget* former) {
  if (KeepsShown && former && !IsMeant() && !_isNamed && IsInView(former)) SuggestTarget(former);
  _selectedAt = Clock::Game();
}

void PlayerTargetSelector::HoldPlace() { _holdsPlaceSince = Clock::Game(); }
bool PlayerTargetSelector::HoldsPlace() const {
  const bool isEmpty = !SelectedTarget || !SelectedTarget->IsActive();
  return Clock::Game() < _holdsPlaceSince + (isEmpty ? WaitsForSomebody : HoldsPlaceFor);
}
void PlayerTargetSelector::LeavePlace() { _holdsPlaceSince = -INFINITY; }

void PlayerTargetSelector::LetGo() {
  _meant = nullptr;
  LeavePlace();
}

bool PlayerTargetSelector::HasMeantFallen() {
  if (!_meant || _meant->IsActive()) return false;
  _meant = nullptr;
  return true;
}

bool PlayerTargetSelector::SuggestTarget(AttackTarget* target) {
  if (!TrySelectTarget(target)) return false;
  _isNamed = false;
  return true;
}

bool PlayerTargetSelector::TrySelectTarget(AttackTarget* target) {
  if (!target || !target->IsActive()) return false;
  _isManualTargetSelection = _isNamed = true;
  _inTheOpenAt = Clock::Game();
  SelectShootTarget(target);
  return true;
}

void PlayerTargetSelector::ClearTarget(AttackTarget* target) {
  if (SelectedTarget != target) return;
  _isManualTargetSelection = _isNamed = false;
  DeselectCurrentTarget();
}

void PlayerTargetSelector::LeaveTarget() {
  if (_isNamed) return;
  _meant = nullptr;
  ClearTarget(SelectedTarget.Get());
}

void PlayerTargetSelector::SelectShootTarget(Ref<AttackTarget> target) {
  if (SelectedTarget == target) return;
  DeselectCurrentTarget();
  if (SelectedTarget || !target) return;  // the old one's listeners chose another, or ended this one
  SelectedTarget = target;
  _selectedAt = _inTheOpenAt = Clock::Game();
  SelectedSelectableTarget = target->Get<SelectableAttackTarget>();
  if (SelectedSelectableTarget) SelectedSelectableTarget->SelectTarget();
}

void PlayerTargetSelector::DeselectCurrentTarget() {
  SelectedTarget = nullptr;
  if (Ref<SelectableAttackTarget> old = std::exchange(SelectedSelectableTarget, nullptr)) old->DeselectTarget();
}

void PlayerTargetSelector::Describe(Type<PlayerTargetSelector>& type) {
  using Me = PlayerTargetSelector;
  type.Field("AutoSelectUseNearFilter", &Me::AutoSelectUseNearFilter);
  type.Field("TargetSelectorDiameter", &Me::TargetSelectorDiameter);
  type.Field("SelectNearThresholdDistance", &Me::SelectNearThresholdDistance);
  type.Field("IgnoredLayer", &Me::IgnoredLayer);
  type.Field("Patience", &Me::Patience);
  type.Field("KeepsFar", &Me::KeepsFar);
  type.Field("WaitsForSomebody", &Me::WaitsForSomebody);
  type.Field("KeepsShown", &Me::KeepsShown);
}
