/*
 * Answers questions about the Linux machine from the system's own files and from SDL. Facts that
 * stay the same are read once, at the first call of Facts or SetGpu; battery, memory and storage
 * are asked anew each time. The network reach is just a variable that SetReach changes. OpenUrl
 * checks an address before it passes it to the current Platform, which also does the vibrating.
 */
#include "engine/device/Device.h"

#include <SDL2/SDL_cpuinfo.h>
#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_power.h>
#include <SDL2/SDL_stdinc.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Platform.h"

namespace engine {

Event<> Device::MemoryLow;

namespace {

NetworkReach reach = NetworkReach::LocalNetwork;

std::string Trimmed(std::string_view text) {
  size_t first = text.find_first_not_of(" \t\""), last = text.find_last_not_of(" \t\"");
  // Text of nothing but blanks and quotes gives an empty string.
  return first == std::string_view::npos ? std::string() : std::string(text.substr(first, last - first + 1));
}

// The value behind "name:" or "name=" in one of the system's lists, or the whole first line without a name.
std::optional<std::string> ReadFact(const char* file, std::string_view name = {}) {
  // A file that can't be opened yields no lines, so the fact is simply absent.
  std::ifstream stream(file);
  for (std::string line; std::getline(stream, line);) {
    // Splits at the first sign only; the value may contain more of them.
    size_t split = line.find_first_of(":=");
    if (!name.empty() && (split == std::string::npos || Trimmed(std::string_view(line).substr(0, split)) != name))
      continue;
    std::string value = Trimmed(name.empty() ? std::string_view(line) : std::string_view(line).substr(split + 1));
    // An empty value doesn't end the search. Of repeated names, such as "model name" for each
    // core, the first with a value counts.
    if (!value.empty()) return value;
  }
  return {};
}

std::optional<int> ReadMHz(const char* file) {
  int value = 0;
  std::optional<std::string> text = ReadFact(file);
  // The system gives kHz: 3600000 becomes 3600.
  return text && ParseInt(*text, value) ? std::optional<int>(value / 1000) : std::nullopt;
}

// "16303940 kB" in megabytes.
int ReadMb(const char* file, std::string_view name) {
  int value = 0;
  std::string text = ReadFact(file, name).value_or("");
  return ParseInt(std::string_view(text).substr(0, text.find(' ')), value) ? value / 1024 : 0;
}

DeviceFacts& TheFacts() {
  // Set up once, even if several threads come first together. Not const, because SetGpu fills in
  // its part later.
  static DeviceFacts facts = [] {
    DeviceFacts read;
    read.Model = ReadFact("/sys/class/dmi/id/product_name");
    read.Manufacturer = ReadFact("/sys/class/dmi/id/sys_vendor");
    read.System = ReadFact("/etc/os-release", "PRETTY_NAME").value_or("Linux");
    read.CpuName = ReadFact("/proc/cpuinfo", "model name");
    read.CpuVendor = ReadFact("/proc/cpuinfo", "vendor_id");
    read.CpuCores = SDL_GetCPUCount();
    read.CpuLowestMHz = ReadMHz("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_min_freq");
    read.CpuHighestMHz = ReadMHz("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
    read.MemoryMb = SDL_GetSystemRAM();
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
      // The array ends with an entry without a language, so an empty list leaves the defaults.
      // Only the first, most preferred entry is used; "de" with "DE" gives "de_DE".
      if (locales->language) {
        read.Language = locales->language;
        read.Locale = locales->country ? read.Language + "_" + locales->country : read.Language;
      }
      SDL_free(locales);
    }
    std::error_code error;
    // Follows the link, for example to /usr/share/zoneinfo/Europe/Berlin, and keeps what stands
    // behind the 9 characters of "zoneinfo/". With the error code a missing file doesn't throw,
    // and "UTC" remains.
    std::string zone = std::filesystem::canonical("/etc/localtime", error).string();
    if (size_t at = zone.find("zoneinfo/"); at != std::string::npos) read.TimeZone = zone.substr(at + 9);
    return read;
  }();
  return facts;
}

std::filesystem::space_info Storage() {
  std::error_code error;
  std::filesystem::space_info space = std::filesystem::space(Preferences::Folder(), error);
  // On an error the library sets the fields to -1; zeros are returned instead.
  return error ? std::filesystem::space_info{} : space;
}

}  // namespace

const DeviceFacts& Device::Facts() { return TheFacts(); }

void Device::SetGpu(const std::string& name, const std::string& vendor, const std::string& api) {
  // Writes into the object that Facts returns, so references taken earlier see the change.
  TheFacts().GpuName = name;
  TheFacts().GpuVendor = vendor;
  TheFacts().GraphicsApi = api;
}

std::optional<float> Device::BatteryLevel() {
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return percent >= 0 ? std::optional<float>(float(percent) / 100) : std::nullopt;
}

std::optional<BatteryStatus> Device::BatteryStatus() {
  switch (SDL_GetPowerInfo(nullptr, nullptr)) {
    // Before "::" only types and namespaces are looked up, so this means the enum and not the
    // method of the same name.
    case SDL_POWERSTATE_ON_BATTERY: return BatteryStatus::Discharging;
    case SDL_POWERSTATE_CHARGING: return BatteryStatus::Charging;
    case SDL_POWERSTATE_CHARGED: return BatteryStatus::Full;
    default: return {};
  }
}

int Device::FreeMemoryMb() { return ReadMb("/proc/meminfo", "MemAvailable"); }
int Device::UsedMemoryMb() { return ReadMb("/proc/self/status", "VmRSS"); }
int64_t Device::StorageFree() { return int64_t(Storage().available); }
int64_t Device::StorageTotal() { return int64_t(Storage().capacity); }

NetworkReach Device::Reach() { return reach; }
void Device::SetReach(NetworkReach value) { reach = value; }

bool Device::OpenUrl(const std::string& url) {
  std::string lower = ToLower(url);
  // The index where the host begins, or 0 for any other scheme. The lower-case copy serves only
  // this test; the address is passed on as it was written.
  size_t host = lower.starts_with("https://") ? 8 : lower.starts_with("http://") ? 7 : 0;
  bool plain = std::all_of(url.begin(), url.end(), [](char c) {
    // Letters beyond ASCII fail here too, whether char is signed or not; they have to come
    // percent-encoded.
    return c > ' ' && c < 127 && std::string_view("\"'<>\\^`{|}").find(c) == std::string_view::npos;
  });
  if (!host || !plain || host >= url.size() || std::string_view("/?#").find(url[host]) != std::string_view::npos) {
    Log::Warning(format("\"{}\" is not opened: it is no http or https address", url));
    return false;
  }
  return Platform::Current().OpenUrl(url);
}

void Device::Vibrate(float seconds) { Platform::Current().Vibrate(seconds); }

}  // namespace engine
