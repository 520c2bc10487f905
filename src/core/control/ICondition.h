#pragma once

#include "Common.h"

// Something that a level can wait for: an enemy killed, a target shot, a charge planted.
class ICondition {
 public:
  virtual ~ICondition() = default;
  virtual bool IsComplete() const = 0;
  virtual float GetProgress() const = 0;  // 0 to 1
  virtual Object* GetConditionObject() const = 0;

  Event<ICondition*> ConditionEvent;  // its state may have changed: look at it again
};
