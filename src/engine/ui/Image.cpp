/*
 * Turns a picture, its borders and a fill amount into quads or a sector of triangles. FillMesh
 * first settles the rectangle through DrawingRect, then takes one of three ways: a sector, one
 * quad, or nine pieces. The straight fills don't shrink the pieces but cut them at a limit, so the
 * picture is uncovered and not squeezed. The TakeChanges methods compare their own fields first
 * and then let Graphic compare its own and report.
 */
#include "engine/ui/Image.h"

#include <algorithm>

namespace engine {

using detail::Along;

namespace {

// The part of a picture's piece that lies inside the limits.
void AddCut(CanvasMesh& mesh, const Rect& area, const Rect& uv, const Rect& limits, const Color& color) {
  // The texture is cut in the same proportion as the area: of an area from 0 to 100 with limits
  // that end at 40, uv 0 to 0.4 is shown. Past the return below, the area's sides are above 0, so
  // the divisions hold.
  float left = std::max(area.x, limits.x), right = std::min(area.Right(), limits.Right());
  float bottom = std::max(area.y, limits.y), top = std::min(area.Top(), limits.Top());
  if (left >= right || bottom >= top) return;
  float across = uv.width / area.width, up = uv.height / area.height;
  mesh.AddQuad(
      {left, bottom, right - left, top - bottom}, color,
      {uv.x + (left - area.x) * across, uv.y + (bottom - area.y) * up, (right - left) * across, (top - bottom) * up});
}

// A sector from the top around the middle. Angles are those of a square picture, stretched with it.
void AddSector(CanvasMesh& mesh, const Rect& area, float amount, bool clockwise, const Color& color) {
  // Seven corners are the middle, the top, four corners of the square and the end of the arc; they
  // make up to five triangles.
  mesh.Vertices.reserve(7), mesh.Indices.reserve(15);  // a whole circle's, so that filling it asks for nothing
  auto add = [&](Vec2 part) {
    if (!clockwise) part.x = 1 - part.x;
    mesh.AddVertex({area.x + part.x * area.width, area.y + part.y * area.height}, color, part);
  };
  add({0.5f, 0.5f});
  add({0.5f, 1});
  constexpr Vec2 Corners[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
  // Adding a half makes the count step at the corners' own places: 0.3 gives 1.7, so one corner is
  // passed, the one at 1/8.
  int passed = std::min(4, int(amount * 4 + 0.5f));  // corners stand at 1/8, 3/8, 5/8 and 7/8
  for (int i = 0; i < passed; ++i) add(Corners[i]);
  float angle = amount * 2 * Pi;
  Vec2 direction{std::sin(angle), std::cos(angle)};
  // Dividing by the longer side moves the end from the circle out to the edge of the square. For
  // 0.3 the direction (0.95, -0.31) becomes (0.5, -0.16), which is the point (1, 0.34) of the
  // picture.
  direction = direction / std::max(std::abs(direction.x), std::abs(direction.y)) * 0.5f;
  add(direction + Vec2{0.5f, 0.5f});
  // A sector that runs the other way is mirrored in add, which would turn its triangles over;
  // swapping two corners keeps the winding that AddQuad has too.
  for (int i = 0; i <= passed; ++i) clockwise ? mesh.AddTriangle(0, i + 1, i + 2) : mesh.AddTriangle(0, i + 2, i + 1);
}

}  // namespace

Rect Image::DrawingRect() const {
  Rect rect = Area()->Rect();
  const Texture* picture = MainTexture();
  if (!PreserveAspect || !picture || picture->Width() <= 0 || picture->Height() <= 0 || rect.width <= 0 ||
      rect.height <= 0)
    return rect;
  float ratio = float(picture->Width()) / float(picture->Height());
  Vec2 pivot = Area()->Pivot();
  // A picture wider than the rectangle keeps the full width and loses height, and the pivot shares
  // out what is left over. A 200 x 100 picture in a 100 x 100 rectangle becomes 50 high, and with
  // a pivot of 0.5 it moves up by 25.
  if (ratio > rect.width / rect.height) {
    float height = rect.width / ratio;
    rect.y += (rect.height - height) * pivot.y;
    rect.height = height;
  } else {
    float width = rect.height * ratio;
    rect.x += (rect.width - width) * pivot.x;
    rect.width = width;
  }
  return rect;
}

void Image::FillMesh(CanvasMesh& mesh) {
  Rect rect = DrawingRect();
  float amount = Clamp01(FillAmount);
  if (rect.width <= 0 || rect.height <= 0 || !(amount > 0)) return;
  // A full circle goes on below as a plain rectangle, with its borders; a part of one ignores
  // them.
  if (Fill == ImageFill::Around && amount < 1) return AddSector(mesh, rect, amount, Clockwise, Color);

  Rect limits = rect;
  if (Fill == ImageFill::Right || Fill == ImageFill::Left) limits.width *= amount;
  if (Fill == ImageFill::Up || Fill == ImageFill::Down) limits.height *= amount;
  // Left and Down keep the far edge: at 0.3 of a width of 100 the limits run from 70 to 100.
  if (Fill == ImageFill::Left) limits.x = rect.Right() - limits.width;
  if (Fill == ImageFill::Down) limits.y = rect.Top() - limits.height;

  const Texture* picture = MainTexture();
  Vec4 border = picture ? picture->Border : Vec4();
  // Without a picture the border is zero, so the first test ends the condition before the null
  // pointer is used.
  if (border == Vec4() || picture->Width() <= 0 || picture->Height() <= 0)
    return AddCut(mesh, rect, {0, 0, 1, 1}, limits, Color);

  // Nine parts; where the borders don't fit they shrink together.
  float lows[] = {border.x, border.y}, highs[] = {border.z, border.w};
  float at[2][4], uv[2][4];
  for (int axis : {0, 1}) {
    float start = axis ? rect.y : rect.x, length = Along(rect.Size(), axis);
    float pixels = float(axis ? picture->Height() : picture->Width());
    // Each axis shrinks by itself. Borders of 30 and 30 on a length of 40 get the scale 0.67 and
    // take 20 each, which leaves no middle; such empty pieces are skipped below. The tiny number
    // prevents a division by zero on an axis without borders.
    float scale = std::min(BorderScale, length / std::max(lows[axis] + highs[axis], 1e-6f));
    float places[] = {start, start + lows[axis] * scale, start + length - highs[axis] * scale, start + length};
    float parts[] = {0, lows[axis] / pixels, 1 - highs[axis] / pixels, 1};
    std::copy_n(places, 4, at[axis]);
    std::copy_n(parts, 4, uv[axis]);
  }
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x) {
      Rect area{at[0][x], at[1][y], at[0][x + 1] - at[0][x], at[1][y + 1] - at[1][y]};
      if (area.width <= 0 || area.height <= 0) continue;
      AddCut(mesh, area, {uv[0][x], uv[1][y], uv[0][x + 1] - uv[0][x], uv[1][y + 1] - uv[1][y]}, limits, Color);
    }
}

bool Image::TakeChanges() {
  if (_seen.Differs(PreserveAspect, Fill, FillAmount, Clockwise, BorderScale)) SetVerticesDirty();
  return Graphic::TakeChanges();
}

// Without a picture it has no wish, and Layout::SizeOf may then fall back on the present size.
// Borders of 20 and 30 at a scale of 2 ask for 100.
bool Image::Wishes(int axis, LayoutSize& size) {
  const Texture* picture = MainTexture();
  if (!picture) return false;
  Vec4 border = picture->Border;
  // What is stretched has no size of its own.
  size.Preferred = border == Vec4() ? float(axis ? picture->Height() : picture->Width())
                                    : (axis ? border.y + border.w : border.x + border.z) * BorderScale;
  return true;
}

void Image::SetNativeSize() {
  if (const Texture* picture = MainTexture()) {
    Area()->SetWidth(float(picture->Width()));
    Area()->SetHeight(float(picture->Height()));
  }
}

void Image::Describe(Type<Image>& type) {
  type.Base<Graphic>();
  type.Field("Sprite", &Image::Sprite);
  type.Field("PreserveAspect", &Image::PreserveAspect);
  type.Field("Fill", &Image::Fill);
  type.Field("FillAmount", &Image::FillAmount);
  type.Field("Clockwise", &Image::Clockwise);
  type.Field("BorderScale", &Image::BorderScale);
  type.Operation("SetSprite", &Image::SetSprite);
  type.Operation("SetFillAmount", &Image::SetFillAmount);
  type.Operation("SetNativeSize", &Image::SetNativeSize);
}

bool RawImage::TakeChanges() {
  if (_seen.Differs(Uv)) SetVerticesDirty();
  return Graphic::TakeChanges();
}

void RawImage::Describe(Type<RawImage>& type) {
  type.Base<Graphic>();
  type.Field("Texture", &RawImage::Texture);
  type.Field("Uv", &RawImage::Uv);
}

}  // namespace engine
