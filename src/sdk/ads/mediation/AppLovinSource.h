#pragma once

#include "sdk/ads/mediation/IMaxSdk.h"
#include "sdk/ads/providers/AdvertisingSource.h"

class AppLovinAbTestHandler;
class AppLovinHelper;
class ICustomAdapter;

// What the adapter's three sources share: their unit, the bids before a load, and the parameters of their notices.
class AppLovinSource : public virtual AdvertisingSourceBase {
 public:
  struct Context {
    std::vector<ICustomAdapter*> CustomAdapters;
    AppLovinAbTestHandler* AbTestHandler = nullptr;
    AppLovinHelper* Helper = nullptr;
  };
  void Initialize(Context context);  // once the mediation service runs; it begins to load
  std::string ServiceName() const override { return "AppLovin"; }

 protected:
  virtual void Subscribe(IMaxSdk::Callbacks& callbacks) = 0;
  virtual void RequestAd() = 0;  // when the bids are in
  void StartLoadingAd() override;
  void StopLoading();

  void NoteLoaded(const MaxAdInfo& info);
  void NoteLoadFailed(const MaxErrorInfo& error);
  AdActionParams ParamsOf(const MaxAdInfo& info) const;
  AdActionParams ErrorParamsOf(const MaxAdInfo& info, const MaxErrorInfo& error) const;
  AdActionParams ImpressionParamsOf(const MaxAdInfo& info) const;
  void LogInfo(std::string_view text) const;  // behind the source's name
  static IMaxSdk& Max() { return IMaxSdk::DefaultInstance(); }

  std::string _adUnitId;
  Context _context;

 private:
  Routine Load();
  RoutineHandle _load;
};
