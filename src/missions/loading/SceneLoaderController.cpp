/*
 * Leaves a scene in two steps: Load locks out further requests and notes the destination, then the
 * coroutine LoadIE shows the view, loads in the background and lets the new scene in. A scene that
 * can't be found releases the lock again.
 */
#include "missions/loading/SceneLoaderController.h"

#include "missions/adverts/RewardedVideoController.h"

void SceneLoaderView::Describe(Type<SceneLoaderView>& type) {
  type.Field("WaitDuration", &SceneLoaderView::WaitDuration);
  type.Operation("Show", &SceneLoaderView::Show);
}

void SceneLoaderController::Describe(Type<SceneLoaderController>& type) {
  type.Field("LoaderBootstrapScene", &SceneLoaderController::LoaderBootstrapScene);
  type.Field("View", &SceneLoaderController::View);
  type.Field("PrepareLoadEvent", &SceneLoaderController::PrepareLoadEvent);
  type.Operation("Load", static_cast<void (SceneLoaderController::*)(std::string_view)>(&SceneLoaderController::Load));
  type.Operation("LoadDirect", &SceneLoaderController::LoadDirect);
}

void SceneLoaderController::Load(std::string_view sceneName, bool isDirect) {
  if (std::exchange(_locked, true)) return;
  SceneLoaderContext::Set(sceneName);
  // Either way the context holds the final destination, which SceneLoaderBootstrap reads. The name
  // is copied because the coroutine can outlive what the string_view points to.
  std::string first = isDirect ? std::string(sceneName) : LoaderBootstrapScene;
  PrepareLoadEvent.Raise();
  StartRoutine(LoadIE(std::move(first)));
}

Routine SceneLoaderController::LoadIE(std::string sceneName) {
  if (View) {
    View->Show();
    co_await RealSeconds(View->WaitDuration);
  }
  std::shared_ptr<engine::SceneLoad> load = Scenes::Load(sceneName);
  if (!load) {  // there is no such scene: this one goes on, and another may be asked for
    if (View) View->Self()->SetActive(false);
    // Unlocked before Failed is raised, so that a listener can ask for another scene at once.
    _locked = false;
    Scenes::Failed.Raise();
    co_return;
  }
  // Keeps the loaded scene from taking over while a rewarded video is still awaited.
  load->AllowActivation = false;
  while (load->Progress() < 0.9f || RewardedVideoController::IsAnyAwaited()) co_await NextFrame();
  load->AllowActivation = true;
}
