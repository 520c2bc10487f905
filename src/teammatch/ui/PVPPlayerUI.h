#pragma once

#include "teammatch/ui/ControlFader.h"
#include "teammatch/ui/EnemyMarkers.h"
#include "teammatch/ui/SignRoom.h"

class PVPFlagCaptureZone;
class PVPPlayerController;
namespace engine {
class Button;
class Camera;
class Canvas;
class CanvasGroup;
class Image;
class RectTransform;
}  // namespace engine

// What the player steers the own fighter with in a match: at each moment it offers the moves that make sense, and a
// marker over every enemy that the fighter could turn to. It reads the match, and changes nothing there but by the
// player's orders. It aims and fires nothing; while the player does, by the level's own controls, the buttons make room
// for the thumb.
//
// It shows no more than one of these, the first that applies:
//   GrenadeCover  run from the grenade beside you
//   Cover         you are being hit from the side: take another cover
//   Combat        you have a target: step aside, or closer to it
//   ChooseTarget  tap the enemy whom you want to fight, or go on
//   Advance       nobody in sight: go on, or step aside
//
//   EnemyMarkers  the enemies to choose from
//   ControlFader  makes room for the aiming thumb
class PVPPlayerUI : public Component {
 public:
  enum class ControlState {
    Hidden = 0,
    Moving = 1,  // under way
    Advance = 2,
    ChooseTarget = 3,
    Combat = 4,
    Cover = 5,
    GrenadeCover = 6
  };

  Ref<PVPPlayerController> Controller;                // the player's
  bool ResolvePlayerAutomatically = true;             // finds it in the scene when none is named
  Ref<engine::Camera> PlayerCamera;                   // none: the one that the scene is seen through
  Ref<engine::Canvas> ControlCanvas;                  // none: the one above
  Ref<engine::Button> AdvanceButton, ApproachButton;  // may be one: both lead ahead
  Ref<engine::Button> LeftButton, RightButton, CoverButton, GrenadeCoverButton;
  Ref<engine::RectTransform> TargetLayer;  // holds the markers
  Ref<engine::Button> TargetMarkerTemplate;
  Ref<engine::RectTransform> Plates;           // behind the buttons: a tap that comes too late ends there
  Ref<engine::Image> SelectedTargetDirection;  // at the screen's edge, while the target is beyond it; points up
  Ref<engine::RectTransform> FlagMarker;       // over the flag, or at the edge on the way there; holds an image
  Ref<Object> FlagArrow;                       // beside the marker at the edge; points up
  Ref<Texture> DirectionSprite;                // the arrow of markers at the edge; points up
  float CombatExitDelay = 0.5f;                // seconds that the buttons stay after the target is lost
  bool FadeControlsWhileAiming = true;
  float AimingControlsAlpha = 0, ControlsFadeDuration = 0.15f;
  float TargetMarkerFadeDuration = 0.5f;
  float ScreenPadding = 24;                                 // pixels between the safe area's edge and a marker
  float FlagMarkerTop = 0, FlagMarkerBottom = 0;            // canvas units: the HUD's, free of markers
  float CoverBlinkFrequency = 2, CoverMinimumAlpha = 0.3f;  // times a second
  float GrenadeCoverBlinkFrequency = 3, GrenadeCoverMinimumAlpha = 0.1f;

  Event<ControlState> StateChanged;
  ControlState CurrentState() const { return _state; }
  bool IsMatchRunning() const;  // and the player's fighter takes part
  bool HasAvailableCombatTarget() const;
  void RefreshControls();
  void RestoreControlOpacity() { _fader.Restore(); }
  engine::Camera* View() const;  // that the player looks through; may be none

  // --- what the player orders ---
  void OnAdvance();
  void OnLeft() { OnSide(-1); }
  void OnRight() { OnSide(1); }
  void OnSide(int side);  // -1 left, 1 right
  void OnApproach();
  void OnCover();
  void OnGrenadeCover();
  void OnTargetSelected(PVPPlayerController* target);

  static void Describe(Type<PVPPlayerUI>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  struct Moves {  // Clock::Real(): when the match last found them
    double Left = -INFINITY, Ahead = -INFINITY, Right = -INFINITY;
  };

  template <class Do>
  void ForEachClick(Do wire);  // each button there is, with what it does
  ControlState ChooseState();
  void SetState(ControlState state);
  void LookForMoves(ControlState state);
  void ShowMoves(ControlState state);
  void Give(std::function<void()> order);
  void CarryOut();

  bool CanDisplayTargetSelection() const;
  SignRoom RoomForSigns(bool wholePicture = false) const;  // else within FlagMarkerTop and -Bottom; there is a View
  void PlaceTargetDirection();
  void PlaceFlagMarker();
  bool LiesOnEnemy(const engine::RectTransform& sign) const;
  void Blink();

  ControlState _state = ControlState::Hidden;
  Moves _moves;
  uint32_t _movesFrom = 0;                     // the point at which there were those
  double _grenadeAt = -INFINITY;               // Clock::Real(): when the player was last told to run from one
  double _targetLostAt = -1;                   // Clock::Real(); -1: it isn't
  bool _holdsCombat = false;                   // the target is lost, the buttons stay
  Ref<PVPPlayerController> _combatController;  // for whom the combat state was entered
  std::function<void()> _order;                // given while the fighter couldn't set out
  double _orderedAt = 0;                       // Clock::Real()
  EnemyMarkers _markers{*this};
  ControlFader _fader{*this};
  Color _coverColor;
  Ref<engine::CanvasGroup> _grenadeGroup;
  float _grenadeAlpha = 1;
  Ref<PVPFlagCaptureZone> _flag;
};
