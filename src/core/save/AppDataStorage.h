#pragma once

#include <functional>

#include "core/save/AppData.h"

// Where one record is kept between two runs.
template <class T>
class IDataStorage {
 public:
  virtual ~IDataStorage() = default;
  virtual bool TryLoad(T& data) = 0;               // false, and data untouched, when there is nothing that can be read
  virtual bool TryLoadRaw(std::string& json) = 0;  // false when nothing is stored
  virtual bool TryLoadLastGoodRaw(std::string& json) = 0;  // what was stored before that
  virtual void Save(const T& data) = 0;
  virtual void Delete() = 0;
  // Keeps what is stored in another place, for good, so that the next Save doesn't end it. Returns the place's name.
  virtual std::string SetAside() = 0;
};

// Owns the player's progress in memory. Every change goes through Edit, and Save writes what was edited:
//
//   storage->Edit([](AppData& data) { data.Persistent->SetBool("seen", true); });
//   storage->Save();
class AppDataStorage : public engine::Referable {
 public:
  struct AppDataLoadResult {
    std::optional<AppData> Data;
    bool Migrated = false;  // it changed on its way and is to be written back
  };
  // Reads a stored text, of whatever age. Throws a text when it can't be read.
  using Migration = std::function<AppDataLoadResult(std::string_view json)>;

  explicit AppDataStorage(std::unique_ptr<IDataStorage<AppData>> storage);

  const AppData& Data() const { return _data; }  // for this moment: Load replaces it

  // Changes the data in memory and counts its revision.
  void Edit(const std::function<void(AppData&)>& mutator);
  void Save();  // writes it, unless nothing was edited since

  // Takes what is stored. What can't be read is set aside; the last good save takes the place of that and of one
  // that is missing. Where neither reads cleanly, the newer one loses only what is of the wrong kind. Where there is
  // none, a new game begins.
  void Load(const Migration& migrate = nullptr);
  // Puts a text in the place of the whole save, as if it had been stored and loaded; an empty one begins a new game.
  // Throws when the text can't be read: everything then stays as it was.
  void Import(std::string_view json, const Migration& migrate);

  Event<const AppData&> Loaded, Changed;

 private:
  void Take(AppDataLoadResult read);

  std::unique_ptr<IDataStorage<AppData>> _storage;
  AppData _data;
  bool _dirty = false;
};
