/*
 * Orders Player to a way point with the MoveMode and AllowCombat that are set at that moment. The
 * overload with an index looks up one of the places and passes it to the other overload, which
 * gives the order.
 */
#include "devtools/practice/ManualWayPointSelection.h"

#include "characters/covers/WayPoint.h"
#include "characters/humanoid/Humanoid.h"

void ManualWayPointSelection::GoTo(int index) {
  // Scenes store these positions as plain numbers, so the order must stay: 3 means SitLeft.
  const Ref<WayPoint> places[] = {Stay, StayLeft, StayRight, SitLeft, SitRight, Empty, Scope};
  if (index >= 0 && index < int(std::size(places))) GoTo(places[index].Get());
}

void ManualWayPointSelection::GoTo(WayPoint* wayPoint) {
  if (Player && wayPoint) Player->GoToWithMode(wayPoint, MoveMode, AllowCombat);
}

void ManualWayPointSelection::Describe(Type<ManualWayPointSelection>& type) {
  using Me = ManualWayPointSelection;
  type.Field("Player", &Me::Player);
  type.Field("Stay", &Me::Stay);
  type.Field("StayLeft", &Me::StayLeft);
  type.Field("StayRight", &Me::StayRight);
  type.Field("SitLeft", &Me::SitLeft);
  type.Field("SitRight", &Me::SitRight);
  type.Field("Empty", &Me::Empty);
  type.Field("Scope", &Me::Scope);
  type.Field("MoveMode", &Me::MoveMode);
  type.Field("AllowCombat", &Me::AllowCombat);
  // The casts choose between the two overloads, which scenes call by different names.
  type.Operation("GoToIndex", static_cast<void (Me::*)(int)>(&Me::GoTo));
  type.Operation("GoTo", static_cast<void (Me::*)(WayPoint*)>(&Me::GoTo));
  type.Operation("SwitchMode", &Me::SwitchMode);
  type.Operation("SetAllowCombat", &Me::SetAllowCombat);
}
