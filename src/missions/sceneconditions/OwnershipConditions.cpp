/*
 * Ties scene objects to whether something has been bought. A PurchaseWatcher listens for purchases
 * of its WatchedKey and updates its activation; the item watchers take that key from their Item
 * and also report as conditions through Tell. Condition_IfNotPurchasedItem works differently: it
 * asks for the item's availability whenever it is questioned, and listens to ItemChanged while
 * enabled. Buying and removing go through the registry of AppContext.
 */
#include "missions/sceneconditions/OwnershipConditions.h"

#include "core/startup/AppContext.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/ownership/PurchasesManager.h"

using namespace Vask::PurchasesSystem;

// Looked up on each call, so AppContext::Instance and its Purchases must exist before a watcher is
// used.
static IPurchasesManager& Registry() { return *AppContext::Instance->Purchases; }

// --- PurchaseWatcher ---
void PurchaseWatcher::Watch() {
  // Repeated calls don't subscribe twice. The first update is made here because a purchase from
  // before the subscription brings no event.
  if (std::exchange(_isWatching, true)) return;
  IPurchasesManager::PurchaseEvent.Add(this, &PurchaseWatcher::OnPurchase);
  UpdateActivation();
}

void PurchaseWatcher::OnPurchase(const std::string& key, PurchaseActionTypes action) {
  if (key != WatchedKey()) return;
  // Activation is brought up to date before PurchacedEvent, which carries false for Remove and
  // true for other actions.
  UpdateActivation();
  PurchacedEvent.Raise(action != PurchaseActionTypes::Remove);
}

bool PurchaseWatcher::IsOwned() const { return Registry().IsPurchased(WatchedKey()); }
void PurchaseWatcher::Buy() { Registry().Buy(WatchedKey()); }
void PurchaseWatcher::DeleteBuy() { Registry().Remove(WatchedKey()); }

void PurchaseWatcher::Describe(Type<PurchaseWatcher>& type) {
  using Me = PurchaseWatcher;
  type.Field("ActivateEvent", &Me::ActivateEvent);
  type.Field("DeactivateEvent", &Me::DeactivateEvent);
  type.Field("PurchacedEvent", &Me::PurchacedEvent);
  type.Operation("UpdateActivation", &Me::UpdateActivation);
  type.Operation("Buy", &Me::Buy);
  type.Operation("DeleteBuy", &Me::DeleteBuy);
}

void EnableIfPurchased::Describe(Type<EnableIfPurchased>& type) {
  type.Base<PurchaseWatcher>();
  type.Field("Key", &EnableIfPurchased::Key);
}

// --- ItemPurchaseWatcher ---
std::string ItemPurchaseWatcher::WatchedKey() const { return Item->Key; }

void ItemPurchaseWatcher::Tell(bool activates, bool isComplete) {
  // Stored before the events, so that listeners find the new value. The two arguments are
  // independent: Tell(false, true) raises DeactivateEvent and still stores complete.
  _isComplete = isComplete;
  (activates ? ActivateEvent : DeactivateEvent).Raise();
  ConditionEvent.Raise(this);
}

void ItemPurchaseWatcher::Describe(Type<ItemPurchaseWatcher>& type) {
  type.Base<PurchaseWatcher>();
  type.Implements<ICondition>();
  type.Field("Item", &ItemPurchaseWatcher::Item);
}

void EnableIfPurchasedItem::Describe(Type<EnableIfPurchasedItem>& type) {
  type.Base<ItemPurchaseWatcher>();
  type.Field("InverseIsComplete", &EnableIfPurchasedItem::InverseIsComplete);
}

void EnableIfNotPurchasedItem::OnCreate() {
  // Without AutoInit, Init is left to a caller, such as a scene event, for which it is registered
  // as an operation.
  if (AutoInit) Init();
}

void EnableIfNotPurchasedItem::Describe(Type<EnableIfNotPurchasedItem>& type) {
  using Me = EnableIfNotPurchasedItem;
  type.Base<ItemPurchaseWatcher>();
  type.Field("AutoInit", &Me::AutoInit);
  type.Operation("Init", &Me::Init);
}

// --- Condition_IfNotPurchasedItem ---
bool Condition_IfNotPurchasedItem::IsComplete() const {
  // Without an item the condition is not complete, although nothing was purchased.
  return Item && !ItemsRepository::Availability->IsPurchased(Item.Get());
}

void Condition_IfNotPurchasedItem::Buy() {
  Registry().Buy(Item->Key);
  // Raised here directly, since ItemChanged reaches this component only while it is enabled.
  ConditionEvent.Raise(this);
}

void Condition_IfNotPurchasedItem::DeleteBuy() {
  Registry().Remove(Item->Key);
  ConditionEvent.Raise(this);
}

void Condition_IfNotPurchasedItem::OnEnable() {
  // Changes made while it is disabled are not announced, but IsComplete still reflects them
  // because it keeps no answer of its own.
  ItemAvailabilityService::ItemChanged.Add(this, &Condition_IfNotPurchasedItem::OnItemChanged);
}

void Condition_IfNotPurchasedItem::OnDisable() {
  ItemAvailabilityService::ItemChanged.Remove(this, &Condition_IfNotPurchasedItem::OnItemChanged);
}

void Condition_IfNotPurchasedItem::OnItemChanged(ItemDataSO* item) {
  if (item == Item.Get()) ConditionEvent.Raise(this);
}

void Condition_IfNotPurchasedItem::Describe(Type<Condition_IfNotPurchasedItem>& type) {
  using Me = Condition_IfNotPurchasedItem;
  type.Base<SceneCondition>();
  type.Field("Item", &Me::Item);
  type.Operation("Buy", &Me::Buy);
  type.Operation("DeleteBuy", &Me::DeleteBuy);
}
