/*
 * Lets the real program play levels offscreen by a script and judges it by its exit code and by
 * lines counted in its output. Play writes the script into the test's folder and runs one scene
 * with it. In the script "fight" hands the player over, words after it change how he plays, and
 * the "expect" lines check what the level shows in the end. The step and the seed are fixed so
 * that a run can be repeated.
 */
#include "tests/app/Program.h"

namespace {

struct HandTest : ProgramTest {
  int Play(std::string_view script, std::string_view scene = "2 Fuel Dump") {
    // The stream is a temporary that closes at the end of this statement, so the script is
    // complete on disk before the program starts.
    std::ofstream(Folder / "script.txt") << script;
    return Run(
        engine::format("--scene '{}' --offscreen 432x960 --no-drawing --step 0.04 --seed 1 --script {}/script.txt",
                       scene, Folder.string()));
  }
};

TEST_F(HandTest, AutomaticAimAloneWins) {
  EXPECT_EQ(Play("fight lazy\nexpect /Level/Results/Win visible\n"), 0) << Output;
  EXPECT_EQ(Count("fight: won"), 1);
}

TEST_F(HandTest, FiresRocketsAndThroughAScope) {
  EXPECT_EQ(Play("fight\nexpect /Level/Results/Win visible\n", "Weapons"), 0) << Output;
  EXPECT_FALSE(Count("error: ")) << Output;
}

TEST_F(HandTest, BurnsABarricadeShootsALockAndInjects) {
  EXPECT_EQ(Play("fight\nexpect /Level/Results/Win visible\nexpect /Level/Stops/Container/Content visible\n", "Flames"),
            0)
      << Output;
  EXPECT_FALSE(Count("error: ")) << Output;
}

TEST_F(HandTest, BeatsHeavyGrenadierRocketeerTurretDroneAndBoss) {
  EXPECT_EQ(Play("fight\nexpect /Level/Results/Win visible\n", "Veterans"), 0) << Output;
  EXPECT_FALSE(Count("error: ")) << Output;
}

TEST_F(HandTest, TakesAnOfferUnlessItIsToldToDecline) {
  // With nothing after "fight" the find in the case must show; with "declining" it must stay
  // hidden. The level has to be won both ways.
  for (auto [how, find] : {std::pair{"", "visible"}, {"declining", "hidden"}})
    EXPECT_EQ(Play(engine::format("until /Level/Stops/Road/Wave1 visible\n"
                                  "/Level/Player:Humanoid.GoTeleport /Level/Stops/Case/Cover\n"
                                  "fight {}\nexpect /Level/Results/Win visible\nexpect /Level/Stops/Case/Find {}\n",
                                  how, find)),
              0)
        << Output;
}

TEST_F(HandTest, AWoundedManWhoNeverHidesNorHealsLoses) {
  EXPECT_EQ(Play("until /Level/Stops/Road/Wave1 visible\n"
                 "/Level/Player:PlayerHealth.SetHealth 4\n"
                 "fight reckless\n"
                 "expect /Level/Results/Fail visible\n"),
            0)
      << Output;
  EXPECT_EQ(Count("fight: lost"), 1);
}

TEST_F(HandTest, PlaysALostLevelAgainWhenItIsStubborn) {
  EXPECT_EQ(Play("until /Level/Stops/Road/Wave1 visible\n"
                 "/Level/Player:PlayerHealth.SetHealth 4\n"
                 "fight reckless stubborn\n"
                 "expect /Level/Results/Win visible\n"),
            0)
      << Output;
  // One loss, then one win: the script cuts the health a single time, before the fight, so the
  // second try is played without that wound.
  EXPECT_EQ(Count("fight: lost"), 1);
  EXPECT_EQ(Count("fight: won"), 1);
}

TEST_F(HandTest, GivesUpAtAStopThatNeverEndsAndNamesIt) {
  // With the wave's controller switched off the stop can't end, so here the program must exit with
  // 1, and its output must name Road.
  EXPECT_EQ(Play("until /Level/Stops/Road/Wave1 visible\n/Level/Stops/Road/Wave1:ConditionsController.SetEnabled "
                 "false\nfight\n"),
            1);
  EXPECT_EQ(Count("the hand gives up at Road"), 1) << Output;
}

}  // namespace
