/*
 * Receives deep links and conversion data from AppsFlyerEvents, picks a record for each, fills it,
 * reports it and raises its activation or update. The callbacks of the records then store the
 * install link and tell AppsFlyerEvents. The flag IsCanBeUpdated of the install record steers the
 * whole course: while it is set, conversion data are still accepted, and it is stored together
 * with the data so that the decision outlasts the program. Initialise must run before the SDK is
 * initialised, or early links go unheard.
 */
#include "analytics/appsflyer/AppsFlyerDeepLinkService.h"

#include "analytics/appsflyer/AppsFlyerEvents.h"
#include "analytics/deeplinks/LinkParameters.h"
#include "analytics/deeplinks/PlatformDeepLinkService.h"
#include "analytics/families/ServicesAnalytics.h"
#include "engine/data/Preferences.h"
#include "sdk/consent/AttModule.h"
#include "sdk/data/SaveUtility.h"
#include "sdk/data/ValueUtility.h"

using engine::Preferences;
using engine::Value;

namespace {

// Both keys name data kept on the player's device. With another InstallKey the stored link would
// no longer be found; with another hash key a link already reported could be reported again.
constexpr const char* InstallKey = "TSSDK_APPSFLYER_DEEPLINK_INSTALL";
constexpr const char* SentInstallHashKey = "TSSDK_APPSFLYER_SENT_INSTALL_HASH";

bool HasLinkValue(const Value& parameters) {
  return !ValueUtility::Trim(parameters[AppsFlyerDeepLinkData::ValueKey].Text()).empty();
}

// What the click has told takes the place of its object, and of equal keys.
Value WithClickUnwrapped(const Value& parameters) {
  // For example {"a":1,"click_event":{"a":2,"b":3}} becomes {"a":2,"b":3}. Without such an object
  // the parameters come back unchanged.
  const Value& click = parameters["click_event"];
  if (!click.IsObject()) return parameters;
  Value unwrapped = parameters;
  unwrapped.Remove("click_event");
  for (const auto& [key, value] : click.Fields()) unwrapped.Set(key, value);
  return unwrapped;
}

}  // namespace

void AppsFlyerDeepLinkService::Initialise() {
  AbstractDeepLinkService::Initialise();
  // The install record has to be followed before it is restored below, because the restoring
  // activates it and OnDeepLinkDataActivated must hear of that.
  Follow(_install);
  AppsFlyerEvents::DeepLinkReceived.Add(this, &AppsFlyerDeepLinkService::OnAppsFlyerDeepLinkReceived);
  AppsFlyerEvents::ConversionDataSuccess.Add(this, &AppsFlyerDeepLinkService::OnConversionDataSuccess);
  RestoreInstallDeepLinkData();
}

// The handlers are bound to this object, so they have to be removed before it goes; the destructor
// relies on this.
void AppsFlyerDeepLinkService::Dispose() {
  AppsFlyerEvents::DeepLinkReceived.Remove(this, &AppsFlyerDeepLinkService::OnAppsFlyerDeepLinkReceived);
  AppsFlyerEvents::ConversionDataSuccess.Remove(this, &AppsFlyerDeepLinkService::OnConversionDataSuccess);
  _install.Dispose();
}

IAppsFlyerDeepLinkData* AppsFlyerDeepLinkService::GetDeepLinkData(DeepLinkType type) {
  return type == DeepLinkType::Install ? &_install : AbstractDeepLinkService::GetDeepLinkData(type);
}

// --- what the service tells ---
void AppsFlyerDeepLinkService::OnAppsFlyerDeepLinkReceived(const DeepLinkResult& result) {
  LogInfo("OnDeepLinkReceived with status: ", EnumerationsUtility::GetName(result.Status));
  if (result.Status == DeepLinkStatus::NOT_FOUND) LogInfo("Deferred deep link not found.");
  if (result.Status == DeepLinkStatus::ERROR)
    LogInfo("Error while receiving deep link data: ", EnumerationsUtility::GetName(result.Error));
  if (result.Status != DeepLinkStatus::FOUND) return;
  // Tested before the click is unwrapped, so a value that stands only inside "click_event" does
  // not count.
  if (!HasLinkValue(result.Parameters)) return LogInfo("No deep link value found. Skipping callback.");
  LogInfo("Is deep link deferred: ", AnalyticsEventPropertiesEnricher::TextOf(result.IsDeferred));

  const Value parameters = WithClickUnwrapped(result.Parameters);
  // The empty braces keep the defaults of Activation: report at once, and activate rather than
  // update.
  if (!result.IsDeferred)
    return ActivateDeepLink(IsStartupLink(parameters) ? _startup : _lastForeground, parameters, {});
  // If tracking is allowed, the flag stays set and the report is put off until the conversion data
  // come. If not, the record is final and reported now. The flag must be set before the
  // activation, which stores it.
  const bool isTrackingAllowed = IAttService::IsTrackingAllowed();
  _install.SetIsCanBeUpdated(isTrackingAllowed);
  ActivateDeepLink(_install, parameters, {.Report = !isTrackingAllowed});
}

void AppsFlyerDeepLinkService::OnConversionDataSuccess(const Value& data) {
  if (!_install.IsCanBeUpdated()) return;
  if (!HasLinkValue(data)) {
    // Conversion data without a link close the matter too: the cleared flag is stored, so
    // conversion data at later starts are ignored.
    _install.SetIsCanBeUpdated(false);
    return CacheInstallDeepLinkData();
  }
  // An activated record keeps the flag, so ActivateDeepLink raises an update, and
  // OnDeepLinkDataUpdated then clears it. One not yet activated loses the flag here, is activated
  // for the first time and is stored as final.
  _install.SetIsCanBeUpdated(_install.IsActivated());
  ActivateDeepLink(_install, data, {.UpdateIfActivated = true});
}

bool AppsFlyerDeepLinkService::IsStartupLink(const Value& parameters) const {
  auto* platform = ServiceLocator.Resolve<IPlatformDeepLinkService>();
  if (_startup.IsActivated() || !platform) return false;
  const PlatformDeepLinkData& launch = platform->StartupDeepLinkData();
  Uri link;
  return launch.IsActivated() && launch.Uri() && AppsFlyerDeepLinkData::TryGetLinkUri(parameters, link) &&
         link.Scheme == launch.Scheme() && link.Host == launch.Host() &&
         engine::ToUpper(link.LocalPath()) == engine::ToUpper(launch.Uri()->LocalPath());
}

// --- the records ---
void AppsFlyerDeepLinkService::ActivateDeepLink(AppsFlyerDeepLinkData& data, const Value& parameters, Activation how) {
  // The record is filled first, since the report and the listeners read from it. "is_first_launch"
  // is dropped, else the same link would give another stored text, and so another hash, at a later
  // start.
  data.SetAndSortData(
      LinkParameters::Without(LinkParameters::WithoutAdvertisingIds(parameters.Fields()), "is_first_launch"));
  // Reported before the events, as an update clears the flag that is part of the hashed text.
  if (how.Report) Report(data);
  if (how.UpdateIfActivated && data.IsActivated() && data.IsCanBeUpdated()) data.InvokeUpdated();
  else data.InvokeActivated();
}

// Only the install link is checked against the last one sent; startup and foreground links are
// reported each time they arrive. The hash covers the flag as well as the data.
void AppsFlyerDeepLinkService::Report(const AppsFlyerDeepLinkData& data) {
  const bool isInstall = &data == &_install;
  const std::string stored = isInstall ? data.ToJsonString() : "";
  if (isInstall && SaveUtility::HashExists(SentInstallHashKey) &&
      SaveUtility::GetHash(SentInstallHashKey) == SaveUtility::HashOf(stored))
    return;
  auto* analytics = ServiceLocator.Resolve<IDeepLinkAnalyticsService>();
  // Returns before the hash is saved, so a link that could not be reported is not taken for sent.
  if (!analytics) return Tessaro::Logger().LogError("A deep link can't be reported: no IDeepLinkAnalyticsService");
  // A "deep_link_type" that came with the link is replaced by the type of the record, so the key
  // occurs once.
  Value::Members parameters = LinkParameters::Without(data.Data().Fields(), "deep_link_type");
  parameters.emplace_back("deep_link_type", EnumerationsUtility::GetName(data.Type()));
  analytics->SendDeepLinkReceived("AppsFlyer", LinkParameters::SortedAsWords(parameters));
  if (isInstall) SaveUtility::SaveHash(SentInstallHashKey, stored);
}

void AppsFlyerDeepLinkService::OnDeepLinkDataActivated(const IAppsFlyerDeepLinkData& data) {
  // Stored before the listeners hear of it, so the link is already cached when they act.
  if (&data == &_install) CacheInstallDeepLinkData();
  AbstractDeepLinkService::OnDeepLinkDataActivated(data);
  AppsFlyerEvents::InvokeDeepLinkActivated(data);
}

void AppsFlyerDeepLinkService::OnDeepLinkDataUpdated(const IAppsFlyerDeepLinkData& data) {
  if (&data == &_install) {
    // Cleared before the record is stored. The other way round, the next start would read a set
    // flag and accept a second update.
    _install.SetIsCanBeUpdated(false);
    CacheInstallDeepLinkData();
  }
  AbstractDeepLinkService::OnDeepLinkDataUpdated(data);
  AppsFlyerEvents::InvokeDeepLinkUpdated(data);
}

// --- from one start to the next ---
void AppsFlyerDeepLinkService::RestoreInstallDeepLinkData() {
  if (!Preferences::Has(InstallKey)) return LogInfo("No cached install deep link data found.");
  AppsFlyerDeepLinkData::TrySetParametersFromJsonString(Preferences::GetText(InstallKey), &_install);
  // A cache may hold no data, as after conversion data without a link. It has then restored the
  // flag, but there is nothing to activate.
  if (!_install.Data().Size()) return;
  LogInfo("Install deep link data loaded from cache.");
  _install.InvokeActivated();
}

void AppsFlyerDeepLinkService::CacheInstallDeepLinkData() {
  const std::string json = _install.ToJsonString();
  // Restoring activates the record and so leads here as well; an equal text is not written again.
  if (Preferences::GetText(InstallKey) == json) return;
  Preferences::SetText(InstallKey, json);
  LogInfo("Install deep link data cached: ", json);
}
