#pragma once

#include "Common.h"
#include "engine/animation/StateBehaviour.h"

// Stands on the states with which a soldier leans out of cover, and says how far out he is.
class HumanoidLookOutStateBehaviour : public engine::StateBehaviour {
 public:
  enum class ValueModes { Increase, Decrease, Full };

  ValueModes ValueMode = ValueModes::Full;  // rises with the state's time, falls with it, or is 1

  bool IsActive = false;   // its state is playing
  float LookOutValue = 0;  // 0 hidden, 1 fully out
  int EnterOrder = 0;      // higher for a state that was entered later, whoever's it is

  void OnStateEnter(engine::Animator&, float time) override;
  void OnStateUpdate(engine::Animator&, float time) override { Refresh(time); }
  void OnStateExit(engine::Animator&, float time) override;
  static void Describe(Type<HumanoidLookOutStateBehaviour>& type);

 private:
  void Refresh(float time);
  static inline int _enterOrderCounter = 0;
};

constexpr auto EnumNames(HumanoidLookOutStateBehaviour::ValueModes) {
  return std::to_array<EnumName>({{"Increase", 0}, {"Decrease", 1}, {"Full", 2}});
}
