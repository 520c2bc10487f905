/*
 * Plays the first level in the real program and compares what each service was sent, as read from
 * the event log. Seed and step are fixed to make the run repeatable. Values that depend on how the
 * fight goes are checked or masked first, so that the rest can be compared as exact text.
 */
#include <map>

#include "engine/data/Value.h"
#include "tests/app/Program.h"

namespace {

TEST_F(ProgramTest, ReportsALevelThatIsPlayedToEachService) {
  std::ofstream(Folder / "fight.txt") << "fight\n";
  ASSERT_EQ(Run("--offscreen 540x960 --no-drawing --step 0.0333 --seed 1 --scene '1 Tutorial' --script " +
                (Folder / "fight.txt").string()),
            0)
      << Output;

  using Lines = std::vector<std::string>;
  std::map<std::string, Lines> heard;  // by call; what the hand decides reads "?"
  std::ifstream events(Folder / "player/events.log");
  int startFrame = 0;
  for (std::string line; std::getline(events, line);) {
    const engine::Value entry = engine::ReadJson(line);
    const std::string& name = entry["with"]["event"].Text();
    // These events are cut down to the name and the level, so their other properties are not
    // compared.
    if (name.starts_with("af_"))
      heard[entry["call"].Text()].push_back(name + " " + entry["with"]["properties"]["af_level"].Text());
    if (name == "game_ready") heard[entry["call"].Text()].push_back(name);
    if (!name.starts_with("game_") || name == "game_ready") continue;
    engine::Value properties = entry["with"]["properties"];
    if (name == "game_start_level") startFrame = entry["frame"].Int();
    if (name == "game_complete_level") {
      // The reported time is in whole seconds, and the frames give the exact one: 900 frames are
      // 29.97 seconds, which fits 30. The tolerance leaves room for the rounding.
      EXPECT_NEAR(properties["time"].Int(), (entry["frame"].Int() - startFrame) * 0.0333, 0.6);
      // Only an integer is masked. A missing value or one of another type stays as it is and fails
      // the comparison below.
      for (const char* key : {"time", "damage_taken", "medkit_used_count"})
        if (properties[key].IsInteger()) properties.Set(key, "?");
    }
    heard[entry["call"].Text()].push_back(name + " " + WriteJson(properties));
  }

  const std::string level = R"({"level_number":1,"level_id":"FIRST CONTACT",)";
  const std::string start = "game_start_level " + level + R"("player_level":1})";
  const std::string end =
      "game_complete_level " + level +
      R"("time":"?","damage_taken":"?","player_hp_start":100,"medkit_used_count":"?","player_level":1})";
  EXPECT_EQ(heard["Velotrace.logEvent"], (Lines{"game_ready", start, end}));
  EXPECT_EQ(heard["AppsFlyer.SendEvent"], Lines{"af_level_achieved 1"});
  EXPECT_EQ(heard["Firebase.LogEvent"], Lines{});  // it hears of every fifth
  // Besides the common events this service gets a second one for each, with the place in its name
  // and without the level's id.
  EXPECT_EQ(heard["AppMetrica.ReportEvent"],
            (Lines{start, R"(game_start_level_Yard_Main {"level_number":1,"player_level":1})", end,
                   R"(game_complete_levelYard_Main {"level_number":1,"player_level":1})"}));
}

}  // namespace
