#pragma once

#include "core/startup/AppContext.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/profile/UserData.h"

// The loadout of the player's profile; null before the start-up has opened his save.
inline PlayerEquipment* SavedEquipment() {
  Ref<AppContext> app = AppContext::Instance;
  return app && app->UserStorage && app->UserDataModule ? app->UserDataModule->Equipment.Get() : nullptr;
}
