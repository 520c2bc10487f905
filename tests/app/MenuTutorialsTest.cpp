/*
 * Checks that the menu's lessons can be finished with no more money than the last level pays, even
 * if the program is closed after each tap. A first run wins the level before the lesson, further
 * runs tap one step farther each, and a last one makes sure that the lesson stays away. What the
 * program stores in the folder links the runs, so their order matters.
 */
#include "tests/app/Program.h"

using engine::format;

namespace {

// One lesson with what it needs and what it must leave behind. Proof is a script line that is
// added only to the run with the last tap.
struct Lesson {
  std::string Name, Level;  // below /Tutorials, and what is won before it
  int Taps;                 // after which it is stored as done
  std::string Screen, Proof;
  int Money;  // afterwards
};
void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.Name; }

class MenuTutorial : public ProgramTest, public testing::WithParamInterface<Lesson> {
 protected:
  void Play(const std::string& script, const std::string& options = "") {
    std::ofstream(Folder / "script") << script;
    EXPECT_EQ(Run(format("--offscreen {} --no-drawing --step 0.1 --seed 1 --script {}/script {}", GetParam().Screen,
                         Folder.string(), options)),
              0)
        << script << Output;
    EXPECT_FALSE(Count("error: ")) << Output;
  }
};

// He comes with nothing but the last level's pay, and closes the program one tap later each time.
TEST_P(MenuTutorial, CanBeFinishedByThePoorestAndOutlivesClosingAtEveryStep) {
  const Lesson& lesson = GetParam();
  const std::string pointer = format("/Tutorials/{}/*Pointer", lesson.Name),
                    claim = "/Level/Results/Win/Safe/Controls/Claim";
  // Takes the money away before the level is won by command, so that nothing but the pay is left.
  Play(format("until /Loading/Bar visible\nuntil /Loading/Bar hidden\nwait 1\nuser.add_money -99999\n"
              "/Level:SingleLevelManager.LevelEnd true\nuntil {0} tappable in 9\ntap {0}\nuntil scene MainMenu\n",
              claim),
       format("--scene '{}'", lesson.Level));
  std::string script = "notch 60\nuntil scene MainMenu\n";
  // The script grows by one tap per run. With 2 taps, the first run taps once and closes; the
  // second finds the lesson at its beginning again, taps twice and then checks the proof.
  for (int taps = 1; taps <= lesson.Taps; ++taps) {
    script += format("until {0} tappable in 4\nwait 0.4\ninspect\ntap {0}\n", pointer);
    Play(script + (taps == lesson.Taps ? lesson.Proof : ""));
  }
  Play(
      format("until scene MainMenu\nwait 4\nexpect /Tutorials/{}/Content hidden\n"
             "expect /Menu/Safe/Balances/Money text \"{}\"",
             lesson.Name, lesson.Money));
}

const std::string Shop = "/Menu/Safe/Pages/Equipment/Sections/Weapons";

// The money is what remains after the lesson: the upgrade takes 250 of 350 and leaves 100.
INSTANTIATE_TEST_SUITE_P(Campaign, MenuTutorial,
                         testing::Values(Lesson{"Gun", "1 Tutorial", 2, "768x1024",
                                                "expect " + Shop + "/Panel/Controls/Buy visible", 300},
                                         Lesson{"Upgrade", "2 Fuel Dump", 4, "540x1200", "", 350 - 250},
                                         Lesson{"Equip", "4 Desert", 4, "540x1200",
                                                "expect " + Shop + "/Panel/Controls/Purchased/Equip hidden", 450}),
                         [](auto each) { return each.param.Name; });

}  // namespace
