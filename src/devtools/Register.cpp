#include "devtools/console/AdminPanel.h"
#include "devtools/console/ConsoleLog.h"
#include "devtools/console/ConsoleWindow.h"
#include "devtools/console/Panels.h"
#include "devtools/console/SdkPages.h"
#include "devtools/practice/ExpectedPlayerSO.h"
#include "devtools/practice/MagazineReadout.h"
#include "devtools/practice/Quartermaster.h"
#include "devtools/practice/WaypointsSequenceSelector.h"
#include "engine/scene/Frame.h"

void RegisterDevtools() {
  Types::Add<AdminPanel, Quartermaster>();
  Types::Add<ConsoleWindow, MagazineReadout, WaypointsSequenceSelector>();
  Types::Add<ExpectedPlayerSO>();
  ConsoleLog::Start();
  ConsoleWindow::AddPanels();
  SdkPages::Add();
  engine::Frame::At(engine::Step::Input, &ConsoleWindow::TakeKey, -60);
  engine::Frame::At(engine::Step::Input, &Panels::Update, -50);  // before canvases see the fingers
  engine::Frame::At(engine::Step::Draw, &Panels::Draw, 100000);
}
