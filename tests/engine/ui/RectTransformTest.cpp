/*
 * Checks how anchors, pivot, size and position of an element turn into a rectangle on the screen,
 * and what stays the same when one of them changes. Scenes written as JSON are opened and their
 * pixel rectangles compared; later tests change the values through the RectTransform or the object
 * and read both sides. Pixels have their origin at the lower left, while anchored positions are in
 * canvas units, which equal pixels only at scale 1.
 */
#include "tests/engine/ui/UiTest.h"

namespace {

class RectTransformTest : public UiTest {};

TEST_F(RectTransformTest, AuthoredFormsGiveTheRectangleTheyDescribe) {
  struct Case {
    const char* Fields;
    Rect Wanted;  // pixels
  };
  // Margins on both sides stretch the box: 1080 - 40 - 60 = 980 wide, and Top 120 with Height 200
  // gives y 1920 - 120 - 200 = 1600. Margins hold whatever the pivot is. With stretched anchors
  // Size is added to the span between them: -80 leaves 1000, and 0.25 to 0.75 gives 540 + 10 =
  // 550, beginning at 270 - 5 = 265.
  const Case cases[] = {
      {R"("Width": 300, "Height": 100)", {390, 910, 300, 100}},
      {R"("Left": 40, "Right": 60, "Top": 120, "Height": 200)", {40, 1600, 980, 200}},
      {R"("Right": 24, "Bottom": 30, "Width": 160, "Height": 80)", {896, 30, 160, 80}},
      {R"("Right": 24, "Bottom": 30, "Width": 160, "Height": 80, "Pivot": [0, 1])", {896, 30, 160, 80}},
      {R"("Left": 10, "Right": 10, "Top": 10, "Bottom": 10)", {10, 10, 1060, 1900}},
      {R"("Anchors": "stretch")", {0, 0, 1080, 1920}},
      {R"("Anchors": "stretch", "Left": 100)", {100, 0, 980, 1920}},
      {R"("Anchors": "stretch-top", "Size": [-80, 200], "Position": [0, -100])", {40, 1720, 1000, 200}},
      {R"("Anchors": "top-left", "Size": [100, 50], "Pivot": [0, 1], "Position": [5, -7])", {5, 1863, 100, 50}},
      {R"("Anchors": [0.25, 0, 0.75, 0.5], "Size": [10, 20])", {265, -10, 550, 980}},
      {R"("Position": [100, 0], "Width": 200, "Height": 200)", {540, 860, 200, 200}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.Fields);
    Open(R"({"name": "Box", "components": [{"type": "RectTransform", )" + std::string(each.Fields) + "}]}");
    ExpectNear(Pixels("Box"), each.Wanted);
  }
}

TEST_F(RectTransformTest, AnObjectWithoutARectangleFillsItsParent) {
  Open(
      R"({"name": "Group", "objects": [{"name": "Box", "components": [{"type": "RectTransform", "Left": 0, "Top": 0, "Width": 10, "Height": 10}]}]})");
  ExpectNear(Pixels("Group"), {0, 0, 1080, 1920});
  ExpectNear(Pixels("Box"), {0, 1910, 10, 10});
}

TEST_F(RectTransformTest, TheCanvasFitsItsReferenceSizeIntoEveryScreen) {
  Open(
      R"({"name": "Box", "components": [{"type": "RectTransform", "Right": 0, "Top": 0, "Width": 100, "Height": 100}]})");
  struct Case {
    Int2 Size;
    float Scale;
  };
  // The scale is the smaller of width / 1080 and height / 1920, so the whole reference area stays
  // visible: 1536 x 2048 allows 1.422 across but only 1.067 upwards.
  for (Case each : {Case{{540, 960}, 0.5f}, Case{{1080, 2400}, 1.f}, Case{{1536, 2048}, 2048 / 1920.f}}) {
    Screen::SetSize(each.Size.x, each.Size.y);
    Frame::Run();
    float side = 100 * each.Scale;
    EXPECT_FLOAT_EQ(Part<Canvas>("Canvas").ScaleFactor(), each.Scale);
    ExpectNear(Pixels("Box"), {float(each.Size.x) - side, float(each.Size.y) - side, side, side}, 0.02f);
  }
}

TEST_F(RectTransformTest, ThePositionOfTheObjectIsThePixelInBothDirections) {
  Screen::SetSize(540, 960);
  Open(R"({"name": "Panel", "components": [{"type": "RectTransform", "Width": 400, "Height": 400}],
           "objects": [{"name": "Box", "components": [{"type": "RectTransform", "Position": [30, 10]}]}]})");
  Object* box = At("Box");
  RectTransform& area = Part<RectTransform>("Box");
  // The scale is 0.5 here, so 30, 10 from the panel's middle at 270, 480 gives 285, 485. The other
  // way round, (300 - 270) / 0.5 = 60.
  EXPECT_EQ(box->Position(), (Vec3{285, 485, 0}));
  box->SetPosition({300, 500, 0});
  EXPECT_EQ(area.AnchoredPosition(), (Vec2{60, 40}));
  area.SetAnchoredPosition({-20, 0});
  EXPECT_EQ(box->Position(), (Vec3{260, 480, 0}));

  // What was moved by hand keeps its anchored position when the parent grows, and in a copy.
  box->SetLocalPosition({50, 60, 0});
  // The anchors go to the upper right corner while the offset stays 50, 60. Seen from the middle
  // of the panel, now 600 x 400, that is 300 + 50 and 200 + 60; in the canvas it is 540 + 50 and
  // 960 + 60.
  area.SetAnchors({1, 1}, {1, 1});
  Part<RectTransform>("Panel").SetWidth(600);
  EXPECT_EQ(area.AnchoredPosition(), (Vec2{50, 60}));
  EXPECT_EQ(box->LocalPosition(), (Vec3{350, 260, 0}));
  Object* copy = Object::Instantiate(box, At("Canvas"));
  EXPECT_EQ(copy->Get<RectTransform>()->AnchoredPosition(), (Vec2{50, 60}));
  EXPECT_EQ(copy->LocalPosition(), (Vec3{590, 1020, 0}));
}

TEST_F(RectTransformTest, WrittenPositionsReadBackExactly) {
  Open(R"({"name": "Box", "components": [{"type": "RectTransform", "Anchors": [0.3, 0.7, 0.3, 0.7]}]})");
  RectTransform& area = Part<RectTransform>("Box");
  Vec2 target{0.1f, 123.456f};
  int steps = 0;
  // Steps of 0.7 need about 177 rounds. If a position read back slightly differently from how it
  // was written, the exact comparison might not end the loop, and the limit of 1000 would.
  while (area.AnchoredPosition() != target && ++steps < 1000)
    area.SetAnchoredPosition(MoveTowards(area.AnchoredPosition(), target, 0.7f));
  EXPECT_LT(steps, 200);
}

TEST_F(RectTransformTest, ChangingOnePropertyKeepsTheOthers) {
  Open(
      R"({"name": "Box", "components": [{"type": "RectTransform", "Left": 10, "Right": 10, "Top": 0, "Height": 100, "Pivot": [0.5, 1]}]})");
  RectTransform& area = Part<RectTransform>("Box");
  // Position and size keep their numbers while the anchors move to the lower edge, so the box
  // hangs by its top pivot from y 0 down to -100.
  area.SetAnchors({0, 0}, {1, 0});
  EXPECT_EQ(area.AnchoredPosition(), (Vec2{0, 0}));
  EXPECT_EQ(area.SizeDelta(), (Vec2{-20, 100}));
  ExpectNear(Pixels("Box"), {10, -100, 1060, 100});
  area.SetPivot({0, 0});
  ExpectNear(Pixels("Box"), {0, 0, 1060, 100});  // the pivot now stands where the left anchor is
  // The anchors span the canvas width, so 500 is stored as 500 - 1080 = -580.
  area.SetWidth(500);
  EXPECT_FLOAT_EQ(area.Width(), 500);
  EXPECT_EQ(area.SizeDelta(), (Vec2{-580, 100}));
}

TEST_F(RectTransformTest, ANewParentKeepsThePlaceInTheWorldOrTheAnchoredPosition) {
  Open(R"({"name": "A", "components": [{"type": "RectTransform", "Left": 0, "Top": 0, "Width": 200, "Height": 200}],
           "objects": [{"name": "Box", "components": [{"type": "RectTransform", "Anchors": "top-right", "Position": [-10, -10], "Size": [20, 20]}]}]},
          {"name": "B", "components": [{"type": "RectTransform", "Left": 300, "Bottom": 300, "Width": 400, "Height": 100}]})");
  Object* box = At("Box");
  Vec3 before = box->Position();
  // By default the place in the world is kept, here 190, 1910, and the next frame must not undo
  // that. With false, as below, the anchored position is kept instead and the box moves with the
  // corner of its new parent.
  box->SetParent(At("B"));
  EXPECT_EQ(box->Position(), before);
  Frame::Run();
  EXPECT_EQ(box->Position(), before);
  Part<RectTransform>("Box").SetAnchoredPosition({-10, -10});
  // The upper right corner of B is at 700, 400.
  EXPECT_EQ(box->Position(), (Vec3{690, 390, 0}));
  box->SetParent(At("A"), false);
  EXPECT_EQ(Part<RectTransform>("Box").AnchoredPosition(), (Vec2{-10, -10}));
  EXPECT_EQ(box->Position(), (Vec3{190, 1910, 0}));
}

TEST_F(RectTransformTest, TurnedAndScaledElementsKeepTheirCorners) {
  Open(
      R"({"name": "Box", "turn": [0, 0, 90], "scale": 2, "components": [{"type": "RectTransform", "Size": [100, 50], "Pivot": [0, 0]}]})");
  auto corners = Part<RectTransform>("Box").WorldCorners();
  // This corner lies 100 units right of the pivot; doubled and turned by 90 degrees it ends 200
  // above 540, 960. The box then covers x 440 to 540, which includes 500 but not 560.
  EXPECT_NEAR(corners[3].x, 540, 0.01f);  // the lower right corner went up
  EXPECT_NEAR(corners[3].y, 1160, 0.01f);
  EXPECT_TRUE(Part<RectTransform>("Box").ContainsScreenPoint({500, 1100}));
  EXPECT_FALSE(Part<RectTransform>("Box").ContainsScreenPoint({560, 1100}));
}

TEST_F(RectTransformTest, ATemplateBelowAnElementLeavesItsSizeAlone) {
  Open(R"({"name": "Page", "components": [{"type": "RectTransform", "Anchors": "stretch"}],
           "objects": [{"name": "Button", "template": "ui/button"}]})");
  ExpectNear(Pixels("Page"), {0, 0, 1080, 1920});
}

}  // namespace
