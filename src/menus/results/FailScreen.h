#pragma once

#include "menus/results/ResultScreen.h"

class LevelResult;
namespace engine {
class Button;
}

// Says why the level was lost and offers another try, and the way to the menu once that is open. What a loss pays is
// granted as soon as it is shown.
class FailScreen : public ResultScreen {
 public:
  Ref<Object> Locker;                   // switched on by the player's choice, to stop further taps
  Ref<Object> DeadView, OutOfAmmoView;  // one of the two is shown
  Ref<engine::Button> RestartButton, MenuButton;

  bool OpensEquipment = true;  // the menu opens on it, for a better try

  FailScreen() { ShowControllsDelay = 0.5f; }

  void Show(const LevelResult& result);
  void PlayAgain();
  void ReturnToMenu();
  void RemoveRewardsItems();

  static void Describe(Type<FailScreen>& type);

 protected:
  void OnCreate() override;

 private:
  Routine ShowIE();
  bool TryLock();  // false outside a level, and when he has chosen already
};
