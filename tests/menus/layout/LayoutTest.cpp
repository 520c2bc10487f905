/*
 * Checks the layout components of the menus against pixels worked out by hand. A case builds a
 * small scene from JSON, changes a target, the safe area or the screen, and lets frames run where
 * a component needs them to catch up before rectangles are compared. Where no size is set the
 * screen is 1080 by 1920, and y counts upwards from the bottom edge.
 */
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Layout.h"
#include "engine/ui/widgets/ScrollView.h"
#include "menus/layout/Followers.h"
#include "tests/engine/ui/UiTest.h"

namespace {

using MenuLayoutTest = UiTest;

TEST_F(MenuLayoutTest, AFollowerKeepsOverTheWorldAndOnTheScreen) {
  Open(R"({"name": "Mark", "components": [{"type": "RectTransform", "Size": [100, 60]},
           {"type": "RectTransformFollow", "UseWorldTarget": true, "ClampPadding": [20, 20]}]})");
  Camera* camera = Object::Create("Camera")->Add<Camera>();
  Object* thing = Object::Create("Thing");
  // Thing and camera both stand at the origin, so the depth is zero and a plain projection would
  // divide by it.
  Part<RectTransformFollow>("Mark").SetWorldTarget(thing);  // in the camera's own plane
  EXPECT_TRUE(std::isfinite(Pixels("Mark").x));
  // The limits follow from half the mark plus the padding: 20 + 50 = 70 on the left, 1080 - 70 =
  // 1010 on the right, 1920 - 20 - 30 = 1870 at the top. The last target lies behind the camera,
  // so its mark goes to the opposite side from the one with the same x in front.
  struct {
    Vec3 At;
    Vec2 Pixel;
  } cases[] = {
      {{0, 0, 9}, {540, 960}}, {{-50, 0, 9}, {70, 960}}, {{0, 50, 9}, {540, 1870}}, {{-50, 0, -9}, {1010, 960}}};
  for (auto c : cases) {
    thing->SetPosition(c.At);
    Frame::Run();
    EXPECT_LT(Distance(Pixels("Mark").Center(), c.Pixel), 0.1f) << c.Pixel.x << " " << c.Pixel.y;
  }
  // The padding leaves 1040 free. A mark of 1060 can't keep it on both sides, so it is centred:
  // (1080 - 1060) / 2 = 10.
  Part<RectTransform>("Mark").SetWidth(1060);  // more than is free
  Frame::Run();
  EXPECT_NEAR(Pixels("Mark").x, 10, 0.1f);
  // Without a camera the mark must not follow: this target gave a height of 1870 before.
  camera->SetEnabled(false);
  thing->SetPosition({0, 50, 9});
  Frame::Run();
  EXPECT_NEAR(Pixels("Mark").Center().y, 960, 0.1f);
}

TEST_F(MenuLayoutTest, ElementsFollowRepeatAndConnectToAnother) {
  // Half the usual size, so a layout unit is half a pixel: Slot at 300, 400 lies at 270 + 150 =
  // 420 and 480 + 200 = 680.
  Screen::SetSize(540, 960);
  Open(R"({"name": "Slot", "components": [{"type": "RectTransform", "Position": [-300, 400]}]},
          {"name": "Mark", "components": [{"type": "RectTransform"}, {"type": "RectTransformFollow", "Target": "../Slot"}]},
          {"name": "Hint", "components": [{"type": "RectTransform"},
            {"type": "RectTransformRepeater", "Origin": "../Slot", "Repeater": "."}]},
          {"name": "Line", "components": [{"type": "RectTransform"}, {"type": "LineConnectorView", "View": "Bar"}],
           "objects": [{"name": "Bar", "components": [{"type": "RectTransform", "Size": [10, 4]}]}]})");
  // Connected before Slot moves, so the line has to follow it. Its length is 500 before and after,
  // from 300 and 400, so it is the far end of Bar that shows the turn.
  Part<LineConnectorView>("Line").SetLinePoints(At("Slot"));
  Part<RectTransform>("Slot").SetAnchoredPosition({300, 400});
  Frame::Run(2);
  EXPECT_LT(Distance(Pixels("Mark").Center(), Vec2(420, 680)), 0.1f);
  // Hint stays at 270 - 150 = 120, where Slot was when the scene opened, while Mark goes along.
  EXPECT_LT(Distance(Pixels("Hint").Center(), Vec2(120, 680)), 0.1f);
  EXPECT_LT(Distance(Part<RectTransform>("Bar").ToScreen({500, 0}), Vec2(420, 680)), 0.1f);
  EXPECT_NEAR(Part<RectTransform>("Bar").Width(), 500, 0.1f);
}

TEST_F(MenuLayoutTest, PanelsKeepOffTheNotchUnlessTheyAreToldOtherwise) {
  Open(R"({"name": "Safe", "components": [{"type": "RectTransform", "Anchors": "stretch"},
            {"type": "SafeAreaFitter", "TargetRect": "."}], "objects": [
            {"name": "Ground", "components": [{"type": "RectTransform", "Anchors": "stretch"},
              {"type": "IgnoreSafeAreaOffset", "TargetRect": ".", "IgnoreUp": true}]}]},
          {"name": "Tall", "components": [{"type": "RectTransform", "Anchors": "stretch"},
            {"type": "SafeAreaFitter", "TargetRect": ".", "IgnoreUp": true}]},
          {"name": "Deep", "components": [{"type": "RectTransform", "Anchors": "stretch"},
            {"type": "SafeAreaFitter", "TargetRect": ".", "IgnoreDown": true}]})");
  // Leaves 60 pixels below and 1920 - 60 - 1760 = 100 above. Ignoring the top thus gives a height
  // of 1860, ignoring the bottom 1820 from zero. Ground wins back the 100 although its parent
  // keeps off them.
  Screen::SetSafeArea({10, 60, 1060, 1760});
  Frame::Run(2);
  ExpectNear(Pixels("Safe"), {10, 60, 1060, 1760}, 0.1f);
  ExpectNear(Pixels("Tall"), {10, 60, 1060, 1860}, 0.1f);
  ExpectNear(Pixels("Deep"), {10, 0, 1060, 1820}, 0.1f);
  ExpectNear(Pixels("Ground"), {10, 60, 1060, 1860}, 0.1f);
}

TEST_F(MenuLayoutTest, AListBeginsAnewWhenItIsShown) {
  Open(R"({"name": "List", "components": [{"type": "RectTransform", "Size": [500, 500]},
             {"type": "ScrollView", "Content": "Rows"}, {"type": "ScrollRectResetter", "ScrollRectView": "."}],
           "objects": [{"name": "Rows", "components": [{"type": "RectTransform", "Size": [500, 2000]},
             {"type": "LayoutElement"}, {"type": "TextPreferredResizer", "Root": "..", "SizeOfRoot": 0.5}]}]})");
  Part<ScrollView>("List").SetVerticalNormalizedPosition(0.3f);
  // Nothing but hiding and showing happens between the scroll and the check, so that alone must
  // bring the top row back.
  At("List")->SetActive(false);
  At("List")->SetActive(true);
  EXPECT_NEAR(Pixels("Rows").Top(), Pixels("List").Top(), 0.1f);
  Open(R"({"name": "Words", "components": [{"type": "RectTransform", "Anchors": "stretch"}, {"type": "LayoutElement"},
           {"type": "TextPreferredResizer", "Root": "."}]})");
  Frame::Run();
  EXPECT_NEAR(Part<LayoutElement>("Words").PreferredWidth, 661, 0.1f);
}

}  // namespace
