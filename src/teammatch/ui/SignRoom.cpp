/*
 * Puts a sign over a point of the world or, when that falls outside the padded area, at its edge
 * with the arrow turned towards it.
 */
#include "teammatch/ui/SignRoom.h"

#include "engine/render/cameras/PictureEdge.h"
#include "engine/ui/RectTransform.h"

using engine::RectTransform;

bool SignRoom::Place(RectTransform& sign, Object* arrow, Vec3 thing) const {
  const RectTransform* parent = sign.Parent();
  if (!parent) return false;
  const float margin = Padding + std::max(sign.Width(), sign.Height()) / 2 * Scale;
  const RectTransform* head = arrow ? arrow->Get<RectTransform>() : nullptr;
  const float reach = head ? (1 - head->Pivot().y) * head->Height() * Scale : 0;  // from the sign's middle
  auto within = [this](float edge) {
    return Rect{Area.x + edge, Area.y + edge, Area.width - 2 * edge, Area.height - 2 * edge};
  };
  const Rect room = within(margin);
  auto [off, isOutside] = engine::PlaceSign(Camera, thing, room);
  // An arrow that reaches further than the margin needs a deeper inset. Both insets share one
  // center, so the offset still counts from the room's.
  if (isOutside && reach > margin) off = engine::PlaceSign(Camera, thing, within(reach)).OffMiddle;
  const Vec2 place = parent->FromScreen(room.Center() + off);
  sign.Self()->SetLocalPosition({place.x, place.y, 0});
  if (arrow) arrow->SetActive(isOutside);
  // The arrow's picture points up, so an offset straight up must give 90 - 90 = 0.
  if (arrow && isOutside) arrow->SetLocalAngles({0, 0, std::atan2(off.y, off.x) * engine::RadToDeg - 90});
  return !isOutside;
}
