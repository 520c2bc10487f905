/*
 * Keeps the choice of remote value service as a setting, with Firebase unless another is set.
 */
#pragma once

#include "sdk/kernel/SettingsAsset.h"

enum class RemoteConfigServiceType { Firebase = 0, GameAnalytics = 1 };
// A new service needs its entry here as well as in the enum, with the same number in both.
constexpr auto EnumNames(RemoteConfigServiceType) {
  return std::to_array<EnumName>({{"Firebase", 0}, {"GameAnalytics", 1}});
}

// Which service the remote values come from. Only its module is installed.
class RemoteConfigSettings : public SingletonSettingsAsset<RemoteConfigSettings> {
 public:
  RemoteConfigServiceType PreferredRemoteConfigService = RemoteConfigServiceType::Firebase;

  static void Describe(Type<RemoteConfigSettings>& type) {
    DescribeBase(type);
    type.Field("PreferredRemoteConfigService", &RemoteConfigSettings::PreferredRemoteConfigService);
  }
};
