/*
 * Two labels that count to a number, each with a single routine that advances once a frame.
 * ValueCounterView finishes the old count before it takes a new target, and its value changes only
 * on arrival, so every frame interpolates from the same start. TextCounter shapes its progress
 * with a curve and takes its number format from GameConfig; disabling it stops the count and
 * switches the label off.
 */
#include "menus/widgets/Counters.h"

#include "core/startup/GameConfig.h"
#include "engine/ui/Text.h"

void ValueCounterView::Describe(Type<ValueCounterView>& type) {
  type.Field("View", &ValueCounterView::View);
  type.Field("AnimationTime", &ValueCounterView::AnimationTime);
  type.Operation("SetValue", &ValueCounterView::SetValue);
}

void ValueCounterView::SetValue(int value, bool animated) {
  // Makes the former target the new start: if 150 comes while a count from 0 to 100 is at 40, the
  // label jumps to 100 and goes on from there.
  Arrive();
  _bufferedTargetValue = value;
  if (animated && Self()->Active()) _animation = StartRoutine(CountIE());
  else Arrive();
}

void ValueCounterView::Arrive() {
  StopRoutine(_animation);
  _value = _bufferedTargetValue;
  if (View) View->SetNumber(_value);
}

Routine ValueCounterView::CountIE() {
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::RealStep(), AnimationTime);
    View->SetNumber(int64_t(std::floor(_value + (double(_bufferedTargetValue) - _value) * done)));
    co_await NextFrame();
  }
  Arrive();
}

void TextCounter::Describe(Type<TextCounter>& type) {
  type.Field("TextView", &TextCounter::TextView);
  type.Field("FillCurve", &TextCounter::FillCurve);
  type.Field("StartValue", &TextCounter::StartValue);
  type.Field("EndValue", &TextCounter::EndValue);
  type.Field("CountingTime", &TextCounter::CountingTime);
  type.Field("CountOnEnable", &TextCounter::CountOnEnable);
  type.Operation("StartCounting", &TextCounter::StartCounting);
}

void TextCounter::OnEnable() {
  if (CountOnEnable) StartCounting();
}

void TextCounter::OnDisable() {
  StopRoutine(_countingCor);
  if (TextView) TextView->Self()->SetActive(false);
}

void TextCounter::StartCounting() {
  StopRoutine(_countingCor);
  _countingCor = StartRoutine(CountingIE());
}

void TextCounter::ShowValue(int value) { TextView->SetText(GameConfig::NumberFormat(value)); }

Routine TextCounter::CountingIE() {
  TextView->Self()->SetActive(true);
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), CountingTime);
    double value = StartValue + (double(EndValue) - StartValue) * engine::Clamp01(FillCurve.Evaluate(done));
    ShowValue(int(value));
    co_await NextFrame();
  }
  // The curve need not end at 1, so the end value is written outright.
  ShowValue(EndValue);
}
