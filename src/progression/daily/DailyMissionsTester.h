#pragma once

#include "Common.h"

class DailyMissionRefSO;
class DailyMissionsManager;
namespace Vask::UISystem {
class DialogPopup;
}

// For developers, in the scene Showcase. Both work on the player's manager unless they are given one.

class DailyMissionsTester : public Component {
 public:
  Ref<DailyMissionsManager> Manager;
  Ref<Vask::UISystem::DialogPopup> ScreenTemplate;  // with a DailyMissionsScreen in it

  void Init();
  void Refresh();
  void OpenDialog();  // in the place of the one that it opened before

  static void Describe(Type<DailyMissionsTester>& type);

 private:
  Ref<Vask::UISystem::DialogPopup> _screen;
};

class DailyMissionProgressorTest : public Component {
 public:
  Ref<DailyMissionsManager> GetManager;
  Ref<DailyMissionRefSO> MissionRef;

  void AddProgress(int value);  // to the counter that it follows

  static void Describe(Type<DailyMissionProgressorTest>& type);
};
