/*
 * Joins a weighted wheel to a chain of rewards: the chain says whether a spin may start, and the
 * wheel draws the prize. Spin grants the prize and counts the take while the wheel still turns, so
 * that only the showing waits for the animation. OnFrame asks the handler anew for the button and
 * the countdown.
 */
#include "progression/chains/PrizeWheel.h"

#include "core/time/TimeManager.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "progression/chains/RewardSequenceHandler.h"

void PrizeWheel::Prize::Describe(Type<Prize>& type) {
  type.Field("Weight", &Prize::Weight);
  type.Field("Reward", &Prize::Reward);
}

void PrizeWheel::Describe(Type<PrizeWheel>& type) {
  type.Field("Wheel", &PrizeWheel::Wheel);
  type.Field("Handler", &PrizeWheel::Handler);
  type.Field("Prizes", &PrizeWheel::Prizes);
  type.Field("SpinTime", &PrizeWheel::SpinTime);
  type.Field("Placement", &PrizeWheel::Placement);
  type.Field("SpinButton", &PrizeWheel::SpinButton);
  type.Field("WaitView", &PrizeWheel::WaitView);
  type.Field("PrizeView", &PrizeWheel::PrizeView);
  type.Operation("Spin", &PrizeWheel::Spin);
}

void PrizeWheel::OnCreate() {
  std::vector<SpinWheel::SegmentData> segments;
  // Segment i stands for Prizes[i], so the index that Wheel->Spin gives back can pick the prize.
  for (const Prize& prize : Prizes)
    segments.push_back({prize.Reward.GetReward().Icon, std::to_string(prize.Reward.Count), prize.Weight});
  Wheel->SetSegments(std::move(segments));
}

bool PrizeWheel::CanSpin() const {
  return !Wheel->IsSpinning && !Handler->IsSequenceComplete(Handler->ItemsCount()) && !Handler->IsTakeTimeout();
}

void PrizeWheel::OnFrame() {
  SpinButton->SetActive(CanSpin());
  WaitView->Self()->SetActive(!CanSpin() && !Wheel->IsSpinning);
  // Writes once a second: exchange gives back the second last written, and the -1 at the beginning
  // matches none.
  if (std::exchange(_writtenAt, TimeManager::TimeUtc()) == TimeManager::TimeUtc()) return;
  const bool complete = Handler->IsSequenceComplete(Handler->ItemsCount());
  WaitView->SetText("NEXT SPIN IN " + (complete ? Handler->GetResetTimeleftString() : Handler->GetTimeoutTimeString()));
}

void PrizeWheel::Spin() {
  if (!CanSpin()) return;
  Wheel->IsSpinning = true;
  PrizeView->Self()->SetActive(false);
  const int winner = Wheel->Spin(SpinTime, [self = Ref(this)] {
    if (!self) return;
    self->Wheel->IsSpinning = false;
    self->PrizeView->Self()->SetActive(true);
  });
  const GameRewards::RewardData prize = Prizes[size_t(winner)].Reward.GetReward();
  PrizeView->SetData(prize);
  GameRewards::RewardDataApplyer::ApplyReward(prize, Placement);
  // The pause counts from here, the start of the turn, not from its end.
  Handler->TakeNext();
}
