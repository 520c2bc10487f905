/*
 * Finds assets by type and key, makes them on first demand and remembers them. Every loader has a
 * shelf, whose folder is listed at the first lookup; FindEntry walks the shelves that fit the
 * type, and Load runs the shelf's loader and notes the result or the failure in the entry.
 * LoadAsync may first hand a preparing step to a worker, then goes through the same Load. Entry
 * pointers are used after the lock is released, which works because map nodes don't move; SetRoot
 * clears them, so nothing may be loading then.
 */
#include "engine/data/Assets.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Problems.h"
#include "engine/device/Worker.h"
#include "engine/scene/Component.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

struct Entry {
  std::filesystem::path File;
  // Doesn't keep the asset alive: once it is destroyed this reads as none, and the next Load makes
  // it again.
  Ref<Referable> Made;
  bool Failed = false;  // said so once already
  bool Making = false;
};

struct Shelf {
  Assets::Loader Loader;
  std::map<std::string, Entry, std::less<>> Entries;  // by key
  bool Listed = false;
};

struct Library {
  std::filesystem::path Root;
  std::vector<std::unique_ptr<Shelf>> Shelves;
  std::mutex Mutex;  // over the shelves' lists: workers that read ahead look files up
};

Library& TheLibrary() {
  static auto* library = new Library;
  return *library;
}

void List(Shelf& shelf) {
  if (shelf.Listed) return;
  // Set before the walk, so a folder that is missing counts as an empty shelf and isn't looked for
  // at every lookup.
  shelf.Listed = true;
  std::filesystem::path folder = Assets::Root() / shelf.Loader.Folder;
  std::error_code error;
  for (std::filesystem::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
    // The key is the path below the folder without its ending, behind the prefix:
    // data/doors/oak.json with the ending .json and no prefix gives "doors/oak".
    std::string name = at->path().lexically_relative(folder).generic_string();
    for (const std::string& ending : shelf.Loader.Endings)
      if (name.ends_with(ending) && at->is_regular_file())
        shelf.Entries[shelf.Loader.Prefix + name.substr(0, name.size() - ending.size())].File = at->path();
  }
}

// The shelves that can hold what is wanted: for a component, those of templates.
template <class Visit>
bool EachShelf(TypeId type, Visit visit) {
  const TypeInfo* wanted = Types::Find(type);
  if (!wanted || wanted->Is(IdOf<Component>())) wanted = &Types::Of<Object>();
  // The mutex isn't recursive, so a visit must not call anything that searches the shelves again,
  // such as Exists or Keys.
  std::lock_guard lock(TheLibrary().Mutex);
  for (auto& shelf : TheLibrary().Shelves)
    if (wanted->Is(shelf->Loader.Type)) {
      List(*shelf);
      if (visit(*shelf)) return true;
    }
  return false;
}

Entry* FindEntry(TypeId type, std::string_view key, Shelf** on = nullptr) {
  Entry* entry = nullptr;
  EachShelf(type, [&](Shelf& shelf) {
    auto found = shelf.Entries.find(key);
    if (size_t colon = key.find(':');
        found == shelf.Entries.end() && colon != key.npos) {  // a part of a file, "soldier:Run"
      auto whole = shelf.Entries.find(key.substr(0, colon));
      if (whole != shelf.Entries.end()) {
        // The part gets its own entry, so it is made and remembered apart from the whole. Nothing
        // looks into the file here: Exists says yes to any part of a known file.
        Entry part;
        part.File = whole->second.File;
        found = shelf.Entries.emplace(key, part).first;
      }
    }
    if (found == shelf.Entries.end()) return false;
    entry = &found->second;
    if (on) *on = &shelf;
    return true;
  });
  return entry;
}

Referable* MakeDataAsset(const std::string& key, const std::filesystem::path& file) {
  Value data = ReadJson(ReadFile(file));
  const std::string& name = data["type"].Text();
  const TypeInfo* type = Types::Find(name);
  if (!type || !type->Is(IdOf<DataAsset>())) {
    std::vector<std::string_view> known;
    for (const TypeInfo* each : Types::All())
      if (each->Is(IdOf<DataAsset>())) known.push_back(each->Name);
    throw LineError(std::max(data["type"].Line, 1),
                    format("there is no data asset class \"{}\"{}", name, Suggest(name, known)));
  }
  auto* asset = static_cast<DataAsset*>(type->As(type->Make(), IdOf<DataAsset>()));
  asset->Key = key;
  // Load stores the result only after Make returns. With it set here already, an asset that names
  // this one back gets it, still half read, instead of the error about holding itself.
  FindEntry(IdOf<DataAsset>(), key)->Made = asset;  // assets may name each other in a circle
  Problems problems(Assets::Shown(file));
  ReadRecord(*type, type->As(asset, type->Id), data, {.Content = true, .Found = &problems});
  asset->OnLoaded();
  return asset;
}

}  // namespace

std::string_view Asset::Name() const {
  std::string_view name = Key;
  size_t slash = name.rfind('/');
  return slash == std::string_view::npos ? name : name.substr(slash + 1);
}

bool AssetReference::Valid() const { return !Key.empty() && Assets::Exists(IdOf<Object>(), Key); }

const Kind* SpecialKind<AssetReference>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<AssetReference>(Shape::Special, "an asset's key");
    made.Read = [](void* to, const Value& from, const Reading& reading) {
      auto& reference = *static_cast<AssetReference*>(to);
      reference.Key = from.Text();  // anything but a text is an empty reference
      // An unknown key stays in the reference; it is only reported, and only for content with a
      // list of problems.
      if (reading.Content && reading.Found && !reference.Key.empty() && !reference.Valid())
        reading.Found->AddUnknown(from.Line, format("there is no template \"{}\"", reference.Key), reference.Key,
                                  Assets::Keys(IdOf<Object>()));
    };
    made.Write = [](const void* from) { return Value(static_cast<const AssetReference*>(from)->Key); };
    return made;
  }();
  return &kind;
}

void Assets::AddLoader(Loader loader) {
  auto shelf = std::make_unique<Shelf>();
  shelf->Loader = std::move(loader);
  TheLibrary().Shelves.push_back(std::move(shelf));
}

void Assets::AddDataLoader() {
  AddLoader({.Type = IdOf<DataAsset>(), .Folder = "data", .Endings = {".json"}, .Make = &MakeDataAsset, .Prefix = ""});
}

void Assets::SetRoot(std::filesystem::path content) {
  Library& library = TheLibrary();
  library.Root = std::move(content);
  // With Listed false again the next lookup reads the new folder. Failures are forgotten too, so
  // those keys are tried afresh.
  for (auto& shelf : library.Shelves) shelf->Entries.clear(), shelf->Listed = false;
}

std::filesystem::path Assets::Root() {
  Library& library = TheLibrary();
  if (library.Root.empty()) {
    std::error_code error;
    std::filesystem::path start = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    // Climbs from the working folder first, then from the program's: started in /game/build/bin,
    // it finds /game/content if that holds scenes. The top folder is its own parent, which ends
    // the climb.
    for (std::filesystem::path folder : {std::filesystem::current_path(error), start})
      for (; library.Root.empty(); folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "content" / "scenes", error)) library.Root = folder / "content";
        if (folder == folder.parent_path()) break;
      }
    if (library.Root.empty())
      throw std::runtime_error(
          "There is no folder content/ here or beside the program: start the game from its own folder");
  }
  return library.Root;
}

std::string Assets::Shown(const std::filesystem::path& file) {
  return (std::filesystem::path("content") / file.lexically_relative(Root())).generic_string();
}

void Assets::LoadAll() {
  for (size_t i = 0; i < TheLibrary().Shelves.size(); ++i) {
    Shelf& shelf = *TheLibrary().Shelves[i];
    List(shelf);
    // Loading can add entries for parts to this same map; its iterators stay valid, and the loop
    // may come by the new ones as well.
    for (const auto& [key, entry] : shelf.Entries) Load(shelf.Loader.Type, key);
  }
}

bool Assets::Exists(TypeId type, std::string_view key) { return FindEntry(type, key) != nullptr; }

std::vector<std::string> Assets::Keys(TypeId type) {
  std::vector<std::string> keys;
  EachShelf(type, [&](Shelf& shelf) {
    for (const auto& [key, entry] : shelf.Entries) keys.push_back(key);
    // Never satisfied, so the walk passes every fitting shelf; a key on two shelves comes twice.
    return false;
  });
  std::sort(keys.begin(), keys.end());
  return keys;
}

std::filesystem::path Assets::FileOf(TypeId type, std::string_view key) {
  const Entry* entry = FindEntry(type, key);
  return entry ? entry->File : std::filesystem::path();
}

std::string Assets::FaultAt(const DataAsset& asset, std::string_view member, std::string_view text) {
  const std::filesystem::path file = FileOf(IdOf<DataAsset>(), asset.Key);
  return format("{}:{}: {}", Shown(file), std::max(ReadJson(ReadFile(file))[member].Line, 1), text);
}

Referable* Assets::Load(TypeId type, std::string_view key) {
  Shelf* shelf = nullptr;
  Entry* entry = FindEntry(type, key, &shelf);
  const TypeInfo* wanted = Types::Find(type);
  std::string_view name = wanted ? wanted->Name : "template";
  if (!entry) {
    const std::vector<std::string> keys = Keys(type);
    const std::vector<std::string_view> known(keys.begin(), keys.end());
    const std::string near = Suggest(key, known);
    Log::Error(format("There is no {} \"{}\" in {}{}", name, key, Root().string(),
                      near.empty() ? ": add it, or take it again from the repository" : near));
    return nullptr;
  }
  // After a failure the loader isn't run again, so the log gets one report instead of one per
  // call.
  if (!entry->Made && !entry->Failed) {
    // Still being made, with nothing in Made: the loader has come back to its own key.
    if (entry->Making) {
      Log::Error(format("{}: it holds itself", Shown(entry->File)));
      return nullptr;
    }
    entry->Making = true;
    std::string own(key);
    try {
      Referable* made = shelf->Loader.Make(own, entry->File);
      // A thing that its loader left untyped takes the shelf's type, since the checks below need
      // Info().
      if (made && !made->Info()) TypeInfo::SetType(*made, *Types::Find(shelf->Loader.Type));
      if (made && made->Info()->Is(IdOf<Asset>()))
        static_cast<Asset*>(made->Info()->As(made, IdOf<Asset>()))->Key = own;
      entry->Made = made;
      entry->Failed = !made;
    } catch (const std::exception& error) {
      entry->Failed = true;
      Problems::Report(FaultIn(Shown(entry->File), error) +
                       " (it is left out: mend the file, or take it again from the repository)");
    }
    entry->Making = false;
  }
  Referable* made = entry->Made.Get();
  // A shelf can hold several classes below its loader's type, so a key may name the wrong one. For
  // a component the check is skipped: what comes back is a template, not the component.
  if (made && wanted && !wanted->Is(IdOf<Component>()) && !made->Info()->Is(type)) {
    Log::Error(format("{} is a {}, not a {}", Shown(entry->File), made->Info()->Name, name));
    return nullptr;
  }
  return made;
}

std::shared_ptr<AssetLoad> Assets::LoadAsync(TypeId type, std::string_view key, std::function<void(Referable*)> then) {
  auto load = std::make_shared<AssetLoad>();
  load->_key = key;
  load->_type = type;
  load->_then = std::move(then);
  auto finish = [load] {
    load->_result = Load(load->_type, load->_key);
    // Set before the callback, so that it already finds the load done.
    load->_done = true;
    if (load->_then) load->_then(load->_result.Get());
  };
  Shelf* shelf = nullptr;
  Entry* entry = FindEntry(type, key, &shelf);
  // Preparing is only for a known key that isn't made yet; otherwise finish goes straight to
  // Frame, and Load reports an unknown key from there.
  void (*prepare)(const std::string&) = entry && !entry->Made ? shelf->Loader.Prepare : nullptr;
  if (prepare) Worker::Start([prepare, own = load->_key] { prepare(own); }, finish);
  else Frame::Later(finish);
  return load;
}

}  // namespace engine
