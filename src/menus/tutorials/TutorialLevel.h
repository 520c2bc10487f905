#pragma once

#include "Common.h"

class AimArea;
class CanvasGroupFader;
class PlayerControllsUI;
class ThrowGrenadeTutorial;

// The two hints of the first level, hold and drag. The level's events say which one is due; it is seen while the player
// could follow it: with a loaded gun, a target in view and no finger on the screen. But it stays until it could be
// read, and who has dragged needs no telling again.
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
  void OnFrame() override;

 private:
  bool CanFollow() const;
  bool IsRead() const;
  void ShowHintsOf(States state);
  void OnAimAreaDown();
  void OnAimAreaUp();

  Ref<PlayerControllsUI> _controls;
  Ref<AimArea> _aimArea;
  States _state = States::None;
  float _seenFor = 0;  // seconds
};
constexpr auto EnumNames(TutorialLevel::States) {
  return std::to_array<EnumName>({{"None", 0}, {"HoldToShoot", 1}, {"Infinity", 2}, {"Grenade", 3}});
}
