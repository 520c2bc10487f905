#pragma once

#include "teammatch/fighter/PVPNavigationResult.h"

class PVPPlayerUI;

// Takes the player's fighter to where he is told to go: at once or, while he still settles or somebody runs past there,
// as soon as he can.
class OrderedMove {
 public:
  explicit OrderedMove(const PVPPlayerUI& orders) : _orders(orders) {}

  bool IsSettling() const;                              // into his cover, or by himself aside in it to face an enemy
  bool IsFree(const PVPNavigationResult& goal) const;   // for him
  bool IsSound(const PVPNavigationResult& goal) const;  // he can go there, or as soon as he stands

  // False when he can't go there, as that place has just been taken: then the match may find another. He waits while
  // somebody only runs past, and does the other thing if that one comes to stand there.
  bool Go(const PVPNavigationResult& goal, std::function<void()> instead);
  void Forget();  // he was told something else
  void OnLateFrame();

 private:
  bool CanGo(const PVPNavigationResult& goal) const;
  void GoWhereHeWasSent();
  void GoElsewhere();

  const PVPPlayerUI& _orders;
  PVPNavigationResult _kept;  // ordered while he settled, or somebody ran past there; he goes as soon as he can
  double _waitsUntil = 0;     // Clock::Game(): for the latter
  uint32_t _leaves = 0;       // the point that he was told to move on from; 0: he has
  std::function<void()> _instead;
};
