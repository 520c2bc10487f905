#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

class CanvasGroupFader;
namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
}  // namespace engine

// The toast that confirms or refuses an action: its frame opens, a mark fills in, and after a while both go the way
// they came. Its object is on only while it shows. It runs on game time. See templates/ui/toast and toast-fail.
class NotificationView : public Component {
 public:
  enum class State { Hidden = 0, Showing = 1, Visible = 2, Hiding = 3 };

  Ref<engine::Image> MarkView;       // its fill grows
  Ref<engine::RectTransform> Frame;  // opens to the width that it has when this is created
  bool ShowOnEnable = true;
  bool AutoHide = true;                                                      // else it stays until it is told to hide
  float ShowTime = 0.25f, MarkTime = 0.5f, StayDelay = 2, HideTime = 0.25f;  // seconds
  Ref<AudioClip> NotificationClip;                                           // at the start of a show
  SceneEvent<> StartEvent;
  SceneEvent<> EndEvent;  // a hide has run to its end

  void Show();           // from the beginning, whatever it was doing
  void Hide();           // from where it is
  void HideImmediate();  // without EndEvent
  bool IsVisible() const { return _state == State::Showing || _state == State::Visible; }

  static void Describe(Type<NotificationView>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void RestartShow();
  void Reset();
  void Stop();
  float Open() const;
  void SetOpen(float value);
  void SetMark(float fill);
  Routine ShowIE();
  Routine HideIE();
  Routine TweenIE(void (NotificationView::*set)(float), float start, float target, float duration);

  Ref<engine::CanvasGroup> _canvasGroup;  // authored
  float _markFrameSize = 128;
  RoutineSlot _changeViewStateCor;
  State _state = State::Hidden;
  bool _showAfterEnable = false, _isInitialized = false;
};

// Lets the phone be felt when a toast starts.
class ToastVibrationEffect : public Component {
 public:
  static void Describe(Type<ToastVibrationEffect>& type);

 protected:
  explicit ToastVibrationEffect(bool isSuccess) : _isSuccess(isSuccess) {}
  void OnCreate() override;

 private:
  void Vibrate();

  Ref<NotificationView> _notificationView;  // authored
  bool _isSuccess;
};

class SuccessVibrationEffect : public ToastVibrationEffect {
 public:
  SuccessVibrationEffect() : ToastVibrationEffect(true) {}
  static void Describe(Type<SuccessVibrationEffect>& type) { type.Base<ToastVibrationEffect>(); }
};

class FailVibrationEffect : public ToastVibrationEffect {
 public:
  FailVibrationEffect() : ToastVibrationEffect(false) {}
  static void Describe(Type<FailVibrationEffect>& type) { type.Base<ToastVibrationEffect>(); }
};

// Blocks the screen while something is pending, and ends with a toast. It needs a CanvasGroupFader on its object.
// templates/ui/waiting is a whole one.
class WaitingLockScreen : public Component {
 public:
  bool DestroyAfterHide = true;
  Ref<NotificationView> SuccessView, FailView;

  void Show();
  void HideSuccess() { SuccessView->Show(); }  // the screen stays locked: let the toasts' EndEvent call Hide
  void HideFail() { FailView->Show(); }
  void Hide();

  static void Describe(Type<WaitingLockScreen>& type);

 protected:
  void OnCreate() override;

 private:
  CanvasGroupFader& Fader();
  void OnHidden();

  Ref<CanvasGroupFader> _fader;
};
