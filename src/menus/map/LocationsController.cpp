/*
 * Keeps the selected location's index in RuntimeData and unlocks each location after the first
 * once the one before it is complete. SelectLocation stores the index before it raises
 * SelectEvent, so listeners can already read the new one. UpdateLocationStates recomputes the
 * unlocks, announces fresh ones and ends with StateUpdateEvent.
 */
#include "menus/map/LocationsController.h"

#include "core/save/RuntimeData.h"
#include "menus/map/Location3DView.h"
#include "missions/campaign/LocationsService.h"

static constexpr std::string_view SelectedKey = "SelectedLocationIndex";

void LocationsController::Describe(Type<LocationsController>& type) {
  type.Field("LocationView", &LocationsController::LocationView);
  type.Field("SelectEvent", &LocationsController::SelectEvent);
  type.Field("LocationCompleteEvent", &LocationsController::LocationCompleteEvent);
  type.Field("StateUpdateEvent", &LocationsController::StateUpdateEvent);
  type.Operation("SelectLocation", &LocationsController::SelectLocation);
  type.Operation("SelectLastOpenedLocation", &LocationsController::SelectLastOpenedLocation);
  type.Operation("UpdateStates", &LocationsController::UpdateStates);
}

int LocationsController::SelectedLocationIndex() { return RuntimeData::GetValue(SelectedKey, -1); }
void LocationsController::SetSelectedLocationIndex(int index) { RuntimeData::UpdateOrAdd(SelectedKey, index); }

void LocationsController::SelectLocation(int index) {
  SetSelectedLocationIndex(index);
  SelectEvent.Raise(index);
}

void LocationsController::SelectLastOpenedLocation() { SelectLocation(LocationsService::GetLastOpenedLocationIndex()); }

// The index is set silently up to the last line, so listeners hear one SelectEvent, after the
// states are known and LocationView is ready. A stored index is kept unless a location has just
// opened.
void LocationsController::OnStart() {
  if (SelectedLocationIndex() == -1) SetSelectedLocationIndex(LocationsService::GetLastOpenedLocationIndex());
  if (UpdateLocationStates()) SetSelectedLocationIndex(LocationsService::GetLastOpenedLocationIndex());
  if (LocationView) LocationView->Init();
  SelectLocation(SelectedLocationIndex());
}

void LocationsController::UpdateStates() {
  if (UpdateLocationStates()) SelectLastOpenedLocation();
}

bool LocationsController::UpdateLocationStates() {
  bool opened = false;
  LocationsDataSO* campaign = LocationsService::GetLocationsData();
  for (size_t i = 1; campaign && i < campaign->Items.size(); ++i) {
    LocationSO *completed = campaign->Items[i - 1].Location.Get(), *next = campaign->Items[i].Location.Get();
    // Recomputed on each run, while the handled flag below only holds back repeated events: the
    // run after an opening unlocks the location again but returns false.
    bool complete = campaign->Items[i].IsUnlockedRuntime = campaign->Items[i - 1].IsProgressComplete();
    if (!complete || !next || LocationsService::GetLocationCompletionHandled(completed)) continue;
    // Set before the events, so a listener that calls UpdateStates doesn't announce the same
    // location twice.
    LocationsService::SetLocationCompletionHandled(completed, true);
    opened = true;
    Log::Info(format("Completed: {}, Opened: {}", completed->Name, next->Name));
    LocationCompleteEvent.Raise(completed, next);
    LocationOpenedEvent.Raise(completed, next, int(i));
  }
  StateUpdateEvent.Raise();
  return opened;
}
