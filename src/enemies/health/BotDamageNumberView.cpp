/*
 * Listens to a bot's DamageEvent while enabled and spawns a number at the point of the hit. The
 * base class does the work; its two heirs only say whose event to hear and whose health to read,
 * one for SimpleBot and one for HumanoidBotHealth.
 */
#include "enemies/health/BotDamageNumberView.h"

#include "characters/feedback/DamageNumber.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/simplebot/SimpleBot.h"

void BotDamageNumberView::OnEnable() {
  if (auto* hits = Hits()) hits->Add(this, &BotDamageNumberView::OnDamage);
}

void BotDamageNumberView::OnStart() { DamageNumberSystem::Prewarm(_prefab.Get(), _prewarmCount); }

void BotDamageNumberView::OnDisable() {
  if (auto* hits = Hits()) hits->Remove(this, &BotDamageNumberView::OnDamage);
}

void BotDamageNumberView::OnDamage(DamageData damage) {
  if (damage.Type.Key.empty()) return;  // no hit, but a Kill()
  std::optional<Color> color;
  // Death outranks a headshot. Health is asked and not IsAlive, since HumanoidBotHealth raises
  // DamageEvent after it has lowered the health but before Die.
  if (Victim().Health() < 1) color = _fatalColor;
  else if (damage.IsHeadshot) color = _criticalColor;
  // A loss shows as a negative number: 24.7 gives -25. A hit that is neither fatal nor a headshot
  // passes on an empty colour.
  DamageNumberSystem::Spawn(_prefab.Get(), damage.Point, engine::RoundToInt(-damage.Value), color);
}

void BotDamageNumberView::Describe(Type<BotDamageNumberView>& type) {
  type.Field("_prefab", &BotDamageNumberView::_prefab);
  type.Field("_prewarmCount", &BotDamageNumberView::_prewarmCount);
  type.Field("_criticalColor", &BotDamageNumberView::_criticalColor);
  type.Field("_fatalColor", &BotDamageNumberView::_fatalColor);
}

SceneEvent<DamageData>* SimpleBotDamageNumberView::Hits() const { return _bot ? &_bot->DamageEvent : nullptr; }
const IAlive& SimpleBotDamageNumberView::Victim() const { return *_bot; }

void SimpleBotDamageNumberView::Describe(Type<SimpleBotDamageNumberView>& type) {
  type.Base<BotDamageNumberView>();
  type.Field("_bot", &SimpleBotDamageNumberView::_bot);
}

SceneEvent<DamageData>* HBotDamageNumberView::Hits() const { return _health ? &_health->DamageEvent : nullptr; }
const IAlive& HBotDamageNumberView::Victim() const { return *_health; }

void HBotDamageNumberView::Describe(Type<HBotDamageNumberView>& type) {
  type.Base<BotDamageNumberView>();
  type.Field("_health", &HBotDamageNumberView::_health);
}
