#include "Game.h"
#include "analytics/AnalyticsHub.h"

void RegisterAnalytics() { Types::Add<AnalyticsHub>(); }
