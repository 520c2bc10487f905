/*
 * Reads the stored consent afresh at each question and turns a task's outcome into a yes or no on
 * logging. Each such check renews the shared flag first, even when the task hasn't failed.
 */
#include "analytics/firebase/FirebaseUtility.h"

#include "analytics/framework/AnalyticsParameters.h"
#include "sdk/consent/StoredConsent.h"

void FirebaseUtility::GetFirebaseConsentFlags(bool& analyticsStorage, bool& adStorage, bool& adUserData,
                                              bool& adPersonalization) {
  // One read fills all four flags, so they come from the same state of the consent.
  const StoredConsent consent = StoredConsent::Read();
  analyticsStorage = consent.AnalyticsStorage;
  adStorage = consent.AdStorage;
  adUserData = consent.AdUserData;
  adPersonalization = consent.AdPersonalization;
}

bool FirebaseUtility::GetIsStoreAndAccessDeviceInfoAllowed() { return StoredConsent::Read().AnalyticsStorage; }

void FirebaseUtility::UpdateIsStoreAndAccessDeviceInfoAllowed() {
  IsStoreAndAccessDeviceInfoAllowed = GetIsStoreAndAccessDeviceInfoAllowed();
  IFirebaseSdk::DefaultInstance().SetCrashKey(
      "StoreAndAccessDeviceInfoAllowed", AnalyticsEventPropertiesEnricher::TextOf(IsStoreAndAccessDeviceInfoAllowed));
}

bool FirebaseUtility::IsNeedLogException(const FirebaseTaskBase* task, bool isCriticalTask, std::string& exception) {
  UpdateIsStoreAndAccessDeviceInfoAllowed();
  exception = task ? task->Error() : "";
  // A null task counts as no failure, and leaving here keeps the loop from touching it.
  if (exception.empty()) return false;
  for (const auto& [message, code] : task->InnerErrors()) {
    // The first error with a code decides: for {"a", none}, {"b", 5} the text becomes "b", 5 goes
    // into the crash key, and later errors aren't looked at.
    if (!code) continue;
    exception = message;
    IFirebaseSdk& sdk = IFirebaseSdk::DefaultInstance();
    sdk.SetCrashKey("LastFbsExceptionErrorCode", std::to_string(*code));
    sdk.WriteCrashLog(format("Received FirebaseException: ErrorCode: {}, Message: {}", *code, message));
    return isCriticalTask || IsStoreAndAccessDeviceInfoAllowed;
  }
  // No error had a code, so the failure is logged whatever the consent.
  return true;
}
