#pragma once

#include <string>

// Adds up what each step of the frame takes.
class Profile {
 public:
  void AddFrame();             // after each frame
  std::string Report() const;  // a table

 private:
  struct Sum {
    double Total = 0, Longest = 0;  // seconds
  };
  static constexpr int Steps = 13;
  Sum _sums[Steps], _whole;
  int _frames = 0;
  double _played = 0;  // seconds of game time
};
