#pragma once

#include "items/rewards/RewardData.h"
#include "items/wallet/TransactionData.h"

// A shop's counter for the console and for scripts: it sells at the catalogue's prices and by the shop's rules. What it
// refuses fails the line with the reason.
//
//   Quartermaster.List weapon                           what there is, and what the player has of it
//   Quartermaster.Buy Weapon_MP5
//   Quartermaster.Upgrade Weapon_MP5
//   Quartermaster.Reward items/rewards/money 300
//   /AppRoot/UserData/Equipment.SetItemToSlot Weapon_MP5 Main                      the loadout has its own operations,
//   Wallet.TrySpend 50 {"CurrencyType":"money","TransactionType":"spend"} on       and so has the wallet
class Quartermaster : public Component {
 public:
  void List(std::optional<std::string> keyStart);
  void Buy(std::string_view key);      // grenades and heal items by the piece, all else once
  void Upgrade(std::string_view key);  // by one level
  void Reward(GameRewards::RewardItemSO* reward, int count);
  void Note(GamePurchases::TransactionData record);  // logs it where the console can call operations; for the wallet

  static void Describe(Type<Quartermaster>& type);
};
