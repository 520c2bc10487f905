/*
 * Jumps to single scenes of a level and checks that their events come in the right order and time.
 * PlayAt starts the level, puts the player at the cover of the given stop and lets the rest of the
 * script play from there. The script's own expectations decide through the exit code, and an error
 * in the output fails the test too.
 */
#include "tests/app/Program.h"

namespace {

// What levels are remembered for, though each is won without it.
struct Moments : ProgramTest {
  void PlayAt(const char* scene, const char* stop, const char* script) {
    // The second of waiting lets the level start before the player is moved.
    std::ofstream(Folder / "script") << engine::format(
        "until scene \"{}\"\nwait 1\n/Level/Player:Humanoid.GoTeleport /Level/Stops/{}/Cover\n{}", scene, stop, script);
    EXPECT_EQ(Run(engine::format("--scene '{}' --offscreen 432x960 --no-drawing --step 0.05 --seed 1 --script {}",
                                 scene, (Folder / "script").string())),
              0)
        << Output;
    EXPECT_FALSE(Count("error: ")) << Output;
  }
};

TEST_F(Moments, TheLooseOxIsPickedUpAndOfferedAgainWhenHeDropsItForAnotherGun) {
  PlayAt("13 Cranes", "Roof", R"(
    until /Level/Hud/*Nearby/First tappable in 3
    wait 1
    inspect
    tap /Level/Hud/*Nearby/First
    until /Level/Hud/*Nearby/First hidden in 1
    tap /Level/Hud/*Slots/Special
    wait 2
    expect /Level/Hud/*Nearby/First/Label text "OX LMG"
    tap /Level/Hud/*Nearby/First
    until /Level/Hud/*Nearby/First hidden in 1)");
}

TEST_F(Moments, TheRocketFellsTheArchWhoseCrashSetsOffTheAlarms) {
  // Each thing is first expected to be hidden and then awaited, which proves the order: dust, then
  // the lights.
  PlayAt("14 Customs", "Arch", R"(
    wait 5
    expect /Scenery/Arch/Arch/Dust hidden
    until /Scenery/Arch/Arch/Dust visible in 4
    expect /Scenery/Arch/Left/Lights hidden
    until /Scenery/Arch/Left/Lights visible in 2)");
}

TEST_F(Moments, TheViaductIsWonOnlyOnceTheHelicopterHasStruckTheRiver) {
  // Completes the four stops before the duel one by one. The win must still be hidden 1.5 seconds
  // after the crash and show within 2 more.
  PlayAt("10 Viaduct", "Duel", R"(
    /Level/Stops/Intro:Module.CallComplete
    wait 0.5
    /Level/Stops/Box:Module.CallComplete
    wait 0.5
    /Level/Stops/Bridgehead:Module.CallComplete
    wait 0.5
    /Level/Stops/Span:Module.CallComplete
    wait 20
    press 60% 35%
    wait 1.5
    release
    until /Helicopter/Hull/Crash visible in 12
    wait 1.5
    expect /Level/Results/Win hidden
    until /Level/Results/Win visible in 2)");
}

}  // namespace
