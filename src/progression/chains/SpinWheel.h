#pragma once

#include "items/rewards/RewardData.h"

class SpinWheelSegmentView;
class SpinWheelView;
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// A wheel of fortune. The winner is drawn by weight when a spin starts; the turning only shows it.
class SpinWheel : public Component {
 public:
  struct SegmentData {
    Ref<Texture> Icon;
    std::string Info;  // its label
    float Weight = 0;
  };

  Ref<SpinWheelView> WheelView;
  bool IsSpinning = false;  // for its owner: the wheel doesn't write it

  void SetSegments(std::vector<SegmentData> segments);  // once; throws for none
  int Spin(float time, std::function<void()> onEnd);    // real seconds. Gives the winner; throws without segments
  int GetRandomIndex() const;

  static void Describe(Type<SpinWheel>& type);

 private:
  std::vector<SegmentData> _segments;
};

// One segment: it stands at the wheel's middle and points up.
class SpinWheelSegmentView : public Component {
 public:
  Ref<engine::Image> IconView;
  Ref<engine::Text> InfoView;  // may be none
  SpinWheel::SegmentData Data;

  void SetData(const SpinWheel::SegmentData& data) { Data = data, UpdateView(); }
  void UpdateView();

  static void Describe(Type<SpinWheelSegmentView>& type);
};

// Lays the segments out below its own object and turns them, on real time, until the winner is at the top.
class SpinWheelView : public Component {
 public:
  Ref<engine::RectTransform> WheelView;   // what turns: its own object, or one above
  Curve SpeedCurve = Curve::EaseInOut();  // the share of the way, by the share of the time
  bool Clockwise = true;
  int AdditionalRotation = 15;  // whole turns before it lands
  Ref<SpinWheelSegmentView> SegmentViewTemplate;
  SceneEvent<> StartEvent, StopEvent;

  void BuildView(const std::vector<SpinWheel::SegmentData>& segments);  // throws for none
  void Spin(int toSegment, float time, std::function<void()> onEnd);    // one that is running lands first
  void Stop();                                                          // lands at once

  static void Describe(Type<SpinWheelView>& type);

 private:
  float TargetAngle() const { return float(AdditionalRotation) * 360 + 360 / float(_segmentCount) * float(_toSegment); }
  void ApplyAngle(float angle);
  Routine SpinIE(float time);

  RoutineHandle _animation;
  bool _spinning = false;
  std::function<void()> _onEnd;
  int _segmentCount = 1, _toSegment = 0;
};

// For developers: spins a wheel of equal chances, and logs the winner.
class SpinWheelTester : public Component {
 public:
  Ref<SpinWheel> Wheel;
  float SpinTime = 2;  // seconds
  std::vector<GameRewards::RewardItem> Rewards;
  int SpinResult = -1;
  std::vector<SpinWheel::SegmentData> SegmentsData;

  void Spin();
  void OnSpinAnimationEnd();

  static void Describe(Type<SpinWheelTester>& type);

 protected:
  void OnCreate() override;
};
