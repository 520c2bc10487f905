/*
 * Brings the menu up behind a fader, then leads from one page to another. OnCreate readies the
 * tabs and covers the screen; StartIE picks the default tab, uncovers it, raises StartEvent and,
 * one frame later, looks in RuntimeData for a request left by RequestOpenEquipment. The Show
 * methods only pass the call on to the page concerned.
 */
#include "menus/main/MainMenuController.h"

#include "core/save/RuntimeData.h"
#include "core/screens/TabMenu.h"
#include "menus/map/LocationsScreen.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "menus/widgets/VisibilityController.h"
#include "missions/loading/SceneLoaderController.h"
#include "missions/scenesave/SceneSaveManager.h"
#include "shop/equipment/EquipmentScreen.h"
#include "shop/store/StoreScreen.h"

using GamePurchases::CurrencyTypes;

void MainMenuController::Describe(Type<MainMenuController>& type) {
  using Self = MainMenuController;
  type.Field("Loader", &Self::Loader);
  type.Field("StartFader", &Self::StartFader);
  type.Field("Tabs", &Self::Tabs);
  type.Field("TabsVisibility", &Self::TabsVisibility);
  type.Field("LocationsScreen", &Self::LocationsScreen);
  type.Field("StoreScreen", &Self::StoreScreen);
  type.Field("EquipmentScreen", &Self::EquipmentScreen);
  type.Field("StartEvent", &Self::StartEvent);
  type.Operation("ShowDefaultScreen", &Self::ShowDefaultScreen);
  type.Operation("SelectRecommendedSideMission", &Self::SelectRecommendedSideMission);
  // ShowStore and ShowEquipment are overloaded, so the cast picks the one that is meant, and each
  // overload gets an operation name of its own.
  type.Operation("ShowStore", static_cast<void (Self::*)()>(&Self::ShowStore));
  type.Operation("ShowStoreAt", static_cast<void (Self::*)(CurrencyTypes)>(&Self::ShowStore));
  type.Operation("ShowEquipment", static_cast<void (Self::*)()>(&Self::ShowEquipment));
  type.Operation("ShowEquipmentAt", static_cast<void (Self::*)(ItemDataSO*)>(&Self::ShowEquipment));
}

void MainMenuController::OnCreate() {
  Tabs->Init();
  Loader->PrepareLoadEvent.Add(this, [] {
    // Instance is read when the load is prepared, not when the handler is added; if there is no
    // manager by then, nothing is saved.
    if (SceneSaveManager::Instance) SceneSaveManager::Instance->Save();
  });
  StartFader->ShowForce();
}

Routine MainMenuController::StartIE() {
  Tabs->SelectDefaultTab();
  StartFader->Hide();
  StartEvent.Raise();
  co_await NextFrame();
  if (!RuntimeData::GetValue(OpenEquipmentRequestKey, false)) co_return;
  // Taken out before it is acted on, so that one request opens the equipment once and not in every
  // later menu.
  RuntimeData::Remove(OpenEquipmentRequestKey);
  ShowEquipment();
}

void MainMenuController::ShowDefaultScreen() { LocationsScreen->ShowTab(); }

void MainMenuController::SelectRecommendedSideMission() {
  LocationsScreen->ShowTab();
  LocationsScreen->SelectRecommendedSideMission();
}

void MainMenuController::ShowStore() { StoreScreen->ShowTab(); }
void MainMenuController::ShowStore(CurrencyTypes currency) { StoreScreen->ShowTab(currency); }
void MainMenuController::ShowEquipment() { EquipmentScreen->ShowTab(); }
void MainMenuController::ShowEquipment(ItemDataSO* item) { EquipmentScreen->OpenShopItem(item); }

void MainMenuController::RequestOpenEquipment() { RuntimeData::Update(OpenEquipmentRequestKey, true); }
