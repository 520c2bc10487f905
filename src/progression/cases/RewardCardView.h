#pragma once

#include "items/rewards/RewardItemView.h"

class ProgressView;

// The large card of a case's opening.
class RewardCardView : public GameRewards::RewardItemView {
 public:
  Ref<engine::Text> TypeName;  // the reward's description
  Ref<engine::Image> CountIconView;
  Ref<Object> ProgressView;  // holds the next two, for a reward that is a step towards something
  Ref<::ProgressView> ProgressBarView;
  Ref<engine::Text> ProgressTextView;

  void SetData(const GameRewards::RewardData& reward) override;
  void SetProgress(float value);
  void SetProgressText(std::string_view text) { ProgressTextView->SetText(text); }

  static void Describe(Type<RewardCardView>& type);
};
