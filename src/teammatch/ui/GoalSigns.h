#pragma once

#include "teammatch/fighter/PVPNavigationResult.h"

class PVPPlayerUI;
namespace engine {
class Button;
class RectTransform;
}  // namespace engine

// Shows the player where each of his orders would lead him: by a marker on that place or, while it isn't in the
// picture, at the edge on the way there; and by the arrows on the orders aside.
class GoalSigns {
 public:
  explicit GoalSigns(const PVPPlayerUI& orders) : _orders(orders) {}

  void OnLateFrame();
  void ShowCover(const PVPNavigationResult& cover);  // for this frame, in place of where the order ahead leads

 private:
  bool AreSeen() const;
  void ShowAhead(const PVPNavigationResult& goal, bool isSaferCover);
  void HideAhead();
  void PlaceSides();  // clear of the one ahead
  void PlaceSide(int side, const Ref<engine::Button>& order, const Ref<engine::RectTransform>& marker);
  bool Place(engine::RectTransform& marker, Object* arrow, const PVPNavigationResult& goal) const;
  void TurnArrow(int side, Object* arrow) const;

  const PVPPlayerUI& _orders;
};
