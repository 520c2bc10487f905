#pragma once

#include "Common.h"

// Marks an object whose state outlives its scene; see SceneSaveManager.
class Entity : public Component {
 public:
  // How it is stored.
  struct BasicData {
    struct Position {
      float x = 0, y = 0, z = 0;
      static void Describe(Type<Position>& type);
    };
    struct Rotation {
      float x = 0, y = 0, z = 0, w = 1;
      static void Describe(Type<Rotation>& type);
    };

    std::string PrefabGUID;  // always empty
    std::string ID;
    bool Active = false;  // the object's own flag
    Position Pos;         // in the world
    Rotation Rot;
    std::vector<std::string> CmpsData;  // a text for each of SerializableComponents

    static void Describe(Type<BasicData>& type);
  };

  std::string ID;                                      // its name in the store; without one it isn't kept
  bool SaveTransform = true, SaveActive = true;        // what is restored beside the components
  std::vector<Ref<Component>> SerializableComponents;  // each an ISerializeSave; stored by their place in this list
  bool IsLoaded = false;                               // it was restored

  virtual std::string GetData() const;  // the JSON of its BasicData
  virtual void SetData(const BasicData& data);
  void SetNewGUID();  // for authors: makes an ID and logs it
  static Entity* GetEntityByID(std::string_view id);

  static void Describe(Type<Entity>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};
