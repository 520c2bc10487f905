/*
 * Checks how the player's progress is stored, migrated, salvaged and imported, by writing texts
 * straight into the preferences and looking at what AppDataStorage makes of them. Most tests
 * follow one path: put a text under "user_data", open a new storage, load it with the migrations,
 * then compare both the data and the text that is stored afterwards. The preferences are shared by
 * all storages of a test, which lets a second one stand for the next start of the game. The tests
 * of wrong values use a storage of their own instead, which holds a single text.
 */
#include <gtest/gtest.h>

#include <ranges>

#include "core/save/AppDataMigrations.h"
#include "core/save/PlayerPrefsDataStorage.h"
#include "engine/data/Files.h"
#include "tests/World.h"

namespace {

std::unique_ptr<AppDataStorage> Open() {
  return std::make_unique<AppDataStorage>(std::make_unique<PlayerPrefsDataStorage<AppData>>("user_data"));
}

std::string Stored() { return Preferences::GetText("user_data"); }

// The exact form that is written: the order of members and the nulls count too, as tests compare
// it as text.
constexpr std::string_view Current =
    R"({"Revision":7,"SchemaVersion":2,"Wallet":{"Currencies":[{"Id":"money","Value":40}]},"Stats":null,"Equipment":null,"LocationsProgress":null,)"
    R"("Purchases":null,"ItemsState":null,"Achievements":null,"BattlePass":null,"Energy":null,"Persistent":{"Bools":[],"Ints":[{"Key":"A","Value":1}],"Strings":[]}})";

TEST(AppDataStorage, WritesWhatWasEditedOnceInItsExactForm) {
  auto storage = Open();
  storage->Load(&AppDataMigrations::Migrate);
  EXPECT_EQ(storage->Data().Revision, -1);
  storage->Save();
  // A save without an edit before it writes nothing, not even the fresh data.
  EXPECT_EQ(Stored(), "");
  int changes = 0;
  // Adds one only if the new revision is there already when the listener is called.
  storage->Changed.Add(nullptr, [&](const AppData& data) { changes += data.Revision >= 0; });
  storage->Edit([](AppData& data) { data.Persistent->SetInt("A", 1); });
  storage->Edit([](AppData& data) { data.Wallet.emplace().Set("money", 40); });
  EXPECT_EQ(Stored(), "");
  storage->Save();
  EXPECT_EQ(changes, 2);
  std::string text(Current);
  // Two edits lead from revision -1 over 0 to 1, where Current has 7. The first ":7" in the text
  // is the revision.
  text.replace(text.find(":7"), 2, ":1");
  EXPECT_EQ(Stored(), text);
  // Changed behind the storage's back: if the next Save wrote without a new edit, this text would
  // be gone.
  Preferences::SetText("user_data", "untouched");
  storage->Save();
  EXPECT_EQ(Stored(), "untouched");
}

TEST(AppDataStorage, ReadsSavesOfEverySchema) {
  struct Case {
    std::string_view Text;
    // Lines is the number of migration steps, one log line for each: two from a save without
    // SchemaVersion, one from schema 1, none from schema 2.
    int Money, Gold, Lines;
    int64_t Revision;
  };
  for (const Case& each :
       {Case{R"({"Revision":3,"Wallet":{"Currencies":[{"Type":0,"Value":150},{"Type":1,"Value":3}]}})", 150, 3, 2, 3},
        Case{R"({"Revision":3,"Wallet":{"Currencies":[{"Type":0,"Value":150},{"Type":3,"Value":1}]}})", 150, 0, 2, 3},
        Case{R"({"Revision":4,"Stats":{"Expirience":9}})", 0, 0, 2, 4},
        Case{R"({"SchemaVersion":1,"Revision":5,"Wallet":{"Currencies":[{"Id":"gold","Value":8}]}})", 0, 8, 1, 5},
        Case{Current, 40, 0, 0, 7}}) {
    SCOPED_TRACE(each.Text);
    Preferences::SetText("user_data", each.Text);
    auto storage = Open();
    LogCatcher log;
    storage->Load(&AppDataMigrations::Migrate);
    EXPECT_EQ(log.Count("Migrate from"), each.Lines);
    // Nothing else may be logged, so a currency of an unknown Type, as in the second case, is
    // passed over in silence.
    EXPECT_EQ(log.Messages.size(), size_t(each.Lines));
    const AppData& data = storage->Data();
    EXPECT_EQ(data.Wallet ? data.Wallet->Get("money") : 0, each.Money);
    EXPECT_EQ(data.Wallet ? data.Wallet->Get("gold") : 0, each.Gold);
    EXPECT_EQ(data.Revision, each.Revision);
    EXPECT_EQ(data.SchemaVersion, 2);
    EXPECT_EQ(Stored() == each.Text, each.Lines == 0);  // only what was migrated is written back
    if (!each.Lines) continue;
    std::string written = Stored();
    // A second start finds the migrated text: it neither changes it nor migrates again, so the
    // count of log lines stays as it was.
    auto again = Open();
    again->Load(&AppDataMigrations::Migrate);
    EXPECT_EQ(Stored(), written);
    EXPECT_EQ(log.Count("Migrate from"), each.Lines);
  }
}

// The only copy of a player's progress must outlive a fault of the disk, and every save after it.
TEST(AppDataStorage, KeepsADamagedSaveOutOfTheWay) {
  // The first breaks off within a name; the second is sound JSON but a list where an object
  // belongs.
  for (std::string_view damaged : {"{\"Revision\":12,\"Wal", "[]"}) {
    Preferences::SetText("user_data", damaged);
    auto storage = Open();
    LogCatcher log;
    storage->Load(&AppDataMigrations::Migrate);
    EXPECT_TRUE(log.Has("can't be read"));
    EXPECT_EQ(storage->Data().Revision, -1);
    // The game goes on after the loss and saves over "user_data"; what was set aside must survive
    // that.
    storage->Edit(nullptr);
    storage->Save();
  }
  // Nothing was flushed by the test itself, yet both copies must be there after reopening. The
  // second found the first name taken and went to "_2", so it didn't replace the earlier one.
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetText("user_data_damaged"), "{\"Revision\":12,\"Wal");
  EXPECT_EQ(Preferences::GetText("user_data_damaged_2"), "[]");
}

TEST(AppDataStorage, FallsBackOnTheLastGoodSave) {
  // Finishing after each text makes it a save of its own, so the one before can become the last
  // good one.
  auto write = [](std::string_view text) {
    Preferences::SetText("user_data", text);
    Preferences::Flush();
    Preferences::Finish();
  };
  auto changed = [](std::string_view from, std::string_view to) {
    std::string text(Current);
    return text.replace(text.find(from), from.size(), to);
  };
  // From an empty text to a single member of the wrong kind. The first 90 characters end in the
  // middle of the name "Stats", behind a complete wallet: even so the whole older save is
  // preferred to the readable part.
  for (const std::string& damaged :
       {std::string(), std::string("{}"), std::string(Current.substr(0, 90)), changed("SchemaVersion", "SchemaVersoin"),
        changed(":2,", R"(:"2",)"), changed("40", R"("40")"), changed(R"("Stats":null)", R"("Stats":[])")}) {
    SCOPED_TRACE(damaged);
    // Otherwise the copy of the next round would get a numbered name and the check below would
    // read the old one.
    Preferences::Delete("user_data_damaged");
    // "before" is older than Current and must not be the one that comes back.
    write("before");
    write(Current);
    write(damaged);
    auto storage = Open();
    LogCatcher log;
    storage->Load(&AppDataMigrations::Migrate);
    EXPECT_TRUE(log.Has("the last good one takes its place"));
    EXPECT_EQ(Stored(), Current);
    EXPECT_EQ(Preferences::GetText("user_data_damaged"), damaged);
  }

  Open()->Import("", &AppDataMigrations::Migrate);  // a new game that was asked for stays one
  Preferences::Open(Preferences::Folder());
  auto storage = Open();
  storage->Load(&AppDataMigrations::Migrate);
  EXPECT_EQ(storage->Data().Revision, -1);
}

// --- one value of the wrong kind ---
struct Place {
  // Where a loss is allowed when this value is spoiled: here or further down.
  std::string Path;
  // Points into the tree that was searched, so it holds only as long as the containers above it
  // aren't replaced.
  Value* At;
};

// Those within a value stand behind it.
void FindPlaces(Value& value, const std::string& path, std::vector<Place>& places) {
  auto add = [&](const auto& name, Value& part) {
    std::string at = format("{}/{}", path, name);
    // Spoiling "/Wallet/Currencies/0/Type" may thus cost all of "/Wallet/Currencies/0", but not
    // its neighbour.
    places.push_back({at.ends_with("/Type") ? path : at, &part});  // a sum without its currency is nothing
    FindPlaces(part, at, places);
  };
  if (value.IsObject())
    for (auto& [name, member] : value.MakeObject()) add(name, member);
  else if (value.IsList())
    for (size_t i = 0; i < value.Size(); ++i) add(i, value.MakeList()[i]);
}

// Collects the paths of what before has and after lacks or has otherwise. Objects are compared by
// the names in before, so additions don't count. Lists of equal length are compared place by
// place. If the lengths differ, an item is lost when no equal one is left: from [a, b, c] to [a,
// c] only the path ending in "/1" is reported, though c has moved.
void FindLost(const Value& before, const Value& after, const std::string& path, std::vector<std::string>& lost) {
  const Value::List &items = before.Items(), &left = after.Items();
  if (before.IsObject() && after.IsObject()) {
    for (const auto& [name, member] : before.Fields()) FindLost(member, after[name], path + "/" + name, lost);
  } else if (items.empty() || left.empty()) {
    // Single values end up here, and lists of which one is empty: these are reported once, as a
    // whole.
    if (before != after) lost.push_back(path);
  } else {
    for (size_t i = 0; i < items.size(); ++i)
      if (items.size() == left.size()) FindLost(items[i], left[i], format("{}/{}", path, i), lost);
      else if (!std::ranges::count(left, items[i])) lost.push_back(format("{}/{}", path, i));
  }
}

// As after an update that reads one member otherwise than the last one wrote it: then both files have it.
struct SameInBothFiles : IDataStorage<AppData> {
  explicit SameInBothFiles(std::string text) : Text(std::move(text)) {}
  bool TryLoad(AppData&) override { return false; }
  bool TryLoadRaw(std::string& json) override { return json = Text, true; }
  // The same text again, so falling back gains nothing and the storage has to make do with what is
  // readable in it.
  bool TryLoadLastGoodRaw(std::string& json) override { return json = Text, true; }
  void Save(const AppData&) override {}
  void Delete() override {}
  std::string SetAside() override { return ""; }

  std::string Text;
};

TEST(AppDataStorage, AValueOfTheWrongKindInBothFilesCostsNothingElse) {
  auto loaded = [](const std::string& text) {
    AppDataStorage storage(std::make_unique<SameInBothFiles>(text));
    storage.Load(&AppDataMigrations::Migrate);
    // Written and read again, to have a tree that FindLost can compare whatever the schema of the
    // text was.
    return ReadJson(ToJson(storage.Data()));
  };
  for (const char* player : {"schema-0", "schema-1", "schema-2"}) {
    // The file holds the save as a text within JSON, hence it is parsed here and once more below.
    const std::string text = ReadJson(ReadFile(format("tests/saves/{}/preferences.json", player)))["user_data"].Text();
    const Value whole = loaded(text);
    Value changed = ReadJson(text);
    std::vector<Place> places;
    FindPlaces(changed, "", places);
    // Guards against a loop that passes because it found hardly anything to spoil.
    EXPECT_GT(places.size(), 80u);
    // Overwriting a container may leave the pointers to its parts dangling, even if it is put
    // back. Parts stand behind their container, so going backwards deals with them first.
    for (const Place& place : places | std::views::reverse) {
      const Value right = *place.At;
      // One is wrong for numbers, the other for texts, lists and objects. Where -5 is fit, the
      // member just changes, which is within its own path.
      for (const Value& wrong : {Value("wrong"), Value(-5)}) {
        *place.At = wrong;
        std::vector<std::string> lost;
        FindLost(whole, loaded(WriteJson(changed)), "", lost);
        for (const std::string& each : lost)
          EXPECT_TRUE(each.starts_with(place.Path)) << player << ": " << place.Path << " takes along " << each;
      }
      *place.At = right;
    }
  }
}

TEST(AppDataStorage, HowFarHeHasComeIsKnownFromHisMissionsWhereTheNumberCantBeRead) {
  // The number is given as a word, and both files say the same, so the 6 has to be worked out from
  // the two missions.
  const std::string text = R"({ "SchemaVersion": 2, "LocationsProgress": { "GlobalLevelIndex": "six",
      "Locations": [ { "Missions": [ { "LevelCounter": 3 }, { "LevelCounter": 2 } ] } ] } })";
  AppDataStorage storage(std::make_unique<SameInBothFiles>(text));
  storage.Load(&AppDataMigrations::Migrate);
  EXPECT_EQ(storage.Data().LocationsProgress->GlobalLevelIndex, 6);
}

TEST(AppDataStorage, KeepsTheLastGoodSaveUntilItIsStoredAgain) {
  // Leaves a broken save in front and Current as the last good one behind it.
  for (std::string_view text : {Current, Current.substr(0, 90)}) {
    Preferences::SetText("user_data", text);
    Preferences::Flush();
    Preferences::Finish();
  }
  // A directory has the name of the file to be written, so storing fails, as Finish reports below.
  std::filesystem::create_directory(Preferences::Folder() / "preferences.json.new");  // as bad as a full disk
  LogCatcher log;
  // The first start restores Current but can't store it. Had it used up the last good save in
  // doing so, the second start would have nothing to restore.
  for (int start = 0; start < 2; ++start) {
    Preferences::Open(Preferences::Folder());
    Open()->Load(&AppDataMigrations::Migrate);
    EXPECT_EQ(Stored(), Current) << start;
    EXPECT_FALSE(Preferences::Finish());
  }
}

TEST(AppDataStorage, TakesAnImportedSaveOnlyWhenItIsOne) {
  Preferences::SetText("user_data", Current);
  auto storage = Open();
  storage->Load(&AppDataMigrations::Migrate);
  int loaded = 0;
  storage->Loaded.Add(nullptr, [&](const AppData&) { ++loaded; });
  // No JSON at all, JSON that isn't an object, and JSON that breaks off. A refused import throws
  // and leaves both the stored text and the loaded data alone.
  for (std::string_view wrong : {"%\x02garbage", "12", "{\"Revision\":"}) {
    EXPECT_THROW(storage->Import(wrong, &AppDataMigrations::Migrate), std::runtime_error);
    EXPECT_EQ(Stored(), Current);
    EXPECT_EQ(storage->Data().Revision, 7);
  }
  // An import is migrated and stored at once, without a call of Save: Type 1 of the old form is
  // "gold" in the new one.
  storage->Import(R"({"Revision":90,"Wallet":{"Currencies":[{"Type":1,"Value":3}]}})", &AppDataMigrations::Migrate);
  EXPECT_EQ(storage->Data().Wallet->Get("gold"), 3);
  EXPECT_TRUE(
      Stored().starts_with(R"({"Revision":90,"SchemaVersion":2,"Wallet":{"Currencies":[{"Id":"gold","Value":3}]})"));
  storage->Import("", &AppDataMigrations::Migrate);  // a new game
  EXPECT_EQ(Stored(), "");
  EXPECT_EQ(storage->Data().Revision, -1);
  // One for each of the two imports that were taken. The refused ones don't count, and the first
  // Load came before the listener.
  EXPECT_EQ(loaded, 2);
}

TEST(PersistentData, FindsWhatWasSetByExactKeys) {
  PersistentData data;
  data.SetString("a", "small");
  data.SetString("A", "large");
  // The same key again replaces the value, while "A" differs from "a": three calls leave two
  // entries.
  data.SetString("a", "smaller");
  data.SetBool("", true);
  EXPECT_EQ(data.Strings.size(), 2u);
  EXPECT_EQ(data.GetString("a", ""), "smaller");
  EXPECT_EQ(data.GetString("A", ""), "large");
  EXPECT_EQ(data.GetString("b", "none"), "none");
  EXPECT_TRUE(data.Bools.empty());
  EXPECT_TRUE(data.GetBool("", true));
}

}  // namespace
