/*
 * Reports when tracked objects enter or leave a group of boxes. Trackables list themselves in one
 * static list that all controllers share, and each controller tests it against its own areas at
 * intervals. Only a change of the result raises events.
 */
#include "missions/areas/LocationArea.h"

void LocationAreaTrackable::OnEnable() {
  UpdatePosition();  // a check may come before its first frame
  LocationAreaController::AddTracker(this);
}

void LocationAreaTrackable::OnDisable() { LocationAreaController::RemoveTracker(this); }

// Half the size goes to each side: a Size of 4 around x = 10 spans 8 to 12. Moving the object
// later doesn't move the box.
void LocationAreaBounds::OnCreate() { _areaData.Container = Bounds{Self()->Position(), Size / 2}; }

void LocationAreaController::Describe(Type<LocationAreaController>& type) {
  type.Field("CheckEverySeconds", &LocationAreaController::CheckEverySeconds);
  type.Field("ContainedStateUpdateEvent", &LocationAreaController::ContainedStateUpdateEvent);
  type.Field("EnterEvent", &LocationAreaController::EnterEvent);
  type.Field("ExitEvent", &LocationAreaController::ExitEvent);
}

void LocationAreaController::AddTracker(LocationAreaTrackable* tracker) {
  if (!std::ranges::count(_trackers, Ref(tracker))) _trackers.push_back(tracker);
}

void LocationAreaController::RemoveTracker(LocationAreaTrackable* tracker) { std::erase(_trackers, Ref(tracker)); }

void LocationAreaController::OnCreate() {
  std::vector<LocationAreaBounds*> areas = Self()->GetAllInChildren<LocationAreaBounds>(true);
  _areas.assign(areas.begin(), areas.end());
}

bool LocationAreaController::ContainsAnyTracker() const {
  for (const Ref<LocationAreaBounds>& area : _areas) {
    if (!area || !area->GetData().IsActive) continue;
    // The nearest point of the box is the tracker's own position only when that is inside: in a
    // box from 8 to 12, 9 gives 9, but 13 gives 12.
    for (const Ref<LocationAreaTrackable>& tracker : _trackers)
      if (tracker && area->GetData().Container.Nearest(tracker->Position) == tracker->Position) return true;
  }
  return false;
}

void LocationAreaController::OnFrame() {
  if (Clock::Game() <= _nextCheckTime) return;
  // Counted from now, so checks missed during a long frame aren't made up for.
  _nextCheckTime = Clock::Game() + CheckEverySeconds;
  const bool contained = ContainsAnyTracker();
  // The new state is stored before the events, so listeners read it already. As it starts out
  // false, a first check that finds nobody raises nothing.
  if (std::exchange(IsContainedAnyTracker, contained) == contained) return;
  ContainedStateUpdateEvent.Raise(contained);
  (contained ? EnterEvent : ExitEvent).Raise();
}
