/*
 * Builds the final properties of an event from three sources: its own, the caller's custom
 * parameters and the global parameters of the receiving service. Enrich merges the custom ones
 * first and the global ones second, and Merge never replaces a key that is present, so the event's
 * own value beats a custom one, which beats a global one. Masks choose the services a parameter is
 * for. Global parameters stay in the registry between events, one set for each service name.
 */
#include "analytics/framework/AnalyticsParameters.h"

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

using engine::Value;
using Masks = AnalyticsServicesMaskExtensions;

// --- custom parameters ---
AnalyticsEventCustomParameters& AnalyticsEventCustomParameters::Set(std::string key, Value value,
                                                                    AnalyticsServicesMask mask) {
  if (!key.empty() && mask != AnalyticsServicesMask::None) _entries.push_back({std::move(key), std::move(value), mask});
  return *this;
}

AnalyticsEventCustomParameters& AnalyticsEventCustomParameters::Add(const EventProperties& dictionary,
                                                                    AnalyticsServicesMask mask) {
  // Goes through Set, so members with an empty key are dropped here too.
  for (const auto& [key, value] : dictionary.Fields()) Set(key, value, mask);
  return *this;
}

EventProperties AnalyticsEventCustomParameters::ResolveFor(std::string_view serviceName) const {
  EventProperties resolved;
  // Entries are replayed in the order they were added, which lets a later one replace an earlier
  // one for the services it names. With a=1 for All and then a=2 for Firebase, Firebase gets 2 and
  // AppMetrica still gets 1.
  for (const Entry& entry : _entries)
    if (Masks::IncludesService(entry.Mask, serviceName)) resolved.Set(entry.Key, entry.Value);
  return resolved;
}

// --- global parameters ---
EventProperties AnalyticsGlobalParameters::ApplyTo(EventProperties eventProperties) const {
  AnalyticsEventPropertiesEnricher::Merge(eventProperties, _parameters, [](auto& key, auto& kept, auto& rejected) {
    return format(
        "Global parameter '{}' conflicts with event parameter. "
        "Decision: keep event value '{}'. Rejected global value '{}'.",
        key, kept, rejected);
  });
  return eventProperties;
}

void AnalyticsGlobalParametersRegistry::Set(std::string_view key, const Value& value, AnalyticsServicesMask mask) {
  // The mask is resolved now and the value stored separately under each name, so it can later be
  // changed or removed for one service alone.
  for (const std::string& name : Masks::ResolveServiceNames(mask)) GetFor(name).Set(key, value);
}

void AnalyticsGlobalParametersRegistry::Remove(std::string_view key, AnalyticsServicesMask mask) {
  for (const std::string& name : Masks::ResolveServiceNames(mask)) GetFor(name).Remove(key);
}

void AnalyticsGlobalParametersRegistry::Clear(AnalyticsServicesMask mask) {
  // Empties the sets but leaves their map entries, so references from GetFor stay valid and the
  // names still appear in the snapshots.
  for (const std::string& name : Masks::ResolveServiceNames(mask)) GetFor(name).Clear();
}

AnalyticsGlobalParameters& AnalyticsGlobalParametersRegistry::GetFor(const std::string& serviceName) {
  // The nameless set is emptied at each request, so nothing carries over from one unnamed service
  // to the next. A named set is created at its first use, and its reference survives later
  // insertions because a std::map doesn't move its elements.
  return serviceName.empty() ? _nameless = {} : _parameters[serviceName];
}

std::map<std::string, EventProperties> AnalyticsGlobalParametersRegistry::GetAllSnapshots() const {
  std::map<std::string, EventProperties> snapshots;
  for (const auto& [name, parameters] : _parameters) snapshots[name] = parameters.GetSnapshot();
  return snapshots;
}

// --- putting them together ---
void AnalyticsEventPropertiesEnricher::Merge(EventProperties& properties, const EventProperties& more,
                                             const Conflict& conflict) {
  // With {level: 3} and more = {level: 4, mode: 1} the result is {level: 3, mode: 1} and one
  // logged error. Equal values under one key count as a conflict as well.
  for (const auto& [key, value] : more.Fields()) {
    if (const Value* kept = properties.Find(key))
      Tessaro::Logger().LogError(conflict(key, TextOf(*kept), TextOf(value)));
    else properties.Set(key, value);
  }
}

void AnalyticsEventPropertiesEnricher::MergeCustomParams(std::string_view serviceName, EventProperties& properties,
                                                         const EventProperties& customParams) {
  Merge(properties, customParams, [serviceName](auto& key, auto& kept, auto& rejected) {
    return format(
        "{}: Custom parameter '{}' conflicts with a system parameter. "
        "Decision: keep system value '{}'. Rejected custom source value '{}'.",
        serviceName, key, kept, rejected);
  });
}

EventProperties AnalyticsEventPropertiesEnricher::Enrich(const std::string& serviceName, EventProperties properties,
                                                         const AnalyticsEventCustomParameters& customParams) {
  MergeCustomParams(serviceName, properties, customParams.ResolveFor(serviceName));
  auto* registry = Tessaro::ServiceLocator().Resolve<IAnalyticsGlobalParametersRegistry>();
  // Without a registry the event still goes out, with its custom parameters only.
  return registry ? registry->GetFor(serviceName).ApplyTo(std::move(properties)) : properties;
}

EventProperties AnalyticsEventPropertiesEnricher::ToStringMap(const EventProperties& properties) {
  EventProperties texts;
  for (const auto& [key, value] : properties.Fields()) texts.Set(key, TextOf(value));
  return texts;
}

std::string AnalyticsEventPropertiesEnricher::TextOf(const Value& value) {
  // Tested before the JSON fallback, which would write booleans in lower case.
  if (value.IsBool()) return value.Bool() ? "True" : "False";
  // Text is returned as it is, since WriteJson would put it in quotes. Numbers, lists and objects
  // become JSON.
  return value.IsText() || value.IsNull() ? value.Text() : engine::WriteJson(value);
}
