/*
 * Starts the real program at the menu or from its very beginning, and then reads the preferences
 * it has left on disk. Some tests first lay out a save that is damaged, lost from the newer file
 * or old, and check that neither money nor progress suffers. Play runs the program and then opens
 * its folder in this process, so Saved and the Preferences calls see the result of the latest run.
 */
#include "core/save/AppData.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "tests/app/Program.h"
#include "tests/core/network/TimeServer.h"

using engine::Preferences;

namespace {

// The real program from its first scene on, and what it leaves in the player's folder.
class MenuTest : public ProgramTest {
 protected:
  void Play(const std::string& options) {
    EXPECT_EQ(Run("--offscreen 108x192 --no-drawing --step 0.05 --seed 1 " + options), 0) << Output;
    Preferences::Open(Folder / "player");
  }
  void PlayToTheMenu() {
    engine::ReplaceFile(Folder / "script.txt", "until /Menu/Safe/Pages/Missions visible in 5\n");
    Play("--scene MainMenu --script " + (Folder / "script.txt").string());
  }

  static AppData Saved() {
    AppData data;
    engine::FromJson(Preferences::GetText("user_data"), data);
    return data;
  }
};

TEST_F(MenuTest, AScriptTapsThroughAllOfIt) {
  // A local server stands in for the real time; its count shows that the program asked it.
  TimeServer server("127.0.0.1", {});
  Play(engine::format("--scene MainMenu --script tests/scripts/menu.txt --time 127.0.0.1:{}", server.Port));
  EXPECT_FALSE(Count("error: ") || Count("warning: ")) << Output;
  EXPECT_GT(server.Asked, 0);
  // The fallback of -1 tells a stored 0 from a setting that was never written.
  EXPECT_EQ(Preferences::GetInt("graphics_quality", -1), 0);
  EXPECT_EQ(Preferences::GetInt("target_frame_rate_index"), 1);
  EXPECT_EQ(Preferences::GetInt("vibration_enabled"), 1);
}

TEST_F(MenuTest, ADamagedSaveIsKeptAndANewGameBegins) {
  // Breaks off in the middle of a key, like a file whose writing was cut short.
  const std::string damaged = R"({"Revision":12,"SchemaVersion":2,"Wallet":{"Curr)";
  Preferences::Open(Folder / "player");
  Preferences::SetText("user_data", damaged);
  Preferences::SetText("AppVer", "5.3.0-dev");
  Preferences::SetText("AppNotificationsData", "[");
  Preferences::Flush();
  // The preferences must be on disk and let go before the program opens the same folder.
  Preferences::Finish();
  PlayToTheMenu();
  EXPECT_TRUE(Count("It is kept as \"user_data_damaged\"")) << Output;
  // A new game begins with 500.
  EXPECT_EQ(Saved().Wallet.value().Get("money"), 500);
  EXPECT_EQ(Preferences::GetText("user_data_damaged"), damaged);
  EXPECT_EQ(Preferences::GetText("AppVer"), "5.3.0");
}

// The start-up writes other preferences before it reads the save: that must not cost the last good one.
TEST_F(MenuTest, TheLastGoodSaveOutlivesStartsThatEndEarly) {
  fs::create_directories(Folder / "player");
  engine::ReplaceFile(Folder / "player/preferences.json", R"({ "user_data": "" })");
  // The good save, with 5500, stands only in this second file.
  engine::ReplaceFile(
      Folder / "player/preferences.last.json",
      R"({ "user_data": "{\"SchemaVersion\":2,\"Wallet\":{\"Currencies\":[{\"Id\":\"money\",\"Value\":5500}]}}" })");
  // Three starts end after a few frames; the save must survive them in a row.
  for (int frames : {2, 4, 6}) Play(engine::format("--frames {}", frames));
  PlayToTheMenu();
  EXPECT_EQ(Saved().Wallet.value().Get("money"), 5500);
}

// Each start gets a little farther than the one before: past the first save, the repairs and the restart.
TEST_F(MenuTest, AnOldPlayerWhoKeepsClosingItLosesNothing) {
  fs::copy("tests/saves/version-3.8", Folder / "player");
  // Runs of 8, 11, 14 and so on frames, until one gets as far as the restart. The limit below
  // stops the loop after the run of 98 frames.
  for (int frames = 8; !Count("restart app"); frames += 3) {
    ASSERT_LT(frames, 100);
    Play(engine::format("--frames {}", frames));
    EXPECT_FALSE(Count("error: ")) << Output;
  }
  PlayToTheMenu();
  AppData data = Saved();
  EXPECT_EQ(data.Wallet.value().Get("money"), 1250);
  EXPECT_EQ(data.Wallet.value().Get("gold"), 17);
  EXPECT_EQ(data.LocationsProgress.value().GlobalLevelIndex, 6);
}

}  // namespace
