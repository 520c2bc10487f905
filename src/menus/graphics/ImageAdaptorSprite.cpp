/*
 * Sets the picture and switches the image with it; the fitter's ratio changes only for a picture
 * and with FitsAspect on.
 */
#include "menus/graphics/ImageAdaptorSprite.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

void ImageAdaptorSprite::SetSprite(Texture* sprite) {
  View->SetEnabled(sprite != nullptr);
  View->Sprite = sprite;
  auto* fitter = sprite && FitsAspect ? View->Get<engine::AspectRatioFitter>() : nullptr;
  if (!fitter) return;
  int width = sprite->Width(), height = sprite->Height();
  // Both 1024 x 512 and 512 x 1024 give 2; a shorter side of 0 counts as 1.
  fitter->Ratio = float(std::max(width, height)) / float(std::max(std::min(width, height), 1));
}

void ImageAdaptorSprite::Describe(Type<ImageAdaptorSprite>& type) {
  type.Field("View", &ImageAdaptorSprite::View);
  type.Field("Enabled", &ImageAdaptorSprite::FitsAspect);
  type.Operation("SetSprite", &ImageAdaptorSprite::SetSprite);
}
