/*
 * Takes the program through the match menu on three screen sizes, and expects an exit code of 0
 * and no errors. The first run only reaches a level, and the second, in the same folder, plays the
 * shared script.
 */
#include "engine/data/Files.h"
#include "tests/app/Program.h"

namespace {

struct Phone {
  const char *Size, *Notch;
  friend void PrintTo(const Phone& phone, std::ostream* out) { *out << phone.Size; }
};

class MatchMenuTest : public ProgramTest, public testing::WithParamInterface<Phone> {
 protected:
  void Play(const std::string& options) {
    EXPECT_EQ(Run(engine::format("--offscreen {} --no-drawing --step 0.05 --seed 1 {}", GetParam().Size, options)), 0)
        << Output;
    EXPECT_FALSE(Count("error: ")) << Output;
  }
};

TEST_P(MatchMenuTest, LeadsIntoMatchesAndBack) {
  engine::ReplaceFile(Folder / "begin.txt", "until scene \"3 Barracks\"\n");
  // The notch is set before "do" hands over to the shared script, which is named by its full path
  // so that the program's own folder doesn't matter.
  engine::ReplaceFile(Folder / "play.txt", engine::format("notch {}\ndo {}/tests/scripts/match-menu.txt\n",
                                                          GetParam().Notch, fs::current_path().string()));
  Play(engine::format("--scene '3 Barracks' --script {}/begin.txt", Folder.string()));
  Play(engine::format("--script {}/play.txt", Folder.string()));
}

INSTANTIATE_TEST_SUITE_P(Screens, MatchMenuTest,
                         testing::Values(Phone{"540x960", "0%"}, Phone{"540x1200", "5%"}, Phone{"768x1024", "0%"}));

}  // namespace
