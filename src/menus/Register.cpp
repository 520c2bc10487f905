/*
 * Hands the menu types to the type registry in one fixed sequence, without branches or state of
 * its own. The sequence is what has to be kept, as a type must come after its base. A new type
 * needs its header among the includes and a place in the list; if it is left out of the list, this
 * code still compiles. Some headers declare several types, so the list is longer than the
 * includes.
 */
#include "Game.h"
#include "menus/dialogs/NotEnoughtMoneyPopup.h"
#include "menus/dialogs/RewardsDialog.h"
#include "menus/effects/FadeCanvasGroupOnEnable.h"
#include "menus/effects/FilmCroppingView.h"
#include "menus/effects/ImageHighlight.h"
#include "menus/effects/Loops.h"
#include "menus/effects/Pulses.h"
#include "menus/effects/Shine.h"
#include "menus/effects/SimpleUIAnimator.h"
#include "menus/gameplay/CrosshairHitIndicator.h"
#include "menus/gameplay/GameCanvas.h"
#include "menus/gameplay/GameplayScreen.h"
#include "menus/gameplay/HeadshotNearMiss.h"
#include "menus/gameplay/HealtbarView.h"
#include "menus/graphics/HollowImage.h"
#include "menus/graphics/ImageAdaptor.h"
#include "menus/graphics/ImageAdaptorSprite.h"
#include "menus/graphics/ImageVideo.h"
#include "menus/graphics/UILineRenderer.h"
#include "menus/graphics/UiVideoPlayer.h"
#include "menus/guides/CaseTutorial.h"
#include "menus/guides/EquipmentTutorials.h"
#include "menus/guides/SelectMissionTutorial.h"
#include "menus/layout/Followers.h"
#include "menus/layout/LayoutFixes.h"
#include "menus/layout/SafeAreaFitter.h"
#include "menus/loading/LoadingScreen.h"
#include "menus/main/MainMenuController.h"
#include "menus/main/MenuTopBar.h"
#include "menus/map/DifficultyPointView.h"
#include "menus/map/LevelInfoScreen.h"
#include "menus/map/LevelMapPoint.h"
#include "menus/map/Location3DView.h"
#include "menus/map/LocationOpenNotifer.h"
#include "menus/map/LocationToggle.h"
#include "menus/map/LocationView.h"
#include "menus/map/LocationsController.h"
#include "menus/map/LocationsScreen.h"
#include "menus/map/OfferLevelMapPoint.h"
#include "menus/map/UpgradeOrRiskDialog.h"
#include "menus/options/GameOptionsDialog.h"
#include "menus/options/ReviewController.h"
#include "menus/pause/GameMenu.h"
#include "menus/preview/Image3DViewport.h"
#include "menus/preview/KeepCameraWidth.h"
#include "menus/preview/PageCamera.h"
#include "menus/preview/PlayerPreview.h"
#include "menus/preview/PlayerPreviewCamera.h"
#include "menus/preview/PlayerPreviewController.h"
#include "menus/preview/TouchWidgets.h"
#include "menus/results/ClaimSlider.h"
#include "menus/results/FailScreen.h"
#include "menus/results/FinalScreenController.h"
#include "menus/results/RewardsBlockView.h"
#include "menus/results/WinScreen.h"
#include "menus/selection/ScrollSelector.h"
#include "menus/selection/SelectableCollider.h"
#include "menus/selection/SelectableEffects.h"
#include "menus/tutorials/AIDUsageTutorial.h"
#include "menus/tutorials/CutoutImage.h"
#include "menus/tutorials/RpgLevelTutorial.h"
#include "menus/tutorials/ShotgunLevelTutorial.h"
#include "menus/tutorials/ThrowGrenadeTutorial.h"
#include "menus/tutorials/TutorialBasedPointer.h"
#include "menus/tutorials/TutorialHand.h"
#include "menus/tutorials/TutorialLevel.h"
#include "menus/tutorials/TutorialObject.h"
#include "menus/widgets/ButtonClickSound.h"
#include "menus/widgets/ButtonContent.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "menus/widgets/Counters.h"
#include "menus/widgets/Greetings.h"
#include "menus/widgets/NotificationView.h"
#include "menus/widgets/PopupCaller.h"
#include "menus/widgets/ProgressBars.h"
#include "menus/widgets/PulseScaleEffect.h"
#include "menus/widgets/ShowableView.h"
#include "menus/widgets/StateSwitchers.h"
#include "menus/widgets/TrueSimpleTimer.h"
#include "menus/widgets/VisibilityController.h"
#include "progression/battlepass/BattlePass_Tutorial.h"

// The calls run from top to bottom, so whatever an earlier call adds is in place before a later
// one starts. Putting a base into an earlier call than the types derived from it therefore keeps
// the order right, however the types within a call are handled.
void RegisterMenus() {
  // These two work as a pair: the controller builds a dialog from an asset and then asks it for
  // its NotEnoughtMoneyPopup by type. Each has a Describe that gives the names of its fields, and
  // the popup also offers Close as an operation.
  Types::Add<NotEnoughtMoneyPopup, NotEnoughtCurrencyDialogController, RewardsDialog>();
  Types::Add<SelectableObject, SelectableObjectsController, SelectableObjectRetarget, SelectableObjectEffectBase>();
  Types::Add<SelectableObjectEffect_Emission, SelectableObjectEffect_EmissionSmooth, SelectableObjectEffect_Outline>();
  Types::Add<SelectableCollider, SelectableObjectCollider, SelectableObjectTapHandler>();
  Types::Add<ScrollSelector, ScrollSelectorItem, ScrollSelectorContentLayout>();
  // Not every type has a header of its own name. LoaderView, TutorialArrow and ShoppingBasketAnim,
  // for instance, match none of the includes by name, so look for the declaration itself before
  // removing an include that seems to have no use.
  Types::Add<FadeCanvasGroupOnEnable, FilmCroppingView, LoaderView, TutorialArrow, ShoppingBasketAnim>();
  Types::Add<PulseImage, PulseImageColor, PulseScale, UIShine, ShineUILocator, SimpleUIAnimator>();
  Types::Add<HollowImage, UILineRenderer>();
  Types::Add<ImageVideo, ImageVideoEvent, UiVideoPlayer, VideoPlayerListener, ImageAdaptor, ImageHighlight>();
  Types::Add<RectTransformFollow, RectTransformRepeater, LineConnectorView, SafeAreaFitter, IgnoreSafeAreaOffset>();
  Types::Add<RebuildUILayoutsOnEnable, ScrollRectResetter, TextPreferredResizer>();
  Types::Add<PlayerPreview, PlayerPreviewCamera, PlayerPreviewController>();
  Types::Add<Image3DViewport, Image3DViewportContent, Image3DReprojectorViewport>();
  Types::Add<KeepCameraWidth, PageCamera>();
  Types::Add<TapDetector, TouchObjectRotator, TouchObjectRotator2>();
  Types::Add<ClaimSlider, RewardsBlockView>();
  Types::Add<ResultScreen, WinScreen, FailScreen, FinalScreenController>();
  Types::Add<GameMenu, ExitLevelDialog, MainMenuController>();
  Types::Add<ButtonContent, GlobalClickUISound, ValueCounterView, TextCounter, GreetingRotator, Greeting>();
  Types::Add<ProgressView, LoadbarUI, ShowableView, TrueSimpleTimer>();
  Types::Add<NotificationView, ToastVibrationEffect, SuccessVibrationEffect, FailVibrationEffect, WaitingLockScreen>();
  Types::Add<ActiveStateSwitcher, ObjectsActiveStateSwitcher, ComponentsActiveStateSwitcher>();
  Types::Add<VisibilityController, VisibilityTargetCanvasFader>();
  Types::Add<LocationsController, PulseScaleEffect>();
  // LocationToggle has to be written with its scope, as there is no using for LevelsMenu here.
  Types::Add<LocationsScreen, LocationView, LevelMapPoint, LevelsMenu::LocationToggle, Location3DView>();
  Types::Add<OfferLevelMapPoint>();
  Types::Add<LevelInfoScreen, DifficultyPointView, UpgradeOrRiskDialog, LocationOpenNotifer, LocationOpenDialog>();
  Types::Add<MenuTopBar>();
  Types::Add<ButtonClickSound, CanvasGroupFader, GameOptionsDialog, LoadingScreen, PopupCaller>();
  Types::Add<ReviewController, ReviewControllerTS, PrivacyPolicyCaller>();
  Types::Add<CrosshairHitIndicator, HeadshotNearMiss, HealtbarView, ImageAdaptorSprite>();
  Types::Add<TutorialObject, TutorialPointer, TutorialBasedPointer, TutorialHand, CutoutImage>();
  // The header belongs to progression, but the base is registered with the menus. Moving this line
  // up, or into a registration that runs before this one, could put the type ahead of its base.
  Types::Add<BattlePassModule::BattlePass_Tutorial>();  // here, after its base
  Types::Add<GameplayScreen>();
  Types::Add<GameCanvas, TutorialLevel, ThrowGrenadeTutorial, ShotgunLevelTutorial, RpgLevelTutorial,
             AIDUsageTutorial>();
  Types::Add<MenuTutorialTrigger, MenuTutorial, SelectMissionTutorial, CaseTutorial>();
  Types::Add<BuyWeaponTutorial, BuyEquipTutorial, UnlockWeaponTutorial, UpgradeWeaponTutorial>();
}
