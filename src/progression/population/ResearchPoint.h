#pragma once

#include "progression/population/PopulationPoint.h"

class AnimatorEventsListener;

namespace BasePopulation {

enum class HandType { Left = 0, Right = 1 };
constexpr auto EnumNames(HandType) { return std::to_array<EnumName>({{"Left", 0}, {"Right", 1}}); }

// Where somebody takes a thing from its stand and looks it over. Its UnitState sends "Take", "Down" and "End". Set
// ControllFromPoint, so that he stays until then.
class ResearchPoint : public PopulationPoint {
 public:
  Ref<Object> ResearchObject;       // is held by the ItemConnectPoint among its children
  Ref<Object> ResearchObjectPoint;  // its stand
  HandType UsageHand = HandType::Right;

  void Use(PopulationUnit* unit) override;

  static void Describe(Type<ResearchPoint>& type);

 protected:
  void OnDisable() override;

 private:
  Routine ResearchIE();
  void OnAnimationEvent(const std::string& key);
  void PutDown();
  void End();

  Ref<PopulationUnit> _user;
  Ref<AnimatorEventsListener> _events;
  bool _researchEnd = false;
};

}  // namespace BasePopulation
