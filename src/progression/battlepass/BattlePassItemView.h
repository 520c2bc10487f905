#pragma once

#include "progression/battlepass/BattlePassDataSO.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace BattlePassModule {

enum class ItemStates { Locked = 0, Normal = 1, Taken = 2 };  // normal: within his reach

// The tile of one reward. Bind its button to OnClick.
class RewardView : public Component {
 public:
  Ref<engine::Image> Icon, IconBig;  // one of them is shown
  Ref<engine::Text> Info;            // "250", "AID KIT x2", or a name
  Ref<Object> LockedState, NormalState, TakenState;
  SceneEvent<> ClickEvent;

  void SetData(ItemStates state, bool isPremium, bool bigIcon, const GameRewards::RewardData& reward);
  void UpdateView(const GameRewards::RewardData& reward);
  void OnClick() { ClickEvent.Raise(); }
  ItemStates State() const { return _state; }

  static void Describe(Type<RewardView>& type);

 protected:
  virtual void OnUpdateView(const GameRewards::RewardData& reward);

  bool _isPremium = false;  // the player's pass is

 private:
  ItemStates _state = ItemStates::Locked;
  bool _bigIcon = false;
};

class PremRewardView : public RewardView {
 public:
  Ref<Object> LockedMark;  // shown to those without the premium pass

  static void Describe(Type<PremRewardView>& type);

 protected:
  void OnUpdateView(const GameRewards::RewardData& reward) override;
};

// The row of one tier: its points between its two rewards.
class BattlePassItemView : public Component {
 public:
  Ref<engine::Text> RequiredPointsView;
  Ref<Object> ProgressPointer;  // on once it is reached
  Ref<RewardView> FreeItemView;
  Ref<PremRewardView> PremItemView;
  Ref<Object> LockedState, NormalState, TakenState;  // each may be none
  SceneEvent<> FreeTakeEvent, PremTakeEvent;         // a reward that he may have was tapped
  ItemStates State = ItemStates::Locked;             // for reading

  void SetData(BattlePassItemSO* item);
  void UpdateState(ItemStates state, bool isPremium, bool freeTaken, bool premTaken);
  BattlePassItemSO& Item() const { return *_item; }

  static void Describe(Type<BattlePassItemView>& type);

 protected:
  void OnStart() override;

 private:
  void UpdateView();
  void OnFreeClick();
  void OnPremClick();

  Ref<BattlePassItemSO> _item;
  bool _isPremium = false, _freeTaken = false, _premTaken = false;
};

}  // namespace BattlePassModule
