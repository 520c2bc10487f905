/*
 * Ties a way point to its cover at creation, so that entering or leaving the cover also raises the
 * point's own events.
 */
#include "characters/covers/WayPoint.h"

#include "characters/covers/Shelter.h"

void WayPoint::OnCreate() {
  if (!ChildShelter) ChildShelter = Self()->GetInChildren<Shelter>(true);
  // Without a cover, EnterEvent comes only from direct calls of Enter.
  if (!ChildShelter) return;
  ChildShelter->EnterEvent.Add(this, &WayPoint::Enter);
  ChildShelter->ExitEvent.Add(this, [this](Object* actor) { ExitEvent.Raise(actor); });
  ChildShelter->Init(this);
}

void WayPoint::Describe(engine::Type<WayPoint>& type) {
  type.Field("Type", &WayPoint::Type);
  type.Field("ChildShelter", &WayPoint::ChildShelter);
  type.Field("IncomingEvent", &WayPoint::IncomingEvent);
  type.Field("EnterEvent", &WayPoint::EnterEvent);
  type.Field("ExitEvent", &WayPoint::ExitEvent);
}
