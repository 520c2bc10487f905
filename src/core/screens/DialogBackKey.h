#pragma once

#include "Common.h"

// The Escape key, which is a phone's way back, within a dialog. Of several that lie on each other only the top one
// hears it.
class DialogBackKey : public Component {
 public:
  SceneEvent<> BackEvent;

  static void Describe(Type<DialogBackKey>& type) { type.Field("BackEvent", &DialogBackKey::BackEvent); }

 protected:
  void OnFrame() override;
};
