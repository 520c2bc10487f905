/*
 * Looks up the name text under each fighter and checks its wording, its height and when it is
 * hidden: over the dead, and over everybody once the match is won.
 */
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, NamesFloatOverTheOthers) {
  Open();
  Foe->Self()->Name = "<b>Foe</b>";
  RunFor(0.1f);
  auto plate = [](Ref<PVPPlayerController> fighter) {
    Object* name = fighter->Self()->FindDeep("Name");
    // Throws rather than return null, so a missing plate names its fighter instead of crashing the
    // test.
    if (!name) throw std::runtime_error("no plate over " + fighter->Self()->Name);
    return name->Get<Text>();
  };
  EXPECT_EQ(plate(Foe)->Value, "<b>Foe</b>");
  EXPECT_FALSE(plate(Foe)->Rich);
  EXPECT_TRUE(plate(Foe)->Self()->Active());
  EXPECT_GT(plate(Foe)->Self()->Position().y, 1.8f);

  Kill(Foe);
  RunFor(0.2f);
  EXPECT_FALSE(plate(Foe)->Self()->Active());
  EXPECT_TRUE(plate(Friend)->Self()->Active());

  Manager->WinLevel();
  RunFor(0.1f);
  EXPECT_FALSE(plate(Rival)->Self()->Active());  // else they would shine through the result
}
