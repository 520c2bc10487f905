/*
 * Takes the program through its base screens on three screen sizes and expects an exit code of 0
 * and no error in the output. Play puts the screen's notch in front of the given script, and the
 * parameter supplies the size.
 */
#include "engine/data/Files.h"
#include "tests/app/Program.h"

namespace {

struct Phone {
  const char *Size, *Notch;
  // GoogleTest calls this to describe the parameter, so a failure shows the size.
  friend void PrintTo(const Phone& phone, std::ostream* out) { *out << phone.Size; }
};

class BaseScreensTest : public ProgramTest, public testing::WithParamInterface<Phone> {
 protected:
  void Play(const std::string& script, std::string_view options = "") {
    engine::ReplaceFile(Folder / "script.txt", engine::format("notch {}\n{}", GetParam().Notch, script));
    EXPECT_EQ(Run(engine::format("--offscreen {} --no-drawing --step 0.05 --seed 1 --script {}/script.txt {}",
                                 GetParam().Size, Folder.string(), options)),
              0)
        << Output;
    EXPECT_FALSE(Count("error: ")) << Output;
  }
};

TEST_P(BaseScreensTest, AreFitForThumbAndEye) {
  // Reaches the scene first; the next call replaces the script but keeps the folder.
  Play("until scene \"6 Sidings\"", "--scene '6 Sidings'");
  Play(engine::ReadFile("tests/scripts/base.txt"));
}

TEST_P(BaseScreensTest, TheTabSaysWhenItOpens) {
  Play(R"(until scene MainMenu
          until /Menu/Safe/Tabs/Base/Shut tappable in 3
          tap /Menu/Safe/Tabs/Base/Shut
          wait 0.8
          expect /Menu/Safe/Tabs/Base/When visible
          inspect)",
       "--scene MainMenu");
}

INSTANTIATE_TEST_SUITE_P(Screens, BaseScreensTest,
                         testing::Values(Phone{"540x960", "0%"}, Phone{"540x1200", "5%"}, Phone{"768x1024", "0%"}));

}  // namespace
