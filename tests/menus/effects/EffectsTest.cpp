/*
 * Builds small scenes from JSON, switches an effect on, runs a known number of frames and compares
 * a colour, position, size or alpha with the value worked out for that moment. Many objects start
 * inactive, so that the effect begins exactly when the test says so. Setting the clock's scale to
 * 0 separates the effects that stop with game time from those that go on in a pause.
 */
#include "engine/ui/Image.h"
#include "menus/effects/FilmCroppingView.h"
#include "menus/effects/Shine.h"
#include "menus/effects/SimpleUIAnimator.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct EffectsTest : UiTest {
  // The extra fields go in last and start with their own comma. A field that is already there,
  // such as AnimTime, is meant to be replaced by the later one: the loop test gets its values from
  // 0.16, not from 0.2.
  SimpleUIAnimator& OpenAnimator(const std::string& fields = "") {
    Open(R"({"name": "Card", "active": false, "components": [{"type": "RectTransform"}, {"type": "CanvasGroup"},
             {"type": "SimpleUIAnimator", "AnimValue": 0, "AnimTime": 0.2, "Pos": true, "pos_end": [100, 0])" +
         fields + "}]}");
    auto& animator = Part<SimpleUIAnimator>("Card");
    animator.OnStartShow.Add(nullptr, [this] { Heard += "showing "; });
    animator.OnEndShow.Add(nullptr, [this] { Heard += "shown "; });
    animator.OnStartHide.Add(nullptr, [this] { Heard += "hiding "; });
    animator.OnEndHide.Add(nullptr, [this] { Heard += "hidden "; });
    return animator;
  }
  std::string Heard;
};

TEST_F(EffectsTest, AnAnimatorComesAndGoesWhileTimeStands) {
  auto& animator = OpenAnimator();
  Clock::SetScale(0);
  animator.Hide();  // nobody sees it
  // At 0.02 s a frame, four frames are 0.08 s and still within the delay. Five more make 0.1 s of
  // the 0.2 s move, so the card is at 50 of 100.
  animator.Show(0.09f);
  Frame::Run(4);
  EXPECT_EQ(Heard, "");
  Frame::Run(5);
  EXPECT_NEAR(Part<RectTransform>("Card").AnchoredPosition().x, 50, 0.1f);
  // Touches are taken only when the card has fully arrived, not on its way.
  EXPECT_FALSE(Part<CanvasGroup>("Card").BlocksTouches);
  Frame::Run(6);
  EXPECT_TRUE(animator.Showed() && Part<CanvasGroup>("Card").BlocksTouches);
  animator.Hide();
  Frame::Run(12);
  EXPECT_FALSE(At("Card")->Active());
  EXPECT_EQ(Heard, "showing shown hiding hidden ");
}

TEST_F(EffectsTest, AnAnimatorCanBeShownAgainByWhoHearsOfItsEnd) {
  auto& animator = OpenAnimator(R"(, "AnimTime": 0)");
  // Show is called from inside the end of Hide, so the hiding must not switch the card off after
  // its listeners have run.
  animator.OnEndHide.Add(nullptr, [&] { animator.Show(); });
  animator.Show();
  animator.Hide();
  Frame::Run(2);
  EXPECT_TRUE(At("Card")->Active() && animator.Showed());
}

TEST_F(EffectsTest, LoopsWrapAndPingPongsTurn) {
  for (auto [type, value] : {std::pair{"Loop", 0.25f}, {"PingPong", 0.75f}}) {
    auto& animator = OpenAnimator(format(R"(, "PlayType": "{}", "PlayOnEnable": true, "AnimTime": 0.16)", type));
    Heard.clear();
    At("Card")->SetActive(true);
    // Ten frames are 0.2 s, or 1.25 runs of 0.16 s. The loop starts over and stands at 0.25, the
    // ping-pong has turned at 1 and come back to 0.75.
    Frame::Run(10);
    EXPECT_NEAR(animator.AnimValue, value, 0.01f) << type;
    EXPECT_EQ(Heard, "showing ");
  }
}

// Each is looked at a quarter of a second after it was switched on, and again after as long a pause.
TEST_F(EffectsTest, LoopingEffectsRunOnGameTime) {
  auto red = [] { return Part<Image>("It").Color.r; };
  auto x = [] { return Part<RectTransform>("Thing").AnchoredPosition().x; };
  // Component holds the quoted type name and the fields after it, and is set in right behind
  // "type": in the scene below.
  struct {
    const char* Component;
    std::function<float()> Look;
    float Wanted;
  } cases[] = {{R"("PulseImage", "Selection": ".", "Color2": "#000000", "PulseSpeed": 5)", red, 0.75f},
               {R"("PulseImageColor", "Target": ".", "Color2": "#000000", "PulseTime": 0.2)", red, 0.25f},
               {R"("PulseScale", "Target": ".", "PulseSpeed": 2, "ScaleMultiplier": 3)",
                [] { return At("It")->LocalScale().x; }, 3},
               {R"("FadeCanvasGroupOnEnable", "Group": ".", "Unfade": true)",
                [] { return Part<CanvasGroup>("It").Alpha; }, 0.75f},
               {R"("LoaderView", "Loader": ".", "Speed": 5)",
                [] { return Part<Image>("It").Clockwise ? 0 : Part<Image>("It").FillAmount; }, 0.75f},
               {R"("ShineUILocator", "ShineEffect": ".", "DelayStart": 0.05)",
                [] { return Part<UIShine>("It").Location; }, 0.2f},
               {R"("TutorialArrow", "Arrow": "Thing", "Point1": "From", "Point2": "To", "MoveSpeed": 2)", x, 0.5f},
               {R"("ShoppingBasketAnim", "Item": "Thing", "StartPos": "To", "EndPos": "From")", x, 1}};
  // Fifty of these steps make the quarter of a second. The arrow, for one, moves at 2 a second
  // from 0 to 1 and is then at 0.5.
  Clock::SetStep(0.005);
  for (const auto& c : cases) {
    // The round before left the clock standing.
    Clock::SetScale(1);
    Open(format(
        R"({{"name": "It", "active": false, "objects": [{{"name": "Thing", "components": [{{"type": "RectTransform"}}]}},
        {{"name": "From", "components": [{{"type": "RectTransform"}}]}},
        {{"name": "To", "components": [{{"type": "RectTransform", "Position": [1, 0]}}]}}],
        "components": [{{"type": "Image"}}, {{"type": "CanvasGroup"}}, {{"type": "UIShine"}}, {{"type": {}}}]}})",
        c.Component));
    At("It")->SetActive(true);
    Frame::Run(50);
    EXPECT_NEAR(c.Look(), c.Wanted, 0.06f) << c.Component;
    // With game time stopped, fifty more frames must leave the same value.
    Clock::SetScale(0);
    Frame::Run(50);
    EXPECT_NEAR(c.Look(), c.Wanted, 0.06f) << c.Component;
  }
}

TEST_F(EffectsTest, PulsesInStepGoOnInAPause) {
  auto pulse = [](const char* name, int offset) {
    return format(R"({{"name": "{}", "components": [{{"type": "Image"}}, {{"type": "PulseImageColor", "Target": ".",
                      "Color2": "#000000", "GlobalSync": true, "PhaseOffset": {}}}]}})",
                  name, offset);
  };
  Open(pulse("A", 0) + "," + pulse("B", 1));
  Clock::SetScale(0);
  float before = Part<Image>("A").Color.r;
  Frame::Run(10);
  // Game time stands, yet ten frames of 0.02 s still take 0.2 off the red.
  EXPECT_NEAR(before - Part<Image>("A").Color.r, 0.2f, 0.01f);
  // B is one phase further and gains what A loses, so the two add up to 1.
  EXPECT_NEAR(Part<Image>("A").Color.r + Part<Image>("B").Color.r, 1, 0.01f);
}

TEST_F(EffectsTest, AThingFallsIntoTheBasketOverAndOver) {
  Open(R"({"name": "Basket", "components": [
             {"type": "ShoppingBasketAnim", "Item": "Item", "StartPos": "From", "EndPos": "To", "FallTime": 0.4}],
           "objects": [{"name": "From", "components": [{"type": "RectTransform", "Position": [0, 200]}]},
             {"name": "To", "components": [{"type": "RectTransform"}]},
             {"name": "Item", "components": [{"type": "RectTransform"}, {"type": "CanvasGroup"},
               {"type": "CanvasGroupFader", "Target": ".", "ShowOnEnable": true}]}]})");
  RunFor(0.66f);
  // A steady fall of 200 in 0.4 s makes 10 in a frame, so 11 forgives being one frame off.
  EXPECT_NEAR(Part<RectTransform>("Item").AnchoredPosition().y, 100, 11);
  RunFor(0.7f);
  EXPECT_EQ(Part<RectTransform>("Item").AnchoredPosition().y, 200);
  EXPECT_TRUE(At("Item")->Active() && Part<CanvasGroup>("Item").Alpha == 1);
}

TEST_F(EffectsTest, FilmBarsJumpWhileNobodySeesThem) {
  Open(
      R"({"name": "Film", "active": false, "components": [{"type": "FilmCroppingView", "UpSide": "Up", "DownSide": "Down"}],
           "objects": [{"name": "Up", "components": [{"type": "RectTransform", "Top": 0}]},
                       {"name": "Down", "components": [{"type": "RectTransform", "Bottom": 0}]}]})");
  // Shown while inactive, the bars take their full 250 at once. Hidden while active they move, and
  // are half closed after 25 frames.
  Part<FilmCroppingView>("Film").Show();
  At("Film")->SetActive(true);
  EXPECT_EQ(Pixels("Up").height, 250);
  Part<FilmCroppingView>("Film").Hide();
  Frame::Run(25);
  EXPECT_NEAR(Pixels("Down").height, 125, 0.1f);
}

}  // namespace
