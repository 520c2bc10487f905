/*
 * Holds the shared list of targets and searches it. Every TryGet search goes through Choose, which
 * filters the targets and leaves the choice between two to a small function that the search passes
 * in. The distance searches keep the best distance so far in a variable of their own, which has to
 * change together with Choose's best. Each search walks the whole list from front to back, so its
 * order decides ties.
 */
#include "characters/targets/AttackTargets.h"

#include <algorithm>

std::vector<Ref<AttackTarget>> AttackTargets::_targets;

namespace {

// Keeps the valid target that `better` prefers to the one found so far.
template <class Better>
bool Choose(const std::vector<Ref<AttackTarget>>& targets, Ref<AttackTarget>& chosen, const AttackTarget* excluded,
            const AttackTargets::Filter& isValid, Better better) {
  AttackTarget* best = nullptr;
  for (size_t i = 0; i < targets.size(); ++i) {
    AttackTarget* target = targets[i].Get();
    // The caller's filter comes last, so it is never called with null, the excluded target or an
    // inactive one. An empty filter accepts all.
    if (!target || target == excluded || !target->IsActive() || (isValid && !isValid(target))) continue;
    if (better(target, best)) best = target;
  }
  chosen = best;
  return best;
}

// Squares sort in the same order as the distances themselves, and save the root.
float SquareDistance(const AttackTarget* target, Vec3 from) {
  return (target->AimTransform()->Position() - from).SqrLength();
}

}  // namespace

// Does not check for duplicates: one entry per target rests on OnEnable and OnDisable taking
// turns.
void AttackTargets::Add(AttackTarget* target) { _targets.push_back(target); }

void AttackTargets::Remove(AttackTarget* target) {
  // Erasing keeps the order of the rest, on which GetFirst and the ties depend. A target that is
  // not listed is ignored.
  if (auto found = std::find(_targets.begin(), _targets.end(), target); found != _targets.end()) _targets.erase(found);
}

AttackTarget* AttackTargets::GetFirst(int targetTag) {
  for (const Ref<AttackTarget>& target : _targets)
    if (target && target->Tag == targetTag) return target.Get();
  return nullptr;
}

bool AttackTargets::TryGetFirst(Ref<AttackTarget>& target, const AttackTarget* excludingTarget,
                                const Filter& isValidTarget) {
  return Choose(_targets, target, excludingTarget, isValidTarget,
                [](AttackTarget*, AttackTarget* best) { return !best; });
}

bool AttackTargets::TryGetNearest(Vec3 atPosition, Ref<AttackTarget>& target, const AttackTarget* excludingTarget,
                                  const Filter& isValidTarget) {
  return TryGetNearest(atPosition, target, excludingTarget, -1, isValidTarget);
}

bool AttackTargets::TryGetNearest(Vec3 atPosition, Ref<AttackTarget>& target, const AttackTarget* excludingTarget,
                                  int tag, const Filter& isValidTarget) {
  float nearest = INFINITY;
  return Choose(_targets, target, excludingTarget, isValidTarget, [&](AttackTarget* each, AttackTarget*) {
    // A wrong tag is refused before the distance is touched, so it cannot shut out a farther
    // target of the right one.
    if (tag >= 0 && each->Tag != tag) return false;
    float distance = SquareDistance(each, atPosition);
    // Strictly nearer, so with squares of 9, 4 and 4 the second target wins and the third does not
    // replace it.
    if (!(distance < nearest)) return false;
    nearest = distance;
    return true;
  });
}

// `getDistance` must be set, for calling an empty std::function throws. It is called once for each
// valid target.
bool AttackTargets::TryGetNearestBy(Ref<AttackTarget>& target, const AttackTarget* excludingTarget,
                                    const Filter& isValidTarget, const Measure& getDistance) {
  float nearest = 0;
  return Choose(_targets, target, excludingTarget, isValidTarget, [&](AttackTarget* each, AttackTarget* best) {
    float distance = getDistance(each);
    // The first candidate is taken whatever it measures, so the 0 that `nearest` starts with is
    // never compared.
    if (best && !(distance < nearest)) return false;
    nearest = distance;
    return true;
  });
}

bool AttackTargets::TryGetPriorityTarget(Vec3 atPosition, Ref<AttackTarget>& target,
                                         const AttackTarget* excludingTarget, const Filter& isValidTarget) {
  float nearest = 0;
  return Choose(_targets, target, excludingTarget, isValidTarget, [&](AttackTarget* each, AttackTarget* best) {
    float distance = SquareDistance(each, atPosition);
    // Distance counts only between equals. Take priority 1 at a square of 4, then 2 at 100, then 2
    // at 49: the second wins by priority and raises `nearest` to 100, and the third wins by being
    // nearer.
    if (best && (each->Priority < best->Priority || (each->Priority == best->Priority && !(distance < nearest))))
      return false;
    nearest = distance;
    return true;
  });
}
