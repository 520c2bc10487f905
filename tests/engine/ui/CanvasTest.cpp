/*
 * Builds small canvases from JSON and checks what comes out of Drawing, the list of filled meshes
 * in the order they are drawn, and what Ui::At finds at a point. The tests cover order, fading,
 * clipping, the shape of bordered and partly filled images, and when a mesh is filled again.
 * Drawing and touch are checked side by side in several tests, because what is hidden or cut off
 * must not be hit either. Changes often show in the next Drawing without a frame in between;
 * destroying an object needs one.
 */
#include "engine/render/resources/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tests/engine/ui/UiTest.h"

namespace {

class CanvasTest : public UiTest {
 protected:
  // Names of what is drawn, in order.
  static std::string Drawn() {
    std::string names;
    for (const Canvas::Drawn& drawn : Drawing()) names += (names.empty() ? "" : " ") + drawn.Source->Self()->Name;
    return names;
  }
  // The alpha is the top byte of the packed colour, so 0x80 reads as 128 / 255, about 0.5. Only
  // the first corner is looked at. What isn't drawn gives 0, the same as something wholly faded.
  static float AlphaOf(std::string_view name) {
    for (const Canvas::Drawn& drawn : Drawing())
      if (drawn.Source->Self()->Name == name) return float(drawn.Vertices[0].Color >> 24) / 255;
    return 0;
  }
};

TEST_F(CanvasTest, LaterSiblingsAreDrawnOnTopOfEarlierOnesAndTheirChildren) {
  Open(
      R"({"name": "A", "components": [{"type": "Image"}], "objects": [{"name": "A1", "components": [{"type": "Image"}]}]},
          {"name": "B", "components": [{"type": "Image"}]},
          {"name": "Off", "active": false, "components": [{"type": "Image"}]},
          {"name": "C", "components": [{"type": "Image", "enabled": false}], "objects": [{"name": "C1", "components": [{"type": "Image"}]}]})");
  // An inactive object is left out, but C only has its image switched off, and its child is drawn
  // all the same.
  EXPECT_EQ(Drawn(), "A A1 B C1");
  // A takes its child along to the end. Off, once active, appears at its own place between B and
  // C.
  At("A")->MoveToEnd();
  At("Off")->SetActive(true);
  EXPECT_EQ(Drawn(), "B Off C1 A A1");
  Object::Destroy(At("B"));
  // Destroyed objects last until the frame ends, so B would still be drawn without this.
  Frame::Run();
  EXPECT_EQ(Drawn(), "Off C1 A A1");
}

TEST_F(CanvasTest, ASubCanvasThatIsOffHidesWhatStandsBelowItAndLeavesItActive) {
  Open(
      R"({"name": "View", "components": [{"type": "Canvas"}, {"type": "Image"}], "objects": [{"name": "In", "components": [{"type": "Image"}]}]})");
  EXPECT_EQ(Drawn(), "View In");
  Part<Canvas>("View").SetEnabled(false);
  // The image on the canvas object itself disappears too, not only those below. It is the drawing
  // and the touch that stop: the child stays active and gets no OnDisable from this.
  EXPECT_EQ(Drawn(), "");
  EXPECT_TRUE(At("In")->Active());
  EXPECT_EQ(Ui::At({540, 960}), nullptr);
  Part<Canvas>("View").SetEnabled(true);
  EXPECT_EQ(Ui::At({540, 960}), At("In"));
}

TEST_F(CanvasTest, GroupsFadeEverythingBelowThem) {
  Open(R"({"name": "Outer", "components": [{"type": "CanvasGroup", "Alpha": 0.5}], "objects": [
            {"name": "Box", "components": [{"type": "Image", "Color": "#FFFFFF80"}]},
            {"name": "Inner", "components": [{"type": "CanvasGroup", "Alpha": 0.5}, {"type": "Image"}]},
            {"name": "Free", "components": [{"type": "CanvasGroup", "Alpha": 0.8, "IgnoreParents": true}, {"type": "Image"}]}]})");
  // Alphas multiply on the way down: half of 0x80 is about 0.25, and so is 0.5 of the outer group
  // times 0.5 of the inner one. Free leaves out its parents and keeps 0.8.
  EXPECT_NEAR(AlphaOf("Box"), 0.25f, 0.01f);
  EXPECT_NEAR(AlphaOf("Inner"), 0.25f, 0.01f);
  EXPECT_NEAR(AlphaOf("Free"), 0.8f, 0.01f);
  Part<CanvasGroup>("Outer").Alpha = 0;
  // At an alpha of 0 the images are dropped from the list rather than drawn invisibly. Free
  // doesn't take part in the fading and stays.
  EXPECT_EQ(Drawn(), "Free");
}

TEST_F(CanvasTest, MasksCutOffAndIntersect) {
  Open(
      R"({"name": "Mask", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0, "Width": 200, "Height": 200}, {"type": "RectMask"}], "objects": [
            {"name": "Inside", "components": [{"type": "RectTransform", "Left": 10, "Bottom": 10, "Width": 50, "Height": 50}, {"type": "Image"}]},
            {"name": "Outside", "components": [{"type": "RectTransform", "Left": 210, "Bottom": 0, "Width": 50, "Height": 50}, {"type": "Image"}]},
            {"name": "Across", "components": [{"type": "RectTransform", "Left": 150, "Bottom": 0, "Width": 100, "Height": 100}, {"type": "Image"}, {"type": "RectMask"}],
             "objects": [{"name": "Deep", "components": [{"type": "RectTransform", "Left": -100, "Bottom": 0, "Width": 1000, "Height": 20}, {"type": "Image"}]}]}]})");
  // Outside begins at 210, past the mask's edge at 200, and is not drawn at all.
  EXPECT_EQ(Drawn(), "Inside Across Deep");
  std::vector<Canvas::Drawn> drawn = Drawing();
  // Wholly inside the mask, so it needs no clipping.
  EXPECT_FALSE(drawn[0].Clip);
  // Its own mask cuts only what is below it; the image itself is cut by the outer one alone.
  EXPECT_EQ(drawn[1].Clip, (Rect{0, 0, 200, 200}));
  // Across runs from 150 to 250 and the outer mask ends at 200, which leaves 150 to 200 for what
  // is below both.
  EXPECT_EQ(drawn[2].Clip, (Rect{150, 0, 50, 100}));
  // Both Outside and Across cover this point, but the mask cuts them off there.
  EXPECT_EQ(Ui::At({220, 10}), nullptr);
  EXPECT_EQ(Ui::At({160, 10}), At("Deep"));
}

TEST_F(CanvasTest, OnlyWhatChangedIsFilledAnew) {
  // Static because a class inside a function can't use the function's ordinary variables.
  static int filled;
  struct Counted : Graphic {
    void FillMesh(CanvasMesh& mesh) override { ++filled, mesh.AddQuad(Area()->Rect(), Color); }
    static void Describe(Type<Counted>& type) { type.Base<Graphic>(); }
  };
  Types::Add<Counted>();
  Open(
      R"({"name": "Box", "components": [{"type": "Counted"}]}, {"name": "Number", "components": [{"type": "Text", "Text": "1"}]})");
  // The first frames fill everything once; the count starts after that.
  Frame::Run(3);
  filled = 0;
  Frame::Run(5);
  Part<Text>("Number").SetNumber(2);
  Frame::Run(5);
  // The number has changed, but the box beside it must not be filled again for that.
  EXPECT_EQ(filled, 0);
  Part<Graphic>("Box").Color = Color::Black;
  Frame::Run(5);
  // One change costs one filling, however many frames follow. The same holds for a new size below.
  EXPECT_EQ(filled, 1);
  Part<RectTransform>("Box").SetSizeDelta({-10, 0});
  Frame::Run(5);
  EXPECT_EQ(filled, 2);
}

TEST_F(CanvasTest, WhatMovesRightBeforeDrawingIsDrawnThereInTheSameFrame) {
  Open(
      R"({"name": "Pointer", "components": [{"type": "RectTransform", "Width": 10, "Height": 10}, {"type": "Image"}]})");
  int hook = Frame::BeforeDraw.Add(nullptr, [] {
    Scenes::FindObject("Pointer")->SetPosition({float(Clock::Frame()), 50, 0});
  });
  Frame::Run();
  Frame::Run();
  // The hook puts the frame's own number into x, so a drawing that lags by one frame would be off
  // by 1.
  EXPECT_FLOAT_EQ(Drawing()[0].Bounds().Center().x, float(Clock::Frame()));
  // Later scenes have no Pointer for the hook to move.
  Frame::BeforeDraw.Remove(hook);
}

TEST_F(CanvasTest, PicturesWithBordersKeepThemAtEverySize) {
  Open(
      R"({"name": "Panel", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0, "Width": 100, "Height": 60}, {"type": "Image"}]})");
  auto picture = Texture::Create({40, 40});
  // Left, bottom, right, top: at 100 x 60 the parts meet at 10 and 100 - 8 = 92 across, and at 5
  // and 60 - 12 = 48 up.
  picture->Border = {10, 5, 8, 12};
  Image& image = Part<Image>("Panel");
  image.Sprite = picture.get();
  struct Case {
    Vec2 Size;
    std::vector<float> Across, Up;  // where the parts meet
    ImageFill Fill;
    float Amount;
  };
  // The fill is named after the way it grows, so Left at 0.05 shows the last 5 units, which lie
  // within the right border, and Down at 0.5 the upper half. At a width of 9 the borders of 10 and
  // 8 shrink by half to 5 and 4.
  const Case cases[] = {
      {{100, 60}, {0, 10, 92, 100}, {0, 5, 48, 60}, ImageFill::Right, 1},
      {{9, 60}, {0, 5, 9}, {0, 5, 48, 60}, ImageFill::Right, 1},  // the borders shrink together where they don't fit
      {{100, 60}, {0, 10, 50}, {0, 5, 48, 60}, ImageFill::Right, 0.5f},
      {{100, 60}, {95, 100}, {0, 5, 48, 60}, ImageFill::Left, 0.05f},
      {{100, 60}, {0, 10, 92, 100}, {30, 48, 60}, ImageFill::Down, 0.5f},
  };
  for (const Case& each : cases) {
    Part<RectTransform>("Panel").SetSizeDelta(each.Size);
    // Keeps the lower left corner at 0, 0, so that the corners can be read as distances from it.
    At("Panel")->SetPosition({each.Size.x / 2, each.Size.y / 2, 0});
    image.Fill = each.Fill;
    image.FillAmount = each.Amount;
    // Neighbouring parts share their edges; a set keeps each edge once and in rising order.
    std::set<float> across, up;
    std::vector<Canvas::Drawn> drawn = Drawing();
    for (const CanvasVertex& vertex : drawn[0].Vertices)
      across.insert(std::round(vertex.Position.x)), up.insert(std::round(vertex.Position.y));
    EXPECT_EQ(std::vector(across.begin(), across.end()), each.Across);
    EXPECT_EQ(std::vector(up.begin(), up.end()), each.Up);
  }
}

TEST_F(CanvasTest, FilledPicturesShowTheirPart) {
  Open(
      R"({"name": "Ring", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0, "Width": 200, "Height": 100}, {"type": "Image", "Fill": "Around"}]})");
  Image& image = Part<Image>("Ring");
  struct Case {
    float Amount;
    bool Clockwise;
    Rect Bounds;
  };
  // The fill starts at the top and turns about the middle at 100, 50: a clockwise quarter is the
  // upper right one. Three quarters already touch all four sides, so their bounds are the whole
  // picture, and an amount of 3 counts as full.
  for (const Case& each :
       {Case{0.25f, true, {100, 50, 100, 50}}, Case{0.25f, false, {0, 50, 100, 50}},
        Case{0.5f, true, {100, 0, 100, 100}}, Case{0.75f, true, {0, 0, 200, 100}}, Case{3, true, {0, 0, 200, 100}}}) {
    image.FillAmount = each.Amount;
    image.Clockwise = each.Clockwise;
    ExpectNear(Drawing()[0].Bounds(), each.Bounds);
  }
  image.FillAmount = 0;
  EXPECT_TRUE(Drawing().empty());
  // Not a number fails every comparison, so it would slip past a plain check for 0 or less.
  image.FillAmount = NAN;
  EXPECT_TRUE(Drawing().empty());
}

TEST_F(CanvasTest, AWorldCanvasIsMeasuredInItsOwnPlane) {
  Scenes::Open(R"({"objects": [{"name": "Canvas", "at": [3, 2, 10], "turn": [0, 90, 0], "scale": 0.01, "components": [
                    {"type": "RectTransform", "Size": [200, 100]}, {"type": "Canvas", "Mode": "World"}],
                   "objects": [{"name": "Bar", "components": [{"type": "RectTransform", "Left": 0, "Top": 0, "Width": 100, "Height": 20}, {"type": "Image"}]}]}]})");
  // Measured from the canvas's middle in its own units, before place, turn and scale: 200 x 100
  // reaches from -100 to 100 and from -50 to 50, and the bar hangs from the top left corner.
  ExpectNear(Drawing()[0].Bounds(), {-100, 30, 100, 20});
  // The bar's middle is at -50, 40, which the scale makes -0.5, 0.4. The quarter turn sends the
  // canvas's left towards +z, hence 10 + 0.5 and 2 + 0.4.
  EXPECT_NEAR(Distance(At("Bar")->Position(), Vec3{3, 2.4f, 10.5f}), 0, 0.001f);
}

TEST_F(CanvasTest, CanvasesStandInTheirOrder) {
  Scenes::Open(R"({"objects": [
    {"name": "Top", "components": [{"type": "Canvas", "SortOrder": 5}], "objects": [{"name": "T", "components": [{"type": "Image"}]}]},
    {"name": "Low", "components": [{"type": "Canvas", "Mode": "Camera", "SortOrder": 9}], "objects": [{"name": "L", "components": [{"type": "Image"}]}]},
    {"name": "Mid", "components": [{"type": "Canvas"}], "objects": [{"name": "M", "components": [{"type": "Image"}]}]}]})");
  // The camera canvas comes last in spite of its 9: the order counts among canvases of the same
  // mode.
  EXPECT_EQ(Ui::AllAt({540, 960}), (std::vector<Object*>{At("T"), At("M"), At("L")}));
  Part<Canvas>("Mid").SortOrder = 6;
  EXPECT_EQ(Ui::At({540, 960}), At("M"));
}

}  // namespace
