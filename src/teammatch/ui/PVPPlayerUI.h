#pragma once

#include "teammatch/ui/ControlFader.h"
#include "teammatch/ui/EnemyMarkers.h"
#include "teammatch/ui/GoalSigns.h"
#include "teammatch/ui/OrderPlace.h"
#include "teammatch/ui/OrderedMove.h"
#include "teammatch/ui/SignRoom.h"

class PVPFlagCaptureZone;
class PVPPlayerController;
namespace engine {
class Button;
class Camera;
class Canvas;
class CanvasGroup;
struct Finger;
class Image;
class RectTransform;
}  // namespace engine

// What the player steers his fighter with in a match: at each moment it offers the moves that make sense, and a marker
// over every enemy whom he could turn to. It aims and fires nothing; while he does, by the level's own controls, the
// buttons make room for his thumb.
//
// It shows no more than one of these, the first that applies:
//   GrenadeCover  run from the grenade beside you
//   Cover         you are being hit from the side: go where you are safer, if there is such a place
//   Combat        you have a target: step aside, or closer to it
//   ChooseTarget  tap the enemy whom you want to fight
//   Advance       nobody in sight: go on, or step aside
// Where there is no such way in Combat or Advance, he may still go to any other cover. So he may in the other states
// while they leave him standing without an order, and on towards the flag; and as he comes to a cover, so that he can
// run on without a stop.
//
// What it shows changes by itself while a finger is on its way there. So an order stays for a moment when the match no
// longer finds it, no order changes below a finger, and a tap sends him to where the order led: at once, or as soon as
// he has turned or stepped aside by himself. One that has just taken another's place takes no tap that was meant for
// that. Only to run from a grenade is never wrong, and can't wait.
//
//   PVPPlayerUI   which orders there are, and what a tap on one means
//   OrderPlace    what stood at one place, and led where, as he made up his mind to tap
//   OrderedMove   takes him there
//   GoalSigns     show where the orders lead
//   EnemyMarkers  the enemies to choose from
//   ControlFader  makes room for the aiming thumb
class PVPPlayerUI : public Component {
 public:
  enum class ControlState {
    Hidden = 0,
    Moving = 1,  // he is on his way
    Advance = 2,
    ChooseTarget = 3,
    Combat = 4,
    Cover = 5,
    GrenadeCover = 6
  };

  Ref<PVPPlayerController> Controller;     // the player's
  bool ResolvePlayerAutomatically = true;  // finds it in the scene when none is named
  Ref<engine::Camera> PlayerCamera;        // none: the one that the scene is seen through
  Ref<engine::Canvas> ControlCanvas;       // none: the one above
  Ref<engine::Button> AdvanceButton, LeftButton, RightButton, ApproachButton, CoverButton, GrenadeCoverButton;
  Ref<engine::Button> WayOutButton;        // to any other cover
  Ref<engine::RectTransform> TargetLayer;  // holds the markers
  Ref<engine::Button> TargetMarkerTemplate;
  Ref<engine::RectTransform> Plates;                   // behind the buttons: fade with them
  Ref<engine::Image> SelectedTargetDirection;          // at the screen's edge, while his target is beyond it; points up
  Ref<engine::RectTransform> FlagMarker;               // over the flag, or at the edge on the way there; holds an image
  Ref<Object> FlagArrow;                               // beside the marker at the edge; points up
  Ref<engine::RectTransform> GoalMarker;               // where the order ahead, or a safer cover, would lead him; holds
                                                       // a There, which is shown while that is in the picture
  Ref<Object> GoalArrow;                               // else in its place; points up
  Ref<engine::Image> GoalIcon;                         // within the marker
  Ref<Texture> CoverIcon;                              // in its place while the marker shows a safer cover
  Ref<Object> FromFlag;                                // on the order to take a safer cover, when he leaves the flag so
  Ref<engine::RectTransform> LeftMarker, RightMarker;  // where the orders to the side would: each with a There and,
                                                       // for its arrow, a Beyond
  Ref<Object> LeftArrow, RightArrow;                   // on those orders: turned to there, for it may lie behind him
  Ref<Texture> DirectionSprite;                        // the arrow of markers at the edge; points up
  float CombatExitDelay = 0.5f;                        // seconds that the buttons stay after his target is lost
  bool FadeControlsWhileAiming = true;
  float AimingControlsAlpha = 0, ControlsFadeDuration = 0.15f;
  float TargetMarkerFadeDuration = 0.5f;
  float ScreenPadding = 24;                       // pixels between the safe area's edge and a marker
  float FlagMarkerTop = 0, FlagMarkerBottom = 0;  // canvas units: the HUD's, free of the flag's marker and the goals'
  float CoverBlinkFrequency = 2, CoverMinimumAlpha = 0.3f;  // times a second
  float GrenadeCoverBlinkFrequency = 3, GrenadeCoverMinimumAlpha = 0.1f;

  static constexpr double Reaction = OrderPlace::Reaction;

  OrderedMove Move{*this};
  GoalSigns Signs{*this};

  // --- what is offered ---
  Event<ControlState> StateChanged;
  ControlState CurrentState() const { return _state; }
  bool IsMatchRunning() const;  // and the player's fighter takes part
  bool IsAtFlag() const;
  bool CanChoose() const;  // an enemy: else he runs, or would put his grenade away for that
  static bool IsOffered(const Ref<engine::Button>& order);  // which may be none
  bool OffersWayAhead() const;                              // whichever of its orders that is
  // A finger that touches it now meant the one that was there before.
  bool IsNew(const Ref<engine::Button>& order) const;
  const PVPNavigationResult& Goal(int side) const;  // -1 left, 0 ahead or the safer cover, 1 right
  bool LeadsToFlag(int side) const;                 // to where he can take it or, if none does, nearest to there
  bool StaysAtFlag(int side) const;                 // at another cover there
  bool LeadsOffFlag(int side) const;                // from where he raises it
  bool LeadsOffFlag(const PVPNavigationResult& goal) const;
  bool Marks(const PVPPlayerController* enemy) const { return _markers.Shows(enemy); }  // so that he can be chosen
  void RefreshControls();

  // --- the picture ---
  engine::Camera* View() const;                            // that he looks through; may be none
  SignRoom RoomForSigns(bool wholePicture = false) const;  // else within FlagMarkerTop and -Bottom; there is a View
  void RestoreControlOpacity() { _fader.Restore(); }

  // --- what the player orders ---
  static bool HasTappedTheAim(const engine::Finger& finger);  // and is gone: nobody aims and fires as briefly
  void TakeCover(const PVPNavigationResult& cover);           // or another, if somebody stays there
  void Fight(PVPPlayerController* enemy);
  void OnAdvance();
  void OnLeft() { OnSide(-1); }
  void OnRight() { OnSide(1); }
  void OnSide(int side);  // -1 left, 1 right
  void OnApproach();
  void OnWayOut();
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
  enum Places { OnTheLeft, Ahead, OnTheRight };

  template <class Do>
  void ForEachClick(Do wire);                   // each button there is, with what it does
  bool HoldsAnOrder() const;                    // a finger is on one
  const Ref<engine::Button>& WayAhead() const;  // whichever of its orders is offered, if any
  void NoteOrders();
  bool IsNewTo(double touch, const Ref<engine::Button>& order) const;
  double TouchedAt(const Ref<engine::Button>& order) const;  // Clock::Real(): by the tap that gives it
  // Where it led as he made up his mind to tap.
  const PVPNavigationResult& MeantGoal(Places where, const Ref<engine::Button>& order) const;
  bool KeepsGoal(Places where, const PVPNavigationResult& found) const;   // in place of what is found now
  bool IsDouble(Places where) const;                                      // the order there leads to another's place
  bool IsOfAnother(Places where, const PVPNavigationResult& goal) const;  // another order leads there
  // An order that is there, though the match doesn't find it now.
  bool Stays(const Ref<engine::Button>& order, const PVPNavigationResult& goal) const;
  const Ref<engine::Button>& LookOf(const Ref<engine::Button>& order) const;
  bool IsOrdered(const Ref<engine::Button>& order, const PVPNavigationResult& goal) const;
  void GoOnWithoutAStop();
  void ForgetMove();  // he was told something else
  void MoveAhead(const Ref<engine::Button>& order, void (PVPPlayerController::*findAnother)());
  bool IsAtFlag(Vec3 place) const;
  ControlState ChooseState();
  void SetState(ControlState state);
  void RefreshSideButtons(ControlState state);
  void LookForMoves(ControlState state);
  void LookForWayOn(ControlState state);
  void LookForCover();

  bool CanDisplayTargetSelection() const;
  void PlaceTargetDirection();
  void PlaceFlagMarker();
  void Blink();

  ControlState _state = ControlState::Hidden;
  bool _canMoveLeft = false, _canMoveRight = false, _canApproach = false, _canAdvance = false, _hasWayOut = false;
  bool _canTakeCover = false, _looksForCover = false;
  PVPNavigationResult _cover;                  // the last that was found,
  double _coverFoundAt = -1;                   // Clock::Real(): then
  double _nextCoverLook = 0;                   // Clock::Real()
  bool _isStuck = false;                       // nothing but a way on is offered
  double _orderedAt = 0, _nextWayOnLook = 0;   // Clock::Real(): when he last had another order
  PVPNavigationResult _wayOn;                  // where it leads
  double _targetLostAt = -1;                   // Clock::Real(); -1: it isn't
  bool _holdsCombat = false;                   // the target is lost, the buttons stay
  Ref<PVPPlayerController> _combatController;  // for whom the combat state was entered
  std::array<OrderPlace, 3> _places;
  uint32_t _runsTo = 0;               // the point that he runs to or stands at,
  double _runsSince = 0;              // Clock::Real(): since then
  double _ranAt = 0;                  // Clock::Real(): when he last moved
  double _tappedEarlyAt = -INFINITY;  // Clock::Real(): where the order ahead is dim, on that run
  EnemyMarkers _markers{*this};
  ControlFader _fader{*this};
  Color _coverColor;
  Ref<engine::CanvasGroup> _grenadeGroup;
  float _grenadeAlpha = 1;
  Ref<PVPFlagCaptureZone> _flag;
};
