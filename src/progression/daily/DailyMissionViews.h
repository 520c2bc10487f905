#pragma once

#include "progression/daily/DailyMissionRuntime.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// A mission in short: what it asks, how far it is, and what it pays.
class DailyMissionItemPreView : public Component {
 public:
  enum class States { Locked = 0, WaitClaim = 1, Taken = 2 };  // locked: not complete

  Ref<engine::Text> NameView, ProgressTextView, PointsView;  // the second reads "3/10"
  Ref<engine::Image> ProgressBar;
  Ref<DailyMissionRuntime> MissionReference;  // this and the next are set by SetData
  int MissionIndex = 0;

  virtual void SetData(int index, DailyMissionRuntime* mission);

  static void Describe(Type<DailyMissionItemPreView>& type);
};

// A mission's whole row, with a look for each state. The claim button belongs below NormalState: the manager pays
// whatever is claimed.
class DailyMissionItemView : public DailyMissionItemPreView {
 public:
  Ref<Object> LockedState, NormalState, TakenState;
  Ref<engine::Image> DisabledBar;  // in the place of the live one, once it is complete
  Ref<engine::Button> ClaimButton;
  SceneEvent<int> ClaimEvent, LockedClickEvent;  // with MissionIndex

  void SetData(int index, DailyMissionRuntime* mission) override;
  States State() const;
  engine::Button* GetClaimButton() const;
  void ClaimClick() { ClaimEvent.Raise(MissionIndex); }
  void LockedClick() { LockedClickEvent.Raise(MissionIndex); }

  static void Describe(Type<DailyMissionItemView>& type);
};
