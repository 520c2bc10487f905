#pragma once

#include "analytics/appsflyer/AppsFlyerDeepLinkData.h"
#include "analytics/deeplinks/AbstractDeepLinkService.h"

struct DeepLinkResult;

class IAppsFlyerDeepLinkService : public virtual IDeepLinkServiceOf<IAppsFlyerDeepLinkData> {
 public:
  virtual IAppsFlyerDeepLinkData& InstallDeepLinkData() = 0;
};

// Sorts the links of the attribution service into three records, and reports them to the analytics:
//   install     a deferred link, or the one in the conversion data. It is stored, and activated again at every start.
//               Where the player may be tracked a deferred link waits, unreported, for the conversion data to update it
//               once. Then it is final.
//   startup     the first direct link that is the one with which the system has started the program
//   foreground  the last of all other direct links
// A link without a "deep_link_value" is ignored. No record holds an advertising id.
class AppsFlyerDeepLinkService : public AbstractDeepLinkService<IAppsFlyerDeepLinkData>,
                                 public IAppsFlyerDeepLinkService {
 public:
  using AbstractDeepLinkService::AbstractDeepLinkService;
  ~AppsFlyerDeepLinkService() override { Dispose(); }
  void Initialise() override;
  void Dispose() final;

  AppsFlyerDeepLinkData& InstallDeepLinkData() override { return _install; }
  AppsFlyerDeepLinkData& StartupDeepLinkData() override { return _startup; }
  AppsFlyerDeepLinkData& LastForegroundDeepLinkData() override { return _lastForeground; }
  IAppsFlyerDeepLinkData* GetDeepLinkData(DeepLinkType type) override;

 protected:
  void OnDeepLinkDataActivated(const IAppsFlyerDeepLinkData& data) override;
  void OnDeepLinkDataUpdated(const IAppsFlyerDeepLinkData& data) override;

 private:
  struct Activation {
    bool UpdateIfActivated = false, Report = true;
  };

  void OnAppsFlyerDeepLinkReceived(const DeepLinkResult& result);
  void OnConversionDataSuccess(const engine::Value& data);
  bool IsStartupLink(const engine::Value& parameters) const;
  void ActivateDeepLink(AppsFlyerDeepLinkData& data, const engine::Value& parameters, Activation how);
  void Report(const AppsFlyerDeepLinkData& data);
  void RestoreInstallDeepLinkData();
  void CacheInstallDeepLinkData();

  AppsFlyerDeepLinkData _install{DeepLinkType::Install}, _startup{DeepLinkType::Startup},
      _lastForeground{DeepLinkType::Foreground, false};
};
