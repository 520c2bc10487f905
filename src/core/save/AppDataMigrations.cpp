/*
 * Turns a stored text into an AppData of the current schema. Migrate reads the version first, then
 * runs the steps above it in rising order; each step gets the untouched text, for what only the
 * old layout tells, and the record as the step before left it. A text that needs no step is parsed
 * as it is. Parsing is strict and throws on a single wrong value. WithoutMisfits is the way round
 * that: it empties the wrong values and gives back a text for Migrate to read again.
 */
#include "core/save/AppDataMigrations.h"

#include "engine/data/Problems.h"
#include "engine/data/Records.h"

namespace {

struct AppDataSchemaHeader {
  // AppData's own default is the current version, so a text without the member would pass for a
  // new one; here it counts as 0.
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
  // Money gives "money", while an unnamed 7 gives "7".
  return std::to_string(int(type));
}

struct WalletEntryV0 {
  // Absent when the text has no Type; MigrateToV1 then skips the entry.
  std::optional<CurrencyTypesV0> Type;
  std::string Id;  // of later schemas
  int Value = 0;

  // The member Type hides the template of that name, hence the leading colons.
  static void Describe(::Type<WalletEntryV0>& type) {
    type.Field("Type", &WalletEntryV0::Type);
    type.Field("Id", &WalletEntryV0::Id);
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
  // An empty object would otherwise read as a record of defaults and pass for a new player's
  // progress.
  if (value.Fields().empty()) throw std::runtime_error("it is empty");
  T record;
  engine::Problems problems("The saved progress");
  engine::ReadValue(*engine::KindOf<T>(), &record, value, {.Found = &problems});
  if (problems.Count()) throw std::runtime_error("it holds values of the wrong kind");
  return record;
}

// Whether a single value can be read as that kind; says in the log what is wrong.
bool Fits(const engine::Kind& kind, const engine::Value& value, const std::string& place) {
  // The value is built in raw memory, since its type is known only at run time. Counting in
  // max_align_t units keeps it aligned, and the extra one makes up for the division rounding down:
  // 20 bytes at 16 a unit give 1 + 1 units.
  const std::unique_ptr<std::max_align_t[]> room(new std::max_align_t[kind.Size / sizeof(std::max_align_t) + 1]);
  kind.Construct(room.get());
  engine::Problems problems(place);
  engine::ReadValue(kind, room.get(), value, {.Found = &problems});
  kind.Destroy(room.get());
  return !problems.Count();
}

// Null reads as absent, and keeps the places of what follows in a list.
void ClearMisfits(const engine::Kind& kind, engine::Value& value, const std::string& place) {
  using engine::Shape;
  if (value.IsNull()) return;
  if (kind.Shape == Shape::Optional) return ClearMisfits(*kind.Element(), value, place);
  // An object is searched member by member, so that one bad value costs itself and not the record
  // around it. Members that the record doesn't know are left as they are.
  if (kind.Shape == Shape::Record && value.IsObject()) {
    for (auto& [name, member] : value.MakeObject())
      if (const engine::Field* field = kind.Record()->FindField(name))
        ClearMisfits(*field->Kind, member, format("{}.{}", place, name));
  } else if (kind.Shape == Shape::List && value.IsList()) {
    int index = 0;
    // The index only serves the log, giving places such as "user_data.Wallet.Currencies[2]".
    for (engine::Value& item : value.MakeList()) ClearMisfits(*kind.Element(), item, format("{}[{}]", place, index++));
  } else if (!Fits(kind, value, place)) {
    value = {};
  }
}

}  // namespace

std::string AppDataMigrations::WithoutMisfits(std::string_view json) {
  engine::Value value = engine::ReadJson(json);
  if (!value.IsObject()) throw std::runtime_error("it is no object");
  ClearMisfits(*engine::KindOf<AppData>(), value, "user_data");
  // The second pass checks the old entries' Type, which MigrateToV1 will read through AppDataV0.
  ClearMisfits(*engine::KindOf<AppDataV0>(), value, "user_data");
  // What names its currencies is not of schema 0, whatever it says, and would lose its wallet as that.
  const engine::Value::List& sums = value["Wallet"]["Currencies"].Items();
  // Left below 1, the text would go through MigrateToV1, which throws at an entry with an Id. At
  // the current version no step runs and the wallet is read as it stands.
  if (value["SchemaVersion"].Int() < 1 && std::ranges::any_of(sums, [](auto& sum) { return sum.Find("Id"); }))
    value.Set("SchemaVersion", AppData::CurrentSchemaVersion);
  // How often he has won stands in his missions, too. Without it the menu would be closed to him.
  if (engine::Value progress = value["LocationsProgress"];
      progress.IsObject() && progress["GlobalLevelIndex"].IsNull()) {
    int wins = 0;
    for (const engine::Value& location : progress["Locations"].Items())
      for (const engine::Value& mission : location["Missions"].Items())
        wins = AddCapped(wins, mission["LevelCounter"].Int());
    // The index is one ahead of the wins: missions won 3 and 2 times give 6.
    progress.Set("GlobalLevelIndex", AddCapped(1, wins));
    value.Set("LocationsProgress", std::move(progress));
  }
  return engine::WriteJson(value);
}

// Must rise by version: Migrate lifts the version to each step's target, so with 2 in front the
// step to 1 would be passed over.
const AppDataMigrations::MigrationStep AppDataMigrations::Steps[] = {{1, &MigrateToV1}, {2, &MigrateToV2}};

AppDataStorage::AppDataLoadResult AppDataMigrations::Migrate(std::string_view json) {
  AppDataStorage::AppDataLoadResult result;
  int version = Parse<AppDataSchemaHeader>(json).SchemaVersion;
  for (const MigrationStep& step : Steps) {
    // A text of version 0 takes both steps, one of version 1 the second alone, one of 2 or more
    // none.
    if (version >= step.TargetSchemaVersion) continue;
    Log::Info(format("Migrate from {} to {} schema", version, step.TargetSchemaVersion));
    result.Data = step.Migrate(json, std::move(result.Data));
    result.Data->SchemaVersion = version = step.TargetSchemaVersion;
    result.Migrated = true;
  }
  // No step ran, so Migrated stays false and the save isn't written back for having been read.
  if (!result.Data) result.Data = Parse<AppData>(json);
  return result;
}

AppData AppDataMigrations::MigrateToV1(std::string_view json, std::optional<AppData> data) {
  if (!data) data = Parse<AppData>(json);
  std::optional<WalletDataV0> old = Parse<AppDataV0>(json).Wallet;
  // Without a wallet there is nothing to rename, and the record keeps it absent.
  if (!old) return std::move(*data);
  // Starts from an empty wallet, as the entries read into the current record carried no id. An old
  // {Type 1, Value 50} becomes "gold" with 50.
  data->Wallet.emplace();
  for (const WalletEntryV0& entry : old->Currencies) {
    if (!entry.Id.empty()) throw std::runtime_error("its wallet is of a later schema, but it names none");
    if (entry.Type) data->Wallet->Set(IdOf(*entry.Type), entry.Value);
  }
  return std::move(*data);
}

AppData AppDataMigrations::MigrateToV2(std::string_view json, std::optional<AppData> data) {
  // Empty when the text was already of schema 1 and this is the first step to run.
  if (!data) data = Parse<AppData>(json);
  if (!data->Persistent) data->Persistent.emplace();
  return std::move(*data);
}
