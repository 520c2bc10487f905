#pragma once

#include "missions/campaign/LocationsDataSO.h"

class SceneLoaderController;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The menu's map: it starts missions.
class LocationsScreen : public Component {
 public:
  Ref<SceneLoaderController> Loader;

  static inline Event<MissionSO*> StartMissionEvent;  // its level is being loaded

  void PlayMission(LocationSO* location, MissionSO* mission, LevelInfoSO* level);  // nothing without a level
  void PlayDefaultMission();  // the level that comes next in the first main mission

  static void Describe(Type<LocationsScreen>& type);
};

// Puts the level that PlayDefaultMission would start into its texts, in the place of {number}, {name} and {pay}.
class NextLevelView : public Component {
 public:
  std::vector<Ref<engine::Text>> Texts;
  Ref<engine::Image> Picture;  // gets that level's, if it has one; may be none

  static void Describe(Type<NextLevelView>& type);

 protected:
  void OnCreate() override;
};
