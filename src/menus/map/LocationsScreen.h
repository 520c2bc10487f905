#pragma once

#include "missions/campaign/LocationsDataSO.h"

class ItemDataSO;
class LevelInfoScreen;
class Location3DView;
class LocationView;
class LocationsController;
class MainMenuController;
class ScrollSelector;
namespace LevelsMenu {
class LocationToggle;
}
namespace Vask::UISystem {
class UIScreenView;
}

// The menu's missions tab: a row of the campaign's locations, the map of the selected one, and the card of its selected
// mission. It builds row and maps when it wakes, which must be before its controller starts. Stands beside the tab's
// TabContent.
class LocationsScreen : public Component {
 public:
  Ref<MainMenuController> MainMenu;
  Ref<LocationsController> GetController;
  Ref<LevelInfoScreen> LevelInfo;
  Ref<LevelsMenu::LocationToggle> LocationToggleTemplate;
  Ref<ScrollSelector> LocationsSelector;
  Ref<Object> LocationViewsRoot;  // with a UIScreenController
  Ref<Vask::UISystem::UIScreenView> LocationsScreenView;
  Ref<Location3DView> LocationPreview;  // may be none; it follows the controller by itself

  static inline Event<MissionSO*> StartMissionEvent;  // its level is being loaded

  const std::vector<Ref<LocationView>>& GetLocationViews() const { return _locationViews; }  // of the playable ones
  LocationView* GetLocationView(int locationIndex) const;                                    // null when it has none

  void ShowTab();
  void SelectRecommendedSideMission();  // the open side mission of the shown map that has got least far
  void PlayMission(LocationSO* location, MissionSO* mission, LevelInfoSO* level);  // nothing without a level
  void PlayDefaultMission();  // the level that comes next in the first main mission

  static void Describe(Type<LocationsScreen>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void AddLocation(const LocationsDataSO::LocationEntry& entry, int index);
  void UpdateView();
  void ShowLocation(int index);
  void GoToEquipment(ItemDataSO* item);

  std::vector<Ref<LocationView>> _locationViews;
  std::vector<Ref<LevelsMenu::LocationToggle>> _toggles;
};
