#pragma once

#include "Common.h"

// Makes the button or toggle on the same object click.
class ButtonClickSound : public Component {
 public:
  Ref<AudioClip> CustomClick;  // none: the game's usual click
  bool Disabled = false;

  static void Describe(Type<ButtonClickSound>& type);

 protected:
  void OnStart() override;

 private:
  void OnClick();
};

// Makes every button of its scene click as soon as it is touched.
class GlobalClickUISound : public Component {
 public:
  Ref<AudioClip> ClickClip;

  static void Describe(Type<GlobalClickUISound>& type);

 protected:
  void OnFrame() override;
};
