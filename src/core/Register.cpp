#include "Game.h"
#include "core/AbHooks.h"
#include "core/AfterIK.h"
#include "core/AnimatorSignals.h"
#include "core/AppContext.h"
#include "core/AppLoader.h"
#include "core/AppNotificationBadgeView.h"
#include "core/AppVersionResolver.h"
#include "core/AttentionController.h"
#include "core/BodySounds.h"
#include "core/Boot.h"
#include "core/CarAlarm.h"
#include "core/DialogPopup.h"
#include "core/Doors.h"
#include "core/FloatAnimator.h"
#include "core/FrameRate.h"
#include "core/GameAudioTime.h"
#include "core/GameConfig.h"
#include "core/GameEvents.h"
#include "core/GameTime.h"
#include "core/GlobalAudio.h"
#include "core/GraphicsController.h"
#include "core/HapticImpulse.h"
#include "core/LightEffects.h"
#include "core/ManualBounds.h"
#include "core/Map2DView.h"
#include "core/NetworkClock.h"
#include "core/NetworkWatchdog.h"
#include "core/NotAllocatingFPSCounterView.h"
#include "core/OilPump.h"
#include "core/PlayerRadio.h"
#include "core/ReviewController.h"
#include "core/SceneTools.h"
#include "core/Spinning.h"
#include "core/SpritesListSO.h"
#include "core/Stopwatch.h"
#include "core/SurfaceEffects.h"
#include "core/TabMenu.h"
#include "core/TickingProcess.h"
#include "core/TransformFollowSwitcher.h"
#include "core/UTDispatcher.h"
#include "core/VibrationController.h"
#include "engine/scene/Frame.h"

void RegisterCore() {
  using namespace Vask::AnimatorSignals;
  Types::Add<AnimatorSignalDispatcher, AnimatorSignalStateBehaviour>();

  // Start-up and services
  Types::Add<Boot, Vask::AppBootSystem::AppRoot, Vask::AppBootSystem::AppLoader, AppContext, AppVersionResolver>();
  Types::Add<GameConfigSO, GameConfig, GraphicsControllerDataSO, GraphicsController, VibrationController, GlobalAudio>();
  Types::Add<AppNotifications, AppNotificationBadgeView, AppNotificationsCleaner, AttentionController>();
  Types::Add<NetworkWatchdog, NetworkTimeSO, NetworkClock, UTDispatcher>();
  Types::Add<ReviewController, ReviewControllerTS, PrivacyPolicyCaller, AbAnalytics, AbSideMissionView>();
  // Time, and tools for scenes
  Types::Add<GameTime, SlowmotionCaller, GameAudioTime, Stopwatch, TickingProcess, SpritesListSO>();
  Types::Add<FpsSetter, FrameRateLimiter, NotAllocatingFPSCounterView>();
  // Events, props and effects of levels
  Types::Add<GameEventKey, GameEventListener, HapticClip, HapticImpulseSource, MusicPlayer, PlayerRadio>();
  Types::Add<CarAlarm, GarageDoor, OpenableDoor, SimpleDoor, OilPump>();
  Types::Add<AfterIKCaller, AfterIKCallerGlobal, TransformFollowSwitcher, AxisRotate, AxisRotator, SimpleLookAt>();
  Types::Add<FloatAnimator, MeshAlphaFader, TextureMover, ShadowcaserSwitcher, ManualBounds, Blinker, DestroyAfterTime>();
  Types::Add<EventByKey, PrefabSpawner, SimpleAnimationPlayer, ChildLineConnector>();
  Types::Add<BodyHitSound, FootstepEmitter, LaserFlare, LightFader, WorldspaceParticleFixer>();
  // Screens
  using namespace Vask::UISystem;
  Types::Add<TransitionSettingsSO, UIScreenView, UIScreenAdvancedView, UIScreenController, DialogPopup>();
  Types::Add<Vask::TabMenu::TabMenu, Vask::TabMenu::TabButton, Vask::TabMenu::TabButtonView, Vask::TabMenu::TabContent, Vask::TabMenu::TabUIScreen>();
  Types::Add<Vask::Map2DView::Map2DContentRoot, Vask::Map2DView::Map2DControl, Vask::Map2DView::Map2DPoint, Vask::Map2DView::Map2DView>();
  engine::Frame::At(engine::Step::FrameEnd, &FrameRate::Pace, 1000);
}
