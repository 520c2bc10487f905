/*
 * Draws the picture as four bands around a hole and refuses touches inside it. The hole is kept as
 * distances from the four edges, and both the drawing and the touch test work from them.
 */
#include "menus/graphics/HollowImage.h"

using engine::Clamp01;

void HollowImage::Describe(Type<HollowImage>& type) {
  type.Base<Image>();
  type.Field("_left", &HollowImage::_left);
  type.Field("_right", &HollowImage::_right);
  type.Field("_top", &HollowImage::_top);
  type.Field("_bottom", &HollowImage::_bottom);
}

void HollowImage::OnValidate() {
  Image::OnValidate();
  _left = Clamp01(_left);
  _bottom = Clamp01(_bottom);
  // Keeps the hole's width from going below 0: a left of 0.7 cuts a right of 0.5 to 0.3.
  _right = engine::Clamp(_right, 0.f, 1 - _left);
  _top = engine::Clamp(_top, 0.f, 1 - _bottom);
}

void HollowImage::SetHole(Rect hole) {
  const Rect before = Hole();
  _left = Clamp01(std::min(hole.x, hole.Right()));
  _bottom = Clamp01(std::min(hole.y, hole.Top()));
  _right = 1 - Clamp01(std::max(hole.x, hole.Right()));
  _top = 1 - Clamp01(std::max(hole.y, hole.Top()));
  if (Hole() != before) SetVerticesDirty();
}

void HollowImage::FillMesh(engine::CanvasMesh& mesh) {
  const Rect whole = DrawingRect(), hole = Hole();
  // The side bands are only as high as the hole, so no two bands overlap and a half transparent
  // colour stays even.
  const Rect bands[] = {{0, 1 - _top, 1, _top},
                        {0, 0, 1, _bottom},
                        {0, _bottom, _left, hole.height},
                        {1 - _right, _bottom, _right, hole.height}};
  for (const Rect& band : bands)
    mesh.AddQuad({whole.x + band.x * whole.width, whole.y + band.y * whole.height, band.width * whole.width,
                  band.height * whole.height},
                 Color, band);
}

bool HollowImage::AcceptsTouch(Vec2 pixel) const {
  const Rect whole = DrawingRect();
  if (whole.width <= 0 || whole.height <= 0) return true;
  Vec2 point = Area()->FromScreen(pixel);
  // A touch outside the picture counts as one on its nearest edge.
  return !Hole().Contains({Clamp01((point.x - whole.x) / whole.width), Clamp01((point.y - whole.y) / whole.height)});
}
