#pragma once

#include "Common.h"

namespace engine {
class Button;
class RectTransform;
}  // namespace engine

// The button that a tutorial lays over what the player is to tap.
class TutorialPointer : public Component {
 public:
  enum class States { None = 0, Ready = 1, Wait = 2 };  // ready: it is shown and waits for its tap

  States State = States::None;
  Ref<engine::Button> GetButton;

  void Ready() { State = States::Ready; }
  void Wait() { State = States::Wait; }

  static void Describe(Type<TutorialPointer>& type);
};
constexpr auto EnumNames(TutorialPointer::States) {
  return std::to_array<EnumName>({{"None", 0}, {"Ready", 1}, {"Wait", 2}});
}

// What tutorials that point at a control derive from. The pointer and the dark around the cutout each keep the place
// and size of their target.
class TutorialBasedPointer : public Component {
 public:
  Ref<TutorialPointer> Pointer;
  Ref<engine::RectTransform> CutoutFrame;  // with an image on it, a CutoutImage as a rule
  float CutoutFrameFadeTime = 0.25f;       // seconds

  // At the tap the pointer is hidden first, so that onClick may show it again.
  void ShowPointer(engine::RectTransform* target, std::function<void()> onClick = {});
  void HidePointer();
  Routine WaitForPointerClick();
  void ShowCutout(engine::RectTransform* target, bool immediate = false);  // immediate: is placed before the late frame
  void HideCutout();

  static void Describe(Type<TutorialBasedPointer>& type);

 protected:
  void OnLateFrame() override;

 private:
  void OnPointerTapped();
  void PutPointerAway();
  void SetCutoutAlpha(float alpha);

  Ref<engine::RectTransform> _pointerTarget, _cutoutTarget;
  bool _clicked = false;
  float _cutoutAlpha = 0;
};
