/*
 * Moves fighters on and off a capture zone and checks how its points, colour, cloth and two events
 * follow. Each test calls OpenField first, which builds the zone, keeps it in Flag and records its
 * events in Heard as "ours" and "theirs". Stand and Leave then place fighters at once, without
 * walking, and RunFor or Wait lets the match go on. Where speed matters, the seconds that Wait
 * returns are compared with the expected ones.
 */
#include "characters/humanoid/HumanoidMotionNav.h"
#include "engine/navigation/NavAgent.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "tests/teammatch/Match.h"

// The flag in the middle, on 4 x 4 m of ground.
struct MatchFlag : MatchTest {
  // The settings in set are pasted behind the "Flag" entry of the component, so the comma goes in
  // only when there are some; otherwise the JSON would end in a stray comma.
  void OpenField(std::string_view set = "") {
    Open(R"("FlagCaptureZone": "/Flag")", format(R"({{ "name": "Flag", "layer": "IgnoreRaycast", "components": [
                    {{ "type": "BoxCollider", "Center": [0, 1, 0], "Size": [4, 2, 4] }}, {{ "type": "Rigidbody" }},
                    {{ "type": "PVPFlagCaptureZone", "Flag": "Cloth"{}{} }} ], "objects": [ {{ "name": "Cloth", "at": [0, 1, 0] }} ] }})",
                                                 set.empty() ? "" : ", ", set));
    Flag = At<PVPFlagCaptureZone>("/Flag");
    Hear(Flag->CapturedByPlayerTeam, "ours");
    Hear(Flag->CapturedByEnemyTeam, "theirs");
  }
  void Stand(Ref<PVPPlayerController> fighter, float x, float z = 0) {
    // The agent itself is warped, so the fighter's navigation agrees with the new place. A failing
    // ASSERT leaves only Stand, and the test goes on behind it.
    ASSERT_TRUE(dynamic_cast<HumanoidMotionNav&>(*fighter->Controlled->Motion).Agent->Warp({x, 0, z}));
  }
  // The box ends 2 m from the middle, so x = 15 is well outside. The remainder of the id gives z =
  // 0, 3, 6 or 9, which keeps fighters with different remainders apart.
  void Leave(Ref<PVPPlayerController> fighter) { Stand(fighter, 15, 3 * float(fighter->Id() % 4)); }
  bool IsEnemyCapturing() const {
    PVPmanager::FlagCaptureState state;
    EXPECT_TRUE(Manager->TryGetFlagCaptureState(state));
    return state.IsEnemyCapturing;
  }

  Ref<PVPFlagCaptureZone> Flag;
};

TEST_F(MatchFlag, TheMoreTheFasterItGoesUp) {
  OpenField();
  Stand(Friend, 1);
  EXPECT_NEAR(Wait([&] { return Flag->IsCaptured; }), 5, 0.15);
  // The cloth starts at a height of 1 and hangs at 3 once the flag is captured.
  EXPECT_EQ(Flag->Flag->LocalPosition(), (Vec3{0, 3, 0}));
  RunFor(1);
  EXPECT_EQ(Heard, Lines{"ours"});  // once, however long they hold it
  Leave(Friend);
  EXPECT_NEAR(Wait([&] { return Flag->CapturePoints == 0; }), 0.5, 0.1);
  EXPECT_FALSE(Flag->IsCaptured || Flag->IsCapturing());
  EXPECT_EQ(Flag->IndicatorColor, Flag->NeutralColor);

  Stand(Foe, 1);
  Stand(Rival, -1);
  Wait([&] { return Flag->IsCapturing(); });
  EXPECT_TRUE(IsEnemyCapturing());
  EXPECT_EQ(Flag->IndicatorColor, Manager->Teams[1].FlagColor);
  // Two raise it twice as fast as one: 5 s / 2 = 2.5 s.
  EXPECT_NEAR(Wait([&] { return Flag->IsCaptured; }), 2.5, 0.1);
  EXPECT_EQ(Heard, (Lines{"ours", "theirs"}));
  EXPECT_FALSE(IsEnemyCapturing());
}

TEST_F(MatchFlag, WhileBothAreThereItStaysAsItIs) {
  OpenField();
  Stand(Friend, 1);
  Stand(Foe, -1);
  RunFor(0.5f);
  EXPECT_TRUE(Flag->IsContested() && Flag->CapturePoints == 0 && Flag->CapturingTeamIndex == -1);
  Leave(Foe);
  Wait([&] { return Flag->CapturePoints > 40; });
  Stand(Foe, -1);
  Wait([&] { return Flag->IsContested(); });
  const float points = Flag->CapturePoints;
  RunFor(1);
  // Exact equality is meant here: a contested flag must stand still, not merely slow down.
  EXPECT_EQ(Flag->CapturePoints, points);
  EXPECT_EQ(Flag->IndicatorColor, Flag->ContestedColor);
  Kill(Foe);  // the dead don't count
  Wait([&] { return Flag->CapturePoints > points + 10; });

  // Once they have left it goes all the way down, whoever comes.
  Leave(Friend);
  Wait([&] { return !Flag->IsCapturing(); });
  Stand(Friend, 1);
  float before = Flag->CapturePoints;
  while (Flag->CapturePoints > 0) {
    Frame::Run();
    // std::exchange hands back the points of the previous frame and stores the present ones, so
    // every single frame must lower them, although Friend is inside again.
    EXPECT_LT(Flag->CapturePoints, std::exchange(before, Flag->CapturePoints));
  }
  Wait([&] { return Flag->IsCaptured; });
}

TEST_F(MatchFlag, OnlyWhomItIsForMayRaiseIt) {
  OpenField(R"("AllowedTeamIndex": 1, "FlagLowerDuration": 0)");
  Stand(Friend, 1);
  RunFor(1);
  EXPECT_EQ(Flag->CapturePoints, 0);
  Leave(Friend);
  Stand(Foe, 1);
  RunFor(1);
  EXPECT_GT(Flag->CapturePoints, 10);
  Flag->Self()->SetActive(false);  // nor does anything move while it is off
  RunFor(1);
  Flag->Self()->SetActive(true);
  Leave(Foe);
  // A lowering time of 0 must still bring the points down to 0.
  Wait([&] { return Flag->CapturePoints == 0; });
}

// Then nobody gains or loses it any more.
TEST_F(MatchFlag, ACaptureMayEndTheMatch) {
  OpenField(R"("CapturedByEnemyTeam": [ { "target": "/Level:PVPmanager", "call": "LoseLevel" } ])");
  Stand(Rival, 1);
  Wait([&] { return Manager->State() == States::End; });
  Leave(Rival);
  RunFor(1);
  // Rival has gone, yet the flag stays up: once the match has ended, an empty zone no longer
  // lowers it.
  EXPECT_TRUE(Flag->IsCaptured);
  EXPECT_FALSE(IsEnemyCapturing());
}
