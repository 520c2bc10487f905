/*
 * Tries the interstitial that was asked for before the change of scene, and reports the job
 * finished once an answer has come. Whatever the result, the job ends the same way.
 */
#include "missions/adverts/InterstitialAdsSceneLoaderJob.h"

#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "missions/adverts/AdsController.h"
#include "missions/adverts/InterstitialAdsController.h"

// Static, so that a request made in one scene is still there for the job in the next.
InterstitialAdsSceneLoaderJob::ShowRequest InterstitialAdsSceneLoaderJob::ShowRequestData;

void InterstitialAdsSceneLoaderJob::StartJob() {
  const ShowRequest request = std::exchange(ShowRequestData, {});  // used up, also if this scene is left meanwhile
  if (!request.NeedShow) return Finish();
  // Set before the call, because TryShowAd can answer at once with NotAvailable; set afterwards,
  // these flags would undo Finish and the job would stay unfinished.
  _isRun = true;
  _isFinish = false;
  try {
    Ref<InterstitialAdsSceneLoaderJob> self = this;
    AppContext::Instance->GameConfigModule->Ads->InterstitialAds->TryShowAd(request.Placement,
                                                                            [self](AdActionResultType) {
                                                                              if (self) self->Finish();
                                                                            });
  } catch (...) {
    Log::Caught(this);
    // An exception must not leave the job running.
    Finish();
  }
}

void InterstitialAdsSceneLoaderJob::Finish() {
  _isRun = false;
  _isFinish = true;
}

void InterstitialAdsRequester::Describe(Type<InterstitialAdsRequester>& type) {
  type.Field("Placement", &InterstitialAdsRequester::Placement);
  type.Operation("Call", &InterstitialAdsRequester::Call);
}
