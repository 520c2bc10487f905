#include "devtools/AdminPanel.h"
#include "devtools/ConsoleLog.h"
#include "devtools/ConsoleWindow.h"
#include "devtools/MagazineReadout.h"
#include "devtools/Panels.h"
#include "devtools/Quartermaster.h"
#include "devtools/WaypointsSequenceSelector.h"
#include "engine/scene/Frame.h"

void RegisterDevtools() {
  Types::Add<AdminPanel, Quartermaster>();
  Types::Add<ConsoleWindow, MagazineReadout, WaypointsSequenceSelector>();
  ConsoleLog::Start();
  ConsoleWindow::AddPanels();
  engine::Frame::At(engine::Step::Input, &ConsoleWindow::TakeKey, -60);
  engine::Frame::At(engine::Step::Input, &Panels::Update, -50);   // before canvases see the fingers
  engine::Frame::At(engine::Step::Draw, &Panels::Draw, 100000);
}
