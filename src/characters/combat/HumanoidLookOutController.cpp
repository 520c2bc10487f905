/*
 * Turns the animator's states into how far he leans out of cover. StateUpdate takes the value from
 * the state entered last, snaps and smooths it, raises the event when he arrives at the other end,
 * and shifts his root in step with it. UpdateMotion remembers where the root stood, and
 * ResetMotion puts it back.
 */
#include "characters/combat/HumanoidLookOutController.h"

#include "characters/combat/HumanoidLookOutStateBehaviour.h"
#include "characters/humanoid/HumanoidParts.h"

namespace {

constexpr float Snap = 0.001f;  // this near to an end counts as there
constexpr float SmoothTime = 0.1f;

}  // namespace

// Raises the event even without a change. For a humanoid the next StateUpdate reads the animator
// again and overrules this.
void LookOutController::Force(bool out) {
  _lookOutValue = out;
  _isLookOut = out;
  StateChanged();
}

void LookOutController::Describe(Type<LookOutController>& type) {
  type.Field("LookOutEvent", &LookOutController::LookOutEvent);
  type.Operation("ForceOut", &LookOutController::ForceOut);
  type.Operation("ForceHide", &LookOutController::ForceHide);
}

void HumanoidLookOutController::Init(Humanoid* owner) {
  Owner = owner;
  auto states = owner->Animation->GetAnimator()->Behaviours<HumanoidLookOutStateBehaviour>();
  _lookOutStates.assign(states.begin(), states.end());
}

void HumanoidLookOutController::StateUpdate() {
  float value = GetLookOutValue();
  _lookOutValue = value > 1 - Snap ? 1 : value < Snap ? 0 : value;
  // The exact comparison works because the snap yields 0 and 1 themselves. Leaning back from 1 to
  // 0.5 leaves the flag set until the value is 0.
  if (_lookOutValue == (_isLookOut ? 0 : 1)) {
    _isLookOut = !_isLookOut;
    StateChanged();
  }
  _lookOutSmoothValue =
      engine::SmoothDamp(_lookOutSmoothValue, _lookOutValue, _lookOutValueSmoothVel, SmoothTime, Clock::GameStep());
  UpdateMotion();
}

// What the state that was entered last says; leaning back never takes him further out than he was.
float HumanoidLookOutController::GetLookOutValue() {
  const HumanoidLookOutStateBehaviour* newest = nullptr;
  for (const auto& each : _lookOutStates)
    if (const auto* state = each.Get(); state && state->IsActive && (!newest || state->EnterOrder > newest->EnterOrder))
      newest = state;
  if (!newest || newest->ValueMode != HumanoidLookOutStateBehaviour::ValueModes::Decrease) {
    _hideStartValue.reset();
    return newest ? newest->LookOutValue : 0;
  }
  // A falling state starts at 1 even if he was only 0.4 out; the cap holds him at 0.4 until its
  // time passes 0.6.
  if (!_hideStartValue) _hideStartValue = _lookOutValue;
  return std::min(newest->LookOutValue, *_hideStartValue);
}

void HumanoidLookOutController::UpdateMotion() {
  const HumanoidCoverController* cover = Owner->CombatController->Cover.Get();
  const HumanoidLayersConfigSO* config = Owner->Body->AnimatorLayersConfig.Get();
  const auto* data = cover && config && cover->InCover()
                         ? config->FindCoverData(cover->StandingType(), cover->StandingDirection())
                         : nullptr;
  // With no step to apply, the base is forgotten and his root stays where it is.
  if (!data || !data->LookOutMotion || !data->LookOutMotion->IsValid()) return _motionBase.reset();
  if (_lookOutValue <= 0) return ResetMotion();
  // Taken once per lean, so each frame's step starts from the same place and doesn't add up.
  if (!_motionBase) _motionBase = Owner->Self()->Local();
  data->LookOutMotion->ApplyLocal(Owner->Self(), _motionBase->Position, _motionBase->Rotation, _lookOutValue);
}

void HumanoidLookOutController::ResetMotion() {
  if (_motionBase && Owner)
    Owner->Self()->SetLocal({_motionBase->Position, _motionBase->Rotation, Owner->Self()->LocalScale()});
  _motionBase.reset();
}

void HumanoidLookOutController::Describe(Type<HumanoidLookOutController>& type) { type.Base<LookOutController>(); }
