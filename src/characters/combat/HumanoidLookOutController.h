#pragma once

#include "Common.h"

class Humanoid;
class HumanoidLookOutStateBehaviour;

// How far a character has leant out of his cover.
class LookOutController : public Component {
 public:
  bool ActionInput = false;       // he is to be out
  SceneEvent<bool> LookOutEvent;  // IsLookOut changed

  bool IsLookOut() const { return _isLookOut; }         // from when he is wholly out until he is wholly back
  float LookOutValue() const { return _lookOutValue; }  // 0 hidden, 1 out
  float LookOutSmoothValue() const { return _lookOutSmoothValue; }
  bool IsTransition() const { return _lookOutValue > 0; }  // out, or on the way

  virtual void StateUpdate() {}  // once a frame, after ActionInput was written
  virtual void StateChanged() { LookOutEvent.Raise(_isLookOut); }
  void ForceOut() { Force(true); }
  void ForceHide() { Force(false); }

  static void Describe(Type<LookOutController>& type);

 protected:
  bool _isLookOut = false;
  float _lookOutValue = 0, _lookOutSmoothValue = 0;

 private:
  void Force(bool out);
};

// Reads it from the animator's states, and moves his root along the step that the cover's data may name.
class HumanoidLookOutController : public LookOutController {
 public:
  Ref<Humanoid> Owner;

  void Init(Humanoid* owner);
  void StateUpdate() override;

  static void Describe(Type<HumanoidLookOutController>& type);

 protected:
  void OnDisable() override { ResetMotion(); }

 private:
  float GetLookOutValue();
  void UpdateMotion();
  void ResetMotion();

  float _lookOutValueSmoothVel = 0;
  std::vector<Ref<HumanoidLookOutStateBehaviour>> _lookOutStates;
  std::optional<float> _hideStartValue;     // while he leans back
  std::optional<engine::Pose> _motionBase;  // where his root stood before he leant out
};
