#pragma once

#include "Common.h"
#include "engine/data/Value.h"

// What an event says: an object whose members keep their order and their number types, or null when it says nothing.
using EventProperties = engine::Value;

// One outside analytics service.
class IAnalytics {
 public:
  virtual ~IAnalytics() = default;
  virtual std::string ServiceName() const = 0;  // as in AnalyticsServicesMask
  // With force the service is asked to send it on at once.
  virtual void SendEvent(const std::string& eventName, EventProperties properties, const EventProperties& customParams,
                         bool force) = 0;
};
