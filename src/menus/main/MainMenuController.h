#pragma once

#include "Common.h"

namespace Vask::TabMenu {
class TabContent;
}

// Does in the menu what the scene before it asked for.
class MainMenuController : public Component {
 public:
  static constexpr const char* OpenEquipmentRequestKey = "mainmenu_open_equip";  // in RuntimeData

  Ref<Vask::TabMenu::TabContent> EquipmentScreen;

  void ShowEquipment();
  static void RequestOpenEquipment();  // the next menu opens on the equipment

  static void Describe(Type<MainMenuController>& type);

 protected:
  void OnStart() override { StartRoutine(StartIE()); }

 private:
  Routine StartIE();
};
