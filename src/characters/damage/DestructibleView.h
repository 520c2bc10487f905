#pragma once

#include "characters/damage/Destructible.h"

// What breaking looks like: the whole thing gives way to its wreck.
class DestructibleView : public Component {
 public:
  Ref<Destructible> Owner;
  Ref<Object> NormalView, DestroyView;  // each may be none

  static void Describe(Type<DestructibleView>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  virtual void OnDestructed(DamageData damage);
};

// Shows one of several forms by the health that is left: the one with the highest MinHealth that it still has, else the
// lowest of all.
class DestructibleStagesView : public Component {
 public:
  struct Stage {
    Ref<Object> Root;
    float MinHealth = 0;

    static void Describe(Type<Stage>& type);
  };

  void UpdateStage(float currentHealth);

  static void Describe(Type<DestructibleStagesView>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  Ref<Destructible> _destructible;
  std::vector<Stage> _stages;  // by their MinHealth
};

// Holds something shut until the thing breaks; then it is knocked away.
class DestructableLock : public Component {
 public:
  Ref<engine::Rigidbody> LockRig;  // kinematic until then
  float BreakForce = 0;            // newton seconds along the breaking hit
  SceneEvent<> OnBreak;

  static void Describe(Type<DestructableLock>& type);

 protected:
  void OnCreate() override;

 private:
  void OnDestructed(DamageData damage);

  Ref<Destructible> _destructible;
};
