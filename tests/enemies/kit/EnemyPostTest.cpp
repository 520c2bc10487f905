#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "tests/enemies/Yard.h"

namespace {

using Kit = Yard;
constexpr const char* Kinds[] = {"yard/recruit", "yard/rifleman"};

TEST_F(Kit, EntersAfterHisDelayRunsToHisPostFightsAndIsMetWhenDead) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(kind, R"(":EnemyPost": { "Cover": "Low", "Delay": 1 }, "Bot": { "at": [-4, 0, 2] })");
    Hear(Post->ConditionEvent, "met");
    RunFor(0.8f);
    EXPECT_FALSE(He->Self()->Active());
    EXPECT_FALSE(Post->IsComplete());
    ASSERT_TRUE(Fires(8));
    EXPECT_LT(Distance(He->Self()->Position(), Vec3{0, 0, 10}), 0.1f);
    Hit(Shot(99));
    EXPECT_EQ(Told, "");
    Hit(Shot(1));
    EXPECT_EQ(Told, "met ");
    EXPECT_TRUE(Post->IsComplete());
    EXPECT_FALSE(Fires(6));
  }
}

TEST_F(Kit, ShowsHimselfAsHisCoverSays) {
  struct Case {
    const char* Cover;
    bool Hides;
    float Side;  // at which the player sees him come out
  };
  for (const char* kind : Kinds)
    for (Case each : {Case{"Open", false, 0},
                      {"Kneeling", true, 0},
                      {"Low", true, 0},
                      {"CornerLeft", true, -1},
                      {"CornerRight", true, 1}}) {
      SCOPED_TRACE(format("{} {}", kind, each.Cover));
      Open(kind, format(R"(":EnemyPost": {{ "Cover": "{}" }})", each.Cover));
      ASSERT_TRUE(Fires(4));
      if (each.Side) {
        EXPECT_GT(He->Body->Head->Position().x * each.Side, 0.3f);
      }
      EXPECT_EQ(Comes([&] { return !Leans(); }, 15), each.Hides);
    }
}

TEST_F(Kit, StaysOnALedgeWhereNobodyCouldWalk) {
  for (const char* kind : Kinds) {
    Open(kind, R"("": { "at": [0, 2.6, 10] })");
    ASSERT_TRUE(Fires(4));
    EXPECT_NEAR(He->Self()->Position().y, 2.6f, 0.01f) << kind;
  }
}

}  // namespace
