#pragma once

#include "menus/widgets/CanvasGroupFader.h"

// Flashes something over an image: it is there at once, and fades after a second.
class ImageHighlight : public Component {
 public:
  Ref<CanvasGroupFader> Fader;

  void Highlight() {
    Fader->ShowForce();
    Fader->HideDelay(1);
  }

  static void Describe(Type<ImageHighlight>& type) {
    type.Field("Fader", &ImageHighlight::Fader);
    type.Operation("Highlight", &ImageHighlight::Highlight);
  }
};
