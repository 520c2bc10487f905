/*
 * Draws the player's health whenever its change event comes. Initialize must run once before
 * anything is drawn, as it stores the health component that Draw reads; Show and Hide work on the
 * fader alone and don't need it.
 */
#include "player/hud/PlayerHealthUI.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "player/character/PlayerHealth.h"

void PlayerHealthUI::Initialize(PlayerHealth* playerHealth) {
  // Both checks come before any change, so a failed call leaves the view as it was. A second run
  // would add a second listener.
  if (_isInitialized) throw std::logic_error("Player health UI is already initialized.");
  if (!playerHealth) throw std::invalid_argument("playerHealth");
  _playerHealth = playerHealth;
  playerHealth->IHealthChangedEvent.Add(this, &PlayerHealthUI::Draw);
  if (HealthLayout) HealthLayout->SetEnabled(true);
  _isInitialized = true;
  // The event tells only of changes, so the first picture is drawn by hand.
  Draw(playerHealth->Health());
}

void PlayerHealthUI::Show() { ViewFader->SetShowed(true); }
void PlayerHealthUI::Hide() { ViewFader->SetShowed(false); }

void PlayerHealthUI::Draw(float) {
  HealthBar->FillAmount = _playerHealth->HealthFraction();  // of now: an earlier listener may have changed it again
  // Rounded to the nearest whole number: 72.4 shows 72, 72.5 shows 73.
  HealthValueView->SetNumber(std::lround(_playerHealth->Health()));
}

void PlayerHealthUI::Describe(Type<PlayerHealthUI>& type) {
  type.Field("ViewFader", &PlayerHealthUI::ViewFader);
  type.Field("HealthLayout", &PlayerHealthUI::HealthLayout);
  type.Field("HealthView", &PlayerHealthUI::HealthView);
  type.Field("HealthBar", &PlayerHealthUI::HealthBar);
  type.Field("HealthValueView", &PlayerHealthUI::HealthValueView);
  type.Field("ArmorView", &PlayerHealthUI::ArmorView);
  type.Field("ArmorBar", &PlayerHealthUI::ArmorBar);
  type.Field("ArmorValueView", &PlayerHealthUI::ArmorValueView);
  type.Operation("Show", &PlayerHealthUI::Show);
  type.Operation("Hide", &PlayerHealthUI::Hide);
}
