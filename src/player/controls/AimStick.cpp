#include "player/controls/AimStick.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "player/cameras/Picture.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/controls/PlayerThrow.h"

using engine::Screen;
using Picture::PixelOf;

namespace {

constexpr float LookAtRate = 20;    // shares of the remaining way, a second
constexpr float NearThrow = 6;      // metres from his chest
constexpr double Gone = 0.5;        // seconds until a finger is helped once the barrel that it has led to has burst
constexpr double Rests = 0.1;       // seconds without a drag, until the crosshair goes to whom it has come near to,
constexpr double Stops = 0.03;      // the same to one who runs, and would soon be gone,
constexpr double Arrived = 0.3;     // and until the finger means him
constexpr float FlickSpeed = 0.5f;  // screen widths a second: a finger that goes to where it has seen somebody,
constexpr double Flicked = 0.13;    // and seconds that the view still waits
constexpr double ShortWait = 0.4;   // seconds for one who hides, while another stands below the finger,
constexpr double LongWait = 0.6;    // and beside it
constexpr double Reaction = 0.5;    // seconds from what he sees to what his finger does about it
constexpr double Unnoticed = 0.3;   // the same for whom the automatic aim has left by itself
constexpr double Leading = 0.6;     // seconds from the last drag, in which nobody has to tell him where he aims
constexpr float Tremor = 0.02f;     // inches that a resting finger moves,
constexpr float Slip = 0.2f;        // and that a thumb slips on the glass without leading anywhere
constexpr float GlassEdge = 0.1f;   // widths of the screen,
constexpr float LedPast = 0.1f;     // and past one who is held, to lead away from him
constexpr float BelowHeart = 0.01f, AboveHeart = 0.002f, AtHeart = 0.035f, NearHim = 0.06f;  // heights of the screen
constexpr float Trail = 0.12f;      // the same: how far the automatic aim may be behind who runs
constexpr float FarOff = 0.2f;      // the same: so far from whom he aims at, a finger can't mean that one
constexpr float ThumbsRest = 0.4f;  // the same: below that one points at nothing
constexpr float OnBarrel = 0.015f, NearBarrel = 0.05f;  // the same

bool IsNear(Vec2 pixel, const AttackTarget& target, float heights) {
  return Distance(pixel, PixelOf(target.AimTransform()->Position())) < heights * float(Screen::Height());
}

// A thumb that leads from elsewhere rests lower.
bool IsAsHigh(Vec2 pixel, const AttackTarget& target) {
  const float height = float(Screen::Height());
  return pixel.y > std::max(PixelOf(target.AimTransform()->Position()).y - NearHim * height, ThumbsRest * height);
}

Vec2 Within(Vec2 point, Vec2 center, Vec2 size) {
  Vec2 low = center - size / 2, high = center + size / 2;
  return {engine::Clamp(point.x, low.x, high.x), engine::Clamp(point.y, low.y, high.y)};
}

// -1 at its left edge, 1 at its right one.
float SideOfGlass(Vec2 pixel) {
  const float share = pixel.x / float(Screen::Width());
  return share < GlassEdge ? -1.f : share > 1 - GlassEdge ? 1.f : 0.f;
}

}  // namespace

void AimStick::InitAim(PlayerHumanoid* player, const PlayerThrow* thrown) {
  _player = player;
  _throw = thrown;
  TargetSelector()->Init(player, &Picture::Camera(), AutoSelectTargetArea.Get());
  _aim.Init(player, CrosshairRoot.Get(), AimIgnoredLayer, MinAimDistanceToTarget);
}

Humanoid* AimStick::Player() const { return _player ? _player->Controlled.Get() : nullptr; }

PlayerTargetSelector* AimStick::TargetSelector() const { return _player ? _player->TargetSelector() : nullptr; }

// --- what fingers do -------------------------------------------------------------------------------------------------

void AimStick::InputAimDown(const engine::PointerEvent& pointer) {
  InputAimFrom(pointer.Pointer, pointer.Position);
  _touched = {};
  if (!_isOn || !Player()) return;  // also while the scene ends
  PlayerTargetSelector& selector = *TargetSelector();
  if (selector.IsLocked()) return;
  // Who puts his finger on an enemy means him, also before he can aim, and on a barrel as if he had dragged there. So
  // does one anywhere else while the crosshair is on a barrel.
  const bool isReady = Player()->CombatController->IsCombatReady();
  auto explosiveAt = [&](Vec2 pixel, bool isTouched) {
    return !_aim.AimsArc() ? selector.ExplosiveNear(pixel, OnBarrel * float(Screen::Height()), isTouched)
                           : std::nullopt;
  };
  std::optional<Vec3> explosive = explosiveAt(pointer.Position, true);
  // Who takes a grenade later has pressed there for something else. That flies to a place: who has just left it isn't
  // meant.
  const bool throws = (_aim.AimsArc() && _throw->IsAimed()) || _throw->Fetches();
  bool isOnHim = !explosive && MeansWhoIsAt(pointer.Position, NearHim, !throws);
  if (!explosive && !isOnHim && isReady) explosive = explosiveAt(CrosshairPixel(), false);
  if (!explosive && !isOnHim && !throws) isOnHim = TakesWhoIsBeside(pointer.Position);
  if (explosive && !isReady) _comesFor = selector.ExplosiveAt(PixelOf(*explosive));
  else _comesFor = explosive || isOnHim || throws ? nullptr : selector.ExplosiveAt(pointer.Position);
  if (explosive) {
    AimAtThing(*explosive);
  } else {
    if (throws && (isOnHim || pointer.Position.y > ThumbsRest * float(Screen::Height()))) {
      _touched = pointer.Position;
      _pointed = true;
    }
    _pointed |= IsBesideHim(pointer.Position);
    if (!isOnHim) return;
  }
  _aimInput = explosive.has_value();
  _pointed |= isOnHim;
  _hasLedBefore = false;
  _held = nullptr;
  _meansBy = pointer.Pointer;
  ForgetLeap();
}

void AimStick::AimAtThing(Vec3 middle) {
  _aim.Set(middle);
  _draggedAt = Clock::Game();
}

bool AimStick::MeansWhoIsAt(Vec2 pixel, float heights, bool lately) {
  if (!TargetSelector()->SelectTargetBelow(pixel, heights * float(Screen::Height()), lately)) return false;
  _meantAt = pixel;
  _meansHead = IsAtHisHead(pixel, lately);
  return true;
}

// Among men a finger points: he begins with who shows next to it, not with who is nearest to the crosshair. True: it
// means him.
bool AimStick::TakesWhoIsBeside(Vec2 finger) {
  const float height = float(Screen::Height());
  PlayerTargetSelector& selector = *TargetSelector();
  if (finger.y < ThumbsRest * height || selector.IsNamed()) return false;
  const Ref<AttackTarget> found = selector.FindTargetBelow(finger, Trail * height, true);
  if (!found || !selector.CanBeHit(found.Get()) || !IsAsHigh(finger, *found)) return false;
  if (selector.IsAtHead(*found, finger, true)) {  // above it: he has ducked
    selector.Mean(found.Get());
    _meantAt = finger;
    return _meansHead = true;
  }
  selector.SuggestTarget(found.Get());
  ForgetLeap();
  return false;
}

// There it points, too, where somebody was a moment ago. Who leads the crosshair rests his thumb lower, or farther off.
bool AimStick::IsBesideHim(Vec2 finger) const {
  const AttackTarget* him = TargetSelector()->SelectedTarget.Get();
  return him && IsNear(finger, *him, FarOff) && IsAsHigh(finger, *him);
}

bool AimStick::IsAtHisHead(Vec2 finger, bool lately) const {
  const PlayerTargetSelector& selector = *TargetSelector();
  return selector.IsMeant() && selector.IsAtHead(*selector.SelectedTarget, finger, lately);
}

void AimStick::InputAimFrom(int pointer, Vec2 point) {
  _aimsBy = pointer;
  _hasLedBefore = _aimInput && !_held && HasLed();
  _fingerAt = _cameFrom = _ledFrom = _restedAt = point;
  _restsAt = INFINITY;  // that was the other one
  _pointed = _meansHead = false;
  _turnsTo = 0;
  _comesFor = nullptr;
}

void AimStick::InputAimDrag(const engine::PointerEvent& pointer) {
  if (!_isOn || !Player() || SlidesAsHeComes(pointer) || StaysWhereItTurns(pointer)) return;
  const double since = Clock::Game() - std::exchange(_movedAt, Clock::Game());
  _aim.Steady();
  Vec2 move = pointer.Move;
  const Vec2 dragged = pointer.Position - _fingerAt;
  const bool isOnHead = _aimInput && _meansHead;  // where it shall stay, though the finger slips
  const float threshold = (_aimInput && !isOnHead ? Tremor : CrosshairDragThreshold) * Screen::Dpi();
  const bool drags = dragged.Length() > threshold;
  const Vec2 dragsBy = drags ? dragged * (1 - threshold / dragged.Length()) : Vec2();  // since it rested
  if (isOnHead && !drags) return;
  if (isOnHead) move = dragsBy;
  if (!_aimInput) {
    if (move.Length() > Tremor * Screen::Dpi()) _setsOffIn = Clock::Frame();
    if (!drags) {
      _meansHead |= dragged.y > AboveHeart * float(Screen::Height()) && IsAtHisHead(pointer.Position);
      return;
    }
    if (_touched) {  // he still draws what he will throw there
      _touched = pointer.Position;
      return;
    }
    _aimInput = true;
    _hasLedBefore = false;
    _touched = {};
    _ledFrom = _fingerAt;
    // The automatic aim trails behind anybody as the camera rises with the soldier. So the drag begins at his height,
    // and a finger that hardly moves stays on him; to the side it begins where he sees the crosshair. From one on whom
    // that hasn't come yet, it would leap.
    const Ref<AttackTarget>& found = TargetSelector()->SelectedTarget;
    const bool isThere =
        found && IsNear(CrosshairPixel(), *found, PlayerTargetSelector::IsRunning(*found) ? Trail : NearHim);
    const bool goesTo = found && !_aim.AimsArc() && (isThere || TargetSelector()->IsMeant());
    _held = _found = goesTo && TargetSelector()->CanBeHit(found.Get()) ? found : nullptr;
    LeadFromHeart({});
    if (_held && isThere) _ledOn.x = CrosshairPixel().x - HeartOfHeld().x;  // else it's still on its way to the finger
    move = dragsBy;                                                         // a slow frame may hold all of a quick drag
  }
  if (drags) {
    _comesFor = nullptr;
    _meansHead = IsAtHisHead(pointer.Position);
    _draggedAt = Clock::Game();
    _restsAt = _draggedAt + Rests;
    _fingerAt = pointer.Position;
    if (SideOfGlass(_cameFrom) != 0 && SideOfGlass(_fingerAt) == 0) _cameFrom = _fingerAt;  // it may go back there
    if (HasLed()) {
      _meansBy = pointer.Pointer;
      TargetSelector()->HoldPlace();
    }
  }
  if (move.Length() > FlickSpeed * float(Screen::Width()) * float(since)) _flicksUntil = Clock::Game() + Flicked;
  Vec2 led = FingerPixel() + move * CrosshairSensitivity;
  if (_pointed && (_aim.AimsArc() || GoesOnFrom(pointer.Position))) led = BackToFinger(led, pointer.Position, move);
  LeadTo(led);
}

// There is no crosshair yet that it could lead, or he hasn't seen it: it points at whom it comes to rest on. One that
// only trembles means nobody by that.
bool AimStick::SlidesAsHeComes(const engine::PointerEvent& pointer) {
  const double now = Clock::Game();
  const bool isReady = Player()->CombatController->IsCombatReady();
  if (isReady && (now >= _slidesUntil || !HasJustCome())) return false;
  const bool slides = now < _slidesUntil || Distance(pointer.Position, _fingerAt) > Slip * Screen::Dpi();
  if (!slides) return true;
  _slidesUntil = _restsAt = now + Rests;
  _meansBy = pointer.Pointer;
  _fingerAt = _ledFrom = pointer.Position;
  return true;
}

// One at the glass's edge that has turned him to somebody there may still slip on it. Up or down it leads from him.
bool AimStick::StaysWhereItTurns(const engine::PointerEvent& pointer) {
  const bool leads = std::abs(pointer.Position.y - _meantAt.y) > CrosshairDragThreshold * Screen::Dpi();
  if (_turnsTo == 0 || leads || SideOfGlass(pointer.Position) != _turnsTo || !TargetSelector()->IsMeant()) _turnsTo = 0;
  else _fingerAt = _ledFrom = pointer.Position;
  return _turnsTo != 0;
}

// A finger that was put on a man, and goes farther than up to his head.
bool AimStick::GoesOnFrom(Vec2 finger) const {
  const Vec2 way = finger - _restedAt;
  return way.Length() > (way.y > std::abs(way.x) ? NearHim : AtHeart) * float(Screen::Height());
}

// He may have run away from below it since, and the crosshair with him: it waits for a finger that comes after it, and
// comes quickly to one that goes elsewhere.
Vec2 AimStick::BackToFinger(Vec2 led, Vec2 finger, Vec2 move) {
  const Vec2 off = led - finger;
  const float away = off.Length(), moved = move.Length();
  if (away < 1 || moved == 0) return led;
  const float comesAfter = Dot(off, move) / (away * moved);
  return led - off * std::min(moved * (2 - comesAfter) / away, 1.f);
}

void AimStick::LeadTo(Vec2 pixel) {
  const Rect zone = CrosshairZone->Rect();
  pixel =
      Within(pixel, CrosshairZone->ToScreen(zone.Center()), zone.Size() * CrosshairZone->RootCanvas()->ScaleFactor());
  if (_held) LeadFromHeart(pixel - HeartOfHeld());
  else _aim.LeadTo(pixel);
}

// Up to his head, it stays there however he moves.
void AimStick::LeadFromHeart(Vec2 way) {
  _ledOn = way;
  _leadsUp = way.y > AboveHeart * float(Screen::Height());
}

void AimStick::InputAimLeft(int pointer) {
  if (Player() && _meansBy == pointer) TargetSelector()->LetGo();
}

// When he leans out again he goes on at who is near to where the finger has led, not at whom it has left.
void AimStick::InputAimUp(const engine::PointerEvent&) {
  if (!std::exchange(_aimInput, false) || !Player() || !Player()->CombatController->IsCombatReady() || _aim.AimsArc() ||
      TargetSelector()->IsLocked())
    return;
  // Where it has led since the last frame, the crosshair doesn't show yet.
  const Vec2 led = FingerPixel();
  AutoSelectTargetArea->Self()->SetPosition({led.x, led.y, 0});
  if (_held && !TargetSelector()->IsAtCrosshair(_held.Get())) {
    _held = nullptr;
    _aim.LeadTo(led);
  }
  if (!_held && HasLed() && !MeansWhoIsAt(led, Trail)) TargetSelector()->LeaveTarget();
}

void AimStick::Mean(AttackTarget* target) {
  TargetSelector()->Mean(target);
  _turnsTo = SideOfGlass(_fingerAt);
  _meansHead = IsAtHisHead(_fingerAt);
  _pointed = false;
  _meantAt = _fingerAt;
  _held = nullptr;
  _aimInput = false;
  ForgetLeap();
}

void AimStick::BeginPress() {
  if (std::exchange(_isPressed, true)) return;
  TargetSelector()->BeginAiming(HasJustLeapt() ? _leaptFrom.Get() : nullptr);
}

void AimStick::EndPress() {
  _isPressed = false;
  _restsAt = INFINITY;
  _slidesUntil = -INFINITY;
  TargetSelector()->LetGo();
  _touched = {};
  _comesFor = nullptr;
  _aimInput = false;  // a finger that was gone before he could aim a throw isn't lifted again
}

// --- what that means -------------------------------------------------------------------------------------------------

bool AimStick::Means(int pointer) const { return Player() && _meansBy == pointer && TargetSelector()->IsMeant(); }

bool AimStick::HasLed() const {
  if (_held) return _held != _found;
  return _hasLedBefore || !HasOnlySlipped();
}

bool AimStick::HasOnlySlipped() const { return Distance(_fingerAt, _ledFrom) <= Slip * Screen::Dpi(); }

bool AimStick::IsLeading() const { return _aimInput && Clock::Game() < _draggedAt + Leading; }

// One that came down there and stays may only rest; one that was dragged there stays for a reason.
float AimStick::PointsAside(const engine::Finger& finger) const {
  const float side = SideOfGlass(finger.Position);
  if (finger.Position.y < ThumbsRest * float(Screen::Height())) return 0;
  const bool hasCome = (_fingerAt.x - _cameFrom.x) * side > Slip * Screen::Dpi();
  if (hasCome && StaysAside(finger)) return side;
  const bool leads = hasCome && _aimInput && _held && SideOfGlass(_fingerAt) == side &&
                     _ledOn.x * side > LedPast * float(Screen::Width());
  return !Means(finger.Id) && (finger.WentDown || leads) ? side : 0;
}

// Nor is he there at whom he aims now, or was as it chose him. One that another finger has relieved only rests.
bool AimStick::StaysAside(const engine::Finger& finger) const {
  if (!_isPressed || finger.Id != _aimsBy || SideOfGlass(_cameFrom) == SideOfGlass(finger.Position) ||
      Clock::Game() <= _movedAt + Rests)
    return false;
  const PlayerTargetSelector& selector = *TargetSelector();
  const AttackTarget* aimedAt = selector.SelectedTarget.Get();
  if (aimedAt && IsNear(finger.Position, *aimedAt, Trail)) return false;
  if (selector.IsMeant()) return _pointed && Distance(_meantAt, finger.Position) > Trail * float(Screen::Height());
  return _pointed || !_aimInput || !HasLed();
}

float AimStick::LeadsAside() const {
  const float side = SideOfGlass(_fingerAt);
  const bool hasLedThere = (_fingerAt.x - _ledFrom.x) * side > Slip * Screen::Dpi();
  if (!_aimInput || _held || !hasLedThere || TargetSelector()->IsLocked()) return 0;
  const PlayerTargetSelector& selector = *TargetSelector();
  const AttackTarget* reached = selector.SelectedTarget.Get();
  const bool isAtHim =
      reached && selector.IsAtCrosshair(reached) && (selector.CanBeHit(reached) || selector.IsAwaited(reached));
  return isAtHim ? 0 : side;
}

float AimStick::LeadsBeyondView() const {
  const float side = LeadsAside();
  return side != 0 && _aim.IsFarAside(side) ? side : 0;
}

// --- every frame -----------------------------------------------------------------------------------------------------

bool AimStick::UpdateAim() {
  _aim.Steady();
  LookThere();

  const bool ready = Player()->CombatController->IsCombatReady();
  if (!ready) _cameAt = Clock::Game();
  _aim.Show(ready, _aimInput);
  CrosshairZone->Self()->SetActive(ready);
  if (!ready || _aim.Waits()) CenterCrosshair();
  const bool canHit = TargetSelector()->IsDamagableAtCrosshair(CrosshairPixel());

  TargetSelector()->Watch();
  UpdateTarget(canHit);
  NoteLeap();
  _throwAside = _isPressed ? _throw->FindAside(_aim.Point()) : Vec3{};
  LookThere();
  Vec3 him;
  const bool isOnHim = _aimInput ? bool(_held) : TargetSelector()->TryGetAutoAimPosition(him);
  if (ready && !isOnHim) _aim.KeepHeight();
  return canHit;
}

void AimStick::LookThere() {
  Object& point = *Player()->Body->IKController->LookAtPoint;
  point.SetPosition(Lerp(point.Position(), _aim.Point() + _throwAside, LookAtRate * Clock::GameStep()));
}

void AimStick::UpdateTarget(bool canHit) {
  const bool ready = Player()->CombatController->IsCombatReady();
  LetViewFollow(ready);
  if (!ready) {  // a thumb that slides on the glass meanwhile leads nowhere
    _held = nullptr;
    _aimInput = false;
    TargetSelector()->LeavePlace();
    return;
  }
  PlayerTargetSelector& selector = *TargetSelector();
  bool locked = selector.IsLocked();
  if (_touched && _aim.AimsArc() && !locked) AimThrowAtTouch();
  if (_comesFor && !locked) TakeBarrel();
  if (!locked) HoldHead();
  PointAtWhomItRestsOn();
  const Vec2 meant = _aimInput ? FingerPixel() : CrosshairPixel();
  AutoSelectTargetArea->Self()->SetPosition({meant.x, meant.y, 0});
  if (_aimInput && !locked) {
    if (FollowFinger(canHit)) return;
    _aimInput = false;
  }
  if (!_aimInput) _held = nullptr;  // else a rocket would go to whom an earlier drag has held
  // Next comes who stands where the finger lies; a grenade keeps to its place.
  auto takesNext = [&] { return !_aim.AimsArc() && selector.HasMeantFallen() && MeansWhoIsAt(_meantAt, NearHim); };
  if (_setsOffIn == Clock::Frame()) return;  // the drag that begins leads on from where he sees the crosshair
  if (!locked && !takesNext() && !TakesWhoIsBelow() && !selector.SelectCloseTarget()) selector.AutoAimingUpdate(canHit);
  // Who is there as he comes is aimed at by the time that a finger can lead on from him.
  const bool isFirst = !locked && _aim.Waits() && HasJustCome();
  if (Vec3 point; selector.TryGetAutoAimPosition(point) &&
                  (!isFirst || selector.IsMeant() || selector.CanBeHit(selector.SelectedTarget.Get())))
    _aim.Follow(point, !locked && !isFirst);
}

// The finger may have come down before he held the grenade. On what is too near for one, as his own cover, it points at
// nothing.
void AimStick::AimThrowAtTouch() {
  const Vec2 pixel = *std::exchange(_touched, std::nullopt);
  const PlayerTargetSelector& selector = *TargetSelector();
  if (Vec3 him; selector.IsMeant() && selector.TryGetAutoAimPosition(him)) {
    const bool isThere = Distance(PixelOf(him), pixel) < NearHim * float(Screen::Height());
    _aim.PutOn(_aim.Through(isThere ? PixelOf(him) : pixel, him));  // if he runs on, it stays
  } else {
    const Vec3 place = CalculateAimWorldTarget(pixel, 0);
    if (Distance(place, Player()->Body->SpineMid->Position()) < NearThrow) return;
    _aim.PutOn(_aim.Through(pixel, place));
  }
  _aimInput = true;
  _held = nullptr;
  _draggedAt = Clock::Game();
}

// It must be worth a shot from here, and by now. While there is nobody else to fire at, it may still become so.
void AimStick::TakeBarrel() {
  const std::optional<Vec3> middle = TargetSelector()->MiddleIfWorthIt(*_comesFor, true);
  const AttackTarget* other = TargetSelector()->SelectedTarget.Get();
  if (middle) {
    AimAtThing(*middle);
    _aimInput = true;
    _held = nullptr;  // whom a thumb has held that slid as he came
  }
  if (middle || (other && other->IsActive())) _comesFor = nullptr;
}

// A finger on the head of whom it means needs not lead up to there.
void AimStick::HoldHead() {
  const PlayerTargetSelector& selector = *TargetSelector();
  Vec3 head;
  if (!_meansHead || _aimInput || _touched || !selector.IsMeant() || _aim.AimsArc() ||
      !selector.TryGetHeldPosition(head, true))
    return;
  _aimInput = true;
  _held = _found = selector.SelectedTarget;
  LeadFromHeart(PixelOf(head) - HeartOfHeld());
  _leadsUp = true;
  _draggedAt = Clock::Game() - Clock::GameStep();  // it rests
}

// A finger that has come to rest on somebody else means him, wherever the view has turned meanwhile, unless it has led
// the crosshair to one elsewhere, or to a barrel. One that came down on a man has pointed, and may go on to another.
void AimStick::PointAtWhomItRestsOn() {
  if (Clock::Game() < _restsAt) return;
  _restsAt = INFINITY;
  PlayerTargetSelector& selector = *TargetSelector();
  const Vec2 finger = _fingerAt;
  const float height = float(Screen::Height());
  const AttackTarget* aimedAt = selector.SelectedTarget.Get();
  const bool goesOn = GoesOnFrom(finger), comesAfterHim = aimedAt && ComesAfter(*aimedAt);
  _restedAt = finger;
  if (_aim.AimsArc() || selector.IsLocked() || finger.y < ThumbsRest * height) return;
  Ref<AttackTarget> found = selector.FindTargetBelow(finger, AtHeart * height);
  const bool isOnOtherRunner = found && found != aimedAt && PlayerTargetSelector::IsRunning(*found);
  if (comesAfterHim && !isOnOtherRunner) return;
  const Vec2 crosshair = CrosshairPixel(), led = FingerPixel();
  const bool isOnBody = aimedAt && selector.FindTargetBelow(crosshair, 0) == aimedAt;  // who is close by is large
  const bool isHeld = HoldsAimOn(aimedAt);                                             // though he may just have ducked
  const bool isOnOne = _aimInput && aimedAt && selector.CanBeHit(aimedAt) &&
                       (isHeld || isOnBody || IsNear(crosshair, *aimedAt, AtHeart));
  const bool hasLeftHim = isOnOne && _pointed && (goesOn || !IsNear(finger, *aimedAt, FarOff));
  if (hasLeftHim) found = selector.FindTargetBelow(finger, NearHim * height);
  const bool trembles = Distance(finger, _ledFrom) < Slip / 2 * Screen::Dpi();
  const bool liesOnAnother = found && isOnOne && !trembles && !IsNear(finger, *aimedAt, NearHim) &&
                             !selector.IsNearer(*aimedAt, *found, finger, AtHeart * height);
  if (_pointed && isOnOne && found == aimedAt && !_leadsUp && selector.IsAtHead(*found, finger))
    return PointAt(found.Get());  // to his head
  // Nor has one only led the crosshair that came down as high as men stand, and lies on one far from there.
  const bool goesToAnother = (_pointed && found && (goesOn || liesOnAnother)) ||
                             (liesOnAnother && IsAsHigh(_cameFrom, *aimedAt) && !IsNear(finger, *aimedAt, FarOff));
  if (_pointed && !goesToAnother && (isHeld || isOnOne)) return;
  if (isOnOne && !goesToAnother && Distance(crosshair, finger) > NearHim * height) return;
  if (_aimInput && selector.ExplosiveNear(led, NearBarrel * height)) return;
  if (isOnOne && found && selector.IsNearer(*aimedAt, *found, finger, BelowHeart * height)) return;  // up to his head
  // Who ran may be gone from where he saw him, and led to.
  const bool isOnNobody = !isHeld && !isOnOne;
  if (!found && isOnNobody) found = selector.FindTargetBelow(finger, NearHim * height, true);
  if (!found && isOnNobody && _aimInput) found = selector.FindTargetBelow(led, AtHeart * height, true);
  const bool isAtHim = found == aimedAt && aimedAt && (isOnBody || IsNear(crosshair, *aimedAt, NearHim));
  if (found && !(isAtHim && _aimInput)) PointAt(found.Get());
}

// A finger goes to where it has seen a runner, and he is a little farther by then.
bool AimStick::ComesAfter(const AttackTarget& target) const {
  const Vec2 finger = _fingerAt, way = finger - _restedAt;
  const float ahead = PixelOf(target.AimTransform()->Position()).x - finger.x;
  return _pointed && PlayerTargetSelector::IsRunning(target) && IsNear(finger, target, Trail) && way.x * ahead > 0 &&
         std::abs(way.x) > std::abs(way.y) && TargetSelector()->CanBeHit(&target);
}

void AimStick::PointAt(AttackTarget* below) {
  Mean(below);
  _turnsTo = 0;
  _pointed = true;
}

// He doesn't wait for one who hides elsewhere while another stands where the finger has pointed, or after a while
// beside there.
bool AimStick::TakesWhoIsBelow() {
  const PlayerTargetSelector& selector = *TargetSelector();
  const Vec2 finger = _fingerAt;
  const float height = float(Screen::Height());
  const bool hasLedToHim = _aimInput && _held && _held != _found;
  const double hidden = selector.HiddenFor();
  if (!_isPressed || !_pointed || _aim.AimsArc() || hidden < (hasLedToHim ? LongWait : ShortWait) ||
      !selector.HidesElsewhere(finger, NearHim * height))
    return false;
  const Ref<AttackTarget> found = selector.FindTargetBelow(finger, (hidden < LongWait ? AtHeart : NearHim) * height);
  if (!found || !selector.IsInReach(found.Get())) return false;
  PointAt(found.Get());
  return true;
}

// While a finger moves quickly to where it has seen somebody, he shall stay there.
void AimStick::LetViewFollow(bool isReady) {
  using enum GuardedCamera::Following;
  const bool flicks = Clock::Game() < _flicksUntil && _aimInput;
  const AttackTarget* him = TargetSelector()->SelectedTarget.Get();
  const bool runs = him && PlayerTargetSelector::IsRunning(*him);
  GuardedCamera::Following how = _isPressed || runs ? Closely : Calmly;
  if (isReady && flicks) how = Waits;
  else if (isReady && LeadOnAtEdge()) how = Led;
  if (_player->PlayerCamera) _player->PlayerCamera->FollowSight(how);
}

// A finger that has run out of glass leads on to that side, and the view with it.
bool AimStick::LeadOnAtEdge() {
  const float side = EdgeLeadRate > 0 ? LeadsAside() : 0;
  if (side == 0 || _aim.IsFarAside(side)) return false;
  LeadTo(FingerPixel() + Vec2{side * EdgeLeadRate * float(Screen::Width()) * Clock::GameStep(), 0});
  // It needs no help while it leads on.
  _draggedAt = std::max(_draggedAt, Clock::Game() - TargetSelector()->WaitsForSomebody / 2);
  return true;
}

void AimStick::LetGoOfView() {
  if (_player && _player->PlayerCamera) _player->PlayerCamera->FollowSight(GuardedCamera::Following::Calmly);
}

// --- while it leads --------------------------------------------------------------------------------------------------

// False once the automatic aim shall take over.
bool AimStick::FollowFinger(bool canHit) {
  PlayerTargetSelector& selector = *TargetSelector();
  const Vec2 led = FingerPixel();
  const std::optional<Vec3> explosive = MeantExplosive(led);
  const bool hasHitExplosive = std::exchange(_hitsExplosive, false);
  // Nor has a thumb that only slips left one who runs: he would be gone before it rests.
  const bool runs = _held && PlayerTargetSelector::IsRunning(*_held);
  const bool slips = runs && _held == _found && HasOnlySlipped();
  if (_held && !explosive && (slips || Clock::Game() > _draggedAt)) {  // the finger rests
    // Where he stands it means him: it won't lead him on once he runs back.
    if (!runs && Clock::Game() > _draggedAt + Arrived) _ledOn = CrosshairPixel() - HeartOfHeld();
    const bool isSelected = selector.SelectedTarget == _held;  // else a level has named another
    if (isSelected && _held != _found && Clock::Game() > _draggedAt + Arrived && !selector.IsMeant()) {
      selector.Mean(_held.Get());
      _meantAt = led;
      _ledFrom = _fingerAt;  // though that is at the glass's edge, once he falls it leads on no further
      if (!_pointed) _cameFrom = _fingerAt;
      _hasLedBefore = true;
    }
    if (TakesWhoIsBelow()) return false;
    selector.AutoAimingUpdate(canHit || (runs && selector.CanBeHit(_held.Get())));  // it may lead ahead of him
    // A thumb that has only slipped on the glass hasn't chosen him.
    if (_held == _found && Clock::Game() > _draggedAt + selector.WaitsForSomebody) selector.SelectCloseTarget();
    return selector.SelectedTarget == _held && HoldAim();
  }
  // A finger that lies on him hasn't left him, whoever stands behind.
  if (_held && _pointed && !explosive && selector.SelectedTarget == _held &&
      _ledOn.y > -BelowHeart * float(Screen::Height()) &&
      (selector.IsOnBody(*_held, _fingerAt) || ComesAfter(*_held)) && HoldAim())
    return true;
  const bool hasFound = selector.SelectTargetAtCrosshair(Clock::Game() > _draggedAt + Rests);
  if (hasFound && !explosive && Holds(led)) {
    if (_held != selector.SelectedTarget) _found = nullptr;  // it has led to him
    _held = selector.SelectedTarget;
    LeadFromHeart(led - HeartOfHeld());
    return HoldAim();
  }
  const bool hasArrived = HasLed() && Clock::Game() > _draggedAt + Arrived;
  if (!hasFound && !explosive && !_aim.AimsArc() && hasArrived && MeansWhoIsAt(led, AtHeart)) return false;
  const bool letsGo = bool(std::exchange(_held, nullptr));
  if (letsGo) _aim.PutOn(_aim.Through(led, _aim.Point()));
  // The finger leads it across the screen; how far it is thrown, he says whom it is led to.
  if (Vec3 point; hasFound && _aim.AimsArc() && selector.TryGetAutoAimPosition(point))
    _aim.EaseTo(_aim.Through(CrosshairPixel(), point), AimPoint::AutoRate);
  if (explosive) _aim.EaseTo(*explosive, AimPoint::HoldRate);
  // Once it has burst, help comes sooner.
  if (_aim.AimsArc() || (canHit && !letsGo)) _draggedAt = Clock::Game();
  else if (hasHitExplosive && Clock::Game() > _draggedAt) _draggedAt = Clock::Game() - selector.WaitsForSomebody + Gone;
  _hitsExplosive = canHit && !letsGo && selector.ExplosiveAt(led);
  // A finger that rests where there is nobody takes help again, until it drags on. It has left whom it aimed at.
  const bool takesHelp = Clock::Game() >= _draggedAt + selector.WaitsForSomebody;
  if (takesHelp && HasLed() && !hasFound) selector.LeaveTarget();
  return !takesHelp;
}

// One beside which the finger has come to rest.
std::optional<Vec3> AimStick::MeantExplosive(Vec2 led) const {
  if (_aim.AimsArc() || Clock::Game() <= _draggedAt + Arrived) return {};
  return TargetSelector()->ExplosiveNear(led, NearBarrel * float(Screen::Height()));
}

// Whether the crosshair goes to whom the finger has found, and stays on him. A finger on its way only stops at whom it
// meets, if he stands: a runner would carry it off. It may lead far past one who is held, and rest beside one where it
// hits nothing. Below his heart it goes for his legs.
bool AimStick::Holds(Vec2 led) const {
  const PlayerTargetSelector& selector = *TargetSelector();
  const Weapon* weapon = Player()->WeaponController->Context.Weapon.Get();
  const Vec2 off = (led - PixelOf(selector.SelectedTarget->AimTransform()->Position())) / float(Screen::Height());
  const bool runs = PlayerTargetSelector::IsRunning(*selector.SelectedTarget);
  const bool rests = Clock::Game() > (runs ? std::min(_draggedAt + Rests, _movedAt + Stops) : _draggedAt + Rests);
  const bool meets = off.y > -BelowHeart && (selector.SelectedTarget == _held || (off.Length() < AtHeart && !runs));
  return weapon && weapon->ShootOnlyAtDamageable && (rests || meets) && !selector.IsThingAt(led);
}

bool AimStick::HoldAim() {
  Vec3 point;
  if (!TargetSelector()->TryGetHeldPosition(point, _leadsUp) || Picture::IsBehind(point)) return false;
  _aim.FollowLed(point, _ledOn.x);
  return true;
}

Vec2 AimStick::HeartOfHeld() const { return PixelOf(_held->AimTransform()->Position()); }
Vec2 AimStick::FingerPixel() const { return _held ? HeartOfHeld() + _ledOn : _aim.Pixel(); }

// --- when the automatic aim leaps ------------------------------------------------------------------------------------

void AimStick::NoteLeap() {
  const Ref<AttackTarget> before = std::exchange(_selected, TargetSelector()->SelectedTarget);
  if (_aimInput || HasJustCome() || (_selected != before && TargetSelector()->IsMeant())) ForgetLeap();
  else if (_selected && _selected != before && !HasJustLeapt()) {
    _leaptFrom = before;
    _leaptAt = Clock::Real();
  }
}

// Since then his finger has chosen.
void AimStick::ForgetLeap() {
  _selected = TargetSelector()->SelectedTarget;
  _leaptAt = -INFINITY;
}

// By itself to another, so that his finger may still mean the one before.
bool AimStick::HasJustLeapt() const { return Clock::Real() < _leaptAt + Unnoticed; }

// --- the crosshair ---------------------------------------------------------------------------------------------------

Vec2 AimStick::CrosshairPixel() const { return {CrosshairRoot->Position().x, CrosshairRoot->Position().y}; }

Vec3 AimStick::CalculateAimWorldTarget(Vec2 screenPoint, float minAimDistance) const {
  return _aim.WhatShowsAt(screenPoint, minAimDistance);
}

// While the soldier may still swing round to where the finger has led, it shall go there all the same. Beside a man,
// where it would burst far from him, it goes to him.
Vec3 AimStick::AimOfRocket(float blastRadius) const {
  const PlayerTargetSelector& selector = *TargetSelector();
  const Vec2 pixel = FingerPixel();
  const Vec3 aim = CalculateAimWorldTarget(pixel, MinAimDistanceToTarget);
  Vec3 him;
  const bool isBesideHim = !selector.IsDamagableAtCrosshair(pixel) && selector.TryGetAutoAimPosition(him) &&
                           IsNear(pixel, *selector.SelectedTarget, NearHim) && Distance(aim, him) > blastRadius;
  return isBesideHim ? him : aim;
}

void AimStick::ResetCrosshairToCenter() {
  if (Player()) _aim.Center();
}

void AimStick::CenterCrosshair() {
  _selected = nullptr;  // whom it showed before is no longer there
  _leaptAt = -INFINITY;
  _aim.WaitInCover();
}

bool AimStick::HasJustCome() const { return Clock::Game() < _cameAt + Reaction; }

void AimStick::OnTeleport() {
  _aim.ForgetSlope();
  CenterCrosshair();
}

// Who has fought on his way keeps to whom he aims at.
void AimStick::OnDestination() {
  const HumanoidCombatController& combat = *Player()->CombatController;
  const bool fights = combat.AllowCombatWhileMoving && combat.IsCombatReady();
  if (Vec3 aim; !fights || !TargetSelector()->TryGetAutoAimPosition(aim)) CenterCrosshair();
}
