#pragma once

#include "Common.h"

// The Escape key, which is a phone's way back, within a dialog. Of several that lie on each other only the top one
// hears it, and before the page below.
class DialogBackKey : public Component {
 public:
  SceneEvent<> BackEvent;

  static void Describe(Type<DialogBackKey>& type);

 protected:
  void OnFrame() override;
};
