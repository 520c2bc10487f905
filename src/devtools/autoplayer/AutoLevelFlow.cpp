/*
 * Plays a level through named input targets: it waits until one exists, then presses or taps it.
 * Run stores the context and hands over to the level's own Execute, which loops until "win_screen"
 * appears and then claims the pay. Inside the loop CombatFlowIE decides about the trigger again
 * and again, and SetInputAim carries that out, with _inputAimPressed remembering whether the
 * finger is down. The routines work on the flow object's members, so it has to outlive them.
 */
#include "devtools/autoplayer/AutoLevelFlow.h"

#include "characters/combat/HumanoidCombatController.h"
#include "characters/combat/HumanoidEquipController.h"
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "core/time/GameTime.h"
#include "devtools/console/ConsoleCommands.h"
#include "items/carried/Inventory.h"
#include "player/character/PlayerHumanoid.h"

std::unique_ptr<IAutoLevelFlow> CreateAutoLevelFlow(std::string_view sceneName) {
  if (sceneName == "1 Tutorial") return std::make_unique<AutoLevelFlow_1_Tutorial>();
  if (sceneName == "4 Desert") return std::make_unique<AutoLevelFlow_4_Desert>();
  return std::make_unique<AutoLevelFlow_Classic>();
}

// --- what they share -------------------------------------------------------------------------------------------------
Routine AutoLevelFlowBase::Run(AutoLevelContext context) {
  _context = context;
  co_await Execute();
}

void AutoLevelFlowBase::SetInputAim(bool pressed) {
  // With the target gone there is nothing to release, so just the flag is cleared. A press that
  // fails leaves the flag false and is tried again at the next call.
  if (!_context.Input.Exists("input_aim")) _inputAimPressed = false;
  else if (pressed && !_inputAimPressed) _inputAimPressed = _context.Input.Press("input_aim");
  else if (!pressed && _inputAimPressed) {
    _context.Input.Release("input_aim");
    _inputAimPressed = false;
  }
}

Routine AutoLevelFlowBase::WaitTarget(std::string_view id) {
  while (!_context.Input.Exists(id)) co_await NextFrame();
}

Routine AutoLevelFlowBase::WaitTargetRemove(std::string_view id) {
  while (_context.Input.Exists(id)) co_await NextFrame();
}

Routine AutoLevelFlowBase::CombatFlowIE(Ref<PlayerHumanoid> player, std::string_view stopTarget) {
  if (!_context.Input.Exists("input_aim")) {
    SetInputAim(false);  // a scripted moment has taken his finger off
    co_return;
  }
  const Humanoid& soldier = *player->Controlled;
  // Also lets go while he isn't ready to fight or a motion is in process.
  if (!soldier.CombatController->IsCombatReady() || soldier.Motion->InProcess()) {
    SetInputAim(false);
    co_return;
  }
  const Ref<HumanoidWeaponsController> weapons = soldier.WeaponController;
  const WeaponContext& weapon = weapons->Context;
  if (!weapon.IsThrowType() && !weapon.IsActionsControlWithWeapon()) {
    // An ordinary weapon fires as long as the finger is down; letting go during a reload means a
    // fresh press after it.
    SetInputAim(!weapons->IsReloading());
    co_return;
  }
  // It goes off when the trigger is let go.
  if (!weapon.IsWeaponAction()) {
    SetInputAim(true);
    co_return;
  }
  do co_await NextFrame();  // one at least: it has just begun to aim
  // Ends when the weapon is gone, the throw is ready or the stop target shows. An empty stopTarget
  // leaves out the last.
  while (weapons->Context.Exists() && !weapons->Context.IsActionPrepared() &&
         (stopTarget.empty() || !_context.Input.Exists(stopTarget)));
  SetInputAim(false);
}

Routine AutoLevelFlowBase::GameRewardFlow() {
  if (!_context.Input.Exists("game_reward")) co_return;
  SetInputAim(false);
  const std::string_view answer = _context.Config->SkipReward ? "game_reward_cancel" : "game_reward_take";
  co_await WaitTarget(answer);
  _context.Input.Tap(answer);
  // The offer has to be gone before the trigger is pressed again.
  co_await WaitTargetRemove("game_reward");
  _inputAimPressed = false;
  SetInputAim(true);
}

Routine AutoLevelFlowBase::EndFlowIE() {
  co_await WaitTarget("win_screen_claim");
  _context.Input.Tap("win_screen_claim");
  co_await WaitTargetRemove("level");
}

Routine AutoLevelFlowBase::FightToTheEnd() {
  while (!_context.Input.Exists("win_screen")) {
    co_await GameRewardFlow();
    co_await CombatFlowIE(_context.Player, "win_screen");
    // Both routines above can return without waiting, so this is what lets the game go on between
    // two rounds.
    co_await NextFrame();
  }
  SetInputAim(false);
  co_await EndFlowIE();
}

// --- the flows -------------------------------------------------------------------------------------------------------
Routine AutoLevelFlow_Classic::Execute() {
  // Sets the speed underneath, so that pauses and slow motion requested by the level still work on
  // top of it.
  GameTime::Instance()->BaseScale = _context.Config->LevelTimeScale;
  if (_context.Config->OverHealth) ConsoleCommands::SetOverHeal();
  if (_context.Config->SuperWeapon && _context.Player->Controlled->EquipController->SelectedWeapon())
    ConsoleCommands::SetSuperWeapon();
  co_await FightToTheEnd();
}

Routine AutoLevelFlow_4_Desert::Execute() {
  ConsoleCommands::SetOverHeal();
  const Humanoid& soldier = *_context.Player->Controlled;
  // Slot 1 may be empty or its weapon without an ammo entry; then the ammo stays as it is.
  if (soldier.Inventory->IsSlotContainsItem(1))
    if (std::shared_ptr<AmmoEntry> shells =
            soldier.WeaponController->GetAmmoEntry(soldier.Inventory->Slots[1].Item->Get<Weapon>()))
      shells->SetInfinity(true);
  co_await WaitTarget("select_shotgun");
  _context.Input.Tap("select_shotgun");
  co_await NextFrame();
  co_await FightToTheEnd();
}

Routine AutoLevelFlow_1_Tutorial::Execute() {
  while (!_context.Input.Exists("win_screen")) {
    // The grenade button goes first, since fighting on would leave it unanswered. Reward offers
    // aren't looked for in this flow.
    if (_context.Input.Exists("select_grenade")) co_await TakeGrenade();
    else co_await CombatFlowIE(_context.Player, "win_screen");
    co_await NextFrame();
  }
  co_await EndFlowIE();
}

// Lets go of the trigger a frame before the tap, then waits until the weapon in hand has changed
// and the swap is over. The last wait keeps Execute from finding the same button and taking the
// grenade twice.
Routine AutoLevelFlow_1_Tutorial::TakeGrenade() {
  SetInputAim(false);
  co_await NextFrame();
  const Humanoid& soldier = *_context.Player->Controlled;
  const Ref<HumanoidWeaponsController> weapons = soldier.WeaponController;
  const Ref<HumanoidEquipController> equip = soldier.EquipController;
  // Kept from before the tap, to tell when the context holds another weapon.
  const Ref<Weapon> before = weapons->Context.Weapon;
  _context.Input.Tap("select_grenade");
  while (weapons->Context.Weapon == before || equip->SwapAction()) co_await NextFrame();
  co_await WaitTargetRemove("select_grenade");
}
