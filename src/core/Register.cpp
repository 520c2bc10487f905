/*
 * Registers the core's types in one function, group by group, and hooks the pacing of frames into
 * the engine's loop. Components, data assets and plain helper types go through the same call.
 */
#include "Game.h"
#include "core/attention/AppNotificationBadgeView.h"
#include "core/attention/AttentionController.h"
#include "core/audio/GameAudioTime.h"
#include "core/audio/GlobalAudio.h"
#include "core/audio/MusicPlayer.h"
#include "core/device/GraphicsController.h"
#include "core/device/HapticImpulse.h"
#include "core/device/VibrationController.h"
#include "core/events/AfterIK.h"
#include "core/events/AnimatorSignals.h"
#include "core/events/GameEvents.h"
#include "core/events/UTDispatcher.h"
#include "core/network/NetworkClock.h"
#include "core/network/NetworkWatchdog.h"
#include "core/scenetools/FloatAnimator.h"
#include "core/scenetools/ManualBounds.h"
#include "core/scenetools/SceneTools.h"
#include "core/scenetools/Spinning.h"
#include "core/scenetools/TransformFollowSwitcher.h"
#include "core/screens/BackKey.h"
#include "core/screens/DialogBackKey.h"
#include "core/screens/DialogPopup.h"
#include "core/screens/Map2DView.h"
#include "core/screens/PopupContainer.h"
#include "core/screens/SpritesListSO.h"
#include "core/screens/TabMenu.h"
#include "core/startup/AppContext.h"
#include "core/startup/AppLoader.h"
#include "core/startup/AppVersionResolver.h"
#include "core/startup/Boot.h"
#include "core/startup/GameConfig.h"
#include "core/time/FrameRate.h"
#include "core/time/GameTime.h"
#include "core/time/NotAllocatingFPSCounterView.h"
#include "core/time/Stopwatch.h"
#include "core/time/TickingProcess.h"
#include "engine/scene/Frame.h"

// Each call names its types as template arguments, so a type whose header is not included above
// does not compile. A new core type therefore needs both its include and a place in one of these
// lists.
void RegisterCore() {
  using namespace Vask::AnimatorSignals;
  // The directive above lets these names be written short. It holds to the end of this function
  // and does not touch the rest of the file.
  Types::Add<AnimatorSignalDispatcher, AnimatorSignalStateBehaviour>();

  // Start-up and services
  Types::Add<Boot, Vask::AppBootSystem::AppRoot, Vask::AppBootSystem::AppLoader, AppContext, AppVersionResolver>();
  Types::Add<GameConfigSO, GameConfig, GraphicsControllerDataSO, GraphicsController, VibrationController,
             GlobalAudio>();
  // The badge and the cleaner both reach their nodes through AppNotifications::Instance, so the
  // three belong together.
  Types::Add<AppNotifications, AppNotificationBadgeView, AppNotificationsCleaner, AttentionController>();
  Types::Add<NetworkWatchdog, NetworkTimeSO, NetworkClock, UTDispatcher>();
  // Time, and tools for scenes
  Types::Add<GameTime, SlowmotionCaller, GameAudioTime, Stopwatch, TickingProcess, SpritesListSO>();
  Types::Add<FpsSetter, FrameRateLimiter, NotAllocatingFPSCounterView>();
  // Events, and what levels are made of
  Types::Add<GameEventKey, GameEventListener, HapticClip, HapticImpulseSource, MusicPlayer>();
  Types::Add<AfterIKCaller, AfterIKCallerGlobal, TransformFollowSwitcher, AxisRotate, AxisRotator, SimpleLookAt>();
  Types::Add<FloatAnimator, ManualBounds, Blinker, DestroyAfterTime>();
  Types::Add<EventByKey, PrefabSpawner, SimpleAnimationPlayer, ChildLineConnector>();
  // Screens
  using namespace Vask::UISystem;
  // The second directive works only from its own line on, so short names out of UISystem cannot be
  // used in the groups before it.
  Types::Add<TransitionSettingsSO, UIScreenView, UIScreenAdvancedView, UIScreenController, DialogPopup,
             PopupContainer>();
  Types::Add<BackKey, DialogBackKey>();
  // Written out in full, because the class TabMenu bears the name of its namespace; Map2DView
  // below is the same case.
  Types::Add<Vask::TabMenu::TabMenu, Vask::TabMenu::TabButton, Vask::TabMenu::TabButtonView, Vask::TabMenu::TabContent,
             Vask::TabMenu::TabUIScreen>();
  Types::Add<Vask::Map2DView::Map2DContentRoot, Vask::Map2DView::Map2DControl, Vask::Map2DView::Map2DPoint,
             Vask::Map2DView::Map2DView>();
  // Hands over the function itself: Pace does not run here but at the end step of a frame. Nothing
  // is kept with which to take it off again.
  engine::Frame::At(engine::Step::FrameEnd, &FrameRate::Pace, 1000);
}
