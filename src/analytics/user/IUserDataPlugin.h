#pragma once

#include <memory>

#include "Common.h"

// What the phone's plugin "com.customsdk.analytics.AndroidUserData" calls back, on a thread of its own. An empty text
// or a number below 1 is a fact that it doesn't know.
class AndroidUserDataProxy {
 public:
  virtual ~AndroidUserDataProxy() = default;
  virtual void setDeviceInfo(std::string brandName, std::string manufacturerName, std::string apiVersion, bool isRooted,
                             bool isEmulator) = 0;
  virtual void setCpuInfo(std::string cpuName, std::string cpuNameSource, std::string cpuVendor, int maxCpuFrequency,
                          int minCpuFrequency) = 0;
  virtual void setMemoryInfo(int64_t mainStorageFreeSize, int64_t mainStorageTotalSize, int64_t extendedStorageFreeSize,
                             int64_t extendedStorageTotalSize, uint64_t freeRamOnStartup) = 0;
  virtual void setMiscellaneous(std::string connectionCarrierName, std::string timeZoneId,
                                bool isHeadphonesPlugged) = 0;
  virtual void sendCompleted() = 0;  // the last
};

// The calls that are made on that plugin.
class IUserDataPlugin {
 public:
  virtual ~IUserDataPlugin() = default;
  virtual void getAllData(std::shared_ptr<AndroidUserDataProxy> callback) = 0;
  virtual uint64_t getRamFreeSize() = 0;  // MB
  virtual bool isHeadphonesConnected() = 0;
};
