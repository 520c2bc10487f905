#include "teammatch/ui/ControlFader.h"

#include "characters/humanoid/Humanoid.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPPlayerUI.h"

using engine::CanvasGroup;

CanvasGroup* ControlFader::GroupOf(Object* object) {
  CanvasGroup* group = object->Get<CanvasGroup>();
  return group ? group : object->Add<CanvasGroup>();
}

void ControlFader::Add(Component* control) {
  if (!control || _orders.Self()->IsBelow(control->Self())) return;
  CanvasGroup* group = GroupOf(control->Self());
  if (std::ranges::find(_controls, group, &Control::Group) == _controls.end())
    _controls.push_back({group, group->Alpha, group->Interactable, group->BlocksTouches});
}

void ControlFader::Restore() { Apply(1, true); }

void ControlFader::OnLateFrame() {
  const PVPPlayerController* player = _orders.Controller.Get();
  const bool fades = _orders.FadeControlsWhileAiming && player && !player->IsBot() && player->IsOperational();
  const bool exposed = fades && player->Placement->IsPlayerExposed();
  const float wanted = exposed ? engine::Clamp01(_orders.AimingControlsAlpha) : 1;
  const float duration = _orders.ControlsFadeDuration;
  const float opacity = duration > 0 ? engine::MoveTowards(_opacity, wanted, Clock::RealStep() / duration) : wanted;
  const bool aims = fades && (player->Controlled->Input->Shooting || player->Controlled->Input->LookOut());
  if (aims)
    _aimsAcrossOrders =
        _orders.Plates && std::ranges::any_of(engine::Input::Fingers(), [this](const engine::Finger& finger) {
          return _orders.Plates->ContainsScreenPoint(finger.Position);
        });
  const bool takesInput = !aims && !(exposed && _aimsAcrossOrders);
  if (opacity != _opacity || takesInput != _takesInput) Apply(opacity, takesInput);
}

void ControlFader::Apply(float opacity, bool takesInput) {
  _opacity = opacity;
  _takesInput = takesInput;
  for (const Control& control : _controls) {
    if (!control.Group) continue;
    const bool liesInTheAim = _orders.TargetLayer && control.Group->Self() == _orders.TargetLayer->Self();
    const bool takes = takesInput && (!liesInTheAim || opacity >= 0.999f);
    control.Group->Alpha = opacity * control.Alpha;
    control.Group->Interactable = takes && control.Interactable;
    control.Group->BlocksTouches = takes && control.BlocksTouches;
  }
}
