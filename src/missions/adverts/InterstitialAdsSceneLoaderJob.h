#pragma once

#include "Common.h"
#include "missions/loading/ISceneLoaderJob.h"

// Stands in the loader scene and tries an interstitial there, if one was asked for. A request serves one change of
// scene, whether an advert came of it or not.
class InterstitialAdsSceneLoaderJob : public Component, public ISceneLoaderJob {
 public:
  struct ShowRequest {
    bool NeedShow = false;
    std::string Placement;
  };
  static ShowRequest ShowRequestData;
  static void SetShowRequest(ShowRequest request) { ShowRequestData = std::move(request); }

  bool IsRun() const override { return _isRun; }
  bool IsFinish() const override { return _isFinish; }
  void StartJob() override;
  void CancelJob() override {}

  static void Describe(Type<InterstitialAdsSceneLoaderJob>& type) { type.Implements<ISceneLoaderJob>(); }

 private:
  void Finish();

  bool _isRun = false, _isFinish = false;
};

// For a place after which the next change of scene should try an interstitial: bind what leaves it to Call. Switched
// off, it asks for none.
class InterstitialAdsRequester : public Component {
 public:
  std::string Placement = "Default";

  void Call() { InterstitialAdsSceneLoaderJob::SetShowRequest({Enabled(), Placement}); }

  static void Describe(Type<InterstitialAdsRequester>& type);
};
