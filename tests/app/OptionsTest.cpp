/*
 * Checks how command-line words become an Options object and what is said when they are refused.
 * Both tests go through Read, which builds the argument array; one compares the parsed values, the
 * other expects a std::invalid_argument whose text holds a given hint.
 */
#include <gtest/gtest.h>

#include "app/Options.h"

namespace {

Options Read(std::vector<const char*> arguments) {
  // An argument array has the program's name at index 0 by convention, so the caller's own words
  // have to begin at index 1.
  arguments.insert(arguments.begin(), "game");
  return Options::Read(int(arguments.size()), arguments.data());
}

TEST(Options, AreRead) {
  Options options = Read({"--scene", "Yard", "--offscreen", "540x960", "--step", "0.02", "--seed", "7", "--profile"});
  EXPECT_EQ(options.Scene, "Yard");
  EXPECT_EQ(options.Offscreen, (engine::Int2{540, 960}));
  EXPECT_EQ(options.Step, 0.02);
  EXPECT_EQ(options.Seed, 7u);
  EXPECT_TRUE(options.Profile);
  EXPECT_FALSE(options.Check);
}

TEST(Options, SayWhatIsWrong) {
  struct Case {
    std::vector<const char*> Arguments;
    const char* Message;
  };
  for (const auto& [arguments, message] : std::vector<Case>{
           {{"--scnee", "Yard"}, "did you mean \"--scene\"?"},
           {{"--frames"}, "--frames needs N"},
           {{"--frames", "many"}, "whole number"},
           {{"--frames", "0"}, "more than 0"},
           {{"--speed", "inf"}, "at most 100"},
           {{"--offscreen", "540"}, "540x960"},
           {{"--sound", "a.wav", "--offscreen", "54x96"}, "--step S"},
           {{"--time", "127.0.0.1:70000"}, "like 127.0.0.1:4123"},
       }) {
    try {
      Read(arguments);
      // Reached when nothing was thrown; ADD_FAILURE records that and lets the loop go on to the
      // next case.
      ADD_FAILURE() << arguments[0] << " was taken";
    } catch (const std::invalid_argument& error) {
      EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
    }
  }
}

}  // namespace
