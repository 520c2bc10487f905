/*
 * Gives a line and an image with a hole their shapes, then checks the mesh they fill: its bounds,
 * its vertices and the area it covers. For the hole it also asks which object a touch would reach,
 * since drawing and touching have to agree.
 */
#include "menus/graphics/HollowImage.h"
#include "menus/graphics/UILineRenderer.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct MenuGraphicsTest : UiTest {
  // What the triangles cover, in canvas units.
  static float Covered(Graphic& graphic) {
    CanvasMesh mesh;
    graphic.FillMesh(mesh);
    float area = 0;
    for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
      // Half the cross product of two sides is a triangle's area. The absolute value makes the
      // winding irrelevant, and triangles that overlap count twice.
      auto corner = [&](size_t k) { return mesh.Vertices.at(mesh.Indices[i + k]).Position; };
      Vec2 a = corner(1) - corner(0), b = corner(2) - corner(0);
      area += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    return area;
  }
};

TEST_F(MenuGraphicsTest, ALineHasRoundEndsAndNarrowsInItsBends) {
  Open(
      R"({"name": "Line", "components": [{"type": "RectTransform", "Left": 100, "Bottom": 100, "Width": 400, "Height": 200},
           {"type": "UILineRenderer", "thickness": 10}]})");
  auto& line = Part<UILineRenderer>("Line");
  EXPECT_TRUE(Drawing().empty());
  line.SetPositions(std::vector<Vec2>{{0, 0.5f}, {1, 0.5f}});
  LogCatcher log;
  // One point is refused with a message, and the line set before stays for the checks below.
  line.SetPositions(std::vector<Vec2>{{0, 0}});
  EXPECT_TRUE(log.Has("Positions array must have at least 2 elements."));
  Frame::Run();
  // The line runs from 100 to 500 at height 200, and a thickness of 10 reaches 10 to either side
  // and past both ends. The two round ends make one circle of radius 10.
  ExpectNear(Drawing().at(0).Bounds(), {90, 190, 420, 20}, 0.2f);
  EXPECT_NEAR(Covered(line), 400 * 20 + Pi * 100, 4);
  EXPECT_EQ(line.GetLastPosition(), Vec2(400, 100));

  // With scale off the points are canvas units and no longer fractions of the rectangle.
  line.endCaps = line.scale = false;
  line.SetPositions(std::vector<Vec2>{{0, 0}, {100, 0}, {100, 100}, {100, 100}});
  Frame::Run();
  auto vertices = Drawing().at(0).Vertices;
  // At the right angle the full width of 20 shrinks to 20 × 0.707.
  EXPECT_NEAR(Distance(vertices[2].Position, vertices[3].Position), 14.14f, 0.01f);
  EXPECT_TRUE(std::isfinite(Covered(line)));  // with a point twice
}

TEST_F(MenuGraphicsTest, AHoleIsNeitherDrawnNorTouched) {
  Open(R"({"name": "Below", "components": [{"type": "Image"}]},
          {"name": "Shade", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0, "Width": 400, "Height": 200},
            {"type": "HollowImage"}]})");
  auto& shade = Part<HollowImage>("Shade");
  // The whole is 400 × 200 = 80000 and a hole of half by half takes 20000. A negative size means
  // the same hole from its other corner. The last one is cut at the edges to 0.25 by 0.5, so it
  // takes 10000 and needs two bands.
  struct {
    Rect Hole;
    size_t Bands;
    float Covered;
    const char* Touched;
  } cases[] = {{{0, 0, 0, 0}, 1, 80000, "Shade"},
               {{0.25f, 0.25f, 0.5f, 0.5f}, 4, 60000, "Below"},
               {{0.75f, 0.75f, -0.5f, -0.5f}, 4, 60000, "Below"},
               {{0.75f, -1, 2, 1.5f}, 2, 70000, "Shade"}};
  for (auto c : cases) {
    shade.SetHole(c.Hole);
    Frame::Run();
    EXPECT_EQ(Drawing().at(1).Vertices.size(), c.Bands * 4);
    EXPECT_NEAR(Covered(shade), c.Covered, 1);
    EXPECT_EQ(Ui::At({200, 100})->Name, c.Touched);
    EXPECT_EQ(Ui::At({50, 100})->Name, "Shade");
  }
}

}  // namespace
