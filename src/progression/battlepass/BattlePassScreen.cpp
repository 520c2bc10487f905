/*
 * Connects the pass's dialog, the component that opens it and the one that lights its badge to the
 * rest of the game. The opener builds the popup asynchronously and shows it once it is built. When
 * the dialog is created it hands the pass and the daily missions to its two tabs, and on start it
 * selects the default tab. The badge component only passes events on to AppNotifications.
 */
#include "progression/battlepass/BattlePassScreen.h"

#include "core/attention/AppNotifications.h"
#include "core/screens/DialogPopupBuilder.h"
#include "core/screens/TabMenu.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/battlepass/BattlePassRewardsScreen.h"
#include "progression/daily/DailyMissionsManager.h"
#include "progression/daily/DailyMissionsScreen.h"

namespace BattlePassModule {

using Vask::UISystem::DialogPopup;

// --- the dialog ------------------------------------------------------------------------------------------------------
void BattlePassScreen::Describe(Type<BattlePassScreen>& type) {
  using Me = BattlePassScreen;
  type.Field("Tabs", &Me::Tabs);
  type.Field("RewardsScreen", &Me::RewardsScreen);
  type.Field("DailyMissionsScreen", &Me::DailyMissionsScreen);
  type.Operation("Close", &Me::Close);
}

// The player's profile and both managers must exist by now, and the pass manager must have been
// through Init, as it has no active pass before.
void BattlePassScreen::OnCreate() {
  RewardsScreen->Init(BattlePassManager::OfPlayer()->ActiveBattlePass.Get());
  DailyMissionsScreen->Init(DailyMissionsManager::OfPlayer().Get());
}

void BattlePassScreen::OnStart() { Tabs->SelectDefaultTab(); }

void BattlePassScreen::Close() { Ref<DialogPopup>(Get<DialogPopup>())->Hide(); }

// --- its opener ------------------------------------------------------------------------------------------------------
void BattlePassOpener::Describe(Type<BattlePassOpener>& type) {
  type.Field("PopupReference", &BattlePassOpener::PopupReference);
  type.Operation("Open", &BattlePassOpener::Open);
  type.Operation("Close", &BattlePassOpener::Close);
}

void BattlePassOpener::Open() {
  // The flag is set before the build begins, so a second tap while the popup is still loading does
  // nothing.
  if (std::exchange(_opened, true)) return;
  // Holds a Ref rather than a bare this, since the callback may come after the opener is gone, and
  // then does nothing.
  auto closed = [opener = Ref<BattlePassOpener>(this)] {
    if (opener) opener->_opened = false;
  };
  // A failed build clears the flag too, so that the player can try again.
  auto loaded = [closed](bool built, DialogPopup* popup) { built ? popup->Show() : closed(); };
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(PopupReference, nullptr, loaded, closed);
}

void BattlePassOpener::Close() {
  if (const Ref<BattlePassScreen> open = Scenes::FindFirst<BattlePassScreen>()) open->Close();
}

// --- its badge -------------------------------------------------------------------------------------------------------
void BattlePassNotificator::Describe(Type<BattlePassNotificator>& type) {
  using Me = BattlePassNotificator;
  type.Field("Manager", &Me::Manager);
  type.Field("NotifyPath", &Me::NotifyPath);
  type.Operation("OpenReward", &Me::OpenReward);
  type.Operation("OnNewLoaded", &Me::OnNewLoaded);
}

void BattlePassNotificator::OpenReward(std::string_view) { AppNotifications::Instance->Show(NotifyPath); }

// A new season starts with the badge out, along with those below its path.
void BattlePassNotificator::OnNewLoaded() { AppNotifications::Instance->HideRecursive(NotifyPath); }

}  // namespace BattlePassModule
