/*
 * Ties the missions of one location to the points on its map, and the selected point to the
 * mission card of the owner screen. Init must run first, since it sets the location's index and
 * fills the selector with points that the other methods count and look up. Show then refreshes
 * those points and selects one, and OnMissionSelected, hooked to the selector, remembers the index
 * in RuntimeData and fills the card.
 */
#include "menus/map/LocationView.h"

#include "core/save/RuntimeData.h"
#include "core/screens/Map2DView.h"
#include "core/screens/UIScreenView.h"
#include "engine/ui/RectTransform.h"
#include "menus/map/LevelInfoScreen.h"
#include "menus/map/LevelMapPoint.h"
#include "menus/map/LocationsScreen.h"
#include "missions/campaign/LocationsService.h"

void LocationView::Describe(Type<LocationView>& type) {
  type.Field("ScreenView", &LocationView::ScreenView);
  type.Field("MapView", &LocationView::MapView);
  type.Field("Selector", &LocationView::Selector);
  type.Operation("ExternalSelectMission", &LocationView::ExternalSelectMission);
  type.Operation("ExternalTrySelectUncompleteMission", &LocationView::ExternalTrySelectUncompleteMission);
  type.Operation("ExternalTrySelectFirstMission", &LocationView::ExternalTrySelectFirstMission);
}

// Throws before Init, because a LocationIndex of -1 becomes a huge size_t that at() rejects.
const LocationsDataSO::LocationEntry& LocationView::GetLocationEntry() const {
  return LocationsService::GetLocationsData()->Items.at(size_t(LocationIndex));
}

// The location's key is part of it, so each map remembers its own point.
std::string LocationView::LastSelectedKey() const {
  return GetLocationEntry().Location->Key + "_LastSelectedMissionIndex";
}

void LocationView::Init(LocationsScreen* owner, int index) {
  OwnerScreen = owner;
  LocationIndex = index;
  Selector->DeselectEvent.Add(this, [this](SelectableObject*) { OwnerScreen->LevelInfo->Hide(); });
  Selector->SelectEvent.Add(this, &LocationView::OnMissionSelected);

  LocationSO& location = *GetLocationEntry().Location;
  if (location.Missions.empty()) Log::Error(location.Name + " has no missions", this);
  std::vector<LevelMapPoint*> points = MapView->ContentRoot->MapView->Self()->GetAllInChildren<LevelMapPoint>();
  for (size_t i = 0; i < location.Missions.size(); ++i) {
    MissionSO* mission = location.Missions[i].Mission.Get();
    if (!mission) {
      Log::Error(format("Mission {} in {} is null", i, location.Key), this);
      continue;
    }
    // Several points may carry the same mission and all are added; an unchanged count means that
    // none did. Null missions and those without a point add nothing, so point indexes can differ
    // from mission indexes: of missions A, null, C with a point each, C becomes point 1.
    const int before = PointCount();
    for (LevelMapPoint* point : points) {
      if (point->Mission != mission) continue;
      point->Init(&location, mission);
      Selector->Objects.push_back(point);
    }
    if (PointCount() == before) Log::Error(format("Not found view for {} from {}", mission->Key, location.Key), this);
  }
  Selector->Init();
  Self()->SetActive(false);
}

void LocationView::Show() {
  ScreenView->Show();
  for (int i = 0; i < PointCount(); ++i)
    if (LevelMapPoint* point = GetLevelMapPoint(i))
      point->Init(GetLocationEntry().Location.Get(), point->Mission.Get());
  Selector->DeselectsAll();
  SelectLastSelected();
}

void LocationView::SelectLastSelected() {
  const int last = RuntimeData::GetValue(LastSelectedKey(), -1);
  // Nothing is remembered yet, or the index doesn't fit this map's points.
  if (last < 0 || last >= PointCount()) return ExternalTrySelectUncompleteMission();
  if (!GetLevelMapPoint(last)) return;
  // If point 2 was remembered and is complete by now, the first winnable one, say 4, takes its
  // place; with none left, the -1 falls back to 2.
  const int next = IsLeftToWin(last) ? last : FirstUncompleteMission();
  ExternalSelectMission(next >= 0 ? next : last);
}

int LocationView::PointCount() const { return int(Selector->Objects.size()); }

LevelMapPoint* LocationView::GetLevelMapPoint(int index) const {
  if (index < 0 || index >= PointCount()) return nullptr;
  return dynamic_cast<LevelMapPoint*>(Selector->Objects[size_t(index)].Get());
}

bool LocationView::IsLeftToWin(int index) const {
  const LevelMapPoint* point = GetLevelMapPoint(index);
  return point && point->CanSelect && point->IsAvailable() && !point->IsComplete();
}

int LocationView::FirstUncompleteMission() const {
  for (int i = 0; i < PointCount(); ++i)
    if (IsLeftToWin(i)) return i;
  return -1;
}

// Points without a mission are passed over, and a map with no points counts as all active.
bool LocationView::IsAllMissionsActive() const {
  for (int i = 0; i < PointCount(); ++i)
    if (const LevelMapPoint* point = GetLevelMapPoint(i); point && point->Mission && !point->IsAvailable())
      return false;
  return true;
}

void LocationView::ExternalSelectMission(int index) {
  // The check also swallows the -1 that FirstUncompleteMission returns, so callers can pass it
  // straight on.
  if (index >= 0 && index < PointCount()) Selector->Objects[size_t(index)]->Select();
}

void LocationView::ExternalTrySelectFirstMission() {
  if (const LevelMapPoint* point = GetLevelMapPoint(0); point && point->Mission && point->IsAvailable())
    ExternalSelectMission(0);
}

// The index is stored before the cast is checked, as it counts all the selector's objects. A point
// that isn't available still gets its card, with false as the last argument.
void LocationView::OnMissionSelected(SelectableObject* selected) {
  SelectedMissionIndex = Selector->IndexOf(selected);
  RuntimeData::UpdateOrAdd(LastSelectedKey(), SelectedMissionIndex);
  const LevelMapPoint* point = GetLevelMapPoint(SelectedMissionIndex);
  if (!point) return;
  MissionSO* mission = point->Mission.Get();
  OwnerScreen->LevelInfo->Show(point->Location.Get(), mission, LocationsService::GetCurrentLevel(mission),
                               point->IsAvailable());
}
