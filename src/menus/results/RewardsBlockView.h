#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
class ScrollView;
}  // namespace engine
namespace GameRewards {
class RewardItemView;
}

// A strip of reward cards that scrolls sideways: clear it, add a card for each reward, then scroll to its end.
class RewardsBlockView : public Component {
 public:
  Ref<engine::RectTransform> ContentRoot;  // the scroll view's content
  Ref<engine::ScrollView> ScrollView;
  float AutoScrollSpeed = 2;  // whole ways a second of real time

  const std::vector<Ref<GameRewards::RewardItemView>>& Views() const { return _views; }  // the cards that it made
  GameRewards::RewardItemView* AddNewItem(const GameRewards::RewardItemView* original);  // the caller fills it
  void ClearItems();                                                                     // the cards that it made
  void DeleteItems();  // all that stands on the strip; Views keeps its entries
  void ScrollToEnd();

  static void Describe(Type<RewardsBlockView>& type);

 private:
  Routine ScrollIE();

  std::vector<Ref<GameRewards::RewardItemView>> _views;
  RoutineHandle _scrollCor;
};
