#include "tests/teammatch/Match.h"

struct MatchSight : MatchTest {};

TEST_F(MatchSight, WhoHidesBehindALowWallCanBeShotOverIt) {
  Open();
  Put(Me, "S1");
  Put(Friend, "S2");
  Put(Foe, "N1");
  EXPECT_EQ(Manager->GetTargetAvailability(Friend.Get(), Friend->CurrentNavigation, Foe.Get()), Verdict::Available);
  EXPECT_EQ(Manager->GetTargetAvailability(Foe.Get(), Foe->CurrentNavigation, Me.Get()), Verdict::Available);
}
