#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Routine.h"
#include "engine/data/Type.h"

namespace engine {

// Something made from a file of content/: one shared instance per key, for the life of the process, compared by
// identity.
class Asset : public Referable {
 public:
  std::string Key;                // "weapons/rifle"
  std::string_view Name() const;  // "rifle"
  static void Describe(Type<Asset>&) {}

 protected:
  Asset() = default;
};

// An asset that people write by hand: content/data/KEY.json, { "type": "WeaponDataSO", fields... }.
class DataAsset : public Asset {
 public:
  static void Describe(Type<DataAsset>& type) { type.Base<Asset>(); }
  virtual void OnLoaded() {}  // after its fields were filled

 protected:
  DataAsset() = default;
};

// An asset on its way.
class AssetLoad : public AsyncOperation {
 public:
  bool Done() const override { return _done; }
  Referable* Result() const { return _result.Get(); }  // null when it failed

 private:
  friend class Assets;
  std::string _key;
  const void* _type = nullptr;
  Ref<Referable> _result;
  std::function<void(Referable*)> _then;
  bool _done = false;
};

// Names an asset without loading it; authored as a text.
struct AssetReference {
  std::string Key;
  bool Valid() const;  // there is such a file
  bool operator==(const AssetReference&) const = default;
};
template <>
struct SpecialKind<AssetReference> {
  static const Kind* Get();
};

// Finds and loads content. Keys are looked up in a manifest made from content/; they never become paths.
class Assets {
 public:
  // Loads it unless it is there. Null, with one message that says the file and what to do, when it can't be had. T is
  // an asset class, or Object for templates.
  template <class T>
  static T* Load(std::string_view key) {
    Referable* asset = Load(IdOf<T>(), key);
    return asset ? static_cast<T*>(asset->Info()->As(asset, IdOf<T>())) : nullptr;
  }
  static Referable* Load(TypeId type, std::string_view key);

  // Loads it in the background; `then` gets it, or null, on the main thread in a later frame.
  template <class T>
  static std::shared_ptr<AssetLoad> LoadAsync(std::string_view key, std::function<void(Referable*)> then = nullptr) {
    return LoadAsync(IdOf<T>(), key, std::move(then));
  }
  static std::shared_ptr<AssetLoad> LoadAsync(TypeId type, std::string_view key, std::function<void(Referable*)> then);

  // How one kind of file becomes an asset. Rooms add theirs once at start.
  struct Loader {
    TypeId Type;                                                                    // what references must want
    std::string Folder;                                                             // below content/
    std::vector<std::string> Endings;                                               // ".png"
    Referable* (*Make)(const std::string& key, const std::filesystem::path& file);  // throws a text when it can't
    std::string Prefix;                                                             // put before the keys, "models/"
    void (*Prepare)(const std::string& key) = nullptr;  // runs on a worker before an asynchronous load, to read ahead
  };
  static void AddLoader(Loader loader);
  static void AddDataLoader();  // of data assets

  static void LoadAll();  // everything there is, for the content check

  static bool Exists(TypeId type, std::string_view key);
  static std::vector<std::string> Keys(TypeId type);  // in alphabetical order
  static void SetRoot(
      std::filesystem::path content);  // by default: beside the program, or the working folder's content/
  static std::filesystem::path Root();
  static std::string Shown(const std::filesystem::path& file);             // "content/data/x.json", for messages
  static std::filesystem::path FileOf(TypeId type, std::string_view key);  // empty when there is none
  // "content/data/x.json:3: TEXT", with the line of that member, for rules that the engine can't know.
  static std::string FaultAt(const DataAsset& asset, std::string_view member, std::string_view text);
};

}  // namespace engine
