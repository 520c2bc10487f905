#pragma once

#include "Common.h"

namespace engine {
class Canvas;
class CanvasGroup;
class RectTransform;
}  // namespace engine

namespace Vask::UISystem {

class UIScreenController;

// How a view comes and goes.
struct TransitionSettings {
  enum class AnimType { Immediate = 0, Fade = 2, Motion = 4 };  // "Fade|Motion" in content for both
  enum class SideType { Left = 0, Right = 1, Top = 2, Down = 3 };

  AnimType Animation = AnimType::Immediate;
  SideType Side = SideType::Left;  // where a slide begins
  float Duration = 0;              // seconds of real time
  engine::Curve Curve;             // of the progress; even with fewer than two keys
  bool CrossFade = false;          // what is shown goes out while this comes in, in place of waiting underneath

  bool Has(AnimType part) const { return int(Animation) & int(part); }
  static void Describe(Type<TransitionSettings>& type);
};
constexpr auto EnumNames(TransitionSettings::AnimType) {
  return std::to_array<EnumName>({{"Immediate", 0}, {"Fade", 2}, {"Motion", 4}});
}
constexpr auto EnumNames(TransitionSettings::SideType) {
  return std::to_array<EnumName>({{"Left", 0}, {"Right", 1}, {"Top", 2}, {"Down", 3}});
}

// One set for many views.
class TransitionSettingsSO : public DataAsset {
 public:
  TransitionSettings Settings;

  static void Describe(Type<TransitionSettingsSO>& type);
};

// The stages of a view, in their order.
class IViewEvents {
 public:
  virtual ~IViewEvents() = default;
  virtual void Showing() = 0;
  virtual void Showed() = 0;
  virtual void Hiding() = 0;
  virtual void Hided() = 0;
};

// One screen among those of its controller, which shows one at a time. It stands right below the controller and has a
// Canvas and a CanvasGroup of its own:
//
//   { "name": "Map", "components": [ { "type": "Canvas" }, { "type": "CanvasGroup" },
//     { "type": "UIScreenView", "_transitionSettingsSO": "ui/slide-left" } ] }
class UIScreenView : public Component, public IViewEvents {
 public:
  enum class VisibleStateType { None = 0, Showing = 1, Showed = 2, Hidind = 3, Hided = 4 };

  bool BlockRaycastOnShowing = false;  // takes touches while it is still coming in
  SceneEvent<> ShowingEvent, ShowedEvent, HidingEvent, HidedEvent;
  VisibleStateType VisibleState = VisibleStateType::None;  // written by the view alone

  // Each does nothing, with a message, as long as there is no controller. likeBack: the one that goes slides away above
  // the one that comes, as when the player goes back.
  void Show() { Show(false); }
  void Show(bool likeBack);
  void ShowImmediate(bool likeBack = false);
  void Hide(bool likeBack);  // nothing unless it is the one that is shown
  void Back();               // to the view before
  void ShowToggle(bool value) { value ? Show(false) : Hide(true); }

  void SetOpacityValue(float value);
  const TransitionSettings& GetTransitionSettings() const;
  UIScreenController* Root();  // the nearest above it, unless another was set
  void SetRoot(UIScreenController* root);
  IViewEvents& ViewEvents() { return *this; }
  Ref<engine::CanvasGroup> CanvGroup() const;
  engine::RectTransform* Rect() const;

  static void Describe(Type<UIScreenView>& type);

  // --- for the controller ---
  void Init(UIScreenController* rootView);  // the place where it stands now is where it rests
  void Showing() override;
  void Showed() override;
  void Hiding() override;
  void Hided() override;
  virtual void VisibleBeginAnimation();
  // value: 0 is away, 1 is there. direction: 1 while it comes, -1 while it goes back, 0 for the value as it is.
  virtual void VisibleUpdateAnimation(float value, int direction);
  virtual void VisibleEndAnimation();

 protected:
  virtual void OnShowing() {}
  virtual void OnShowed() {}
  virtual void OnHiding() {}
  virtual void OnHided() {}

 private:
  bool TryExternalInit();

  TransitionSettings _transitionSettings;
  Ref<TransitionSettingsSO> _transitionSettingsSO;  // counts in place of the other when it is set
  Ref<UIScreenController> _root;
  Vec2 _anchoredPositionOriginal, _startAnimationPosition;
  bool _inited = false;
};

// Turns in like a page in place of sliding and fading.
class UIScreenAdvancedView : public UIScreenView {
 public:
  bool RotateX = false, RotateY = false, RotateZ = false;
  Vec3 Angles{270, 270, 270};  // degrees at the beginning

  void VisibleUpdateAnimation(float value, int direction) override;

  static void Describe(Type<UIScreenAdvancedView>& type);
};

}  // namespace Vask::UISystem
