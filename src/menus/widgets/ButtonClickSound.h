#pragma once

#include "Common.h"

namespace engine {
class Button;
}

// Makes the button on the same object click.
class ButtonClickSound : public Component {
 public:
  Ref<AudioClip> CustomClick;  // none: the game's usual click
  bool Disabled = false;

  static void Describe(Type<ButtonClickSound>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void OnClick();

  Ref<engine::Button> _button;
};
