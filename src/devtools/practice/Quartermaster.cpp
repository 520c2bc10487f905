#include "devtools/practice/Quartermaster.h"

#include "core/startup/AppContext.h"
#include "devtools/console/DebugConsole.h"
#include "engine/data/Records.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/profile/UserData.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/wallet/WalletManager.h"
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

bool IsCounted(const ItemDataSO* item) {
  auto* weapon = dynamic_cast<const WeaponDataSO*>(item);
  return weapon ? weapon->AllowedSlot >= EquipmentSlotTypes::Throwable1 : item->GetStaticParameter("Health") != nullptr;
}

// "owned, level 2", "locked", "700 money, x3"
std::string StateOf(const ItemDataSO* item) {
  const ItemAvailabilityService& availability = *ItemsRepository::Availability;
  const GamePurchases::PriceItem& price = item->ShopData.Price;
  std::string state = format("{} {}", price.Value, CurrencyTypesUtil::ToId(price.Type));
  if (!availability.IsPurchased(item)) {
    if (!availability.IsVisible(item)) return "hidden";
    if (!availability.IsUnlocked(item)) return "locked";
  } else if (!IsCounted(item)) {
    state = "owned";
  }
  if (IsCounted(item)) state += format(", x{}", User().Equipment->GetItemCount(item->Key));
  if (int level = availability.GetUpgradeLevel(item)) state += format(", level {}", level);
  return state;
}

void Charge(const ItemDataSO& item, GamePurchases::PriceItem price, TransactionData::SpendActions action) {
  TransactionData record = TransactionData::CreateSpend(price.Type, item.Key, action, "store");
  if (!User().Wallet->TrySpend(price.Value, record, true))
    throw std::runtime_error(format("that takes {} {}, and there is only {}", price.Value, record.CurrencyType,
                                    User().Wallet->GetCount(record.CurrencyType)));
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
  ItemAvailabilityService& availability = *ItemsRepository::Availability;
  if (availability.IsPurchased(item) ? !IsCounted(item)
                                     : !availability.IsVisible(item) || !availability.IsUnlocked(item))
    throw std::runtime_error(format("{} is {}", key, StateOf(item)));
  Charge(*item, item->ShopData.Price, TransactionData::SpendActions::buy);
  availability.Buy(item);
  if (IsCounted(item)) User().Equipment->AddItemCount(item->Key, 1, true);
}

void Quartermaster::Upgrade(std::string_view key) {
  ItemDataSO* item = Find(key);
  const ItemUpgradeData& upgrades = item->Upgrades;
  if (!ItemsRepository::Availability->IsPurchased(item)) throw std::runtime_error(format("{} isn't owned", key));
  if (!upgrades.IsUpgradeable() || !upgrades.CanNextUpgrade(item))
    throw std::runtime_error(format("{} has no higher level", key));
  int next = upgrades.GetUpgradeIndexNext(item);
  Charge(*item, upgrades.GetUpgradeStage(next).GetPrice(CurrencyTypes::Money), TransactionData::SpendActions::upgrade);
  upgrades.SetUpgradeLevel(item, next);
}

void Quartermaster::Reward(GameRewards::RewardItemSO* reward, int count) {
  if (!reward) throw std::runtime_error("there is no such reward");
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
