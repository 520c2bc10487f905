#pragma once

#include "Common.h"
#include "engine/ui/Image.h"

// Tints everything but its own rectangle: a spotlight on one control. It stops no touches.
class CutoutImage : public engine::Image {
 public:
  float Strength = 0.6f;  // times its colour's opacity
  float Softness = 40;    // canvas units from its edge to the full tint

  CutoutImage() { TakesTouches = false; }
  void FillMesh(engine::CanvasMesh& mesh) override;

  static void Describe(Type<CutoutImage>& type);
};
