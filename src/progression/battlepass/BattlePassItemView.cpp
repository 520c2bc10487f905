/*
 * Draws one tier as a row with a free and a premium tile, and turns clicks into requests to take a
 * reward. State flows down: SetData and UpdateState store their values and call UpdateView, which
 * derives a state for both tiles and hands it to RewardView. Clicks flow up through ClickEvent to
 * the row, which checks them and raises FreeTakeEvent or PremTakeEvent. Nothing is marked as taken
 * here; that shows after the next UpdateState. SetData must come first, since drawing reads _item.
 */
#include "progression/battlepass/BattlePassItemView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/catalogue/EnumTools.h"

namespace BattlePassModule {

using GameRewards::RewardData;

// At most one of the three objects ends up active, and unset ones are skipped.
static void ShowLook(ItemStates state, Ref<Object> locked, Ref<Object> normal, Ref<Object> taken) {
  if (locked) locked->SetActive(state == ItemStates::Locked);
  if (normal) normal->SetActive(state == ItemStates::Normal);
  if (taken) taken->SetActive(state == ItemStates::Taken);
}

// --- a tile ----------------------------------------------------------------------------------------------------------
void RewardView::Describe(Type<RewardView>& type) {
  type.Field("Icon", &RewardView::Icon);
  type.Field("IconBig", &RewardView::IconBig);
  type.Field("Info", &RewardView::Info);
  type.Field("LockedState", &RewardView::LockedState);
  type.Field("NormalState", &RewardView::NormalState);
  type.Field("TakenState", &RewardView::TakenState);
  type.Field("ClickEvent", &RewardView::ClickEvent);
  type.Operation("OnClick", &RewardView::OnClick);
}

void RewardView::SetData(ItemStates state, bool isPremium, bool bigIcon, const RewardData& reward) {
  _state = state;
  _isPremium = isPremium;
  _bigIcon = bigIcon;
  // The fields are stored first because UpdateView and the overrides of OnUpdateView read them.
  UpdateView(reward);
}

void RewardView::UpdateView(const RewardData& reward) {
  ShowLook(_state, LockedState, NormalState, TakenState);
  // One of the two icons is shown, so both must be set whichever size is used.
  Icon->Self()->SetActive(!_bigIcon);
  IconBig->Self()->SetActive(_bigIcon);
  OnUpdateView(reward);
}

void RewardView::OnUpdateView(const RewardData& reward) {
  (_bigIcon ? IconBig : Icon)->Sprite = reward.Icon;
  // A currency shows its bare count, such as 250. An item that adds to a count shows name and
  // count, such as "Medkit x3", and anything else its name.
  if (reward.ItemType == RewardData::RewardTypes::Currency) Info->SetNumber(reward.Count);
  else if (reward.ItemType == RewardData::RewardTypes::Item &&
           HasFlag(reward.ItemAction, RewardData::ItemActions::AddCount))
    Info->SetText(format("{} x{}", reward.Name, reward.Count));
  else Info->SetText(reward.Name);
}

void PremRewardView::Describe(Type<PremRewardView>& type) {
  type.Base<RewardView>();
  type.Field("LockedMark", &PremRewardView::LockedMark);
}

void PremRewardView::OnUpdateView(const RewardData& reward) {
  // The base fills in icon and text; this override adds just the mark.
  RewardView::OnUpdateView(reward);
  // The mark follows ownership of the pass, not the tile's state, so a reached tier still carries
  // it for a player without the pass.
  LockedMark->SetActive(!_isPremium);
}

// --- a row -----------------------------------------------------------------------------------------------------------
void BattlePassItemView::Describe(Type<BattlePassItemView>& type) {
  using Me = BattlePassItemView;
  type.Field("RequiredPointsView", &Me::RequiredPointsView);
  type.Field("ProgressPointer", &Me::ProgressPointer);
  type.Field("FreeItemView", &Me::FreeItemView);
  type.Field("PremItemView", &Me::PremItemView);
  type.Field("LockedState", &Me::LockedState);
  type.Field("NormalState", &Me::NormalState);
  type.Field("TakenState", &Me::TakenState);
  type.Field("FreeTakeEvent", &Me::FreeTakeEvent);
  type.Field("PremTakeEvent", &Me::PremTakeEvent);
}

void BattlePassItemView::OnStart() {
  // The tiles are heard from OnStart on; a click raised earlier doesn't reach the row.
  FreeItemView->ClickEvent.Add(this, &BattlePassItemView::OnFreeClick);
  PremItemView->ClickEvent.Add(this, &BattlePassItemView::OnPremClick);
}

void BattlePassItemView::SetData(BattlePassItemSO* item) {
  // The flags of the last UpdateState remain, so a row given another tier shows it with the old
  // flags until UpdateState is called again.
  _item = item;
  UpdateView();
}

void BattlePassItemView::UpdateState(ItemStates state, bool isPremium, bool freeTaken, bool premTaken) {
  State = state;
  _isPremium = isPremium;
  _freeTaken = freeTaken;
  _premTaken = premTaken;
  UpdateView();
}

void BattlePassItemView::UpdateView() {
  // A row in the Taken state counts as reached too.
  const bool reached = State != ItemStates::Locked;
  ShowLook(State, LockedState, NormalState, TakenState);
  ProgressPointer->SetActive(reached);
  RequiredPointsView->SetNumber(_item->RequiredPoints);
  // Taken wins over the rest, so a claimed reward stays Taken even if its tile wouldn't be open
  // now.
  auto look = [](bool taken, bool open) {
    return taken ? ItemStates::Taken : open ? ItemStates::Normal : ItemStates::Locked;
  };
  FreeItemView->SetData(look(_freeTaken, reached), _isPremium, _item->FreeRewardBigFrame,
                        _item->FreeReward.GetReward());
  // The premium tile needs both the points and the pass. On a reached tier with nothing taken and
  // no pass, the free tile is Normal and this one Locked.
  PremItemView->SetData(look(_premTaken, reached && _isPremium), _isPremium, _item->PremRewardBigFrame,
                        _item->PremReward.GetReward());
}

void BattlePassItemView::OnFreeClick() {
  // The row's own state decides, so a click on a Locked or Taken row raises nothing, whatever its
  // tile shows.
  if (State == ItemStates::Normal && !_freeTaken) FreeTakeEvent.Raise();
}

void BattlePassItemView::OnPremClick() {
  // Ownership is tested again here, because State describes the row and may be Normal without the
  // pass.
  if (State == ItemStates::Normal && !_premTaken && _isPremium) PremTakeEvent.Raise();
}

}  // namespace BattlePassModule
