/*
 * Keeps a complete flag and a progress value, either worked out from other conditions or switched
 * by hand. OnCreate builds the list first, since its being empty or not decides which of the two
 * applies. Both ways end in Set, which raises events only when the flag flips.
 */
#include "missions/conditions/ConditionObject.h"

void ConditionObject::Describe(Type<ConditionObject>& type) {
  type.Implements<ICondition>();
  type.Field("Conditions", &ConditionObject::Conditions);
  type.Field("InitEvent", &ConditionObject::InitEvent);
  type.Field("CompleteEvent", &ConditionObject::CompleteEvent);
  type.Field("UnCompleteEvent", &ConditionObject::UnCompleteEvent);
  type.Operation("Complete", &ConditionObject::Complete);
  type.Operation("UnComplete", &ConditionObject::UnComplete);
}

void ConditionObject::OnCreate() {
  _conditionsList.Build(Conditions, this);
  for (const Ref<ICondition>& condition : _conditionsList.Items())
    condition->ConditionEvent.Add(this, [this](ICondition*) { Recalculate(); });
  InitEvent.Raise(this);
  Recalculate();
}

void ConditionObject::OnFrame() {  // who is destroyed can't speak up
  // The new count is stored as it is compared, so a loss costs one recalculation and not one in
  // every later frame.
  if (const int destroyed = _conditionsList.Destroyed(); std::exchange(_destroyed, destroyed) != destroyed)
    Recalculate();
}

void ConditionObject::Complete() {
  if (!IsComposite()) Set(true);
}

void ConditionObject::UnComplete() {
  if (!IsComposite()) Set(false);
}

void ConditionObject::Recalculate() {
  if (!IsComposite()) return;
  auto [allComplete, progress] = _conditionsList.Evaluate();
  _progress = engine::Clamp01(progress);
  Set(allComplete);
}

void ConditionObject::Set(bool complete) {
  if (complete == _isComplete) return;
  // A composite that falls back keeps the mean just worked out, say 0.75; a switch drops to 0.
  if (complete || !IsComposite()) _progress = complete ? 1 : 0;
  _isComplete = complete;
  ConditionEvent.Raise(this);
  (complete ? CompleteEvent : UnCompleteEvent).Raise(this);
}
