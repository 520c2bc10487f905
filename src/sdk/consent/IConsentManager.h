#pragma once

#include "Common.h"

// What the player allows the publisher to do with his data, in regions where he must be asked.
class IConsentManager {
 public:
  virtual ~IConsentManager() = default;
  Event<> OnConsentStatusUpdate;  // he has answered a form
  Event<> OnConsentFormShowed;    // he has opened it again
  Event<> OnConsentFormClosed;    // also when the first one was given up

  virtual std::string PluginVersion() const = 0;
  virtual bool IsUserConsentKnown() const = 0;     // the platform has told whether he must be asked
  virtual bool IsUserConsentRequired() const = 0;  // he must be, and hasn't answered yet
  virtual bool IsUserConsentMutable() const = 0;   // he must be, whether he has answered or not
  virtual bool IsConsentFormAvailable() const = 0;
  virtual bool IsPrivacySettingsAvailable() const = 0;  // there is a form on which he can change his answer

  virtual Routine Initialize() = 0;  // until the status is known, or a time-out
  virtual Routine LoadConsentForm() = 0;
  virtual Routine ShowInitialConsentForm() = 0;  // where it is required, until he has answered or it is given up
  virtual void TryShowUpdateConsentForm() = 0;   // it may take seconds to come
  virtual void ResetConsentStatus() = 0;

  // Whether services may be told that they have his consent: only when no manager is bound, or it is known that he
  // needn't be asked. Otherwise they go by the answer that the platform has stored, if there is one.
  static bool IsConsentImplied();
};
