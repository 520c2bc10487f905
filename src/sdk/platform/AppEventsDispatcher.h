/*
 * Turns the engine's pause and focus callbacks, which only a component receives, into events and
 * state that other objects can use through an interface.
 */
#pragma once

#include "Common.h"
#include "engine/scene/Frame.h"

// Tells plain objects when the program goes to the background and comes back.
class IAppEventsDispatcher {
 public:
  virtual ~IAppEventsDispatcher() = default;
  Event<bool> OnFocus, OnPause;
  Event<> OnDispatcherDestroy;  // the last one

  virtual bool IsPaused() const = 0;
  virtual bool IsFocused() const = 0;
  // Losing the focus is enough: not paused but unfocused counts as background.
  bool IsInBackground() const { return IsPaused() || !IsFocused(); }
};

class AppEventsDispatcher : public Component, public IAppEventsDispatcher {
 public:
  bool IsPaused() const override { return _isPaused; }
  bool IsFocused() const override { return _isFocused; }

  static void Describe(Type<AppEventsDispatcher>& type) { type.Implements<IAppEventsDispatcher>(); }

 protected:
  void OnAppPause(bool paused) override {
    // Stored before the event, so a listener that asks IsPaused() or IsInBackground() gets the new
    // state.
    _isPaused = paused;
    OnPause.Raise(paused);
  }
  void OnAppFocus(bool focused) override {
    _isFocused = focused;
    OnFocus.Raise(focused);
  }
  void OnDestroy() override {
    // Raised before the lists are cleared, otherwise nobody would be left to hear it.
    OnDispatcherDestroy.Raise();
    OnFocus.Clear();
    OnPause.Clear();
    OnDispatcherDestroy.Clear();
  }

 private:
  bool _isPaused = false, _isFocused = engine::Frame::AppHasFocus();
};
