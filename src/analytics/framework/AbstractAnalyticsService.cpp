/*
 * Takes an event through merging, checking and either sending or waiting. The overloads of
 * SendEvent lead to the last one, which sends at once if the service has started and otherwise
 * queues a closure that calls it again. SendAllEvents empties the queue, and IsInitialized must be
 * true by then: otherwise such a closure would queue itself anew and the loop wouldn't end.
 */
#include "analytics/framework/AbstractAnalyticsService.h"

#include "analytics/framework/Guarded.h"
#include "sdk/abtests/EventFilter.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void EventsCache::RegisterEvent(const std::string& eventName, std::function<void()> action) {
  _sendEventsQueue.push_back(std::move(action));
  Tessaro::Logger().LogInfo(format("Event '{}' was added in {}'s cache", eventName, _serviceName));
}

void EventsCache::SendAllEvents() {
  Tessaro::Logger().LogInfo("Sending all cached events for " + _serviceName);
  while (!_sendEventsQueue.empty()) {
    // Taken off the queue before it runs, so that a call which registers another event finds the
    // queue in order.
    std::function<void()> send = std::move(_sendEventsQueue.front());
    _sendEventsQueue.pop_front();
    Guarded(send);
  }
}

void AbstractAnalyticsService::SendEvent(const std::string& eventName, EventProperties properties,
                                         const EventProperties& customParams, bool force) {
  // Merged before any waiting, so the queue keeps one set of properties and the replay doesn't
  // merge again.
  AnalyticsEventPropertiesEnricher::MergeCustomParams(ServiceName(), properties, customParams);
  SendEvent(eventName, std::move(properties), force);
}

void AbstractAnalyticsService::SendEvent(const std::string& eventName, EventProperties properties,
                                         const AnalyticsEventCustomParameters& customParams, bool force) {
  SendEvent(eventName, std::move(properties), customParams.ResolveFor(ServiceName()), force);
}

void AbstractAnalyticsService::SendEvent(const std::string& eventName, EventProperties properties, bool force) {
  if (!ShouldSendEvent(eventName)) return;
  if (IsInitialized())
    return Guarded([&] { SendEventToService(eventName, AttachGlobalParameters(std::move(properties)), force); });
  // Copies the name and properties, as the caller's may be gone by then. The replay passes the
  // filter again, so one set meanwhile can still block the event.
  Cache().RegisterEvent(eventName, [=, this] { SendEvent(eventName, properties, force); });
}

bool AbstractAnalyticsService::ShouldSendEvent(const std::string& eventName) const {
  if (ValueUtility::Trim(eventName).empty()) {
    Tessaro::Logger().LogError(ServiceName() + " : has empty event name");
    return false;
  }
  auto* filters = Tessaro::ServiceLocator().Resolve<IAnalyticsFilter>();
  const IEventFilter* filter = filters ? filters->GetFilterForAnalytics(*this) : nullptr;
  // No filter service, or no filter for this service, lets every name through that isn't blank.
  if (!filter || filter->CanSendEvent(eventName)) return true;
  Tessaro::Logger().LogInfo(format("{} : {} was blocked by filter", ServiceName(), eventName));
  return false;
}

EventProperties AbstractAnalyticsService::AttachGlobalParameters(EventProperties properties) const {
  return AnalyticsEventPropertiesEnricher::Enrich(ServiceName(), std::move(properties), {});
}

void AbstractAnalyticsService::OnceStarted(const std::string& callName, std::function<void()> call) {
  // Unlike an event, the call isn't checked by the filter; callName serves only the log.
  if (IsInitialized()) Guarded(call);
  else Cache().RegisterEvent(callName, std::move(call));
}

EventsCache& AbstractAnalyticsService::Cache() {
  return _eventsCache ? *_eventsCache : _eventsCache.emplace(ServiceName());
}
