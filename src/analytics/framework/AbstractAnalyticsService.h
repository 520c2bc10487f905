#pragma once

#include <deque>

#include "analytics/framework/AnalyticsParameters.h"
#include "sdk/kernel/ServiceLocator.h"
#include "sdk/kernel/ServicesInitializer.h"

// The events of a service that hasn't started yet, oldest first.
class EventsCache {
 public:
  explicit EventsCache(std::string serviceName) : _serviceName(std::move(serviceName)) {}
  void RegisterEvent(const std::string& eventName, std::function<void()> action);
  void SendAllEvents();

 private:
  std::deque<std::function<void()>> _sendEventsQueue;
  std::string _serviceName;
};

// The base of the adapters, which alone call an outside service. An event gets its custom parameters, passes the
// service's filter, waits until the service has started, and gets the global parameters of that moment. An adapter
// starts its service in Initialize and hands events over in SendEventToService.
class AbstractAnalyticsService : public AbstractInitializable, public IAnalytics, public IResolvable {
 public:
  void ResolveDependencies(ServiceLocator&) override {}

  void SendEvent(const std::string& eventName, EventProperties properties, const EventProperties& customParams,
                 bool force) override;
  void SendEvent(const std::string& eventName, EventProperties properties,
                 const AnalyticsEventCustomParameters& customParams, bool force);
  virtual void SendEvent(const std::string& eventName, EventProperties properties, bool force);

 protected:
  virtual void SendEventToService(const std::string& eventName, const EventProperties& properties, bool force) = 0;
  virtual bool ShouldSendEvent(const std::string& eventName) const;
  EventProperties AttachGlobalParameters(EventProperties properties) const;
  void OnInitialized() override { Cache().SendAllEvents(); }
  // For its other calls of the service: now, or in their turn among the events that wait.
  void OnceStarted(const std::string& callName, std::function<void()> call);

 private:
  EventsCache& Cache();

  std::optional<EventsCache> _eventsCache;  // made when first needed: a constructor can't ask for the name
};
