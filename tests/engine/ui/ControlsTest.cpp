/*
 * Plays touches and keys to the ready-made controls and checks what they report, show and keep. A
 * test opens a canvas from JSON, adds a listener that collects what it hears, then acts through
 * Tap, Press, Move, Release or Input and compares. Values set from code with the WithoutNotify
 * methods must change what is shown and leave the listeners silent. Scrolling depends on time as
 * well, so its tests run frames between the touches to let the list glide, stop or spring back.
 */
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Dropdown.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"
#include "tests/engine/ui/UiTest.h"

namespace {

class ControlsTest : public UiTest {
 protected:
  // A view of 400 x 300 with the given number of rows of 100 units.
  void OpenList(int rows, const std::string& more = "") {
    // The content gets its height from the layout and the fitter, so ten rows make 1000 units, of
    // which 700 are out of view. The text in "more" goes right behind a field of the ScrollView
    // and has to begin with a comma.
    std::string items;
    for (int i = 0; i < rows; ++i)
      items +=
          std::string(i ? "," : "") + R"({"name": "Row)" + std::to_string(i) +
          R"(", "components": [{"type": "RectTransform", "Width": 400, "Height": 100}, {"type": "Image"}, {"type": "Button"}]})";
    Open(
        R"({"name": "View", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0, "Width": 400, "Height": 300}, {"type": "ScrollView", "Content": "Content")" +
        more + R"(}], "objects": [
              {"name": "Content", "components": [{"type": "RectTransform", "Left": 0, "Right": 0, "Top": 0}, {"type": "VerticalLayoutGroup"}, {"type": "ContentSizeFitter", "FitHeight": true}], "objects": [)" +
        items + "]}]}");
  }
  // Looked up at each call, so it stays right when a test opens a second list.
  ScrollView& View() { return Part<ScrollView>("View"); }
};

TEST_F(ControlsTest, ScrollPositionsRunFromTheBottomToTheTop) {
  OpenList(10);
  EXPECT_FLOAT_EQ(View().VerticalNormalizedPosition(), 1);
  for (float position : {0.f, 0.25f, 0.333f, 1.f}) {
    View().SetVerticalNormalizedPosition(position);
    // Exactly what was set, even 0.333, which would hardly survive being worked out again from the
    // place of the content.
    EXPECT_EQ(View().VerticalNormalizedPosition(), position);
    // At 0.25 three quarters of the 700 hidden units have gone up, and the first row's top is at
    // 300 + 525 = 825.
    EXPECT_NEAR(Pixels("Row0").Top(), 300 + (1 - position) * 700, 0.01f);
  }
  EXPECT_FLOAT_EQ(View().HorizontalNormalizedPosition(), 1);  // as wide as the view
  EXPECT_EQ(Ui::At({50, 320}), nullptr);

  View().ScrollTo(&Part<RectTransform>("Row4"));
  // A row in the middle stops 60 below the view's top. The first and last rows can't have that
  // distance, because the list doesn't scroll past its ends: Row9 would need 840 of the 700 there
  // are.
  EXPECT_NEAR(Pixels("Row4").Top(), 300 - 60, 0.01f);
  View().ScrollTo(&Part<RectTransform>("Row0"));
  EXPECT_NEAR(Pixels("Row0").Top(), 300, 0.01f);
  View().ScrollTo(&Part<RectTransform>("Row9"));
  EXPECT_NEAR(Pixels("Row9").y, 0, 0.01f);
}

TEST_F(ControlsTest, ContentThatFitsStaysWhereItIs) {
  OpenList(2);
  EXPECT_EQ(View().VerticalNormalizedPosition(), 1);
  // Two rows fill 200 of 300, so there is nothing to scroll and the list must neither jump nor
  // drift.
  View().SetVerticalNormalizedPosition(0);
  Frame::Run(10);
  EXPECT_NEAR(Pixels("Row0").Top(), 300, 0.01f);
}

TEST_F(ControlsTest, ADragMovesTheListInsteadOfPressingItsButtons) {
  OpenList(10);
  int clicks = 0;
  Part<Button>("Row1").Click.Add(nullptr, [&] { ++clicks; });
  Press({200, 150}), Move({200, 180}), Move({200, 230});
  // The finger went up by 80 but the list by 50: the first 30 only turn the press into a drag.
  EXPECT_NEAR(Pixels("Row0").Top(), 350, 0.5f);
  // Steady steps give the list the speed with which it goes on after the release.
  for (int i = 1; i < 6; ++i) Move({200, 230 + float(i) * 10});
  Release();
  float top = Pixels("Row0").Top();
  Frame::Run(5);
  EXPECT_GT(Pixels("Row0").Top(), top + 20);  // it goes on by itself, and comes to rest
  Frame::Run(250);
  top = Pixels("Row0").Top();
  Frame::Run();
  // Compared exactly: at rest means no movement at all, not just a slow one.
  EXPECT_EQ(Pixels("Row0").Top(), top);
  EXPECT_EQ(clicks, 0);
  // Brings Row1 back under the tap, to show that its button still works after a drag.
  View().SetVerticalNormalizedPosition(1);
  Tap("Row1");
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, ATapOnAListThatGlidesOnlyStopsIt) {
  // Long enough that the list is still gliding, and not at its end, when the second touch comes.
  OpenList(40);
  int clicks = 0;
  // Each row counts, since it doesn't matter which one is under the finger when the list stops.
  for (int i = 0; i < 40; ++i) Part<Button>("Row" + std::to_string(i)).Click.Add(nullptr, [&] { ++clicks; });
  Press({200, 50});
  for (int i = 1; i < 6; ++i) Move({200, 50 + float(i) * 40});
  Release();
  Frame::Run(5);
  Press({200, 150});
  // Read after the press, which has to stop the list by itself; five more frames with the finger
  // down must not move it.
  const float top = Pixels("Row0").Top();
  Frame::Run(5);
  Release();
  EXPECT_EQ(Pixels("Row0").Top(), top);
  EXPECT_EQ(clicks, 0);
  // The same touch on a list at rest is an ordinary click.
  Press({200, 150});
  Release();
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, TheEndsGiveWayOrHold) {
  for (bool elastic : {true, false}) {
    OpenList(10, elastic ? "" : R"(, "Ends": "Clamped")");
    // Pulls down a list that is already at its top. An elastic end follows, but by less than the
    // finger's 150; a clamped one doesn't move.
    Press({200, 250}), Move({200, 200}), Move({200, 50});
    float pulled = 300 - Pixels("Row0").Top();
    if (elastic) EXPECT_TRUE(pulled > 40 && pulled < 150) << pulled;
    else EXPECT_NEAR(pulled, 0, 0.01f);
    Release();
    Frame::Run(100);
    // Either way the list is back at its end after the release.
    EXPECT_NEAR(Pixels("Row0").Top(), 300, 0.1f);
  }
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn) {
  Open(R"({"name": "Group", "components": [{"type": "ToggleGroup"}], "objects": [
            {"name": "A", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0}, {"type": "Image"}, {"type": "Toggle", "IsOn": true, "Group": "/Canvas/Group", "Mark": "Mark"}], "objects": [{"name": "Mark"}]},
            {"name": "B", "components": [{"type": "RectTransform", "Left": 200, "Bottom": 0}, {"type": "Image"}, {"type": "Toggle", "Group": "/Canvas/Group", "Mark": "Mark"}], "objects": [{"name": "Mark"}]}]})");
  std::string heard;
  for (const char* name : {"A", "B"})
    Part<Toggle>(name).Changed.Add(nullptr, [&heard, name](bool on) { heard += name + std::string(on ? "+" : "-"); });
  Tap("B");
  // The toggle that goes off reports before the one that comes on.
  EXPECT_EQ(heard, "A-B+");
  EXPECT_FALSE(At("A")->Find("Mark")->ActiveSelf());
  EXPECT_TRUE(At("B")->Find("Mark")->ActiveSelf());
  // Tapping the one that is on changes nothing, so a tap can't leave the group without any.
  Tap("B");
  EXPECT_EQ(heard, "A-B+");
  Part<Toggle>("A").SetIsOnWithoutNotify(true);
  EXPECT_EQ(heard, "A-B+");
  // B went off because A came on, and it was as silent about it as A.
  EXPECT_FALSE(Part<Toggle>("B").IsOn());
}

TEST_F(ControlsTest, ASliderFollowsTheFinger) {
  Open(
      R"({"name": "Volume", "components": [{"type": "RectTransform", "Left": 100, "Bottom": 0, "Width": 500, "Height": 60}, {"type": "Image"}, {"type": "Slider", "Max": 10, "WholeNumbers": true, "Handle": "Handle"}],
           "objects": [{"name": "Handle", "components": [{"type": "RectTransform"}]}]})");
  Slider& slider = Part<Slider>("Volume");
  std::vector<float> heard;
  slider.Changed.Add(nullptr, [&](float value) { heard.push_back(value); });
  // The slider runs from 100 to 600: 260 is 3.2 and gives 3, 470 is 7.4 and gives 7, and far to
  // the right it stays at 10. The release reports nothing more.
  Press({260, 30}), Move({470, 30}), Move({2000, 30}), Release();
  slider.SetValueWithoutNotify(4);
  Frame::Run();
  EXPECT_EQ(heard, (std::vector<float>{3, 7, 10}));
  // Set to 4 of 10, the handle is at 100 + 0.4 * 500, though no listener heard of it.
  EXPECT_NEAR(At("Handle")->Position().x, 300, 0.01f);
}

TEST_F(ControlsTest, ADropdownOffersItsOptions) {
  Open(
      R"({"name": "Weapon", "components": [{"type": "RectTransform", "Bottom": 10, "Left": 10, "Width": 300, "Height": 80}, {"type": "Image"},
             {"type": "Dropdown", "Value": 1, "Caption": "Label", "Options": [{"Text": "None"}, {"Text": "Rifle"}]}], "objects": [{"name": "Label", "components": [{"type": "Text"}]}]})");
  Dropdown& dropdown = Part<Dropdown>("Weapon");
  std::vector<int> heard;
  dropdown.Changed.Add(nullptr, [&](int value) { heard.push_back(value); });
  EXPECT_EQ(Part<Text>("Label").Value, "Rifle");
  Tap("Weapon");
  Tap("Option");  // the first one
  EXPECT_EQ(heard, (std::vector<int>{0}));
  // The caption and the closed list are looked at after a frame.
  Frame::Run();
  EXPECT_EQ(Part<Text>("Label").Value, "None");
  EXPECT_EQ(Scenes::FindObject("DropdownList"), nullptr);
  Tap("Weapon");
  // Beside the list: it closes without a choice, so "heard" still has one entry at the end.
  Tap({1000, 1800});
  EXPECT_EQ(Scenes::FindObject("DropdownList"), nullptr);
  // The options come first, as 2 is no valid choice among the old two.
  dropdown.SetOptions({"A", "B", "C"});
  dropdown.SetValueWithoutNotify(2);
  Frame::Run();
  EXPECT_EQ(Part<Text>("Label").Value, "C");
  EXPECT_EQ(heard.size(), 1u);
}

TEST_F(ControlsTest, AFieldTakesWhatIsTyped) {
  Open(
      R"({"name": "Name", "components": [{"type": "RectTransform", "Width": 300, "Height": 80}, {"type": "Image"}, {"type": "InputField", "Value": "Max", "Limit": 5}]})");
  InputField& field = Part<InputField>("Name");
  std::string submitted;
  field.Submitted.Add(nullptr, [&](std::string text) { submitted = text; });
  Input::Type("x"), Frame::Run();
  // Nobody has tapped the field yet, so the key goes past it.
  EXPECT_EQ(field.Value(), "Max");
  Tap("Name");
  Input::Type("йöü"), Frame::Run();
  // The limit of 5 counts characters and not bytes: "Max" and two letters of two bytes each fit,
  // and the third letter is dropped.
  EXPECT_EQ(field.Value(), "Maxйö");
  // Down and up each get a frame of their own. The whole letter goes, not just its last byte.
  Input::PressKey("Backspace", true), Frame::Run(), Input::PressKey("Backspace", false), Frame::Run();
  EXPECT_EQ(field.Value(), "Maxй");
  Input::PressKey("Return", true), Frame::Run();
  EXPECT_EQ(submitted, "Maxй");
  EXPECT_FALSE(field.IsTyping());
}

}  // namespace
