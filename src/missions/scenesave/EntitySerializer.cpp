/*
 * One list of entity records is kept in memory for each level name, filled from the live entities
 * and applied back to them. The preferences are read once, in OnCreate, and the whole store is
 * written by Save; Load works from memory alone, and changes by UpdateLevelData or Delete wait for
 * the next Save. The static list of loaded entities is separate: it serves GetEntityByID, while
 * saving and loading search the scenes themselves.
 */
#include "missions/scenesave/EntitySerializer.h"

#include <algorithm>

#include "engine/data/Preferences.h"
#include "missions/scenesave/Entity.h"

using engine::Preferences;

void EntitySerializer::OnCreate() {
  if (Instance) return Object::Destroy(Self());
  Instance = this;
  if (DontDestroy) Self()->KeepAcrossScenes();
  if (!Preferences::Has(_gameDataKey)) return;
  const std::string text = Preferences::GetText(_gameDataKey);
  try {
    // Assigned only once the whole text has been read, so a failure leaves the store empty, not
    // half filled.
    _gameData = GetObjectFromData<GameData>(text);
  } catch (const std::exception& error) {
    Log::Warning(format("The scenes' save can't be read and is set aside: {}", error.what()));
    // The next Save overwrites the main key, so the unreadable text is first copied to
    // GameData_damaged, over any earlier copy there.
    Preferences::SetText(format("{}_damaged", _gameDataKey), text);
  }
}

// The pointer leads into the Scenes vector; don't hold it while scenes are added or deleted.
EntitySerializer::SceneData* EntitySerializer::Find(std::string_view levelName) {
  auto found = std::ranges::find(_gameData.Scenes, levelName, &SceneData::LevelName);
  return found == _gameData.Scenes.end() ? nullptr : &*found;
}

void EntitySerializer::UpdateLevelData(std::string_view levelName) {
  // Gathered before the scene is looked up, because GetData runs the components' own code and a
  // pointer from Find might not outlast that.
  std::vector<std::string> entities;
  for (const Entity* entity : Scenes::FindAll<Entity>(true))
    if (!entity->ID.empty()) entities.push_back(entity->GetData());
  // The list is replaced whole, so entities that are gone drop out of the record. A known scene
  // keeps its IsFirstLoaded; a new one starts with true until its first Load.
  if (SceneData* scene = Find(levelName)) scene->Entities = std::move(entities);
  else _gameData.Scenes.push_back({std::string(levelName), true, std::move(entities)});
}

void EntitySerializer::Save(std::string_view levelName) {
  UpdateLevelData(levelName);
  Preferences::SetText(_gameDataKey, engine::ToJson(_gameData, {.Indent = 4}));
  Preferences::Flush();
}

void EntitySerializer::Load(std::string_view levelName) {
  SceneData* scene = Find(levelName);
  if (!scene) return;
  scene->IsFirstLoaded = false;
  const std::vector<std::string> texts = scene->Entities;  // whoever wakes may save
  const std::vector<Entity*> all = Scenes::FindAll<Entity>(true);
  // Held as Refs and tested before use, since restoring one entity wakes code that may destroy
  // another.
  std::vector<Ref<Entity>> waiting(all.begin(), all.end());
  for (const std::string& text : texts) {
    Entity::BasicData data;
    try {
      if (!text.empty()) engine::FromJson(text, data);
    } catch (const std::exception& error) {
      Log::Warning(format("A saved entity of {} can't be read: {}", levelName, error.what()));
      continue;
    }
    auto found = std::ranges::find_if(waiting, [&](Ref<Entity> entity) { return entity && entity->ID == data.ID; });
    // The entity leaves the waiting list before SetData runs, so none is restored twice. Where two
    // objects share an ID, the first record goes to the first found and the second to the other.
    if (!data.ID.empty() && found != waiting.end()) std::exchange(*found, {})->SetData(data);
  }
}

void EntitySerializer::Delete(std::string_view levelName) {
  // After this the level counts as not yet loaded again; an unknown name changes nothing.
  std::erase_if(_gameData.Scenes, [&](const SceneData& scene) { return scene.LevelName == levelName; });
}

bool EntitySerializer::LevelIsFirstLoaded(std::string_view levelName) {
  const SceneData* scene = Instance ? Instance->Find(levelName) : nullptr;
  return !scene || scene->IsFirstLoaded;
}

// Appending keeps the order of creation, by which GetEntityByID finds the oldest first.
void EntitySerializer::AddEntity(Entity* entity) { _loadedEntities.emplace_back(entity); }
void EntitySerializer::RemoveEntity(Entity* entity) { std::erase(_loadedEntities, Ref<Entity>(entity)); }

Entity* EntitySerializer::GetEntityByID(std::string_view id) {
  for (Ref<Entity> entity : _loadedEntities)
    if (entity && entity->ID == id) return entity.Get();
  return nullptr;
}

void EntitySerializer::SceneData::Describe(Type<SceneData>& type) {
  using Me = SceneData;
  type.Field("LevelName", &Me::LevelName);
  type.Field("IsFirstLoaded", &Me::IsFirstLoaded);
  type.Field("Entities", &Me::Entities);
}

void EntitySerializer::GameData::Describe(Type<GameData>& type) { type.Field("Scenes", &GameData::Scenes); }
void EntitySerializer::Describe(Type<EntitySerializer>& type) {
  type.Field("DontDestroy", &EntitySerializer::DontDestroy);
}
