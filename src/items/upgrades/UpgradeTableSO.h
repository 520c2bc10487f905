#pragma once

#include "items/wallet/CurrencyTypes.h"

class ItemDataSO;

// What reaching one upgrade level costs.
struct UpgradeStage {
  std::vector<GamePurchases::PriceItem> Prices;

  GamePurchases::PriceItem GetPrice(GamePurchases::CurrencyTypes currency) const;  // 0 of money when it has none

  static void Describe(Type<UpgradeStage>& type);
};

// A value that grows with the item's level.
struct UpgradeableParameter {
  enum class ValueTypes { Int = 0, Float = 1, String = 2 };
  struct Item {
    int ValueI = 0;
    float ValueF = 0;
    std::string ValueS;

    static void Describe(Type<Item>& type);
  };

  std::string PPKey;  // by which code finds it: "Damage"
  std::string Name;   // shown to players
  ValueTypes ValueType = ValueTypes::Int;
  std::vector<Item> Items;  // one a level

  // At a level: beyond the table the last one, below 0 the first. Throws when the parameter has another type.
  int GetValueI(int index) const;
  float GetValueF(int index) const;
  std::string GetValueS(int index) const;

  static void Describe(Type<UpgradeableParameter>& type);

 private:
  const Item& At(int index) const;
};
constexpr auto EnumNames(UpgradeableParameter::ValueTypes) {
  return std::to_array<EnumName>({{"Int", 0}, {"Float", 1}, {"String", 2}});
}

// A level's value is authored as it is, 25 or "text", or as { "ValueI": 25 }.
template <>
struct engine::SpecialKind<UpgradeableParameter::Item> {
  static const Kind* Get();
};

// How an item grows. Items may share a table.
//
//   { "type": "UpgradeTableSO",
//     "Stages": [ {}, { "Prices": [ { "Type": "Money", "Value": 300 } ] },
//                 { "Prices": [ { "Type": "Money", "Value": 900 } ] } ],
//     "Parameters": [ { "PPKey": "Damage", "Name": "Damage", "Items": [25, 28, 32] },
//                     { "PPKey": "Spread", "Name": "Spread", "ValueType": "Float", "Items": [2, 1.8, 1.5] } ] }
//
// Stage i holds the price of reaching level i, so that the first belongs to the item as it is bought. Upgrades are paid
// in money: a stage without a money price is free.
class UpgradeTableSO : public DataAsset {
 public:
  std::vector<UpgradeStage> Stages;
  std::vector<UpgradeableParameter> Parameters;

  const UpgradeableParameter* GetParameter(std::string_view key) const;  // in any letter case; null when there is none
  bool TryGetParameter(std::string_view key, const UpgradeableParameter*& parameter) const;
  bool TryGetValueI(std::string_view key, int index, int& value, int fallback = 0) const;
  bool TryGetValueF(std::string_view key, int index, float& value, float fallback = 0) const;
  int GetMaxLevel() const;  // the number of stages minus one
  bool CanUpgradeNext(int level) const;

  static void Describe(Type<UpgradeTableSO>& type);
};

// The part of an item that grows: its table, read at the level that the player brought the item to. Each call names the
// item that it belongs to. Where a level is asked for, one below 0 means the item's current one.
struct ItemUpgradeData {
  Ref<UpgradeTableSO> UpgradeTable;  // none: the item can't be upgraded

  bool IsUpgradeable() const { return bool(UpgradeTable); }
  int GetUpgradeIndex(const ItemDataSO* item) const;
  int GetUpgradeIndexNext(const ItemDataSO* item) const;  // stays at the last level
  int GetUpgradeIndexPrev(const ItemDataSO* item) const;
  bool CanNextUpgrade(const ItemDataSO* item) const;
  UpgradeStage GetUpgradeStage(int index) const;  // an empty one outside the table
  UpgradeStage GetUpgradeStage(const ItemDataSO* item) const;
  void SetUpgradeLevel(ItemDataSO* item, int level) const;  // saved at once; takes no money

  // The fallback when the item has no table, or the table no such parameter; the latter is logged.
  float GetParameterF(const ItemDataSO* item, std::string_view key, float fallback = 0, int upgradeIndex = -1) const;
  int GetParameterI(const ItemDataSO* item, std::string_view key, int fallback = 0, int upgradeIndex = -1) const;
  std::string GetParameterS(const ItemDataSO* item, std::string_view key, std::string_view fallback = "",
                            int upgradeIndex = -1) const;

  static void Describe(Type<ItemUpgradeData>& type);

 private:
  const UpgradeableParameter* Find(const ItemDataSO* item, std::string_view key, int& upgradeIndex) const;
  bool HasTable() const;
};
