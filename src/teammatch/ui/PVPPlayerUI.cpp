#include "teammatch/ui/PVPPlayerUI.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/device/Screen.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "player/cameras/MainCameraSM.h"
#include "player/controls/AimArea.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"

using engine::Button;
using engine::Camera;
using engine::Finger;
using engine::Input;

namespace {

constexpr float FlagMarkerHeight = 4;      // metres
constexpr float OnEnemyAlpha = 0.3f;       // of the flag's marker, which would hide his head
constexpr float Nearer = 2;                // metres that an order has to bring him nearer to the flag
constexpr double CoverLookInterval = 0.5;  // seconds
constexpr double StuckAfter = 0.4;         // seconds without an order, until he is stuck
constexpr double LongestTap = 1;           // seconds
constexpr double CoverStays = 1.2;         // seconds that it is offered after it was last found
constexpr double SetsOut = 1.2;            // seconds for which another tap may belong to that which sent him
constexpr double WaitsForOrder = 2;        // seconds that a tap counts where the order isn't there just now

void Show(Component* control, bool shown) {
  if (control) control->Self()->SetActive(shown);
}
void ShowButton(Button* button, bool shown, bool interactable) {
  if (!button) return;
  button->Self()->SetActive(shown);
  button->Interactable = interactable;
}

float Wave(float frequency) {
  return engine::Clamp01(0.5f + 0.5f * float(std::sin(2 * double(engine::Pi) * double(frequency) * Clock::Real())));
}

}  // namespace

// --- its life ---
void PVPPlayerUI::OnCreate() {
  if (!ControlCanvas) ControlCanvas = Self()->GetInParents<engine::Canvas>(true);
  if (engine::Image* image = CoverButton ? CoverButton->Get<engine::Image>() : nullptr) _coverColor = image->Color;
  if (GrenadeCoverButton) {
    _grenadeGroup = ControlFader::GroupOf(GrenadeCoverButton->Self());
    _grenadeAlpha = _grenadeGroup->Alpha;
  }
  Show(GrenadeCoverButton.Get(), false);
  Show(ApproachButton.Get(), false);
  for (Component* control : std::initializer_list<Component*>{
           AdvanceButton.Get(), LeftButton.Get(), RightButton.Get(), ApproachButton.Get(), WayOutButton.Get(),
           CoverButton.Get(), Plates.Get(), TargetLayer.Get(), SelectedTargetDirection.Get(), GoalMarker.Get(),
           LeftMarker.Get(), RightMarker.Get()})
    _fader.Add(control);
}

template <class Do>
void PVPPlayerUI::ForEachClick(Do wire) {
  auto wireOne = [&](const Ref<Button>& button, void (PVPPlayerUI::*act)()) {
    if (button) wire(*button, act);
  };
  wireOne(AdvanceButton, &PVPPlayerUI::OnAdvance);
  wireOne(LeftButton, &PVPPlayerUI::OnLeft);
  wireOne(RightButton, &PVPPlayerUI::OnRight);
  wireOne(ApproachButton, &PVPPlayerUI::OnApproach);
  wireOne(WayOutButton, &PVPPlayerUI::OnWayOut);
  wireOne(CoverButton, &PVPPlayerUI::OnCover);
  wireOne(GrenadeCoverButton, &PVPPlayerUI::OnGrenadeCover);
}

void PVPPlayerUI::OnEnable() {
  RestoreControlOpacity();
  ForEachClick([this](Button& button, void (PVPPlayerUI::*act)()) { button.Click.Add(this, act); });
  RefreshControls();
}

void PVPPlayerUI::OnStart() {
  if (!Controller && ResolvePlayerAutomatically)
    for (PVPPlayerController* fighter : Scenes::FindAll<PVPPlayerController>())
      if (!fighter->IsBot()) {
        Controller = fighter;
        break;
      }
  _flag = Scenes::FindFirst<PVPFlagCaptureZone>();
  RefreshControls();
}

void PVPPlayerUI::OnDisable() {
  RestoreControlOpacity();
  ForEachClick([this](Button& button, void (PVPPlayerUI::*act)()) { button.Click.Remove(this, act); });
  SetState(ControlState::Hidden);
  _markers.Remove();
  Show(SelectedTargetDirection.Get(), false);
}

void PVPPlayerUI::OnLateFrame() {
  _markers.AnswerFingers();
  Move.OnLateFrame();
  RefreshControls();
  GoOnWithoutAStop();
  Blink();
  _fader.OnLateFrame();
  if (!CanDisplayTargetSelection()) _markers.Show({});
  _markers.Fade();
  if (View()) _markers.Place(RoomForSigns());
  PlaceTargetDirection();
  PlaceFlagMarker();
  Signs.OnLateFrame();
}

// --- what is offered ---
bool PVPPlayerUI::IsMatchRunning() const {
  return Controller && !Controller->IsBot() && Controller->IsOperational() && Controller->Manager &&
         Controller->Manager->IsInitialized() && Controller->Manager->State() != LevelManager::States::End &&
         Controller->HasNavigation;
}

bool PVPPlayerUI::IsAtFlag() const { return Controller && IsAtFlag(Controller->TacticalPosition()); }

bool PVPPlayerUI::IsOffered(const Ref<Button>& order) { return order && order->Self()->Active(); }

const Ref<Button>& PVPPlayerUI::WayAhead() const {
  return IsOffered(ApproachButton) ? ApproachButton : IsOffered(WayOutButton) ? WayOutButton : AdvanceButton;
}

bool PVPPlayerUI::OffersWayAhead() const { return IsOffered(WayAhead()); }

const PVPNavigationResult& PVPPlayerUI::Goal(int side) const {
  return side == 0 && IsOffered(CoverButton) ? _cover : _places[size_t(side + 1)].Goal();
}

bool PVPPlayerUI::LeadsToFlag(int side) const {
  const PVPNavigationResult& goal = _places[size_t(side + 1)].Goal();
  if (!IsMatchRunning() || IsAtFlag() || !_flag || !goal.SourcePointId) return false;
  if (IsAtFlag(goal.PointPose.Position)) return true;
  auto away = [this](Vec3 place) { return (place - _flag->Self()->Position()).Flat().Length(); };
  const float near = away(goal.PointPose.Position);
  return near < away(Controller->TacticalPosition()) - Nearer &&
         std::ranges::none_of(_places, [&](const OrderPlace& place) {
           const PVPNavigationResult& other = place.Goal();
           return other.SourcePointId && (IsAtFlag(other.PointPose.Position) || away(other.PointPose.Position) < near);
         });
}

bool PVPPlayerUI::StaysAtFlag(int side) const {
  const PVPNavigationResult& goal = _places[size_t(side + 1)].Goal();
  return IsMatchRunning() && goal.SourcePointId && IsAtFlag() && IsAtFlag(goal.PointPose.Position);
}

bool PVPPlayerUI::LeadsOffFlag(int side) const {
  const PVPNavigationResult& goal = _places[size_t(side + 1)].Goal();
  return IsMatchRunning() && goal.SourcePointId && LeadsOffFlag(goal);
}

bool PVPPlayerUI::LeadsOffFlag(const PVPNavigationResult& goal) const {
  return IsAtFlag() && !IsAtFlag(goal.PointPose.Position);
}

bool PVPPlayerUI::IsAtFlag(Vec3 place) const { return _flag && _flag->Holds(place); }

void PVPPlayerUI::RefreshControls() {
  if (IsMatchRunning() && HoldsAnOrder() && !Controller->Manager->Grenades->IsGrenadeCombatSuppressed(Controller.Get()))
    return NoteOrders();
  SetState(ChooseState());
  if (CanDisplayTargetSelection()) _markers.Show(Controller->Manager->GetPlayerProspectiveTargets(Controller.Get()));
  else _markers.Show({});
}

PVPPlayerUI::ControlState PVPPlayerUI::ChooseState() {
  if (!IsMatchRunning()) return ControlState::Hidden;
  PVPPlayerController* player = Controller.Get();
  PVPmanager& match = *player->Manager;
  if (player->IsNavigationPending() || player->IsMoving() || !player->IsStationaryInCover())
    return ControlState::Moving;
  // The match first looks about for him where he has come to, but not while a grenade lies there.
  const bool isThreatened = player->HasAnnouncedArrival() && match.Grenades->NeedsGrenadeCover(player);
  if (player->Placement->HasPendingPlayerArrivalScan() && !isThreatened) return ControlState::Moving;
  if (match.Grenades->IsGrenadeCombatSuppressed(player)) return ControlState::GrenadeCover;
  if (match.Places->NeedsCover(player)) return ControlState::Cover;
  if (player->CombatTarget && player->CombatTarget->IsOperational() && player->AttackAllowed) {
    _targetLostAt = -1;
    _holdsCombat = false;
    return ControlState::Combat;
  }
  if (_state == ControlState::Combat && _combatController == Controller) {
    if (_targetLostAt < 0) _targetLostAt = Clock::Real();
    if (Clock::Real() - _targetLostAt < double(std::max(CombatExitDelay, 0.f))) {
      _holdsCombat = true;
      return ControlState::Combat;
    }
  }
  if (!match.IsPlayerTargetSelectionReady(player)) return ControlState::Hidden;
  // Turning to one would put his grenade away, and a marker takes the touch that is to throw it.
  if (player->Controlled->WeaponController->Context.IsThrowType()) return ControlState::Advance;
  for (const Ref<PVPPlayerController>& enemy : match.GetPlayerProspectiveTargets(player))
    if (enemy && enemy->IsOperational()) return ControlState::ChooseTarget;
  return ControlState::Advance;
}

bool PVPPlayerUI::CanDisplayTargetSelection() const {
  return EnabledAndActive() && _state == ControlState::ChooseTarget && IsMatchRunning() &&
         Controller->IsReadyForCombat() && !Controller->AttackAllowed &&
         Controller->Manager->IsPlayerTargetSelectionReady(Controller.Get());
}

bool PVPPlayerUI::CanChoose() const {
  return IsMatchRunning() && Controller->IsStationaryInCover() && !Controller->Placement->HoldsThrow();
}

void PVPPlayerUI::SetState(ControlState state) {
  if (state == ControlState::Combat) {
    _combatController = Controller;
  } else {
    _combatController = nullptr;
    _targetLostAt = -1;
    _holdsCombat = false;
  }

  RefreshSideButtons(state);
  ShowButton(GrenadeCoverButton.Get(), state == ControlState::GrenadeCover,
             Controller && Controller->Grenades->CanRequestGrenadeEscape());
  if (state != ControlState::GrenadeCover && _grenadeGroup) _grenadeGroup->Alpha = _grenadeAlpha;
  if (engine::Image* image = CoverButton ? CoverButton->Get<engine::Image>() : nullptr;
      image && state != ControlState::Cover)
    image->Color = _coverColor;

  NoteOrders();

  if (std::exchange(_state, state) != state) StateChanged.Raise(state);
  LookForCover();
}

// He may need one where there is none.
void PVPPlayerUI::LookForCover() {
  if (_state != ControlState::Cover) {
    _canTakeCover = false;
    _nextCoverLook = 0;
  } else if (!_looksForCover && Clock::Real() >= _nextCoverLook) {
    _looksForCover = true;
    Controller->Manager->Places->RequestCover(
        Controller.Get(), [ui = Ref<PVPPlayerUI>(this)](bool found, const PVPNavigationResult& cover) {
          if (!ui) return;
          ui->_looksForCover = false;
          ui->_canTakeCover = found;
          if (found) ui->_cover = cover, ui->_coverFoundAt = Clock::Real();
          ui->_nextCoverLook = Clock::Real() + CoverLookInterval;
        });
  }
}

// He comes to his cover and may want to run on at once, or stands there and must wait for others: until one whom he
// fought stands still again, or for a safer cover.
void PVPPlayerUI::LookForWayOn(ControlState state) {
  if (state == ControlState::Moving && Controller->IsStationaryInCover()) return;  // the match looks about for him
  const double now = Clock::Real();
  if (state == ControlState::Moving && Move.IsSettling()) {
    _orderedAt = now;
    if (OffersWayAhead() || now < _nextWayOnLook) return;
    _nextWayOnLook = now + CoverLookInterval;
    const Vec3 place = Controller->CurrentNavigation.PointPose.Position;
    _isStuck = _canAdvance = !IsAtFlag(place) &&
                             Controller->Manager->Places->TryFindPlayerWayOn(Controller.Get(), place, _wayOn) &&
                             Move.IsFree(_wayOn);
    return;
  }
  const bool waits = state == ControlState::Hidden || state == ControlState::ChooseTarget ||
                     (state == ControlState::Cover && !_canTakeCover);
  if (!waits || !IsMatchRunning() || IsAtFlag()) {
    _isStuck = false;
    _orderedAt = now;
    return;
  }
  if (now < _orderedAt + StuckAfter) return;
  if (!std::exchange(_isStuck, true) || now >= _nextWayOnLook) {
    _nextWayOnLook = now + CoverLookInterval;
    MatchPlaces& places = *Controller->Manager->Places;
    _canAdvance = state != ControlState::Cover &&
                  places.TryFindPlayerWayOn(Controller.Get(), Controller->TacticalPosition(), _wayOn);
    _hasWayOut = !_canAdvance && places.TryFindAnyCover(Controller.Get(), _wayOn);
  }
}

void PVPPlayerUI::LookForMoves(ControlState state) {
  const bool fights = state == ControlState::Combat, offersMoves = fights || state == ControlState::Advance;
  LookForWayOn(state);
  if (!Controller || !Controller->Manager || !offersMoves) {
    _canMoveLeft = _canMoveRight = _canApproach = false;
    if (!_isStuck) _canAdvance = _hasWayOut = false;
  } else if (!_holdsCombat) {
    Controller->Manager->Places->GetPlayerMovementAvailability(Controller.Get(),
                                                               fights ? Controller->CombatTarget.Get() : nullptr,
                                                               _canMoveLeft, _canMoveRight, _canApproach, _canAdvance);
    _hasWayOut = Controller->Manager->Places->HasPlayerWayOut(Controller.Get());
  }
  if (!Controller || !Controller->IsPlayerSideMovementEnabled(fights)) _canMoveLeft = _canMoveRight = false;
}

void PVPPlayerUI::RefreshSideButtons(ControlState state) {
  LookForMoves(state);
  using Side = PVPmanager::NavigationSide;
  const bool advances = (state == ControlState::Advance || _isStuck) && _canAdvance;
  const bool nears = state == ControlState::Combat && _canApproach;
  const bool isFound[]{_canMoveLeft, advances || nears || _hasWayOut, _canMoveRight};
  const Ref<Button> shown[]{LeftButton, WayAhead(), RightButton};
  for (Places where : {Ahead, OnTheLeft, OnTheRight}) {
    OrderPlace& place = _places[where];
    if (Controller && Controller->IsMoving() && !Move.IsSettling()) {
      place.ForgetFound();
      _coverFoundAt = -1;
    }
    if (!isFound[where]) continue;
    const PVPNavigationResult* found =
        _isStuck ? &_wayOn : Controller->Manager->Places->GetPlayerMovementGoal(Controller.Get(), Side(where - 1));
    if (found) place.NoteGoal(*found, IsOffered(shown[where]) && KeepsGoal(where, *found));
  }
  const bool escapes = state == ControlState::GrenadeCover;
  const bool takesCover = !escapes && ((state == ControlState::Cover && _canTakeCover) ||
                                       (Clock::Real() < _coverFoundAt + CoverStays && Stays(CoverButton, _cover)));
  ShowButton(CoverButton.Get(), takesCover, true);
  auto show = [&](Places where, const Ref<Button>& order, bool found) {
    const bool stays = !isFound[where] && _places[where].IsMoveFound() && Stays(order, _places[where].Goal());
    ShowButton(order.Get(), !escapes && !takesCover && !IsDouble(where) && (found || stays), true);
  };
  show(OnTheLeft, LeftButton, _canMoveLeft);
  show(OnTheRight, RightButton, _canMoveRight);
  show(Ahead, AdvanceButton, advances);
  show(Ahead, ApproachButton, nears);
  show(Ahead, WayOutButton, _hasWayOut);
  for (Places where : {OnTheLeft, Ahead, OnTheRight}) {
    if (!IsOffered(where == Ahead ? WayAhead() : shown[where])) _places[where].ClearGoal();
    if (Controller && Controller->Manager)
      Controller->Manager->Places->PlayerOrders[where] =
          takesCover && where == Ahead ? _cover.SourcePointId : _places[where].Goal().SourcePointId;
  }
}

// The match finds now this place and now that one, as enemies come and go: he who has read the sign isn't misled,
// unless it leads aside and the way on has come free. Nor does an order lead to another's place while its own is free.
bool PVPPlayerUI::KeepsGoal(Places where, const PVPNavigationResult& found) const {
  const PVPNavigationResult& goal = _places[where].Goal();
  if (found.SourcePointId == goal.SourcePointId || !Move.IsSound(goal) || IsDouble(where)) return false;
  auto leadsOn = [this](const PVPNavigationResult& way) {
    return Controller->Manager->Places->IsOnTheWay(Controller.Get(), way.PointPose.Position);
  };
  const bool opens = where == Ahead && !leadsOn(goal) && leadsOn(found);
  return (_places[where].IsGoalFound() && !opens) || IsOfAnother(where, found);
}

bool PVPPlayerUI::IsDouble(Places where) const { return where != Ahead && IsOfAnother(where, _places[where].Goal()); }

bool PVPPlayerUI::IsOfAnother(Places where, const PVPNavigationResult& goal) const {
  return goal.SourcePointId && std::ranges::any_of(_places, [&](const OrderPlace& place) {
           return &place != &_places[where] && place.Goal().SourcePointId == goal.SourcePointId;
         });
}

bool PVPPlayerUI::Stays(const Ref<Button>& order, const PVPNavigationResult& goal) const {
  return IsOffered(order) && Move.IsSound(goal);
}

// --- taps while the orders change ---
static bool IsOn(const Finger& finger, const Ref<Button>& order) {
  return order && finger.Element && finger.Element->IsBelow(order->Self());
}

bool PVPPlayerUI::HasTappedTheAim(const Finger& finger) {
  return finger.WentUp && Clock::Real() - finger.StartTime < AimArea::ShortTap && !engine::Gestures::HasMoved(finger) &&
         finger.Element && finger.Element->Get<AimArea>();
}

bool PVPPlayerUI::HoldsAnOrder() const {
  return std::ranges::any_of(Input::Fingers(), [this](const Finger& finger) {
    return !finger.WentUp && Clock::Real() - finger.StartTime < LongestTap &&
           (std::ranges::any_of(_places, [&](const OrderPlace& place) { return IsOn(finger, place.Order()); }) ||
            IsOn(finger, ApproachButton) || IsOn(finger, WayOutButton));
  });
}

// Whatever leads ahead says the same to the player, and is one order.
const Ref<Button>& PVPPlayerUI::LookOf(const Ref<Button>& order) const {
  return order == ApproachButton || order == WayOutButton ? AdvanceButton : order;
}

void PVPPlayerUI::NoteOrders() {
  auto note = [&](Places where, std::initializer_list<Ref<Button>> orders) {
    const auto shown = std::ranges::find_if(orders, IsOffered);
    if (shown != orders.end()) _places[where].Note(LookOf(*shown), _fader.ShowsControls());
  };
  note(OnTheLeft, {GrenadeCoverButton, CoverButton, LeftButton});  // the first two lie across all places
  note(Ahead, {GrenadeCoverButton, CoverButton, AdvanceButton, ApproachButton, WayOutButton});
  note(OnTheRight, {GrenadeCoverButton, CoverButton, RightButton});
}

bool PVPPlayerUI::IsNewTo(double touch, const Ref<Button>& order) const {
  return GrenadeCoverButton != order && std::ranges::any_of(_places, [&](const OrderPlace& place) {
           return place.Order() == LookOf(order) && place.IsNewTo(touch);
         });
}

bool PVPPlayerUI::IsNew(const Ref<Button>& order) const { return IsNewTo(Clock::Real(), order); }

double PVPPlayerUI::TouchedAt(const Ref<Button>& order) const {
  const auto finger = std::ranges::find_if(Input::Fingers(),
                                           [&](const Finger& finger) { return finger.WentUp && IsOn(finger, order); });
  if (finger == Input::Fingers().end()) return INFINITY;
  // Below one that stays the orders change again, and he lifts it when he likes what he sees.
  return Clock::Real() - finger->StartTime < LongestTap ? finger->StartTime : Clock::Real();
}

const PVPNavigationResult& PVPPlayerUI::MeantGoal(Places where, const Ref<Button>& order) const {
  const PVPNavigationResult& goal = _places[where].GoalMeantBy(TouchedAt(order));
  return Move.IsSound(goal) ? goal : _places[where].Goal();
}

// --- what the player orders ---
// An order stays below a finger, also once another tap has sent him off: a second one doesn't turn him back, nor does
// one that still leads to where he has come by then send him on.
bool PVPPlayerUI::IsOrdered(const Ref<Button>& order, const PVPNavigationResult& goal) const {
  return IsMatchRunning() && order->Self()->ActiveSelf() && !IsNewTo(TouchedAt(order), order) &&
         goal.SourcePointId != Controller->CurrentNavigation.SourcePointId &&
         (Controller->IsStationaryInCover() || Move.IsSettling());
}

// Who taps where MOVE will be as he comes to his cover, or has just gone because somebody runs by, doesn't wait until
// it is there.
void PVPPlayerUI::GoOnWithoutAStop() {
  if (!IsMatchRunning() || !AdvanceButton) return;
  const double now = Clock::Real();
  const uint32_t goal = Controller->CurrentNavigation.SourcePointId;
  if (std::exchange(_runsTo, goal) != goal) {
    _runsSince = now;
    _tappedEarlyAt = -INFINITY;
  }
  if (Controller->IsMoving()) _ranAt = now;
  const auto* place = AdvanceButton->Area();
  for (const Finger& finger : Input::Fingers()) {
    const bool isAwaited = finger.StartTime <= _ranAt ? finger.StartTime > _runsSince + SetsOut
                                                      : _places[Ahead].HasJustGone(AdvanceButton, finger.StartTime);
    if (finger.WentUp && isAwaited && now < finger.StartTime + LongestTap && Plates &&
        finger.Element == Plates->Self() && place->ContainsScreenPoint(finger.Position))
      _tappedEarlyAt = now;
  }
  if (Controller->Controlled->Input->LookOut()) _tappedEarlyAt = -INFINITY;  // he wants to fight there
  const bool canGo = Move.IsSettling() || Controller->IsStationaryInCover();
  if (now < _tappedEarlyAt + WaitsForOrder && canGo && IsOffered(AdvanceButton)) {
    _tappedEarlyAt = -INFINITY;
    OnAdvance();
  }
}

void PVPPlayerUI::ForgetMove() {
  Move.Forget();
  _tappedEarlyAt = -INFINITY;
}

void PVPPlayerUI::TakeCover(const PVPNavigationResult& cover) {
  ForgetMove();
  auto findAnother = [this] { Controller->FindCover(); };
  if (!Move.Go(cover, findAnother)) findAnother();
}

void PVPPlayerUI::MoveAhead(const Ref<Button>& order, void (PVPPlayerController::*findAnother)()) {
  const PVPNavigationResult goal = MeantGoal(Ahead, order);
  if (!IsOrdered(order, goal)) return;
  if (!Move.Go(goal, [this] { Controller->ChangeCover(); })) (Controller.Get()->*findAnother)();
  RefreshControls();
}

void PVPPlayerUI::OnAdvance() { MoveAhead(AdvanceButton, &PVPPlayerController::MoveForwardToTarget); }
void PVPPlayerUI::OnApproach() { MoveAhead(ApproachButton, &PVPPlayerController::MoveCloserToCombatTarget); }
void PVPPlayerUI::OnWayOut() { MoveAhead(WayOutButton, &PVPPlayerController::ChangeCover); }

void PVPPlayerUI::OnSide(int side) {
  const Ref<Button>& order = side < 0 ? LeftButton : RightButton;
  const PVPNavigationResult goal = MeantGoal(side < 0 ? OnTheLeft : OnTheRight, order);
  if (!IsOrdered(order, goal)) return;
  ForgetMove();
  auto findAnother = [this, side] {
    Controller->MoveToSide(PVPmanager::NavigationSide(side), _state == ControlState::Combat);
  };
  if (!Move.Go(goal, findAnother)) findAnother();
  RefreshControls();
}

void PVPPlayerUI::OnCover() {
  if (!IsOrdered(CoverButton, _cover)) return;
  TakeCover(_cover);
  RefreshControls();
}

void PVPPlayerUI::OnGrenadeCover() {
  if (_state != ControlState::GrenadeCover || !Controller) return;
  ForgetMove();
  Controller->EscapeGrenades();
  RefreshControls();
}

void PVPPlayerUI::OnTargetSelected(PVPPlayerController* target) {
  if (!CanChoose() || !target || !target->IsOperational()) return;
  Fight(target);
  RefreshControls();
}

void PVPPlayerUI::Fight(PVPPlayerController* enemy) {
  ForgetMove();
  Controller->SelectAttackTarget(enemy);
}

// --- what else is to be seen ---
Camera* PVPPlayerUI::View() const {
  if (PlayerCamera) return PlayerCamera.Get();
  if (MainCameraSM::Instance && MainCameraSM::Instance->RenderCamera()) return MainCameraSM::Instance->RenderCamera();
  return Camera::Main();
}

SignRoom PVPPlayerUI::RoomForSigns(bool wholePicture) const {
  SignRoom room{*View(), engine::Screen::SafeArea(), ScreenPadding, ControlCanvas->ScaleFactor()};
  if (wholePicture) return room;
  room.Area.y += FlagMarkerBottom * room.Scale;
  room.Area.height = room.Area.height - FlagMarkerTop * room.Scale - FlagMarkerBottom * room.Scale;
  return room;
}

void PVPPlayerUI::PlaceTargetDirection() {
  if (!SelectedTargetDirection) return;
  PVPPlayerController* target = Controller ? Controller->CombatTarget.Get() : nullptr;
  const bool wanted = target && target->IsOperational() && Controller->Manager && View() && !_markers.Shows(target) &&
                      !Controller->Manager->Grenades->IsGrenadeCombatSuppressed(Controller.Get()) &&
                      (_state == ControlState::Combat || _state == ControlState::Moving);
  Object* arrow = SelectedTargetDirection->Self();
  if (wanted) RoomForSigns(true).Place(*SelectedTargetDirection->Area(), arrow, target->AimPosition());
  else arrow->SetActive(false);
}

void PVPPlayerUI::PlaceFlagMarker() {
  if (!FlagMarker) return;
  PVPmanager::FlagCaptureState state;
  const bool shown = _flag && _flag->Manager && View() && _flag->Manager->TryGetFlagCaptureState(state) &&
                     _flag->Manager->State() != LevelManager::States::End;  // which shows him the flag itself
  FlagMarker->Self()->SetActive(shown);
  if (!shown) return;
  RoomForSigns().Place(*FlagMarker, FlagArrow.Get(), _flag->Self()->Position() + Vec3::Up * FlagMarkerHeight);
  engine::Image* sign = FlagMarker->Self()->GetInChildren<engine::Image>();
  sign->Color = state.Color;
  if (IsMatchRunning() && _markers.LiesOnEnemy(*FlagMarker, *View())) sign->SetAlpha(OnEnemyAlpha);
}

void PVPPlayerUI::Blink() {
  if (_state == ControlState::GrenadeCover && _grenadeGroup)
    _grenadeGroup->Alpha = _grenadeAlpha * engine::Lerp(GrenadeCoverMinimumAlpha, 1, Wave(GrenadeCoverBlinkFrequency));
  if (engine::Image* image = CoverButton ? CoverButton->Get<engine::Image>() : nullptr;
      image && _state == ControlState::Cover)
    image->SetAlpha(_coverColor.a * engine::Lerp(CoverMinimumAlpha, 1, Wave(CoverBlinkFrequency)));
}

void PVPPlayerUI::Describe(Type<PVPPlayerUI>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 1);  // the picture that markers lie on is settled
#define FIELD(name) type.Field(#name, &PVPPlayerUI::name)
  FIELD(Controller);
  FIELD(ResolvePlayerAutomatically);
  FIELD(PlayerCamera);
  FIELD(ControlCanvas);
  FIELD(AdvanceButton);
  FIELD(LeftButton);
  FIELD(RightButton);
  FIELD(ApproachButton);
  FIELD(CoverButton);
  FIELD(GrenadeCoverButton);
  FIELD(WayOutButton);
  FIELD(TargetLayer);
  FIELD(TargetMarkerTemplate);
  FIELD(Plates);
  FIELD(SelectedTargetDirection);
  FIELD(FlagMarker);
  FIELD(FlagArrow);
  FIELD(GoalMarker);
  FIELD(GoalArrow);
  FIELD(GoalIcon);
  FIELD(CoverIcon);
  FIELD(FromFlag);
  FIELD(LeftMarker);
  FIELD(RightMarker);
  FIELD(LeftArrow);
  FIELD(RightArrow);
  FIELD(DirectionSprite);
  FIELD(CombatExitDelay);
  FIELD(FadeControlsWhileAiming);
  FIELD(AimingControlsAlpha);
  FIELD(ControlsFadeDuration);
  FIELD(TargetMarkerFadeDuration);
  FIELD(ScreenPadding);
  FIELD(FlagMarkerTop);
  FIELD(FlagMarkerBottom);
  FIELD(CoverBlinkFrequency);
  FIELD(CoverMinimumAlpha);
  FIELD(GrenadeCoverBlinkFrequency);
  FIELD(GrenadeCoverMinimumAlpha);
#undef FIELD
}
