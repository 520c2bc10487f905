#include "engine/data/Value.h"
#include "tests/app/Program.h"

namespace {

TEST_F(ProgramTest, AsksForPrivacyOnceAndBeforeAnyAdvertisingService) {
  std::ofstream(Folder / "services.json")
      << R"({ "Profile": "player", "Answers": { "Ump.Update": { "region": "asks" } } })";
  const std::string options = engine::format(
      "--offscreen 540x960 --no-drawing --step 0.1 --scene MainMenu --services {}/services.json", Folder.string());
  ASSERT_EQ(Run(options + " --script tests/scripts/first-start.txt"), 0) << Output;

  // The script leaves the consent form open for 50 frames.
  std::ifstream events(Folder / "player/events.log");
  std::optional<int> formShown;
  int others = 0;
  for (std::string line; std::getline(events, line);) {
    const engine::Value entry = engine::ReadJson(line);
    const std::string& call = entry["call"].Text();
    if (call == "Ump.ShowForm") formShown = entry["frame"].Int();
    if (!call.starts_with("Max") && !call.starts_with("Amazon") && !call.starts_with("Facebook")) continue;
    ++others;
    EXPECT_TRUE(formShown && entry["frame"].Int() > *formShown + 50) << line;
  }
  EXPECT_GT(others, 0);

  std::ofstream(Folder / "again.txt") << "until scene MainMenu in 5\n";
  EXPECT_EQ(Run(options + " --script " + (Folder / "again.txt").string()), 0) << Output;
}

}  // namespace
