/*
 * Declares how events are kept from single analytics services. An EventConfig, read from JSON,
 * becomes an EventFilter that answers by name whether an event may be sent. RemoteEventControl
 * builds one for each service it handles and stores it in the IAnalyticsFilter, where it can be
 * looked up by analytics service.
 */
#pragma once

#include <memory>
#include <set>

#include "Common.h"

class FilterData;
class IAnalytics;

// Names of events that one analytics service isn't sent.
class IEventFilter {
 public:
  virtual ~IEventFilter() = default;
  virtual bool CanSendEvent(const std::string& eventName) const = 0;
  virtual const std::vector<std::string>& GetBlockedEvents() const = 0;
};

struct EventConfig {
  // Unset and empty differ: RemoteEventControl creates no filter for an unset list.
  std::optional<std::vector<std::string>> BlockedEvents;

  static void Describe(Type<EventConfig>& type) { type.Field("BlockedEvents", &EventConfig::BlockedEvents); }
};

// Holds the names twice: as a list to give out, in the config's order and with its duplicates, and
// as a set for quick lookups. Both are filled in the constructor and don't change afterwards, so
// new names need a new filter.
class EventFilter : public IEventFilter {
 public:
  explicit EventFilter(std::optional<EventConfig> config);
  // Compares whole names, and case counts: blocking "screen_show" lets "Screen_Show" and
  // "screen_show_2" through.
  bool CanSendEvent(const std::string& eventName) const override { return !_blocked.contains(eventName); }
  const std::vector<std::string>& GetBlockedEvents() const override { return _names; }

 private:
  std::vector<std::string> _names;
  std::set<std::string> _blocked;
};

// The filters of all analytics services. A service without one is sent everything.
class IAnalyticsFilter {
 public:
  virtual ~IAnalyticsFilter() = default;
  // RemoteEventControl passes null here, and to the next three, when the service is to have no
  // filter.
  virtual void SetVelotraceFilter(std::shared_ptr<IEventFilter> filter) = 0;
  virtual void SetAppMetricaAnalyticsFilter(std::shared_ptr<IEventFilter> filter) = 0;
  virtual void SetFirebaseAnalyticsFilter(std::shared_ptr<IEventFilter> filter) = 0;
  virtual void SetAppsFlyerAnalyticsFilter(std::shared_ptr<IEventFilter> filter) = 0;
  virtual void SetGameAnalyticsFilter(std::shared_ptr<IEventFilter> filter) = 0;
  virtual void SetFacebookAnalyticsFilter(std::shared_ptr<IEventFilter> filter) = 0;
  // The caller gets no share in the ownership, and a later Set call may replace the filter, so ask
  // again instead of keeping the pointer.
  virtual const IEventFilter* GetFilterForAnalytics(const IAnalytics& analytics) const = 0;  // or null
};

// Keeps those filters as the remote values say.
class RemoteEventControl {
 public:
  RemoteEventControl();
  ~RemoteEventControl();

 private:
  void Listen();
  void Apply(const FilterData& data);
  static std::shared_ptr<IEventFilter> CreateFilter(std::string_view service, const std::string& json);

  // When this is null the constructor stops before it subscribes to anything, so Apply can use it
  // without a check.
  IAnalyticsFilter* _filter = nullptr;
  FilterData* _data = nullptr;
};
