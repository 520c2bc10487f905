#pragma once

#include "Common.h"

// A gate that slides: quickly at first, slower near the end.
class GarageDoor : public Component {
 public:
  Vec3 Closed, Open;    // places in its parent
  float MoveSpeed = 0;  // part of the way that is left, a second
  float State = 0;      // where it goes: 0 open, 1 closed

  void SetState(float state) { State = state; }

  static void Describe(Type<GarageDoor>& type);

 protected:
  void OnStart() override { _currentState = State; }
  void OnFrame() override;

 private:
  float _currentState = 0;
};

// A door on hinges that takes its time, and may be turned back half-way. In development builds the key D moves it too.
class OpenableDoor : public Component {
 public:
  enum class AxisType { X = 0, Y = 1, Z = 2 };

  Ref<Object> Door;                   // the part that turns
  float OpenTime = 1, CloseTime = 1;  // seconds
  float OpenAngle = 0;                // degrees from where it stands at first
  AxisType Axis = AxisType::Y;
  bool UseOpenCurve = false;
  Curve OpenCurve;  // how far it is open, over the part of its time

  void Open() { _isOpen = true; }
  void Close() { _isOpen = false; }

  static void Describe(Type<OpenableDoor>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  bool _isOpen = false;  // may be authored
  float _openValue = 0;
  Vec3 _closedAngles;
};
constexpr auto EnumNames(OpenableDoor::AxisType) { return std::to_array<EnumName>({{"X", 0}, {"Y", 1}, {"Z", 2}}); }

// A door that swings to one of two positions.
class SimpleDoor : public Component {
 public:
  float TransitionSpeed = 0;                            // part of the way that is left, a second
  Vec3 OpenedRotation, ClosedRotation, TargetRotation;  // degrees, in its parent

  void Open() { TargetRotation = OpenedRotation; }
  void Close() { TargetRotation = ClosedRotation; }

  static void Describe(Type<SimpleDoor>& type);

 protected:
  void OnStart() override { TargetRotation = Self()->LocalAngles(); }
  void OnFrame() override;
};
