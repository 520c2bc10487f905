/*
 * Fills the match menu from the stored config and writes the player's changes back to it. The
 * config is loaded on creation, before OnEnable reads it; typed and stepped team sizes both end in
 * SetTeamSize, which limits, saves and shows them.
 */
#include "teammatch/ui/PVPMenu.h"

#include <charconv>

#include "engine/ui/widgets/Dropdown.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Toggle.h"
#include "missions/loading/SceneLoaderController.h"

void PVPMenu::OnEnable() {
  // Brought to the length of PvpScenes, so that an index in the dropdown is also one in PvpScenes:
  // surplus names go, missing ones become the scene's.
  std::vector<std::string> names = SceneNames;
  names.resize(PvpScenes.size());
  for (size_t i = 0; i < names.size(); ++i)
    if (names[i].empty()) names[i] = PvpScenes[i];
  SceneDropdown->SetOptions(names);
  StartButton->SetInteractable(!PvpScenes.empty());
  GrenadesToggle->SetIsOnWithoutNotify(PVPConfigStorage::Config()->ThrowGrenades);
  TeamSizeField->SetValueWithoutNotify(std::to_string(PVPConfigStorage::Config()->TeamSize));

  StartButton->Click.Add(this, &PVPMenu::StartSelectedScene);
  GrenadesToggle->Changed.Add(this, &PVPMenu::OnThrowGrenadesChanged);
  TeamSizeField->Changed.Add(this, &PVPMenu::OnTeamSizeChanged);
}

// Undoes what OnEnable added; otherwise enabling again would make each handler run twice.
void PVPMenu::OnDisable() {
  StartButton->Click.Remove(this, &PVPMenu::StartSelectedScene);
  GrenadesToggle->Changed.Remove(this, &PVPMenu::OnThrowGrenadesChanged);
  TeamSizeField->Changed.Remove(this, &PVPMenu::OnTeamSizeChanged);
}

void PVPMenu::OnThrowGrenadesChanged(bool value) {
  PVPConfigStorage::Config()->ThrowGrenades = value;
  SaveConfig();
}

void PVPMenu::OnTeamSizeChanged(std::string_view text) {
  int size = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
  // The whole text must be a number: an empty one, "5a" or one too large for an int is ignored.
  if (error == std::errc() && end == text.data() + text.size()) SetTeamSize(size);
}

void PVPMenu::ChangeTeamSize(int by) {
  // Steps end at FullTeam, while a typed number may go up to LargestTeam. SetTeamSize sees to the
  // lower end.
  SetTeamSize(std::min(PVPConfigStorage::Config()->TeamSize + by, PVPConfig::FullTeam));
}

void PVPMenu::SetTeamSize(int size) {
  size = engine::Clamp(size, 1, PVPConfig::LargestTeam);
  PVPConfigStorage::Config()->TeamSize = size;
  SaveConfig();
  // Shows the limited value, so a typed 0 becomes 1; without notice, or it would call
  // OnTeamSizeChanged again.
  TeamSizeField->SetValueWithoutNotify(std::to_string(size));
}

void PVPMenu::StartSelectedScene() {
  // A negative value becomes a huge index here and fails the check below.
  const size_t index = size_t(SceneDropdown->Value());
  if (index < PvpScenes.size()) SceneLoader->LoadDirect(PvpScenes[index]);
}

void PVPMenu::BackToMenu() { SceneLoader->LoadDirect(MenuScene); }

void PVPMenu::Describe(Type<PVPMenu>& type) {
  type.Field("MenuScene", &PVPMenu::MenuScene);
  type.Field("PvpScenes", &PVPMenu::PvpScenes);
  type.Field("SceneNames", &PVPMenu::SceneNames);
  type.Field("GrenadesToggle", &PVPMenu::GrenadesToggle);
  type.Field("TeamSizeField", &PVPMenu::TeamSizeField);
  type.Field("SceneDropdown", &PVPMenu::SceneDropdown);
  type.Field("StartButton", &PVPMenu::StartButton);
  type.Field("SceneLoader", &PVPMenu::SceneLoader);
  type.Operation("ChangeTeamSize", &PVPMenu::ChangeTeamSize);
  type.Operation("StartSelectedScene", &PVPMenu::StartSelectedScene);
  type.Operation("BackToMenu", &PVPMenu::BackToMenu);
}
