#pragma once

#include "Common.h"

namespace engine {
class CanvasGroup;
class RectTransform;
}  // namespace engine

// Brings an element in and out along curves, on real time. Each channel that is switched on runs from its start, at
// AnimValue 0, to its end:
//
//   { "type": "CanvasGroup" },
//   { "type": "SimpleUIAnimator", "PlayOnEnable": true, "AnimTime": 0.3, "Scale": true, "scale_start": [2, 2, 2] }
class SimpleUIAnimator : public Component {
 public:
  enum class PlayTypes { Single = 0, Loop = 1, PingPong = 2 };

  float AnimValue = 1;  // 0 is hidden, 1 is shown
  float AnimTime = 1;   // seconds
  PlayTypes PlayType = PlayTypes::Single;
  bool PlayOnStart = false, PlayOnEnable = false;  // from 0, after StartDelay
  float StartDelay = 0;                            // seconds
  bool HideOnDisable = false;

  bool Pos = false;  // the anchored position
  Vec2 pos_start, pos_end;
  Curve pos_curve = Curve::EaseInOut();
  bool Rot = false;
  Quat rot_start, rot_end;
  Curve rot_curve = Curve::EaseInOut();
  bool Scale = false;
  Vec3 scale_start = Vec3::One, scale_end = Vec3::One;
  Curve scale_curve = Curve::EaseInOut();
  bool Alpha = true;  // with it the group takes touches only at AnimValue 1
  float alpha_start = 0, alpha_end = 1;
  Curve alpha_curve = Curve::EaseInOut();

  SceneEvent<> OnStartShow, OnEndShow, OnStartHide, OnEndHide;

  void Show(float delay = 0);  // switches the element on, and goes on from where it stands
  void Hide();                 // ends by switching the element off
  bool Showed() const { return AnimValue == 1; }
  void AnimUpdate();  // makes the element look as AnimValue says

  static void Describe(Type<SimpleUIAnimator>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void TryInit();
  void Apply(float value);
  void Replay();
  void StepHiding(float step);
  void StepShowing(float step);

  Ref<engine::RectTransform> _Target;   // none: its own
  Ref<engine::CanvasGroup> _CanvGroup;  // none: its own, if it has one
  bool _inited = false, _playing = false, _hiding = false;
  float _delay = 0, _direction = 1;
};
constexpr auto EnumNames(SimpleUIAnimator::PlayTypes) {
  return std::to_array<EnumName>({{"Single", 0}, {"Loop", 1}, {"PingPong", 2}});
}
