/*
 * Unlocks the console after enough presses and registers its commands. The activator counts
 * presses down and, on the first frame with none left to go, sets a static flag and raises an
 * event. The panel listens for it, switches the console's object on and registers the commands.
 */
#include "devtools/console/AdminPanel.h"

#include "devtools/autoplayer/AutoPlayerController.h"
#include "devtools/console/ConsoleCommands.h"
#include "devtools/console/ConsoleWindow.h"
#include "devtools/console/DebugConsole.h"

// --- the hidden button -----------------------------------------------------------------------------------------------
#ifdef HIDDEN_CONSOLE
const bool ConsoleActivator::IsInThisBuild = true;
#else
const bool ConsoleActivator::IsInThisBuild = false;
#endif

void ConsoleActivator::OnFrame() {
  // The seventh press brings the counter from 7 to 0; further ones take it below, which passes as
  // well. IsActivated keeps the event from being raised twice.
  if (!IsInThisBuild || IsActivated || _consoleActivatorCounter > 0) return;
  IsActivated = true;
  ActivateEvent.Raise();
}

void ConsoleActivator::Describe(Type<ConsoleActivator>& type) {
  type.Operation("TryActivateConsole", &ConsoleActivator::TryActivateConsole);
}

// --- the panel -------------------------------------------------------------------------------------------------------
bool AdminPanel::_initialized = false;

void AdminPanel::Init() {
  if (_initialized) return;
  ConsoleActivator::ActivateEvent.Add(this, &AdminPanel::OnConsoleActaivateChanged);
  // The console may have been unlocked before this panel listened, so the handler is run once by
  // hand.
  OnConsoleActaivateChanged();
  _initialized = true;
}

void AdminPanel::OnDestroy() { ConsoleActivator::ActivateEvent.Remove(this, &AdminPanel::OnConsoleActaivateChanged); }

void AdminPanel::OnConsoleActaivateChanged() {
  if (Console) Console->Self()->SetActive(ConsoleActivator::IsActivated);
  if (ConsoleActivator::IsActivated) {
    ConsoleWindow::Close();
    if (Console) Console->BadgeShown = true;
  }
  if (ConsoleActivator::IsActivated || DebugConsole::CanCall) RegisterConsoleCommands();
}

void AdminPanel::RegisterConsoleCommands() {
  // The handler can run at Init and again on unlocking, but the commands are registered just once.
  if (std::exchange(_consoleCommandsRegistered, true)) return;
  ConsoleCommands::Register();
  EnergySystem_ConsoleCommands::Register();
}

void AdminPanel::OnClickConsoleButton() {
  if (Console) Console->BadgeShown = !Console->BadgeShown;
}

void AdminPanel::Describe(Type<AdminPanel>& type) {
  type.Field("Console", &AdminPanel::Console);
  type.Field("AutoPlayer", &AdminPanel::AutoPlayer);
  type.Operation("OnClickConsoleButton", &AdminPanel::OnClickConsoleButton);
}
