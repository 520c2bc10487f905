#pragma once

#include "Common.h"

class CanvasGroupFader;
class ThrowGrenadeTutorial;

// The two hints of the first level, hold and drag. The level's events say which one is due; it makes way for a finger
// on the aim area.
class TutorialLevel : public Component {
 public:
  enum class States { None = 0, HoldToShoot = 1, Infinity = 2, Grenade = 3 };  // infinity: the hand draws that sign

  Ref<CanvasGroupFader> HoldToShootView, InfinityView;
  SceneEvent<> UserPointerDownEvent, UserPointerUpEvent, StartEvent;
  Ref<ThrowGrenadeTutorial> GrenadeTutorial;  // unused

  void SetTutorialState(States state);  // Grenade: the hints stay as they are until the next touch
  void SetTutorialState(int state) { SetTutorialState(States(state)); }
  void Complete() {}

  static void Describe(Type<TutorialLevel>& type);

 protected:
  void OnStart() override;

 private:
  void ShowHintsOf(States state);
  void OnAimAreaDown();
  void OnAimAreaUp();

  States _state = States::None;
};
constexpr auto EnumNames(TutorialLevel::States) {
  return std::to_array<EnumName>({{"None", 0}, {"HoldToShoot", 1}, {"Infinity", 2}, {"Grenade", 3}});
}
