/*
 * Switching it on lays SlotPointer over the slot and aims both the pointer and the cutout of the
 * base class at it. Each tap then comes to OnSlotTapped, which either asks again or hides the
 * canvas.
 */
#include "menus/tutorials/ShotgunLevelTutorial.h"

#include "engine/ui/RectTransform.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/tutorials/SlotLesson.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerLoadoutSlotView.h"
#include "player/controls/PlayerLoadoutView.h"

void ShotgunLevelTutorial::OnEnable() {
  TutorialCanvas->Show();
  PlayerLoadoutSlotView* view = GameCanvas->Controls()->LoadoutView->FindView(SlotIndex);
  if (!view) return;
  const engine::RectTransform& slot = *engine::RectTransform::Of(view->Self());
  // As the slot's child it moves along with the slot, and the pointer and the cutout, which copy
  // its place every late frame, follow.
  SlotPointer->Self()->SetParent(slot.Self(), false);
  SlotPointer->SetAnchoredPosition({0, 12.5f});
  SlotPointer->Self()->SetLocalScale(Vec3::One);
  // Leaves a margin around the slot: one of 100 by 80 gets a pointer area of 130 by 140.
  SlotPointer->SetWidth(slot.Width() + 30);
  SlotPointer->SetHeight(slot.Height() + 60);
  AskForTap();
  ShowCutout(SlotPointer.Get());
}

void ShotgunLevelTutorial::AskForTap() {
  ShowPointer(SlotPointer.Get(), [this] { OnSlotTapped(); });
}

void ShotgunLevelTutorial::OnSlotTapped() {
  // The tap has already put the pointer away, so asking again means showing it anew. A slot whose
  // weapon can't be selected ends the lesson, which would otherwise ask for ever.
  if (!SlotLesson::Take(*Player, SlotIndex) && SlotLesson::CanHave(*Player, SlotIndex)) return AskForTap();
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
