#include "teammatch/ui/PVPFlankWarning.h"

#include "characters/humanoid/Humanoid.h"
#include "engine/input/Input.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "player/controls/AimArea.h"
#include "player/controls/PlayerControllsUI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/ui/PVPPlayerUI.h"

constexpr double LookInterval = 0.3;  // seconds
constexpr double Holds = 0.8;         // seconds that it leads to one place: who has read the sign isn't misled
constexpr double Stays = 2;           // seconds that the order is there after it was last found: he may only hide now
constexpr double Remembers = 6;       // seconds for which a finger at the glass's edge still means who was shown there
constexpr double Rests = 0.15;        // seconds that a finger which has moved onto the sign stays there
constexpr float Beside = 90;          // degrees: who is ahead, but not in the narrow picture, is shown at its side

void PVPFlankWarning::OnCreate() {
  if (!Orders) Orders = Self()->GetInParents<PVPPlayerUI>(true);
  SaferCover->Click.Add(this, &PVPFlankWarning::TakeCover);
}

bool PVPFlankWarning::OffersCover() const { return SaferCover->Self()->ActiveSelf(); }

bool PVPFlankWarning::CanTakeCover() const {
  return Orders->Move.IsSound(_cover) && !Orders->CoverButton->Self()->ActiveSelf() &&
         Orders->CurrentState() != PVPPlayerUI::ControlState::GrenadeCover;
}

void PVPFlankWarning::OnLateFrame() {
  const double now = Clock::Real();
  const bool runs = Orders->IsMatchRunning(), moves = runs && Orders->Controller->IsMoving();
  PVPPlayerController* shooter = runs ? Orders->Controller->Placement->Shooter() : nullptr;
  if (!runs || (moves && !Orders->Move.IsSettling())) _foundAt = _shownAt = -INFINITY;
  else if (shooter && !moves && Orders->Controller->Placement->IsFlanked()) LookForCover(shooter);
  const bool canTake = CanTakeCover();
  const bool offers = canTake && now < _foundAt + Stays && !Orders->Controller->Placement->IsPlayerExposed();
  if (offers) _offeredAt = now;
  // Once it has gone, a finger may still be on its way there.
  const bool answers = canTake && now < _offeredAt + PVPPlayerUI::Reaction;
  if (const PVPPlayerController* player = Orders->Controller.Get(); player && player->Manager)
    player->Manager->Places->PlayerSaferCover = answers ? _cover.SourcePointId : 0;
  if (runs && Orders->Controller->Placement->HoldsThrow()) _heldThrowAt = now;
  // It comes up where he may just be about to aim: that touch passes through, unless it is only a tap.
  if (!answers) _offeredSince = now;
  else if (IsTappedThrough()) TakeCover();
  SaferCover->Get<engine::Image>()->TakesTouches = now >= _offeredSince + PVPPlayerUI::Reaction;
  SaferCover->Get<engine::CanvasGroup>()->Alpha = offers ? 1 : 0;
  SaferCover->Self()->SetActive(answers);
  if (offers) Orders->Signs.ShowCover(_cover);
  if (runs && _heldThrowAt < now) AnswerFinger();
  PointAt(shooter);
}

// Nor has that touch thrown a grenade, or led his aim to another.
bool PVPFlankWarning::IsTappedThrough() const {
  return std::ranges::any_of(engine::Input::Fingers(), [this](const engine::Finger& finger) {
    return finger.StartTime > std::max(_offeredSince, _heldThrowAt) && PVPPlayerUI::HasTappedTheAim(finger) &&
           SaferCover->Get<engine::RectTransform>()->ContainsScreenPoint(finger.Position);
  });
}

// That touch still aims and fires: nothing else has to take it. One that was on its way as the sign came meant whom he
// sees, as does one on an enemy. One at the glass's edge on that side can only mean him, or once it has led there and
// the view follows no further, who is next there.
void PVPFlankWarning::AnswerFinger() {
  PlayerPlacement& placement = *Orders->Controller->Placement;
  const double now = Clock::Real();
  const bool remembers = _shown && now >= _shownSince + PVPPlayerUI::Reaction && now < _shownAt + Remembers;
  const bool knows = remembers && now < _shownAt + PVPPlayerUI::Reaction;
  const float aside = remembers ? Aside(*_shown) : 0;
  for (const engine::Finger& finger : engine::Input::Fingers()) {
    const AimArea* area = finger.Element ? finger.Element->Get<AimArea>() : nullptr;
    if (!area || !area->Controls->ControlsEnabled()) continue;
    PlayerControllsUI& controls = *area->Controls;
    PVPPlayerController* led = nullptr;
    const bool leadsThere =
        (knows && controls.LeadsAside() * aside > 0) || (remembers && controls.PointsAside(finger) * aside > 0);
    if (leadsThere && placement.CouldFightUnseen(_shown.Get())) led = _shown.Get();
    else if (const float side = controls.LeadsBeyondView()) led = placement.FindBeside(side);
    if (led) controls.Mean(led->SelfTarget());
    const bool isOnSign = knows && !controls.Means(finger.Id) && IsOnSign(finger.Position);
    if (isOnSign && !IsOnSign(finger.Position - finger.Move)) _cameOntoSign = finger.Id;
    else if (!isOnSign && _cameOntoSign == finger.Id) _cameOntoSign = -1;
    const bool hasCome = _cameOntoSign == finger.Id;
    if (hasCome && finger.Move != Vec2()) _restsOnSignSince = now;
    const bool touches = isOnSign && (finger.WentDown || (hasCome && now > _restsOnSignSince + Rests));
    if (touches) controls.Point();
    if (led || touches) placement.FaceAsked(led ? led : _shown.Get());
  }
}

bool PVPFlankWarning::IsOnSign(Vec2 pixel) const {
  return Pointer->ContainsScreenPoint(pixel) ||
         (TurnWord && TurnWord->Self()->Active() && TurnWord->ContainsScreenPoint(pixel));
}

Vec3 PVPFlankWarning::WayTo(const PVPPlayerController& shooter) const {
  return (shooter.AimPosition() - Orders->Controller->AimPosition()).Flat();
}

float PVPFlankWarning::Aside(const PVPPlayerController& shooter) const {
  return Dot(WayTo(shooter), engine::Camera::Main()->Self()->Right().Flat());
}

// While he aims, or a marker says it, there is no need for the word; and before a grenade he turns to nobody.
bool PVPFlankWarning::TapTurnsTo(PVPPlayerController* shooter) const {
  const PlayerPlacement& placement = *Orders->Controller->Placement;
  return !placement.IsPlayerExposed() && !placement.HoldsThrow() && !Orders->Marks(shooter) &&
         Orders->CurrentState() != PVPPlayerUI::ControlState::GrenadeCover && placement.CanFace(shooter);
}

void PVPFlankWarning::PointAt(PVPPlayerController* shooter) {
  const engine::Camera* camera = engine::Camera::Main();
  const bool isAside = shooter && camera && !PlayerPlacement::IsInPicture(*shooter);
  Pointer->Self()->SetActive(isAside);
  if (TurnWord) TurnWord->Self()->SetActive(isAside && TapTurnsTo(shooter));
  if (!isAside) return;
  const double now = Clock::Real();
  if (_shown != shooter || now >= _shownAt + PVPPlayerUI::Reaction) _shownSince = now;
  _shown = shooter;
  _shownAt = now;
  float angle = std::atan2(Aside(*shooter), Dot(WayTo(*shooter), camera->Self()->Forward().Flat())) * engine::RadToDeg;
  angle = std::copysign(std::max(std::abs(angle), Beside), angle);
  Pointer->Self()->SetLocalAngles({0, 0, -angle});
  const Vec2 sign = Pointer->ToScreen(Pointer->Rect().Center());
  if (TurnWord) TurnWord->Self()->SetPosition({sign.x, sign.y, 0});
}

void PVPFlankWarning::LookForCover(PVPPlayerController* flanker) {
  if (Clock::Game() < _nextLook) return;
  _nextLook = Clock::Game() + LookInterval;
  PVPNavigationResult cover;
  if (!Orders->Controller->Manager->Places->TryFindCoverFrom(flanker, Orders->Controller.Get(), cover)) return;
  _cover = cover;
  _foundAt = Clock::Real();
  _nextLook = Clock::Game() + Holds;
}

void PVPFlankWarning::TakeCover() {
  if (CanTakeCover()) Orders->TakeCover(_cover);
}

void PVPFlankWarning::Describe(Type<PVPFlankWarning>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 2);  // the orders are settled
  type.Field("Orders", &PVPFlankWarning::Orders);
  type.Field("Pointer", &PVPFlankWarning::Pointer);
  type.Field("TurnWord", &PVPFlankWarning::TurnWord);
  type.Field("SaferCover", &PVPFlankWarning::SaferCover);
}
