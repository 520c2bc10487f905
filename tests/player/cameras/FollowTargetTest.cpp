/*
 * Follows a target with an offset, by one smoothed frame and then by a forced jump. A frame closes
 * 10 * 0.02, a fifth, of the gap (10, 5, 0).
 */
#include "player/cameras/FollowTarget.h"

#include <gtest/gtest.h>

#include "tests/World.h"

TEST(FollowTarget, ClosesAShareOfTheGapEachFrame) {
  Scenes::Open(R"({ "objects": [ { "name": "Goal", "at": [10, 0, 0], "turn": [0, 90, 0] },
    { "name": "Pointer", "components": [ { "type": "FollowTarget", "Target": "/Goal", "Offset": [0, 5, 0], "FollowSpeed": 10 } ] } ] })");
  auto* follower = Scenes::FindFirst<FollowTarget>();
  Frame::Run();
  EXPECT_LT(Distance(follower->Self()->Position(), {2, 1, 0}), 1e-4f);
  EXPECT_EQ(follower->Self()->Rotation(), Quat::Identity);
  // Only with this set is the target's turn taken over.
  follower->Rotation = true;
  follower->ForceApply();
  EXPECT_LT(Distance(follower->Self()->Position(), {10, 5, 0}), 1e-4f);
  EXPECT_NEAR(follower->Self()->Angles().y, 90, 0.01f);
}
