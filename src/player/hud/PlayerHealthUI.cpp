#include "player/hud/PlayerHealthUI.h"

#include "core/events/GameEvents.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "player/character/PlayerHealth.h"

void PlayerHealthUI::Initialize(PlayerHealth* playerHealth) {
  if (_isInitialized) throw std::logic_error("Player health UI is already initialized.");
  if (!playerHealth) throw std::invalid_argument("playerHealth");
  _playerHealth = playerHealth;
  _usualColor = HealthBar->Color;
  playerHealth->IHealthChangedEvent.Add(this, &PlayerHealthUI::Draw);
  playerHealth->HealEvent.Add(this, &PlayerHealthUI::OnHeal);
  if (HealthLayout) HealthLayout->SetEnabled(true);
  _isInitialized = true;
  Draw(playerHealth->Health());
}

void PlayerHealthUI::OnEnable() { GameEvents::HealthItemUsed.Add(this, &PlayerHealthUI::OnKitUsed); }
void PlayerHealthUI::OnDisable() { GameEvents::HealthItemUsed.Remove(this, &PlayerHealthUI::OnKitUsed); }

void PlayerHealthUI::Show() { ViewFader->SetShowed(true); }
void PlayerHealthUI::Hide() { ViewFader->SetShowed(false); }

void PlayerHealthUI::Draw(float) {
  float share = _playerHealth->HealthFraction();  // of now: an earlier listener may have changed it again
  HealthBar->FillAmount = share;
  const long points = std::lround(_playerHealth->Health());
  _gained = points - std::exchange(_points, points);
  HealthValueView->SetNumber(points);
  bool low = share < LowHealth;
  HealthBar->Color = low ? LowColor : _usualColor;
  if (std::exchange(_isLow, low) != low) LowHealthEvent.Raise(low);
}

void PlayerHealthUI::OnHeal() {
  if (_gained >= LeastGain) ShowGain("PATCHED UP");
}

// Its points have just come.
void PlayerHealthUI::OnKitUsed(float) { ShowGain("FIRST AID"); }

void PlayerHealthUI::ShowGain(std::string_view cause) {
  if (!GainView) return;
  GainValueView->SetText("+" + std::to_string(_gained));
  GainCauseView->SetText(cause);
  GainView->ShowForce();
  GainView->HideDelay(GainTime);
}

void PlayerHealthUI::OnFrame() {
  if (_isInitialized && HealthTrail)
    HealthTrail->FillAmount = std::max(HealthBar->FillAmount, HealthTrail->FillAmount - TrailSpeed * Clock::GameStep());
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
  type.Field("HealthTrail", &PlayerHealthUI::HealthTrail);
  type.Field("TrailSpeed", &PlayerHealthUI::TrailSpeed);
  type.Field("GainView", &PlayerHealthUI::GainView);
  type.Field("GainValueView", &PlayerHealthUI::GainValueView);
  type.Field("GainCauseView", &PlayerHealthUI::GainCauseView);
  type.Field("GainTime", &PlayerHealthUI::GainTime);
  type.Field("LeastGain", &PlayerHealthUI::LeastGain);
  type.Field("LowHealth", &PlayerHealthUI::LowHealth);
  type.Field("LowColor", &PlayerHealthUI::LowColor);
  type.Field("LowHealthEvent", &PlayerHealthUI::LowHealthEvent);
  type.Operation("Show", &PlayerHealthUI::Show);
  type.Operation("Hide", &PlayerHealthUI::Hide);
}
