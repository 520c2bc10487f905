/*
 * Describes the analytics settings to the asset system and answers two questions about them:
 * whether a count should be reported, and which override lists belong to a module. A count is
 * judged either by a formula or by membership in a list, as LogicType says.
 */
#include "analytics/framework/AnalyticsSettings.h"

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void AnalyticsSettings::Describe(Type<AnalyticsSettings>& type) {
  DescribeBase(type);
  type.Field("_useLegacyEventSystem", &AnalyticsSettings::UseLegacyEventSystem);
  type.Field("_sendRewardEventsToFirebaseAndAppsflyer", &AnalyticsSettings::SendRewardEventsToFirebaseAndAppsflyer);
}

EventsSequenceLogicSettings::EventsSequenceLogicSettings(int every, int max)
    : NotifyEveryNEvent(every), MaxNotifyLevel(max) {
  // Comparing i with max / every keeps i * every from overflowing, and the test of every comes
  // first to avoid a division by zero. For every = 5 and max = 22 the bound is 4, which gives 5,
  // 10, 15, 20.
  for (int i = 1; every > 0 && i <= max / every; ++i) Sequence.push_back(i * every);
}

bool EventsSequenceLogicSettings::IsShouldNotify(int counter) const {
  switch (LogicType) {
    case ESequenceType::Formula:
      // An interval of 0 can't be a divisor, so then only the count 0 passes. The widening to 64
      // bits matters for the lowest int divided by -1, which overflows in int.
      return (NotifyEveryNEvent ? int64_t(counter) % NotifyEveryNEvent : counter) == 0 && counter <= MaxNotifyLevel;
    case ESequenceType::List: return std::ranges::find(Sequence, counter) != Sequence.end();
  }
  // Reached when LogicType holds a number outside the enum, as a cast or loaded data can give it.
  Tessaro::Logger().LogWarning(
      format("[AbstractMediationAdsAnalytics] Unsupported Logic type {} in settings.", int(LogicType)));
  return false;
}

void EventsSequenceLogicSettings::Describe(Type<EventsSequenceLogicSettings>& type) {
  type.Field("LogicType", &EventsSequenceLogicSettings::LogicType);
  type.Field("NotifyEveryNEvent", &EventsSequenceLogicSettings::NotifyEveryNEvent);
  type.Field("MaxNotifyLevel", &EventsSequenceLogicSettings::MaxNotifyLevel);
  type.Field("Sequence", &EventsSequenceLogicSettings::Sequence);
  type.Field("IsCustomized", &EventsSequenceLogicSettings::IsCustomized);
}

void AnalyticsEventsOverrideData::Describe(Type<AnalyticsEventsOverrideData>& type) {
  type.Field("AnalyticsModule", &AnalyticsEventsOverrideData::AnalyticsModule);
  type.Field("GameEventsOverride", &AnalyticsEventsOverrideData::GameEventsOverride);
  type.Field("RewardedEventsOverride", &AnalyticsEventsOverrideData::RewardedEventsOverride);
  type.Field("InterstitialEventsOverride", &AnalyticsEventsOverrideData::InterstitialEventsOverride);
}

const AnalyticsEventsOverrideData* AnalyticsEventsOverrideSettings::GetOverrideSettings(
    AnalyticsOverridableModule module) const {
  // Compares for equality and not by bits, and the first match wins if a module is entered twice.
  auto found = std::ranges::find(Overrides, module, &AnalyticsEventsOverrideData::AnalyticsModule);
  return found == Overrides.end() ? nullptr : &*found;
}

void AnalyticsEventsOverrideSettings::Describe(Type<AnalyticsEventsOverrideSettings>& type) {
  DescribeBase(type);
  type.Field("ModulesToOverride", &AnalyticsEventsOverrideSettings::ModulesToOverride);
  type.Field("Overrides", &AnalyticsEventsOverrideSettings::Overrides);
}
