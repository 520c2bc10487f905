/*
 * Keeps two views in step with a stock of blueprints: the count as text, and a notice about the
 * connection. OnCreate subscribes to the stock's events and then shows both states once, because
 * the events only tell of later updates.
 */
#include "progression/homebase/ResearchRoom.h"

#include "engine/ui/Text.h"
#include "progression/homebase/TimeItem.h"

void ResearchRoom::OnCreate() {
  Blueprints->CountUpdateEvent.Add(this, &ResearchRoom::ShowCount);
  // The stock starts out as connected and raises this only on a change, so the present state has
  // to be read directly as well.
  Blueprints->ConnectionStateEvent.Add(this, &ResearchRoom::ShowConnection);
  ShowConnection(Blueprints->ConnectionState());
  ShowCount();
}

void ResearchRoom::ShowCount() {
  BlueprintsCountView->SetText(format("{}/{}", Blueprints->Count(), Blueprints->CountMax));
}
void ResearchRoom::GetBlueprints() { Log::Info(Blueprints->Count() > 0 ? "Blueprints Max" : "Blueprints not exist"); }

void ResearchRoom::Describe(Type<ResearchRoom>& type) {
  using Me = ResearchRoom;
  type.Field("Blueprints", &Me::Blueprints);
  type.Field("BlueprintsCountView", &Me::BlueprintsCountView);
  type.Field("NetworkNotificationView", &Me::NetworkNotificationView);
  type.Operation("GetBlueprints", &Me::GetBlueprints);
}
