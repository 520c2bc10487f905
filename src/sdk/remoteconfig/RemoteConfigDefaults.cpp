/*
 * Merges two lists of key and value pairs from a settings asset into the one map of defaults.
 */
#include "sdk/remoteconfig/RemoteConfigDefaults.h"

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void RemoteConfigDefaults::Pair::Describe(Type<Pair>& type) {
  type.Field("Key", &Pair::Key);
  type.Field("Value", &Pair::Value);
}

void RemoteConfigDefaults::Describe(Type<RemoteConfigDefaults>& type) {
  DescribeBase(type);
  type.Field("Defaults", &RemoteConfigDefaults::Defaults);
  type.Field("AddedDefaults", &RemoteConfigDefaults::AddedDefaults);
}

ConfigValues RemoteConfigDefaults::GetDefaults() const {
  ConfigValues defaults;
  // The order decides: emplace keeps what is already there. With A=1 in Defaults and A=2 in
  // AddedDefaults the map holds 1 and an error is logged.
  for (const std::vector<Pair>* pairs : {&Defaults, &AddedDefaults})
    for (const Pair& pair : *pairs)
      if (!defaults.emplace(pair.Key, pair.Value).second && defaults[pair.Key].StringValue != pair.Value)
        Tessaro::Logger().LogError(format("The remote value {} has two defaults: the first one is taken", pair.Key));
  return defaults;
}
