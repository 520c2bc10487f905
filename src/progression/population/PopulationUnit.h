#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

class ItemConnectPoint;
namespace engine {
class Animator;
class NavAgent;
}  // namespace engine

namespace BasePopulation {

class PopulationPoint;

enum class PopulationType { None = 0, Solder = 2, Scientist = 4, Animal = 8 };  // "Solder|Scientist" for both
constexpr auto EnumNames(PopulationType) {
  return std::to_array<EnumName>({{"None", 0}, {"Solder", 2}, {"Scientist", 4}, {"Animal", 8}});
}

enum class UnitStates { Idle, Walk, Talk, ResearchWeapon, MonitorInteractive, StayBlueprint, Sit, Guitar };
constexpr auto EnumNames(UnitStates) {
  return std::to_array<EnumName>({{"Idle", 0},
                                  {"Walk", 1},
                                  {"Talk", 2},
                                  {"ResearchWeapon", 3},
                                  {"MonitorInteractive", 4},
                                  {"StayBlueprint", 5},
                                  {"Sit", 6},
                                  {"Guitar", 7}});
}

// Somebody who lives at the base.
class PopulationUnit : public Component {
 public:
  PopulationType Type = PopulationType::None;
  Ref<engine::Animator> GetAnimator;  // see data/animators/resident.json
  Ref<ItemConnectPoint> LeftHandConnector, RightHandConnector;

  virtual void GoTo(PopulationPoint*) {}
  void SetAnimState(UnitStates state);

  static void Describe(engine::Type<PopulationUnit>& type);
};

// Walks from one free point to the next for ever, and does at each what it is there for. He holds a point until he has
// found the next one. A point that is switched off lets him go.
class NavMeshUnit : public PopulationUnit {
 public:
  Ref<engine::NavAgent> Agent;
  Ref<PopulationPoint> TargetPoint;  // the one that he holds
  Ref<Object> StayPoint;             // where he stands at it
  float RotateSpeed = 2;             // shares of the turn a second: on arriving,
  float MoveRotateSpeed = 2;         // and on the way

  void GoTo(PopulationPoint* point) override;  // unless the point that he holds decides when he is done

  static void Describe(engine::Type<NavMeshUnit>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  Routine LiveIE();
  Routine WalkIE();
  bool TakeNextPoint();
  bool HasPoint() const;
  void CrossLink();

  RoutineSlot _life;
  Ref<PopulationPoint> _violentPoint;  // he was ordered there
};

}  // namespace BasePopulation
