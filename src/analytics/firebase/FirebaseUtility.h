#pragma once

#include "analytics/firebase/IFirebaseSdk.h"

// What the player's stored consent allows Firebase, and which of its failures are worth a line in the log.
class FirebaseUtility {
 public:
  // As StoredConsent has them.
  static void GetFirebaseConsentFlags(bool& analyticsStorage, bool& adStorage, bool& adUserData,
                                      bool& adPersonalization);

  static bool GetIsStoreAndAccessDeviceInfoAllowed();     // analyticsStorage
  static void UpdateIsStoreAndAccessDeviceInfoAllowed();  // into the flag, and into crash reports
  static inline bool IsStoreAndAccessDeviceInfoAllowed = true;

  // Without that consent Firebase's own errors are to be expected, and only a critical task's need logging. They go
  // into crash reports all the same.
  static bool IsNeedLogException(const FirebaseTaskBase* task, bool isCriticalTask, std::string& exception);

  template <class T>
  static T SafeGetTaskResult(const FirebaseTask<T>* task, T otherwise) {
    return task && !task->IsFaulted() ? task->Result() : otherwise;
  }
};
