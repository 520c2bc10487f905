#pragma once

// Small things that stand beside a SimpleBot and set him up.
#include "Common.h"

class SimpleBot;
namespace engine {
class Renderer;
}

// Another rhythm of fighting, for a scene to switch him to.
class SimpleBotPreset : public Component {
 public:
  Ref<SimpleBot> Target;
  float BeforeShootDelay = 0, ShootDuration = 0, AfterShootDelay = 0, ShelterDuration = 0;  // as SimpleBot's
  bool ShootAllBullets = false;

  void SetPreset();

  static void Describe(Type<SimpleBotPreset>& type);
};

// His looks.
class BotConfigurator : public Component {
 public:
  std::vector<Ref<Object>> Equipment;  // this and Bonus are for authors' tools
  int Bonus = 0;
  std::vector<Ref<engine::Renderer>> RenderedsForMaterialSwap;
  std::vector<Ref<Material>> SwappedMaterials;
  bool DisableShadowsOnDead = false;

  void SetRandomMaterial();              // the same one for all renderers
  int GetSelectedMaterialIndex() const;  // of the one that the first renderer shows, or -1

  static void Describe(Type<BotConfigurator>& type);

 protected:
  void OnCreate() override;
};

// A second after his death his body casts no more shadows.
class SimpleBot_ShadowsController : public Component {
 public:
  static void SetShadowsActive(Object* root, bool enabled);

 protected:
  void OnCreate() override;

 private:
  Routine SwitchOffIE();
};

// A number by which authors know an enemy.
class EnemyLevelID : public Component {
 public:
  int Value = -1;

  static void Describe(Type<EnemyLevelID>& type) { type.Field("Value", &EnemyLevelID::Value); }
};
