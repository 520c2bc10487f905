/*
 * Keeps the fingers that are down in a list: the last one's moves go to the aim, and the fire
 * button is let go when the list is empty. Being enabled empties it and has the resting touches
 * pressed anew a frame later.
 */
#include "player/controls/AimArea.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "player/controls/PlayerControllsUI.h"

void AimArea::OnPointerDown(const engine::PointerEvent& pointer) {
  _fingers.push_back(pointer.Pointer);
  Mark(pointer.Position);
  Controls->InputAimDown(pointer);
  Controls->DownShootButton();
}

void AimArea::OnDrag(const engine::PointerEvent& pointer) {
  if (_fingers.empty() || _fingers.back() != pointer.Pointer) return;
  Mark(pointer.Position);
  Controls->InputAimDrag(pointer);
}

void AimArea::OnPointerUp(const engine::PointerEvent& pointer) {
  // Must come before the erase, which would make an earlier finger the last. From then on that
  // one's drags aim.
  if (!_fingers.empty() && _fingers.back() == pointer.Pointer) Controls->InputAimUp(pointer);
  std::erase(_fingers, pointer.Pointer);
  if (_fingers.empty()) Controls->UpShootButtonAt(pointer.Position);
}

void AimArea::TakeAnew() {
  _fingers.clear();
  // A routine still waiting would press the same fingers a second time.
  StopRoutine(_taking);
  _taking = StartRoutine(TakeResting());
}

Routine AimArea::TakeResting() {
  co_await NextFrame();
  const Humanoid* player = Controls->Player();
  if (player && player->WeaponController->Context.IsThrowType()) co_return;  // a throw that was called off stays so
  engine::Ui::PressAnew(Self());
}

void AimArea::Mark(Vec2 pixel) {
  if (FingerMark) FingerMark->SetPosition({pixel.x, pixel.y, 0});
}

void AimArea::Describe(Type<AimArea>& type) {
  type.Field("Controls", &AimArea::Controls);
  type.Field("FingerMark", &AimArea::FingerMark);
}
