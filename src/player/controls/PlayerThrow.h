#pragma once

#include "Common.h"

class PlayerHumanoid;
class PlayerLoadoutView;

// Knows when the player can throw what he has chosen, as he takes time to draw it, and how he must aim that. A press
// that has come and gone before waits here.
class PlayerThrow {
 public:
  void Init(PlayerHumanoid* player, PlayerLoadoutView* slots);

  bool Fetches() const;            // he has chosen something to throw, which isn't in his hand yet
  bool PutsAway() const;           // he has thought better of it
  bool IsAimed() const;            // he holds it, and lets it fly once a finger that is down is lifted
  Vec3 FindAside(Vec3 aim) const;  // metres from there to where he must throw a grenade for it to land there

  void Press();
  void SeeAimed() { _isMeant = true; }  // that press is for the throw, though it began before
  bool Lift();                          // true: the press waits until he can throw
  void DropPress() { _throwsIn = 0; }
  bool HasPress() const { return _throwsIn > 0; }
  bool IsPrevented() const;  // something has come between
  bool IsDue();              // asked every frame while a press waits

 private:
  bool CanYet() const;  // what he holds or has chosen

  Ref<PlayerHumanoid> _player;
  Ref<PlayerLoadoutView> _slots;
  bool _isMeant = false;  // by the finger that is down, or was last
  float _throwsIn = 0;    // seconds from when he can; 0: no press waits
};
