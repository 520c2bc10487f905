/*
 * Brings the menu to the selected location's map, makes sure that a mission is chosen and its card
 * shown, and then waits for one tap on the play button. The steps before that tap are clicked by
 * the code itself.
 */
#include "menus/guides/SelectMissionTutorial.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "menus/main/MainMenuController.h"
#include "menus/map/LevelInfoScreen.h"
#include "menus/map/LevelMapPoint.h"
#include "menus/map/LocationView.h"
#include "menus/map/LocationsController.h"
#include "menus/map/LocationsScreen.h"

void SelectMissionTutorial::Describe(Type<SelectMissionTutorial>& type) {
  type.Base<MenuTutorial>();
  type.Field("MissionButtonOrigin", &SelectMissionTutorial::MissionButtonOrigin);
  type.Field("LevelInfoDialog", &SelectMissionTutorial::LevelInfoDialog);
}

Routine SelectMissionTutorial::Teach() {
  // Names the play button, not the tab, because that is where the hand will point first.
  co_await Begin(AreaOf(*LevelInfoDialog->PlayButton));
  Click(*MissionButtonOrigin);
  co_await NextFrame();

  LocationView* map = MainMenu->LocationsScreen->GetLocationView(LocationsController::SelectedLocationIndex());
  // A negative index means that no mission is selected; the first is taken then.
  if (map && map->SelectedMissionIndex < 0) map->ExternalSelectMission(0);
  const LevelMapPoint* point = map ? map->GetLevelMapPoint(map->SelectedMissionIndex) : nullptr;
  if (!point) co_await Postpone();
  if (!point->IsSelected()) Click(*point);  // else the card would go and come again
  // The hand points at the button while the light covers the card's first child.
  co_await PointAt(AreaOf(*LevelInfoDialog->PlayButton), 0,
                   engine::RectTransform::Of(LevelInfoDialog->Self()->Child(0)));
  Click(*LevelInfoDialog->PlayButton);
}
