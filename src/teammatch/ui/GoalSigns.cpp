#include "teammatch/ui/GoalSigns.h"

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPPlayerUI.h"

using engine::RectTransform;

static constexpr float GoalMarkerHeight = 0.5f;  // metres: below the heads of those who fight there
static constexpr float Flattened = 0.4f;         // what leads away from the camera, on the ground near him

void GoalSigns::OnLateFrame() {
  const bool covers = PVPPlayerUI::IsOffered(_orders.CoverButton);
  if (AreSeen() && (covers || _orders.OffersWayAhead())) ShowAhead(_orders.Goal(0), covers);
  else HideAhead();
  PlaceSides();
  TurnArrow(-1, _orders.LeftArrow.Get());
  TurnArrow(1, _orders.RightArrow.Get());
}

void GoalSigns::ShowCover(const PVPNavigationResult& cover) {
  ShowAhead(cover, true);
  PlaceSides();
}

bool GoalSigns::AreSeen() const {
  return _orders.IsMatchRunning() && !_orders.Controller->Placement->IsPlayerExposed();
}

void GoalSigns::ShowAhead(const PVPNavigationResult& goal, bool isSaferCover) {
  if (!_orders.GoalMarker || !_orders.View()) return;
  Object* arrow = _orders.GoalArrow.Get();
  _orders.GoalMarker->Self()->SetActive(true);
  _orders.FromFlag->SetActive(isSaferCover && _orders.LeadsOffFlag(goal));
  _orders.GoalIcon->Override = isSaferCover ? _orders.CoverIcon : nullptr;
  const bool isSeen = Place(*_orders.GoalMarker, arrow, goal);
  _orders.GoalIcon->Self()->SetLocalScale({!isSeen && arrow->Up().x < 0 ? -1.f : 1.f, 1, 1});  // he runs to the right
}

void GoalSigns::HideAhead() {
  if (!_orders.GoalMarker) return;
  _orders.GoalMarker->Self()->SetActive(false);
  _orders.FromFlag->SetActive(false);
  _orders.GoalIcon->Override = nullptr;
}

void GoalSigns::PlaceSides() {
  PlaceSide(-1, _orders.LeftButton, _orders.LeftMarker);
  PlaceSide(1, _orders.RightButton, _orders.RightMarker);
}

void GoalSigns::PlaceSide(int side, const Ref<engine::Button>& order, const Ref<RectTransform>& marker) {
  if (!marker || !_orders.View()) return;
  const bool shown = AreSeen() && PVPPlayerUI::IsOffered(order);
  marker->Self()->SetActive(shown);
  if (!shown) return;
  const bool isSeen = Place(*marker, marker->Self()->Find("Beyond"), _orders.Goal(side));
  TurnArrow(side, marker->Self()->Find("Icon"));  // as on its order, by which he knows it
  const RectTransform* ahead = _orders.GoalMarker.Get();
  if (!ahead || !ahead->Self()->Active()) return;
  // Both may lie beyond the same edge; what lies more to the side is seen lower there.
  const Vec3 place = marker->Self()->LocalPosition(), other = ahead->Self()->LocalPosition();
  const float apart = (marker->Height() + ahead->Height()) * (isSeen ? 0.5f : 0.7f);  // arrows are broader
  if (Distance(place, other) < apart) marker->Self()->SetLocalPosition({place.x, other.y - apart, 0});
}

// A mere disc at the edge would be taken to mean what is seen there: the arrow, which is one with a broad head, takes
// its place.
bool GoalSigns::Place(RectTransform& marker, Object* arrow, const PVPNavigationResult& goal) const {
  const bool isSeen =
      _orders.RoomForSigns().Place(marker, arrow, goal.PointPose.Position + Vec3::Up * GoalMarkerHeight);
  marker.Self()->Find("There")->SetActive(isSeen);
  return isSeen;
}

// As if it lay on the ground before him: pointing up the picture, it would be taken to lead to what is seen there. It
// is drawn as pointing straight aside.
void GoalSigns::TurnArrow(int side, Object* arrow) const {
  const engine::Camera* camera = _orders.View();
  const PVPNavigationResult& goal = _orders.Goal(side);
  if (!arrow || !camera || !goal.SourcePointId) return;
  const Vec3 way = goal.PointPose.Position - _orders.Controller->TacticalPosition();
  const float right = Dot(way, camera->Self()->Right().Flat()), ahead = Dot(way, camera->Self()->Forward().Flat());
  arrow->SetLocalAngles({0, 0, 90 * float(side) + std::atan2(Flattened * ahead, right) * engine::RadToDeg - 90});
}
