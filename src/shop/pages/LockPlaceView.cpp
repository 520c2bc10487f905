/*
 * Writes the name of a campaign location, or given words, into the text that goes with a lock
 * text, and does nothing when the lock text carries no LockPlaceView.
 */
#include "shop/pages/LockPlaceView.h"

#include "engine/ui/Text.h"
#include "missions/campaign/LocationsService.h"

void LockPlaceView::ShowBeside(const engine::Text& lockInfo, int locationIndex) {
  const LocationsDataSO* campaign = LocationsService::GetLocationsData();
  // With 3 locations, -1 and 3 are both unknown; they give "", which clears a name written
  // earlier.
  const bool known = campaign && locationIndex >= 0 && locationIndex < int(campaign->Items.size());
  const LocationSO* place = known ? campaign->Items[size_t(locationIndex)].Location.Get() : nullptr;
  ShowBeside(lockInfo, place ? engine::ToUpper(place->Name) : "");
}

void LockPlaceView::ShowBeside(const engine::Text& lockInfo, std::string_view words) {
  if (const auto* view = lockInfo.Get<LockPlaceView>()) view->NameView->SetText(words);
}

void LockPlaceView::Describe(Type<LockPlaceView>& type) { type.Field("NameView", &LockPlaceView::NameView); }
