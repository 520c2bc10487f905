#pragma once

#include "missions/conditions/ConditionList.h"

// Looks at its conditions every frame and says when all are complete: a wave of enemies. With none it is complete at
// its first look.
class ConditionsController : public Component, public ICondition {
 public:
  std::vector<Ref<Object>> Conditions;  // every ICondition on them takes part
  SceneEvent<> InitEvent;               // it has found them
  SceneEvent<> OnComplete;
  bool CheckOnAwake = false;     // the first look is taken when it is created, not in its first frame
  bool CheckUncomplete = false;  // it goes on looking, and falls back when one of them does
  SceneEvent<> UnCompleteEvent;  // at a first look that finds one incomplete, and at every fall back

  bool IsComplete() const override { return _isComplete; }
  float GetProgress() const override { return _progress; }

  static void Describe(Type<ConditionsController>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { Init(); }
  void OnFrame() override { Check(); }

 private:
  void Init();
  void Check();

  ConditionList _conditionsList;
  bool _isComplete = false, _firstCheck = true, _isInited = false;
  float _progress = 0;
};
