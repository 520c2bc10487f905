/*
 * Keeps the global analytics parameter "player_level" in step with the campaign's global level
 * index, set at once and again after each change.
 */
#include "analytics/game/UserAnalytics.h"

#include "analytics/framework/AnalyticsParameters.h"
#include "missions/campaign/LocationsService.h"
#include "sdk/kernel/Tessaro.h"

void UserAnalytics::Initialize() {
  // Removed first, so a second Initialize doesn't subscribe twice.
  LocationsService::GlobalLevelChangedEvent.Remove(this, &UserAnalytics::SetPlayerLevel);
  LocationsService::GlobalLevelChangedEvent.Add(this, &UserAnalytics::SetPlayerLevel);
  SetPlayerLevel(LocationsService::GetGlobalLevelIndex());
}

void UserAnalytics::SetPlayerLevel(int level) {
  // An index of 0 goes out as 1.
  if (auto* registry = Tessaro::ServiceLocator().Resolve<IAnalyticsGlobalParametersRegistry>())
    registry->Set("player_level", std::max(level, DefaultPlayerLevel), AnalyticsServicesMask::Minimal);
}
