#pragma once

#include "missions/campaign/LocationsDataSO.h"

// Opens the campaign's locations one after the other.
class LocationsController : public Component {
 public:
  // Once in a save for each location that opens: the one that was completed, the one that opened, and its index from 0.
  static inline Event<LocationSO*, LocationSO*, int> LocationOpenedEvent;
};
