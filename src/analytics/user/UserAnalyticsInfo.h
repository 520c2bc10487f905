#pragma once

#include "analytics/framework/IAnalytics.h"

namespace TessaroSDK {

// What the phone's plugin has told. An empty text or 0 is unknown.
struct UserData {
  std::string BrandName, ManufacturerName, ApiVersion;
  std::optional<bool> IsRooted, IsEmulator;
  std::string CpuName, CpuNameSource, CpuVendor;
  int MinCpuFrequency = 0, MaxCpuFrequency = 0;  // MHz
  int64_t MainStorageFreeSize = 0, MainStorageTotalSize = 0, ExtendedStorageFreeSize = 0, ExtendedStorageTotalSize = 0;
  uint64_t FreeRamOnStartup = 0;  // MB, as the storage
  std::string ConnectionCarrierName, TimeZoneId;
  std::optional<bool> IsHeadphonesPlugged;
};

}  // namespace TessaroSDK

// Asks the plugin once, and brings its answer to the main thread.
class AndroidUserData {
 public:
  Event<> DataAvailable;

  void RequestNativeUserData();  // without a plugin there is nothing to wait for
  bool IsDataAvailable() const { return _data.has_value(); }
  const TessaroSDK::UserData& Data() const;  // all unknown until then

 private:
  class Proxy;
  void Receive(const TessaroSDK::UserData& data);

  std::optional<TessaroSDK::UserData> _data;
  bool _requested = false;
};

// The facts of this device: the plugin's where it has told them, else the engine's.
class UserAnalyticsInfo {
 public:
  AndroidUserData Native;

  std::optional<bool> GetIsGdprZone() const;  // none until the consent platform has said
  EventProperties CreateProperties() const;   // as texts; what is unknown is left out
};
