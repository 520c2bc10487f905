/*
 * Collects the conditions found on a list of objects and boils them down to one verdict and one
 * mean progress.
 */
#include "missions/conditions/ConditionList.h"

void ConditionList::Build(const std::vector<Ref<Object>>& objects, const ICondition* except) {
  _items.clear();
  for (const Ref<Object>& object : objects)
    if (object)
      for (ICondition* condition : object->GetAll<ICondition>())
        if (condition != except) _items.push_back(condition);
}

int ConditionList::Destroyed() const {
  return int(std::ranges::count_if(_items, [](const Ref<ICondition>& condition) { return !condition; }));
}

ConditionList::Sum ConditionList::Evaluate() const {
  Sum sum{true, 0};
  for (const Ref<ICondition>& condition : _items) {
    sum.AllComplete &= !condition || condition->IsComplete();
    sum.Progress += condition ? condition->GetProgress() : 1;
  }
  // A destroyed one adds 1: with two others at 0.5 and 0 that makes 1.5 / 3 = 0.5. An empty list
  // must not reach the division.
  sum.Progress = _items.empty() ? 1 : sum.Progress / float(_items.size());
  return sum;
}
