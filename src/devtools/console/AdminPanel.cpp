#include "devtools/console/AdminPanel.h"

#include "devtools/console/ConsoleCommands.h"
#include "devtools/console/DebugConsole.h"

bool AdminPanel::_initialized = false;

void AdminPanel::Init() {
  if (std::exchange(_initialized, true)) return;
  ConsoleActivator::ActivateEvent.Add(this, &AdminPanel::OnConsoleActaivateChanged);
  OnConsoleActaivateChanged();
}

void AdminPanel::OnDestroy() { ConsoleActivator::ActivateEvent.Remove(this, &AdminPanel::OnConsoleActaivateChanged); }

void AdminPanel::OnConsoleActaivateChanged() {
  if (Console) Console->SetActive(ConsoleActivator::IsActivated);
  if (ConsoleActivator::IsActivated || DebugConsole::CanCall) RegisterConsoleCommands();
}

void AdminPanel::RegisterConsoleCommands() {
  if (std::exchange(_consoleCommandsRegistered, true)) return;
  ConsoleCommands::Register();
  EnergySystem_ConsoleCommands::Register();
}
