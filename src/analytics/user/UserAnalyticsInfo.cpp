/*
 * Gathers the facts of the device and turns them into event properties. The plugin fills a Proxy
 * on its own thread; when it is done, a copy travels through Frame::Later to AndroidUserData,
 * which keeps it and raises DataAvailable. CreateProperties then merges that copy with what the
 * engine knows at the moment of the call. It can be called before the plugin has answered, but
 * then the plugin's facts are missing or replaced by the engine's.
 */
#include "analytics/user/UserAnalyticsInfo.h"

#include <fmt/chrono.h>

#include <mutex>

#include "Version.h"
#include "analytics/framework/AnalyticsParameters.h"
#include "analytics/user/IUserDataPlugin.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppUtility.h"
#include "sdk/platform/SoundUtility.h"

using engine::Device;
using engine::Screen;
using engine::Value;

// Filled on the plugin's thread; the main thread gets a copy.
class AndroidUserData::Proxy : public AndroidUserDataProxy {
 public:
  // The owner is held by reference and used again by the frame task, so it must outlive both the
  // plugin's calls and that task.
  explicit Proxy(AndroidUserData& owner) : _owner(owner) {}

  void setDeviceInfo(std::string brandName, std::string manufacturerName, std::string apiVersion, bool isRooted,
                     bool isEmulator) override {
    // Each setter fills its own part under the lock, so their order among themselves doesn't
    // matter, as long as sendCompleted follows them.
    std::scoped_lock lock(_mutex);
    _data.BrandName = std::move(brandName);
    _data.ManufacturerName = std::move(manufacturerName);
    _data.ApiVersion = std::move(apiVersion);
    _data.IsRooted = isRooted;
    _data.IsEmulator = isEmulator;
  }
  void setCpuInfo(std::string cpuName, std::string cpuNameSource, std::string cpuVendor, int maxCpuFrequency,
                  int minCpuFrequency) override {
    std::scoped_lock lock(_mutex);
    _data.CpuName = std::move(cpuName);
    _data.CpuNameSource = std::move(cpuNameSource);
    _data.CpuVendor = std::move(cpuVendor);
    _data.MaxCpuFrequency = maxCpuFrequency;
    _data.MinCpuFrequency = minCpuFrequency;
  }
  void setMemoryInfo(int64_t mainStorageFreeSize, int64_t mainStorageTotalSize, int64_t extendedStorageFreeSize,
                     int64_t extendedStorageTotalSize, uint64_t freeRamOnStartup) override {
    std::scoped_lock lock(_mutex);
    _data.MainStorageFreeSize = mainStorageFreeSize;
    _data.MainStorageTotalSize = mainStorageTotalSize;
    _data.ExtendedStorageFreeSize = extendedStorageFreeSize;
    _data.ExtendedStorageTotalSize = extendedStorageTotalSize;
    _data.FreeRamOnStartup = freeRamOnStartup;
  }
  void setMiscellaneous(std::string connectionCarrierName, std::string timeZoneId, bool isHeadphonesPlugged) override {
    std::scoped_lock lock(_mutex);
    _data.ConnectionCarrierName = std::move(connectionCarrierName);
    _data.TimeZoneId = std::move(timeZoneId);
    _data.IsHeadphonesPlugged = isHeadphonesPlugged;
  }
  void sendCompleted() override {
    std::scoped_lock lock(_mutex);
    // The data is copied into the task while the lock is held. The task refers to the owner but
    // not to this proxy, so the plugin may let go of the proxy before the task runs.
    engine::Frame::Later([&owner = _owner, data = _data] { owner.Receive(data); });
  }

 private:
  AndroidUserData& _owner;
  std::mutex _mutex;
  TessaroSDK::UserData _data;
};

void AndroidUserData::RequestNativeUserData() {
  // Later calls return here even while the answer is still under way; DataAvailable serves all who
  // wait.
  if (std::exchange(_requested, true)) return;
  // Without a plugin the empty answer is received within this very call, so DataAvailable is
  // raised before it returns. Listeners must be added before the request.
  if (auto* plugin = Tessaro::ServiceLocator().Resolve<IUserDataPlugin>())
    plugin->getAllData(std::make_shared<Proxy>(*this));
  else Receive({});
}

void AndroidUserData::Receive(const TessaroSDK::UserData& data) {
  // The first answer stays. It is stored before the event is raised, so listeners already find it
  // through Data.
  if (_data) return;
  _data = data;
  DataAvailable.Raise();
}

const TessaroSDK::UserData& AndroidUserData::Data() const {
  // Static, so that the returned reference stays valid; its fields keep their defaults, which
  // stand for unknown.
  static const TessaroSDK::UserData unknown;
  return _data ? *_data : unknown;
}

std::optional<bool> UserAnalyticsInfo::GetIsGdprZone() const {
  // A negative value counts as no answer yet: -1 gives none, 0 gives false, 1 gives true.
  const int applies = Tessaro::ServiceLocator().Resolve<AppUtility>()->GetCachedIntValue("IABTCF_gdprApplies");
  return applies < 0 ? std::nullopt : std::optional(applies != 0);
}

namespace {

// Takes the facts that are known, as texts.
struct Facts {
  EventProperties Properties;

  void Add(const char* key, const Value& value) {
    std::string text = AnalyticsEventPropertiesEnricher::TextOf(value);
    // An empty text leaves the key out altogether instead of sending a blank.
    if (!text.empty()) Properties.Set(key, std::move(text));
  }
  template <class T>
  void Add(const char* key, const std::optional<T>& value) {
    // Only an empty optional is skipped; a known false is still added.
    if (value) Add(key, Value(*value));
  }
  // The first amount wins if it is above 0. So 2800 with 2400 gives 2800, 0 with 2400 gives 2400,
  // and 0 with 0 adds nothing.
  void AddAmount(const char* key, int64_t amount, int64_t otherwise = 0) {
    if (amount > 0 || otherwise > 0) Add(key, amount > 0 ? amount : otherwise);
  }
};

}  // namespace

EventProperties UserAnalyticsInfo::CreateProperties() const {
  // Both tables are indexed by the number of an engine enum, so their order must match it.
  static constexpr const char* Battery[] = {"Charging", "Discharging", "Full"};
  static constexpr const char* Reach[] = {"NotReachable", "ReachableViaCarrierDataNetwork",
                                          "ReachableViaLocalAreaNetwork"};
  const TessaroSDK::UserData& native = Native.Data();
  const engine::DeviceFacts& device = Device::Facts();
  // Prefers the plugin's text to the engine's. If both are missing the result is empty, and Add
  // drops it.
  auto either = [](const std::string& told, const std::optional<std::string>& known) {
    return told.empty() ? known.value_or("") : told;
  };
  Facts facts;
  facts.Add("model", device.Model);
  facts.Add("battery_level", Device::BatteryLevel());
  if (auto status = Device::BatteryStatus()) facts.Add("battery_status", Battery[int(*status)]);
  facts.Add("is_rooted", native.IsRooted);
  facts.Add("is_emulator", native.IsEmulator);

  facts.Add("gpu_name", device.GpuName);
  facts.Add("gpu_vendor", device.GpuVendor);
  facts.Add("graphics_api", device.GraphicsApi);
  facts.Add("gpu_is_multithreaded", false);  // "gpu_size" would follow, but OpenGL ES doesn't tell it

  facts.Add("cpu_info", native.CpuNameSource);
  facts.Add("cpu_name", either(native.CpuName, device.CpuName));
  // Stays the engine's name even where "cpu_name" came from the plugin, so the two can differ.
  facts.Add("cpu_type", device.CpuName);
  facts.Add("cpu_vendor", either(native.CpuVendor, device.CpuVendor));
  facts.Add("cpu_cores", device.CpuCores);
  facts.AddAmount("cpu_frequency_max", native.MaxCpuFrequency, device.CpuHighestMHz.value_or(0));
  facts.AddAmount("cpu_frequency_min", native.MinCpuFrequency, device.CpuLowestMHz.value_or(0));
  // Both amounts are in MB, so one can stand in for the other, but the plugin's dates from startup
  // and the engine's from now.
  facts.AddAmount("ram_free", int64_t(native.FreeRamOnStartup), Device::FreeMemoryMb());
  facts.AddAmount("ram_total", device.MemoryMb);

  // Derived from the size alone: 1920 by 1080 gives "LandscapeLeft", while a square screen counts
  // as "Portrait".
  facts.Add("screen_orientation", Screen::Width() > Screen::Height() ? "LandscapeLeft" : "Portrait");
  facts.Add("dpi", Screen::Dpi());
  facts.Add("screen_width", Screen::Width());
  facts.Add("screen_height", Screen::Height());  // nor is the "brightness" told

  facts.AddAmount("storage_main_free", native.MainStorageFreeSize);
  facts.AddAmount("storage_main_total", native.MainStorageTotalSize);
  // Judged by the total, because a full card has 0 free and AddAmount would drop that. Without a
  // card neither key is sent.
  if (native.ExtendedStorageTotalSize > 0) facts.Add("storage_sd_free", native.ExtendedStorageFreeSize);
  facts.AddAmount("storage_sd_total", native.ExtendedStorageTotalSize);

  facts.Add("locale", device.Locale);
  // Local time with no zone in the text, so values from different zones can't be compared
  // directly.
  facts.Add("time", fmt::format("{:%Y-%m-%d %H:%M:%S}", fmt::localtime(std::time_t(Clock::Utc()))));
  facts.Add("conn_type", Reach[int(Device::Reach())]);
  facts.Add("conn_carrier", native.ConnectionCarrierName);
  facts.Add("headphones_plugged", native.IsHeadphonesPlugged);
  facts.Add("is_gdpr_zone", GetIsGdprZone());
  facts.Add("engine_version", ProgramVersion);
  facts.Add("sdk_version", Tessaro::SDK_VERSION);
  facts.Add("volume_music_value", ValueUtility::ToStringInvariant(SoundUtility::Volume(), 2));
  facts.Add("volume_music_muted", SoundUtility::IsMuted());
  return facts.Properties;
}
