#pragma once

#include <functional>

#include "Common.h"

enum class ConsentStatus { Unknown = 0, NotRequired = 1, Required = 2, Obtained = 3 };
constexpr auto EnumNames(ConsentStatus) {
  return std::to_array<EnumName>({{"Unknown", 0}, {"NotRequired", 1}, {"Required", 2}, {"Obtained", 3}});
}

enum class PrivacyOptionsRequirementStatus { Unknown = 0, NotRequired = 1, Required = 2 };
constexpr auto EnumNames(PrivacyOptionsRequirementStatus) {
  return std::to_array<EnumName>({{"Unknown", 0}, {"NotRequired", 1}, {"Required", 2}});
}

// The outside consent platform, as far as the consent manager calls it. It stores the player's answer in the system's
// preferences ("IABTCF_TCString"), where other services read it.
class IUserMessagingPlatform {
 public:
  static IUserMessagingPlatform& DefaultInstance();  // defined by whatever stands for it on this platform
  virtual ~IUserMessagingPlatform() = default;

  struct FormError {
    int ErrorCode = 0;
    std::string Message;
  };
  using Callback = std::function<void(const std::optional<FormError>& error)>;

  virtual void RaiseEventsOnMainThread() = 0;  // before any other call
  virtual void UpdateConsentInformation(bool tagForUnderAgeOfConsent, Callback callback) = 0;
  virtual ConsentStatus Status() const = 0;
  virtual PrivacyOptionsRequirementStatus PrivacyOptionsRequirement() const = 0;
  virtual bool IsConsentFormAvailable() const = 0;
  virtual void Reset() = 0;

  virtual void LoadConsentForm(Callback callback) = 0;
  virtual void ShowConsentForm(Callback onClosed) = 0;  // the one that was loaded
  virtual void ShowPrivacyOptionsForm(Callback onClosed) = 0;
};
