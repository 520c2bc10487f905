/*
 * Offers the player's fighter his orders and carries out those that are tapped. Each late frame
 * ChooseState picks one ControlState from the match, and SetState shows the buttons that belong to
 * it. Taps on moves go through Give, which holds an order until the fighter can take it; the two
 * cover orders are passed on at once. Afterwards the markers of enemies, the arrow to the target
 * and the flag's marker are placed on the picture.
 */
#include "teammatch/ui/PVPPlayerUI.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "player/cameras/MainCameraSM.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"

using engine::Button;
using engine::Camera;

namespace {

constexpr float FlagMarkerHeight = 4;  // metres
constexpr float OnEnemyAlpha = 0.3f;   // of the flag's marker, which would hide that one's head
constexpr double MoveStays = 1.5;      // seconds after it was last found: the match looks anew for each opponent
constexpr double Reaction = 0.4;       // seconds from seeing an order to touching it
constexpr double OrderWaits = 1;       // seconds

// Controls may be left unassigned; such a one is passed over.
void Show(Component* control, bool shown) {
  if (control) control->Self()->SetActive(shown);
}
void ShowButton(Button* button, bool shown, bool interactable) {
  if (!button) return;
  button->Self()->SetActive(shown);
  button->Interactable = interactable;
}

// Swings between 0 and 1. With a frequency of 2 it is 0.5 at time 0, reaches 1 at 0.125 seconds
// and 0 at 0.375. It is reckoned in double, as a float would grow coarse with a long running
// clock.
float Wave(float frequency) {
  return engine::Clamp01(0.5f + 0.5f * float(std::sin(2 * double(engine::Pi) * double(frequency) * Clock::Real())));
}

}  // namespace

// --- its life ---
void PVPPlayerUI::OnCreate() {
  if (!ControlCanvas) ControlCanvas = Self()->GetInParents<engine::Canvas>(true);
  // The colour and alpha set in the scene are remembered, because Blink changes them and SetState
  // has to bring them back.
  if (engine::Image* image = CoverButton ? CoverButton->Get<engine::Image>() : nullptr) _coverColor = image->Color;
  if (GrenadeCoverButton) {
    _grenadeGroup = ControlFader::GroupOf(GrenadeCoverButton->Self());
    _grenadeAlpha = _grenadeGroup->Alpha;
  }
  Show(GrenadeCoverButton.Get(), false);
  Show(ApproachButton.Get(), false);
  // GrenadeCoverButton is left out, since Blink itself writes the alpha of its group. CoverButton
  // can be among them, as Blink changes the colour of its image instead.
  for (Component* control : std::initializer_list<Component*>{AdvanceButton.Get(), LeftButton.Get(), RightButton.Get(),
                                                              ApproachButton.Get(), CoverButton.Get(), Plates.Get(),
                                                              TargetLayer.Get(), SelectedTargetDirection.Get()})
    _fader.Add(control);
}

// The one list of buttons and their handlers. OnEnable and OnDisable both go through it, so what
// is added is also removed; a new button belongs here.
template <class Do>
void PVPPlayerUI::ForEachClick(Do wire) {
  auto wireOne = [&](const Ref<Button>& button, void (PVPPlayerUI::*act)()) {
    if (button) wire(*button, act);
  };
  wireOne(AdvanceButton, &PVPPlayerUI::OnAdvance);
  wireOne(LeftButton, &PVPPlayerUI::OnLeft);
  wireOne(RightButton, &PVPPlayerUI::OnRight);
  wireOne(ApproachButton, &PVPPlayerUI::OnApproach);
  wireOne(CoverButton, &PVPPlayerUI::OnCover);
  wireOne(GrenadeCoverButton, &PVPPlayerUI::OnGrenadeCover);
}

void PVPPlayerUI::OnEnable() {
  RestoreControlOpacity();
  ForEachClick([this](Button& button, void (PVPPlayerUI::*act)()) { button.Click.Add(this, act); });
  // Controller may still be none before OnStart; ChooseState then answers Hidden.
  RefreshControls();
}

void PVPPlayerUI::OnStart() {
  // An assigned Controller takes precedence; otherwise the first fighter found that is no bot is
  // taken.
  if (!Controller && ResolvePlayerAutomatically)
    for (PVPPlayerController* fighter : Scenes::FindAll<PVPPlayerController>())
      if (!fighter->IsBot()) {
        Controller = fighter;
        break;
      }
  // May be none, in which case PlaceFlagMarker keeps the marker away.
  _flag = Scenes::FindFirst<PVPFlagCaptureZone>();
  RefreshControls();
}

void PVPPlayerUI::OnDisable() {
  RestoreControlOpacity();
  ForEachClick([this](Button& button, void (PVPPlayerUI::*act)()) { button.Click.Remove(this, act); });
  // Also ends a held combat, so that it doesn't go on when this is enabled again.
  SetState(ControlState::Hidden);
  _markers.Remove();
  Show(SelectedTargetDirection.Get(), false);
}

// A waiting order goes first, so that the controls already show what came of it. Blink follows
// RefreshControls, which chooses the state that it blinks for.
void PVPPlayerUI::OnLateFrame() {
  CarryOut();
  RefreshControls();
  Blink();
  _fader.OnLateFrame();
  if (!CanDisplayTargetSelection()) _markers.Show({});
  _markers.Fade();
  // RoomForSigns dereferences the camera, hence the check.
  if (View()) _markers.Place(RoomForSigns());
  PlaceTargetDirection();
  PlaceFlagMarker();
}

// --- what is offered ---
bool PVPPlayerUI::IsMatchRunning() const {
  // Once this is true, callers use Controller and its Manager without checking them again.
  return Controller && !Controller->IsBot() && Controller->IsOperational() && Controller->Manager &&
         Controller->Manager->IsInitialized() && Controller->Manager->State() != LevelManager::States::End &&
         Controller->HasNavigation;
}

bool PVPPlayerUI::HasAvailableCombatTarget() const {
  return IsMatchRunning() && Controller->IsReadyForCombat() && Controller->CombatTarget &&
         Controller->CombatTarget->IsOperational() && Controller->AttackAllowed;
}

void PVPPlayerUI::RefreshControls() {
  // The state comes first, because CanDisplayTargetSelection reads it.
  SetState(ChooseState());
  if (CanDisplayTargetSelection()) _markers.Show(Controller->Manager->GetPlayerProspectiveTargets(Controller.Get()));
  else _markers.Show({});
}

// The first case that applies wins: moving, then grenades, then missing cover, then combat, then
// the choice of a target. It also keeps the times for holding combat, so it is more than a
// question.
PVPPlayerUI::ControlState PVPPlayerUI::ChooseState() {
  if (!IsMatchRunning()) return ControlState::Hidden;
  PVPPlayerController* player = Controller.Get();
  PVPmanager& match = *player->Manager;
  if (player->IsNavigationPending() || player->Placement->HasPendingPlayerArrivalScan() || player->IsMoving() ||
      !player->IsStationaryInCover())
    return ControlState::Moving;
  if (match.Grenades->IsGrenadeCombatSuppressed(player)) return ControlState::GrenadeCover;
  if (match.Places->NeedsCover(player)) return ControlState::Cover;
  if (player->CombatTarget && player->CombatTarget->IsOperational() && player->AttackAllowed) {
    _targetLostAt = -1;
    _holdsCombat = false;
    return ControlState::Combat;
  }
  // A target lost for a moment doesn't end combat at once. With a CombatExitDelay of 0.5, one lost
  // at 10.0 keeps the state until 10.5, while _holdsCombat blocks the moves. A delay of 0 or less
  // ends it in the same frame, and another Controller doesn't inherit the hold.
  if (_state == ControlState::Combat && _combatController == Controller) {
    if (_targetLostAt < 0) _targetLostAt = Clock::Real();
    if (Clock::Real() - _targetLostAt < double(std::max(CombatExitDelay, 0.f))) {
      _holdsCombat = true;
      return ControlState::Combat;
    }
  }
  // The match isn't ready for a choice yet, so there is neither a target to offer nor a way ahead.
  if (!match.IsPlayerTargetSelectionReady(player)) return ControlState::Hidden;
  // Turning to an enemy would put the grenade away, and a marker takes the touch that is to throw it.
  if (player->Controlled->WeaponController->Context.IsThrowType()) return ControlState::Advance;
  for (const Ref<PVPPlayerController>& enemy : match.GetPlayerProspectiveTargets(player))
    if (enemy && enemy->IsOperational()) return ControlState::ChooseTarget;
  return ControlState::Advance;
}

bool PVPPlayerUI::CanDisplayTargetSelection() const {
  // Asks more than _state, which dates from the last refresh: a marker may be touched after the
  // fighter has changed.
  return EnabledAndActive() && _state == ControlState::ChooseTarget && IsMatchRunning() &&
         Controller->IsReadyForCombat() && !Controller->AttackAllowed &&
         Controller->Manager->IsPlayerTargetSelectionReady(Controller.Get());
}

// Runs with every refresh, not just when the state changes, since offers and interactability
// change within a state. The helpers get the new state as an argument because _state still holds
// the old one.
void PVPPlayerUI::SetState(ControlState state) {
  if (state == ControlState::Combat) {
    _combatController = Controller;
  } else {
    _combatController = nullptr;
    _targetLostAt = -1;
    _holdsCombat = false;
  }
  const bool escapes = state == ControlState::GrenadeCover, takesCover = state == ControlState::Cover;
  // Renewed as long as the order is shown, so afterwards it tells when that was last there;
  // ShowMoves counts from it.
  if (escapes) _grenadeAt = Clock::Real();
  LookForMoves(state);
  ShowMoves(state);
  ShowButton(GrenadeCoverButton.Get(), escapes, Controller && Controller->Grenades->CanRequestGrenadeEscape());
  // Blink may have stopped at a low alpha; the next showing should start from the original one.
  if (!escapes && _grenadeGroup) _grenadeGroup->Alpha = _grenadeAlpha;
  ShowButton(CoverButton.Get(), takesCover, Controller && Controller->CanRequestMovement());
  if (engine::Image* image = CoverButton ? CoverButton->Get<engine::Image>() : nullptr; image && !takesCover)
    image->Color = _coverColor;
  Show(Plates.Get(), IsMatchRunning());
  // _state is set before the event is raised, so listeners find the new one, and hear of it only
  // when it differs.
  if (std::exchange(_state, state) != state) StateChanged.Raise(state);
}

// They stay while the match looks anew, turns the fighter on the spot, or waits for others: else they would flicker.
void PVPPlayerUI::LookForMoves(ControlState state) {
  const uint32_t from = IsMatchRunning() ? Controller->CurrentNavigation.SourcePointId : 0;
  // Moves found from another point say nothing about this one, so they are forgotten when the
  // point changes.
  if (std::exchange(_movesFrom, from) != from) _moves = {};
  // Nothing is looked for here; moves found before run out by their age.
  if (!from || _holdsCombat || state == ControlState::Cover || state == ControlState::GrenadeCover) return;
  const bool fights = state == ControlState::Combat;
  bool left, right, closer, onward;
  Controller->Manager->Places->GetPlayerMovementAvailability(
      Controller.Get(), fights ? Controller->CombatTarget.Get() : nullptr, left, right, closer, onward);
  // The time is stored in place of a yes or no: a move last found at 10.0 is offered until 11.5,
  // even if the match doesn't find it in between.
  const double now = Clock::Real();
  if (left) _moves.Left = now;
  if (right) _moves.Right = now;
  if (closer || onward) _moves.Ahead = now;
}

void PVPPlayerUI::ShowMoves(ControlState state) {
  const double now = Clock::Real();
  const bool fights = state == ControlState::Combat;
  const bool moves =
      EnabledAndActive() && IsMatchRunning() && state != ControlState::Cover && state != ControlState::GrenadeCover;
  // No steps aside while he chooses a target; the way ahead stays on offer then.
  const bool steps = moves && state != ControlState::ChooseTarget && Controller->IsPlayerSideMovementEnabled(fights);
  // A tap that comes just after the order to run from a grenade has gone meant that one.
  const bool answers = !_holdsCombat && now > _grenadeAt + Reaction;
  ShowButton(LeftButton.Get(), steps && now < _moves.Left + MoveStays, answers);
  ShowButton(RightButton.Get(), steps && now < _moves.Right + MoveStays, answers);
  const Ref<Button>&ahead = fights ? ApproachButton : AdvanceButton, &other = fights ? AdvanceButton : ApproachButton;
  // Both may be the same button, which must not be hidden just before it is shown.
  if (other != ahead) Show(other.Get(), false);
  ShowButton(ahead.Get(), moves && now < _moves.Ahead + MoveStays, answers);
}

// --- what the player orders ---
// At once, or when the match has turned the fighter or answered a request of its own.
void PVPPlayerUI::Give(std::function<void()> order) {
  // A new order replaces one that still waits. It is tried at once, and by OnLateFrame in the
  // frames after.
  _order = std::move(order);
  _orderedAt = Clock::Real();
  CarryOut();
  RefreshControls();
}

void PVPPlayerUI::CarryOut() {
  if (!_order) return;
  // An order given at 5.0 is dropped once 6.0 has passed, so that he doesn't set off long after
  // the tap.
  if (!IsMatchRunning() || Clock::Real() > _orderedAt + OrderWaits) _order = nullptr;
  else if (Controller->CanRequestMovement() && Controller->IsReadyForCombat()) std::exchange(_order, nullptr)();
}

void PVPPlayerUI::OnAdvance() {
  // In combat the way ahead belongs to OnApproach.
  if (_state != ControlState::Combat) Give([this] { Controller->MoveForwardToTarget(); });
}

void PVPPlayerUI::OnApproach() {
  // Not while combat is merely held, as there is no target then to come closer to.
  if (_state == ControlState::Combat && !_holdsCombat) Give([this] { Controller->MoveCloserToCombatTarget(); });
}

void PVPPlayerUI::OnSide(int side) {
  // Whether there is a target is asked when the order is carried out, not when it is tapped, as
  // that may have changed while it waited.
  if (!_holdsCombat)
    Give([this, side] { Controller->MoveToSide(PVPmanager::NavigationSide(side), HasAvailableCombatTarget()); });
}

void PVPPlayerUI::OnCover() {
  // The state is checked again here, and the order doesn't wait as with Give: it is tried once,
  // now.
  if (_state != ControlState::Cover || !Controller) return;
  Controller->FindCover();
  RefreshControls();
}

void PVPPlayerUI::OnGrenadeCover() {
  if (_state != ControlState::GrenadeCover || !Controller) return;
  Controller->EscapeGrenades();
  RefreshControls();
}

void PVPPlayerUI::OnTargetSelected(PVPPlayerController* target) {
  // The target may have fallen, or the choice may have ended, between the marker's showing and the
  // touch.
  if (!CanDisplayTargetSelection() || !target || !target->IsOperational()) return;
  Controller->SelectAttackTarget(target);
  RefreshControls();
}

// --- what else is to be seen ---
Camera* PVPPlayerUI::View() const {
  // The assigned camera goes first, then the one that renders the game, then the main one. The
  // result may be none, so callers check it.
  if (PlayerCamera) return PlayerCamera.Get();
  if (MainCameraSM::Instance && MainCameraSM::Instance->RenderCamera()) return MainCameraSM::Instance->RenderCamera();
  return Camera::Main();
}

// Needs a View. Without wholePicture, the strips at the top and bottom that are set aside for the
// flag's marker are cut off.
SignRoom PVPPlayerUI::RoomForSigns(bool wholePicture) const {
  SignRoom room{*View(), engine::Screen::SafeArea(), ScreenPadding, ControlCanvas->ScaleFactor()};
  if (wholePicture) return room;
  room.Area.y += FlagMarkerBottom * room.Scale;
  // The margins are in canvas units and the area in pixels. With a scale of 2, a bottom of 50 and
  // a top of 40, an area from 0 to 1000 becomes one from 100 to 920.
  room.Area.height = room.Area.height - FlagMarkerTop * room.Scale - FlagMarkerBottom * room.Scale;
  return room;
}

void PVPPlayerUI::PlaceTargetDirection() {
  if (!SelectedTargetDirection) return;
  PVPPlayerController* target = Controller ? Controller->CombatTarget.Get() : nullptr;
  // The arrow stays while he moves, as the target does, but goes when grenades keep him from
  // fighting.
  const bool wanted = target && target->IsOperational() && Controller->Manager && View() &&
                      !Controller->Manager->Grenades->IsGrenadeCombatSuppressed(Controller.Get()) &&
                      (_state == ControlState::Combat || _state == ControlState::Moving);
  Object* arrow = SelectedTargetDirection->Self();
  // The arrow may use the whole picture, unlike the flag's marker.
  if (wanted) RoomForSigns(true).Place(*SelectedTargetDirection->Area(), arrow, target->AimPosition());
  else arrow->SetActive(false);
}

void PVPPlayerUI::PlaceFlagMarker() {
  if (!FlagMarker) return;
  PVPmanager::FlagCaptureState state;
  // The checks run from left to right, so state is filled before it is used below.
  const bool shown = _flag && _flag->Manager && View() && _flag->Manager->TryGetFlagCaptureState(state) &&
                     _flag->Manager->State() != LevelManager::States::End;  // which shows the flag itself
  FlagMarker->Self()->SetActive(shown);
  if (!shown) return;
  RoomForSigns().Place(*FlagMarker, FlagArrow.Get(), _flag->Self()->Position() + Vec3::Up * FlagMarkerHeight);
  engine::Image* sign = FlagMarker->Self()->GetInChildren<engine::Image>();
  // Written each frame, which also brings back the full alpha once the marker no longer lies on an
  // enemy.
  sign->Color = state.Color;
  if (IsMatchRunning() && LiesOnEnemy(*FlagMarker)) sign->SetAlpha(OnEnemyAlpha);
}

// Needs a running match and a View; the caller has checked both.
bool PVPPlayerUI::LiesOnEnemy(const engine::RectTransform& sign) const {
  const PVPmanager& match = *Controller->Manager;
  return std::ranges::any_of(*match.Fighters(), [&](const Ref<PVPPlayerController>& fighter) {
    if (!fighter || !match.AreEnemies(Controller.Get(), fighter.Get()) || !fighter->IsOperational()) return false;
    const Vec3 seen = View()->WorldToScreen(fighter->AimPosition());
    // A point behind the camera can also fall within the sign on the screen; its z tells it apart.
    return seen.z > 0 && sign.ContainsScreenPoint({seen.x, seen.y});
  });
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
// Registers each field under its member's own name, so renaming a member also changes the name it
// is registered by.
#define FIELD(name) type.Field(#name, &PVPPlayerUI::name)
  FIELD(Controller);
  FIELD(ResolvePlayerAutomatically);
  FIELD(PlayerCamera);
  FIELD(ControlCanvas);
  FIELD(AdvanceButton);
  FIELD(ApproachButton);
  FIELD(LeftButton);
  FIELD(RightButton);
  FIELD(CoverButton);
  FIELD(GrenadeCoverButton);
  FIELD(TargetLayer);
  FIELD(TargetMarkerTemplate);
  FIELD(Plates);
  FIELD(SelectedTargetDirection);
  FIELD(FlagMarker);
  FIELD(FlagArrow);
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
