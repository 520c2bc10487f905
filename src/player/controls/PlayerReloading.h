#pragma once

#include "Common.h"

class PlayerHumanoid;
class PlayerLoadoutView;

// Keeps the player's guns loaded, and one that can fire in his hands: an empty one he reloads, and on his way a low one
// too, or changes it for another when there is nothing left to fill it with.
class PlayerReloading {
 public:
  void Init(PlayerHumanoid* player, PlayerLoadoutView* slots);

  // The gun in his hands, or a low one that he is still drawing, once TakeTapped gives it back.
  void Tap(int slot);
  int TakeTapped(bool fires);  // a slot whose time may have come; -1: none, or he fires what is left in it
  void ForgetTapped() { _tapped = -1; }
  void Press(bool fires);  // a finger has come down to fire, or the last one has gone

  void Update(bool byHimself);  // every frame
  void SetOut();                // on his way,
  void LoadAll();               // and near its end

 private:
  bool IsOnHisWay() const;
  void SwapDryGun();
  void BreakOff();

  Ref<PlayerHumanoid> _player;
  Ref<PlayerLoadoutView> _slots;
  int _mainSlot = -1, _specialSlot = -1;
  int _tapped = -1;               // a slot
  double _setOutAt = 0;           // game time
  double _firesSince = INFINITY;  // game time: none has come down since he last broke off a reload for one
};
