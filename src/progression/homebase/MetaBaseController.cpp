/*
 * Reads from the preferences whether the base is marked as unlocked, and registers the fields of a
 * rule that is held as data.
 */
#include "progression/homebase/MetaBaseController.h"

#include "core/save/PlayerPrefsEx.h"
#include "missions/campaign/LocationsDataSO.h"

// Read at each call and not kept, so a change to the preference shows at once.
bool MetaBase::MetaBaseController::BaseUnlocked() const { return PlayerPrefsEx::GetBool("MetaBaseUnlocked"); }

void MetaBase::MetaBaseController::Describe(Type<MetaBaseController>& type) {
  type.Operation("EnableBase", &MetaBaseController::EnableBase);
}

void MetaBaseUnlocker::Describe(Type<MetaBaseUnlocker>& type) {
  using Me = MetaBaseUnlocker;
  type.Field("BaseUnlockKey", &Me::BaseUnlockKey);
  type.Field("Mission", &Me::Mission);
  type.Field("OpenLevel", &Me::OpenLevel);
  type.Field("UnlockEvent", &Me::UnlockEvent);
}
