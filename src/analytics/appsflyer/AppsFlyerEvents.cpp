/*
 * Carries what a listener reports to the static events that the game subscribes to, and writes a
 * log line on the way. SetAppsFlyerListener ties the functions here to the listener's events.
 * Conversion data is parsed from text before it is raised, while blank links and empty data go no
 * further. The events, the listener and the deep link service are static, so the whole program
 * shares them.
 */
#include "analytics/appsflyer/AppsFlyerEvents.h"

#include "analytics/appsflyer/AppsFlyerDeepLinkService.h"
#include "analytics/appsflyer/AppsFlyerListener.h"
#include "sdk/data/JsonUtility.h"
#include "sdk/data/ValueUtility.h"

using Level = ILogger::Level;

namespace {

void Say(Level level, const std::string& text) { Tessaro::Logger().Log(level, "AppsFlyerEvents: " + text); }

void PassLinkOn(const char* kind, const std::string& link, const Event<const std::string&>& generated) {
  // Trimming only serves the test: a link of nothing but blanks stops here, while any other is
  // raised just as it came, with its outer blanks.
  if (ValueUtility::Trim(link).empty()) return Say(Level::Warning, format("Empty {} link generated: {}", kind, link));
  Say(Level::Info, format("{} link generated: {}", kind, link));
  generated.Raise(link);
}

void OnInviteLink(const std::string& link) { PassLinkOn("Invite", link, AppsFlyerEvents::InviteLinkGenerated); }

void OnCrossPromoLink(const std::string& link) {
  PassLinkOn("CrossPromo", link, AppsFlyerEvents::CrossPromoLinkGenerated);
}

void OnInviteLinkFailure(const std::string& error) {
  Say(Level::Info, "Invite link generation failed: " + error);
  AppsFlyerEvents::InviteLinkGeneratedFailure.Raise(error);
}

void OnConversionData(const std::string& json) {
  const std::string_view text = ValueUtility::Trim(json);
  // Without a subscriber the parsing is spared, and the data isn't kept: who subscribes after it
  // has come doesn't get it from here.
  if (AppsFlyerEvents::ConversionDataSuccess.Empty() || text.empty()) return;
  const engine::Value data = JsonUtility::Deserialize(text);
  // The text "null" also parses to a null value, so it is told apart here from text that can't be
  // parsed.
  if (data.IsNull() && text != "null")  // no piece of it goes into the log: it holds advertising ids
    return Say(Level::Error,
               format("Error while parsing ConversionData! ConversionData: ({} bytes); Exception: it is no JSON",
                      json.size()));
  // An object without fields, such as "{}", ends here without an error, which keeps the promise
  // that subscribers get one that isn't empty.
  if (data.Fields().empty()) return;
  Say(Level::Info, "ConversionDataSuccess");
  AppsFlyerEvents::ConversionDataSuccess.Raise(data);
}

void OnConversionDataFailure(const std::string& error) {
  Say(Level::Info, "Conversion data error: " + error);
  AppsFlyerEvents::ConversionDataFail.Raise(error);
}

void OnDeepLink(const DeepLinkResult& result) {
  switch (result.Status) {
    case DeepLinkStatus::FOUND: Say(Level::Info, "Deep link received"); break;
    case DeepLinkStatus::NOT_FOUND: Say(Level::Info, "Deep link not found"); break;
    case DeepLinkStatus::ERROR:
      // An HTTP status counts as a real error; the other kinds, such as TIMEOUT or NETWORK, are
      // logged as mere information.
      Say(result.Error == DeepLinkError::HTTP_STATUS_CODE ? Level::Error : Level::Info,
          "Deep link error: " + EnumerationsUtility::GetName(result.Error));
      break;
    default: Say(Level::Error, format("Unknown deep link status: {}", int(result.Status)));
  }
  // Raised after every branch, also for an unknown status, so a subscriber has to look at Status
  // before it uses the parameters.
  AppsFlyerEvents::DeepLinkReceived.Raise(result);
}

}  // namespace

void AppsFlyerEvents::SetAppsFlyerListener(IAppsFlyerListener* listener) {
  if (!listener) return Say(Level::Error, "AppsFlyerListener cannot be null");
  // Returning before the subscriptions below matters: adding the handlers a second time would make
  // one report reach the game twice.
  if (_listener) return Say(Level::Warning, "AppsFlyerListener is already set. Setting ignored");
  _listener = listener->SceneComponent();
  listener->InviteLinkGenerated.Add(nullptr, &OnInviteLink);
  listener->InviteLinkGeneratedFailure.Add(nullptr, &OnInviteLinkFailure);
  listener->ConversionDataSuccess.Add(nullptr, &OnConversionData);
  listener->ConversionDataFail.Add(nullptr, &OnConversionDataFailure);
  listener->CrossPromoLinkGenerated.Add(nullptr, &OnCrossPromoLink);
  listener->DeepLinkReceived.Add(nullptr, &OnDeepLink);
}

const IAppsFlyerDeepLinkData* AppsFlyerEvents::GetDeepLinkData(DeepLinkType type) {
  // A missing service and a service without such a record both end in null and one logged error,
  // so callers must check the result.
  const IAppsFlyerDeepLinkData* data = _deepLinkService ? _deepLinkService->GetDeepLinkData(type) : nullptr;
  if (!data)
    Say(Level::Error, "Deep link data not found or not initialized yet: " + EnumerationsUtility::GetName(type));
  return data;
}

void AppsFlyerEvents::InvokeInitCalled() {
  // Raise comes before Clear, or nobody would hear it. Clearing keeps a second call from reaching
  // the same subscribers again.
  SdkInitCalled.Raise();
  SdkInitCalled.Clear();
}

void AppsFlyerEvents::InvokeStartCalled() {
  SdkStartCalled.Raise();
  SdkStartCalled.Clear();
}
