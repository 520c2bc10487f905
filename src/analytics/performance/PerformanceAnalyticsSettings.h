#pragma once

#include "sdk/kernel/SettingsAsset.h"
#include "sdk/remoteconfig/RemoteData.h"

class PerformanceAnalyticsSettings : public SingletonSettingsAsset<PerformanceAnalyticsSettings> {
 public:
  std::vector<int> FPSBuckets{20, 29, 40, 59, 90, 120};  // each counts the rates below it; order doesn't matter
  int RAMCheckFrequency = 1;                             // seconds between samples
  int FPSDropThreshold = 30;                             // a rate that falls below it is a drop

  static void Describe(Type<PerformanceAnalyticsSettings>& type) {
    DescribeBase(type);
    type.Field("_fpsBuckets", &PerformanceAnalyticsSettings::FPSBuckets);
    type.Field("_ramCheckFrequency", &PerformanceAnalyticsSettings::RAMCheckFrequency);
    type.Field("_fpsDropThreshold", &PerformanceAnalyticsSettings::FPSDropThreshold);
  }
};

// Whether frame rate and memory are watched.
class PerformanceAnalyticsRemotes : public AbstractRemoteData<PerformanceAnalyticsRemotes> {
 public:
  bool FPSAnalyticsOn = false, RAMAnalyticsOn = false;

  static void Describe(Type<PerformanceAnalyticsRemotes>& type) {
    type.Field("FPSAnalyticsOn", &PerformanceAnalyticsRemotes::FPSAnalyticsOn);
    type.Field("RAMAnalyticsOn", &PerformanceAnalyticsRemotes::RAMAnalyticsOn);
  }
};
