#pragma once

#include <filesystem>
#include <string_view>
#include <unordered_map>

#include "engine/base/Event.h"
#include "engine/data/Problems.h"
#include "engine/data/Value.h"

namespace engine {

class Object;
class Scene;

// The active scene as it was just built from its file: filled, but asleep. For rules that the engine can't know.
class BuiltScene {
 public:
  BuiltScene(Problems& problems, const std::unordered_map<const Object*, int>& lines)
      : _problems(problems), _lines(lines) {}

  // Reports "PATH fault", at the line that makes the object or the nearest one above it.
  void Refuse(const Object* object, std::string_view fault) const;

 private:
  Problems& _problems;
  const std::unordered_map<const Object*, int>& _lines;
};

// The form of scene and template files. An object has
//   name, tag, layer, active     "active": false starts switched off
//   at, turn, scale              local place: metres, [pitch, yaw, roll] degrees, a number or [x, y, z]
//   template                     what it is a copy of: "props/crate", "models/rifle"
//   set                          changes below a template: "Deck:Drawbridge" names a component, "Deck" an object,
//                                ":Drawbridge" a component of the root. A "template" for an object puts a copy of that
//                                in its place, and what named the old one names the copy; a list replaces the
//                                template's, an event's calls too
//   components                   [{ "type": "Drawbridge", fields... }]; "enabled": false starts disabled
//   objects                      its children
// A path starts at the component's object, or with "/" at the top of its scene or template; ".." goes up, and
// "*head" is the first object of that name at any depth.
// A scene file holds "objects" alone, a template file is one object.
class SceneFile {
 public:
  static inline Event<const BuiltScene&> Built;  // at the end of Build

  // What a scene's file holds. Throws a text when it can't be read or is no scene. Any thread may call it.
  static Value Read(const std::filesystem::path& file);
  // Adds the objects to the scene, filled but asleep.
  static void Build(const Value& file, Scene* scene, Problems& problems);
  // A template: outside every scene, for ever asleep.
  static Object* BuildTemplate(const Value& file, std::string_view name, Problems& problems);
};

}  // namespace engine
