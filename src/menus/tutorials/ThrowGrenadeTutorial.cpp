/*
 * The lesson has two steps, told apart by _locksSwapping. At first the locker and the fader ask
 * for a tap on the grenade's slot; a tap that takes the grenade sets the flag, and from then on
 * OnFrame picks the hints for the throw. Finish undoes both steps and may be called at either,
 * also when the object is switched off.
 */
#include "menus/tutorials/ThrowGrenadeTutorial.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/ui/widgets/Button.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/layout/Followers.h"
#include "menus/tutorials/Hints.h"
#include "menus/tutorials/SlotLesson.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerWeaponSlotView.h"

void ThrowGrenadeTutorial::OnCreate() {
  SlotRepetier->Click.Add(this, &ThrowGrenadeTutorial::OnSlotTapped);
  // The root is switched on only in OnEnable, so the slot may still be hidden while it is looked
  // for.
  if (auto* slot = RightSlotsRoot->GetInChildren<PlayerGrenadeSlotView>(true))
    SlotRepetier->Get<RectTransformRepeater>()->SetOrigin(engine::RectTransform::Of(slot->Self()));
  Player->WeaponController->ShootEvent.Add(this, &ThrowGrenadeTutorial::OnShot);
  if (auto* canvas = Scenes::FindFirst<GameCanvas>()) canvas->Controls()->UpShootButton();
}

void ThrowGrenadeTutorial::OnEnable() {
  RightSlotsRoot->SetActive(true);
  // False matters too: it takes the locker away, behind which a player without a grenade would be
  // stuck.
  AskForTap(SlotLesson::CanHave(*Player, GrenadeSlot));
}

void ThrowGrenadeTutorial::AskForTap(bool asks) {
  if (Locker) Locker->SetActive(asks);
  ShowHint(Fader, asks);
}

void ThrowGrenadeTutorial::OnSlotTapped() {
  // The fader is asked first because Take may draw the weapon, which a tap must not do while the
  // lesson isn't asking for one.
  if (!Fader->IsShowed || !SlotLesson::Take(*Player, GrenadeSlot)) return;
  // Follows Take, which may itself have to change the weapon.
  Player->EquipController->CanSwapWeapon = false;
  _locksSwapping = true;
  AskForTap(false);
}

void ThrowGrenadeTutorial::OnFrame() {
  if (!_locksSwapping) return;
  const WeaponContext& held = Player->WeaponController->Context;
  bool ready = held.IsThrowType() && Player->IsAlive(), holds = Player->Input->LookOut();
  // At most one hint shows. With LookOut off and no throw under way it is the hold hint; with
  // LookOut on it is the release hint, but only once the action is prepared, and until then
  // neither.
  ShowHint(HoldToAim, ready && !holds && !held.IsThrowingAction());
  ShowHint(ReleaseToThrow, ready && holds && held.IsActionPrepared());
}

void ThrowGrenadeTutorial::OnShot() {
  // Shots fired before the slot was taken, or with a weapon that isn't thrown, don't count.
  if (_locksSwapping && Player->WeaponController->Context.IsThrowType()) ThrownEvent.Raise();
}

void ThrowGrenadeTutorial::Finish() {
  // Lifts only a lock that this lesson has set; if it never got so far, CanSwapWeapon keeps its
  // value. The player may be gone by the time the object is switched off.
  if (std::exchange(_locksSwapping, false) && Player) Player->EquipController->CanSwapWeapon = true;
  AskForTap(false);
  ShowHint(HoldToAim, false);
  ShowHint(ReleaseToThrow, false);
}

void ThrowGrenadeTutorial::Describe(Type<ThrowGrenadeTutorial>& type) {
  type.Field("Player", &ThrowGrenadeTutorial::Player);
  type.Field("RightSlotsRoot", &ThrowGrenadeTutorial::RightSlotsRoot);
  type.Field("Locker", &ThrowGrenadeTutorial::Locker);
  type.Field("Fader", &ThrowGrenadeTutorial::Fader);
  type.Field("SlotRepetier", &ThrowGrenadeTutorial::SlotRepetier);
  type.Field("HoldToAim", &ThrowGrenadeTutorial::HoldToAim);
  type.Field("ReleaseToThrow", &ThrowGrenadeTutorial::ReleaseToThrow);
  type.Field("ThrownEvent", &ThrowGrenadeTutorial::ThrownEvent);
  type.Operation("Finish", &ThrowGrenadeTutorial::Finish);
}
