#include "engine/Engine.h"

#include "engine/data/Assets.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scene.h"

namespace engine {

void StartEngine(const EngineOptions& options) {
  if (!options.Content.empty()) Assets::SetRoot(options.Content);
  RegisterScene();
  RegisterDevice();
  RegisterInput();
  RegisterPhysics();
  RegisterNavigation();
  RegisterAnimation();
  RegisterRender();
  RegisterUi();
  RegisterAudio();
  RegisterVideo();
  if (!options.PlayerFolder.empty()) Preferences::Open(options.PlayerFolder);
}

void StopEngine() {
  Scenes::Close();
  Preferences::Flush();
  Preferences::Finish();
}

}  // namespace engine
