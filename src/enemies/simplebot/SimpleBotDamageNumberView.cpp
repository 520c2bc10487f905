/*
 * Listens to a bot's DamageEvent while enabled and spawns a floating number where each hit landed.
 * The colour is chosen from the bot's health at that moment and from the hit itself.
 */
#include "enemies/simplebot/SimpleBotDamageNumberView.h"

#include "characters/feedback/DamageNumber.h"
#include "enemies/simplebot/SimpleBot.h"

void SimpleBotDamageNumberView::OnEnable() { _bot->DamageEvent.Add(this, &SimpleBotDamageNumberView::OnDamage); }

void SimpleBotDamageNumberView::OnStart() { DamageNumberSystem::Prewarm(_prefab.Get(), _prewarmCount); }

void SimpleBotDamageNumberView::OnDisable() {
  if (_bot) _bot->DamageEvent.Remove(this, &SimpleBotDamageNumberView::OnDamage);
}

void SimpleBotDamageNumberView::OnDamage(DamageData damage) {
  std::optional<Color> color;
  // Health below 1 counts as dead, and the fatal colour wins over the headshot's. An ordinary hit
  // leaves the colour empty.
  if (_bot->Health() < 1) color = _fatalColor;
  else if (damage.IsHeadshot) color = _criticalColor;
  // Shown as a loss: a hit of 24.6 gives -25.
  DamageNumberSystem::Spawn(_prefab.Get(), damage.Point, engine::RoundToInt(-damage.Value), color);
}

void SimpleBotDamageNumberView::Describe(Type<SimpleBotDamageNumberView>& type) {
  type.Field("_bot", &SimpleBotDamageNumberView::_bot);
  type.Field("_prefab", &SimpleBotDamageNumberView::_prefab);
  type.Field("_prewarmCount", &SimpleBotDamageNumberView::_prewarmCount);
  type.Field("_criticalColor", &SimpleBotDamageNumberView::_criticalColor);
  type.Field("_fatalColor", &SimpleBotDamageNumberView::_fatalColor);
}
