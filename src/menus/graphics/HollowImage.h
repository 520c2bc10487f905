#pragma once

#include "Common.h"
#include "engine/ui/Image.h"

// An image with a rectangular hole that lets touches through: dims the screen and leaves one control usable. Its
// picture is stretched as a whole, without borders and without filling.
class HollowImage : public engine::Image {
 public:
  Rect Hole() const { return {_left, _bottom, 1 - _right - _left, 1 - _top - _bottom}; }  // fractions of the picture
  void SetHole(Rect hole);  // cut to the picture; a side below 0 counts backwards

  void FillMesh(engine::CanvasMesh& mesh) override;
  bool AcceptsTouch(Vec2 pixel) const override;
  static void Describe(Type<HollowImage>& type);

 protected:
  void OnValidate() override;

 private:
  float _left = 0, _right = 1, _top = 1, _bottom = 0;  // the hole's distances from the edges, as fractions
};
