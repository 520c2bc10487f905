#pragma once

#include <filesystem>

// Looks on while this program is fumbled with, and logs as an error what a player must never meet:
//
// - progress that his save had when the program was killed, and has no longer,
// - a won level, an owned thing or an upgrade that is gone, money that is gone for nothing,
// - half a minute in which nothing can be tapped, two in which no tap changes anything, or five at one stop of a level.
class TouchesWatch {
 public:
  // Runs the console's line `gift` once all is loaded, and kills the program after so many seconds without a warning;
  // "progress.json" in the folder remembers the progress, "last.png" what was seen.
  static void Begin(std::filesystem::path folder, float seconds, std::string gift);
};
