/*
 * Fades and disables a set of canvas groups while the player's own fighter is operational and
 * exposed. Add records each group with its authored values; OnLateFrame moves one shared opacity,
 * which Apply writes to them all.
 */
#include "teammatch/ui/ControlFader.h"

#include "engine/ui/Canvas.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPPlayerUI.h"

using engine::CanvasGroup;

CanvasGroup* ControlFader::GroupOf(Object* object) {
  CanvasGroup* group = object->Get<CanvasGroup>();
  return group ? group : object->Add<CanvasGroup>();
}

void ControlFader::Add(Component* control) {
  // What lies above the orders would fade them too.
  if (!control || _orders.Self()->IsBelow(control->Self())) return;
  CanvasGroup* group = GroupOf(control->Self());
  // Listed once only: a second Add in mid-fade would take the faded alpha for the authored one.
  if (std::ranges::find(_controls, group, &Control::Group) == _controls.end())
    _controls.push_back({group, group->Alpha, group->Interactable, group->BlocksTouches});
}

void ControlFader::OnLateFrame() {
  const PVPPlayerController* player = _orders.Controller.Get();
  const bool makesRoom = _orders.FadeControlsWhileAiming && player && !player->IsBot() && player->IsOperational() &&
                         player->Placement->IsPlayerExposed();
  const float wanted = makesRoom ? engine::Clamp01(_orders.AimingControlsAlpha) : 1;
  const float duration = _orders.ControlsFadeDuration;
  // The duration is for the whole way from 0 to 1: at 0.5 seconds, a step of 0.02 moves the
  // opacity by 0.04.
  const float opacity = duration > 0 ? engine::MoveTowards(_opacity, wanted, Clock::RealStep() / duration) : wanted;
  // Input goes as soon as he is exposed, but returns only when the controls are practically opaque
  // again.
  const bool takesInput = !makesRoom && opacity >= 0.999f;
  if (opacity != _opacity || takesInput != _takesInput) Apply(opacity, takesInput);
}

void ControlFader::Apply(float opacity, bool takesInput) {
  _opacity = opacity;
  _takesInput = takesInput;
  for (const Control& control : _controls) {
    if (!control.Group) continue;
    control.Group->Alpha = opacity * control.Alpha;
    control.Group->Interactable = takesInput && control.Interactable;
    control.Group->BlocksTouches = takesInput && control.BlocksTouches;
  }
}
