/*
 * Swaps a handler's bot for a new one made from a template, standing where the old one stood.
 * ReplaceByIndex picks the template from BotSet and leaves the work to Replace.
 */
#include "enemies/humanoidbot/HBotReplacer.h"

#include "enemies/humanoidbot/HBotHandler.h"

void HBotReplacer::OnValidate() {
  if (!Handler) Handler = Get<HBotHandler>();
}

HumanoidBot* HBotReplacer::ReplaceByIndex(int index, bool configurate) {
  // With three prefabs, 0 to 2 are valid; -1 or 3 gives null without a log entry, and the old bot
  // stays.
  if (!BotSet || index < 0 || index >= std::ssize(BotSet->Prefabs)) return nullptr;
  return Replace(BotSet->Prefabs[size_t(index)].Get(), configurate);
}

HumanoidBot* HBotReplacer::Replace(HumanoidBot* prefab, bool configurate) {
  if (!Handler || !prefab) {
    Log::Error(Handler ? "HumanoidBot prefab is null" : "HBotHandler is null", this);
    return nullptr;
  }
  // A handler without a bot lends its own place.
  Object* place = Handler->Target ? Handler->Target->Self() : Handler->Self();
  if (Handler->Target) Object::Destroy(place);
  auto* bot = Object::Instantiate(prefab->Self(), place->Position(), place->Rotation())->Get<HumanoidBot>();
  // Without configurate, the handler's OnStart still configures him if it is yet to run; after
  // that, Configurate must be called.
  Handler->SetTarget(bot, configurate);
  return bot;
}

void HBotPrefabSetSO::Describe(Type<HBotPrefabSetSO>& type) { type.Field("Prefabs", &HBotPrefabSetSO::Prefabs); }

void HBotReplacer::Describe(Type<HBotReplacer>& type) {
  type.Field("Handler", &HBotReplacer::Handler);
  type.Field("BotSet", &HBotReplacer::BotSet);
  type.Operation("Replace", &HBotReplacer::Replace);
  type.Operation("ReplaceByIndex", &HBotReplacer::ReplaceByIndex);
}
