#pragma once

#include "Common.h"

namespace engine {
class RawImage;
}

// Puts a texture into a raw image, which is off while it has none. An AspectRatioFitter beside the image gets the
// texture's shorter side / its longer one.
class ImageAdaptor : public Component {
 public:
  Ref<engine::RawImage> View;

  void SetImage(Texture* texture);

  static void Describe(Type<ImageAdaptor>& type);
};
