/*
 * Shows the global sound state on the toggle without raising its event, then passes each later
 * change to GlobalAudio.
 */
#include "menus/options/SoundOption.h"

#include "core/audio/GlobalAudio.h"
#include "engine/ui/widgets/Toggle.h"

void SoundOption::OnCreate() {
  auto* toggle = Self()->Get<engine::Toggle>();
  toggle->SetIsOnWithoutNotify(GlobalAudio::IsEnabled());
  toggle->Changed.Add(this, [](bool on) { GlobalAudio::Instance->SetEnabled(on); });
}
