#pragma once

#include "items/wallet/CurrencyTypes.h"

class CanvasGroupFader;
class EquipmentScreen;
class ItemDataSO;
class LocationsScreen;
class SceneLoaderController;
class StoreScreen;
class VisibilityController;
namespace Vask::TabMenu {
class TabMenu;
}

// Runs the menu: fades it in, does what the scene before it asked for, and leads from one of its pages to another.
class MainMenuController : public Component {
 public:
  static constexpr const char* OpenEquipmentRequestKey = "mainmenu_open_equip";  // in RuntimeData

  Ref<SceneLoaderController> Loader;  // every level is started through it
  Ref<CanvasGroupFader> StartFader;   // covers the screen until the menu has started
  Ref<Vask::TabMenu::TabMenu> Tabs;
  Ref<VisibilityController> TabsVisibility;  // for pages that need the bar's room
  Ref<::LocationsScreen> LocationsScreen;
  Ref<::StoreScreen> StoreScreen;
  Ref<::EquipmentScreen> EquipmentScreen;
  SceneEvent<> StartEvent;

  void ShowDefaultScreen();  // the missions
  void SelectRecommendedSideMission();
  void ShowStore();
  void ShowStore(GamePurchases::CurrencyTypes currency);  // where that is sold; "ShowStoreAt" for scenes
  void ShowEquipment();
  void ShowEquipment(ItemDataSO* item);  // where that is sold; "ShowEquipmentAt" for scenes
  static void RequestOpenEquipment();    // the next menu opens on the equipment

  static void Describe(Type<MainMenuController>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { StartRoutine(StartIE()); }

 private:
  Routine StartIE();
};
