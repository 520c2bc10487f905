#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"
#include "engine/scene/Object.h"

namespace engine {

class Value;

// A loaded scene.
class Scene {
 public:
  std::string Name;
  const std::vector<Object*>& Roots() const { return _roots; }

 private:
  friend class Object;
  friend class Scenes;
  friend class Lifecycle;
  std::vector<Object*> _roots;
};

// A scene on its way. Until Activate is allowed, progress stops at 0.9.
class SceneLoad : public AsyncOperation {
 public:
  bool Done() const override { return _done; }
  float Progress() const { return _progress; }
  bool AllowActivation = true;

 private:
  friend class Scenes;
  bool _done = false;
  float _progress = 0;
  std::string _name;
  std::atomic<bool> _read = false;  // by the worker
  std::string _problem;
  std::shared_ptr<Value> _data;
};

// Loads scenes and finds things in them. A change of scene takes place between two frames: the old scene is gone before
// the first OnCreate of the new one.
class Scenes {
 public:
  static std::shared_ptr<SceneLoad> Load(std::string_view name);  // null, with a message, when there is no such scene
  static std::shared_ptr<SceneLoad> Load(int index);              // by its place in List()
  static Scene* Active();
  static const std::vector<std::string>& List();  // those of content/scenes/order.json, then the others by name
  static Event<Scene*> Loaded;                    // after every OnCreate of the new scene
  static Event<> Failed;                          // a scene's file can't be read; the old scene stays

  // The first T on an active object, in the order of the tree; null when there is none.
  template <class T>
  static T* FindFirst(bool withInactive = false) {
    return static_cast<T*>(Find(IdOf<T>(), withInactive));
  }
  template <class T>
  static std::vector<T*> FindAll(bool withInactive = false) {
    std::vector<T*> all;
    FindAll(all, withInactive);
    return all;
  }
  static Object* FindObject(std::string_view path);  // "/Guards/First", or a name anywhere

  // For tests: fills a new, empty active scene from a text in the form of a scene file.
  static Scene* Open(std::string_view json, std::string_view name = "Test");
  static void Close();  // ends every scene and everything kept
  // Builds a scene without waking it and ends it again, for the content check; problems go to Problems.
  static void Examine(const Value& data, std::string_view file);

  static void ChangeIfDue();       // for the frame loop
  static void Keep(Object* root);  // see Object::KeepAcrossScenes

 private:
  static void Replace(const Value& data, std::string_view name, class Problems& problems);
  static void* Find(TypeId type, bool withInactive);
  static void FindAll(detail::Finds all, bool withInactive);
};

}  // namespace engine
