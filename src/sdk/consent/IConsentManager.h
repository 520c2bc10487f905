#pragma once

// What the player allows the publisher to do with his data.
class IConsentManager {
 public:
  virtual ~IConsentManager() = default;
  virtual bool IsPrivacySettingsAvailable() const = 0;  // there is a form on which he can change it
  virtual void TryShowUpdateConsentForm() = 0;
};
