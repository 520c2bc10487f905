#pragma once

#include <functional>

#include "Common.h"

namespace engine {
class Button;
}

// A button that offers a video, with one look while there is one and another while it loads.
class RewardedVideoButton : public Component {
 public:
  Ref<engine::Button> GetButton;          // the one on its own object when not given
  Ref<Object> NormalState, LoadingState;  // either may be left out

  void SetNormal() { SetLook(true); }
  void SetLoading() { SetLook(false); }  // and it can't be tapped

  static void Describe(Type<RewardedVideoButton>& type);

 private:
  void SetLook(bool normal);
};

// Shows a video for a reward. Bind a button's Click to Show, and give the reward on EndVideoComplete; a show ends with
// that or with EndVideoFailed, once.
//
//   { "type": "RewardedVideoController", "Placement": "WinDouble", "RewardButton": "Double",
//     "EndVideoComplete": [ { "target": "/Results", "call": "Double" } ] }
//
// A video may take seconds to begin, and listeners end with their object. A reward that is owed even when its dialog
// has gone by then goes to ShowFor. Scenes aren't left before it has ended (missions/loading).
class RewardedVideoController : public Component {
 public:
  std::string Placement = "Default";  // names this place in the game, for reports
  Ref<RewardedVideoButton> RewardButton;
  bool DisableControlledOnDisable = false;  // the button's object is switched off with this component
  SceneEvent<> StartVideoEvent, EndVideoComplete, EndVideoFailed;

  bool RewardedVideoAvailability = false;  // as of this frame

  static inline Event<> GlobalRewardedEvent;  // after every video that was watched to its end
  static inline bool SkipVideo = false;       // for developers: the reward comes without it

  void Show() { ShowFor(nullptr); }  // nothing while there is no video, or one is running
  // The same. `grant` is called just before EndVideoComplete, and also when this component is gone by then.
  void ShowFor(std::function<void()> grant);
  void OnRewardFailed();
  static bool IsAnyAwaited() { return _awaited > 0; }  // asked for, and not over yet
  void SetControlledButton(RewardedVideoButton* button);

  // Of all videos that this player has watched to their end: how many, and the Unix second of the last, 0 without one.
  static int GlobalRewardCounter();
  static void SetGlobalRewardCounter(int count);
  static int64_t LastShowTime();
  static void SetLastShowTime(int64_t time);

  static void Describe(Type<RewardedVideoController>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  static void OnReward(Ref<RewardedVideoController> controller, const std::function<void()>& grant);
  void UpdateButton();

  bool _showInProgress = false;
  static inline int _awaited = 0;
};
