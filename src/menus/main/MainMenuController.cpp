#include "menus/main/MainMenuController.h"

#include "core/save/RuntimeData.h"
#include "core/screens/TabMenu.h"

void MainMenuController::Describe(Type<MainMenuController>& type) {
  type.Field("EquipmentScreen", &MainMenuController::EquipmentScreen);
  type.Operation("ShowEquipment", &MainMenuController::ShowEquipment);
}

void MainMenuController::ShowEquipment() { EquipmentScreen->ShowTab(); }
void MainMenuController::RequestOpenEquipment() { RuntimeData::Update(OpenEquipmentRequestKey, true); }

Routine MainMenuController::StartIE() {
  co_await NextFrame();
  if (!RuntimeData::GetValue(OpenEquipmentRequestKey, false)) co_return;
  RuntimeData::Remove(OpenEquipmentRequestKey);
  ShowEquipment();
}
