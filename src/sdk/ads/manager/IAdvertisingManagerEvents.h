#pragma once

#include "sdk/ads/AdActionParams.h"

class IAdvertisingMediator;
enum class InitializationStatus;

using AdEvent = Event<AdActionParams&>;  // the first listener fills in the counters

// What happens to adverts, from whichever source they come.
class IAdvertisingManagerEvents {
 public:
  virtual ~IAdvertisingManagerEvents() = default;
  AdEvent AdRequested, AdRespond, AdDataRefreshed;                   // loading
  AdEvent AdTryShow, AdOpened, AdClicked, AdFullyWatched, AdClosed;  // showing
  AdEvent BeforeFullScreenAdOpened, AfterFullScreenAdOpened;
  AdEvent ImpressionDataReceived;                          // it has earned something
  AdEvent OnAdTryDestroy, OnAdDestroy, OnAdDestroyFailed;  // a loaded one is thrown away
  Event<IAdvertisingMediator&> MediationInitializationStarted;
  Event<IAdvertisingMediator&, InitializationStatus> MediationInitialized;
};
