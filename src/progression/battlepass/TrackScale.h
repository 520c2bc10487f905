#pragma once

#include <vector>

namespace BattlePassModule {

// How points lie along the bar beside a season's tiers: each tier's at the middle of its row, evenly between two rows,
// and one more step like the last from the last row to the bar's end. Heights go up, so Top is the greatest.
struct TrackScale {
  struct Row {
    float Center, Points;
  };
  float Top = 0, Bottom = 0;  // the bar's ends
  std::vector<Row> Rows;      // from the top, with rising points

  // A fill is 0 at the top and 1 at the bottom. Without rows both give 0.
  float PointsToFill(float points) const;
  float FillToPoints(float fill) const;

 private:
  Row End() const;
};

}  // namespace BattlePassModule
