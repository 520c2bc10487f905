#pragma once

#include <string>

// Finds the frames in which nothing is made and memory is asked for all the same; once Watch was called, also who calls
// operator new in them.
class Callers {
 public:
  static void Watch();  // from now on
  static void BeginFrame();
  static bool EndFrame(bool counts);  // whether it was such a frame; its calls are reported only if it counts
  static std::string Report();        // the most frequent first, each with its callers, the inner ones first
};
