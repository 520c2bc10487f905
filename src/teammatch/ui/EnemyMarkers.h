#pragma once

#include "Common.h"

class PVPPlayerController;
class PVPPlayerUI;
struct SignRoom;
namespace engine {
class Button;
class Camera;
class CanvasGroup;
class RectTransform;
}  // namespace engine

// The markers over the enemies to choose from. A tap on one chooses whom it marks; on that of one outside the picture,
// a finger turns the player's fighter to him. But where one lies on an enemy who is to be seen, the finger aims at him,
// and that one's own marker isn't drawn.
class EnemyMarkers {
 public:
  explicit EnemyMarkers(PVPPlayerUI& orders) : _orders(orders) {}

  void AnswerFingers();
  void Show(const std::vector<Ref<PVPPlayerController>>& enemies);  // and no others: those fade away
  void Fade();
  void Place(const SignRoom& room);
  void Remove();  // at once, all of them
  bool Shows(const PVPPlayerController* enemy) const;
  bool LiesOnEnemy(const engine::RectTransform& sign, const engine::Camera& camera) const;  // whom he sees there

 private:
  struct Marker {
    Ref<PVPPlayerController> Target;
    Ref<engine::Button> Button;
    Ref<Object> Arrow;
    Ref<Object> Turn, Flank;  // what a tap does: he turns there, or runs to a cover from which he can hit him
    Ref<engine::CanvasGroup> FadeGroup;
    bool Visible = false;  // else it fades, or is free
    double SeenAt = 0;     // Clock::Real(); until a finger that was on its way has come, it answers that
    bool Hides = false;    // whom it marks: he is plain to see, and so it isn't
  };

  static bool IsTouched(const Marker& marker);
  static bool HasJustGone(const Marker& marker);
  Marker& MarkerFor(const PVPPlayerController* target);
  void Remove(Marker& marker);
  void PlaceAboveOthers(const Marker& marker) const;
  void ShowLayer() const;  // while there are any

  PVPPlayerUI& _orders;
  std::vector<Marker> _markers;
  int _tapsWith = 0;                 // the finger that came down last
  Ref<PVPPlayerController> _tapped;  // by the finger that is down on his marker, and aims at who stands below it
};
