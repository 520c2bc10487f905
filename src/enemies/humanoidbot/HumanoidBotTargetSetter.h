#pragma once

#include "Common.h"

class AttackTarget;
class HumanoidBot;

// Gives a bot things to shoot at besides the player: he fires at the selected one for as long as the player hides.
// Switched off, it leaves his aim to others.
class HumanoidBotTargetSetter : public Component {
 public:
  Ref<HumanoidBot> Bot;
  std::vector<Ref<AttackTarget>> Targets;  // in place of one that is gone or switched off he takes the player
  int TargetIndex = -1;                    // none
  bool AimToPlayerIsPlayerLookOut = true;  // he turns to the player who looks out,
  bool AimToPlayerIsTease = true;          // while he taunts or reloads,
  bool AimToPlayerIfNotShooting = true;    // and between his bursts

  void Select(int index);
  void Next();          // after the last comes the first
  void Previous();      // stops at the first
  void SelectPlayer();  // until the next change; TargetIndex stays
  void UpdateTarget();
  void OnTargetSelect(int index);  // aims at that entry, whatever the player does

  static void Describe(Type<HumanoidBotTargetSetter>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  Routine StartIE();
  void OnPlayerLookOut(bool out);
  void OnCombatActionChanged(bool playing);
  void OnShootStateChanged(bool shooting);

  bool _playerIsLookOut = false, _isCombatAction = false, _isShooting = false;
};
