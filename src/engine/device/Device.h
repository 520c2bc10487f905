#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Event.h"

namespace engine {

// What doesn't change while the program runs. Facts that this device doesn't tell are absent.
struct DeviceFacts {
  std::optional<std::string> Model, Manufacturer;  // as its maker writes them
  std::string System;                              // "Debian GNU/Linux 12 (bookworm)"
  std::optional<std::string> CpuName, CpuVendor;
  int CpuCores = 1;
  std::optional<int> CpuLowestMHz, CpuHighestMHz;
  int MemoryMb = 0;
  std::optional<std::string> GpuName, GpuVendor, GraphicsApi;  // once there is something to draw on
  std::string Language = "en";                                 // two or three letters
  std::string Locale = "en_US";
  std::string TimeZone = "UTC";  // "Europe/Berlin"
};

enum class NetworkReach { None, Carrier, LocalNetwork };
enum class BatteryStatus { Charging, Discharging, Full };

// The device that the program runs on.
class Device {
 public:
  static const DeviceFacts& Facts();
  static void SetGpu(const std::string& name, const std::string& vendor, const std::string& api);  // for the window

  static std::optional<float> BatteryLevel();  // 0 to 1; absent without a battery
  static std::optional<engine::BatteryStatus> BatteryStatus();
  static int FreeMemoryMb();
  static int UsedMemoryMb();     // by this program
  static int64_t StorageFree();  // bytes, where the player's folder is
  static int64_t StorageTotal();
  static Event<> MemoryLow;  // the system wants memory back

  // Every service that the game talks to is part of the program here, so it counts as connected until this is switched:
  // by a test, or in the developer's panels.
  static NetworkReach Reach();
  static void SetReach(NetworkReach reach);

  // Shows a page in the browser. False, with a message, for anything but a well-formed http or https address.
  static bool OpenUrl(const std::string& url);
  static void Vibrate(float seconds);
};

}  // namespace engine
