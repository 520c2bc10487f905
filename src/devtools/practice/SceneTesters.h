#pragma once

#include "items/rewards/RewardData.h"

// Small helpers for scenes in which developers try things.

// Gives the level's player a hundred grenades. They aren't his own: none of them is saved.
class PlayerTester : public Component {
 public:
  static void Describe(Type<PlayerTester>&) {}

 protected:
  void OnStart() override;
};

// Shows the dialog of received rewards. Nothing is granted.
class RewardsDialogTester : public Component {
 public:
  AssetReference RewardsDialogAsset;
  std::vector<GameRewards::RewardItem> RewardItems;

  void AddRewards();

  static void Describe(Type<RewardsDialogTester>& type);
};

// Logs what a finger does on the SelectableCollider beside it.
class SelectableColliderDebuger : public Component {
 public:
  static void Describe(Type<SelectableColliderDebuger>&) {}

 protected:
  void OnCreate() override;
};

// Lets the game draw as many frames as the device can.
class PerfMenu : public Component {
 public:
  void LoadScene(std::string_view name) { Scenes::Load(name); }

  static void Describe(Type<PerfMenu>& type) { type.Operation("LoadScene", &PerfMenu::LoadScene); }

 protected:
  void OnCreate() override;
};
