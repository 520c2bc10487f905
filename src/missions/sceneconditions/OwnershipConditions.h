#pragma once

#include "items/ownership/IPurchasesManager.h"
#include "missions/sceneconditions/SceneCondition.h"

class ItemDataSO;

// Components that look at what the player owns. Their Buy and DeleteBuy change that, without money.

// Looks at one key when it is created and whenever that key changes, also while it is switched off.
class PurchaseWatcher : public Component {
 public:
  SceneEvent<> ActivateEvent, DeactivateEvent;
  SceneEvent<bool> PurchacedEvent;  // after those, at a change: whether he owns it now

  virtual void UpdateActivation() = 0;
  void Buy();
  void DeleteBuy();

  static void Describe(Type<PurchaseWatcher>& type);

 protected:
  void OnCreate() override { Watch(); }
  void Watch();  // the first call counts
  virtual std::string WatchedKey() const = 0;
  bool IsOwned() const;

 private:
  void OnPurchase(const std::string& key, Vask::PurchasesSystem::PurchaseActionTypes action);

  bool _isWatching = false;
};

// Activates while he owns the key.
class EnableIfPurchased : public PurchaseWatcher {
 public:
  std::string Key = "Item";

  void UpdateActivation() override { (IsOwned() ? ActivateEvent : DeactivateEvent).Raise(); }

  static void Describe(Type<EnableIfPurchased>& type);

 protected:
  std::string WatchedKey() const override { return Key; }
};

// Watches an item's key, and is a condition.
class ItemPurchaseWatcher : public PurchaseWatcher, public ICondition {
 public:
  Ref<ItemDataSO> Item;

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<ItemPurchaseWatcher>& type);

 protected:
  std::string WatchedKey() const override;
  void Tell(bool activates, bool isComplete);

 private:
  bool _isComplete = false;
};

// Activates, and is met, while he owns the item.
class EnableIfPurchasedItem : public ItemPurchaseWatcher {
 public:
  bool InverseIsComplete = false;  // it is met while he doesn't

  void UpdateActivation() override { Tell(IsOwned(), IsOwned() != InverseIsComplete); }

  static void Describe(Type<EnableIfPurchasedItem>& type);
};

// Activates, and is met, while he doesn't own the item.
class EnableIfNotPurchasedItem : public ItemPurchaseWatcher {
 public:
  bool AutoInit = true;  // else it waits for Init

  void Init() { Watch(); }
  void UpdateActivation() override { Tell(!IsOwned(), !IsOwned()); }

  static void Describe(Type<EnableIfNotPurchasedItem>& type);

 protected:
  void OnCreate() override;
};

// Met while there is an item that he lacks; what everybody owns counts as his. It tells of changes while it is enabled.
class Condition_IfNotPurchasedItem : public SceneCondition {
 public:
  Ref<ItemDataSO> Item;

  void Buy();
  void DeleteBuy();
  bool IsComplete() const override;

  static void Describe(Type<Condition_IfNotPurchasedItem>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnItemChanged(ItemDataSO* item);
};
