#pragma once

#include "Common.h"

// What the device's system tells of the links that open the program.
class IPlatformLinks {
 public:
  static IPlatformLinks& DefaultInstance();

  virtual ~IPlatformLinks() = default;
  Event<const std::string&> DeepLinkActivated;  // while the program runs already
  virtual std::string LaunchLink() const = 0;   // empty when it was started another way
};
