#pragma once

#include "Common.h"

// Something that a level can wait for: an enemy killed, a target shot, a charge planted.
class ICondition {
 public:
  virtual ~ICondition() = default;
  virtual bool IsComplete() const = 0;
  virtual float GetProgress() const { return IsComplete() ? 1 : 0; }  // 0 to 1
  virtual Object* GetConditionObject() const { return dynamic_cast<const Component&>(*this).Self(); }

  Event<ICondition*> ConditionEvent;  // its state may have changed: look at it again
};
