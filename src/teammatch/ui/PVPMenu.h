#pragma once

#include "teammatch/manager/PVPConfig.h"

class SceneLoaderController;
namespace engine {
class Button;
class Dropdown;
class InputField;
class Toggle;
}  // namespace engine

// The match's settings, and a way into one without a search. Every change is stored at once.
class PVPMenu : public Component {
 public:
  std::string MenuScene = "MainMenu";
  std::vector<std::string> PvpScenes;   // the matches to choose from
  std::vector<std::string> SceneNames;  // what the player reads for each; where there is none, the scene's own name
  Ref<engine::Toggle> GrenadesToggle;
  Ref<engine::InputField> TeamSizeField;
  Ref<engine::Dropdown> SceneDropdown;
  Ref<engine::Button> StartButton;
  Ref<SceneLoaderController> SceneLoader;

  void OnThrowGrenadesChanged(bool value);
  void OnTeamSizeChanged(std::string_view text);  // what is no number changes nothing
  void ChangeTeamSize(int by);
  void StartSelectedScene();
  void BackToMenu();

  void LoadConfig() { PVPConfigStorage::Load(); }
  void SaveConfig() { PVPConfigStorage::Save(); }

  static void Describe(Type<PVPMenu>& type);

 protected:
  void OnCreate() override { LoadConfig(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetTeamSize(int size);
};
