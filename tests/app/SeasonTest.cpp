/*
 * Plays the season script from a prepared save at three screen shapes, and wants an exit of 0
 * without a logged error or warning.
 */
#include "engine/data/Files.h"
#include "tests/app/Program.h"

namespace {

class SeasonTest : public ProgramTest, public testing::WithParamInterface<std::pair<std::string, std::string>> {};

TEST_P(SeasonTest, EveryPageAndDialogIsFitForThumbAndEye) {
  const auto [size, notch] = GetParam();
  // The save has to be in place before Run, which passes this folder as --player. Without a
  // recursive option, copy takes the files directly in depot and no subfolders.
  fs::copy("tests/saves/depot", Folder / "player");
  engine::ReplaceFile(Folder / "script.txt", "notch " + notch + "\n" + engine::ReadFile("tests/scripts/season.txt"));
  EXPECT_EQ(Run(engine::format("--offscreen {} --no-drawing --step 0.05 --seed 1 --script {}/script.txt", size,
                               Folder.string())),
            0)
      << Output;
  EXPECT_FALSE(Count("error: ") || Count("warning: ")) << Output;
}

INSTANTIATE_TEST_SUITE_P(Screens, SeasonTest,
                         testing::Values(std::pair{"540x960", "0%"}, std::pair{"540x1200", "5%"},
                                         std::pair{"768x1024", "0%"}));

}  // namespace
