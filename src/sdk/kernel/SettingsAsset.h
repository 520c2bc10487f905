#pragma once

#include "Common.h"

// The settings of one of the SDK's modules, T: content/data/sdk/T.json. Where there is no such file the defaults serve;
// whoever must not act on those asks DoesInstanceExist first.
template <class T>
class SingletonSettingsAsset : public DataAsset {
 public:
  int Version = 0;

  static T& Instance() {
    static T* instance = DoesInstanceExist() ? engine::Assets::Load<T>(Name()) : nullptr;
    if (!instance) instance = static_cast<T*>(Types::Of<T>().Make());
    return *instance;
  }
  static bool DoesInstanceExist() { return engine::Assets::Exists(engine::IdOf<T>(), Name()); }

 protected:
  static void DescribeBase(Type<T>& type) {
    type.template Base<DataAsset>();
    type.Field("Version", &T::Version);
  }

 private:
  static std::string Name() { return format("sdk/{}", Types::Of<T>().Name); }
};

// A setting with a value for each platform. This one reads Android's.
template <class T>
struct PlatformSpecificSetting {
  T Ios{}, Android{}, Web{};

  const T& CurrentPlatformValue() const { return Android; }
  void SetCurrentPlatformValue(T value) { Android = std::move(value); }

  static void Describe(Type<PlatformSpecificSetting>& type) {
    type.Field("Ios", &PlatformSpecificSetting::Ios);
    type.Field("Android", &PlatformSpecificSetting::Android);
    type.Field("Web", &PlatformSpecificSetting::Web);
  }
};
using PlatformSpecificBoolSetting = PlatformSpecificSetting<bool>;
using PlatformSpecificIntSetting = PlatformSpecificSetting<int>;
using PlatformSpecificStringSetting = PlatformSpecificSetting<std::string>;
using PlatformSpecificStringListSetting = PlatformSpecificSetting<std::vector<std::string>>;
