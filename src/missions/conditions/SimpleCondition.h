#pragma once

#include "core/control/ICondition.h"

// A condition that a scene event completes.
class SimpleCondition : public Component, public ICondition {
 public:
  SceneEvent<> CompliteEvent;  // just before it counts as complete

  void Complete();                                               // once
  void SetIsComplete(bool complete) { _isComplete = complete; }  // tells nobody

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<SimpleCondition>& type);

 private:
  bool _isComplete = false;  // authored as IsComplete
  bool _completing = false;
};
