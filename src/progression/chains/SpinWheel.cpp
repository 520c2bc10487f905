/*
 * Draws a winner by weight and plays a turn that ends on it. SpinWheel holds the segments and
 * passes the drawn index to SpinWheelView, which turns along a curve and calls back on landing. A
 * turn that has run its time and one that is cut short both land through Stop, with the same angle
 * and callback. SetSegments has to come before Spin.
 */
#include "progression/chains/SpinWheel.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

void SpinWheel::Describe(Type<SpinWheel>& type) { type.Field("WheelView", &SpinWheel::WheelView); }

void SpinWheel::SetSegments(std::vector<SegmentData> segments) {
  _segments = std::move(segments);
  WheelView->BuildView(_segments);
}

int SpinWheel::Spin(float time, std::function<void()> onEnd) {
  if (_segments.empty()) throw std::logic_error("Segments not exists");
  const int winner = GetRandomIndex();
  WheelView->Spin(winner, time, std::move(onEnd));
  return winner;
}

// Weights 1, 2 and 1 add up to 4. A random value of 0.5 draws 2; the running sum is 1, then 3, and
// 2 <= 3 picks index 1.
int SpinWheel::GetRandomIndex() const {
  float sum = 0, running = 0;
  for (const SegmentData& segment : _segments) sum += segment.Weight;
  const float drawn = sum * Random::Value();
  // Asking for running > 0 keeps a draw of 0 from picking a leading segment without weight. When
  // no segment has weight, sum <= 0 lets the first one win.
  for (size_t i = 0; i < _segments.size(); ++i)
    if (drawn <= (running += _segments[i].Weight) && (running > 0 || sum <= 0)) return int(i);
  return int(_segments.size()) - 1;
}

void SpinWheelSegmentView::Describe(Type<SpinWheelSegmentView>& type) {
  type.Field("IconView", &SpinWheelSegmentView::IconView);
  type.Field("InfoView", &SpinWheelSegmentView::InfoView);
}

void SpinWheelSegmentView::UpdateView() {
  IconView->Sprite = Data.Icon;
  if (InfoView) InfoView->SetText(Data.Info);
}

void SpinWheelView::Describe(Type<SpinWheelView>& type) {
  type.Field("WheelView", &SpinWheelView::WheelView);
  type.Field("SpeedCurve", &SpinWheelView::SpeedCurve);
  type.Field("Clockwise", &SpinWheelView::Clockwise);
  type.Field("AdditionalRotation", &SpinWheelView::AdditionalRotation);
  type.Field("SegmentViewTemplate", &SpinWheelView::SegmentViewTemplate);
  type.Field("StartEvent", &SpinWheelView::StartEvent);
  type.Field("StopEvent", &SpinWheelView::StopEvent);
  type.Operation("Stop", &SpinWheelView::Stop);
}

void SpinWheelView::BuildView(const std::vector<SpinWheel::SegmentData>& segments) {
  if (segments.empty()) throw std::logic_error("Segments is null");
  _segmentCount = int(segments.size());
  for (size_t i = 0; i < segments.size(); ++i) {
    SpinWheelSegmentView* view = Object::Instantiate(&*SegmentViewTemplate, Self());
    view->SetData(segments[i]);
    view->Self()->SetLocalPosition({});
    view->Self()->SetLocalAngles({0, 0, (Clockwise ? 360.f : -360.f) / float(_segmentCount) * float(i)});
  }
}

// The sign is opposite to that in BuildView, so the turn cancels the winner's own angle.
// Clockwise, segment 1 of 4 stands at 90; with 15 extra turns the target is 5490, and 90 - 5490 =
// -5400 is 15 whole turns.
void SpinWheelView::ApplyAngle(float angle) { WheelView->Self()->SetLocalAngles({0, 0, Clockwise ? -angle : angle}); }

void SpinWheelView::Spin(int toSegment, float time, std::function<void()> onEnd) {
  // Has to come before the fields are overwritten: it lands the running turn on its own segment
  // and calls its own callback.
  Stop();
  StopRoutine(_animation);  // one that a listener of that stop has begun
  _toSegment = toSegment;
  _onEnd = std::move(onEnd);
  _animation = StartRoutine(SpinIE(time));
}

Routine SpinWheelView::SpinIE(float time) {
  _spinning = true;
  StartEvent.Raise();
  // Starts from where the wheel rests, so that it doesn't jump. The sign undoes the one that
  // ApplyAngle puts on.
  const float start = engine::Repeat(WheelView->Self()->LocalAngles().z, 360) * (Clockwise ? -1.f : 1.f);
  // A listener of StartEvent may have called Stop already; then the loop isn't entered.
  for (float done = 0; done < 1 && _spinning;) {
    done = engine::Advance(done, Clock::RealStep(), time);
    ApplyAngle(engine::Lerp(start, TargetAngle(), SpeedCurve.Evaluate(done)));
    co_await NextFrame();
  }
  Stop();
}

void SpinWheelView::Stop() {
  if (!std::exchange(_spinning, false)) return;
  StopRoutine(_animation);
  // Sets the exact target, so the wheel lands on the winner even if it was cut short or the curve
  // doesn't end at 1.
  ApplyAngle(TargetAngle());
  // Emptied before the call, so that a callback which starts another spin can leave its own here.
  if (std::function<void()> onEnd = std::exchange(_onEnd, nullptr)) onEnd();
  StopEvent.Raise();
}

void SpinWheelTester::Describe(Type<SpinWheelTester>& type) {
  type.Field("Wheel", &SpinWheelTester::Wheel);
  type.Field("SpinTime", &SpinWheelTester::SpinTime);
  type.Field("Rewards", &SpinWheelTester::Rewards);
  type.Field("SpinResult", &SpinWheelTester::SpinResult);
  type.Operation("Spin", &SpinWheelTester::Spin);
}

void SpinWheelTester::OnCreate() {
  SegmentsData.clear();
  for (const GameRewards::RewardItem& item : Rewards)
    SegmentsData.push_back({item.GetReward().Icon, item.GetReward().Name, 1});
  Wheel->SetSegments(SegmentsData);
}

void SpinWheelTester::Spin() {
  // If a turn is still running, its callback comes within this call, before SpinResult is
  // assigned, and so logs its own winner.
  SpinResult = Wheel->Spin(SpinTime, [tester = Ref(this)] {
    if (tester) tester->OnSpinAnimationEnd();
  });
}

void SpinWheelTester::OnSpinAnimationEnd() { Log::Info(Rewards.at(size_t(SpinResult)).GetReward().Name); }
