#pragma once

#include "Common.h"

// Counts real seconds, as a level's timer does.
class Stopwatch : public Component {
 public:
  enum class States { Idle = 0, Playing = 1, Stopped = 2 };

  float GetTime() const { return float(_time); }
  States GetState() const { return _state; }
  void Play();   // from 0, unless it plays already
  void Stop();   // the time stays
  void Reset();  // to 0, and still

  static void Describe(Type<Stopwatch>& type);

 protected:
  void OnFrame() override;

 private:
  States _state = States::Stopped;
  double _time = 0;
};
