/*
 * Holds four independent components. One supplies the player with grenades at the start, one opens
 * the rewards dialog on demand, one logs the events of a collider, and one raises the target frame
 * rate.
 */
#include "devtools/practice/SceneTesters.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "core/time/FrameRate.h"
#include "items/carried/Inventory.h"
#include "menus/dialogs/RewardsDialog.h"
#include "menus/selection/SelectableCollider.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "weapons/grenades/Weapon_Grenade.h"

void PlayerTester::OnStart() {
  const SingleLevelManager* level = SingleLevelManager::Instance();
  if (!level || !level->Player) return;
  const Humanoid& soldier = *level->GetPlayer<PlayerHumanoid>()->Controlled;
  // Only a grenade that already lies in slot 2 gets the supply. With no level, no player or
  // something else in that slot, nothing happens.
  if (!soldier.Inventory->IsSlotContainsItem(2)) return;
  auto* grenade = soldier.Inventory->Slots[2].Item->Get<Weapon_Grenade>();
  if (!grenade) return;
  // A fresh entry is registered for this grenade, so no count that exists elsewhere is written to.
  auto supply = std::make_shared<AmmoEntry>();
  supply->Set(100);
  soldier.WeaponController->RegisterAmmoEntry(grenade, supply);
}

void RewardsDialogTester::AddRewards() {
  std::vector<GameRewards::RewardData> rewards;
  for (const GameRewards::RewardItem& item : RewardItems) rewards.push_back(item.GetReward());
  RewardsDialog::Open(RewardsDialogAsset, rewards);
}

void RewardsDialogTester::Describe(Type<RewardsDialogTester>& type) {
  type.Field("RewardsDialogAsset", &RewardsDialogTester::RewardsDialogAsset);
  type.Field("RewardItems", &RewardsDialogTester::RewardItems);
  type.Operation("AddRewards", &RewardsDialogTester::AddRewards);
}

void SelectableColliderDebuger::OnCreate() {
  auto* collider = Get<SelectableCollider>();
  if (!collider) return;
  // The array is gone after OnCreate, but it only points to events that belong to the collider.
  const std::pair<SceneEvent<>*, const char*> events[] = {
      {&collider->ClickEvent, "Click"}, {&collider->DownEvent, "Down"}, {&collider->DragEvent, "Drag"},
      {&collider->EnterEvent, "Enter"}, {&collider->ExitEvent, "Exit"}, {&collider->LongPressEvent, "LongPress"},
      {&collider->OverEvent, "Over"},   {&collider->UpEvent, "Up"},
  };
  // The handler outlives the loop, so it takes its own copy of the pointer to the word. The words
  // are literals and last as long as the program.
  for (auto [event, word] : events) event->Add(this, [this, word = word] { Log::Info(word, this); });
}

void PerfMenu::OnCreate() { FrameRate::Target = 1000; }
