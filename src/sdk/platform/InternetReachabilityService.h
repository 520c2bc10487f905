/*
 * Asks the device for its network connection once a frame and raises an event when the answer
 * differs from the last one.
 */
#pragma once

#include "Common.h"
#include "engine/device/Device.h"

// Whether outside services can be reached, and over what.
class IInternetReachabilityService {
 public:
  virtual ~IInternetReachabilityService() = default;
  Event<engine::NetworkReach> InternetReachabilityChanged;
  virtual engine::NetworkReach InternetReachability() const = 0;
};

class InternetReachabilityService : public Component, public IInternetReachabilityService {
 public:
  engine::NetworkReach InternetReachability() const override { return _internetReachability; }

  static void Describe(Type<InternetReachabilityService>& type) { type.Implements<IInternetReachabilityService>(); }

 protected:
  void OnFrame() override {
    engine::NetworkReach reach = engine::Device::Reach();
    // The new value is stored before the event, so listeners can ask for it.
    if (std::exchange(_internetReachability, reach) != reach) InternetReachabilityChanged.Raise(reach);
  }

 private:
  // Until the first frame the answer is None. A device that is online therefore raises the event
  // in that frame.
  engine::NetworkReach _internetReachability = engine::NetworkReach::None;
};
