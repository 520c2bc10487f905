#pragma once

#include <filesystem>

#include "Common.h"

// How hard one stop was, in all plays together.
struct StopFigures {
  std::string Name;
  float Fighting = 0, HealthLost = 0;  // as below
  int Blasted = 0;                     // raiders who died in a blast
  int Moved = 0;                       // raiders who changed their cover
  std::vector<std::string> Silent;     // the posts of those who died before they had fired, once for each play

  static void Describe(Type<StopFigures>& type);
};

// What one run of the program has shown of a level. Times are the thread's own, and leave the hand and the drawing out.
struct Figures {
  int Wins = 0;
  float Seconds = 0;                     // of the last play, from its start to its end
  float LowestHealth = 1;                // a share of the whole,
  float MaxHealth = 0;                   // which is this
  float AllSeconds = 0, HealthLost = 0;  // of all plays together; the second in shares of the whole
  float Fighting = 0;                    // seconds of them in which a raider was about
  std::vector<StopFigures> ByStop;
  int Dead = 0, Silent = 0;                 // raiders who died in a duel, and those of them who never fired
  int InHead = 0;                           // those who died of a shot in the head
  int Stops = 0, LivelyStops = 0;           // with raiders, and those in which one of them changed his cover
  float AimedAstray = 0;                    // seconds in a row on a hidden raider, while another could be hit
  std::string AstrayAt;                     // the stop
  float NearestCamera = 99, NearestAt = 0;  // metres from his head, and seconds into the level
  std::vector<float> Frames;                // of the last play: what each took, in milliseconds
  int Allocations = 0;                      // frames in which nothing was made, and memory was asked for all the same
  int Draws = 0, Triangles = 0, Calls = 0;  // of the busiest picture
  float MostDrawnAt = 0;                    // seconds into the level
  int Compiled = 0;                         // shaders, in the middle of the level
  float Loading = 0;                        // seconds from the end of the start-up to the level's first frame
  std::vector<int> Memory;                  // MB at the end of each play
  std::vector<std::string> InTheOpen;       // raiders who came out of thin air
  std::vector<std::string> FilesRead;
  std::vector<std::string> Faults;  // logged errors, and enemies whom a phone doesn't show

  static void Describe(Type<Figures>& type);
};

void AddOnce(std::vector<std::string>& texts, std::string text);

// Watches the levels that this program plays, from their start to the result screen.
class Watch {
 public:
  // With a folder, one picture a second and one of each blast are left there, and the liveliest of each stop also as
  // 0.png, 1.png, ... A film is one frame in five.
  static void Begin(std::filesystem::path pictures, bool films);
  static const Figures& Seen();
};
