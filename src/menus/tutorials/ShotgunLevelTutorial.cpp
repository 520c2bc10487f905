#include "menus/tutorials/ShotgunLevelTutorial.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/ui/RectTransform.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerLoadoutSlotView.h"
#include "player/controls/PlayerLoadoutView.h"

void ShotgunLevelTutorial::OnEnable() {
  TutorialCanvas->Show();
  PlayerLoadoutSlotView* view = GameCanvas->Controls()->LoadoutView->FindView(SlotIndex);
  if (!view) return;
  const engine::RectTransform& slot = *engine::RectTransform::Of(view->Self());
  SlotPointer->Self()->SetParent(slot.Self(), false);
  SlotPointer->SetAnchoredPosition({0, 12.5f});
  SlotPointer->Self()->SetLocalScale(Vec3::One);
  SlotPointer->SetWidth(slot.Width() + 30);
  SlotPointer->SetHeight(slot.Height() + 60);
  ShowPointer(SlotPointer.Get(), [this] { OnSlotTapped(); });
  ShowCutout(SlotPointer.Get());
}

void ShotgunLevelTutorial::OnSlotTapped() {
  Player->EquipController->SelectWeapon(SlotIndex);
  TutorialCanvas->Hide();
}

void ShotgunLevelTutorial::Describe(Type<ShotgunLevelTutorial>& type) {
  type.Base<TutorialBasedPointer>();
  type.Field("TutorialCanvas", &ShotgunLevelTutorial::TutorialCanvas);
  type.Field("GameCanvas", &ShotgunLevelTutorial::GameCanvas);
  type.Field("Player", &ShotgunLevelTutorial::Player);
  type.Field("SlotIndex", &ShotgunLevelTutorial::SlotIndex);
  type.Field("SlotPointer", &ShotgunLevelTutorial::SlotPointer);
}
