/*
 * Checks two parts of the results screen: the strip of reward cards, and the slider whose pointer
 * sweeps over segments until Select() stops it. The strip is filled, scrolled and emptied several
 * times in a row, so nothing of an earlier filling may stay behind.
 */
#include "engine/data/Assets.h"
#include "engine/ui/widgets/ScrollView.h"
#include "items/rewards/RewardItemView.h"
#include "menus/results/ClaimSlider.h"
#include "menus/results/RewardsBlockView.h"
#include "tests/engine/ui/UiTest.h"

namespace {

using RewardsBlockTest = UiTest;

TEST_F(RewardsBlockTest, FewCardsStandInTheMiddleAndManyScrollToTheLast) {
  Open(R"({"name": "Strip", "template": "ui/rewards"})");
  auto& block = Part<RewardsBlockView>("Strip");
  auto* card = Assets::Load<Object>("ui/reward-card")->Get<GameRewards::RewardItemView>();
  // The strip must scroll even while the game's time stands.
  Clock::SetScale(0);
  // Cards are 256 apart. Two stand 128 to either side of the middle, so the last is at 540 + 128 =
  // 668. Nine don't fit, and the last is scrolled to 928.
  for (auto [count, lastAt] : {std::pair{1, 540.f}, {9, 928.f}, {2, 668.f}}) {
    block.ClearItems();
    for (int i = 0; i < count; ++i) block.AddNewItem(card);
    Frame::Run();
    block.ScrollToEnd();
    Frame::Run(60);
    EXPECT_EQ(std::ssize(At("Cards")->Children()), count);
    EXPECT_NEAR(block.Views().back()->Self()->Position().x, lastAt, 1) << count;
  }
  block.DeleteItems();
  Frame::Run();
  EXPECT_TRUE(At("Cards")->Children().empty());
  block.ClearItems();
  EXPECT_TRUE(block.Views().empty());
}

TEST_F(RewardsBlockTest, ASliderSweepsUntilItIsStoppedOverASegment) {
  Open(R"({"name": "Slide", "components": [{"type": "RectTransform", "Left": 0, "Width": 400},
             {"type": "ClaimSlider", "SlideArea": ".", "Pointer": "Pointer",
              "Segments": [{"View": "Two", "Value": 2}, {"View": "Five", "Value": 5}]}],
           "objects": [{"name": "Pointer", "components": [{"type": "RectTransform", "Size": [40, 40]}]},
             {"name": "Two", "components": [{"type": "RectTransform", "Anchors": "left", "Position": [100, 0], "Size": [200, 9]}]},
             {"name": "Five", "components": [{"type": "RectTransform", "Anchors": "left", "Position": [275, 0], "Size": [150, 9]}]}]})");
  auto& slider = Part<ClaimSlider>("Slide");
  Frame::Run(9);
  EXPECT_NEAR(Pixels("Pointer").Right(), 400, 0.1f);
  Frame::Run(3);  // on its way back
  EXPECT_EQ(slider.Select().Value, 5);
  Frame::Run(3);
  // It moves 0.1 in a frame, so three frames back from 1 give 0.7. The three frames after Select()
  // change nothing, because it has stopped.
  EXPECT_NEAR(slider.Value, 0.7f, 0.001f);

  // The middle, 200, is where both segments meet, and the first in the list wins.
  slider.Value = 0.5f;
  EXPECT_EQ(slider.Select().Value, 2);
  LogCatcher log;
  // The pointer is now beyond the last segment, which ends at 350. That is logged and gives the
  // first segment, or the value 0 if there are none.
  slider.Value = 1;
  EXPECT_EQ(slider.Select().Value, 2);
  slider.Segments.clear();
  EXPECT_EQ(slider.Select().Value, 0);
  EXPECT_EQ(log.Count("Select Segment Error"), 2);
}

}  // namespace
