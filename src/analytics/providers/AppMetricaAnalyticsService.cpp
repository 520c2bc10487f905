/*
 * Connects the analytics to AppMetrica. The installer builds a listener for each family around the
 * one service and enters it; the listener words an event, and the service sends it to the library
 * as a name with JSON. Game and advert events are also followed by a request to empty the
 * library's buffer, so that they don't wait there.
 */
#include "analytics/providers/AppMetricaAnalyticsService.h"

#include "analytics/ads/MediationAdsAnalytics.h"
#include "analytics/families/PlayerAnswersAnalytics.h"
#include "analytics/families/ServicesAnalytics.h"
#include "analytics/gameevents/GameEventsAnalytics.h"
#include "analytics/providers/IAppMetrica.h"
#include "sdk/data/JsonUtility.h"
#include "sdk/kernel/Logger.h"

void AppMetricaSettings::Describe(Type<AppMetricaSettings>& type) {
  DescribeBase(type);
  type.Field("ApiKey", &AppMetricaSettings::ApiKey);
  type.Field("IsAdRevenueSendingEnabled", &AppMetricaSettings::IsAdRevenueSendingEnabled);
}

// --- the adapter ---
void AppMetricaAnalyticsService::Initialize(bool isTrackingEnabled) {
  AbstractAnalyticsService::Initialize(isTrackingEnabled);
  Tessaro::Logger().LogInfo("Initialize AppMetrica");
  IAppMetrica::DefaultInstance().Activate(
      {AppMetricaSettings::Instance().ApiKey, LoggingSettings::Instance().IsExternalSdkInfoLogEnabled()});
  // Success is told as soon as Activate returns; no answer from the library is awaited.
  InvokeOnServiceInitialized(InitializationStatus::Success);
}

void AppMetricaAnalyticsService::SendEventToService(const std::string& eventName, const EventProperties& properties,
                                                    bool force) {
  // Without properties the text stays empty, and the event goes out by name alone instead of with
  // an empty object.
  const std::string json = properties.Size() ? JsonUtility::Serialize(properties) : "";
  if (json.empty()) IAppMetrica::DefaultInstance().ReportEvent(eventName);
  else IAppMetrica::DefaultInstance().ReportEvent(eventName, json);
  Tessaro::Logger().LogEvent(ServiceName(), eventName, json);
  // Comes after the report, so that this event is in the buffer that is sent.
  if (force) ForceSendEvents();
}

void AppMetricaAnalyticsService::ForceSendEvents() {
  // The lambda captures nothing, so it doesn't depend on this object whenever it is run.
  OnceStarted("ForceSendEvents", [] {
    Tessaro::Logger().LogInfo("AppMetrica ForceSendEvents");
    IAppMetrica::DefaultInstance().SendEventsBuffer();
  });
}

// --- what it hears ---
namespace {

class AppMetricaGameEventsAnalytics : public DeepGameEventsAnalytics {
 public:
  AppMetricaGameEventsAnalytics(IGameEventsAnalyticsService& family, AppMetricaAnalyticsService& service)
      : DeepGameEventsAnalytics(family, service), _service(service) {}

 protected:
  GameEventsMask SupportedEvents() const override {
    using enum GameEventsMask;
    // Takes away 1 + 2048 + 4096 from 8191, which leaves 2046: the level and stage events. A flag
    // later added to All would be heard here too, unless it is taken away as well.
    return GameEventsMask(int(All) & ~int(GameReady | ScreenShow | ScreenAction));
  }
  bool IgnoreLastNotifiedLevelCompleteValue() const override { return true; }
  bool IsForceSend(GameEventsMask eventType) const override { return eventType == GameEventsMask::LevelContinue; }
  void AfterSend(GameEventsMask eventType) override {
    // A forced event has already emptied the buffer in SendEventToService, so LevelContinue is
    // left out here to avoid asking twice.
    if (!IsForceSend(eventType)) _service.ForceSendEvents();
  }

 private:
  AppMetricaAnalyticsService& _service;
};

// Lets two steps of an advert through to Wording.
template <class Wording>
class AppMetricaMediationAdsAnalytics : public IMediationAdsAnalytics {
 public:
  explicit AppMetricaMediationAdsAnalytics(AppMetricaAnalyticsService& service)
      : _wording(service), _service(service) {}
  void SendAdTryShow(const AdActionParams& ad) override {
    _wording.SendAdTryShow(ad);
    // Has to follow the wording's call, or the advert event would miss this sending.
    _service.ForceSendEvents();
  }
  void SendAdImpressionReceived(const AdActionParams& ad) override {
    _wording.SendAdImpressionReceived(ad);
    _service.ForceSendEvents();
  }

 private:
  // A member and not a base, so steps of an advert that this class doesn't override never reach
  // it.
  Wording _wording;
  AppMetricaAnalyticsService& _service;
};
using AppMetricaMediationInterstitialAdsAnalytics =
    AppMetricaMediationAdsAnalytics<AbstractMediationInterstitialAdsAnalyticsWithCounters>;
using AppMetricaMediationRewardedAdsAnalytics =
    AppMetricaMediationAdsAnalytics<AbstractMediationRewardedAdsAnalyticsWithCounters>;

}  // namespace

// Done when the installer is made, so the settings can be found before the service starts.
AppMetricaInstaller::AppMetricaInstaller() { Tessaro::ServiceLocator().Bind(&AppMetricaSettings::Instance()); }

void AppMetricaInstaller::InstallAnalyticsMediationAds(IMediationAnalyticsService&) {
  // Each type of advert gets its own listener, and so its own Wording with separate state.
  // Service() is dereferenced, so the service has to exist by now.
  AddMediationAds(std::make_shared<AppMetricaMediationInterstitialAdsAnalytics>(*Service()), AdType::Interstitial);
  AddMediationAds(std::make_shared<AppMetricaMediationRewardedAdsAnalytics>(*Service()), AdType::RewardedVideo);
}

// One object is entered under both interfaces, so wins, losses and the other notices share its
// settings. It also needs the family, which the other Install methods here leave unused.
void AppMetricaInstaller::InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) {
  Enter<ICoreProgressionAnalytics, IDeepGameEventsAnalytics>(
      std::make_shared<AppMetricaGameEventsAnalytics>(family, *Service()));
}

void AppMetricaInstaller::InstallEconomicsAnalytics(IEconomicsAnalyticsService&) {
  // Despite its name the class can be made as it stands; no wording is changed for this provider.
  Enter<IEconomicsAnalytics>(std::make_shared<AbstractEconomicsAnalytics>(*Service()));
}

// Tutorial, rating and deep link events likewise use the common wording, and only the service
// passed in ties them to this provider.
void AppMetricaInstaller::InstallTutorialAnalytics(ITutorialAnalyticsService&) {
  Enter<ITutorialAnalytics>(std::make_shared<CommonTutorialAnalytics>(*Service()));
}

void AppMetricaInstaller::InstallRateUsAnalytics(IRateUsAnalyticsService&) {
  Enter<IRateUsAnalytics>(std::make_shared<CommonRateUsAnalytics>(*Service()));
}

// Another family would follow the same pattern: override its Install method and enter a listener
// built on *Service().
void AppMetricaInstaller::InstallDeepLinkAnalytics(IDeepLinkAnalyticsService&) {
  Enter<IDeepLinkAnalytics>(std::make_shared<CommonDeepLinkAnalytics>(*Service()));
}
