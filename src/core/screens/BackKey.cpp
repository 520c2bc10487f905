/*
 * Each frame turns a fresh Escape press into a click on its own object, claiming the key before
 * the click is sent.
 */
#include "core/screens/BackKey.h"

#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"

void BackKey::OnFrame() {
  if (!engine::Input::KeyDown("Escape") || !engine::Ui::CenterOf(Self()).Tappable) return;
  engine::Input::ClaimKeys();
  engine::Ui::Send(Self(), engine::PointerKind::Click);
}
