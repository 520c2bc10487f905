#include "core/save/AppDataMigrations.h"

#include "engine/data/Problems.h"
#include "engine/data/Records.h"

namespace {

struct AppDataSchemaHeader {
  int SchemaVersion = 0;

  static void Describe(Type<AppDataSchemaHeader>& type) {
    type.Field("SchemaVersion", &AppDataSchemaHeader::SchemaVersion);
  }
};

// --- schema 0 --------------------------------------------------------------------------------------------------------
enum class CurrencyTypesV0 { Money = 0, Gold = 1 };

// A number without a name keeps an entry of its own: it must not take the place of another currency.
std::string IdOf(CurrencyTypesV0 type) {
  switch (type) {
    case CurrencyTypesV0::Money: return "money";
    case CurrencyTypesV0::Gold: return "gold";
  }
  return std::to_string(int(type));
}

struct WalletEntryV0 {
  std::optional<CurrencyTypesV0> Type;
  int Value = 0;

  static void Describe(::Type<WalletEntryV0>& type) {
    type.Field("Type", &WalletEntryV0::Type);
    type.Field("Value", &WalletEntryV0::Value);
  }
};

struct WalletDataV0 {
  std::vector<WalletEntryV0> Currencies;

  static void Describe(Type<WalletDataV0>& type) { type.Field("Currencies", &WalletDataV0::Currencies); }
};

struct AppDataV0 {
  std::optional<WalletDataV0> Wallet;

  static void Describe(Type<AppDataV0>& type) { type.Field("Wallet", &AppDataV0::Wallet); }
};

template <class T>
T Parse(std::string_view json) {
  const engine::Value value = engine::ReadJson(json);
  if (!value.IsObject()) throw std::runtime_error(format("an object is wanted, not {}", value.KindName()));
  if (value.Fields().empty()) throw std::runtime_error("it is empty");
  T record;
  engine::Problems problems("The saved progress");
  engine::ReadValue(*engine::KindOf<T>(), &record, value, {.Found = &problems});
  if (problems.Count()) throw std::runtime_error("it holds values of the wrong kind");
  return record;
}

}  // namespace

const AppDataMigrations::MigrationStep AppDataMigrations::Steps[] = {{1, &MigrateToV1}, {2, &MigrateToV2}};

AppDataStorage::AppDataLoadResult AppDataMigrations::Migrate(std::string_view json) {
  AppDataStorage::AppDataLoadResult result;
  int version = Parse<AppDataSchemaHeader>(json).SchemaVersion;
  for (const MigrationStep& step : Steps) {
    if (version >= step.TargetSchemaVersion) continue;
    Log::Info(format("Migrate from {} to {} schema", version, step.TargetSchemaVersion));
    result.Data = step.Migrate(json, std::move(result.Data));
    result.Data->SchemaVersion = version = step.TargetSchemaVersion;
    result.Migrated = true;
  }
  if (!result.Data) result.Data = Parse<AppData>(json);
  return result;
}

AppData AppDataMigrations::MigrateToV1(std::string_view json, std::optional<AppData> data) {
  if (!data) data = Parse<AppData>(json);
  std::optional<WalletDataV0> old = Parse<AppDataV0>(json).Wallet;
  if (!old) return std::move(*data);
  data->Wallet.emplace();
  for (const WalletEntryV0& entry : old->Currencies) {
    if (!entry.Type) throw std::runtime_error("its wallet is of a later schema, but it names none");
    data->Wallet->Set(IdOf(*entry.Type), entry.Value);
  }
  return std::move(*data);
}

AppData AppDataMigrations::MigrateToV2(std::string_view json, std::optional<AppData> data) {
  if (!data) data = Parse<AppData>(json);
  if (!data->Persistent) data->Persistent.emplace();
  return std::move(*data);
}
