#pragma once

#include "teammatch/fighter/PVPNavigationResult.h"

class PVPPlayerController;
class PVPPlayerUI;
namespace engine {
class Button;
class RectTransform;
}  // namespace engine

// Points at who takes aim at the player's fighter or hits him from outside the picture; a finger that comes down there,
// or has led as far as the glass goes on that side, means that one, and he turns to him. A cover hides him from one
// side only: when a bullet finds him there from another, this offers the way to a cover that hides him from that one,
// if there is any.
class PVPFlankWarning : public Component {
 public:
  Ref<PVPPlayerUI> Orders;              // none: the one above
  Ref<engine::RectTransform> Pointer;   // turns about its pivot; points up
  Ref<engine::RectTransform> TurnWord;  // stands there while a tap on either turns him to that one
  Ref<engine::Button> SaferCover;       // the order, while Orders doesn't give it

  bool OffersCover() const;

  static void Describe(Type<PVPFlankWarning>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void AnswerFinger();
  bool IsOnSign(Vec2 pixel) const;
  void PointAt(PVPPlayerController* shooter);
  bool TapTurnsTo(PVPPlayerController* shooter) const;
  Vec3 WayTo(const PVPPlayerController& shooter) const;
  float Aside(const PVPPlayerController& shooter) const;  // metres that he is to the right of the view
  bool CanTakeCover() const;
  void LookForCover(PVPPlayerController* flanker);
  void TakeCover();
  bool IsTappedThrough() const;

  Ref<PVPPlayerController> _shown;                        // the last one
  double _shownSince = 0, _shownAt = -INFINITY;           // Clock::Real()
  double _nextLook = 0;                                   // Clock::Game()
  int _cameOntoSign = -1;                                 // the finger that has moved there while the sign showed
  double _restsOnSignSince = 0;                           // Clock::Real(): that one
  double _offeredSince = 0, _offeredAt = -INFINITY;       // Clock::Real()
  double _foundAt = -INFINITY, _heldThrowAt = -INFINITY;  // Clock::Real()
  PVPNavigationResult _cover;
};
