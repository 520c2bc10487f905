/*
 * Checks the search for the next point towards a goal, and the bookkeeping of who occupies or
 * reserves a point. For the search, OpenWith sets up a match with just the named points, and the
 * tests move these about and read the choice through NextPoint. For the bookkeeping, Open supplies
 * living fighters, and the tests ask Manager->Places directly. Many numbers come in pairs on
 * either side of a limit, so changing a distance or an angle in the search is expected to fail
 * here.
 */
#include "tests/teammatch/Match.h"

// The search for the next point, and who holds which. The player stands at the origin, the goal 20 m ahead.
struct MatchPoints : MatchTest {
  void OpenWith(std::initializer_list<std::string_view> points) {
    OpenAlone("");
    Goal = Scenes::FindObject("/Middle");
    Goal->SetPosition({0, 0, 20});
    // The order given here is kept in the list, and it decides between points that are equally
    // good.
    for (std::string_view point : points) Manager->NavigationPoints.push_back(Point(point));
  }
  Ref<Object> Goal;
};

TEST_F(MatchPoints, LeadTowardsTheGoal) {
  OpenWith({"S0"});
  struct Case {
    Vec3 Point;
    float Turn;
    PVPmanager::NavigationSide To;
    bool Found;
  };
  // The player is 20 m from the goal. The point at (20, 1) is nearly 28 m from it, so it doesn't
  // lead forward. Side steps may lose up to 2 m: (3, -1.7) is 21.9 m from the goal and passes, (3,
  // -1.9) is 22.1 m and doesn't. A side step also needs at least 0.5 m to its side, and the point
  // may be turned at most 45 degrees from the way to the goal.
  for (const Case& each : {Case{{0, 9, 10}, 0, Side::Forward, true},  // height doesn't count
                           {{0, 0, 2}, 0, Side::Forward, false},      // the player stands there already
                           {{0, 0, 2.01f}, 0, Side::Forward, true},
                           {{3, 0, -1}, 0, Side::Forward, false},
                           {{0, 0, 20}, 0, Side::Forward, true},
                           {{0, 0, 20.1f}, 180, Side::Forward, false},
                           {{20, 0, 1}, -45, Side::Forward, false},  // no nearer to the goal than the player is
                           {{0, 0, 10}, 45, Side::Forward, true},
                           {{0, 0, 10}, 46, Side::Forward, false},
                           {{0, 0, 10}, -46, Side::Forward, false},
                           {{0.5f, 0, 5}, 0, Side::Right, true},
                           {{0.49f, 0, 5}, 0, Side::Right, false},
                           {{3, 0, 5}, 0, Side::Left, false},
                           {{-3, 0, 5}, 0, Side::Left, true},
                           {{-3, 0, 5}, 0, Side::Right, false},
                           {{3, 0, -1.7f}, 0, Side::Right, true},  // almost 2 m farther from the goal
                           {{3, 0, -1.9f}, 0, Side::Right, false}}) {
    Move("S0", each.Point, each.Turn);
    EXPECT_EQ(NextPoint(Me, {}, Goal.Get(), each.To) == "S0", each.Found)
        << each.Point.x << ' ' << each.Point.z << ' ' << each.Turn << " to " << int(each.To);
  }
  // With the usual dead zone S0 would be too close to the player in both cases. What is left is
  // the distance to the goal: 1.1 m still counts as on the way, 0.9 m as arrived.
  Manager->DeadZoneRadius = 0.1f;
  Move("S0", {0, 0, 19.5f}, 0);
  EXPECT_EQ(NextPoint(Me, {0, 0, 18.9f}, Goal.Get()), "S0");
  EXPECT_EQ(NextPoint(Me, {0, 0, 19.1f}, Goal.Get()), "none");  // the player has reached it
}

TEST_F(MatchPoints, TheWayStaysAsStraightAsItCan) {
  OpenWith({"S0", "S1", "S2", "S3"});
  Move("S0", {5, 0, 4}, 0);      // the nearest, but well aside
  Move("S1", {1.9f, 0, 15}, 0);  // these two lie within 2 m of the line
  Move("S2", {1.5f, 0, 9}, 0);
  Move("S3", {-1.5f, 0, 9}, 0);  // as near as the one before, but later in the list
  // All three near the line fall into the same 2 m step, where the nearest wins: S2 is 9.1 m away,
  // S1 is 15.1 m.
  EXPECT_EQ(NextPoint(Me, {}, Goal.Get()), "S2");
  // Without the preference for the straight line plain distance decides, and S0 is only 6.4 m
  // away.
  EXPECT_EQ(NextPoint(Me, {}, Goal.Get(), Side::Forward, false), "S0");

  Goal->SetPosition({0, 0, 60});
  Manager->NavigationPoints = {Point("S0")};
  Move("S0", {20, 0, 30}, 0);
  EXPECT_EQ(NextPoint(Me, {}, Goal.Get()), "S0");
  // S0 lies 20 m beside the line, so the five steps end before they reach it; the next one, 32 m,
  // would have found it.
  Manager->MaximumSearchSteps = 5;  // 1, 2, 4, 8 and 16 m
  EXPECT_EQ(NextPoint(Me, {}, Goal.Get()), "none");
}

TEST_F(MatchPoints, NobodyGoesFartherFromHisSpawnPointThanTheGoalIs) {
  OpenWith({"S0"});
  Object* spawn = Scenes::FindObject("/Alpha/0");
  SetSpawnPointOf(Me, spawn);
  Move("S0", {0, 0, 5}, 0);
  // From 12.4 the spawn point is 7.4 m from S0 and 7.6 m from the goal, so S0 is allowed. From
  // 12.6 it is the other way round.
  for (float at : {12.4f, 12.6f}) {  // 7.5 m are left to the goal half-way between
    spawn->SetPosition({0, 0, at});
    EXPECT_EQ(NextPoint(Me, {}, Goal.Get()), at < 12.5f ? "S0" : "none");
    // The last argument switches this limit off together with the preference for the straight
    // line.
    EXPECT_EQ(NextPoint(Me, {}, Goal.Get(), Side::Forward, false), "S0");
  }
}

TEST_F(MatchPoints, OneHoldsWhereHeIsAndWhereHeGoes) {
  Open();
  auto reserve = [&](Ref<PVPPlayerController> who, std::string_view point) {
    return Manager->Places->TryReservePoint(who.Get(), Point(point)->Waypoint->Id());
  };
  Put(Foe, "N1");
  EXPECT_FALSE(reserve(Rival, "N1"));
  EXPECT_TRUE(reserve(Foe, "N1"));
  // Reserving the point he already stands on adds no second entry.
  EXPECT_EQ(Manager->Places->OccupiedWaypoints().size(), 1u);
  EXPECT_TRUE(reserve(Foe, "N3"));
  // While Foe is on his way, both the old point and the new one are closed to others.
  EXPECT_FALSE(reserve(Rival, "N1") || reserve(Rival, "N3"));
  EXPECT_TRUE(reserve(Rival, "N2"));
  // Id 0 stands for no point, and without a fighter there is nobody to hold one; both are refused.
  EXPECT_FALSE(Manager->Places->TryReservePoint(Foe.Get(), 0) || reserve(nullptr, "N0"));
  Point("N0")->SetEnabled(false);
  EXPECT_FALSE(reserve(Foe, "N0"));
  Kill(Foe);
  Frame::Run();
  // Foe's death has freed N1 and N3 together; the one entry left is Rival's N2.
  EXPECT_EQ(Manager->Places->OccupiedWaypoints().size(), 1u);
  EXPECT_TRUE(reserve(Rival, "N3"));
}

TEST_F(MatchPoints, PeopleKeepTheirDistance) {
  Open();
  const Vec3 place = Foe->Controlled->Self()->Position();
  auto isFree = [&](float away, Ref<PVPPlayerController> who) {
    // N3 is put 5 m above Foe's feet, so the test also shows that height doesn't count towards the
    // distance.
    Move("N3", place + Vec3{0, 5, away}, 0);
    return Manager->Places->IsPointAvailable(Point("N3"), who.Get());
  };
  // The limit is 2 m, and a fighter isn't in his own way.
  EXPECT_TRUE(!isFree(1.9f, Rival) && isFree(2.1f, Rival) && isFree(0, Foe));
  Manager->DeadZoneRadius = 0;  // counts as a centimetre
  EXPECT_TRUE(!isFree(0.005f, Rival) && isFree(0.02f, Rival));

  Manager->DeadZoneRadius = 2;
  ASSERT_TRUE(Manager->Places->TryReservePoint(Foe.Get(), Point("N0")->Waypoint->Id()));
  const Vec3 reserved = Point("N0")->Self()->Position();
  auto isTooNear = [&](float away, Ref<PVPPlayerController> who) {
    return Manager->Places->IsInsideCoverEnemyDeadZone(reserved - Vec3{0, 0, away}, who.Get());
  };
  // Foe's reserved point keeps enemies 5 m away even before he gets there. It doesn't bind his
  // teammate Rival, nor a question asked for nobody.
  EXPECT_TRUE(isTooNear(4.9f, Me) && !isTooNear(5.1f, Me) && !isTooNear(0, Rival) && !isTooNear(0, nullptr));
  Manager->CoverEnemyDeadZoneRadius = 0;
  // A radius of 0 switches this rule off altogether, unlike the dead zone above, which keeps a
  // centimetre.
  EXPECT_FALSE(isTooNear(0, Me));

  Manager->CoverEnemyDeadZoneRadius = 5;
  Kill(Foe);
  EXPECT_TRUE(isFree(0, Rival) && !isTooNear(0, Me));  // the dead need no room
}
