#pragma once

#include "Common.h"
#include "engine/data/Records.h"

class Entity;

// Holds the entities of all scenes, and stores them as one text in the preferences. It stands alone on a root object,
// before the scene's SceneSaveManager; where there is one already, that object ends. What can't be read is logged and
// left out, and a whole store that can't is set aside.
class EntitySerializer : public Component {
 public:
  struct SceneData {
    std::string LevelName;
    bool IsFirstLoaded = false;         // written, but not yet applied to its scene
    std::vector<std::string> Entities;  // the JSON of each one's BasicData
    static void Describe(Type<SceneData>& type);
  };
  struct GameData {
    std::vector<SceneData> Scenes;
    static void Describe(Type<GameData>& type);
  };

  static inline Ref<EntitySerializer> Instance;
  bool DontDestroy = true;  // lives through changes of scene

  void Save(std::string_view levelName);             // UpdateLevelData, then the whole store is written and flushed
  void Load(std::string_view levelName);             // restores the entities that are there, those switched off too
  void Delete(std::string_view levelName);           // in memory
  void UpdateLevelData(std::string_view levelName);  // likewise
  static bool LevelIsFirstLoaded(std::string_view levelName);  // also when nothing is known of it

  static void AddEntity(Entity* entity);
  static void RemoveEntity(Entity* entity);
  static Entity* GetEntityByID(std::string_view id);  // the oldest; null when there is none

  // For components that save a described record. Reading throws when the text is none.
  template <class T>
  static std::string GetDataFromObject(const T& object) {
    return engine::ToJson(object, {.Indent = 2});
  }
  template <class T>
  static T GetObjectFromData(std::string_view data) {
    T object{};
    engine::FromJson(data, object);
    return object;
  }
  template <class T>
  static T GetObjectFromDataAnon(std::string_view data, const T& /*shape*/) {
    return GetObjectFromData<T>(data);
  }

  static void Describe(Type<EntitySerializer>& type);

 protected:
  void OnCreate() override;

 private:
  SceneData* Find(std::string_view levelName);

  static constexpr std::string_view _gameDataKey = "GameData";
  static inline std::vector<Ref<Entity>> _loadedEntities;
  GameData _gameData;
};
