/*
 * Moves an index around a ring of points and raises SelectEvent with the point it reaches.
 */
#include "devtools/practice/WaypointsSequenceSelector.h"

#include "characters/covers/WayPoint.h"

void WaypointsSequenceSelector::Step(int by) {
  if (Points.empty()) return;
  int count = int(Points.size());
  // Also brings an index set from outside into range: with 4 points, -1 and a step of 0 give (-1 +
  // 0 + 8) % 4 = 3.
  SelectedIndex = (SelectedIndex % count + by + 2 * count) % count;
  SelectEvent.Raise(Points[size_t(SelectedIndex)].Get());
}

void WaypointsSequenceSelector::Describe(Type<WaypointsSequenceSelector>& type) {
  type.Field("SelectedIndex", &WaypointsSequenceSelector::SelectedIndex);
  type.Field("Points", &WaypointsSequenceSelector::Points);
  type.Field("SelectEvent", &WaypointsSequenceSelector::SelectEvent);
  type.Operation("CurrentPoint", &WaypointsSequenceSelector::CurrentPoint);
  type.Operation("NextPoint", &WaypointsSequenceSelector::NextPoint);
  type.Operation("PrevPoint", &WaypointsSequenceSelector::PrevPoint);
}
