/*
 * Answers what an item costs and how strong it is at each upgrade level. An UpgradeTableSO holds
 * the stages with their prices and, beside them, named parameters with a list of values by level.
 * ItemUpgradeData joins such a table to an item: it asks the availability service for the item's
 * level and uses that as the index into both. Levels count from 0, and a missing table or
 * parameter mostly leads to a fallback, whereas asking for a value as the wrong type throws.
 */
#include "items/upgrades/UpgradeTableSO.h"

#include <algorithm>
#include <stdexcept>

#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"

using GamePurchases::PriceItem;

PriceItem UpgradeStage::GetPrice(GamePurchases::CurrencyTypes currency) const {
  auto found =
      std::find_if(Prices.begin(), Prices.end(), [&](const PriceItem& price) { return price.Type == currency; });
  // A currency without a price gives a default PriceItem and no error, so a caller can't tell the
  // two apart by a failure.
  return found == Prices.end() ? PriceItem() : *found;
}

const UpgradeableParameter::Item& UpgradeableParameter::At(int index) const {
  // Static, because the method returns a reference that must outlive the call.
  static const Item empty;
  // Levels beyond the list keep its last value: with three values, index 5 reads the third and
  // index -1 the first. The emptiness check must come first, as there would be no valid range to
  // clamp to.
  return Items.empty() ? empty : Items[size_t(engine::Clamp(index, 0, int(Items.size()) - 1))];
}

int UpgradeableParameter::GetValueI(int index) const {
  // Without this check a text parameter would quietly read as 0, since each value has a field for
  // all three types.
  if (ValueType != ValueTypes::Int) throw std::logic_error(PPKey + " Type is not int");
  return At(index).ValueI;
}

float UpgradeableParameter::GetValueF(int index) const {
  if (ValueType != ValueTypes::Float) throw std::logic_error("Type is not float");
  return At(index).ValueF;
}

std::string UpgradeableParameter::GetValueS(int index) const {
  if (ValueType != ValueTypes::String) throw std::logic_error("Type is not string");
  return At(index).ValueS;
}

const UpgradeableParameter* UpgradeTableSO::GetParameter(std::string_view key) const {
  auto found = std::find_if(Parameters.begin(), Parameters.end(), [&](const UpgradeableParameter& parameter) {
    // Case doesn't matter in keys, and of two that differ only in case the first in the list wins.
    return engine::EqualsIgnoreCase(parameter.PPKey, key);
  });
  // The pointer leads into Parameters, so it holds only as long as that list isn't changed.
  return found == Parameters.end() ? nullptr : &*found;
}

bool UpgradeTableSO::TryGetParameter(std::string_view key, const UpgradeableParameter*& parameter) const {
  // Assigns first and then tests the pointer, so the caller's parameter becomes null when the key
  // is unknown.
  return (parameter = GetParameter(key));
}

bool UpgradeTableSO::TryGetValueI(std::string_view key, int index, int& value, int fallback) const {
  const UpgradeableParameter* parameter = GetParameter(key);
  // The fallback stands in for an unknown key only. A known parameter that isn't an int still
  // throws.
  value = parameter ? parameter->GetValueI(index) : fallback;
  return parameter;
}

bool UpgradeTableSO::TryGetValueF(std::string_view key, int index, float& value, float fallback) const {
  const UpgradeableParameter* parameter = GetParameter(key);
  value = parameter ? parameter->GetValueF(index) : fallback;
  return parameter;
}

// Five stages are levels 0 to 4, so the highest is 4. The size is made an int before 1 is taken
// off; unsigned, an empty table would wrap round to a huge number.
int UpgradeTableSO::GetMaxLevel() const { return std::max(0, int(Stages.size()) - 1); }

bool UpgradeTableSO::CanUpgradeNext(int level) const { return !Stages.empty() && level < GetMaxLevel(); }

// Logs on each call without a table. Callers put it first in their conditions, so that the table
// is used only when it is there.
bool ItemUpgradeData::HasTable() const {
  if (!UpgradeTable) Log::Error("UpgradeTable is null");
  return bool(UpgradeTable);
}

int ItemUpgradeData::GetUpgradeIndex(const ItemDataSO* item) const {
  // Without an item or the availability service the item counts as not upgraded.
  return item && ItemsRepository::Availability ? ItemsRepository::Availability->GetUpgradeLevel(item) : 0;
}

int ItemUpgradeData::GetUpgradeIndexNext(const ItemDataSO* item) const {
  int level = GetUpgradeIndex(item);
  // At the top the level stays as it is: with five stages, 3 leads to 4 and 4 to 4. A result equal
  // to the current level therefore means that there is no next one.
  return HasTable() && UpgradeTable->CanUpgradeNext(level) ? level + 1 : level;
}

int ItemUpgradeData::GetUpgradeIndexPrev(const ItemDataSO* item) const {
  int level = GetUpgradeIndex(item);
  // Level 0 has nothing before it and stays 0. Without a table the level is returned unchanged as
  // well.
  return HasTable() && level > 0 ? level - 1 : level;
}

bool ItemUpgradeData::CanNextUpgrade(const ItemDataSO* item) const {
  return HasTable() && UpgradeTable->CanUpgradeNext(GetUpgradeIndex(item));
}

UpgradeStage ItemUpgradeData::GetUpgradeStage(int index) const {
  // Stages aren't clamped as parameter values are: an index outside the table gives an empty
  // stage, without prices.
  return UpgradeTable && index >= 0 && index < int(UpgradeTable->Stages.size()) ? UpgradeTable->Stages[size_t(index)]
                                                                                : UpgradeStage();
}

UpgradeStage ItemUpgradeData::GetUpgradeStage(const ItemDataSO* item) const {
  return GetUpgradeStage(GetUpgradeIndex(item));
}

void ItemUpgradeData::SetUpgradeLevel(ItemDataSO* item, int level) const {
  // A missing item is ignored, but the availability service must exist by now, unlike when the
  // level is read. The level is passed on without being held to the table's range.
  if (item) ItemsRepository::Availability->SetUpgradeLevel(item, level);
}

const UpgradeableParameter* ItemUpgradeData::Find(const ItemDataSO* item, std::string_view key,
                                                  int& upgradeIndex) const {
  if (!UpgradeTable) return nullptr;
  // A negative index asks for the item's current level. It is written back through the reference,
  // so the callers below read the value at that same level.
  if (upgradeIndex < 0) upgradeIndex = GetUpgradeIndex(item);
  const UpgradeableParameter* parameter = UpgradeTable->GetParameter(key);
  // An unknown key is logged, while a missing table returns above without a word; in both cases
  // the caller uses its fallback.
  if (!parameter) Log::Info(format("<color=cyan>Parameter {} not found {}</color>", key, item ? item->Key : ""));
  return parameter;
}

float ItemUpgradeData::GetParameterF(const ItemDataSO* item, std::string_view key, float fallback,
                                     int upgradeIndex) const {
  const UpgradeableParameter* parameter = Find(item, key, upgradeIndex);
  // An index above the last value is still fine here, as the parameter clamps it.
  return parameter ? parameter->GetValueF(upgradeIndex) : fallback;
}

int ItemUpgradeData::GetParameterI(const ItemDataSO* item, std::string_view key, int fallback, int upgradeIndex) const {
  const UpgradeableParameter* parameter = Find(item, key, upgradeIndex);
  return parameter ? parameter->GetValueI(upgradeIndex) : fallback;
}

std::string ItemUpgradeData::GetParameterS(const ItemDataSO* item, std::string_view key, std::string_view fallback,
                                           int upgradeIndex) const {
  const UpgradeableParameter* parameter = Find(item, key, upgradeIndex);
  return parameter ? parameter->GetValueS(upgradeIndex) : std::string(fallback);
}

const engine::Kind* engine::SpecialKind<UpgradeableParameter::Item>::Get() {
  using Item = UpgradeableParameter::Item;
  // Built once, on first use, and kept for the rest of the program, so the returned pointer stays
  // valid.
  static const Kind kind = [] {
    Kind made = detail::BasicKind<Item>(Shape::Special, "a value");
    made.Read = [](void* to, const Value& from, const Reading& reading) {
      Item& item = *static_cast<Item*>(to);
      // A bare number fills both the int and the float, so 12 in an asset serves either type, and
      // ValueType decides which one is read. A bare text fills only ValueS, and anything else is
      // read as a record with named fields.
      if (from.IsNumber()) item = {from.Int(), from.Float(), ""};
      else if (from.IsText()) item = {0, 0, from.Text()};
      else ReadRecord(*detail::RecordOf<Item>(), to, from, reading);
    };
    // Written as a record even if it was read from a bare number or text; Read takes that form
    // too.
    made.Write = [](const void* from) { return WriteRecord(*detail::RecordOf<Item>(), from); };
    return made;
  }();
  return &kind;
}

void UpgradeStage::Describe(Type<UpgradeStage>& type) { type.Field("Prices", &UpgradeStage::Prices); }

// These names serve the record form of a value, in reading and in writing.
void UpgradeableParameter::Item::Describe(Type<Item>& type) {
  type.Field("ValueI", &Item::ValueI);
  type.Field("ValueF", &Item::ValueF);
  type.Field("ValueS", &Item::ValueS);
}

void UpgradeableParameter::Describe(Type<UpgradeableParameter>& type) {
  type.Field("PPKey", &UpgradeableParameter::PPKey);
  type.Field("Name", &UpgradeableParameter::Name);
  type.Field("ValueType", &UpgradeableParameter::ValueType);
  type.Field("Items", &UpgradeableParameter::Items);
}

void UpgradeTableSO::Describe(Type<UpgradeTableSO>& type) {
  type.Field("Stages", &UpgradeTableSO::Stages);
  type.Field("Parameters", &UpgradeTableSO::Parameters);
}

void ItemUpgradeData::Describe(Type<ItemUpgradeData>& type) {
  type.Field("UpgradeTable", &ItemUpgradeData::UpgradeTable);
}
