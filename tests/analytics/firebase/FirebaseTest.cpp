/*
 * Runs the Firebase service against a scripted library and checks the calls that reach it: the
 * start sequence, event values, the ad revenue filter and consent. Where a Handed recorder is made
 * matters: before StartQuietly it hears the start sequence, after it only what the test itself
 * causes. Consent is tested both as flags computed from stored preferences and as calls that
 * follow a changed answer. Scripts and preferences have to be in place before the step that reads
 * them.
 */
#include "analytics/firebase/FirebaseAnalyticsService.h"
#include "analytics/firebase/FirebaseSettings.h"
#include "analytics/firebase/FirebaseUtility.h"
#include "analytics/framework/AnalyticsManager.h"
#include "analytics/user/UserInfo.h"
#include "sdk/consent/IConsentManager.h"
#include "standins/AppBridge.h"
#include "tests/analytics/Damage.h"
#include "tests/analytics/Providers.h"
#include "tests/analytics/ads/AdNotices.h"

namespace {

// Answer is the script for the consent update; IsGranted tells whether the start must then include
// a SetConsent call.
struct Region {
  const char *Name, *Answer;
  bool IsGranted;
};
// GoogleTest finds this by argument lookup, so it has to stay in the namespace of Region. It makes
// the parameter show up by name instead of as raw bytes.
void PrintTo(const Region& region, std::ostream* out) { *out << region.Name; }

class FirebaseStart : public testing::TestWithParam<Region> {};
TEST_P(FirebaseStart, GrantsConsentOnlyWhereItIsKnownThatNoneIsNeeded) {
  Script("Ump.Update", GetParam().Answer);
  Handed service("Firebase");
  StartQuietly();
  Lines expected{".CheckDependencies", ".CreateDefaultApp", R"(.SetLogLevel "Warning")", ".SetCollectionEnabled true",
                 ".GetInstanceId"};
  // The grant belongs at index 3, after the log level and before collection is enabled, so that
  // collection starts with consent already set. In the other two regions collection is enabled as
  // well, but no consent is stated.
  if (GetParam().IsGranted)
    expected.insert(
        expected.begin() + 3,
        R"(.SetConsent {"AnalyticsStorage":"Granted","AdStorage":"Granted","AdUserData":"Granted","AdPersonalization":"Granted"})");
  EXPECT_EQ(service.Take(), expected);
  EXPECT_EQ(Service<UserInfo>().FirebaseID(), "instance-1");
}
INSTANTIATE_TEST_SUITE_P(, FirebaseStart,
                         testing::Values(Region{"Free", R"({ "region": "free" })", true},
                                         Region{"Asks", R"({ "region": "asks" })", false},
                                         Region{"Unknown", R"({ "never": true })", false}));

TEST(Firebase, IsLeftAloneWhenItLacksWhatItDependsOn) {
  // Code 3 is reported as UnavailableOther. The start must stop there: no app is created, later
  // events go nowhere, and the manager doesn't offer the service.
  Script("Firebase.CheckDependencies", R"({ "fails": "no library", "code": 3 })");
  Handed service("Firebase");
  LogCatcher log;
  StartQuietly();
  Service<FirebaseAnalyticsService>().SendEvent("e", {}, false);
  EXPECT_EQ(service.Take(), Lines{".CheckDependencies"});
  EXPECT_TRUE(log.Has("no library"));
  EXPECT_TRUE(log.Has("Could not resolve all Firebase dependencies: UnavailableOther"));
  EXPECT_FALSE(Service<IAnalyticsManager>().GetService<IFirebaseAnalytics>());
}

TEST(Firebase, KeepsWholeNumbersAndDoublesAndMakesTextsOfTheRest) {
  StartQuietly();
  Handed service("Firebase");
  auto& firebase = Service<FirebaseAnalyticsService>();
  // The float 0.5f becomes a text while the double 0.5 stays a number, and an empty value becomes
  // an empty text. 1 << 40 is 1099511627776, too large for 32 bits, so a narrowing on the way
  // would show.
  firebase.SendEvent(
      "e", Value::Members{{"i", 3}, {"l", int64_t(1) << 40}, {"d", 0.5}, {"f", 0.5f}, {"b", false}, {"none", {}}},
      false);
  firebase.SendEvent("bare", Value::Members{}, false);
  EXPECT_EQ(service.Take(), (Lines{R"(e {"i":3,"l":1099511627776,"d":0.5,"f":"0.5","b":"False","none":""})", "bare"}));
}

class FirebaseRevenueFilter : public testing::TestWithParam<bool> {};
TEST_P(FirebaseRevenueFilter, KeepsItsNetworksOutOfOneOfTheTwoEvents) {
  // The test is run with the filter off and on, and the value is set before the start.
  FirebaseRevenueFilterSettings::Instance().RevenueFilterEnabledAndroid = GetParam();
  StartQuietly();
  Handed service("Firebase");
  AdActionParams ad = Notice(AdType::RewardedVideo);
  Service<IMediationAnalyticsService>().SendAdImpressionReceived(ad);
  const std::string said =
      R"({"ad_platform":"M","ad_source":"N","ad_unit_name":"video","ad_format":"F","placement":"P","currency":"USD","value":0.25})";
  EXPECT_EQ(service.Take(), (Lines{"custom_ad_impression " + said, "ad_impression " + said}));
  // The network is recognised within a longer name. With the filter on, ad_impression is withheld
  // and custom_ad_impression still goes out; network N above passes both ways.
  ad.AdNetworkName = "Bidding ADMOB";
  Service<IMediationAnalyticsService>().SendAdImpressionReceived(ad);
  EXPECT_EQ(service.TakeNames(),
            GetParam() ? Lines{"custom_ad_impression"} : (Lines{"custom_ad_impression", "ad_impression"}));
}
INSTANTIATE_TEST_SUITE_P(, FirebaseRevenueFilter, testing::Bool());

// --- consent ---
// Letter 25 of a consent string holds purposes 1 to 4 in its last four bits, letter 26 purposes 5 to 10.
std::string TcString(const char* purposes) {
  // Letters count from 0 and hold six bits each: one C, 24 fillers, then the two purpose letters
  // at 25 and 26. With 17 more the first segment has 44 letters, and a second segment follows the
  // dot.
  return "C" + std::string(24, '_') + purposes + std::string(17, 'A') + ".YAAA";
}

std::string Flags(int gdprApplies, const std::string& tcString) {
  // Replaces the whole preference store, so nothing from an earlier case remains. Some tests call
  // this for that effect alone and ignore the result.
  AppBridge::Preferences = {{"IABTCF_gdprApplies", gdprApplies}, {"IABTCF_TCString", tcString}};
  bool analytics, ads, userData, personalization;
  FirebaseUtility::GetFirebaseConsentFlags(analytics, ads, userData, personalization);
  // The digits stand for analytics, ads, user data and personalization, in that order.
  return format("{:d}{:d}{:d}{:d}", analytics, ads, userData, personalization);
}

TEST(FirebaseConsent, FollowsThePurposesOfTheStoredString) {
  const std::tuple<int, std::string, const char*, bool> cases[] = {{0, TcString("AA"), "1111", false},
                                                                   {1, "", "0111", false},
                                                                   {-1, "", "1111", false},
                                                                   {-1, TcString("AA"), "0000", false},
                                                                   {1, TcString("LI"), "1111", false},  // 1, 3, 4 and 7
                                                                   {1, TcString("P3"), "0101", false},  // all but 7
                                                                   {1, TcString("O_"), "1110", false},  // all but 4
                                                                   {1, TcString("N_"), "1110", false},  // all but 3
                                                                   {1, TcString("H_"), "0001", false},  // all but 1
                                                                   {1, TcString("P_").substr(0, 29), "0111", true},
                                                                   {1, TcString("P!"), "0111", true},
                                                                   {1, "B" + TcString("P_").substr(1), "0111", true}};
  for (const auto& [gdprApplies, tcString, flags, isRefused] : cases) {
    // A fresh catcher for each case, so that a refusal logged earlier can't satisfy a later one.
    LogCatcher log;
    EXPECT_EQ(Flags(gdprApplies, tcString), flags) << tcString;
    EXPECT_EQ(log.Has("Failed to parse tcf string: "), isRefused) << tcString;
  }
}

TEST(FirebaseConsent, SurvivesDamage) {
  // The flags may come out either way here; the check is that reading a damaged string neither
  // throws nor crashes.
  TryDamaged(TcString("LI"), 4000, [](const std::string& text) { Flags(1, text); });
}

TEST(FirebaseConsent, CanBeMadeToFollowNewAnswers) {
  Script("Ump.Update", R"({ "region": "asks" })");
  Script("Ump.ShowOptions", R"({ "choice": "reject" })");
  StartQuietly();
  Handed service("Firebase");
  // Following is asked for explicitly, and before the form is shown, so that the rejection reaches
  // the service. The denial is passed on first and collection is switched off after it.
  Service<FirebaseAnalyticsService>().FollowConsentUpdates(Service<IConsentManager>());
  Service<IConsentManager>().TryShowUpdateConsentForm();
  RunReal(1);
  EXPECT_EQ(
      service.Take(),
      (Lines{
          R"(.SetConsent {"AnalyticsStorage":"Denied","AdStorage":"Denied","AdUserData":"Denied","AdPersonalization":"Denied"})",
          ".SetCollectionEnabled false"}));
}

TEST(Firebase, ItsOwnErrorsAreExpectedWithoutConsentButReachTheCrashReport) {
  StartQuietly();
  // Without consent, an error of Firebase's own is left out of the log and the failure is a
  // warning; with storage allowed both are errors. A foreign failure is logged in either case. A
  // blank id is neither logged nor handed to the callback.
  const std::tuple<int, const char*, const char*> cases[] = {
      {0, R"({ "fails": "own", "code": 5 })",
       "E: own|E: Failed to get analytics instance id. Store and access info allowed: True|"},
      {1, R"({ "fails": "own", "code": 6 })",
       "W: Failed to get analytics instance id. Store and access info allowed: False|"},
      {1, R"({ "fails": "other" })",
       "E: The task has failed: other|W: Failed to get analytics instance id. Store and access info allowed: False|"},
      {0, R"({ "id": " " })", ""}};
  for (const auto& [gdprApplies, answer, expected] : cases) {
    Flags(gdprApplies, "");
    Script("Firebase.GetInstanceId", answer);
    LogCatcher log;
    Service<FirebaseAnalyticsService>().RequestAnalyticsInstanceIdAsync([](const std::string&) { ADD_FAILURE(); });
    Frame::Run(5);
    std::string logged;
    // Cuts each message after its first colon, which removes the prefix before it, and joins the
    // rest with bars for one comparison.
    for (const LogMessage& message : log.Messages) logged += message.Text.substr(message.Text.find(':') + 1) + "|";
    EXPECT_EQ(logged, expected);
  }
  // Code 6 comes from the second case, whose error the log left out. As it is still the last
  // entry, the two later cases added nothing to the crash report.
  EXPECT_EQ(Standins::LastArguments("Crashlytics.Log").Text(),
            "Received FirebaseException: ErrorCode: 6, Message: own");
}

}  // namespace
