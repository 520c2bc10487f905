/*
 * Sets the texture and, if there is one, the fitter's ratio, which otherwise stays as it was.
 */
#include "menus/graphics/ImageAdaptor.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

void ImageAdaptor::SetImage(Texture* texture) {
  View->SetEnabled(texture != nullptr);
  View->Texture = texture;
  auto* fitter = texture ? View->Get<engine::AspectRatioFitter>() : nullptr;
  if (!fitter) return;
  int width = texture->Width(), height = texture->Height();
  // Both 1024 x 512 and 512 x 1024 give 0.5; the 1 keeps an empty texture from dividing by 0.
  fitter->Ratio = float(std::min(width, height)) / float(std::max({width, height, 1}));
}

void ImageAdaptor::Describe(Type<ImageAdaptor>& type) {
  type.Field("View", &ImageAdaptor::View);
  type.Operation("SetImage", &ImageAdaptor::SetImage);
}
