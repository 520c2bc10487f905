/*
 * Holds the settings that decide how analytics events are sent and at which counts a service is
 * notified. A service's own settings derive from AnalyticsConstantsSettings and supply defaults,
 * which give way to a sequence customized for the current platform.
 * AnalyticsEventsOverrideSettings separately keeps replacement lists for chosen modules. The types
 * list their fields in Describe, under names that may differ from those of the members.
 */
#pragma once

#include <set>

#include "sdk/kernel/SettingsAsset.h"

class AnalyticsSettings : public SingletonSettingsAsset<AnalyticsSettings> {
 public:
  // AnalyticsModuleInstaller::Initialize copies this into the manager's settings, so a change
  // after that doesn't reach them.
  bool UseLegacyEventSystem = false;
  PlatformSpecificBoolSetting SendRewardEventsToFirebaseAndAppsflyer;

  static void Describe(Type<AnalyticsSettings>& type);
};

enum class ESequenceType { Formula = 0, List = 1 };
// The argument only selects the overload by its type; its value is ignored.
constexpr auto EnumNames(ESequenceType) { return std::to_array<EnumName>({{"Formula", 0}, {"List", 1}}); }

// At which counts (of levels won, of adverts seen) a service is told: every so many up to a limit, or those of a list.
struct EventsSequenceLogicSettings {
  ESequenceType LogicType = ESequenceType::Formula;
  // Used by the formula alone. With both left at 0, only the count 0 passes.
  int NotifyEveryNEvent = 0, MaxNotifyLevel = 0;
  std::vector<int> Sequence;
  // Decides whether Choose takes this sequence or the service's default. It has no effect on
  // IsShouldNotify.
  bool IsCustomized = false;

  EventsSequenceLogicSettings() = default;
  EventsSequenceLogicSettings(int every, int max);  // the formula, and the same as a list

  bool IsShouldNotify(int counter) const;
  bool IsSendCustomData() const { return IsCustomized; }
  bool IsSendFormulaData() const { return IsCustomized && LogicType == ESequenceType::Formula; }
  bool IsSendSequenceData() const { return IsCustomized && LogicType == ESequenceType::List; }
  // Drops duplicates and sorts the counts, while Sequence keeps them as entered.
  std::set<int> SequenceAsHashSet() const { return {Sequence.begin(), Sequence.end()}; }

  static void Describe(Type<EventsSequenceLogicSettings>& type);
};

// The base of a service's own counts, T: what is customized for this platform, else T's defaults.
template <class T>
class AnalyticsConstantsSettings : public SingletonSettingsAsset<T> {
 public:
  using Sequence = EventsSequenceLogicSettings;
  PlatformSpecificSetting<Sequence> GameEventSettings, InterstitialEventSettings, RewardedEventSettings;

  Sequence CurrentGameEventSettings() const { return Choose(GameEventSettings, DefaultGameEventsSettings()); }
  Sequence CurrentInterstitialEventSettings() const {
    return Choose(InterstitialEventSettings, DefaultInterstitialEventsSettings());
  }
  Sequence CurrentRewardedEventSettings() const {
    return Choose(RewardedEventSettings, DefaultRewardedEventsSettings());
  }

  // Takes the derived type T, so each concrete settings class is described with its own base and
  // these three shared fields.
  static void Describe(Type<T>& type) {
    SingletonSettingsAsset<T>::DescribeBase(type);
    type.Field("_gameEventSettings", &T::GameEventSettings);
    type.Field("_interstitialEventSettings", &T::InterstitialEventSettings);
    type.Field("_rewardedEventSettings", &T::RewardedEventSettings);
  }

 protected:
  virtual Sequence DefaultGameEventsSettings() const = 0;
  virtual Sequence DefaultInterstitialEventsSettings() const = 0;
  virtual Sequence DefaultRewardedEventsSettings() const = 0;

  // The flag settles it for the whole sequence: counts filled in without IsCustomized are ignored,
  // and nothing is mixed with the defaults. The result is a copy.
  static Sequence Choose(const PlatformSpecificSetting<Sequence>& setting, Sequence otherwise) {
    return setting.CurrentPlatformValue().IsCustomized ? setting.CurrentPlatformValue() : otherwise;
  }
};

// Flags.
enum class AnalyticsOverridableModule {
  None = 0,
  AppMetrica = 1,
  AppsFlyer = 2,
  Firebase = 4,
  Velotrace = 8,
  GameAnalytics = 16,
  Facebook = 32
};
constexpr auto EnumNames(AnalyticsOverridableModule) {
  return std::to_array<EnumName>({{"None", 0},
                                  {"AppMetrica", 1},
                                  {"AppsFlyer", 2},
                                  {"Firebase", 4},
                                  {"Velotrace", 8},
                                  {"GameAnalytics", 16},
                                  {"Facebook", 32}});
}

struct AnalyticsEventsOverrideData {
  AnalyticsOverridableModule AnalyticsModule = AnalyticsOverridableModule::None;
  // These lists apply to an entry that doesn't set its own.
  std::vector<int> GameEventsOverride{5, 10, 15, 20}, RewardedEventsOverride{5, 10},
      InterstitialEventsOverride{5, 10, 15};

  static void Describe(Type<AnalyticsEventsOverrideData>& type);
};

// Lists of counts that take the place of some services' own.
class AnalyticsEventsOverrideSettings : public SingletonSettingsAsset<AnalyticsEventsOverrideSettings> {
 public:
  int ModulesToOverride = 0;  // a sum of AnalyticsOverridableModule
  std::vector<AnalyticsEventsOverrideData> Overrides;

  bool IsModuleOverridden(AnalyticsOverridableModule module) const {
    // The first test rejects None, which would otherwise match since 0 & 0 == 0. A combination
    // needs all its bits: with ModulesToOverride = 5, Firebase (4) is overridden, but AppMetrica
    // and AppsFlyer together (3) are not, as 5 & 3 is 1.
    return int(module) && (ModulesToOverride & int(module)) == int(module);
  }
  // Looks only at Overrides, not at ModulesToOverride, so an entry can be found for a module that
  // isn't switched on. The pointer leads into the vector and is void once that is changed.
  const AnalyticsEventsOverrideData* GetOverrideSettings(AnalyticsOverridableModule module) const;  // or null

  static void Describe(Type<AnalyticsEventsOverrideSettings>& type);
};
