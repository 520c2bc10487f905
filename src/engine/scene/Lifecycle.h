#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// Wakes, starts, runs and ends components. For the engine's own use; the rules stand in Component.h and Object.h.
class Lifecycle {
 public:
  // Brings an object's active state into line with its parent's and its own flag.
  static void Settle(Object* object);
  static void Wake(Component* component);    // OnCreate once, OnEnable
  static void Sleep(Component* component);   // OnDisable

  static void StartNew();                    // OnStart of what waits for it
  static void RunFixed();
  static void RunFrame();
  static void RunLate();
  static void Doom(Referable* thing, double when);
  static void Bury();                        // ends what is doomed and due
  static void End(Object* object);           // at once

  static Object* Make(std::string_view name, Scene* scene, Object* parent);
  static Component* Attach(Object* object, const TypeInfo& type);  // without waking it
  static Object* Copy(const Object* original, Scene* scene, Object* parent);
  static void Validate(Component* component);
  static void TellApp(Hook hook, void (Component::*method)(bool), bool value);

 private:
  static void Mark(Object* object, bool active, std::vector<Object*>& changed);
  static void MoveToScene(Object* object, Scene* scene);
  static void DoomedLeave(Component* component);
  friend class Object;
  friend class Scenes;
};

}  // namespace engine
