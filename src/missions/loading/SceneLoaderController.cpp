#include "missions/loading/SceneLoaderController.h"

void SceneLoaderController::Describe(Type<SceneLoaderController>& type) {
  type.Field("PrepareLoadEvent", &SceneLoaderController::PrepareLoadEvent);
  type.Operation("LoadDirect", &SceneLoaderController::LoadDirect);
}

void SceneLoaderController::LoadDirect(std::string_view sceneName) {
  if (std::exchange(_locked, true)) return;
  SceneLoaderContext::NextSceneName = sceneName;
  PrepareLoadEvent.Raise();
  StartRoutine(LoadIE(std::string(sceneName)));
}

Routine SceneLoaderController::LoadIE(std::string sceneName) {
  std::shared_ptr<engine::SceneLoad> load = Scenes::Load(sceneName);
  if (!load) {
    _locked = false;  // there is no such scene: another may be asked for
    co_return;
  }
  load->AllowActivation = false;
  while (load->Progress() < 0.9f) co_await NextFrame();
  load->AllowActivation = true;
}
