#include "tests/app/Program.h"

namespace {

// --- the game reaches its first scene whatever the services do ---
struct Service {
  const char* Name;        // as in the script of the stand-ins; a service, or one of its calls
  const char* Along = "";  // more answers, without which it wouldn't be asked; each with a comma behind it
  bool MayBeSilent = true;
};
void PrintTo(const Service& service, std::ostream* out) { *out << service.Name; }

const Service Services[] = {
    {"FirebaseRemoteConfig"},
    {"Ump", R"("Ump.Update": { "region": "asks" },)"},
    {"Ump.LoadForm", R"("Ump.Update": { "region": "asks" },)"},
    {"Ump.ShowForm", R"("Ump.Update": { "region": "asks" },)", false},  // an open form waits for the player
    {"Max"},
    {"Max.LoadRewardedAd"},
    {"MaxAdHelper"},
    {"Amazon"},
};

const char* const Silence = R"({ "never": true })";
const char* const Troubles[] = {R"({ "fails": "out of order" })", R"({ "nonsense": 1 })", R"({ "nonsense": 2 })",
                                R"({ "twice": true })",           R"({ "after": 12 })",   Silence};

class TroubledService : public ProgramTest, public testing::WithParamInterface<Service> {};

TEST_P(TroubledService, DoesNotKeepTheGameFromItsFirstScene) {
  const Service& service = GetParam();
  std::ofstream(Folder / "empty.txt") << "until scene Props in 90\nwait 15\n";  // late answers come meanwhile
  for (const char* trouble : Troubles) {
    if (trouble == Silence && !service.MayBeSilent) continue;
    fs::remove_all(Folder / "player");
    std::ofstream(Folder / "services.json")
        << engine::format(R"({{ "Answers": {{ {} "{}": {} }} }})", service.Along, service.Name, trouble);
    const std::string options = engine::format(
        "--offscreen 54x96 --no-drawing --step 0.25 --scene Props --services {0}/services.json --script {0}/empty.txt",
        Folder.string());
    EXPECT_EQ(Run(options), 0) << trouble << '\n' << Output;
    std::stringstream events;
    events << std::ifstream(Folder / "player/events.log").rdbuf();
    EXPECT_NE(events.str().find(engine::format(R"("call":"{})", service.Name)), std::string::npos) << "never asked";
  }
}

INSTANTIATE_TEST_SUITE_P(, TroubledService, testing::ValuesIn(Services));

}  // namespace
