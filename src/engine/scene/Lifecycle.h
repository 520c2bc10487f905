#pragma once

#include <span>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// Wakes, starts, runs and ends components. For the engine's own use; the rules stand in Component.h and Object.h.
class Lifecycle {
 public:
  // Brings an object's active state into line with its parent's and its own flag.
  static void Settle(Object* object) { Settle({&object, 1}); }
  static void Settle(std::span<Object* const> objects);  // all are in their new state before the first hook runs
  static void SetFlag(Object* object, bool active) { object->_activeSelf = active; }  // of what is still being built
  static void Wake(Component* component);                                             // OnCreate once, OnEnable
  static void Sleep(Component* component);                                            // OnDisable

  static void StartNew();   // OnStart of what waits for it
  static int64_t Births();  // counts up with every component's OnCreate and OnStart, for measuring
  static void RunFixed();
  static void RunFrame();
  static void RunLate();
  static void Doom(Referable* thing, double when);
  static void Bury();               // ends what is doomed and due
  static void End(Object* object);  // at once
  static void Clear(Scene& scene);  // every OnDisable, then every OnDestroy, while all is still there

  static Object* Make(std::string_view name, Scene* scene, Object* parent);
  static Component* Attach(Object* object, const TypeInfo& type);  // without waking it
  static Object* Copy(const Object* original, Scene* scene, Object* parent);
  static void Validate(Component* component);
  static void TellApp(Hook hook, void (Component::*method)(bool), bool value);

 private:
  struct Change {
    Ref<engine::Object> Object;
    bool Active;
  };
  static void Mark(Object* object, bool active, std::vector<Change>& changes);
  static void Farewell(Object* object);
  static void Remove(Object* object);
  static void MoveToScene(Object* object, Scene* scene);
  static void LeaveCrowd(Component* component);
  friend class Object;
  friend class Scenes;
};

}  // namespace engine
