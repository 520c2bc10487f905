/*
 * Feeds kills to the log and reads the lines back as one text, so order, wording and removal are
 * checked together. The second test steps frame by frame, since a line may be at an edge only
 * while the feed scrolls.
 */
#include "teammatch/ui/PVPKillLogUI.h"
#include "tests/teammatch/ui/MatchHud.h"

TEST_F(MatchHud, TheFeedNamesKillerAndVictim) {
  Open();
  auto& feed = *In("*Feed")->Get<PVPKillLogUI>();
  feed.MaximumEntries = 4;
  feed.FadeOutDuration = 0.6f;
  const double life = double(feed.FadeInDuration + feed.DisplayDuration + feed.FadeOutDuration);
  auto lines = [] {
    std::string all;
    for (Object* line : In("*Feed")->Children()) all += (all.empty() ? "" : "|") + line->Get<Text>()->Value;
    return all;
  };
  // Its age is just past a line's whole life, so the list below must lack it.
  LogKill("Old", "News", false, life + 0.1);
  LogKill("<b>Ash</b>", "Elm");
  LogKill("Ash", "Fir", true);
  LogKill("", "Oak");
  LogKill("", "Yew", true);
  RunFor(0.5f);
  EXPECT_EQ(lines(), "<b>Ash</b>  >  Elm|Ash  [HS]  Fir|Oak died|Yew died  [HS]");
  float above = INFINITY;
  for (Object* line : In("*Feed")->Children()) {
    EXPECT_EQ(line->Get<CanvasGroup>()->Alpha, 1);
    EXPECT_FALSE(line->Get<Text>()->Rich);
    EXPECT_LT(line->Position().y, above);  // the newest stands at the bottom
    above = line->Position().y;
  }

  // With MaximumEntries at 4, the fifth line pushes out the oldest, which fades for 0.6 s: half
  // gone after 0.3 s, removed by 0.7 s.
  LogKill("Elm", "Ash");  // one too many
  RunFor(0.3f);
  EXPECT_NEAR(In("*Feed")->Child(0)->Get<CanvasGroup>()->Alpha, 0.5f, 0.1f);
  RunFor(0.4f);
  EXPECT_EQ(lines(), "Ash  [HS]  Fir|Oak died|Yew died  [HS]|Elm  >  Ash");
  RunFor(float(life));
  EXPECT_EQ(lines(), "");
}

TEST_F(MatchHud, NoKillIsSeenCutInHalf) {
  Open();
  const float end = In("*News")->Get<RectTransform>()->Height(),
              quarter = In("*Feed")->Get<PVPKillLogUI>()->FontSize / 4;
  for (const char* victim : {"Elm", "Fir", "Oak"}) {
    LogKill("Ash", victim);
    for (int i = 0; i < 30; ++i) {
      Frame::Run();
      for (Object* line : In("*Feed")->Children()) {
        // Measured down from the top edge; a line whose middle is within a quarter of the font
        // size of either edge must be nearly invisible.
        const float middle = -line->Get<RectTransform>()->AnchoredPosition().y;
        const bool isCut = middle < quarter || middle > end - quarter;
        EXPECT_LT(isCut ? line->Get<CanvasGroup>()->Alpha : 0, 0.25f) << victim;
      }
    }
  }
}
