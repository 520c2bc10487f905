#pragma once

#include "Common.h"

// One consent form that was shown, and what the player has answered on it so far.
class CmpInfo {
 public:
  explicit CmpInfo(int num) : Num(num), _created(Clock::Live()) {}

  int Num;         // of the form, from 1
  float Time = 0;  // seconds from showing it to the last Update
  std::string TcfString, AdditionalConsents;

  void Update();

 private:
  double _created;
};
