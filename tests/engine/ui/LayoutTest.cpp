/*
 * Checks where layout groups, size fitters and aspect fitters put UI elements and how large they
 * make them, by opening small JSON scenes and comparing the resulting pixel rectangles. Several
 * tests share one group whose settings and extra children are pasted into the scene text. Pixels
 * count from the lower left of a 1080 x 1920 screen, so later rows have a smaller y. After a
 * change, a test forces a rebuild or runs frames before it reads a rectangle again.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/Text.h"
#include "tests/engine/ui/UiTest.h"

namespace {

class LayoutTest : public UiTest {
 protected:
  // A group of 600 x 400 at the lower left with children "A", "B", "C" of 100 x 50, 50 x 100 and 100 x 100.
  void OpenGroup(const std::string& group, const std::string& more = "") {
    // The group text holds the members of one JSON object without its braces; more is pasted right
    // after "C", so it has to begin with a comma.
    Open(
        R"({"name": "Group", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0, "Width": 600, "Height": 400}, {)" +
        group + R"(}], "objects": [
              {"name": "A", "components": [{"type": "RectTransform", "Width": 100, "Height": 50}]},
              {"name": "B", "components": [{"type": "RectTransform", "Width": 50, "Height": 100, "Pivot": [0, 0]}]},
              {"name": "C", "components": [{"type": "RectTransform", "Width": 100, "Height": 100}]})" +
        more + "]}");
  }
};

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
  struct Case {
    const char* Group;
    Rect A, B, C;
  };
  // Padding begins with the left and ends with the top: in the first case A is at x 5 and y 400 -
  // 8 - 50 = 342, and B at 5 + 100 + 10 = 115. ExpandWidth alone shares the spare 350 out as wider
  // slots, 116.667 each, and centres A in its 216.667 at 58.333; with ControlWidth the children
  // fill their slots. Two grid columns need 200 + 150 + 200 = 550 of the 600, so C wraps.
  const Case cases[] = {
      {R"("type": "HorizontalLayoutGroup", "Spacing": 10, "Padding": [5, 6, 7, 8])",
       {5, 342, 100, 50},
       {115, 292, 50, 100},
       {175, 292, 100, 100}},
      {R"("type": "VerticalLayoutGroup", "Spacing": 10)", {0, 350, 100, 50}, {0, 240, 50, 100}, {0, 130, 100, 100}},
      {R"("type": "HorizontalLayoutGroup", "Align": "Center")",
       {175, 175, 100, 50},
       {275, 150, 50, 100},
       {325, 150, 100, 100}},
      {R"("type": "VerticalLayoutGroup", "Align": "BottomRight")",
       {500, 200, 100, 50},
       {550, 100, 50, 100},
       {500, 0, 100, 100}},
      {R"("type": "VerticalLayoutGroup", "ControlWidth": true, "ExpandWidth": true)",
       {0, 350, 600, 50},
       {0, 250, 600, 100},
       {0, 150, 600, 100}},
      {R"("type": "HorizontalLayoutGroup", "ExpandWidth": true, "Align": "Top")",
       {58.333f, 350, 100, 50},
       {275, 300, 50, 100},
       {441.667f, 300, 100, 100}},
      {R"("type": "HorizontalLayoutGroup", "ControlWidth": true, "ExpandWidth": true)",
       {0, 350, 216.667f, 50},
       {216.667f, 300, 166.667f, 100},
       {383.333f, 300, 216.667f, 100}},
      {R"("type": "GridLayoutGroup", "CellSize": [200, 90], "Spacing": [150, 10])",
       {0, 310, 200, 90},
       {350, 310, 200, 90},
       {0, 210, 200, 90}},
      {R"("type": "GridLayoutGroup", "CellSize": [50, 50], "Columns": 1, "Align": "Top")",
       {275, 350, 50, 50},
       {275, 300, 50, 50},
       {275, 250, 50, 50}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.Group);
    OpenGroup(each.Group);
    ExpectNear(Pixels("A"), each.A);
    ExpectNear(Pixels("B"), each.B);
    ExpectNear(Pixels("C"), each.C);
    EXPECT_EQ(Part<RectTransform>("A").AnchorMin(), (Vec2{0, 1}));
  }
}

TEST_F(LayoutTest, InactiveDoomedAndIgnoredChildrenAreLeftOut) {
  OpenGroup(
      R"("type": "HorizontalLayoutGroup")",
      R"(, {"name": "Badge", "components": [{"type": "RectTransform", "Width": 9, "Height": 9}, {"type": "LayoutElement", "IgnoreLayout": true}]})");
  ExpectNear(Pixels("Badge"), {295.5f, 195.5f, 9, 9});
  Object::Destroy(At("A"));
  // No frame runs after Destroy, so a child that is only marked for removal must already lose its
  // slot here.
  Ui::ForceRebuildImmediate(&Part<RectTransform>("Group"));
  EXPECT_FLOAT_EQ(Pixels("B").x, 0);
  At("B")->SetActive(false);
  Ui::ForceRebuildImmediate(&Part<RectTransform>("Group"));
  EXPECT_FLOAT_EQ(Pixels("C").x, 0);
}

TEST_F(LayoutTest, CopiesOfATemplateTakeTheirPlaces) {
  OpenGroup(
      R"("type": "VerticalLayoutGroup", "ControlWidth": true, "ExpandWidth": true)",
      R"(, {"name": "Row", "active": false, "components": [{"type": "RectTransform", "Height": 40}], "objects": [{"name": "Text", "components": [{"type": "RectTransform", "Left": 10, "Right": 20, "Top": 0, "Bottom": 0}]}]})");
  // The copy is as inactive as its template and gets a slot only once it is active. The template
  // takes none: 400 - (50 + 100 + 100) - 40 = 110.
  Object* row = Object::Instantiate(At("Row"), At("Group"));
  row->SetActive(true);
  Ui::ForceRebuildImmediate(&Part<RectTransform>("Group"));
  ExpectNear(Pixels("Row(Clone)"), {0, 110, 600, 40});
  // RectIn counts from the middle of the canvas at 540, 960, hence the subtractions.
  Rect text = row->Find("Text")->Get<RectTransform>()->RectIn(Part<RectTransform>("Canvas"));
  ExpectNear(text, {10 - 540, 110 - 960, 570, 40});
}

TEST_F(LayoutTest, AMovedChildStaysUntilSomethingThatMattersChanges) {
  OpenGroup(R"("type": "HorizontalLayoutGroup")");
  // The pivot of B is its lower left corner, so 500 is also its left edge. Quiet frames leave it
  // there; the new width of A causes a new layout, which puts B at 120.
  At("B")->SetPosition({500, 20, 0});
  Frame::Run(3);
  EXPECT_FLOAT_EQ(Pixels("B").x, 500);
  Part<RectTransform>("A").SetWidth(120);
  Frame::Run();
  EXPECT_FLOAT_EQ(Pixels("B").x, 120);
}

TEST_F(LayoutTest, AListGrowsWithItsTexts) {
  Open(
      R"({"name": "List", "components": [{"type": "RectTransform", "Left": 0, "Top": 0, "Width": 400}, {"type": "ContentSizeFitter", "FitHeight": true},
             {"type": "VerticalLayoutGroup", "ControlWidth": true, "ControlHeight": true, "ExpandWidth": true, "Spacing": 10, "Padding": [0, 20, 0, 20]}], "objects": [
            {"name": "Row", "components": [{"type": "Text", "Text": "one line"}]},
            {"name": "Icons", "components": [{"type": "HorizontalLayoutGroup"}, {"type": "LayoutElement", "MinHeight": 70}], "objects": [
              {"name": "Icon", "components": [{"type": "RectTransform", "Width": 64, "Height": 64}]}]}]})");
  // The line height depends on the font, so it is measured. The rest is 20 + 10 + 70 + 20 = 120:
  // padding, spacing and the MinHeight of "Icons", which outweighs the 64 of its icon.
  float line = Part<Text>("Row").PreferredHeight();
  ExpectNear(Pixels("List"), {0, 1920 - 120 - line, 400, 120 + line});
  ExpectNear(Pixels("Icon"), {0, 1920 - 30 - line - 64, 64, 64});
  Part<Text>("Row").SetText("a text that is so long that it needs two lines of the list");
  Ui::ForceUpdateCanvases();
  ExpectNear(Pixels("List"), {0, 1920 - 120 - 2 * line, 400, 120 + 2 * line});
}

TEST_F(LayoutTest, AspectRatiosAreKept) {
  struct Case {
    const char* Mode;
    Vec2 Size;
  };
  // The ratio is width by height, so 100 wide gives 50 high. In the 1080 x 1920 canvas the width
  // limits fitting, 1080 x 540, and the height decides covering, 3840 x 1920.
  for (const Case& each : {Case{"HeightFromWidth", {100, 50}}, Case{"WidthFromHeight", {400, 200}},
                           Case{"FitInParent", {1080, 540}}, Case{"CoverParent", {3840, 1920}}}) {
    Open(
        R"({"name": "Picture", "components": [{"type": "RectTransform", "Width": 100, "Height": 200}, {"type": "AspectRatioFitter", "Ratio": 2, "Mode": ")" +
        std::string(each.Mode) + R"("}]})");
    EXPECT_EQ(Part<RectTransform>("Picture").Rect().Size(), each.Size) << each.Mode;
  }
}

}  // namespace
