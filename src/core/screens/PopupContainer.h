#pragma once

#include "Common.h"

// Dialogs are made below it. A scene has one, on a canvas above its menus.
class PopupContainer : public Component {
 public:
  static bool TryGet(PopupContainer*& container);  // false when the scene has none
  static bool HoldsDialog();                       // one is open, whoever has opened it

 protected:
  void OnCreate() override;

 private:
  static Ref<PopupContainer> _instance;
};
