/*
 * Reads the computer's facts on the calling thread and tells them to the proxy on another one,
 * mixed with the scripted answer.
 */
#include "standins/UserDataPlugin.h"

#include "engine/device/Device.h"
#include "standins/AppBridge.h"
#include "standins/Standins.h"

using engine::Device;

void UserDataPlugin::getAllData(std::shared_ptr<AndroidUserDataProxy> callback) {
  constexpr int64_t Megabyte = 1 << 20;
  // The facts are read here and captured by value, so the other thread needs neither the plugin
  // nor Device. Storage goes over in whole megabytes: 5368709120 bytes become 5120.
  auto tell = [callback, facts = Device::Facts(), free = Device::StorageFree() / Megabyte,
               total = Device::StorageTotal() / Megabyte, ram = getRamFreeSize()](const engine::Value& answer) {
    // A failed call sets nothing but still completes, so whoever waits for the end gets it.
    if (!answer["fails"].IsNull()) return callback->sendCompleted();
    const std::string maker = facts.Manufacturer.value_or("");
    callback->setDeviceInfo(maker, maker, std::to_string(AppBridge::ApiLevel), answer["rooted"].Bool(), false);
    callback->setCpuInfo(facts.CpuName.value_or(""), facts.CpuName ? "cpuinfo" : "", facts.CpuVendor.value_or(""),
                         facts.CpuHighestMHz.value_or(0), facts.CpuLowestMHz.value_or(0));
    callback->setMemoryInfo(free, total, answer["cardFree"].Int64(), answer["cardTotal"].Int64(), ram);
    callback->setMiscellaneous(answer["carrier"].Text(), facts.TimeZone, answer["headphones"].Bool());
    callback->sendCompleted();
  };
  Standins::AskOnThread("UserData.getAllData", {}, tell);
}

uint64_t UserDataPlugin::getRamFreeSize() { return uint64_t(Device::FreeMemoryMb()); }

bool UserDataPlugin::isHeadphonesConnected() {
  return Standins::Ask("UserData.isHeadphonesConnected")["headphones"].Bool();
}
