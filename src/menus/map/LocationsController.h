#pragma once

#include "missions/campaign/LocationsDataSO.h"

class Location3DView;

// Opens the campaign's locations one after the other. It alone knows which of them is selected: the row, the map and
// the model behind the menu follow its SelectEvent.
class LocationsController : public Component {
 public:
  Ref<Location3DView> LocationView;                            // may be none
  SceneEvent<int> SelectEvent;                                 // with the location's index
  SceneEvent<LocationSO*, LocationSO*> LocationCompleteEvent;  // as LocationOpenedEvent, and before it
  SceneEvent<> StateUpdateEvent;                               // it has looked at all of them

  // Once in a save for each location that opens: the one that was completed, the one that opened, and its index from 0.
  static inline Event<LocationSO*, LocationSO*, int> LocationOpenedEvent;

  static int SelectedLocationIndex();  // -1 at first; kept until the program ends
  static void SetSelectedLocationIndex(int index);
  void SelectLocation(int index);
  void SelectLastOpenedLocation();
  void UpdateStates();  // after progress was changed; selects a location that has just opened

  static void Describe(Type<LocationsController>& type);

 protected:
  void OnStart() override;

 private:
  bool UpdateLocationStates();  // true when one has opened
};
