#include "teammatch/ui/EnemyMarkers.h"

#include "engine/input/Input.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "player/controls/AimArea.h"
#include "player/controls/PlayerControllsUI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "teammatch/ui/SignRoom.h"

using engine::Button;
using engine::RectTransform;

static constexpr float ArrowSize = 52, ArrowDistance = 66;  // canvas units, around a marker's middle

bool EnemyMarkers::IsTouched(const Marker& marker) {
  return std::ranges::any_of(engine::Input::Fingers(), [&](const engine::Finger& finger) {
    return finger.Element && finger.Element->IsBelow(marker.Button->Self());
  });
}

bool EnemyMarkers::HasJustGone(const Marker& marker) {
  return !marker.Hides && marker.Target && marker.Target->IsOperational() &&
         Clock::Real() < marker.SeenAt + PVPPlayerUI::Reaction;
}

// One that a finger lies on stays until that is lifted, or it would be no tap, unless he can choose nobody any more.
void EnemyMarkers::Show(const std::vector<Ref<PVPPlayerController>>& enemies) {
  for (Marker& marker : _markers) marker.Visible = marker.Visible && _orders.CanChoose() && IsTouched(marker);
  if (_orders.TargetMarkerTemplate && _orders.TargetLayer)
    for (const Ref<PVPPlayerController>& enemy : enemies) {
      if (!enemy || !enemy->IsOperational()) continue;
      Marker& marker = MarkerFor(enemy.Get());
      marker.Target = enemy;
      marker.Visible = true;
      marker.Button->Self()->SetActive(true);
    }
  for (Marker& marker : _markers) marker.FadeGroup->Interactable = marker.FadeGroup->BlocksTouches = marker.Visible;
  ShowLayer();
}

EnemyMarkers::Marker& EnemyMarkers::MarkerFor(const PVPPlayerController* target) {
  for (Marker& marker : _markers)
    if (marker.Target == target) return marker;
  for (Marker& marker : _markers)
    if (!marker.Visible && !marker.Button->Self()->ActiveSelf()) return marker;

  Button* button = Object::Instantiate(_orders.TargetMarkerTemplate.Get(), _orders.TargetLayer->Self());
  button->Self()->Name = "PVP Target Marker";
  Marker marker;
  marker.Button = button;
  marker.FadeGroup = ControlFader::GroupOf(button->Self());
  marker.FadeGroup->Alpha = 0;
  Object* arrow = Object::Create("Offscreen Direction", button->Self());
  RectTransform* area = arrow->Add<RectTransform>();
  area->SetSizeDelta({ArrowSize, ArrowSize});
  area->SetPivot({0.5f, 0.5f - ArrowDistance / ArrowSize});  // so that it goes round the marker
  area->SetAnchoredPosition({0, 0});
  auto* image = arrow->Add<engine::Image>();
  image->Sprite = _orders.DirectionSprite;
  image->TakesTouches = false;
  marker.Arrow = arrow;
  marker.Turn = button->Self()->Find("Turn");
  marker.Flank = button->Self()->Find("Flank");
  _markers.push_back(marker);
  button->Click.Add(&_orders,
                    [this, index = _markers.size() - 1] { _orders.OnTargetSelected(_markers[index].Target.Get()); });
  return _markers.back();
}

void EnemyMarkers::Fade() {
  const float duration = _orders.TargetMarkerFadeDuration, step = duration > 0 ? Clock::RealStep() / duration : 1;
  for (Marker& marker : _markers) {
    if (!marker.Button->Self()->ActiveSelf()) continue;
    const bool shown = marker.Visible && marker.Target && marker.Target->IsOperational();
    if (shown) marker.SeenAt = Clock::Real();
    float& alpha = marker.FadeGroup->Alpha;
    alpha = engine::MoveTowards(alpha, shown && !marker.Hides ? 1 : 0, step);
    if (shown) continue;
    marker.FadeGroup->Interactable = marker.FadeGroup->BlocksTouches = false;
    if (alpha <= 0 && !HasJustGone(marker)) Remove(marker);
  }
  ShowLayer();
}

void EnemyMarkers::Remove(Marker& marker) {
  marker.Target = nullptr;
  marker.Visible = marker.FadeGroup->Interactable = marker.FadeGroup->BlocksTouches = false;
  marker.FadeGroup->Alpha = 0;
  marker.Button->Self()->SetActive(false);
}

void EnemyMarkers::Remove() {
  for (Marker& marker : _markers) Remove(marker);
  ShowLayer();
}

bool EnemyMarkers::Shows(const PVPPlayerController* enemy) const {
  return std::ranges::any_of(
      _markers, [enemy](const Marker& marker) { return marker.Target == enemy && marker.Visible && !marker.Hides; });
}

void EnemyMarkers::ShowLayer() const {
  const RectTransform* layer = _orders.TargetLayer.Get();
  if (!layer || _orders.Self()->IsBelow(layer->Self())) return;  // which would take the orders with it
  layer->Self()->SetActive(
      std::ranges::any_of(_markers, [](const Marker& marker) { return marker.Button->Self()->ActiveSelf(); }));
}

// A finger on an enemy who shows or has ducked aims at him, through a marker too; only a tap chooses whom that marks,
// and while he holds a grenade, or draws one, none. On the marker of one outside the picture it means that one, if he
// can turn there. One that a finger lies on stays below it.
void EnemyMarkers::Place(const SignRoom& room) {
  for (Marker& marker : _markers) {
    if (!marker.Target || !marker.Button->Self()->ActiveSelf() || IsTouched(marker)) continue;
    RectTransform& area = *marker.Button->Area();
    const bool isOnHim = room.Place(area, marker.Arrow.Get(), marker.Target->AimPosition());
    if (!isOnHim && !marker.Hides) PlaceAboveOthers(marker);
    if (!marker.Visible || !marker.Target->IsOperational()) continue;
    PlayerPlacement& placement = *_orders.Controller->Placement;
    marker.Hides = placement.ShowsOrDucks(*marker.Target);
    const bool turns = placement.CouldFight(marker.Target.Get());
    marker.Turn->SetActive(turns);
    marker.Flank->SetActive(!turns);
    const bool leadsThere = turns && !PlayerPlacement::IsInPicture(*marker.Target);
    marker.FadeGroup->BlocksTouches =
        !marker.Hides && !placement.HoldsThrow() && !leadsThere && !LiesOnEnemy(area, room.Camera);
  }
}

// Several may stand at the picture's edge for enemies far beyond it; below that lie the player's slots.
void EnemyMarkers::PlaceAboveOthers(const Marker& marker) const {
  RectTransform& area = *marker.Button->Area();
  Vec3 place = area.Self()->LocalPosition();
  auto covers = [&](const Marker& other) {
    const Vec3 off = place - other.Button->Self()->LocalPosition();
    return !other.Hides && other.Button->Self()->ActiveSelf() && std::abs(off.x) < area.Width() &&
           std::abs(off.y) < area.Height() - 1;
  };
  const Marker *first = _markers.data(), *other;
  while ((other = std::find_if(first, &marker, covers)) != &marker)
    place.y = other->Button->Self()->LocalPosition().y + area.Height();
  area.Self()->SetLocalPosition(place);
}

bool EnemyMarkers::LiesOnEnemy(const RectTransform& sign, const engine::Camera& camera) const {
  const PVPPlayerController* player = _orders.Controller.Get();
  return std::ranges::any_of(*player->Manager->Fighters(), [&](const Ref<PVPPlayerController>& fighter) {
    if (!fighter || fighter == player) return false;
    const Vec3 seen = camera.WorldToScreen(fighter->AimPosition());
    return seen.z > 0 && sign.ContainsScreenPoint({seen.x, seen.y}) && player->Placement->ShowsOrDucks(*fighter);
  });
}

void EnemyMarkers::AnswerFingers() {
  const Ref<PVPPlayerController>& player = _orders.Controller;
  for (const engine::Finger& finger : engine::Input::Fingers()) {
    if (finger.WentDown) {
      _tapped = nullptr;
      _tapsWith = finger.Id;
      const bool throws = player && player->Placement->HoldsThrow();
      const AimArea* area = finger.Element ? finger.Element->Get<AimArea>() : nullptr;
      const bool means = area && area->Controls->Means(finger.Id);  // one whom he sees
      for (const Marker& marker : _markers)
        if (!throws && (marker.Visible || (HasJustGone(marker) && !means)) && !marker.FadeGroup->BlocksTouches &&
            marker.Button->Area()->ContainsScreenPoint(finger.Position))
          _tapped = marker.Target;
      if (_tapped && area && !means && player->Placement->CouldFightUnseen(_tapped.Get()))
        player->Placement->FaceAsked(_tapped.Get());
    }
    if (!finger.WentUp || finger.Id != _tapsWith) continue;
    const Ref<PVPPlayerController> target = std::exchange(_tapped, nullptr);
    if (target && _orders.IsMatchRunning() && PVPPlayerUI::HasTappedTheAim(finger)) _orders.Fight(target.Get());
  }
}
