/*
 * Fills a reward card with caption, amount, icon and rarity frame, and skips the parts that the
 * card doesn't have. SetData starts the card afresh, so a multiplier has to be set after it.
 */
#include "items/rewards/RewardItemView.h"

#include "menus/widgets/PulseScaleEffect.h"

namespace GameRewards {

void RewardItemView::SetData(const RewardData& reward) {
  if (NameView) NameView->SetText(reward.Purpose);
  // An amount of 0 or less leaves the text blank, as for a weapon given once.
  if (CountView) CountView->SetText(reward.Count > 0 ? std::to_string(reward.Count) : "");
  // Hides the multiplier that a reused card may still show from its last reward.
  SetMultiplier(0);
  if (IconView) IconView->SetSprite(reward.Icon.Get());
  // Only a direct reference counts here. A reward that names its item by ItemKey shows its own
  // RarityType.
  bool ofItem = reward.ItemType == RewardData::RewardTypes::Item && reward.ItemRef;
  if (CanSetRarityFrame()) SetRarityFrame(ofItem ? reward.ItemRef->ShopData.RarityType : reward.RarityType);
}

void RewardItemView::SetMultiplier(int multiplier) {
  if (!MultiplierView) return;
  MultiplierView->Self()->SetActive(multiplier > 0);
  MultiplierView->SetText(format("x{}", multiplier));
}

void RewardItemView::SetRarityFrame(ItemRarityTypes rarity) {
  // With four frames, a rarity of 5 is not listed and falls back to index 0. SetRarityFrame itself
  // uses both the view and the list unchecked, so ask CanSetRarityFrame first.
  bool listed = size_t(rarity) < RarityFrames->Sprites.size();  // NONE becomes a very large number
  RarityFrameView->SetSprite(RarityFrames->GetSafe(listed ? int(rarity) : 0));
}

void RewardItemView::PlayPulse() {
  if (PulseEffect) PulseEffect->Play();
}

void RewardItemView::Describe(Type<RewardItemView>& type) {
  type.Field("NameView", &RewardItemView::NameView);
  type.Field("CountView", &RewardItemView::CountView);
  type.Field("MultiplierView", &RewardItemView::MultiplierView);
  type.Field("IconView", &RewardItemView::IconView);
  type.Field("RarityFrameView", &RewardItemView::RarityFrameView);
  type.Field("RarityFrames", &RewardItemView::RarityFrames);
  type.Field("PulseEffect", &RewardItemView::PulseEffect);
  type.Operation("PlayPulse", &RewardItemView::PlayPulse);
}

}  // namespace GameRewards
