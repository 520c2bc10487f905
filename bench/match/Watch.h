#pragma once

#include <filesystem>

#include "Common.h"

// What one match has shown.
struct MatchFigures {
  bool Ended = false, Won = false;
  float Seconds = 0;       // of play
  float Speed = 0;         // times real time, by the thread's own clock
  std::vector<int> Kills;  // of each team
  int PlayerKills = 0, PlayerDeaths = 0;
  int SuddenDeaths = 0;     // the player's, by bullets, within a second of leaning out with full health
  float HardestBullet = 0;  // share of his full health that one took
  int FriendlyKills = 0;
  float Moving = 0, Firing = 0;  // shares of the living fighters' time
  float Allocating = 0;          // share of the frames in which nothing was made, and memory was asked for all the same
  float LongestIdle = 0;         // seconds in which one neither moved nor fired
  int Draws = 0, Triangles = 0, Calls = 0;  // of the fullest picture
  std::vector<std::string> Faults;

  static void Describe(Type<MatchFigures>& type);
};

// Watches the match that this program plays. With a folder, "track.csv" there tells once a second where everybody is.
class MatchWatch {
 public:
  static void Begin(std::filesystem::path folder);
  static const MatchFigures& Seen();
};
