#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/Math.h"

// What the command line asks for.
struct Options {
  std::string Scene;       // empty: the first one
  engine::Int2 Offscreen;  // the picture's size without a window; 0 x 0 opens one
  int Frames = 0;          // 0: until the player quits, or the script ends
  double Step = 0;         // seconds a frame; 0 follows the device's clock
  std::filesystem::path Picture, Sound, Script, Player;
  float Speed = 1;
  std::optional<uint64_t> Seed;
  std::string Services;    // a profile or a file, see standins/Standins.h; empty: by whether there is a window
  std::string TimeServer;  // empty: those of content/data/network-time.json
  int TimePort = 123;
  bool Check = false, Profile = false, NoDrawing = false, Help = false;

  // Throws a std::invalid_argument that says what is wrong and names the nearest right option.
  static Options Read(int count, const char* const* arguments);
  static std::string HelpText();
};
