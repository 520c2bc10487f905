#pragma once

#include "Common.h"

class WayPoint;
namespace Brakkel::LevelGenerator {
class ModulesController;
}

// Starts the level once its scene is ready, and sends the player to his first point.
class LevelInitializer : public Component {
 public:
  bool AutoStart = false;                                   // else somebody calls StartLevel
  float StartDelay = 1;                                     // seconds
  bool UseTeleport = false;                                 // he stands at the start point at once; else he runs there
  Ref<WayPoint> StartWayPoint;                              // with Modules: becomes the first one's EnterPoint
  Ref<Brakkel::LevelGenerator::ModulesController> Modules;  // may be none
  SceneEvent<> StartEvent;                                  // after the level was started

  bool IsModuleLevel() const { return bool(Modules); }
  void StartLevel(WayPoint* startPoint) { StartLevel(startPoint, UseTeleport); }
  void StartLevel(WayPoint* startPoint, bool isTeleport);  // without a point he stays where he is

  static void Describe(Type<LevelInitializer>& type);

 protected:
  void OnStart() override;

 private:
  Routine StartIE();
  void OnModulesReady();

  bool _levelReady = false;
};
