#pragma once

#include "Common.h"

namespace engine {
class Text;
}

// A number in plain digits that counts to each new value, on real time: a balance, for example.
class ValueCounterView : public Component {
 public:
  Ref<engine::Text> View;
  float AnimationTime = 1;  // seconds

  int Value() const { return _value; }      // the old one until the count has arrived
  void SetValue(int value, bool animated);  // a count that is under way jumps to its end first

  static void Describe(Type<ValueCounterView>& type);

 protected:
  void OnDisable() override { Arrive(); }

 private:
  void Arrive();
  Routine CountIE();

  int _value = 0, _bufferedTargetValue = 0;
  RoutineHandle _animation;
};

// Counts a label from one number to another along a curve, on game time.
class TextCounter : public Component {
 public:
  Ref<engine::Text> TextView;  // its object is on from the start of a count until this is disabled
  Curve FillCurve = Curve::Linear();
  int StartValue = 0, EndValue = 0;
  float CountingTime = 1;  // seconds
  bool CountOnEnable = false;

  void StartCounting();  // from the beginning, also in the middle of a count

  static void Describe(Type<TextCounter>& type);

 protected:
  void OnCreate() override { ShowValue(StartValue); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowValue(int value);
  Routine CountingIE();

  RoutineHandle _countingCor;
};
