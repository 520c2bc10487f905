/*
 * Keeps a list of the cards it creates under ContentRoot and moves the scroll position by a
 * routine. ScrollToEnd should follow once the new cards have been laid out, as the position is a
 * share of the whole way.
 */
#include "menus/results/RewardsBlockView.h"

#include "engine/ui/widgets/ScrollView.h"
#include "items/rewards/RewardItemView.h"

using GameRewards::RewardItemView;

void RewardsBlockView::Describe(Type<RewardsBlockView>& type) {
  type.Field("ContentRoot", &RewardsBlockView::ContentRoot);
  type.Field("ScrollView", &RewardsBlockView::ScrollView);
  type.Field("AutoScrollSpeed", &RewardsBlockView::AutoScrollSpeed);
  type.Operation("ScrollToEnd", &RewardsBlockView::ScrollToEnd);
}

RewardItemView* RewardsBlockView::AddNewItem(const RewardItemView* original) {
  RewardItemView* view = Object::Instantiate(original, ContentRoot->Self());
  _views.push_back(view);
  return view;
}

void RewardsBlockView::ClearItems() {
  // A card may have been destroyed already, by DeleteItems for example, while its entry stayed in
  // the list.
  for (Ref<RewardItemView> view : _views)
    if (view) Object::Destroy(view->Self());
  _views.clear();
}

void RewardsBlockView::DeleteItems() {
  for (Object* child : ContentRoot->Self()->Children()) Object::Destroy(child);
}

void RewardsBlockView::ScrollToEnd() {
  // Two routines at once would each move the strip and double its speed.
  StopRoutine(_scrollCor);
  _scrollCor = StartRoutine(ScrollIE());
}

Routine RewardsBlockView::ScrollIE() {
  // MoveTowards doesn't overshoot, so the loop ends at 1; at a speed of 2 the whole way takes half
  // a second.
  while (!engine::Approximately(ScrollView->HorizontalNormalizedPosition(), 1)) {
    ScrollView->SetHorizontalNormalizedPosition(
        engine::MoveTowards(ScrollView->HorizontalNormalizedPosition(), 1, Clock::RealStep() * AutoScrollSpeed));
    co_await NextFrame();
  }
}
