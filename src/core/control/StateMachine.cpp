/*
 * Switches between states on the owner's calls: Update enters the pending one, updates it and
 * follows NextState once it is finished.
 */
#include "core/control/StateMachine.h"

void StateMachine::SetInitial(IState* state) {
  if (state) _pendingInitial = state;
}

void StateMachine::ChangeState(IState* next) {
  if (!next) return;
  _pendingInitial = nullptr;
  Switch(next, true);
}

void StateMachine::Switch(IState* next, bool interrupted) {
  if (_current) _current->OnStateExit(interrupted);
  // Cleared before OnStateEnter, so a state may already finish while being entered.
  next->IsFinished = false;
  _current = next;
  next->OnStateEnter();
}

void StateMachine::Update() {
  if (!_current) {
    if (!_pendingInitial) return;
    Switch(std::exchange(_pendingInitial, nullptr), false);
  }
  _current->OnStateUpdate(*this);
  if (_current->IsFinished && _current->NextState) Switch(_current->NextState, false);  // maybe another one by now
}
