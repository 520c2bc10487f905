/*
 * Offers the default values behind an interface, so that their readers needn't know the settings
 * asset that holds them.
 */
#pragma once

#include "sdk/kernel/SettingsAsset.h"
#include "sdk/remoteconfig/ConfigValue.h"

// The remote values that come with the game.
class IRemoteConfigDefaults {
 public:
  virtual ~IRemoteConfigDefaults() = default;
  virtual ConfigValues GetDefaults() const = 0;
};

class RemoteConfigDefaults : public SingletonSettingsAsset<RemoteConfigDefaults>, public IRemoteConfigDefaults {
 public:
  struct Pair {
    std::string Key, Value;

    static void Describe(Type<Pair>& type);
  };
  // GetDefaults reads this list first, so its value wins when a key is in both.
  std::vector<Pair> Defaults;
  std::vector<Pair> AddedDefaults;  // by tools

  ConfigValues GetDefaults() const override;

  static void Describe(Type<RemoteConfigDefaults>& type);
};
