/*
 * Tints the screen through the alpha of two pictures. The pulse picture is worked out anew in each
 * frame from the player's critical damage and health, while the heal picture is run by a routine
 * that a heal event starts. Initialize has to come first, and disabling stops the routine and
 * blanks both.
 */
#include "player/hud/ScreenDamageEffect.h"

#include "engine/ui/Image.h"
#include "player/character/PlayerHealth.h"

using engine::Clamp01;

void ScreenDamageEffect::Initialize(PlayerHealth* playerHealth) {
  if (_isInitialized) throw std::logic_error("Screen damage effect is already initialized.");
  if (!playerHealth) throw std::invalid_argument("playerHealth");
  _healthComponent = playerHealth;
  playerHealth->HealEvent.Add(this, &ScreenDamageEffect::OnHeal);
  Clear();
  _isInitialized = true;
}

void ScreenDamageEffect::Clear() {
  // Stopped before the colours are reset, or its next step would light the heal picture again.
  StopRoutine(_heal);
  if (PulseView) PulseView->Color = WhiteTransparentColor;
  if (HealView) HealView->Color = WhiteTransparentColor;
}

void ScreenDamageEffect::OnFrame() {
  // Until Initialize there is no health component to ask.
  if (!_isInitialized) return;
  float power = Clamp01(_healthComponent->CriticalDamage), pulse = 0;
  if (float share = _healthComponent->HealthFraction(); share < EnableIfHealthFactor) {
    power = std::max(power, Clamp01((1 - share) * PowerMinAmplifier));
    pulse = PulseCurve.Evaluate(float(std::fmod(Clock::Game(), 1))) * PulseMaxPower;
  }
  // Taking off the beat's height leaves it room below full strength. By default, at a fifth of his
  // health, power is 1, and a curve from 0 to 1 moves strength between 0.9 and 1, alpha between
  // 0.81 and 1. Critical damage of 0.5 in good health gives 0.4, alpha 0.16.
  float strength = Clamp01(pulse + power - PulseMaxPower);
  PulseView->Color = Color::White.WithAlpha(strength * strength);
}

void ScreenDamageEffect::OnHeal() {
  // A new heal replaces the running one, so two routines don't write the same colour.
  StopRoutine(_heal);
  if (Self()->Active()) _heal = StartRoutine(HealIE());
}

Routine ScreenDamageEffect::HealIE() {
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), HealShowTime);
    HealView->Color = Lerp(WhiteTransparentColor, Color::White, done);
    co_await NextFrame();
  }
  co_await Seconds(HealStayDelay);
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), HealFadeTime);
    HealView->Color = Lerp(Color::White, WhiteTransparentColor, done);
    co_await NextFrame();
  }
}

void ScreenDamageEffect::Describe(Type<ScreenDamageEffect>& type) {
  type.Field("PulseView", &ScreenDamageEffect::PulseView);
  type.Field("PulseCurve", &ScreenDamageEffect::PulseCurve);
  type.Field("PulseMaxPower", &ScreenDamageEffect::PulseMaxPower);
  type.Field("EnableIfHealthFactor", &ScreenDamageEffect::EnableIfHealthFactor);
  type.Field("PowerMinAmplifier", &ScreenDamageEffect::PowerMinAmplifier);
  type.Field("HealView", &ScreenDamageEffect::HealView);
  type.Field("HealShowTime", &ScreenDamageEffect::HealShowTime);
  type.Field("HealFadeTime", &ScreenDamageEffect::HealFadeTime);
  type.Field("HealStayDelay", &ScreenDamageEffect::HealStayDelay);
  type.Field("WhiteTransparentColor", &ScreenDamageEffect::WhiteTransparentColor);
}
