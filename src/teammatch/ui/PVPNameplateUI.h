#pragma once

#include "Common.h"

class HumanoidBodyCanvas;
class PVPPlayerController;
namespace engine {
class Camera;
class Text;
}  // namespace engine

// A fighter's name over his head until the match ends, in the picture as long as he is. It gives way to that of a
// nearer one and to enemies behind it; all other signs over a friend go with it. It stands below his
// PVPPlayerController and moves on to what follows his body's head, where its own place says how high above that it
// floats. The label's object goes with the name: what else is to be seen beside it stands below that.
class PVPNameplateUI : public Component {
 public:
  Ref<PVPPlayerController> Owner;  // none: the one above
  Ref<engine::Text> Label;         // none: the one below
  bool HideLocalPlayer = true;     // the player doesn't see his own
  float FullSizeDistance = 17;     // metres; nearer it becomes smaller and farther larger, so that it reads the same
  Vec2 SizeLimits{0.2f, 2};        // times its own size

  void Bind(PVPPlayerController* owner);

  static void Describe(Type<PVPNameplateUI>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  void Attach();
  bool IsFriend() const;
  bool IsShown() const;
  bool IsInTheWay(const engine::Camera& camera) const;
  bool KeepInPicture(const engine::Camera& camera);

  Ref<HumanoidBodyCanvas> _bodyCanvas;
};
