/*
 * Builds a toggle for each campaign location and a map for each playable one, and passes choices
 * between them, the controller and the mission card. A choice in the row goes to the controller,
 * whose SelectEvent comes back to ShowLocation, which hides the card, marks the toggle and shows
 * the map. A request to play ends in PlayMission, which sets the MissionContext and starts the
 * load.
 */
#include "menus/map/LocationsScreen.h"

#include "core/screens/TabMenu.h"
#include "core/screens/UIScreenController.h"
#include "core/startup/AppContext.h"
#include "engine/base/Text.h"
#include "engine/ui/RectTransform.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/profile/UserData.h"
#include "menus/main/MainMenuController.h"
#include "menus/map/LevelInfoScreen.h"
#include "menus/map/LevelMapPoint.h"
#include "menus/map/Location3DView.h"
#include "menus/map/LocationToggle.h"
#include "menus/map/LocationView.h"
#include "menus/map/LocationsController.h"
#include "missions/campaign/MissionContext.h"
#include "missions/loading/SceneLoaderController.h"

void LocationsScreen::Describe(Type<LocationsScreen>& type) {
  type.Field("MainMenu", &LocationsScreen::MainMenu);
  type.Field("GetController", &LocationsScreen::GetController);
  type.Field("LevelInfo", &LocationsScreen::LevelInfo);
  type.Field("LocationToggleTemplate", &LocationsScreen::LocationToggleTemplate);
  type.Field("LocationsSelector", &LocationsScreen::LocationsSelector);
  type.Field("LocationViewsRoot", &LocationsScreen::LocationViewsRoot);
  type.Field("LocationsScreenView", &LocationsScreen::LocationsScreenView);
  type.Field("LocationPreview", &LocationsScreen::LocationPreview);
  type.Operation("SelectRecommendedSideMission", &LocationsScreen::SelectRecommendedSideMission);
  type.Operation("PlayMission", &LocationsScreen::PlayMission);
  type.Operation("PlayDefaultMission", &LocationsScreen::PlayDefaultMission);
}

void LocationsScreen::OnCreate() {
  LevelInfo->PlayMissionEvent.Add(this, &LocationsScreen::PlayMission);
  LevelInfo->GoToEquipEvent.Add(this, &LocationsScreen::GoToEquipment);
  if (AppContext::Instance) LevelInfo->Init(AppContext::Instance->UserDataModule->Equipment.Get());
  const LocationsDataSO* campaign = LocationsService::GetLocationsData();
  if (!campaign) return;
  for (size_t i = 0; i < campaign->Items.size(); ++i) AddLocation(campaign->Items[i], int(i));
  LocationsSelector->SelectItemIndexEvent.Add(this, [this](int index) { GetController->SelectLocation(index); });
  // The subscriptions stay while the screen is off, so both handlers check that it is on; OnEnable
  // catches up on what they passed over.
  GetController->SelectEvent.Add(this, [this](int index) {
    if (EnabledAndActive()) ShowLocation(index);
  });
  GetController->StateUpdateEvent.Add(this, [this] {
    if (EnabledAndActive()) UpdateView();
  });
}

void LocationsScreen::AddLocation(const LocationsDataSO::LocationEntry& entry, int index) {
  // A location that is always locked or has no screen gets a toggle but no map. So _toggles runs
  // parallel to the campaign's items and _locationViews may not: with item 1 always locked, its
  // entries 0 and 1 can hold locations 0 and 2.
  if (entry.Location && !entry.Location->AlwaysLocked && entry.Location->ScreenView) {
    _locationViews.push_back(Object::Instantiate(entry.Location->ScreenView.Get(), LocationViewsRoot.Get()));
    _locationViews.back()->Self()->Name = entry.Location->Key;
    _locationViews.back()->Init(this, index);
  }
  LevelsMenu::LocationToggle* toggle =
      Object::Instantiate(LocationToggleTemplate.Get(), LocationsSelector->ContentRoot->Self());
  if (entry.Location) toggle->Self()->Name = entry.Location->Key;
  toggle->DeselectFromOwner();
  toggle->SetIsLocked(!entry.IsAvailable());
  toggle->Self()->SetActive(true);
  LocationsSelector->AddItem(toggle);
  _toggles.push_back(toggle);
}

void LocationsScreen::OnEnable() {
  if (LocationsScreenView->Root()->ActiveView != LocationsScreenView) LocationsScreenView->Show();
  UpdateView();
  const ScrollSelectorItem* shown = LocationsSelector->SelectedItem.Get();
  if (!shown) return;  // the controller has yet to start
  // The toggles were added in campaign order, so the sibling index serves as the location's index.
  // That holds only while nothing else stands before them under ContentRoot. When both agree, the
  // map is left as it is.
  if (int selected = LocationsController::SelectedLocationIndex(); selected != shown->Self()->SiblingIndex())
    ShowLocation(selected);
}

void LocationsScreen::OnDisable() {
  if (Self()->Active() && !Enabled()) LocationsScreenView->Hide(true);  // else its view is what was switched off
}

void LocationsScreen::UpdateView() {
  // Relies on _toggles having one entry for each campaign item, in the same order.
  for (size_t i = 0; i < _toggles.size(); ++i) {
    const std::vector<LocationsDataSO::LocationEntry>& entries = LocationsService::GetLocationsData()->Items;
    const LocationsDataSO::LocationEntry& entry = entries[i];
    LevelsMenu::LocationToggle& toggle = *_toggles[i];
    toggle.SetIsLocked(!entry.IsAvailable());
    // An open first location reads like "1 HARBOUR: 40%". One that is always locked says "in
    // development" only once the player has completed the one before it; until then it is
    // "LOCATION 3", like others that are still locked.
    if (entry.IsAvailable())
      toggle.SetInfo(format("{} {}: {}%", i + 1, engine::ToUpper(entry.Location->Name), entry.GetProgressP()));
    else if (entry.Location && entry.Location->AlwaysLocked && i > 0 && entries[i - 1].IsProgressComplete())
      toggle.SetInfo("in development");
    else toggle.SetInfo(format("LOCATION {}", i + 1));
  }
}

LocationView* LocationsScreen::GetLocationView(int locationIndex) const {
  // Searched by LocationIndex, since positions in this list shift where a location has no map.
  for (const Ref<LocationView>& view : _locationViews)
    if (view->LocationIndex == locationIndex) return view.Get();
  return nullptr;
}

void LocationsScreen::ShowLocation(int index) {
  // -1 means that no location has been selected yet.
  if (index < 0) return;
  LevelInfo->Hide();
  // With a notification the selector would call SelectLocation, whose SelectEvent leads back here.
  LocationsSelector->SelectItemWithoutNotify(index);
  if (LocationView* view = GetLocationView(index)) view->Show();
}

void LocationsScreen::ShowTab() { Ref(Get<Vask::TabMenu::TabContent>())->ShowTab(); }

void LocationsScreen::SelectRecommendedSideMission() {
  LocationView* view = GetLocationView(LocationsController::SelectedLocationIndex());
  if (!view) return;
  // Stays -1 when no side mission qualifies, and ExternalSelectMission then does nothing.
  int best = -1;
  float least = INFINITY;
  for (int i = 0; i < view->PointCount(); ++i) {
    const LevelMapPoint* point = view->GetLevelMapPoint(i);
    if (!point || !point->CanSelect || point->Mission->IsMain) continue;
    // The strict comparison lets the earliest point win a tie: progress of 0.5, 0.2 and 0.2 picks
    // index 1.
    if (float progress = LocationsService::GetMissionProgress(point->Mission.Get()); progress < least)
      least = progress, best = i;
  }
  view->ExternalSelectMission(best);
}

void LocationsScreen::GoToEquipment(ItemDataSO* item) {
  if (item) MainMenu->ShowEquipment(item);
  else MainMenu->ShowEquipment();
}

void LocationsScreen::PlayMission(LocationSO* location, MissionSO* mission, LevelInfoSO* level) {
  if (!level || MainMenu->Loader->IsLoading()) return;  // what is played stays what is loaded
  // Set before the load starts, so the context already names this level when its scene comes up.
  // The return above keeps a second request from swapping it during a load.
  MissionContext::Select(location, mission, level);
  MainMenu->Loader->Load(level->SceneName);
  StartMissionEvent.Raise(mission);
}

void LocationsScreen::PlayDefaultMission() {
  LocationSO* location = nullptr;
  // Also fills in location, which PlayMission needs beside the mission. If there is no current
  // level, PlayMission returns without loading.
  MissionSO* mission = LocationsService::GetDefaultMission(location);
  PlayMission(location, mission, LocationsService::GetCurrentLevel(mission));
}
