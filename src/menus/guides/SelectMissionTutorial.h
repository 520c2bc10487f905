#pragma once

#include "menus/guides/MenuTutorial.h"

class LevelInfoScreen;

// Shows the card of the next mission and has the player start it. One tap.
class SelectMissionTutorial : public MenuTutorial {
 public:
  Ref<engine::RectTransform> MissionButtonOrigin;  // the missions' tab
  Ref<LevelInfoScreen> LevelInfoDialog;

  static void Describe(Type<SelectMissionTutorial>& type);

 protected:
  Routine Teach() override;
};
