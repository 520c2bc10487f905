#pragma once

#include "progression/battlepass/BattlePass.h"
#include "progression/battlepass/TrackScale.h"

class AppNotificationBadgeView;
class CanvasGroupFader;
namespace engine {
class Image;
class RectTransform;
class ScrollView;
}  // namespace engine

namespace BattlePassModule {

class BattlePassItemView;

// A season's track: a row for each tier, and a bar that runs down them by the points that the player has gained since
// he last looked. Tiers light up as it passes. All of it runs on real time.
class BattlePassRewardsScreen : public Component {
 public:
  // How he last saw it, kept under the preference "bps_state".
  struct BPSState {
    std::string BPKey;         // of the season
    float Points = 0;          // where the bar was bound for
    float AnimatedPoints = 0;  // and where it stood

    static void Describe(Type<BPSState>& type);
  };

  std::string Placement = "battlepass";            // where its rewards are said to come from
  Ref<AppNotificationBadgeView> NotificationBage;  // is put out when nothing is left to take
  Ref<engine::ScrollView> ItemsScroll;
  Ref<BattlePassItemView> ItemTemplate;
  Ref<engine::RectTransform> ItemsContent;
  Ref<engine::RectTransform> ProgressRoot;    // holds the bar, within the content
  Ref<engine::Image> ProgressView;            // fills downwards
  Ref<engine::RectTransform> ProgressHandle;  // rides its edge; anchored at the bar's foot
  Ref<CanvasGroupFader> ProgressFlare;        // shown while it moves
  bool FollowToProgressEnabled = true;        // the track scrolls with the handle
  float FillProgressStartDelay = 1;           // seconds
  float FollowProgressSmooth = 5;             // per second
  int PointsTransitionSpeed = 15;             // seconds for the bar's whole length
  Curve PointsTransitionCurve = Curve::EaseInOut();

  void Init(BattlePass* pass);  // before it is shown

  static void Describe(Type<BattlePassRewardsScreen>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void BuildItems();
  void LoadState();
  Routine OpenIE();
  void OnPassChanged();
  void UpdatePoints(float points, bool animate);
  Routine AnimateIE(float from, float to);
  void UpdateNotificationBage();

  void UpdateView();
  void DrawRows(bool onlyReached);  // true: only those that the bar has passed since
  void DrawBar(float fill);
  float GetProgressBarTargetValue(float points);  // lays the track out and measures it anew
  void FollowScrollToProgress(bool animated);

  Ref<BattlePass> _pass;
  std::vector<Ref<BattlePassItemView>> _views;
  TrackScale _scale;
  BPSState _state;
  RoutineHandle _animation;
};

}  // namespace BattlePassModule
