#pragma once

#include "core/control/ICondition.h"

// A stored fact as a condition: it holds or it doesn't.
class SceneCondition : public Component, public ICondition {
 public:
  static void Describe(Type<SceneCondition>& type) { type.Implements<ICondition>(); }
};
