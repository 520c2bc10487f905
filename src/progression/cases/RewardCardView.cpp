/*
 * Fills the large card with a reward, its name and description in capitals; progress is set apart
 * from that, by whoever shows the card.
 */
#include "progression/cases/RewardCardView.h"

#include "engine/base/Text.h"
#include "menus/widgets/ProgressBars.h"

void RewardCardView::Describe(Type<RewardCardView>& type) {
  type.Base<GameRewards::RewardItemView>();
  type.Field("TypeName", &RewardCardView::TypeName);
  type.Field("CountIconView", &RewardCardView::CountIconView);
  type.Field("ProgressView", &RewardCardView::ProgressView);
  type.Field("ProgressBarView", &RewardCardView::ProgressBarView);
  type.Field("ProgressTextView", &RewardCardView::ProgressTextView);
}

void RewardCardView::SetData(const GameRewards::RewardData& reward) {
  // The base goes first, so the name in capitals set below is the one that stays.
  RewardItemView::SetData(reward);
  NameView->SetText(engine::ToUpper(reward.Name));
  TypeName->SetText(engine::ToUpper(reward.Description));
}

void RewardCardView::SetProgress(float value) { ProgressBarView->RightValue = value; }
