/*
 * Sells, upgrades and grants items by key, with the charging left to Till and the granting to
 * RewardDataApplyer. StateOf sums up an item in a few words, which List prints and Buy also tests
 * before it sells. A refusal is thrown as a runtime_error with the reason, so a caller that wants
 * to go on after one has to catch it.
 */
#include "devtools/practice/Quartermaster.h"

#include "core/startup/AppContext.h"
#include "devtools/console/DebugConsole.h"
#include "engine/data/Records.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/profile/UserData.h"
#include "items/rewards/RewardDataApplyer.h"
#include "shop/pages/Till.h"
#include "weapons/base/WeaponDataSO.h"

using GamePurchases::CurrencyTypes;
using GamePurchases::CurrencyTypesUtil;
using GamePurchases::TransactionData;

namespace {

UserData& User() { return *AppContext::Instance->UserDataModule; }

ItemDataSO* Find(std::string_view key) {
  Ref<ItemDataSO> item;
  if (!ItemsRepository::GetFromKey(key, item)) throw std::runtime_error(format("there is no item {}", key));
  return item.Get();
}

// Tells what is bought by the piece from what is bought once. Among weapons these are the thrown
// ones; any other item is told by the start of its key.
bool IsCounted(const ItemDataSO* item) {
  const auto* weapon = dynamic_cast<const WeaponDataSO*>(item);
  return weapon ? weapon->IsThrown() : item->Key.starts_with("UsageItem_");
}

// "owned, level 2", "locked", "700 money, x3"
std::string StateOf(const ItemDataSO* item) {
  const ItemAvailabilityService& availability = *ItemsRepository::Availability;
  const GamePurchases::PriceItem& price = item->ShopData.Price;
  std::string state = format("{} {}", price.Value, CurrencyTypesUtil::ToId(price.Type));
  // Something already bought is never hidden, even if the shop no longer shows it.
  if (!availability.IsPurchased(item) && !availability.IsVisible(item)) return "hidden";
  if (!availability.IsUnlocked(item)) return "locked";
  // A counted item keeps its price in the text even when it was bought before. It therefore never
  // reads as owned, and Buy can sell another piece.
  if (IsCounted(item)) state += format(", x{}", User().Equipment->GetItemCount(item->Key));
  else if (availability.IsPurchased(item)) state = "owned";
  // Level 0 adds nothing, so a bought weapon reads "owned" at first and "owned, level 2" after two
  // upgrades.
  if (int level = availability.GetUpgradeLevel(item)) state += format(", level {}", level);
  return state;
}

// Always throws, so callers need no return after it.
void TellShortage(GamePurchases::PriceItem price) {
  const std::string currency = CurrencyTypesUtil::ToId(price.Type);
  throw std::runtime_error(
      format("that takes {} {}, and there is only {}", price.Value, currency, User().Wallet->GetCount(currency)));
}

}  // namespace

void Quartermaster::List(std::optional<std::string> keyStart) {
  std::string text;
  for (const ItemDataSO* item : ItemsRepository::GetAllFromFilter(keyStart.value_or(""), true))
    text += format("{} ({}): {}\n", item->Key, item->ShopData.Name, StateOf(item));
  Log::Info(text);
}

void Quartermaster::Buy(std::string_view key) {
  ItemDataSO* item = Find(key);
  const std::string state = StateOf(item);
  // These words come from StateOf and must change together with it. Only "owned" is tested by its
  // start, since a level may follow.
  if (state == "hidden" || state == "locked" || state.starts_with("owned"))
    throw std::runtime_error(format("{} is {}", key, state));
  // A false from Till is reported as a lack of money; the other refusals have been dealt with
  // above.
  if (!(IsCounted(item) ? Till::SellPieces(*item, 1, "store") : Till::Sell(*item, "store")))
    TellShortage(item->ShopData.Price);
}

void Quartermaster::Upgrade(std::string_view key) {
  ItemDataSO* item = Find(key);
  const ItemUpgradeData& upgrades = item->Upgrades;
  if (!ItemsRepository::Availability->IsPurchased(item)) throw std::runtime_error(format("{} isn't owned", key));
  if (!upgrades.IsUpgradeable() || !upgrades.CanNextUpgrade(item))
    throw std::runtime_error(format("{} has no higher level", key));
  int next = upgrades.GetUpgradeIndexNext(item);
  const GamePurchases::PriceItem price = upgrades.GetUpgradeStage(next).GetPrice(CurrencyTypes::Money);
  // The charge comes before the new level, so that a player who can't pay keeps his old one.
  if (!Till::TryCharge(price, item->Key, "store", Till::SpendActions::upgrade)) TellShortage(price);
  upgrades.SetUpgradeLevel(item, next);
}

void Quartermaster::Reward(GameRewards::RewardItemSO* reward, int count) {
  if (!reward) throw std::runtime_error("there is no such reward");
  // Works on a copy, so that the count given here doesn't end up in the reward asset.
  GameRewards::RewardData data = reward->Data;
  data.Count = count;
  GameRewards::RewardDataApplyer::ApplyReward(data, "admin");
}

void Quartermaster::Note(TransactionData record) {
  if (DebugConsole::CanCall) Log::Info("Transaction " + engine::ToJson(record));
}

void Quartermaster::Describe(Type<Quartermaster>& type) {
  type.Operation("List", &Quartermaster::List);
  type.Operation("Buy", &Quartermaster::Buy);
  type.Operation("Upgrade", &Quartermaster::Upgrade);
  type.Operation("Reward", &Quartermaster::Reward);
  type.Operation("Note", &Quartermaster::Note);
}
