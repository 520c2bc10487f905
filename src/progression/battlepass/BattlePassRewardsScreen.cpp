/*
 * Draws the track from two sources: the pass, which knows the real points and claims, and _state,
 * which remembers what the player last saw. Init must run before the screen is enabled, as without
 * a pass enabling does nothing. On enabling, the remembered look is loaded and drawn a frame
 * later, and then the bar runs from there to the present points. Rows are lit by the animated
 * points, not the real ones, so they change as the bar reaches them. TrackScale turns points into
 * bar fill and back, from row positions measured after layout. Disabling stores the look for next
 * time.
 */
#include "progression/battlepass/BattlePassRewardsScreen.h"

#include "core/attention/AppNotificationBadgeView.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/ScrollView.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "progression/battlepass/BattlePassItemView.h"

namespace BattlePassModule {

using engine::RectTransform;
using Me = BattlePassRewardsScreen;

static constexpr std::string_view StateKey = "bps_state";

void Me::BPSState::Describe(Type<BPSState>& type) {
  type.Field("BPKey", &BPSState::BPKey);
  type.Field("Points", &BPSState::Points);
  type.Field("AnimatedPoints", &BPSState::AnimatedPoints);
}

void Me::Describe(Type<Me>& type) {
  type.Field("Placement", &Me::Placement);
  type.Field("NotificationBage", &Me::NotificationBage);
  type.Field("ItemsScroll", &Me::ItemsScroll);
  type.Field("ItemTemplate", &Me::ItemTemplate);
  type.Field("ItemsContent", &Me::ItemsContent);
  type.Field("ProgressRoot", &Me::ProgressRoot);
  type.Field("ProgressView", &Me::ProgressView);
  type.Field("ProgressHandle", &Me::ProgressHandle);
  type.Field("ProgressFlare", &Me::ProgressFlare);
  type.Field("FollowToProgressEnabled", &Me::FollowToProgressEnabled);
  type.Field("FillProgressStartDelay", &Me::FillProgressStartDelay);
  type.Field("FollowProgressSmooth", &Me::FollowProgressSmooth);
  type.Field("PointsTransitionSpeed", &Me::PointsTransitionSpeed);
  type.Field("PointsTransitionCurve", &Me::PointsTransitionCurve);
}

// --- coming and going ------------------------------------------------------------------------------------------------
void Me::Init(BattlePass* pass) {
  _pass = pass;
  ProgressView->FillAmount = 0;
  ProgressFlare->HideForce();
  BuildItems();
}

void Me::BuildItems() {
  // The list is emptied before its rows are destroyed, so a repeated Init replaces the rows and
  // _views keeps none of the old ones.
  for (Ref<BattlePassItemView> view : std::exchange(_views, {})) Object::Destroy(view->Self());
  for (Ref<BattlePassItemSO> item : _pass->Config->Items) {
    if (!item) continue;
    BattlePassItemView* view = Object::Instantiate(ItemTemplate.Get(), ItemsContent->Self());
    _views.push_back(view);
    view->SetData(item.Get());
    // The item is captured for each row by itself, so a tap claims the reward of its own tier.
    view->FreeTakeEvent.Add(this, [this, item] { _pass->TakeReward(item->Key, RewardIndexs::Free, Placement); });
    view->PremTakeEvent.Add(this, [this, item] { _pass->TakeReward(item->Key, RewardIndexs::Prem, Placement); });
  }
  // The new rows went into the same content, so the bar is put last among its children again.
  ProgressRoot->Self()->MoveToEnd();
}

void Me::OnEnable() {
  if (!_pass) return;
  LoadState();
  StartRoutine(OpenIE());
}

// Routines stop first, so a running animation can't go on changing the state that is stored below.
void Me::OnDisable() {
  StopAllRoutines();
  if (ProgressFlare) ProgressFlare->HideForce();
  if (!_pass) return;
  engine::Preferences::SetText(StateKey, engine::ToJson(_state));
  _pass->ChangedEvent.Remove(this, &Me::OnPassChanged);
}

void Me::LoadState() {
  _state = {};
  try {
    if (std::string json = engine::Preferences::GetText(StateKey); !json.empty()) engine::FromJson(json, _state);
  } catch (const std::exception& error) {
    Log::Info(format("The stored look of the pass can't be read: {}", error.what()));
  }
  // Points seen in another season say nothing about this one, so the bar then starts from 0 under
  // the new key.
  if (_state.BPKey != _pass->GetData().Key) _state = {.BPKey = _pass->GetData().Key};
}

Routine Me::OpenIE() {
  co_await NextFrame();
  // Say 300 points were the goal, the bar was left at 180, and the pass now has 450: it is drawn
  // at 300 and then runs to 450.
  _state.AnimatedPoints = _state.Points;  // a run that he left half-way isn't taken up again
  UpdateView();
  FollowScrollToProgress(false);
  // Called by hand to catch up with what changed while the screen was closed; only later changes
  // come through the event.
  OnPassChanged();
  _pass->ChangedEvent.Add(this, &Me::OnPassChanged);
}

// --- points ----------------------------------------------------------------------------------------------------------
void Me::OnPassChanged() {
  UpdatePoints(float(_pass->ExistsPoints()), true);
  // All rows are redrawn even if the points stayed the same, since a claim or the premium purchase
  // changes how they look.
  UpdateView();
  UpdateNotificationBage();
}

// Moves the goal of the bar. Only a gain on an active screen is animated, and it starts from the
// former goal. With equal or fewer points the bar is set at once, which also ends a run that was
// under way.
void Me::UpdatePoints(float points, bool animate) {
  const float from = std::exchange(_state.Points, points);
  // At most one run may write AnimatedPoints, so the old one ends before another starts.
  StopRoutine(_animation);
  if (animate && Self()->Active() && points > from) {
    _animation = StartRoutine(AnimateIE(from, points));
    return;
  }
  ProgressFlare->HideForce();
  _state.AnimatedPoints = points;
  UpdateView();
  // With unchanged points the track stays where the player scrolled it, for example after a claim.
  if (points != from) FollowScrollToProgress(false);
}

Routine Me::AnimateIE(float from, float to) {
  co_await RealSeconds(FillProgressStartDelay);
  ProgressFlare->Show();
  // These calls also measure the rows into _scale, which FillToPoints reads in the loop below.
  const float fromFill = GetProgressBarTargetValue(from), toFill = GetProgressBarTargetValue(to);
  // The time grows with the distance: from fill 0.2 to 0.6 at a speed of 15 takes 0.4 * 15 = 6
  // seconds. The lower bound keeps it above zero when both fills are equal.
  const float duration = std::max(std::abs(toFill - fromFill) * float(PointsTransitionSpeed), 0.0001f);
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::RealStep(), duration);
    const float fill = fromFill + PointsTransitionCurve.Evaluate(done) * (toFill - fromFill);
    // The curve works on the fill, so it is turned back into points, which is what the rows are
    // compared with.
    _state.AnimatedPoints = _scale.FillToPoints(fill);
    DrawRows(true);
    DrawBar(fill);
    // Comes after DrawBar, because the scroll target is read from the handle's position.
    FollowScrollToProgress(true);
    co_await NextFrame();
  }
  // The exact goal replaces the value converted from the fill, so rounding can't leave a tier
  // locked whose points were just reached.
  _state.AnimatedPoints = to;
  UpdateView();
  ProgressFlare->Hide();
}

void Me::UpdateNotificationBage() {
  if (!_pass->HasRewardToTake()) NotificationBage->Hide();
}

// --- drawing ---------------------------------------------------------------------------------------------------------
void Me::UpdateView() {
  DrawRows(false);
  DrawBar(GetProgressBarTargetValue(_state.AnimatedPoints));
}

// A row is lit from exactly its RequiredPoints on. With onlyReached, rows whose state is unchanged
// are skipped, which spares redrawing the whole track on each frame of a run.
void Me::DrawRows(bool onlyReached) {
  for (Ref<BattlePassItemView> view : _views) {
    const BattlePassItemSO& item = view->Item();
    const ItemStates state =
        _state.AnimatedPoints >= float(item.RequiredPoints) ? ItemStates::Normal : ItemStates::Locked;
    if (onlyReached && state == view->State) continue;
    view->UpdateState(state, _pass->IsPurchased(), _pass->IsRewardTaken(item.Key, RewardIndexs::Free),
                      _pass->IsRewardTaken(item.Key, RewardIndexs::Prem));
  }
}

void Me::DrawBar(float fill) {
  ProgressView->FillAmount = fill;
  // The handle is measured from the foot while the fill starts at the top: in a bar 800 high, a
  // fill of 0.25 puts it at 600.
  ProgressHandle->SetAnchoredPosition({0, ProgressView->Area()->Height() * (1 - fill)});
}

float Me::GetProgressBarTargetValue(float points) {
  // The layout is forced first, since rows just created or changed may not have their final places
  // yet. Bar and rows are then measured in the content's own space, so scrolling doesn't affect
  // the result.
  engine::Ui::ForceUpdateCanvases();
  engine::Ui::ForceRebuildImmediate(ItemsContent.Get());
  const Rect bar = ProgressView->Area()->RectIn(*ItemsContent);
  _scale.Top = bar.Top();
  _scale.Bottom = bar.y;
  _scale.Rows.clear();
  for (Ref<BattlePassItemView> view : _views) {
    const Rect row = RectTransform::Of(view->Self())->RectIn(*ItemsContent);
    _scale.Rows.push_back({row.y + row.height / 2, float(view->Item().RequiredPoints)});
  }
  return _scale.PointsToFill(points);
}

void Me::FollowScrollToProgress(bool animated) {
  const Rect content = ItemsContent->Rect();
  const float view = (ItemsScroll->Viewport ? ItemsScroll->Viewport.Get() : ItemsScroll->Area())->Height();
  // A content no higher than the view has nothing to scroll, and would make the divisor below zero
  // or negative.
  if (!FollowToProgressEnabled || content.height <= view) return;
  const float handle = ItemsContent->Self()->ToLocal(ProgressHandle->Self()->Position()).y;
  // Aims to hold the handle in the middle of the view; 1 is the top of the track. With content
  // 2000 high, a view of 500 and the handle 1000 below the top, it is 1 - (1000 - 250) / 1500 =
  // 0.5. Near the ends the clamp stops it at the edge.
  const float target = 1 - engine::Clamp01((content.Top() - handle - view / 2) / (content.height - view));
  // An animated step covers part of the remaining way: at 5 per second, a frame of 0.02 seconds
  // covers a tenth. Otherwise it jumps.
  const float share = animated ? Clock::RealStep() * FollowProgressSmooth : 1;
  ItemsScroll->SetVerticalNormalizedPosition(engine::Lerp(ItemsScroll->VerticalNormalizedPosition(), target, share));
}

}  // namespace BattlePassModule
