/*
 * Makes the developer tools known to the engine through one call. It adds their component and
 * config types to the type registry, starts the console log, lets the console window add its
 * panels, and then hooks three functions into the frame: two in the input step and one in the draw
 * step.
 */
#include "devtools/autoplayer/AutoPlayerController.h"
#include "devtools/console/AdminPanel.h"
#include "devtools/console/ConsoleLog.h"
#include "devtools/console/ConsoleWindow.h"
#include "devtools/console/Panels.h"
#include "devtools/pickers/Dev_AllWeaponSelector.h"
#include "devtools/pickers/Dev_CharmSelector.h"
#include "devtools/pickers/Dev_PlayerOutfitChanger.h"
#include "devtools/pickers/GostObject.h"
#include "devtools/practice/ExpectedPlayerSO.h"
#include "devtools/practice/ManualWayPointSelection.h"
#include "devtools/practice/Quartermaster.h"
#include "devtools/practice/SceneTesters.h"
#include "devtools/practice/TestEnemySpawner.h"
#include "devtools/practice/WaypointsSequenceSelector.h"
#include "devtools/practice/WeaponTester.h"
#include "engine/scene/Frame.h"

void RegisterDevtools() {
  Types::Add<AdminPanel, ConsoleActivator, Quartermaster>();
  Types::Add<AutoPlayerConfigSO, AutoPlayerController, AutoPlayerTarget>();
  Types::Add<Dev_AllWeaponSelector, Dev_CharmSelector, Dev_PlayerOutfitChanger, GostObject>();
  Types::Add<WeaponTester, WeaponTesterParametersEditor>();
  Types::Add<ManualWayPointSelection, WaypointsSequenceSelector, TestEnemySpawner>();
  Types::Add<PlayerTester, RewardsDialogTester, SelectableColliderDebuger, PerfMenu>();
  Types::Add<ConsoleWindow, ExpectedPlayerSO>();
  ConsoleLog::Start();
  ConsoleWindow::AddPanels();
  // The last number sets the place within the step: the console's key is taken at -60, ahead of
  // the panels' update at -50.
  engine::Frame::At(engine::Step::Input, &ConsoleWindow::TakeKey, -60);
  engine::Frame::At(engine::Step::Input, &Panels::Update, -50);  // before canvases see the fingers
  engine::Frame::At(engine::Step::Draw, &Panels::Draw, 100000);
}
