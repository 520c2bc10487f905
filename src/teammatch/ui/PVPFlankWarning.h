#pragma once

#include "teammatch/fighter/PVPNavigationResult.h"

class PVPPlayerController;
class PVPPlayerUI;
class PlayerHealth;
struct DamageData;
namespace engine {
class Button;
class RectTransform;
}  // namespace engine

// A cover hides the player's fighter from one side only. When a bullet finds him there from another, this points at who
// shot, and offers the way to a cover that hides him from that one, if there is any. PlayerPlacement hears from it who
// has hit him, and turns him there.
class PVPFlankWarning : public Component {
 public:
  Ref<PVPPlayerUI> Orders;             // none: the one above
  Ref<engine::RectTransform> Pointer;  // turns about its pivot; points up
  Ref<engine::Button> SaferCover;      // the order, while Orders doesn't give it
  float Duration = 3;                  // seconds after a hit
  float Ahead = 60;                    // degrees: from there he expects it while he leans out

  bool OffersCover() const;

  static void Describe(Type<PVPFlankWarning>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void Listen();
  void OnHit(const DamageData& hit);
  PVPPlayerController* FindShooter(const DamageData& hit) const;
  bool IsWarning() const;
  bool CanTakeCover() const;
  void LookForCover();
  void TakeCover();

  Ref<PlayerHealth> _health;  // listened to
  Ref<PVPPlayerController> _shooter;
  double _hitAt = -INFINITY, _nextLook = 0;  // Clock::Game()
  double _offeredSince = 0;                  // Clock::Real()
  double _warnedAt = -INFINITY;              // Clock::Real()
  PVPNavigationResult _cover;                // from _shooter; no point: there is none
};
