/*
 * Checks a spline by the points it gives back, and a walker by when and where it arrives. Open
 * builds a scene with both. The path object stands at x = 10 and is turned by 90 degrees, which
 * lays a point's local z along the world's x.
 */
#include <gtest/gtest.h>

#include "engine/animation/BezierSpline.h"
#include "tests/World.h"

namespace {

BezierSpline* Open(std::string_view points, std::string_view walker = R"("Speed": 5)") {
  Scenes::Open(format(R"({{ "objects": [
    {{ "name": "Path", "at": [10, 0, 0], "turn": [0, 90, 0], "components": [ {{ "type": "BezierSpline", "Points": {} }} ] }},
    {{ "name": "Car", "components": [ {{ "type": "BezierWalker", "Spline": "/Path", {} }} ] }} ] }})",
                      points, walker));
  return Scenes::FindFirst<BezierSpline>();
}

TEST(BezierSpline, GoesThroughItsPointsAtAnEvenPaceAndWithoutAKink) {
  const BezierSpline* path = Open("[[0, 0, 0], [0, 0, 2], [9, 1, 20], [-3, 0, 24]]");
  for (Vec3 point : path->Points) {
    float t;
    const Vec3 wanted = path->Self()->ToWorld(point);
    EXPECT_LT(Distance(path->FindNearestPoint(wanted, t), wanted), 0.002f);
    EXPECT_LT(Distance(path->GetPoint(t), wanted), 0.002f);
  }
  for (float t = 0; path->GetLength(t) > 0.1f;) {
    // MoveAlong moves t on by reference, and nothing else ends the loop. The start and the tangent
    // are declared first, so they are read before t changes.
    const Vec3 from = path->GetPoint(t), tangent = path->GetTangent(t), to = path->MoveAlong(t, 0.1f);
    ASSERT_NEAR(Distance(from, to), 0.1f, 0.003f) << t;
    ASSERT_LT(Angle(tangent, to - from), 4) << t;
  }
  float t = 0.5f;
  EXPECT_EQ(path->MoveAlong(t, -1000), Vec3(10, 0, 0));
  EXPECT_EQ(t, 0);
}

TEST(BezierWalker, ArrivesOnceAlsoOnPathsOfNoLength) {
  // A local z of 10 ends at x = 20 and one of 3 at 13; without points the car goes to the path's
  // own 10. Ten metres at 5 m/s take 2 s.
  for (auto [points, walker, seconds, end] : {std::tuple{"[[0, 0, 0], [0, 0, 10]]", R"("Speed": 5)", 2.f, 20.f},
                                              {"[[0, 0, 0], [0, 0, 10]]", R"("Speed": 5, "Braking": 2.5)", 2.92f, 20.f},
                                              {"[[0, 0, 3], [0, 0, 3]]", R"("Speed": 5)", 0.f, 13.f},
                                              {"[[0, 0, 3]]", R"("Braking": 1)", 0.f, 13.f},
                                              {"[]", R"("Speed": 5)", 0.f, 10.f}}) {
    Open(points, walker);
    std::vector<double> arrivals;
    const double start = Clock::Game();
    Scenes::FindFirst<BezierWalker>()->CompletedEvent.Add(nullptr, [&] { arrivals.push_back(Clock::Game() - start); });
    // Outlasts the slowest case, 2.92 s, so a second arrival would be counted too.
    RunFor(4);
    ASSERT_EQ(arrivals.size(), 1u) << points;
    EXPECT_NEAR(arrivals[0], seconds, 0.07) << points << walker;
    EXPECT_LT(Distance(Scenes::FindObject("Car")->Position(), Vec3(end, 0, 0)), 0.001f) << points;
    EXPECT_NEAR(Scenes::FindObject("Car")->Angles().y, 90, 0.01f) << points;
  }
}

}  // namespace
