#pragma once

#include <functional>
#include <string>
#include <vector>

// The outside service Facebook. All of it is for the main thread.
class IFacebookSdk {
 public:
  virtual ~IFacebookSdk() = default;
  static IFacebookSdk& DefaultInstance();

  // Calls back later, whether it has started or not.
  virtual void Init(const std::string& appId, const std::string& clientToken, std::function<void()> onComplete) = 0;
  virtual bool IsInitialized() const = 0;
  virtual void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) = 0;
  virtual void SetAdvertiserTrackingEnabled(bool enabled) = 0;
  virtual void SetAdvertiserIdCollectionEnabled(bool enabled) = 0;
  virtual void ActivateApp() = 0;  // tells that the game was opened
};
