#pragma once

#include "missions/conditions/ConditionList.h"

// Follows its conditions both ways, at once, whenever one of them speaks up. Without any it is a switch for scene
// events.
class ConditionObject : public Component, public ICondition {
 public:
  std::vector<Ref<Object>> Conditions;  // every ICondition on them takes part
  SceneEvent<ConditionObject*> InitEvent, CompleteEvent, UnCompleteEvent;

  bool IsComposite() const { return !_conditionsList.Items().empty(); }
  void Complete();  // these two do nothing on a composite one
  void UnComplete();

  bool IsComplete() const override { return _isComplete; }
  float GetProgress() const override { return _progress; }

  static void Describe(Type<ConditionObject>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void Recalculate();
  void Set(bool complete);

  ConditionList _conditionsList;
  bool _isComplete = false;
  float _progress = 0;
  int _destroyed = 0;  // of them, by the last count
};
