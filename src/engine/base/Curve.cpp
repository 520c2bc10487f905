/*
 * Looks up values between keys, which must stand in order of time; outside them the first or last
 * value holds. Curve follows the slopes at its keys, Gradient mixes neighbouring colours evenly.
 */
#include "engine/base/Curve.h"

namespace engine {

float Curve::Evaluate(float time) const {
  if (Keys.empty()) return 0;
  // The negation sends NaN here too; otherwise it would spread into the result.
  if (!(time > Keys.front().Time)) return Keys.front().Value;
  if (time >= Keys.back().Time) return Keys.back().Value;
  size_t i = 1;
  while (Keys[i].Time < time) ++i;
  const Key &a = Keys[i - 1], &b = Keys[i];
  float length = b.Time - a.Time;
  // An infinite slope makes a step: the value stays at a's instead of bending towards b's.
  if (length <= 0 || std::isinf(a.Out) || std::isinf(b.In)) return a.Value;
  float t = (time - a.Time) / length, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * a.Out * length + (3 * t2 - 2 * t3) * b.Value +
         (t3 - t2) * b.In * length;
}

Color Gradient::Evaluate(float time) const {
  if (Keys.empty()) return {};
  if (time <= Keys.front().Time) return Keys.front().Color;
  for (size_t i = 1; i < Keys.size(); ++i)
    if (time < Keys[i].Time)
      return Lerp(Keys[i - 1].Color, Keys[i].Color, InverseLerp(Keys[i - 1].Time, Keys[i].Time, time));
  return Keys.back().Color;
}

}  // namespace engine
