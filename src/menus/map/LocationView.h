#pragma once

#include "missions/campaign/LocationsDataSO.h"

class LevelMapPoint;
class LocationsScreen;
class SelectableObject;
class SelectableObjectsController;
namespace Vask::Map2DView {
class Map2DView;
}
namespace Vask::UISystem {
class UIScreenView;
}

// The map of one location, with a LevelMapPoint on its picture for each mission. A selected point shows its mission's
// card. Which one that was is remembered until the program ends. templates/menu/maps/map says how one is authored.
class LocationView : public Component {
 public:
  Ref<Vask::UISystem::UIScreenView> ScreenView;
  Ref<Vask::Map2DView::Map2DView> MapView;
  Ref<SelectableObjectsController> Selector;  // gets the points, in the order of the location's missions

  // For reading only.
  Ref<LocationsScreen> OwnerScreen;
  int LocationIndex = -1;
  int SelectedMissionIndex = -1;  // among the points

  void Init(LocationsScreen* owner, int index);  // leaves it switched off
  // Draws the points anew, and selects the remembered one; where that has nothing left to win, the first that has.
  void Show();

  const LocationsDataSO::LocationEntry& GetLocationEntry() const;
  int PointCount() const;
  LevelMapPoint* GetLevelMapPoint(int index) const;  // null when there is none
  bool IsAllMissionsActive() const;

  // Each does nothing where there is no such point, or that is locked.
  void ExternalSelectMission(int index);
  void ExternalTrySelectUncompleteMission() { ExternalSelectMission(FirstUncompleteMission()); }
  void ExternalTrySelectFirstMission();

  static void Describe(Type<LocationView>& type);

 private:
  std::string LastSelectedKey() const;
  bool IsLeftToWin(int index) const;
  int FirstUncompleteMission() const;  // -1 when there is none
  void SelectLastSelected();
  void OnMissionSelected(SelectableObject* selected);
};
