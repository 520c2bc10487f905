/*
 * Plays the attribution service from scripted answers: settings and events go out through
 * Standins::Ask, and what comes back turns into raised events and calls on a listener. InitSdk
 * keeps the listener and the id, and StartSdk reports how the start went and then asks for the
 * deep link and the conversion data. InitSdk therefore has to come first, or the conversion data
 * finds no listener. A lost connection counts as a failure for the start, both follow-ups and the
 * store link, but not for InitSdk.
 */
#include "analytics/appsflyer/IAppsFlyerSdk.h"
#include "engine/device/Device.h"
#include "sdk/data/EnumerationsUtility.h"
#include "standins/EventLog.h"
#include "standins/Standins.h"

using engine::Value;
using Members = Value::Members;

namespace {

// An empty text means success. The connection is looked up when the answer is handled, not when
// the call is made, and its absence outranks whatever the script says.
std::string ErrorOf(const Value& answer) {
  return engine::Device::Reach() == engine::NetworkReach::None ? "There is no connection" : answer["fails"].Text();
}

// Keeps a flag that was never set apart from one that is false, so an unanswered consent question
// isn't written down as a refusal.
Value FlagOrNull(std::optional<bool> flag) { return flag ? Value(*flag) : Value(); }

// Its answers, each under "AppsFlyer.":
//   Init            id: its name for the player
//   Start           code: the status of a start that fails. The next two are asked once this has answered.
//   DeepLink        parameters, deferred. Without parameters none is found.
//   ConversionData  data: an object, or a text that is handed over as it is
//   OpenStore       link
class AppsFlyerSdk : public IAppsFlyerSdk {
 public:
  void AddOwnComponent(Object&) override {}  // it needs none to call back
  void SetDebug(bool isDebug) override { Standins::Ask("AppsFlyer.SetDebug", isDebug); }
  void InitSdk(const std::string& devKey, const std::string& appId, Component* listener) override {
    EventLog::KeepSecret(devKey);
    _listener = listener;
    Standins::Ask("AppsFlyer.Init", Members{{"appId", appId}}, [this](const Value& answer) {
      // Looks at "fails" alone and not at ErrorOf, so an id is handed out without a connection
      // too. After a failure the id stays as it was, which is empty until a first success.
      if (answer["fails"].Text().empty()) _id = answer["id"].Text();
    });
  }
  void EnableTcfDataCollection(bool enabled) override { Standins::Ask("AppsFlyer.EnableTcfDataCollection", enabled); }
  void SetConsentData(const Consent& consent) override {
    Standins::Ask("AppsFlyer.SetConsentData", Members{{"gdpr", FlagOrNull(consent.IsSubjectToGdpr)},
                                                      {"dataUsage", FlagOrNull(consent.ForDataUsage)},
                                                      {"personalization", FlagOrNull(consent.ForAdsPersonalization)},
                                                      {"adStorage", FlagOrNull(consent.ForAdStorage)}});
  }
  void StartSdk() override {
    Standins::Ask("AppsFlyer.Start", {}, [this](const Value& answer) {
      const std::string error = ErrorOf(answer);
      // A success raises 200 with an empty text. An answer with "fails": "Denied" and "code": 403
      // raises 403 and "Denied". Without a connection the text is ErrorOf's, while the code still
      // comes from the answer.
      RequestResponse.Raise(error.empty() ? 200 : answer["code"].Int(), error);
      // Both are asked after a failed start as well; each then judges its own answer and the
      // connection anew.
      Standins::Ask("AppsFlyer.DeepLink", {}, [this](const Value& link) { TellDeepLink(link); });
      Standins::Ask("AppsFlyer.ConversionData", {}, [this](const Value& data) { TellConversionData(data); });
    });
  }
  const std::string& GetAppsFlyerId() override { return _id; }

  void SendEvent(const std::string& name, const Texts& values) override {
    Members event{{"event", name}};
    // Without values the member is left out altogether, so the record shows no empty "properties".
    if (!values.empty()) event.emplace_back("properties", values);
    Standins::Ask("AppsFlyer.SendEvent", std::move(event));
  }
  void LogAdRevenue(const AdRevenueData& revenue, const Texts& additional) override {
    Members record{{"network", revenue.MonetizationNetwork},
                   {"mediation", EnumerationsUtility::GetName(revenue.MediationNetwork)},
                   {"currency", revenue.CurrencyIso4217Code},
                   {"revenue", revenue.EventRevenue}};
    if (!additional.empty()) record.emplace_back("additional", additional);
    Standins::Ask("AppsFlyer.LogAdRevenue", std::move(record));
  }
  void RecordCrossPromoteImpression(const std::string& appId, const std::string& campaign,
                                    const Texts& parameters) override {
    Standins::Ask("AppsFlyer.RecordImpression", Promotion(appId, campaign, parameters));
  }
  void AttributeAndOpenStore(const std::string& appId, const std::string& campaign, const Texts& parameters,
                             Component* listener) override {
    // The answer may be handled after this method has returned, so the lambda holds a Ref of its
    // own and looks for the callbacks interface only then. After a failure the listener hears
    // nothing.
    Standins::Ask("AppsFlyer.OpenStore", Promotion(appId, campaign, parameters),
                  [listener = Ref<Component>(listener)](const Value& answer) {
                    IAppsFlyerCallbacks* callbacks = CallbacksOf(listener);
                    if (callbacks && ErrorOf(answer).empty())
                      callbacks->OnOpenStoreLinkGenerated(answer["link"].Text());
                  });
  }

 private:
  // Gives null for a missing component and also for one that doesn't implement the callbacks, so
  // callers have to check the result.
  static IAppsFlyerCallbacks* CallbacksOf(Ref<Component> listener) {
    return dynamic_cast<IAppsFlyerCallbacks*>(listener.Get());
  }
  static Value Promotion(const std::string& appId, const std::string& campaign, const Texts& parameters) {
    return Members{{"appId", appId}, {"campaign", campaign}, {"parameters", parameters}};
  }

  void TellDeepLink(const Value& answer) const {
    const Value& parameters = answer["parameters"];
    // The order decides: an error wins even if the answer has parameters, then a lack of
    // parameters means NOT_FOUND, and only what is left counts as FOUND.
    if (!ErrorOf(answer).empty())
      DeepLinkReceived.Raise({.Status = DeepLinkStatus::ERROR, .Error = DeepLinkError::NETWORK});
    else if (!parameters.Size()) DeepLinkReceived.Raise({.Status = DeepLinkStatus::NOT_FOUND});
    else DeepLinkReceived.Raise({DeepLinkStatus::FOUND, parameters, answer["deferred"].Bool()});
  }
  void TellConversionData(const Value& answer) const {
    IAppsFlyerCallbacks* callbacks = CallbacksOf(_listener);
    if (!callbacks) return;
    const Value& data = answer["data"];
    // A text goes out unparsed, which lets a script hand over JSON of any shape, even broken; any
    // other value is written out as JSON first.
    if (const std::string error = ErrorOf(answer); !error.empty()) callbacks->OnConversionDataFail(error);
    else callbacks->OnConversionDataSuccess(data.IsText() ? data.Text() : WriteJson(data));
  }

  Ref<Component> _listener;
  std::string _id;
};

}  // namespace

IAppsFlyerSdk& IAppsFlyerSdk::DefaultInstance() {
  // Allocated and never deleted, so the lambdas above that capture `this` can't outlive it, not
  // even while the program ends.
  static auto* instance = new AppsFlyerSdk;
  return *instance;
}
