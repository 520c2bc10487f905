#include "menus/tutorials/TutorialLevel.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/device/Screen.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/EventTrigger.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/tutorials/Hints.h"
#include "menus/tutorials/ThrowGrenadeTutorial.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/controls/AimArea.h"
#include "player/controls/PlayerControllsUI.h"

void TutorialLevel::OnStart() {
  _controls = Scenes::FindFirst<GameCanvas>()->Controls();
  Ref<engine::EventTrigger> aimArea = _controls->CrosshairZone->Self()->Parent()->Get<engine::EventTrigger>();
  _aimArea = aimArea->Get<AimArea>();
  aimArea->On(engine::PointerKind::Down).Add(this, &TutorialLevel::OnAimAreaDown);
  aimArea->On(engine::PointerKind::Up).Add(this, &TutorialLevel::OnAimAreaUp);
  StartEvent.Raise();
}

void TutorialLevel::SetTutorialState(States state) {
  if (std::exchange(_state, state) != state && state != States::Grenade) _seenFor = 0;
}

void TutorialLevel::OnFrame() {
  if (_state == States::Grenade) return;
  const bool due = _state != States::None && CanFollow();
  ShowHintsOf(due ? _state : States::None);
  if (due) _seenFor += Clock::RealStep();
}

bool TutorialLevel::IsRead() const {
  constexpr float Reading = 2.5f;
  return _seenFor == 0 || _seenFor > Reading;
}

bool TutorialLevel::CanFollow() const {
  if (!_controls || !_controls->IsInitialized() || (_aimArea->IsTouched() && IsRead())) return false;
  const HumanoidWeaponsController& arms = *_controls->Player()->WeaponController;
  Vec3 target;
  return !arms.IsReloading() && !arms.Context.IsNeedReload() &&
         _controls->TargetSelector()->TryGetAutoAimPosition(target);
}

void TutorialLevel::ShowHintsOf(States state) {
  ShowHint(HoldToShootView, state == States::HoldToShoot);
  ShowHint(InfinityView, state == States::Infinity);
}

void TutorialLevel::OnAimAreaDown() {
  UserPointerDownEvent.Raise();
  if (_state == States::Grenade || IsRead()) ShowHintsOf(States::None);
}

void TutorialLevel::OnAimAreaUp() {
  constexpr float RealDrag = 0.1f;  // of the screen's width
  UserPointerUpEvent.Raise();
  if (_state == States::Infinity && _aimArea->Dragged() > RealDrag * float(engine::Screen::Width()))
    SetTutorialState(States::None);
}

void TutorialLevel::Describe(Type<TutorialLevel>& type) {
  type.Field("HoldToShootView", &TutorialLevel::HoldToShootView);
  type.Field("InfinityView", &TutorialLevel::InfinityView);
  type.Field("UserPointerDownEvent", &TutorialLevel::UserPointerDownEvent);
  type.Field("UserPointerUpEvent", &TutorialLevel::UserPointerUpEvent);
  type.Field("StartEvent", &TutorialLevel::StartEvent);
  type.Field("GrenadeTutorial", &TutorialLevel::GrenadeTutorial);
  type.Operation("SetTutorialState", static_cast<void (TutorialLevel::*)(States)>(&TutorialLevel::SetTutorialState));
  type.Operation("Complete", &TutorialLevel::Complete);
}
