#pragma once

#include "Common.h"

class PVPPlayerController;
class PVPPlayerUI;
struct SignRoom;
namespace engine {
class Button;
class CanvasGroup;
}  // namespace engine

// The markers over the enemies to choose from: a tap on one chooses whom it marks.
class EnemyMarkers {
 public:
  explicit EnemyMarkers(PVPPlayerUI& orders) : _orders(orders) {}

  void Show(const std::vector<Ref<PVPPlayerController>>& enemies);  // and no others: those fade away
  void Fade();
  void Place(const SignRoom& room);
  void Remove();  // at once, all of them

 private:
  struct Marker {
    Ref<PVPPlayerController> Target;
    Ref<engine::Button> Button;
    Ref<Object> Arrow;
    Ref<engine::CanvasGroup> FadeGroup;
    bool Visible = false;  // else it fades, or is free
  };

  Marker& MarkerFor(const PVPPlayerController* target);
  static void Remove(Marker& marker);
  void ShowLayer() const;  // while there are any

  PVPPlayerUI& _orders;
  std::vector<Marker> _markers;
};
