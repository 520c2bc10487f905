#pragma once

#include "Common.h"

namespace engine {
class Image;
}

// Puts a picture into an image, which is off while it has none.
class ImageAdaptorSprite : public Component {
 public:
  Ref<engine::Image> View;
  bool FitsAspect = true;  // "Enabled" in content: an AspectRatioFitter beside the image gets longer / shorter side

  void SetSprite(Texture* sprite);

  static void Describe(Type<ImageAdaptorSprite>& type);
};
