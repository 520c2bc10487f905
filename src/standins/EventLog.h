#pragma once

#include <string>

#include "engine/data/Value.h"

// What the outside services were handed, as events.log in the player's folder: one line of JSON a call, run after run.
//
//   {"utc":1767225600,"frame":412,"call":"Max.ShowRewardedAd","with":{"adUnitId":"rewarded","placement":"WinDouble"}}
//
// A file that is full becomes events.old.log, in place of the one before. Standins::Ask writes here. A thread of its
// own does the writing, so that no frame waits for the disk; what is left is written when the program ends.
class EventLog {
 public:
  static constexpr size_t MostBytes = 512 * 1024;   // of each of the two files
  static constexpr size_t LongestLine = 16 * 1024;  // longer arguments are left out

  // With set clocks the line is in the file when this returns, so that every run goes the same way.
  static void Write(std::string_view call, const engine::Value& arguments);

  // Keys and advertising ids read "***" in it: members that are named like one ("apiKey", "advertising_id", "userId"),
  // and each text that was named to KeepSecret, wherever it stands.
  static void KeepSecret(const std::string& text);
  static engine::Value WithoutSecrets(const engine::Value& value);
};
