/*
 * Walks through the game's screens by script at three screen shapes and fails on a bad exit or on
 * any logged error or warning. Each test hands a scene and a script to Play, which writes the
 * script to the test's folder and starts the program through Run; Count then searches the Output
 * that Run has stored.
 */
#include "engine/data/Files.h"
#include "tests/app/Program.h"

namespace {

struct Phone {
  const char *Size, *Notch;
  // GoogleTest finds this by argument-dependent lookup and names a failing parameter by its size.
  friend void PrintTo(const Phone& phone, std::ostream* out) { *out << phone.Size; }
};

class OutfitterTest : public ProgramTest, public testing::WithParamInterface<Phone> {
 protected:
  void Play(std::string_view scene, const std::string& script) {
    // The notch goes in front, so that it is set before the script's first step.
    engine::ReplaceFile(Folder / "script.txt", engine::format("notch {}\n{}", GetParam().Notch, script));
    EXPECT_EQ(Run(engine::format("--offscreen {} --no-drawing --step 0.05 --seed 1 --scene {} --script {}/script.txt",
                                 GetParam().Size, scene, Folder.string())),
              0)
        << Output;
    EXPECT_FALSE(Count("error: ") || Count("warning: ")) << Output;
  }
};

TEST_P(OutfitterTest, EveryPageAndDialogIsFitForThumbAndEye) {
  Play("MainMenu", engine::ReadFile("tests/scripts/outfitter.txt"));
  Play("Showcase", R"(until /Gallery/Case/Prize visible in 8
                      tap /Gallery/Weapon
                      wait 0.6
                      inspect
                      key Escape
                      until /Gallery/Outfit tappable in 1
                      tap /Gallery/Outfit
                      wait 0.6
                      inspect)");
}

TEST_P(OutfitterTest, SoAreTheArmouryAndTheCharms) { Play("MainMenu", engine::ReadFile("tests/scripts/armoury.txt")); }

TEST_P(OutfitterTest, SoAreTheCasesAndTheWheel) { Play("MainMenu", engine::ReadFile("tests/scripts/cases.txt")); }

INSTANTIATE_TEST_SUITE_P(Screens, OutfitterTest,
                         testing::Values(Phone{"540x960", "0%"}, Phone{"540x1200", "5%"}, Phone{"768x1024", "0%"}));

}  // namespace
