/*
 * Lets a developer drive the daily missions by hand: start or refresh a manager, open the missions
 * in a dialog, or add progress to a mission's counter. Each operation first settles which manager
 * it works on, the one set in its field or else the player's, and then passes the call on to it.
 */
#include "progression/daily/DailyMissionsTester.h"

#include "core/screens/DialogPopup.h"
#include "core/screens/PopupContainer.h"
#include "progression/daily/DailyMissionsManager.h"
#include "progression/daily/DailyMissionsScreen.h"

// The player's manager is looked up at each call and not stored, so a field left empty stays
// empty.
static Ref<DailyMissionsManager> OrPlayers(Ref<DailyMissionsManager> manager) {
  return manager ? manager : DailyMissionsManager::OfPlayer();
}

void DailyMissionsTester::Init() { OrPlayers(Manager)->Init(); }
void DailyMissionsTester::Refresh() { OrPlayers(Manager)->Refresh(); }

void DailyMissionsTester::OpenDialog() {
  if (_screen) _screen->Destroy();
  PopupContainer* container = nullptr;
  // The earlier dialog has been told to go by now, so a failure here leaves no new one in its
  // place.
  if (!PopupContainer::TryGet(container)) return Log::Error("Popup Container Not Found", this);
  _screen = Object::Instantiate(ScreenTemplate.Get(), container->Self());
  // Init comes before Show, because the screen needs its manager by the time it is shown.
  Ref(_screen->Self()->GetInChildren<DailyMissionsScreen>(true))->Init(OrPlayers(Manager).Get());
  _screen->Show();
}

void DailyMissionsTester::Describe(Type<DailyMissionsTester>& type) {
  using Me = DailyMissionsTester;
  type.Field("Manager", &Me::Manager);
  type.Field("ScreenTemplate", &Me::ScreenTemplate);
  type.Operation("Init", &Me::Init);
  type.Operation("Refresh", &Me::Refresh);
  type.Operation("OpenDialog", &Me::OpenDialog);
}

void DailyMissionProgressorTest::AddProgress(int value) {
  OrPlayers(GetManager)->AddProgress(MissionRef->ProgressKey, value);
}

void DailyMissionProgressorTest::Describe(Type<DailyMissionProgressorTest>& type) {
  using Me = DailyMissionProgressorTest;
  type.Field("GetManager", &Me::GetManager);
  type.Field("MissionRef", &Me::MissionRef);
  type.Operation("AddProgress", &Me::AddProgress);
}
