#pragma once

#include <string>

// Says who calls operator new: the places in the code, and in how many frames.
class Callers {
 public:
  static void Watch();  // from now on
  static void BeginFrame();
  static void EndFrame(bool counts);  // forgets the frame's calls unless it counts
  static std::string Report();        // the most frequent first, each with its callers, the inner ones first
};
