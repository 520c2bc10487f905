#include "missions/loading/BrokenScenes.h"

#include "core/screens/DialogPopupBuilder.h"
#include "core/startup/AppLoader.h"
#include "engine/render/cameras/Camera.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/results/FinalScreenController.h"
#include "missions/level/LevelManager.h"
#include "missions/loading/SceneLoaderController.h"

static constexpr std::string_view Menu = "MainMenu";

// What a scene lacks whose templates are damaged; empty when it can be played.
static std::string_view Lacks() {
  if (!engine::Camera::Main()) return "camera";
  if (!LevelManager::Current) return "";
  if (!LevelManager::Current->PlayerActor()) return "player";
  if (!Scenes::FindFirst<GameCanvas>(true)) return "HUD";
  return !Scenes::FindFirst<FinalScreenController>(true) ? "result screens" : "";
}

void BrokenScenes::Watch(std::string_view askedFor) {
  _askedFor = askedFor;
  Scenes::Failed.Add(nullptr, &BrokenScenes::LeadBack);
  Scenes::Loaded.Add(nullptr, [](engine::Scene* scene) {
    using namespace Vask::UISystem;
    if (DialogPopup* dialog = nullptr; scene->Name == Menu && std::exchange(_toTell, false)) {
      if (DialogPopupBuilder::TryBuild("dialogs/not-opened", dialog)) dialog->Show();
    } else if (std::string_view part; scene->Name == SceneLoaderContext::NextSceneName && scene->Name != Menu &&
                                      scene->Name != _askedFor && !(part = Lacks()).empty()) {
      Log::Error(format("The scene \"{}\" has no {}", scene->Name, part));
      for (Object* root : scene->Roots()) Object::Destroy(root);  // what is left of it mustn't begin
      LeadBack();
    }
  });
}

void BrokenScenes::LeadBack() {
  // Before the start-up knows where to go, and on the way to the menu, nothing is left to try.
  std::string& next = SceneLoaderContext::NextSceneName;
  const bool startingUp = Scenes::FindFirst<Vask::AppBootSystem::AppLoader>();
  _toTell = !next.empty() && next != Menu && !(startingUp && next == _askedFor);
  next = Menu;
  _stuck = !_toTell || !Scenes::Load(Menu);
}
