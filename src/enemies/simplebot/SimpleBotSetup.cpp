/*
 * Carries authored settings over to a bot and his renderers. A preset acts only when SetPreset is
 * called, while the configurator decides about shadows once, as it is created. The shadow
 * component it may add hangs on the DeadEvent of the bot on the same object and does nothing if
 * there is none.
 */
#include "enemies/simplebot/SimpleBotSetup.h"

#include "enemies/simplebot/SimpleBot.h"
#include "engine/render/renderers/Renderer.h"

using engine::Renderer;

// Copies the values, so a later edit of the preset reaches the bot only through another call.
// FirstHideTime and the burst settings stay as they are.
void SimpleBotPreset::SetPreset() {
  Target->BeforeShootDelay = BeforeShootDelay;
  Target->ShootDuration = ShootDuration;
  Target->AfterShootDelay = AfterShootDelay;
  Target->ShelterDuration = ShelterDuration;
  Target->ShootAllBullets = ShootAllBullets;
}

void SimpleBotPreset::Describe(Type<SimpleBotPreset>& type) {
  type.Field("Target", &SimpleBotPreset::Target);
  type.Field("BeforeShootDelay", &SimpleBotPreset::BeforeShootDelay);
  type.Field("ShootDuration", &SimpleBotPreset::ShootDuration);
  type.Field("AfterShootDelay", &SimpleBotPreset::AfterShootDelay);
  type.Field("ShelterDuration", &SimpleBotPreset::ShelterDuration);
  type.Field("ShootAllBullets", &SimpleBotPreset::ShootAllBullets);
  type.Operation("SetPreset", &SimpleBotPreset::SetPreset);
}

void BotConfigurator::OnCreate() {
  if (DisableShadowsOnDead) Self()->Add<SimpleBot_ShadowsController>();
}

void BotConfigurator::SetRandomMaterial() {
  if (RenderedsForMaterialSwap.empty() || SwappedMaterials.empty()) return;
  // The upper bound is exclusive: three materials give an index from 0 to 2.
  Material* material = SwappedMaterials[size_t(Random::Range(0, int(SwappedMaterials.size())))].Get();
  for (const Ref<Renderer>& renderer : RenderedsForMaterialSwap)
    if (renderer) renderer->SetSharedMaterial(material);
}

int BotConfigurator::GetSelectedMaterialIndex() const {
  // The first renderer stands for all of them, as SetRandomMaterial gives them one material.
  if (RenderedsForMaterialSwap.empty() || !RenderedsForMaterialSwap[0]) return -1;
  auto found =
      std::find(SwappedMaterials.begin(), SwappedMaterials.end(), RenderedsForMaterialSwap[0]->SharedMaterial());
  // With duplicates the first place counts: if the list is A, B, A and the renderer shows A, this
  // gives 0.
  return found == SwappedMaterials.end() ? -1 : int(found - SwappedMaterials.begin());
}

void BotConfigurator::Describe(Type<BotConfigurator>& type) {
  type.Field("Equipment", &BotConfigurator::Equipment);
  type.Field("RenderedsForMaterialSwap", &BotConfigurator::RenderedsForMaterialSwap);
  type.Field("SwappedMaterials", &BotConfigurator::SwappedMaterials);
  type.Field("Bonus", &BotConfigurator::Bonus);
  type.Field("DisableShadowsOnDead", &BotConfigurator::DisableShadowsOnDead);
  type.Operation("SetRandomMaterial", &BotConfigurator::SetRandomMaterial);
}

void SimpleBot_ShadowsController::OnCreate() {
  if (auto* bot = Get<SimpleBot>()) bot->DeadEvent.Add(this, [this](DamageData) { StartRoutine(SwitchOffIE()); });
}

Routine SimpleBot_ShadowsController::SwitchOffIE() {
  co_await Seconds(1);
  SetShadowsActive(Self(), false);
}

void SimpleBot_ShadowsController::SetShadowsActive(Object* root, bool enabled) {
  // Switching on sets plain On, whatever mode a renderer had before.
  for (Renderer* renderer : root->GetAllInChildren<Renderer>(true))
    renderer->CastShadows = enabled ? engine::ShadowMode::On : engine::ShadowMode::Off;
}
