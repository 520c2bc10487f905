/*
 * Starts the game once for each pairing of an outside service with a kind of trouble, and expects
 * the main menu regardless. Two tables are multiplied into the list of cases, and each case writes
 * its own script of answers before the first scene is loaded. A case passes if the scene is
 * reached, no exception is logged and the service was really asked. A new service therefore needs
 * only a new row, with the extra answers that lead the game to ask it.
 */
#include <fstream>

#include "core/startup/AppLoader.h"
#include "tests/StartUp.h"
#include "tests/sdk/Sdk.h"

// The game reaches its first scene whatever the services do. Every outside service has a row here.
namespace {

struct TroubledService {
  const char* Name;        // as in the script of the stand-ins; a service, or one of its calls
  const char* Along = "";  // more answers, without which it wouldn't be asked; each with a comma behind it
  // False leaves out the Silent case, for a call that the game may rightly wait on.
  bool MayBeSilent = true;
};
constexpr const char* WhereConsentIsAsked = R"("Ump.Update": { "region": "asks" },)";
constexpr const char* FromALink = R"(
    "Links.Launch": { "link": "sector27://open/shop?tab=2" },
    "AppsFlyer.DeepLink": { "parameters": { "deep_link_value": "shop", "link": "sector27://open/shop", "n": 2 } },
    "AppsFlyer.ConversionData": { "data": { "af_status": "Non-organic", "cost": 0.5, "deep_link_value": "shop" } },)";

const TroubledService Services[] = {
    {"FirebaseRemoteConfig"},
    {"Velotrace"},
    {"AppMetrica"},
    {"GameAnalytics"},
    {"Facebook.Init"},
    {"Firebase.CheckDependencies"},
    {"Firebase.GetInstanceId"},
    {"Crashlytics"},
    {"UserData.getAllData"},
    {"AppsFlyer", FromALink},
    {"Links", FromALink},
    {"Ump", WhereConsentIsAsked},
    {"Ump.LoadForm", WhereConsentIsAsked},
    {"Ump.ShowForm", WhereConsentIsAsked, false},  // an open form waits for the player
    {"Max"},
    {"Max.LoadRewardedAd"},
    {"MaxAdHelper"},
    {"Amazon"},
    {"AnrChecker"},
};

struct Trouble {
  const char *Name, *Answer;
};
const Trouble Troubles[] = {{"Fails", R"({ "fails": "out of order" })"},
                            {"Nonsense", R"({ "nonsense": 1 })"},
                            {"OtherNonsense", R"({ "nonsense": 2 })"},
                            {"Twice", R"({ "twice": true })"},
                            {"Late", R"({ "after": 12 })"},
                            {"Silent", R"({ "never": true })"}};

struct Case {
  TroubledService Who;
  Trouble What;
};
// Found by GoogleTest through the type, so a failing case is printed as, for example,
// "Ump.ShowForm-Late".
void PrintTo(const Case& each, std::ostream* out) { *out << each.Who.Name << '-' << each.What.Name; }

// Nineteen services times six troubles, less the one silent form, make 113 cases.
std::vector<Case> Cases() {
  std::vector<Case> cases;
  for (const TroubledService& service : Services)
    for (const Trouble& trouble : Troubles)
      if (service.MayBeSilent || trouble.Name != std::string_view("Silent")) cases.push_back({service, trouble});
  return cases;
}

class TroubledServices : public testing::TestWithParam<Case> {};

TEST_P(TroubledServices, DoNotKeepTheGameFromItsFirstScene) {
  const auto& [service, trouble] = GetParam();
  const std::filesystem::path file = Preferences::Folder() / "services.json";
  // Doubled braces come out as single ones. For Ump with Silent the file reads: { "Answers": {
  // "Ump.Update": { "region": "asks" }, "Ump": { "never": true } } }.
  std::ofstream(file) << format(R"({{ "Answers": {{ {} "{}": {} }} }})", service.Along, service.Name, trouble.Answer);
  // The script must be in use before the scene loads, as services are asked during the start.
  Standins::Use(file.string());
  Clock::SetStep(0.1);
  Vask::AppBootSystem::AppBootstrap::SetEntryScene("MainMenu");

  // Created before loading, so that exceptions from the very beginning are caught.
  LogCatcher log;
  Scenes::Load(0);
  RunUntil([] { return Scenes::Active()->Name == "MainMenu"; });
  // Longer than the 12 by which the Late answers are held back.
  RunReal(15);  // late answers come meanwhile
  // Only exceptions count. Errors and warnings about the trouble are allowed.
  for (const LogMessage& message : log.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
  // A row whose service was never asked would pass without testing anything. The dot keeps similar
  // names apart: Max is matched by Max.LoadRewardedAd, but not by a call of MaxAdHelper.
  EXPECT_TRUE(std::ranges::any_of(Standins::Calls(), [&](const Standins::Call& call) {
    return call.Name == service.Name || call.Name.starts_with(format("{}.", service.Name));
  })) << "it was never asked";
}

INSTANTIATE_TEST_SUITE_P(, TroubledServices, testing::ValuesIn(Cases()));

}  // namespace
