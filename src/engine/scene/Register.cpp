/*
 * Registers the basic scene types and tells Assets how to make an object from a .json file in the
 * "templates" folder, by way of SceneFile::BuildTemplate.
 */
#include "engine/Engine.h"
#include "engine/data/Assets.h"
#include "engine/data/Files.h"
#include "engine/data/Problems.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"

namespace engine {

void RegisterScene() {
  Types::Add<Object, Component, Asset, DataAsset>();
  Assets::AddDataLoader();
  Assets::AddLoader({.Type = IdOf<Object>(),
                     .Folder = "templates",
                     .Endings = {".json"},
                     .Make = [](const std::string& key, const std::filesystem::path& file) -> Referable* {
                       Problems problems(Assets::Shown(file));
                       // "yard/Soldier" is named "Soldier". Without a slash rfind gives npos, and
                       // npos + 1 wraps round to 0, so the whole key is the name.
                       return SceneFile::BuildTemplate(ReadJson(ReadFile(file)), key.substr(key.rfind('/') + 1),
                                                       problems);
                     },
                     .Prefix = ""});
}

}  // namespace engine
