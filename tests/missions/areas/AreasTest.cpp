/*
 * Covers areas that tell when somebody is in them, and the level's ambience that fades in and out.
 * The area test takes one man through a list of steps and compares what the hall told after each,
 * so every step builds on the one before. The ambience test reads the volume of a source at chosen
 * times of its fades.
 */
#include <gtest/gtest.h>

#include "engine/audio/AudioSource.h"
#include "missions/areas/LevelAmbienceController.h"
#include "missions/areas/LocationArea.h"
#include "tests/World.h"

TEST(LocationAreas, TellAtEachCheckWhetherAnybodyIsInside) {
  Scenes::Open(R"({ "objects": [
    { "name": "Hall", "components": [ { "type": "LocationAreaController", "CheckEverySeconds": 0.5 } ], "objects": [
      { "name": "Middle", "components": [ { "type": "LocationAreaBounds", "Size": [4, 4, 4] } ] },
      { "name": "Wing", "at": [10, 0, 0], "active": false, "components": [ { "type": "LocationAreaBounds", "Size": [2, 2, 2] } ] } ] },
    { "name": "Man", "at": [20, 0, 0], "components": [ { "type": "LocationAreaTrackable" } ] } ] })");
  auto& hall = *Scenes::FindFirst<LocationAreaController>();
  Object &man = *Scenes::FindObject("Man"), &wing = *Scenes::FindObject("Wing");
  std::string told;
  // All three events write into one string, which thus also shows their order: the state first,
  // then enter or exit.
  hall.ContainedStateUpdateEvent.Add(nullptr, [&](bool inside) { told += inside ? "1" : "0"; });
  hall.EnterEvent.Add(nullptr, [&] { told += "in"; });
  hall.ExitEvent.Add(nullptr, [&] { told += "out"; });
  const std::pair<std::function<void()>, std::string> steps[] = {{[] {}, ""},  // he was never at the origin
                                                                 {[&] {
                                                                    // A corner of Middle, which reaches 2 to each side
                                                                    // of the origin; the border counts as inside.
                                                                    man.SetPosition({2, 0, -2});
                                                                  },
                                                                  "1in"},
                                                                 {[&] {
                                                                    // This is where Wing stands, but bounds that are
                                                                    // switched off don't count.
                                                                    man.SetPosition({10, 0, 0});
                                                                  },
                                                                  "0out"},
                                                                 {[&] { wing.SetActive(true); }, "1in"},
                                                                 {[&] {
                                                                    // Moving the bounds is not noticed: he still counts
                                                                    // as inside, as the next step shows with its exit.
                                                                    wing.SetPosition({50, 0, 0});
                                                                  },
                                                                  ""},
                                                                 {[&] { man.SetActive(false); }, "0out"}};
  for (const auto& [step, heard] : steps) {
    step();
    // A little more than the half second between checks, so that at least one falls into each
    // step.
    RunFor(0.6f);
    // The string is emptied with each comparison, so a step answers for its own words alone.
    EXPECT_EQ(std::exchange(told, ""), heard);
  }
}

TEST(LevelAmbience, FadesInToItsAuthoredVolumeAndOutFromWhereItStands) {
  Scenes::Open(R"({ "objects": [ { "components": [
    { "type": "AudioSource", "Clip": "ambience/evening", "Loop": true, "Volume": 0.8, "PlayOnEnable": false },
    { "type": "LevelAmbienceController", "Sources": ["."], "FadeInTime": 2 } ] } ] })");
  auto& ambience = *Scenes::FindFirst<LevelAmbienceController>();
  AudioSource& source = *ambience.Sources[0];
  RunFor(1);
  // Half of the two seconds gives half of the authored 0.8. The fade writes to the same Volume, so
  // the controller has to remember the authored value.
  EXPECT_NEAR(source.Volume, 0.4f, 0.02f);
  EXPECT_TRUE(source.IsPlaying());
  ambience.Stop();
  RunFor(0.5f);
  // The way out starts from the 0.4 reached so far and not from 0.8: 0.2 is left after half a
  // second, and after 1.1 seconds the source has stopped.
  EXPECT_NEAR(source.Volume, 0.2f, 0.03f);
  RunFor(0.6f);
  EXPECT_FALSE(source.IsPlaying());
  ambience.FadeInTime = 0;
  ambience.Play();
  // Without a fade-in time the full volume is there at once, before a frame has run, although the
  // fade-out had left it at nothing.
  EXPECT_EQ(source.Volume, 0.8f);
  EXPECT_TRUE(source.IsPlaying());
}
