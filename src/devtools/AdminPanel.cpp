/*
 * Shows or hides the console object as ConsoleActivator's state changes, from Init until the panel
 * is destroyed.
 */
#include "devtools/AdminPanel.h"

bool AdminPanel::_initialized = false;

void AdminPanel::Init() {
  if (std::exchange(_initialized, true)) return;
  ConsoleActivator::ActivateEvent.Add(this, &AdminPanel::OnConsoleActivateChanged);
  // Takes over the present state without waiting for the event.
  OnConsoleActivateChanged();
}

void AdminPanel::OnDestroy() { ConsoleActivator::ActivateEvent.Remove(this, &AdminPanel::OnConsoleActivateChanged); }

void AdminPanel::OnConsoleActivateChanged() {
  if (Console) Console->SetActive(ConsoleActivator::IsActivated);
}
