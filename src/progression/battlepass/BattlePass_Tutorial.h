#pragma once

#include "menus/tutorials/TutorialBasedPointer.h"

class CanvasGroupFader;

namespace BattlePassModule {

// Introduces the pass when it is enabled: gives the player what he lacks for the first tier, and opens the dialog.
class BattlePass_Tutorial : public TutorialBasedPointer {
 public:
  Ref<CanvasGroupFader> Locker;             // takes all touches until then
  Ref<engine::RectTransform> OpenBPButton;  // with the PopupCaller that opens it
  SceneEvent<> CompleteEvent;               // also when the dialog can't be built

  static void Describe(Type<BattlePass_Tutorial>& type);

 protected:
  void OnEnable() override;

 private:
  Routine IntroduceIE();
};

}  // namespace BattlePassModule
