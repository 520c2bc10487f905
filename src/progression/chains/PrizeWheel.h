#pragma once

#include "progression/chains/SpinWheel.h"

class RewardSequenceHandler;
namespace GameRewards {
class RewardItemView;
}

// The wheel that the player may spin, as often as its chain has rewards. The prize is granted and the spin is counted
// as the wheel starts, in one write.
class PrizeWheel : public Component {
 public:
  struct Prize {
    float Weight = 1;
    GameRewards::RewardItem Reward;

    static void Describe(Type<Prize>& type);
  };

  Ref<SpinWheel> Wheel;
  Ref<RewardSequenceHandler> Handler;
  std::vector<Prize> Prizes;  // one a segment
  float SpinTime = 4;         // seconds
  std::string Placement = "wheel";
  Ref<Object> SpinButton;                      // shown while he may
  Ref<engine::Text> WaitView;                  // else this says how long it is until then
  Ref<GameRewards::RewardItemView> PrizeView;  // switched on when the wheel has stopped

  bool CanSpin() const;
  void Spin();

  static void Describe(Type<PrizeWheel>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  int64_t _writtenAt = -1;  // the second that WaitView shows
};
