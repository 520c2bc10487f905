#pragma once

// Enters Velotrace, AppMetrica, GameAnalytics and Facebook; the analytics module starts them.
class AnalyticsProvidersConfiguration {
 public:
  static void Configure();
};
