#pragma once

#include <unordered_map>

#include "Common.h"

class PlayerEquipment;
class Weapon;

// The spare ammunition of one weapon during a level.
class AmmoEntry {
 public:
  virtual ~AmmoEntry() = default;

  Event<> Changed;  // the reserve, or whether it ends

  bool Infinity() const { return _infinity; }
  void SetInfinity(bool value);
  bool HasAmmo() const { return _infinity || Reserve() > 0; }
  void NotifyChanged() { Changed.Raise(); }

  virtual int Reserve() const { return _reserve; }
  virtual void SetReserve(int value) { _reserve = value; }  // tells nobody
  virtual void Set(int value);                              // never below 0
  virtual void Add(int value);                              // nothing while it is endless
  virtual int Take(int request);                            // gives as much as there is

 protected:
  virtual void Store(int value) { _reserve = value; }

 private:
  bool _infinity = false;
  int _reserve = 0;
};

// Ammunition that is bought by the piece, such as grenades: the reserve is the player's saved count of the item, and
// every change is saved at once.
class UserDataAmmoEntry : public AmmoEntry {
 public:
  UserDataAmmoEntry(PlayerEquipment* equipment, std::string_view itemKey);

  int Reserve() const override;     // 1 while it is endless
  void SetReserve(int) override {}  // only what is saved counts
  void Set(int value) override;     // nothing while it is endless

 protected:
  void Store(int value) override;

 private:
  bool Bound() const { return _equipment && !_itemKey.empty(); }

  Ref<PlayerEquipment> _equipment;
  std::string _itemKey;
};

// The reserves of the weapons that someone carries.
class AmmoRuntime {
 public:
  std::shared_ptr<AmmoEntry> GetOrCreate(Ref<Weapon> weapon);
  bool TryGet(Ref<Weapon> weapon, std::shared_ptr<AmmoEntry>& entry) const;
  void Remove(Ref<Weapon> weapon);

 private:
  std::unordered_map<uint32_t, std::shared_ptr<AmmoEntry>> _entries;  // by the weapon's id
};
