#pragma once

#include "characters/targets/AttackTarget.h"

// Every target that is switched on, in the order in which they were. The searches look at those alone that are active,
// not excluded, and accepted by the caller; they know nothing of factions: ask FactionData::IsEnemy in `isValidTarget`.
// Each writes what it found, or none, and says whether it found one. Nothing that a search calls may switch a target on
// or off.
class AttackTargets {
 public:
  using Filter = std::function<bool(AttackTarget*)>;
  using Measure = std::function<float(AttackTarget*)>;

  static void Add(AttackTarget* target);
  static void Remove(AttackTarget* target);

  static AttackTarget* GetFirst(int targetTag);  // of that faction, active or not; null when there is none
  static bool TryGetFirst(Ref<AttackTarget>& target, const AttackTarget* excludingTarget = nullptr,
                          const Filter& isValidTarget = nullptr);
  // By the way from the point to where one aims. The earlier one of two that are equally far.
  static bool TryGetNearest(Vec3 atPosition, Ref<AttackTarget>& target, const AttackTarget* excludingTarget = nullptr,
                            const Filter& isValidTarget = nullptr);
  static bool TryGetNearest(Vec3 atPosition, Ref<AttackTarget>& target, const AttackTarget* excludingTarget, int tag,
                            const Filter& isValidTarget = nullptr);  // of that faction; below 0: of any
  static bool TryGetNearestBy(Ref<AttackTarget>& target, const AttackTarget* excludingTarget,
                              const Filter& isValidTarget, const Measure& getDistance);
  // The nearest among those of the highest priority.
  static bool TryGetPriorityTarget(Vec3 atPosition, Ref<AttackTarget>& target,
                                   const AttackTarget* excludingTarget = nullptr,
                                   const Filter& isValidTarget = nullptr);

 private:
  static std::vector<Ref<AttackTarget>> _targets;
};
