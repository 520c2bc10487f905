/*
 * Follows attribution links from the SDK's callbacks to the game's events, to analytics and to the
 * store that outlives a start. The fixture is the analytics sink and also listens to the activated
 * and updated events; all go into one list, so their order is checked too. Links come from
 * conversion data, as deferred links or as direct ones, and the direct ones are not stored.
 * Restart disposes the service and builds another, which takes up the stored link.
 */
#include "analytics/appsflyer/AppsFlyerDeepLinkService.h"
#include "sdk/consent/AttModule.h"
#include "sdk/data/JsonUtility.h"
#include "tests/analytics/Damage.h"
#include "tests/analytics/appsflyer/Attribution.h"

namespace {

constexpr const char* StoredKey = "TSSDK_APPSFLYER_DEEPLINK_INSTALL";

struct AppsFlyerLinks : testing::Test, IDeepLinkAnalytics {
  void SetUp() override {
    // Bound before the SDK starts, so that its reports come to this object.
    Tessaro::ServiceLocator().Bind<IDeepLinkAnalytics>().AddInstance(this);
    AppsFlyerEvents::DeepLinkActivated.Add(nullptr, [this](auto& link) { Note("activated", link); });
    AppsFlyerEvents::DeepLinkUpdated.Add(nullptr, [this](auto& link) { Note("updated", link); });
  }
  void SendDeepLinkReceived(const std::string& source, const EventProperties& link) override {
    _heard.push_back(source + " " + WriteJson(link));
  }
  void Note(const char* what, const IAppsFlyerDeepLinkData& link) {
    _heard.push_back(
        format("{} {} {}", EnumerationsUtility::GetName(link.Type()), what, link.DeepLinkValue().value_or("")));
  }
  // Hands over and empties the list, so each check sees only what is new.
  Lines Heard() { return std::exchange(_heard, {}); }

  static void Direct(std::string_view json) { TellLink({DeepLinkStatus::FOUND, ReadJson(json), false}); }
  static void Deferred(std::string_view json) { TellLink({DeepLinkStatus::FOUND, ReadJson(json), true}); }

  // What the next start does with the stored link.
  void Restart() {
    (_next ? *_next : dynamic_cast<AppsFlyerDeepLinkService&>(Service<IAppsFlyerDeepLinkService>())).Dispose();
    // By now the earlier service has been disposed, so that this one takes over the later links.
    _next.emplace().Initialise();
  }

 private:
  Lines _heard;
  std::optional<AppsFlyerDeepLinkService> _next;
};

TEST_F(AppsFlyerLinks, TheInstallLinkComesFromConversionDataOnceAndThenFromTheStore) {
  StartUntold();
  // The launch flag and the idfa are dropped. The link type is added to the report but not to what
  // is stored.
  TellConversion(R"({"z":1,"is_first_launch":true,"deep_link_value":"gift","idfa":"1","a":"x/y"})");
  EXPECT_EQ(Heard(), (Lines{R"(AppsFlyer {"a":"x/y","deep_link_type":"Install","deep_link_value":"gift","z":1})",
                            "Install activated gift"}));
  EXPECT_EQ(Preferences::GetText(StoredKey),
            R"({"IsCanBeUpdated":false,"Data":{"a":"x\/y","deep_link_value":"gift","z":1}})");
  // The stored link is final, so the new start activates gift again without a report and ignores
  // the other value.
  Restart();
  TellConversion(R"({"deep_link_value":"other"})");
  EXPECT_EQ(Heard(), Lines{"Install activated gift"});
}

TEST_F(AppsFlyerLinks, AnInstallationWithoutALinkIsFinalToo) {
  StartUntold();
  // A blank value counts as no link, and the empty Data is stored as final.
  TellConversion(R"({"af_status":"Organic","deep_link_value":" "})");
  EXPECT_EQ(Preferences::GetText(StoredKey), R"({"IsCanBeUpdated":false,"Data":{}})");
  Restart();
  TellConversion(R"({"deep_link_value":"late"})");
  EXPECT_EQ(Heard(), Lines{});
}

TEST_F(AppsFlyerLinks, ADeferredLinkWaitsForOneUpdateAlsoAcrossStarts) {
  StartUntold();
  Deferred(R"({"deep_link_value":"gift"})");
  Restart();
  // One activation comes from the arrival and one from the restart. The report waits, since the
  // link may still be updated.
  EXPECT_EQ(Heard(), Lines(2, "Install activated gift"));
  TellConversion(R"({"deep_link_value":"gift2"})");
  // gift2 has used up the one update, so gift3 leaves no trace.
  TellConversion(R"({"deep_link_value":"gift3"})");
  EXPECT_EQ(Heard(),
            (Lines{R"(AppsFlyer {"deep_link_type":"Install","deep_link_value":"gift2"})", "Install updated gift2"}));
  EXPECT_EQ(Preferences::GetText(StoredKey), R"({"IsCanBeUpdated":false,"Data":{"deep_link_value":"gift2"}})");
}

TEST_F(AppsFlyerLinks, WithoutTrackingADeferredLinkIsReportedAtOnceAndOnlyOnce) {
  struct : AttService {
    bool IsTrackingEnabled() const override { return false; }
  } refused;
  StartUntold();
  Tessaro::ServiceLocator().Bind<IAttService>(&refused);
  Deferred(R"({"deep_link_value":"gift"})");
  // With tracking refused no update is awaited: the first link was reported at once. This second
  // one activates again without a report, and the conversion data after it changes nothing.
  Deferred(R"({"deep_link_value":"gift"})");
  TellConversion(R"({"deep_link_value":"other"})");
  EXPECT_EQ(Heard(), (Lines{R"(AppsFlyer {"deep_link_type":"Install","deep_link_value":"gift"})",
                            "Install activated gift", "Install activated gift"}));
}

TEST_F(AppsFlyerLinks, ADirectLinkIsTheStartupLinkOnceIfItHasOpenedTheGame) {
  Script("Links.Launch", R"({ "link": "https://go.example/Shop?a=1" })");
  StartUntold();
  // A link is matched with the one that opened the game by scheme, host and path. The first four
  // differ in one of these or are no full address. The fifth matches although its case and query
  // differ and %73 stands for s. That uses the match up, so the sixth, the very link of the
  // launch, is Foreground.
  const std::pair<const char*, const char*> steps[] = {
      {"https://go.example/other", "Foreground"},   {"https://else.example/shop", "Foreground"},
      {"http://go.example/shop", "Foreground"},     {"shop", "Foreground"},
      {"HTTPS://GO.example/%73hop?b=2", "Startup"}, {"https://go.example/Shop?a=1", "Foreground"}};
  for (const auto& [link, type] : steps) {
    // The value inside click_event wins over the outer one.
    Direct(format(R"({{"deep_link_value":"outer","click_event":{{"link":"{}","deep_link_value":"shop"}}}})", link));
    EXPECT_EQ(Heard(),
              (Lines{format(R"(AppsFlyer {{"deep_link_type":"{}","deep_link_value":"shop","link":"{}"}})", type, link),
                     format("{} activated shop", type)}));
  }
  EXPECT_FALSE(Preferences::Has(StoredKey));
}

TEST_F(AppsFlyerLinks, ThoseNotFoundOrWithoutAValueAreDropped) {
  StartUntold();
  const Value parameters = ReadJson(R"({"deep_link_value":"shop"})");
  LogCatcher log;
  // Not found and a timeout stay out of the log, as do values that are absent, a number or blank.
  TellLink({DeepLinkStatus::NOT_FOUND, parameters});
  TellLink({DeepLinkStatus::ERROR, parameters, false, DeepLinkError::TIMEOUT});
  for (const char* json : {"{}", R"({"deep_link_value":7})", R"({"deep_link_value":" "})"}) Direct(json);
  EXPECT_TRUE(log.Messages.empty());
  TellLink({DeepLinkStatus::ERROR, parameters, false, DeepLinkError::HTTP_STATUS_CODE});
  TellLink({DeepLinkStatus(9), parameters});
  EXPECT_TRUE(log.Has("AppsFlyerEvents: Deep link error: HTTP_STATUS_CODE"));
  EXPECT_TRUE(log.Has("AppsFlyerEvents: Unknown deep link status: 9"));
  EXPECT_EQ(Heard(), Lines{});
}

TEST_F(AppsFlyerLinks, AStoredLinkThatCannotBeReadCountsAsNone) {
  StartUntold();
  LogCatcher log;
  // Only two of these four texts log a failure, but none of them gives a link.
  for (const char* stored :
       {" ", "[1]", R"({"IsCanBeUpdated":0,"Data":{"a":1}})", R"({"IsCanBeUpdated":false,"Data":{"a")"}) {
    Preferences::SetText(StoredKey, stored);
    Restart();
  }
  EXPECT_EQ(Heard(), Lines{});
  EXPECT_EQ(log.Count("Failed to parse AppsFlyerDeepLinkData"), 2);
  TellConversion(R"({"deep_link_value":"gift"})");
  // One report and one activation: an unreadable store doesn't keep a new link out.
  EXPECT_EQ(Heard().size(), 2u);
}

TEST(AppsFlyerDeepLinkData, NamedPartsComeBeforeThoseOfItsLink) {
  AppsFlyerDeepLinkData data(DeepLinkType::Startup);
  std::string scheme, host, path;
  EXPECT_FALSE(data.TryGetHost(host));
  // The link alone would give open as the host, but the named field wins. Scheme and path can only
  // come from the link, with %20 decoded.
  data.SetData({{"link", "game://open/a%20b"}, {"host", "named"}});
  EXPECT_TRUE(data.TryGetScheme(scheme) && data.TryGetHost(host) && data.TryGetPath(path));
  EXPECT_EQ(scheme + " " + host + path, "game named/a b");
}

TEST_F(AppsFlyerLinks, SurviveDamage) {
  Script("Links.Launch", R"({ "link": "https://go.example/never" })");
  StartUntold();
  int turn = 0;
  TryDamaged(
      R"({"IsCanBeUpdated":true,"Data":{"deep_link_value":"x","click_event":{"link":"https://go.example/%C3%A9?idfa=1&b","n":1e38}}})",
      3000, [&](const std::string& text) {
        // The same damaged text serves twice: as what the next start finds stored, and as a link,
        // deferred in every second turn.
        Preferences::SetText(StoredKey, text);
        Restart();
        TellLink({DeepLinkStatus::FOUND, JsonUtility::Deserialize(text)["Data"], ++turn % 2 == 0});
      });
  EXPECT_GT(Heard().size(), 500u);
}

}  // namespace
