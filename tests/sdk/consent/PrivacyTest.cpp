/*
 * Follows a player from the first start through the privacy window and the consent form to the
 * services behind them, and checks that these aren't asked before he has answered. Two stored
 * numbers, TessaroGDPR and TessaroTcfGDPR, together with the scripted region decide which windows
 * come and with which text. Taps on scene paths give the answers, and a recorder notes the form
 * events and consent strings that reach the analytics. BeginSdk is used where a test has to act
 * while the start is still waiting, StartSdk where it can run to its end.
 */
#include <random>

#include "analytics/user/UserAnalyticsService.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "sdk/consent/AdMobConsentManager.h"
#include "sdk/consent/IWebPresenter.h"
#include "sdk/consent/PrivacyPolicyService.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"
#include "sdk/kernel/Logger.h"
#include "standins/AppBridge.h"
#include "standins/consent/WebView.h"
#include "tests/analytics/Providers.h"
#include "tests/sdk/Finger.h"
#include "tests/sdk/Sdk.h"

namespace {

// Writes openings and closings into one string, so their order is checked too. The form shown
// during the start sends no "open", which is why a record begins with "closed1 ".
struct Reports : UserAnalyticsService {
  void SendCmpClosed(const CmpInfo& info) override {
    Heard += format("closed{} ", info.Num);
    Strings.push_back(info.TcfString);
  }
  void SendTryShowUpdateCmp(int formNumber) override { Heard += format("open{} ", formNumber); }
  std::string Heard;
  std::vector<std::string> Strings;
};

struct PrivacyTest : testing::Test {
  void SetUp() override {
    Standins::Use("player");
    Script("Ump.Update", R"({ "region": "asks" })");
    // The widest screen that still gets the narrow layout at this height; a test below adds one
    // pixel.
    Screen::SetSize(480, 960);
    Listen<IUserAnalyticsService>(Sent);
    TessaroPrivacyPolicy::OnConsentFormClosed.Add(nullptr, [this] { ++Closed; });
  }
  // Leaves behind what an earlier run would have stored. Call it before the start, which reads
  // these numbers to choose the window.
  static void Accepted(bool plain, bool withConsent) {
    Preferences::SetInt("TessaroGDPR", plain);
    Preferences::SetInt("TessaroTcfGDPR", withConsent);
  }
  // The object and its Text have to exist, so check first that the window shows.
  static std::string TextOf(std::string_view path) { return Scenes::FindObject(path)->Get<Text>()->Value; }

  Reports Sent;
  int Closed = 0;
};

TEST_F(PrivacyTest, AFirstStartWaitsForBothAnswersBeforeAnyAdvertisingService) {
  auto othersAsked = [] {
    return std::ranges::any_of(Standins::Calls(), [](const Standins::Call& call) {
      // The attribution SDK is only set up; it isn't started.
      for (const char* early :
           {"Ump.", "Player.", "Links.", "AppsFlyer.SetDebug", "AppsFlyer.Init", "AppsFlyer.EnableTcf"})
        if (call.Name.starts_with(early)) return false;
      return true;
    });
  };
  BeginSdk();
  // Half a minute without an answer must not count as one: no time-out may lead past the window.
  RunReal(30);
  EXPECT_FALSE(Shows("/Consent") || othersAsked());
  TapOn("/Privacy/Safe/Narrow/Accept");
  RunReal(30);
  EXPECT_FALSE(Shows("/Privacy") || othersAsked() || Tessaro::IsInitialized());
  // Both numbers are stored by the first window already, before the form is answered. A player who
  // leaves now finds just the form at his next start.
  EXPECT_EQ(Preferences::GetInt("TessaroGDPR") + Preferences::GetInt("TessaroTcfGDPR"), 2);
  TapOn("/Consent/Window/Reject");
  EXPECT_LT(RunUntil(Tessaro::IsInitialized), 0.2);
  EXPECT_TRUE(othersAsked());

  // He changes his mind, on a train.
  engine::Device::SetReach(engine::NetworkReach::None);
  ASSERT_TRUE(TessaroPrivacyPolicy::IsConsentFormAvailable());
  // The second call comes while the form is open and must do nothing, as the single "open2" below
  // shows.
  for (int i = 0; i < 2; ++i) TessaroPrivacyPolicy::ShowUpdateConsentForm();
  RunReal(0.2f);
  EXPECT_TRUE(Shows("/Consent/Window/Reject/SoFar"));
  TapOn("/Consent/Window/Accept");
  EXPECT_EQ(Sent.Heard, "closed1 open2 closed2 ");
  EXPECT_EQ(Sent.Strings, (std::vector<std::string>{"CAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA",
                                                    "CAAAAAAAAAAAAAAAAAAAAAAAAP_AAAAAAAAAAAAAAAAA"}));
  EXPECT_EQ(Closed, 2);
  // The number that the next form will get, after forms 1 and 2 were closed.
  EXPECT_EQ(Preferences::GetInt("Tessaro.Cmp.FormNum"), 3);
}

TEST_F(PrivacyTest, QuickSecondTapsAnswerNothingThatNobodyHasRead) {
  // Waits for the window, then taps everywhere for 0.4 seconds and expects it to be still there. A
  // window has to ignore taps that were meant for whatever was there before it. The same holds for
  // the privacy window when it comes back from under the web page.
  auto comes = [](std::string_view window) {
    RunUntil([&] { return Shows(window); });
    TapOnEverything(0.4f);
    EXPECT_TRUE(Shows(window)) << window;
  };
  BeginSdk();
  comes("/Privacy");
  EXPECT_FALSE(Shows("/WebPage"));
  TapOn("/Privacy/Safe/Narrow/Links/Terms");
  comes("/WebPage");
  TapOn("/WebPage/Frame/Done");
  comes("/Privacy");
  TapOn("/Privacy/Safe/Narrow/Accept");
  comes("/Consent");
}

// --- which window, and what the mediation is told ---
struct Start {
  const char *Name, *Update;
  bool Plain, WithConsent;                   // accepted in an earlier run
  std::string PrivacyPolicyTexts::*Wording;  // null: no window
  // ConsentImplied is compared with a number of calls: true means the mediation is told once,
  // false that it is told nothing by this route.
  bool Form, ConsentImplied;
};
// GoogleTest finds this function by its name and prints the row's name in place of its bytes.
void PrintTo(const Start& start, std::ostream* out) { *out << start.Name; }
struct PrivacyStart : PrivacyTest, testing::WithParamInterface<Start> {};

TEST_P(PrivacyStart, AsksWhatIsStillOpen) {
  const Start& start = GetParam();
  Script("Ump.Update", start.Update);
  Accepted(start.Plain, start.WithConsent);
  BeginSdk();
  // Long enough to outlast an update that never answers, as in the "Silence" row.
  RunReal(10.2f);
  // An assertion that ends the test, because the steps inside the next block need the window to be
  // there.
  ASSERT_EQ(Shows("/Privacy"), start.Wording != nullptr);
  if (start.Wording) {
    EXPECT_EQ(TextOf("/Privacy/Safe/Narrow/Description"), PrivacyPolicyTexts::Default().*start.Wording);
    TapOn("/Privacy/Safe/Narrow/Accept");
  }
  RunReal(0.2f);
  ASSERT_EQ(Shows("/Consent"), start.Form);
  if (start.Form) TapOn("/Consent/Window/Accept");
  EXPECT_LT(RunUntil(Tessaro::IsInitialized), 0.2);
  EXPECT_EQ(Standins::Count("Max.SetHasUserConsent"), start.ConsentImplied);
  EXPECT_EQ(TessaroPrivacyPolicy::IsConsentFormAvailable(), start.Form);
}

using Texts = PrivacyPolicyTexts;
constexpr const char *Asks = R"({ "region": "asks" })", *Free = R"({ "region": "free" })";
// Consent is implied just where the region is known to be free. Silence and failure show no form
// either, but they leave the question open, so the mediation isn't told of any consent. In
// "MovedThere" the plain terms were accepted earlier, so the window comes back with the wording
// for that change, and the form follows.
INSTANTIATE_TEST_SUITE_P(
    , PrivacyStart,
    testing::Values(Start{"New", Free, false, false, &Texts::DefaultDescription, false, true},
                    Start{"Known", Free, true, false, nullptr, false, true},
                    Start{"NewWhereAsked", Asks, false, false, &Texts::TcfDescription, true, false},
                    Start{"MovedThere", Asks, true, false, &Texts::DefaultToTcfDescription, true, false},
                    Start{"LeftAtTheForm", Asks, true, true, nullptr, true, false},
                    Start{"Silence", R"({ "never": true })", true, false, nullptr, false, false},
                    Start{"Failure", R"({ "fails": "away" })", true, false, nullptr, false, false}));

TEST_F(PrivacyTest, AFormThatDoesNotComeIsTriedThreeTimes) {
  Accepted(true, true);
  // The first load fails, the second never answers and the third succeeds, but showing that form
  // fails. This uses up all three attempts, and the start goes on regardless.
  Script("Ump.LoadForm", R"([ { "fails": "away" }, { "never": true }, {} ])");
  Script("Ump.ShowForm", R"({ "fails": "black", "twice": true })");
  LogCatcher log;
  EXPECT_NEAR(StartSdk(), 11, 0.4);  // one time-out, two pauses
  EXPECT_EQ(Standins::Count("Ump.LoadForm"), 3);
  EXPECT_TRUE(log.Has("the initial consent form was not passed after 3 attempts. ConsentStatus: Required"));
  EXPECT_EQ(Closed, 1);
  // The closing is still announced to the game, but as nobody made a choice the analytics hear
  // nothing.
  EXPECT_EQ(Sent.Heard, "");
  EXPECT_EQ(Standins::Count("Max.SetHasUserConsent"), 0);
}

TEST_F(PrivacyTest, AnAnswerThatComesTwiceCountsOnceAndWaitsForTheAnalytics) {
  Accepted(true, true);
  Script("Ump", R"({ "twice": true })");
  // With no analytics bound, the closing has to be kept until their module reports that it is
  // ready. The module reports twice below, and the event must still go out once.
  Tessaro::ServiceLocator().UnBind<IUserAnalyticsService>();
  BeginSdk();
  RunReal(0.3f);
  TapOn("/Consent/Window/Accept");
  RunUntil(Tessaro::IsInitialized);
  EXPECT_FALSE(Shows("/Consent"));
  EXPECT_EQ(Closed, 1);
  Tessaro::ServiceLocator().Bind<IUserAnalyticsService>(&Sent);
  for (int i = 0; i < 2; ++i) Tessaro::ModulesInitializer()->OnModuleInitialized.Raise(ModuleType::Analytics);
  EXPECT_EQ(Sent.Heard, "closed1 ");
}

TEST_F(PrivacyTest, AFormWhoseClosingIsNeverToldHoldsUpNothing) {
  Accepted(true, true);
  Script("Ump.ShowForm", R"({ "choice": "accept", "untold": true })");
  // The first update form never closes. The next call therefore has to end form 2 before it opens
  // form 3, which gives "closed2 open3 closed3 ".
  Script("Ump.ShowOptions", R"([ { "never": true }, { "choice": "reject" } ])");
  EXPECT_LT(StartSdk(), 1);
  EXPECT_EQ(Closed, 1);
  for (const char* heard : {"closed1 open2 ", "closed1 open2 closed2 open3 closed3 "}) {
    TessaroPrivacyPolicy::ShowUpdateConsentForm();
    RunReal(1);
    EXPECT_EQ(Sent.Heard, heard);
  }
  EXPECT_EQ(Closed, 3);
}

TEST(ConsentStrings, DoNoHarmWhenTheyAreDamaged) {
  Script("Ump.Update", R"({ "region": "asks" })");
  Preferences::SetInt("TessaroTcfGDPR", 1);
  StartQuietly();

  // The length is needed because one of the characters is a zero byte.
  constexpr std::string_view Letters("AC_-.=~\"\\{} \n\0\x7F\xC3\xFF", 17);
  // Without a seed the generator gives the same sequence in each run, so a failing text comes up
  // again.
  std::minstd_rand random;
  std::string text;
  TessaroPrivacyPolicy::OnConsentFormClosed.Add(nullptr, [&] {  // before the services read it
    AppBridge::Preferences["IABTCF_TCString"] = AppBridge::Preferences["IABTCF_AddtlConsent"] = text;
  });
  LogCatcher log;
  Preferences::Open({});  // no folder: nothing waits for the disk
  for (int i = 0; i < 2000; ++i) {
    text = "CAAAAAAAAAAAAAAAAAAAAAAAAP_AAAAAAAAAAAAAAAAA.YAAAAAAAAAAA";
    // One to three edits a round, each taking out up to two characters and putting in one, or 3000
    // in every fiftieth round. A quarter of the texts is then cut short, sometimes to nothing.
    for (int k = i % 3; k >= 0; --k)
      text.replace(random() % text.size(), random() % 3, i % 50 ? 1 : 3000, Letters[random() % Letters.size()]);
    if (i % 4 == 0) text.resize(random() % text.size());
    TessaroPrivacyPolicy::ShowUpdateConsentForm();
    Frame::Run(4);
    const Value said = Standins::LastArguments("Velotrace.logEvent");
    ASSERT_EQ(said["event"].Text(), "cmp_choice") << text;
    // The number has to grow by one each round, so no damaged text may swallow an event.
    ASSERT_EQ(said["properties"]["num"].Int(), i + 1) << text;
    // The expected text takes the same way through JSON, as bytes that aren't valid text may
    // change on it.
    ASSERT_EQ(said["properties"]["tcf_string"].Text(), ReadJson(WriteJson(Value(text))).Text());
  }
  // Also finds exceptions that were caught and merely logged.
  for (const LogMessage& message : log.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
}

// If the window can't be made, that isn't consent: nothing is stored and the mediation stays off.
TEST_F(PrivacyTest, WithoutItsWindowNothingIsTakenAsAccepted) {
  PrivacyPolicySettings::Instance().WindowTemplate = nullptr;
  StartSdk();
  EXPECT_EQ(Preferences::GetInt("TessaroGDPR"), 0);
  EXPECT_EQ(Standins::Count("Max.InitializeSdk"), 0);
}

TEST_F(PrivacyTest, TheWindowFollowsTheScreenAndTakesTheGamesTexts) {
  Texts header, button;
  header.Header = "Welcome";
  button.AcceptButton = "Go";
  // Each call sets one text and leaves the others empty. The second must neither wipe out the
  // header of the first nor the default texts, such as "Terms of Use".
  PrivacyPolicyModuleConfiguration::SetPrivacyPolicyTexts(header);
  PrivacyPolicyModuleConfiguration::SetPrivacyPolicyTexts(button);
  BeginSdk();
  RunReal(0.2f);
  EXPECT_TRUE(Shows("/Privacy/Safe/Narrow"));
  Screen::SetSize(481, 960);
  Frame::Run(2);
  EXPECT_FALSE(Shows("/Privacy/Safe/Narrow"));
  EXPECT_EQ(TextOf("/Privacy/Safe/Wide/Header"), "Welcome");
  EXPECT_EQ(TextOf("/Privacy/Safe/Wide/Accept/Label"), "Go");
  EXPECT_EQ(TextOf("/Privacy/Safe/Wide/Links/Terms/Label"), "Terms of Use");
  TapOn("/Privacy/Safe/Wide/Links/Terms");
  EXPECT_EQ(TextOf("/WebPage/Frame/Title"), "TERMS OF USE");
  TapOn("/WebPage/Frame/Done");
  TapOn("/Privacy/Safe/Wide/Links/Policy");
  EXPECT_EQ(TextOf("/WebPage/Frame/Title"), "PRIVACY POLICY");
}

TEST_F(PrivacyTest, OnePageShowsAtATimeClearOfTheSystemsBars) {
  Standins::Use("quiet");
  StartSdk();
  Tessaro::Logger().SetLogLevel(ILogger::Level::Info);
  int closed = 0;
  Service<IWebView>().OnClosed.Add(nullptr, [&] { ++closed; });
  LogCatcher log;
  Tessaro::WebPresenter()->Show("https://elsewhere.example");
  // Refused, because the page before it is still open; the closing at the end is thus reported
  // once.
  TessaroPrivacyPolicy::ShowTermsOfUse();
  Screen::SetSize(600, 800);
  // The area begins at 20 and is 730 high, so the frame must end at 750 and leave 50 free at the
  // top.
  Screen::SetSafeArea({0, 20, 600, 730});
  Frame::Run(3);
  EXPECT_TRUE(log.Has("cause web view already displayed!"));
  EXPECT_TRUE(log.Has("URL 'https://elsewhere.example' load failed with status '404'"));
  const Rect frame = Scenes::FindFirst<WebPageWindow>()->Frame->ScreenRect();
  EXPECT_NEAR(frame.y, 20, 0.01f);
  EXPECT_NEAR(frame.Top(), 750, 0.01f);
  TapOn("/WebPage/Frame/Done");
  EXPECT_FALSE(Shows("/WebPage"));
  EXPECT_EQ(closed, 1);
}

}  // namespace
