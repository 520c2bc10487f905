/*
 * Passes news of the player and his device on to the providers that implement the matching
 * interface. ResolveDependencies subscribes to the app's state, the native data, the SDK's start
 * and the changes of ids, so it must run before SendUserInfo, whose report depends on the native
 * data event.
 */
#include "analytics/user/UserAnalyticsService.h"

#include "analytics/user/AbstractUserAnalytics.h"
#include "analytics/user/UserInfo.h"
#include "sdk/consent/CmpInfo.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/platform/AppState.h"

void UserAnalyticsService::ResolveDependencies(ServiceLocator& locator) {
  AppState::OnForeground.Add(this, &UserAnalyticsService::OnForeground);
  AppState::OnBackground.Add(this, &UserAnalyticsService::OnBackground);
  // The event belongs to this object's own member and ends with it, so the destructor needn't
  // remove this.
  _info.Native.DataAvailable.Add(this, &UserAnalyticsService::OnDataAvailable);
  if (auto* observer = locator.Resolve<IInitObserver>())
    observer->OnInitDataReady.Add(this, &UserAnalyticsService::SendTessaroSdkInitialized);
  UserInfo& ids = *locator.Resolve<UserInfo>();
  // These two handlers capture nothing and have no owner, so they don't depend on this service's
  // lifetime.
  ids.FirebaseIDChanged.Add(
      nullptr, [](const std::string& id) { NotifyProviders<IUserIdAnalytics>(&IUserIdAnalytics::SendFirebaseID, id); });
  ids.AppsFlyerIDChanged.Add(nullptr, [](const std::string& id) {
    NotifyProviders<IUserIdAnalytics>(&IUserIdAnalytics::SendAppsFlyerID, id);
  });
}

UserAnalyticsService::~UserAnalyticsService() {
  // These events are static and outlive the service; left in, they would call a destroyed object.
  AppState::OnForeground.Remove(this, &UserAnalyticsService::OnForeground);
  AppState::OnBackground.Remove(this, &UserAnalyticsService::OnBackground);
}

void UserAnalyticsService::SendUserInfo() {
  // Both branches end in OnDataAvailable. Calls made before the answer arrives share one report;
  // each call after it sends another.
  if (_info.Native.IsDataAvailable()) OnDataAvailable();
  else _info.Native.RequestNativeUserData();
}

void UserAnalyticsService::OnDataAvailable() {
  // The properties are built anew for each report, so battery, time and volume are current.
  NotifyProviders<IUserAnalytics>(&IUserAnalytics::SendUserInfo, _info, _info.CreateProperties());
}

void UserAnalyticsService::OnForeground() { NotifyProviders<IUserAnalytics>(&IUserAnalytics::SendAppForeground); }

void UserAnalyticsService::OnBackground() { NotifyProviders<IUserAnalytics>(&IUserAnalytics::SendAppBackground); }

void UserAnalyticsService::SendTessaroSdkInitialized(const TessaroInitInfo& initInfo) {
  NotifyProviders<IUserAnalytics>(&IUserAnalytics::SendTessaroSdkInitialized, initInfo);
}

void UserAnalyticsService::SendCmpClosed(const CmpInfo& info) {
  NotifyProviders<IUserAnalytics>(&IUserAnalytics::SendCmpClosed, info);
}

void UserAnalyticsService::SendTryShowUpdateCmp(int formNumber) {
  NotifyProviders<IUserAnalytics>(&IUserAnalytics::SendTryShowUpdateCmp, formNumber);
}

void UserAnalyticsService::RegisterConversionSource(std::shared_ptr<IConversionSource> source) {
  // Adding the same source twice would send each of its conversions twice.
  if (!source || std::ranges::count(_conversionSources, source)) return;
  source->OnConversionDataReceived.Add(nullptr, [](const IConversionSource& from, const EventProperties& data) {
    NotifyProviders<IConversionAnalytics>(&IConversionAnalytics::SendConversion, from.ServiceName(), data);
  });
  // Moved only after the subscription, since the move empties the pointer. Keeping a share holds
  // the source alive as long as this service.
  _conversionSources.push_back(std::move(source));
}
