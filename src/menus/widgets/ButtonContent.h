#pragma once

#include "Common.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// The picture and the words of the button on the same object, for the code that owns it.
class ButtonContent : public Component {
 public:
  Ref<engine::Image> IconView;
  Ref<engine::Text> TextView;

  engine::Button* GetButton();
  void SetIcon(Texture* sprite);
  void SetText(std::string_view text);

  static void Describe(Type<ButtonContent>& type);

 private:
  Ref<engine::Button> _button;
};
