/*
 * Keeps a running total and the longest time for the steps of a frame, read from Frame::Times
 * after the frame has run, and turns them into a text table with the speed against real time.
 */
#include "app/Profile.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Frame.h"

using namespace engine;

// In the order of Step, since Report pairs names and sums by index. The assertion below compares
// the count, not the order.
static constexpr const char* Names[] = {"input",       "starts",    "fixed steps", "navigation",  "frame",
                                        "routines",    "animation", "late",        "destruction", "layout",
                                        "before draw", "draw",      "frame end"};
static_assert(std::size(Names) == size_t(Step::Count));

void Profile::AddFrame() {
  ++_frames;
  _played += Clock::GameStep();
  double whole = 0;
  auto add = [](Sum& sum, double time) {
    sum.Total += time;
    sum.Longest = std::max(sum.Longest, time);
  };
  for (int i = 0; i < Steps; ++i) {
    add(_sums[i], Frame::Times()[i]);
    whole += Frame::Times()[i];
  }
  add(_whole, whole);
}

std::string Profile::Report() const {
  std::string text = "step           average us   longest us   share\n";
  auto line = [&](const char* name, const Sum& sum) {
    text += format("{:<14} {:>10.1f} {:>12.1f} {:>6.1f}%\n", name, sum.Total / std::max(1, _frames) * 1e6,
                   sum.Longest * 1e6, sum.Total / std::max(1e-9, _whole.Total) * 100);
  };
  for (int i = 0; i < Steps; ++i) line(Names[i], _sums[i]);
  line("whole", _whole);
  const double draw = _sums[int(Step::Draw)].Total;
  // 1000 frames of 0.02 s play 20 s. If they took 4 s, 2 of them for drawing, this says 5.0 times,
  // and 10.0 without drawing.
  text += format("{} frames, {:.1f} times as fast as real time; {:.1f} without drawing\n", _frames,
                 _played / _whole.Total, _played / (_whole.Total - draw));
  return text;
}
