/*
 * Remembers which hint the level has asked for and shows it while no finger is on the aim area. A
 * touch hides the hints without changing the state, so that lifting the finger can bring the right
 * one back.
 */
#include "menus/tutorials/TutorialLevel.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/EventTrigger.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/tutorials/Hints.h"
#include "menus/tutorials/ThrowGrenadeTutorial.h"
#include "player/controls/PlayerControllsUI.h"

void TutorialLevel::OnStart() {
  const PlayerControllsUI& controls = *Scenes::FindFirst<GameCanvas>()->Controls();
  Ref<engine::EventTrigger> aimArea = controls.CrosshairZone->Self()->Parent()->Get<engine::EventTrigger>();
  aimArea->On(engine::PointerKind::Down).Add(this, &TutorialLevel::OnAimAreaDown);
  aimArea->On(engine::PointerKind::Up).Add(this, &TutorialLevel::OnAimAreaUp);
  // Before StartEvent, whose listeners may already set a state that this would otherwise wipe out.
  SetTutorialState(States::None);
  StartEvent.Raise();
}

void TutorialLevel::SetTutorialState(States state) {
  _state = state;
  // Grenade has no hint here, so after the next touch hides the others, lifting the finger brings
  // none back.
  if (state != States::Grenade) ShowHintsOf(state);
}

void TutorialLevel::ShowHintsOf(States state) {
  ShowHint(HoldToShootView, state == States::HoldToShoot);
  ShowHint(InfinityView, state == States::Infinity);
}

void TutorialLevel::OnAimAreaDown() {
  // Raised before the hints are hidden, so that a state set by a listener doesn't show its hint
  // under the finger.
  UserPointerDownEvent.Raise();
  ShowHintsOf(States::None);
}

void TutorialLevel::OnAimAreaUp() {
  // Raised first here too, so that a state set by a listener is the one whose hint appears.
  UserPointerUpEvent.Raise();
  ShowHintsOf(_state);
}

void TutorialLevel::Describe(Type<TutorialLevel>& type) {
  type.Field("HoldToShootView", &TutorialLevel::HoldToShootView);
  type.Field("InfinityView", &TutorialLevel::InfinityView);
  type.Field("UserPointerDownEvent", &TutorialLevel::UserPointerDownEvent);
  type.Field("UserPointerUpEvent", &TutorialLevel::UserPointerUpEvent);
  type.Field("StartEvent", &TutorialLevel::StartEvent);
  type.Field("GrenadeTutorial", &TutorialLevel::GrenadeTutorial);
  // The cast picks the overload that takes the enum; the bare name would be ambiguous.
  type.Operation("SetTutorialState", static_cast<void (TutorialLevel::*)(States)>(&TutorialLevel::SetTutorialState));
  type.Operation("Complete", &TutorialLevel::Complete);
}
