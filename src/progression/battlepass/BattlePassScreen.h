#pragma once

#include "Common.h"

class DailyMissionsScreen;
namespace Vask::TabMenu {
class TabMenu;
}

namespace BattlePassModule {

class BattlePassManager;
class BattlePassRewardsScreen;

// The pass's dialog, with the track and the daily missions as its tabs. It stands on the root, beside the DialogPopup,
// so that both have their data before they are shown.
class BattlePassScreen : public Component {
 public:
  Ref<Vask::TabMenu::TabMenu> Tabs;
  Ref<BattlePassRewardsScreen> RewardsScreen;
  Ref<::DailyMissionsScreen> DailyMissionsScreen;

  void Close();

  static void Describe(Type<BattlePassScreen>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
};

// Shows that dialog, one at a time.
class BattlePassOpener : public Component {
 public:
  AssetReference PopupReference;

  void Open();
  void Close();  // however it was opened

  static void Describe(Type<BattlePassOpener>& type);

 private:
  bool _opened = false;
};

// Lights the pass's badge; the track puts it out. The manager's events are bound to it.
class BattlePassNotificator : public Component {
 public:
  Ref<BattlePassManager> Manager;
  std::string NotifyPath = "battlepass";

  void OpenReward(std::string_view);
  void OnNewLoaded();

  static void Describe(Type<BattlePassNotificator>& type);
};

}  // namespace BattlePassModule
