#include "engine/scene/ContentCheck.h"

#include "engine/data/Assets.h"
#include "engine/data/Problems.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"

namespace engine {

std::vector<std::string> CheckContent() {
  std::vector<std::string> found;
  Problems::CollectInto(&found);
  // What a scene or asset says in the log while it is read is wrong too.
  int hook = Log::AddHook([&](const LogMessage& message) {
    if (message.Level != LogLevel::Info) found.push_back(message.Text);
  });
  Assets::LoadAll();
  for (const std::string& name : Scenes::List()) {
    std::string file = "content/scenes/" + name + ".json";
    try {
      Scenes::Examine(SceneFile::Read(Assets::Root() / "scenes" / (name + ".json")), file);
    } catch (const std::exception& error) {
      found.push_back(FaultIn(file, error));
    }
  }
  Log::RemoveHook(hook);
  Problems::CollectInto(nullptr);
  return found;
}

}  // namespace engine
