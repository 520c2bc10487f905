#pragma once

#include <map>

#include "Common.h"

// The one place through which the game reports what players do.
class AnalyticsHub : public Component {
 public:
  // While there are some, reports carry them.
  static inline std::map<std::string, std::string> AppMetricaAbProperties;
  static void RemoveAppMetricaAbProperties() { AppMetricaAbProperties.clear(); }

  static void EnemyThrowedGrenade() {}

  void Initialize() {}  // as the last step of the start-up; there is no listener yet
};
