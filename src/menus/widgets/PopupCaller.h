#pragma once

#include "core/screens/DialogPopup.h"

// Opens a dialog for scene events.
class PopupCaller : public Component {
 public:
  bool OneInstance = false;                   // not while the last one still exists
  AssetReference Reference;                   // the dialog's template
  Ref<Vask::UISystem::DialogPopup> Instance;  // the last one it opened

  void CallReference();
  void Call(std::string_view assetKey);  // another template

  static void Describe(Type<PopupCaller>& type);
};
