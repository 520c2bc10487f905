/*
 * Follows one flag from its capture by the enemy until the match is over, checking the bar, its
 * owner's label and the marker at each stage. The stages build on each other, so their order
 * matters.
 */
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, TheFlagsBarGrowsFromItsTeamsSideAndAMarkerLeadsToIt) {
  Open(R"("FlagCaptureZone": "/Flag")", FlagAt("[-2, 0, 7]"));
  Put(Foe, "N1");
  Wait([&] {
    PVPmanager::FlagCaptureState state;
    return Manager->TryGetFlagCaptureState(state) && state.Progress > 0.3f;
  });
  Object* eye = Object::Create("Eye");
  eye->SetRotation(Quat::Euler(0, 90, 0));
  Orders->PlayerCamera = eye->Add<Camera>();  // the flag is far to its left
  Frame::Run();
  EXPECT_LT(In("*FlagMarker")->Position().x, 110);
  EXPECT_TRUE(In("*FlagMarker/Arrow")->Active());
  const RectTransform& fill = *In("*Flag/Track/Fill")->Get<RectTransform>();
  EXPECT_EQ(TextOf("*Flag/Owner"), "ENEMY FLAG");
  // The enemy's bar is fixed at the right end and grows leftwards: a progress of 0.3 puts its left
  // end at 1 - 0.3 = 0.7.
  EXPECT_NEAR(fill.AnchorMin().x, 0.7f, 0.03f);
  EXPECT_EQ(fill.AnchorMax().x, 1);
  float least = 1, most = 0;
  for (int i = 0; i < 60; ++i) {
    Frame::Run();
    const float alpha = In("*Flag/Track/Fill")->Get<Image>()->Color.a;
    least = std::min(least, alpha);
    most = std::max(most, alpha);
  }
  EXPECT_NEAR(least, 0.35f, 0.02f);  // the enemy's pulses
  EXPECT_NEAR(most, 1, 0.02f);
  Put(Foe, "N3");
  Frame::Run(2);
  EXPECT_EQ(TextOf("*Flag/Owner"), "");
  EXPECT_TRUE(In("*FlagMarker")->Active());
  Manager->LoseLevel();
  Frame::Run();
  EXPECT_FALSE(In("*FlagMarker")->Active()) << "he is shown the flag itself";
  // Without teams nobody can own a flag, so the bar goes too.
  Manager->Mode = PVPmanager::MatchMode::Deathmatch;
  Frame::Run();
  EXPECT_EQ(In("*Flag")->Get<CanvasGroup>()->Alpha, 0);
}
