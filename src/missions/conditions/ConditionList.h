#pragma once

#include "core/control/ICondition.h"

// The conditions on a list of objects, taken together.
class ConditionList {
 public:
  struct Sum {
    bool AllComplete;  // also of none at all
    float Progress;    // their mean
  };

  // Every condition on each object, in their order; empty entries and the asking one are left out.
  void Build(const std::vector<Ref<Object>>& objects, const ICondition* except);
  const std::vector<Ref<ICondition>>& Items() const { return _items; }
  Sum Evaluate() const;  // one that was destroyed, as a barrel is by its blast, counts as complete
  int Destroyed() const;

 private:
  std::vector<Ref<ICondition>> _items;
};
