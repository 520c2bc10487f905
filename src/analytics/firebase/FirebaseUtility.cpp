#include "analytics/firebase/FirebaseUtility.h"

#include "analytics/firebase/TcfDecoder.h"
#include "analytics/framework/AnalyticsParameters.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppUtility.h"

void FirebaseUtility::GetFirebaseConsentFlags(bool& analyticsStorage, bool& adStorage, bool& adUserData,
                                              bool& adPersonalization) {
  analyticsStorage = adStorage = adUserData = adPersonalization = true;
  const auto* app = Tessaro::ServiceLocator().Resolve<AppUtility>();
  if (!app) return;
  const int gdprApplies = app->GetCachedIntValue("IABTCF_gdprApplies");
  if (gdprApplies == 0) return;
  analyticsStorage = gdprApplies != 1;
  const std::string tcString = app->GetCachedStringValue("IABTCF_TCString");
  if (tcString.empty()) return;
  try {
    auto allows = [purposes = TcfDecoder::PurposeConsents(tcString)](size_t purpose) { return purposes[purpose - 1]; };
    analyticsStorage = adUserData = allows(1) && allows(7);
    adStorage = allows(1);
    adPersonalization = allows(3) && allows(4);
  } catch (const std::runtime_error& error) {
    Tessaro::Logger().LogError(format("Failed to parse tcf string: {}", error.what()));
  }
}

bool FirebaseUtility::GetIsStoreAndAccessDeviceInfoAllowed() {
  bool analyticsStorage, adStorage, adUserData, adPersonalization;
  GetFirebaseConsentFlags(analyticsStorage, adStorage, adUserData, adPersonalization);
  return analyticsStorage;
}

void FirebaseUtility::UpdateIsStoreAndAccessDeviceInfoAllowed() {
  IsStoreAndAccessDeviceInfoAllowed = GetIsStoreAndAccessDeviceInfoAllowed();
  IFirebaseSdk::DefaultInstance().SetCrashKey(
      "StoreAndAccessDeviceInfoAllowed", AnalyticsEventPropertiesEnricher::TextOf(IsStoreAndAccessDeviceInfoAllowed));
}

bool FirebaseUtility::IsNeedLogException(const FirebaseTaskBase* task, bool isCriticalTask, std::string& exception) {
  UpdateIsStoreAndAccessDeviceInfoAllowed();
  exception = task ? task->Error() : "";
  if (exception.empty()) return false;
  for (const auto& [message, code] : task->InnerErrors()) {
    if (!code) continue;
    exception = message;
    IFirebaseSdk& sdk = IFirebaseSdk::DefaultInstance();
    sdk.SetCrashKey("LastFbsExceptionErrorCode", std::to_string(*code));
    sdk.WriteCrashLog(format("Received FirebaseException: ErrorCode: {}, Message: {}", *code, message));
    return isCriticalTask || IsStoreAndAccessDeviceInfoAllowed;
  }
  return true;
}
