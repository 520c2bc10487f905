/*
 * Polls a list of conditions and turns changes of their joint verdict into events. Init fills the
 * list once, from OnCreate or else from OnStart, and Check then compares each verdict with the
 * last.
 */
#include "missions/conditions/ConditionsController.h"

void ConditionsController::Describe(Type<ConditionsController>& type) {
  type.Implements<ICondition>();
  type.Field("Conditions", &ConditionsController::Conditions);
  type.Field("InitEvent", &ConditionsController::InitEvent);
  type.Field("OnComplete", &ConditionsController::OnComplete);
  type.Field("CheckOnAwake", &ConditionsController::CheckOnAwake);
  type.Field("CheckUncomplete", &ConditionsController::CheckUncomplete);
  type.Field("UnCompleteEvent", &ConditionsController::UnCompleteEvent);
}

void ConditionsController::OnCreate() {
  if (!CheckOnAwake) return;
  Init();
  Check();
}

void ConditionsController::Init() {
  if (std::exchange(_isInited, true)) return;
  _conditionsList.Build(Conditions, this);
  InitEvent.Raise();
}

void ConditionsController::Check() {
  // Without CheckUncomplete the first completion is final and nothing is evaluated after it.
  if (_isComplete && !CheckUncomplete) return;
  auto [allComplete, progress] = _conditionsList.Evaluate();
  _progress = progress;
  // The first look passes even when nothing changed, so an incomplete start, false against false,
  // still raises UnCompleteEvent.
  if (!std::exchange(_firstCheck, false) && allComplete == _isComplete) return;
  _isComplete = allComplete;
  _progress = allComplete ? 1 : 0;
  (allComplete ? OnComplete : UnCompleteEvent).Raise();
  ConditionEvent.Raise(this);
}
