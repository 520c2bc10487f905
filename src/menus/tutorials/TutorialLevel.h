#pragma once

#include "Common.h"

class AimArea;
class CanvasGroupFader;
class ThrowGrenadeTutorial;

// The two hints of the first level, hold and drag. The level's events say which one is due; it makes way while the
// player has his finger on the screen.
class TutorialLevel : public Component {
 public:
  enum class States { None = 0, HoldToShoot = 1, Infinity = 2, Grenade = 3 };  // infinity: the hand draws that sign

  Ref<CanvasGroupFader> HoldToShootView, InfinityView;
  SceneEvent<> UserPointerDownEvent, UserPointerUpEvent, StartEvent;
  Ref<ThrowGrenadeTutorial> GrenadeTutorial;  // unused

  void SetTutorialState(States state);  // Grenade leaves the hints as they are until the next touch
  void SetTutorialState(int state) { SetTutorialState(States(state)); }
  void Complete() {}

  static void Describe(Type<TutorialLevel>& type);

 protected:
  void OnStart() override;

 private:
  void ShowHintsOf(States state);
  void OnAimAreaDown();
  void OnAimAreaUp();

  Ref<AimArea> _aimArea;
  States _state = States::None;
};
constexpr auto EnumNames(TutorialLevel::States) {
  return std::to_array<EnumName>({{"None", 0}, {"HoldToShoot", 1}, {"Infinity", 2}, {"Grenade", 3}});
}
