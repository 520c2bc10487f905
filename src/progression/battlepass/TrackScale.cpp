/*
 * Converts between points and bar fill by finding the two neighbouring rows and interpolating
 * between their centres, with the bar's ends as outer neighbours.
 */
#include "progression/battlepass/TrackScale.h"

#include "engine/base/Math.h"

namespace BattlePassModule {

using engine::InverseLerp;
using engine::Lerp;

// With last rows at 100 and 250 points, the bar's end stands for 400; a single row at 100 gives
// 200. Rows must not be empty.
TrackScale::Row TrackScale::End() const {
  const float last = Rows.back().Points, before = Rows.size() > 1 ? Rows[Rows.size() - 2].Points : 0;
  return {Bottom, last + (last - before)};
}

float TrackScale::PointsToFill(float points) const {
  if (Rows.empty() || engine::Approximately(Top, Bottom)) return 0;
  Row from{Top, 0}, to = End();
  for (const Row& row : Rows) {
    if (points <= row.Points) {
      to = row;
      break;
    }
    from = row;
  }
  // With Top 600, Bottom 0 and rows of 100 points at 500 and 250 at 300, 175 points lie at height
  // 400, a fill of 1/3. FillToPoints leads back to 175.
  return InverseLerp(Top, Bottom, Lerp(from.Center, to.Center, InverseLerp(from.Points, to.Points, points)));
}

float TrackScale::FillToPoints(float fill) const {
  if (Rows.empty()) return 0;
  const float y = Lerp(Top, Bottom, fill);
  Row from{Top, 0}, to = End();
  for (const Row& row : Rows) {
    if (y >= row.Center) {
      to = row;
      break;
    }
    from = row;
  }
  return Lerp(from.Points, to.Points, InverseLerp(from.Center, to.Center, y));
}

}  // namespace BattlePassModule
