/*
 * Shows the day's missions as rows with a countdown, opens the popup that holds them, and raises
 * and clears badges for completed ones. The opener hands the manager to the screen before it shows
 * the popup, since the screen subscribes when it is enabled and stays idle without a manager.
 * After that each UpdateEvent refills the rows. A claim goes from a row to the manager by the
 * mission's key and comes back as another update.
 */
#include "progression/daily/DailyMissionsScreen.h"

#include "core/attention/AppNotifications.h"
#include "core/screens/DialogPopupBuilder.h"
#include "core/time/TimeManager.h"
#include "engine/ui/Text.h"
#include "progression/daily/DailyMissionViews.h"
#include "progression/daily/DailyMissionsManager.h"

// --- the screen ------------------------------------------------------------------------------------------------------
void DailyMissionsScreen::Describe(Type<DailyMissionsScreen>& type) {
  type.Field("ItemsContent", &DailyMissionsScreen::ItemsContent);
  type.Field("ItemViewTemplate", &DailyMissionsScreen::ItemViewTemplate);
  type.Field("TimeView", &DailyMissionsScreen::TimeView);
}

void DailyMissionsScreen::Init(DailyMissionsManager* manager) { _manager = manager; }

void DailyMissionsScreen::OnEnable() {
  if (!_manager) return;
  _manager->UpdateEvent.Add(this, &DailyMissionsScreen::UpdateView);
  // Catches up with whatever changed while the screen was not subscribed.
  UpdateView();
}

void DailyMissionsScreen::OnDisable() {
  if (_manager) _manager->UpdateEvent.Remove(this, &DailyMissionsScreen::UpdateView);
}

void DailyMissionsScreen::OnFrame() {
  if (!_manager) return;
  const int64_t seconds = _manager->GetTimeUntilReset();
  // The old value is compared while the new one is stored, so the text is rebuilt when the second
  // changes and not at every frame.
  if (std::exchange(_shownSeconds, seconds) != seconds)
    TimeView->SetText("RESETS IN " + TimeUtils::SecondsToClockString(seconds));
}

void DailyMissionsScreen::UpdateView() {
  // A new set of the same size keeps its rows, as SetData overwrites all that they show.
  if (int(_itemViews.size()) != _manager->GetMissionsCount()) Rebuild();
  for (int i = 0; i < int(_itemViews.size()); ++i) _itemViews[size_t(i)]->SetData(i, _manager->GetMissionByIndex(i));
}

void DailyMissionsScreen::Rebuild() {
  for (Ref<DailyMissionItemView> view : std::exchange(_itemViews, {})) Object::Destroy(view->Self());
  for (int i = 0; i < _manager->GetMissionsCount(); ++i) {
    _itemViews.push_back(Object::Instantiate(ItemViewTemplate.Get(), ItemsContent.Get()));
    _itemViews.back()->ClaimEvent.Add(this, &DailyMissionsScreen::OnClaim);
  }
}

void DailyMissionsScreen::OnClaim(int index) {
  // The index is looked up in the current set; one that is out of range is ignored.
  if (const DailyMissionRuntime* mission = _manager->GetMissionByIndex(index)) _manager->TakeReward(mission->Key());
}

// --- its opener ------------------------------------------------------------------------------------------------------
void DailyMissionsOpener::Describe(Type<DailyMissionsOpener>& type) {
  type.Field("PopupReference", &DailyMissionsOpener::PopupReference);
  type.Operation("Open", &DailyMissionsOpener::Open);
}

void DailyMissionsOpener::Open() {
  // Further calls are ignored from here until the popup has closed or failed to build.
  if (std::exchange(_opened, true)) return;
  auto closed = [opener = Ref<DailyMissionsOpener>(this)] {
    // The opener may be gone by the time the popup closes.
    if (opener) opener->_opened = false;
  };
  auto loaded = [closed](bool built, Vask::UISystem::DialogPopup* popup) {
    // No popup will close after a failed build, so the flag is cleared here and Open can be tried
    // again.
    if (!built) return closed();
    Ref(popup->Self()->GetInChildren<DailyMissionsScreen>(true))->Init(DailyMissionsManager::OfPlayer().Get());
    popup->Show();
  };
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(PopupReference, nullptr, loaded, closed);
}

// --- badges ----------------------------------------------------------------------------------------------------------
void DailyMissionsNotificator::Describe(Type<DailyMissionsNotificator>& type) {
  using Me = DailyMissionsNotificator;
  type.Field("NotifyPath", &Me::NotifyPath);
  type.Operation("OnMissionComplete", &Me::OnMissionComplete);
  type.Operation("OnRewardTake", &Me::OnRewardTake);
  type.Operation("OnRefresh", &Me::OnRefresh);
}

void DailyMissionsNotificator::OnMissionComplete(std::string_view missionKey) {
  // With the path "daily" and the key "m1" this shows "daily/m1", the same path that OnRewardTake
  // hides.
  AppNotifications::Instance->Show(format("{}/{}", NotifyPath, missionKey));
}

void DailyMissionsNotificator::OnRewardTake(std::string_view missionKey) {
  AppNotifications::Instance->Hide(format("{}/{}", NotifyPath, missionKey));
}

// Clears the whole path at once, because missions that went unclaimed with the old set get no
// OnRewardTake.
void DailyMissionsNotificator::OnRefresh() { AppNotifications::Instance->HideRecursive(NotifyPath); }
