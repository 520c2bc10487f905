#pragma once

#include "characters/damage/IAlive.h"

// Raises an event when something's health is below, above or about a value.
class HealthListener : public Component {
 public:
  enum class TriggerTypes { Equal = 0, Less = 1, Greater = 2 };

  Ref<IAlive> Target;
  TriggerTypes TriggerType = TriggerTypes::Less;
  float TriggerValue = 50;
  bool UsePercent = true;  // TriggerPercent of its most instead of TriggerValue
  float TriggerPercent = 0.5f;
  float EqualThreshold = 0.5f;  // how near counts as equal
  bool Once = true;             // until CalledReset
  SceneEvent<> Event;

  void CallEvent();
  void CalledReset() { _called = false; }

  static void Describe(Type<HealthListener>& type);

 protected:
  void OnCreate() override;

 private:
  void OnHealthChange(float value);

  bool _called = false;
};
constexpr auto EnumNames(HealthListener::TriggerTypes) {
  return std::to_array<EnumName>({{"Equal", 0}, {"Less", 1}, {"Greater", 2}});
}
