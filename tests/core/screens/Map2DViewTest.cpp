/*
 * Drives the map by simulated fingers and wheel and checks its scale, its position and its
 * markers. OpenMap builds a picture within a masked viewport; the tests then compare the screen
 * position of one marker, Harbour, before and after a gesture, which shows movement and zoom at
 * once. Gestures are given in pixels, positions within the picture in canvas units, two to a
 * pixel.
 */
#include "core/screens/Map2DView.h"

#include "tests/engine/ui/UiTest.h"

using namespace Vask::Map2DView;

namespace {

// A screen on which a canvas unit is half a pixel, and a map of 1080 x 1000 units on it.
struct Map2DTest : UiTest {
  // Both arguments are pieces of JSON: members of the picture's RectTransform, and further members
  // of the content root, which have to begin with a comma.
  void OpenMap(const std::string& picture, const std::string& root = "") {
    Screen::SetSize(540, 960);
    Open(
        R"({"name": "Map", "components": [
          {"type": "RectTransform", "Width": 1080, "Height": 1000}, {"type": "RectMask"},
        {"type": "Map2DContentRoot", "MapView": "Picture")" +
        root + R"(},
        {"type": "Map2DControl", "Scroll": "."}, {"type": "Map2DView", "ContentRoot": "."}],
      "objects": [{"name": "Picture", "components": [{"type": "RectTransform", )" +
        picture + R"(}, {"type": "RawImage"}], "objects": [
        {"name": "Harbour", "components": [
            {"type": "RectTransform", "Position": [100, 200], "Width": 20, "Height": 20}]}]}]})");
    Part<Map2DControl>("Map").ClickEvent.Add(nullptr, [this] { ++Clicks; });
  }
  static Map2DContentRoot& Root() { return Part<Map2DContentRoot>("Map"); }
  static Vec2 Pixel(std::string_view name) { return Part<RectTransform>(name).ScreenRect().Center(); }
  static void ExpectAt(Vec2 at, Vec2 wanted) {
    EXPECT_NEAR(at.x, wanted.x, 0.01);
    EXPECT_NEAR(at.y, wanted.y, 0.01);
  }
  int Clicks = 0;
};

TEST_F(Map2DTest, ThePictureCoversTheViewport) {
  struct Case {
    const char *Picture, *Root;
    float Wanted, Scale;
  };
  // Filling takes the larger of 1080 / Width and 1000 / Height as the least scale: 400 x 800 gives
  // 2.7 and 1.25, so 2.7. Without ClampFilled the smaller one is enough, 1.25, and the whole
  // picture is seen. The first three cases have room to spare, so the wanted scale is merely held
  // between 1 and 2.
  for (auto [picture, root, wanted, scale] :
       {Case{"\"Width\": 2000, \"Height\": 1500", "", 1.5f, 1.5f},
        {"\"Width\": 2000, \"Height\": 1500", "", 5, 2},
        {"\"Width\": 2000, \"Height\": 1500", "", 0.1f, 1},
        {"\"Width\": 400, \"Height\": 800", "", 1, 2.7f},  // beyond MaxScale, to fill the width
        {"\"Width\": 1600, \"Height\": 400", "", 1, 2.5f},
        {"\"Width\": 400, \"Height\": 800", ", \"ClampFilled\": false", 1, 1.25f},
        {"\"Width\": 900, \"Height\": 400", ", \"ClampFilled\": false", 1, 1.2f}}) {
    OpenMap(picture, format("{}, \"StartScale\": {}", root, wanted));
    EXPECT_FLOAT_EQ(Root().ScaleValue, scale) << picture << root;
  }
  Root().MoveTo({300, 300});  // nothing is hidden: it stays in the middle
  ExpectAt(Part<RectTransform>("Picture").AnchoredPosition(), {0, 0});
}

TEST_F(Map2DTest, FollowsTheFingerToItsEdge) {
  OpenMap("\"Width\": 2000, \"Height\": 1500");
  Vec2 harbour = Pixel("Harbour");
  Press({270, 480}), Move({300, 520}), Release();
  ExpectAt(Pixel("Harbour"), harbour + Vec2{30, 40});
  EXPECT_EQ(Clicks, 0);
  // 400 pixels are 800 units, more than the 460 that the picture reaches beyond the viewport on
  // one side, so it stops at its edge.
  Press({100, 480}), Move({500, 480}), Release();
  EXPECT_FLOAT_EQ(Part<RectTransform>("Picture").AnchoredPosition().x, (2000 - 1080) / 2);
  Tap({270, 480});
  // The two drags before it didn't count as clicks.
  EXPECT_EQ(Clicks, 1);
}

TEST_F(Map2DTest, TwoFingersZoomAboutTheirMiddle) {
  OpenMap("\"Width\": 2000, \"Height\": 1500");
  Vec2 harbour = Pixel("Harbour");
  // The fingers stand 100 pixels apart around the harbour and then 150, hence a scale of 1.5 with
  // the harbour in its place.
  Press(harbour + Vec2{-50, 0}, 1), Press(harbour + Vec2{50, 0}, 2);
  Input::MoveTo(1, harbour + Vec2{-75, 0});
  Move(harbour + Vec2{75, 0}, 2);
  EXPECT_NEAR(Root().ScaleValue, 1.5f, 0.001);
  ExpectAt(Pixel("Harbour"), harbour);
  Input::MoveTo(1, harbour + Vec2{-65, 8});  // both go on together: the map goes with them, not twice as far
  Move(harbour + Vec2{85, 8}, 2);
  ExpectAt(Pixel("Harbour"), harbour + Vec2{10, 8});
  Release(1), Release(2);
  EXPECT_EQ(Clicks, 0);

  // The viewport covers the pixels from 230 to 730 in height, so 20 misses it.
  Input::MoveTo(0, {20, 20});  // outside: the wheel isn't meant for the map
  Input::TurnWheel(1);
  Frame::Run();
  EXPECT_NEAR(Root().ScaleValue, 1.5f, 0.001);
  Input::MoveTo(0, {270, 480});
  Input::TurnWheel(1);
  Frame::Run();
  // One notch adds a tenth of the present scale: 1.5 + 0.15.
  EXPECT_NEAR(Root().ScaleValue, 1.65f, 0.001);
}

TEST_F(Map2DTest, MarkersAreSetAtThePresentZoom) {
  OpenMap("\"Width\": 2000, \"Height\": 1500", ", \"StartScale\": 2");
  // Positions within the picture grow with the zoom: what was laid out at 100, 200 stands at twice
  // that.
  ExpectAt(Part<RectTransform>("Harbour").AnchoredPosition(), {200, 400});
  auto* point = Object::Create("Depot")->Add<Map2DPoint>();
  auto& map = Part<Map2DView>("Map");
  // The place is given for scale 1 and converted by the map, so callers needn't know the zoom.
  EXPECT_EQ(map.AddPoint(point, {-30, 50}), point);
  ExpectAt(point->GetPosition(), {-60, 100});
  EXPECT_EQ(point->Self()->Parent(), At("Picture"));
  map.RemovePoint(point);
  // The marker is let go, not destroyed: it can still be asked here.
  EXPECT_FALSE(point->Map || point->Self()->Parent());
}

}  // namespace
