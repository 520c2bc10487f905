#pragma once

#include "menus/tutorials/TutorialBasedPointer.h"

class CanvasGroupFader;
class GameCanvas;
class Humanoid;

// Whenever it is switched on, it points at one slot of the bar until that is tapped, and then takes its weapon.
class ShotgunLevelTutorial : public TutorialBasedPointer {
 public:
  Ref<CanvasGroupFader> TutorialCanvas;
  Ref<::GameCanvas> GameCanvas;
  Ref<Humanoid> Player;
  int SlotIndex = 1;
  Ref<engine::RectTransform> SlotPointer;  // an empty element; is moved below the slot, and says where to point

  static void Describe(Type<ShotgunLevelTutorial>& type);

 protected:
  void OnEnable() override;

 private:
  void AskForTap();
  void OnSlotTapped();
};
