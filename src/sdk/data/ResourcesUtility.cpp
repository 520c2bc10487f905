/*
 * Finds a template by path and type, copies it below a parent and logs the outcome.
 */
#include "sdk/data/ResourcesUtility.h"

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

Object* ResourcesUtility::Instantiate(const std::string& path, Object* parent, const engine::TypeInfo& type) {
  // Existence is checked for the wanted type, but what is loaded is the whole Object.
  Object* original = engine::Assets::Exists(type.Id, path) ? engine::Assets::Load<Object>(path) : nullptr;
  if (!original) {
    Tessaro::Logger().LogError(format("There is no template {} at {}", type.Name, path));
    return nullptr;
  }
  Object* copy = Object::Instantiate(original, parent);
  // Gives the copy exactly the template's name, before its path is logged.
  copy->Name = original->Name;
  Tessaro::Logger().LogInfo(format("Instantiated {}", copy->Path()));
  return copy;
}
