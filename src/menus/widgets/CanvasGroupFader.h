#pragma once

#include "Common.h"

namespace engine {
class CanvasGroup;
}

// Fades a canvas group in and out on real time, and switches its object on and off with it:
//
//   { "type": "CanvasGroup" }, { "type": "CanvasGroupFader", "Target": ".", "InitShowedState": false }
//
// IsShowed is what it last set out for. The group takes touches only while that is true, whatever its opacity. A fade
// that is cut short, because something above was switched off, is at its end: without an event, and without switching
// anything off.
class CanvasGroupFader : public Component {
 public:
  bool IsShowed = false;  // written by the fader alone
  Ref<engine::CanvasGroup> Target;
  float FadeTime = 0.25f;           // seconds
  bool InteractiveControl = false;  // the group can only be used while it is wholly there
  bool ObjectActiveControl =
      true;  // showing switches the fader's object on; the end of a hide switches the group's off
  bool UseInitShowedState = true;
  bool InitShowedState = true;                     // counts when neither of the next two is set
  bool ShowOnAwake = false, ShowOnEnable = false;  // fades in by itself
  bool InvokeWhenNotActive = false;                // the end events come even if there was nothing to see
  SceneEvent<> ShowEndEvent, HideEndEvent;

  // Each begins anew from nothing, or from wholly shown. Without a time it takes FadeTime.
  void Show() { Fade(true, FadeTime, 0); }
  void Show(float time) { Fade(true, time, 0); }
  void ShowDelay(float delay) { Fade(true, FadeTime, delay); }
  void ShowDelay(float time, float delay) { Fade(true, time, delay); }
  void Hide() { Fade(false, FadeTime, 0); }
  void Hide(float time) { Fade(false, time, 0); }
  void HideDelay(float delay) { Fade(false, FadeTime, delay); }
  void HideDelay(float time, float delay) { Fade(false, time, delay); }
  bool SetShowed(bool shown);        // Show or Hide, unless it is on that way already: then false
  void ShowForce() { Force(true); }  // at once
  void HideForce() { Force(false); }
  void SetAlpha(float value);

  static void Describe(Type<CanvasGroupFader>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Fade(bool show, float time, float delay);
  void Force(bool show);
  void HeadFor(bool shown);
  void Land(bool shown);
  Routine FadeIE(bool show, float time, float delay);

  RoutineHandle _fade;
  std::optional<bool> _takesTouches;  // as the group was authored
  bool _told = false;                 // to show or hide: its initial state doesn't count any more
};
