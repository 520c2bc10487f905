#include "enemies/health/BotDamageNumberView.h"

#include "characters/feedback/DamageNumber.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/render/cameras/Camera.h"

void BotDamageNumberView::OnEnable() {
  if (auto* hits = Hits()) hits->Add(this, &BotDamageNumberView::OnDamage);
}

void BotDamageNumberView::OnStart() { DamageNumberSystem::Prewarm(_prefab.Get(), _prewarmCount); }

void BotDamageNumberView::OnDisable() {
  if (auto* hits = Hits()) hits->Remove(this, &BotDamageNumberView::OnDamage);
}

void BotDamageNumberView::OnDamage(DamageData damage) {
  if (damage.Type.Key.empty()) return;                                   // no hit, but a Kill()
  if (damage.Type == DamageTypes::Fire && damage.Value <= 0.5f) return;  // a spark or an ember: it would read 0
  if (damage.Type != DamageTypes::Shotgun) return Show(damage);
  if (_gathering.Running()) {
    _volley.Value += damage.Value;
    _volley.IsHeadshot |= damage.IsHeadshot;
  } else {
    _volley = damage;
    _gathering.Start(this, ShowVolleyIE());
  }
}

Routine BotDamageNumberView::ShowVolleyIE() {
  co_await NextFrame();
  if (Hits()) Show(_volley);
}

void BotDamageNumberView::Show(const DamageData& damage) {
  std::optional<Color> color;
  if (Victim().Health() < 1) color = _fatalColor;
  else if (damage.IsHeadshot) color = _criticalColor;
  DamageNumberSystem::Spawn(_prefab.Get(), StartOf(damage), engine::RoundToInt(-damage.Value), color, this);
}

Vec3 BotDamageNumberView::StartOf(const DamageData& damage) const {
  const engine::Camera* camera = engine::Camera::Main();
  if (!_beside || !camera) return damage.Point;
  const Object& eye = *camera->Self();
  const float side = eye.ToLocal(Self()->Position()).x > 0 ? -1 : 1;  // by his feet: the head sways
  return _beside->Position() + eye.Right() * (side * _offset.x) + Vec3::Up * _offset.y;
}

void BotDamageNumberView::Describe(Type<BotDamageNumberView>& type) {
  type.Field("_prefab", &BotDamageNumberView::_prefab);
  type.Field("_prewarmCount", &BotDamageNumberView::_prewarmCount);
  type.Field("_criticalColor", &BotDamageNumberView::_criticalColor);
  type.Field("_fatalColor", &BotDamageNumberView::_fatalColor);
  type.Field("_beside", &BotDamageNumberView::_beside);
  type.Field("_offset", &BotDamageNumberView::_offset);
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
