/*
 * Keeps a pool of markers that can be tapped to choose an enemy. Show claims markers and switches
 * them on, Fade moves their alpha and frees those that have vanished, and Place puts them over
 * their targets. Freed markers are switched off but stay in the list for reuse, so an index into
 * it stays good.
 */
#include "teammatch/ui/EnemyMarkers.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/ui/PVPPlayerUI.h"
#include "teammatch/ui/SignRoom.h"

using engine::Button;
using engine::RectTransform;

static constexpr float ArrowSize = 52, ArrowDistance = 66;  // canvas units, around a marker's middle

void EnemyMarkers::Show(const std::vector<Ref<PVPPlayerController>>& enemies) {
  for (Marker& marker : _markers) marker.Visible = false;
  if (_orders.TargetMarkerTemplate && _orders.TargetLayer)
    for (const Ref<PVPPlayerController>& enemy : enemies) {
      if (!enemy || !enemy->IsOperational()) continue;
      Marker& marker = MarkerFor(enemy.Get());
      marker.Target = enemy;
      marker.Visible = true;
      marker.Button->Self()->SetActive(true);
    }
  // Those not asked for stop taking taps now, while Fade still draws them going.
  for (Marker& marker : _markers) marker.FadeGroup->Interactable = marker.FadeGroup->BlocksTouches = marker.Visible;
  ShowLayer();
}

// Prefers the marker that already has this enemy, even one fading out, which then comes back from
// its present alpha. The reference holds only until another marker is pushed.
EnemyMarkers::Marker& EnemyMarkers::MarkerFor(const PVPPlayerController* target) {
  for (Marker& marker : _markers)
    if (marker.Target == target) return marker;
  // A marker still fading isn't free: it keeps its enemy until Remove switches it off.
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
  // The pivot lies 66 units below the arrow's middle: 0.5 - 66 / 52 is about -0.77 of its height.
  area->SetPivot({0.5f, 0.5f - ArrowDistance / ArrowSize});  // so that it goes round the marker
  area->SetAnchoredPosition({0, 0});
  auto* image = arrow->Add<engine::Image>();
  image->Sprite = _orders.DirectionSprite;
  image->TakesTouches = false;
  marker.Arrow = arrow;
  _markers.push_back(marker);
  // By index, as push_back may move the markers; the target is read at the tap, so a reused marker
  // chooses its present enemy.
  button->Click.Add(&_orders,
                    [this, index = _markers.size() - 1] { _orders.OnTargetSelected(_markers[index].Target.Get()); });
  return _markers.back();
}

void EnemyMarkers::Fade() {
  const float duration = _orders.TargetMarkerFadeDuration, step = duration > 0 ? Clock::RealStep() / duration : 1;
  for (Marker& marker : _markers) {
    if (!marker.Button->Self()->ActiveSelf()) continue;
    // An enemy who is lost or no longer operational fades too, without a new Show.
    const bool shown = marker.Visible && marker.Target && marker.Target->IsOperational();
    float& alpha = marker.FadeGroup->Alpha;
    alpha = engine::MoveTowards(alpha, shown ? 1 : 0, step);
    if (shown) continue;
    marker.FadeGroup->Interactable = marker.FadeGroup->BlocksTouches = false;
    if (alpha <= 0) Remove(marker);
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

void EnemyMarkers::ShowLayer() const {
  const RectTransform* layer = _orders.TargetLayer.Get();
  if (!layer || _orders.Self()->IsBelow(layer->Self())) return;  // which would take the orders with it
  // Fading markers count, so the layer stays on until the last has vanished.
  layer->Self()->SetActive(
      std::ranges::any_of(_markers, [](const Marker& marker) { return marker.Button->Self()->ActiveSelf(); }));
}

void EnemyMarkers::Place(const SignRoom& room) {
  for (Marker& marker : _markers)
    if (marker.Target && marker.Button->Self()->ActiveSelf())
      room.Place(*marker.Button->Area(), marker.Arrow.Get(), marker.Target->AimPosition());
}
