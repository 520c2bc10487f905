#pragma once

#include <array>

#include "app/Hand.h"

// Plays as a child would who was handed the phone: fingers tap, hold and drag, mostly what can be tapped just then. The
// back key comes in between, and calls that take the game to the background. In a level a Hand plays along, so that it
// goes on.
class Fumbler {
 public:
  Routine Fumble(float seconds);

 private:
  struct Finger {
    bool Down = false;
    Vec2 From, To;
    double Since = 0, Until = 0;  // of its touch, or of the pause behind that
  };

  bool OneIn(float seconds);  // on average
  void Move(size_t finger);
  Vec2 Anywhere();
  Vec2 SomethingTappable();  // anywhere when it finds nothing
  Routine PlayAlong();

  engine::RandomSource _chance{engine::Random::Next()};
  std::array<Finger, 3> _fingers;
};
