#pragma once

#include "Common.h"

class StateMachine;

// One state of a StateMachine. It sets IsFinished when its work is done; the machine then goes on to NextState.
class IState {
 public:
  virtual ~IState() = default;

  IState* NextState = nullptr;
  bool IsFinished = false;  // cleared whenever the state is entered

  virtual void OnStateEnter() {}
  virtual void OnStateUpdate(StateMachine& sm) = 0;
  virtual void OnStateExit(bool /*wasInterrupted*/) {}  // true when another one was forced in
};

// Runs one state at a time. The states belong to whoever owns the machine, and that one calls Update once a frame.
class StateMachine {
 public:
  explicit StateMachine(Component* runner) : Runner(runner) {}

  const Ref<Component> Runner;                       // who drives it
  IState* CurrentState() const { return _current; }  // null until the first one is entered

  void SetInitial(IState* state);  // entered by the next Update, unless a state runs already
  void ChangeState(IState* next);  // at once, also into the state that runs
  void Update();

 private:
  void Switch(IState* next, bool interrupted);

  IState *_current = nullptr, *_pendingInitial = nullptr;
};
