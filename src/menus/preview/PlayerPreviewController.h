#pragma once

#include "Common.h"

class PlayerPreview;
class PlayerPreviewCamera;

// The door to the menu's soldier and the cameras around him. See templates/menu/stage.
class PlayerPreviewController : public Component {
 public:
  enum class FocusTypes {
    None = 0,
    Fullbody = 1,
    Head = 2,
    Body = 3,
    Legs = 4,
    Boots = 5,
    Weapon = 6,
    WeaponCharm = 7
  };

  Ref<PlayerPreview> Preview;
  Ref<PlayerPreviewCamera> Camera;

  void Init();  // once; its start does it
  void SetFocus(FocusTypes focusType);
  void FocusReset() { SetFocus(FocusTypes::None); }  // back to the scene's own camera

  static void Describe(Type<PlayerPreviewController>& type);

 protected:
  void OnStart() override { Init(); }

 private:
  bool _inited = false;
};
constexpr auto EnumNames(PlayerPreviewController::FocusTypes) {
  return std::to_array<EnumName>({{"None", 0},
                                  {"Fullbody", 1},
                                  {"Head", 2},
                                  {"Body", 3},
                                  {"Legs", 4},
                                  {"Boots", 5},
                                  {"Weapon", 6},
                                  {"WeaponCharm", 7}});
}
