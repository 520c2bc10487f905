/*
 * Checks how a fader brings a canvas group in and out, and what it does when it is interrupted,
 * disabled or switched off from above. OpenPanel builds a new scene for each case, and its
 * listeners write every finished fade into Ends. The tests give orders, run frames, then compare
 * alpha, touch flags and the object's active state with that record, so an event that is missing
 * or told twice shows up as a wrong string.
 */
#include "menus/widgets/CanvasGroupFader.h"

#include "engine/ui/Canvas.h"
#include "tests/World.h"

namespace {

struct FaderTest : testing::Test {
  // Opens a panel with a fader; frames take 0.02 s.
  CanvasGroupFader& OpenPanel(const std::string& fields, bool active = true) {
    // The extra fields go in right after FadeTime, so they must begin with a comma. Doubled braces
    // are plain ones to format.
    Scenes::Open(format(R"({{"objects": [{{"name": "Home", "objects": [{{"name": "Panel", "active": {}, "components": [
        {{"type": "CanvasGroup"}}, {{"type": "CanvasGroupFader", "Target": ".", "FadeTime": 0.1 {}}}]}}]}}]}})",
                        active, fields));
    auto& fader = *Panel()->Get<CanvasGroupFader>();
    Ends.clear();
    fader.ShowEndEvent.Add(nullptr, [this] { Ends += "shown "; });
    fader.HideEndEvent.Add(nullptr, [this] { Ends += "hidden "; });
    return fader;
  }
  static Object* Panel() { return Scenes::FindObject("/Home/Panel"); }
  static float Alpha() { return Panel()->Get<engine::CanvasGroup>()->Alpha; }
  static bool TakesTouches() { return Panel()->Get<engine::CanvasGroup>()->BlocksTouches; }
  std::string Ends;
};

TEST_F(FaderTest, FadesOnRealTimeAndSwitchesItsObject) {
  auto& fader = OpenPanel(R"(, "InitShowedState": false, "InteractiveControl": true)", false);
  // With game time stopped, only a fade on real time can move.
  Clock::SetScale(0);
  fader.Show();
  EXPECT_TRUE(fader.IsShowed && Panel()->Active());
  EXPECT_EQ(Alpha(), 0);
  Frame::Run(3);  // the first one is the delay's
  // Two steps of 0.02 s out of 0.1 s make 0.4; the tolerance allows one step more or less.
  EXPECT_NEAR(Alpha(), 0.4f, 0.21f);
  EXPECT_FALSE(Panel()->Get<engine::CanvasGroup>()->Interactable);
  Frame::Run(5);
  EXPECT_EQ(Alpha(), 1);
  EXPECT_TRUE(Panel()->Get<engine::CanvasGroup>()->Interactable);
  fader.HideDelay(0.1f);
  // 0.08 s is still inside the delay of 0.1 s, so nothing has faded yet.
  Frame::Run(4);
  EXPECT_EQ(Alpha(), 1);
  Frame::Run(8);
  EXPECT_FALSE(Panel()->Active() || fader.IsShowed);
  EXPECT_EQ(Ends, "shown hidden ");
  Clock::SetScale(1);
}

TEST_F(FaderTest, DisabledInTheMiddleOfAFadeItLandsAndSaysNothing) {
  auto& fader = OpenPanel("");
  fader.Hide();
  Frame::Run(3);
  fader.SetEnabled(false);
  RunFor(0.2f);
  // It jumps to the end of the fade, but neither switches the object off nor tells the listeners.
  EXPECT_EQ(Alpha(), 0);
  EXPECT_TRUE(Panel()->Active());
  EXPECT_EQ(Ends, "");
  EXPECT_FALSE(TakesTouches());
}

TEST_F(FaderTest, TouchesGoThroughWhatIsHiddenOrOnItsWayThere) {
  auto& fader = OpenPanel("");
  EXPECT_TRUE(TakesTouches());
  EXPECT_TRUE(fader.SetShowed(false));
  EXPECT_FALSE(TakesTouches());
  Frame::Run(3);
  // False because it is already on its way to hidden; the first call returned true for a real
  // change.
  EXPECT_FALSE(fader.SetShowed(false));
  EXPECT_LT(Alpha(), 1);
  fader.Show();
  EXPECT_TRUE(TakesTouches());

  auto& hint = OpenPanel(R"(, "UseInitShowedState": false)");
  // The scene's own setting is off here, and Show must give that back instead of turning touches
  // on.
  Panel()->Get<engine::CanvasGroup>()->BlocksTouches = false;
  hint.Hide(), hint.Show();
  EXPECT_FALSE(TakesTouches());
}

TEST_F(FaderTest, TheLastOrderCounts) {
  auto& fader = OpenPanel("");
  EXPECT_EQ(Alpha(), 1);
  fader.Hide();
  Frame::Run(3);
  fader.Show();
  // Show starts over from 0, not from the alpha the broken fade had reached. That broken Hide is
  // never reported.
  EXPECT_EQ(Alpha(), 0);
  RunFor(0.2f);
  EXPECT_EQ(Ends, "shown ");
  fader.Hide();
  Frame::Run(3);
  fader.ShowForce();
  RunFor(0.2f);
  EXPECT_EQ(Alpha(), 1);
  EXPECT_EQ(Ends, "shown shown ");
}

TEST_F(FaderTest, ArrivesWhereNobodySeesIt) {
  auto& fader = OpenPanel(R"(, "ObjectActiveControl": false)");
  fader.Hide();
  Frame::Run(2);
  Scenes::FindObject("/Home")->SetActive(false);  // in the middle of the fade
  EXPECT_EQ(Alpha(), 0);
  fader.Show();
  // An inactive object cannot fade, so the order takes effect at once, without an event.
  EXPECT_EQ(Alpha(), 1);
  Scenes::FindObject("/Home")->SetActive(true);
  RunFor(0.2f);
  EXPECT_EQ(Alpha(), 1);
  EXPECT_EQ(Ends, "");

  // Told before it ever woke, below something that is off.
  auto& sleeper = OpenPanel(R"(, "InitShowedState": false, "InvokeWhenNotActive": true)", false);
  Scenes::FindObject("/Home")->SetActive(false);
  sleeper.Show();
  Scenes::FindObject("/Home")->SetActive(true);
  Frame::Run();
  // The order given before waking must win over InitShowedState, which says hidden.
  EXPECT_TRUE(sleeper.IsShowed && Panel()->Active());
  EXPECT_EQ(Alpha(), 1);
  EXPECT_EQ(Ends, "shown ");
}

TEST_F(FaderTest, CanShowItselfEachTime) {
  auto& fader = OpenPanel(R"(, "ShowOnEnable": true)");
  // Opening the scene was the first enabling; its fade ends after the listeners are added, so it
  // is heard too.
  EXPECT_EQ(Alpha(), 0);
  RunFor(0.2f);
  Panel()->SetActive(false);
  Panel()->SetActive(true);
  EXPECT_EQ(Alpha(), 0);
  RunFor(0.2f);
  EXPECT_TRUE(fader.IsShowed);
  EXPECT_EQ(Ends, "shown shown ");
}

}  // namespace
