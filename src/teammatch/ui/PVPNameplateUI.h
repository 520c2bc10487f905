#pragma once

#include "Common.h"

class HumanoidBodyCanvas;
class PVPPlayerController;
namespace engine {
class Text;
}

// A fighter's name overhead until the match ends. It stands below the PVPPlayerController and moves on to what follows
// the body's head, where its own place says how high above that it floats. The label's object goes with the name: what
// else is to be seen beside it stands below that.
class PVPNameplateUI : public Component {
 public:
  Ref<PVPPlayerController> Owner;  // none: the one above
  Ref<engine::Text> Label;         // none: the one below
  bool HideLocalPlayer = true;     // the player doesn't see the own one

  void Bind(PVPPlayerController* owner);

  static void Describe(Type<PVPNameplateUI>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  void Attach();
  bool IsShown() const;

  Ref<HumanoidBodyCanvas> _bodyCanvas;
};
