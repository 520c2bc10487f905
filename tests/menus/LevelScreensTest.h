#pragma once

#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "missions/level/LevelManager.h"
#include "tests/StartUp.h"
#include "tests/engine/ui/UiTest.h"

// A level that only writes down what it is asked to do.
class NotingLevel : public LevelManager {
 public:
  std::string Asked;

  Humanoid* PlayerActor() const override { return nullptr; }
  void StartLevel() override {}
  void EndLevel(LevelEndContext) override {}
  void RestartLevel() override { Asked += "restart "; }
  void ApplyLevelCompletion() override { Asked += "complete "; }
  void ExitCompletedLevel() override { Asked += "exit "; }
  void LeaveLevel() override { Asked += "leave "; }

  static void Describe(Type<NotingLevel>& type) { type.Base<LevelManager>(); }
};

// The game's services, started as for a new player, and the level's own screens in a scene that holds little else.
class LevelScreensTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    if (!Types::Find("NotingLevel")) Types::Add<NotingLevel>();
    Scenes::Load(0);
    for (int i = 0; i < 500 && !(AppContext::Instance && AppContext::Instance->IsInitialized()); ++i) Frame::Run();
    Frame::Run(100);  // the first scene, and the loading screen fades
  }

  static void OpenLevel(bool menuIsOpen = true) {
    AppContext::Instance->GameConfigModule->Config->LevelCountForReturnToMenu = menuIsOpen ? 1 : 2;
    Scenes::Open(R"({"objects": [
      {"name": "Level", "components": [{"type": "NotingLevel"}, {"type": "GameTime"}]},
      {"name": "Camera", "components": [{"type": "Camera"}, {"type": "CameraBrain"}, {"type": "MainCameraSM", "Brain": "."}]},
      {"name": "Home"},
      {"name": "Results", "template": "level/results"},
      {"name": "Pause", "template": "level/pause", "set": {":GameMenu": {"HomeButton": "/Home"}}},
      {"name": "Popups", "components": [{"type": "Canvas", "SortOrder": 10}, {"type": "PopupContainer"}]}]})");
    Frame::Run();
  }
  static std::string& Asked() { return Part<NotingLevel>("/Level").Asked; }
};
