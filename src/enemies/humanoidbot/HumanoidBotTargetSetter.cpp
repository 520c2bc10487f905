/*
 * Decides, for one bot, between aiming at the player and aiming at an entry of Targets. Look-out
 * events, combat-action events and a per-frame poll of the trigger each store one flag and then
 * call UpdateTarget, which weighs the flags anew. Select, Next and Previous change TargetIndex and
 * go the same way, so the player can still take precedence over a fresh choice.
 */
#include "enemies/humanoidbot/HumanoidBotTargetSetter.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"

void HumanoidBotTargetSetter::OnStart() { StartRoutine(StartIE()); }

Routine HumanoidBotTargetSetter::StartIE() {
  if (AimToPlayerIsPlayerLookOut) {
    LookOutController& player =
        *LevelManager::Current->GetPlayer<PlayerHumanoid>()->Controlled->CombatController->LookOut;
    // The event reports changes from now on, so the present state has to be read once by hand.
    _playerIsLookOut = player.IsLookOut();
    player.LookOutEvent.Add(this, &HumanoidBotTargetSetter::OnPlayerLookOut);
  }
  while (!Bot->Self()->Active()) co_await NextFrame();
  co_await NextFrame();
  // UpdateTarget tests _isCombatAction without this option: the flag can become true only through
  // this binding, so the option counts as it stands at start.
  if (AimToPlayerIsTease)
    Bot->Controlled->CombatController->ActionChangedEvent.Add(this, &HumanoidBotTargetSetter::OnCombatActionChanged);
  UpdateTarget();
}

void HumanoidBotTargetSetter::OnFrame() {
  // The two values differ here, so the negated flag is the new input; the target is weighed once
  // for each press or release.
  if (Bot && Bot->Controlled->WeaponController->MainActionInput() != _isShooting) OnShootStateChanged(!_isShooting);
}

void HumanoidBotTargetSetter::OnPlayerLookOut(bool out) {
  _playerIsLookOut = out;
  UpdateTarget();
}

void HumanoidBotTargetSetter::OnCombatActionChanged(bool playing) {
  _isCombatAction = playing;
  UpdateTarget();
}

void HumanoidBotTargetSetter::OnShootStateChanged(bool shooting) {
  _isShooting = shooting;
  UpdateTarget();
}

void HumanoidBotTargetSetter::UpdateTarget() {
  if (!Bot || !EnabledAndActive()) return;
  // With TargetIndex 2 and the player hidden, he aims at entry 2 while firing and at the player
  // once the trigger is released. With -1 and no reason to face the player, his aim is left as it
  // is.
  if ((AimToPlayerIsPlayerLookOut && _playerIsLookOut) || _isCombatAction || (AimToPlayerIfNotShooting && !_isShooting))
    SelectPlayer();
  else if (TargetIndex >= 0) OnTargetSelect(TargetIndex);
}

void HumanoidBotTargetSetter::OnTargetSelect(int index) {
  // An index equal to the size is already out, such as 3 of 3; the aim then stays unchanged.
  if (index < 0 || index >= std::ssize(Targets)) return Log::Error(format("{} out of range", index), this);
  if (AttackTarget* target = Targets[size_t(index)].Get(); target && target->IsActive()) Bot->SetAimTarget(target);
  else SelectPlayer();
}

void HumanoidBotTargetSetter::Select(int index) {
  TargetIndex = index;
  UpdateTarget();
}

void HumanoidBotTargetSetter::Next() {
  // With three targets, 2 leads to 0, and so does -1.
  if (!Targets.empty()) Select(TargetIndex + 1 < std::ssize(Targets) ? TargetIndex + 1 : 0);
}

void HumanoidBotTargetSetter::Previous() {
  if (!Targets.empty()) Select(std::max(TargetIndex - 1, 0));
}

void HumanoidBotTargetSetter::SelectPlayer() { Bot->SetAimPlayer(); }

void HumanoidBotTargetSetter::Describe(Type<HumanoidBotTargetSetter>& type) {
  type.Field("Bot", &HumanoidBotTargetSetter::Bot);
  type.Field("Targets", &HumanoidBotTargetSetter::Targets);
  type.Field("TargetIndex", &HumanoidBotTargetSetter::TargetIndex);
  type.Field("AimToPlayerIsPlayerLookOut", &HumanoidBotTargetSetter::AimToPlayerIsPlayerLookOut);
  type.Field("AimToPlayerIsTease", &HumanoidBotTargetSetter::AimToPlayerIsTease);
  type.Field("AimToPlayerIfNotShooting", &HumanoidBotTargetSetter::AimToPlayerIfNotShooting);
  type.Operation("Select", &HumanoidBotTargetSetter::Select);
  type.Operation("Next", &HumanoidBotTargetSetter::Next);
  type.Operation("Previous", &HumanoidBotTargetSetter::Previous);
  type.Operation("SelectPlayer", &HumanoidBotTargetSetter::SelectPlayer);
  type.Operation("UpdateTarget", &HumanoidBotTargetSetter::UpdateTarget);
}
