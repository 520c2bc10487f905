#pragma once

#include <map>

#include "analytics/framework/AnalyticsServicesMask.h"
#include "analytics/framework/IAnalytics.h"

// What the caller adds to one event, each for some of the services. The event's own properties stand above these.
class AnalyticsEventCustomParameters {
 public:
  struct Entry {
    std::string Key;
    engine::Value Value;
    AnalyticsServicesMask Mask;
  };

  // Nothing for an empty key or no service. Of two with one key the later one counts.
  AnalyticsEventCustomParameters& Set(std::string key, engine::Value value, AnalyticsServicesMask mask);
  AnalyticsEventCustomParameters& Add(const EventProperties& dictionary, AnalyticsServicesMask mask);
  EventProperties ResolveFor(std::string_view serviceName) const;  // null when none is for that service

 private:
  std::vector<Entry> _entries;
};

// What every event of one service carries, unless it has such a property itself. Lasts for one run.
class AnalyticsGlobalParameters {
 public:
  void Set(std::string_view key, engine::Value value) { _parameters.Set(key, std::move(value)); }
  void Remove(std::string_view key) { _parameters.Remove(key); }
  void Clear() { _parameters = {}; }
  EventProperties GetSnapshot() const { return _parameters; }
  EventProperties ApplyTo(EventProperties eventProperties) const;

 private:
  EventProperties _parameters;
};

class IAnalyticsGlobalParametersRegistry {
 public:
  virtual ~IAnalyticsGlobalParametersRegistry() = default;
  virtual void Set(std::string_view key, const engine::Value& value, AnalyticsServicesMask mask) = 0;
  virtual void Remove(std::string_view key, AnalyticsServicesMask mask) = 0;
  virtual void Clear(AnalyticsServicesMask mask) = 0;
  virtual AnalyticsGlobalParameters& GetFor(const std::string& serviceName) = 0;  // those of no name aren't kept
  AnalyticsGlobalParameters& GetFor(const IAnalytics& analytics) { return GetFor(analytics.ServiceName()); }
  virtual std::map<std::string, EventProperties> GetAllSnapshots() const = 0;
};

class AnalyticsGlobalParametersRegistry : public IAnalyticsGlobalParametersRegistry {
 public:
  void Set(std::string_view key, const engine::Value& value, AnalyticsServicesMask mask) override;
  void Remove(std::string_view key, AnalyticsServicesMask mask) override;
  void Clear(AnalyticsServicesMask mask) override;
  using IAnalyticsGlobalParametersRegistry::GetFor;
  AnalyticsGlobalParameters& GetFor(const std::string& serviceName) override;
  std::map<std::string, EventProperties> GetAllSnapshots() const override;

 private:
  std::map<std::string, AnalyticsGlobalParameters> _parameters;
  AnalyticsGlobalParameters _nameless;
};

// Puts an event's properties together.
class AnalyticsEventPropertiesEnricher {
 public:
  // Adds the members of `more` that the properties lack. Of each other one the error that `conflict` words from its
  // key, the kept and the rejected value is logged.
  using Conflict = std::function<std::string(const std::string&, const std::string&, const std::string&)>;
  static void Merge(EventProperties& properties, const EventProperties& more, const Conflict& conflict);
  static void MergeCustomParams(std::string_view serviceName, EventProperties& properties,
                                const EventProperties& customParams);

  // With the custom and the global parameters, for those who hand events to a service themselves.
  static EventProperties Enrich(const std::string& serviceName, EventProperties properties,
                                const AnalyticsEventCustomParameters& customParams);
  static EventProperties ToStringMap(const EventProperties& properties);  // all values as texts; null without any
  static std::string TextOf(const engine::Value& value);                  // "" for null
};
