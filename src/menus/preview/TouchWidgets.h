#pragma once

#include "Common.h"

// Counts the taps on its element that follow each other quickly, and says how many they were once they have stopped.
class TapDetector : public Component {
 public:
  float TapTimeout = 0.3f;  // seconds of real time after the last tap
  SceneEvent<int> TapEvent;

  static void Describe(Type<TapDetector>& type);

 protected:
  void OnPointerDown(const engine::PointerEvent&) override;
  void OnDisable() override;

 private:
  Routine CollectIE();

  int _tapCount = 0;
  float _fireTimer = 0;
  RoutineHandle _collector;
};

// A finger that is dragged across its element turns a model about the upright axis. Let go, the model spins on and
// slows down, in game time.
class TouchObjectRotator2 : public Component {
 public:
  Ref<Object> Target;
  float AnglePerScreenWidth = 270;  // degrees
  float InertiaFadeSpeed = 5;       // share of the spin that is lost a second
  bool IsUserRotating = false;      // a finger is down; written by the rotator alone

  void ResetInertia() { _inertiaVelocity = 0; }

  static void Describe(Type<TouchObjectRotator2>& type);

 protected:
  void OnPointerDown(const engine::PointerEvent&) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override { IsUserRotating = false; }
  void OnFrame() override;
  void OnDisable() override;

 private:
  void Turn(float degrees);

  float _inertiaVelocity = 0;  // degrees a second
};

// The first finger on the screen turns a model and tilts it, by at most 80 degrees. It stops with the finger.
class TouchObjectRotator : public Component {
 public:
  Ref<Object> Target;
  bool X = true, Y = true;         // it may be tilted; turned
  float AnglePerScreenWidth = 90;  // degrees, both ways
  bool CheckPointerOnUI = false;   // only a finger that went down on its own element
  bool IsUserRotating = false;     // written by the rotator alone

  static void Describe(Type<TouchObjectRotator>& type);

 protected:
  void OnCreate() override { ReadRotation(); }
  void OnPointerDown(const engine::PointerEvent&) override { _pointerOnUI = true; }
  void OnPointerUp(const engine::PointerEvent&) override { _pointerOnUI = false; }
  void OnFrame() override;

 private:
  void ReadRotation();

  Vec3 _currentRotation;  // degrees; the pitch from -180 to 180
  bool _pointerOnUI = false;
};
