#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"
#include "engine/render/pipeline/Preloader.h"

namespace engine {
class ParticleEffect;
class Rigidbody;
}  // namespace engine

// The hull of an enemy helicopter, below the HelicopterMover that flies it. It sways as it hovers, and shrugs off all
// but a blast of more than 100. Then it loses its tail and spins down, burning; a while later it is a condition met.
// content/templates/enemy/helicopter.json is a whole one.
class Helicopter : public Component,
                   public IDamageable,
                   public IAlive,
                   public ICondition,
                   public engine::IChangesLooks {
 public:
  Ref<Object> Rotor, Rotor2;                              // turn about their up, and their right
  Ref<engine::Renderer> RotorView, Rotor2View;            // the blades, once it is hit
  Ref<engine::Renderer> RotorSpeedView, Rotor2SpeedView;  // their blur, until then
  float RotorRPM = 10;                                    // turns a second
  Ref<engine::Rigidbody> Tail;
  std::vector<Ref<engine::Renderer>> Renderers;  // get the DestroyedTexture
  Ref<AudioSource> MotorAudio;                   // swells to its authored volume

  // --- hovering: how far each way, and radians of the swing a second ---
  float AltitudeRange = 0.5f, AltitudeChangeSpeed = 0.2f;  // metres
  float RollAndleRange = 10, RollChangeSpeed = 0.5f;       // degrees

  // --- going down: metres and radians a second ---
  Ref<Object> OnDestroyObject;  // is switched on
  Ref<Texture> DestroyedTexture;
  float DestroyHorizontalMaxVelocity = 5, DestroyAngularMaxVelocity = 10;  // by chance, up to these
  float DestroyTailVelocity = 5;                                           // backwards
  float DestroyRotorInertia = 100;                                         // its spin, to the left
  float BurningTime = 5;                                                   // seconds from one event to the other
  SceneEvent<> DeadEvent, EndBurningEvent;

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _health >= 1; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  bool IsComplete() const override { return _isComplete; }
  void NameLooks(const Foresee& foresee) const override;

  static void Describe(Type<Helicopter>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void Hover(float step);
  void TurnRotors(float step);
  Routine DestroyIE();
  void BreakUp();

  float _health = 100, _maxHealth = 100;  // authored, as "Health" and "MaxHealth"
  bool _isComplete = false;
  float _audioVolume = 1;
  engine::Pose _rest;  // in its parent
  float _altitudePhase = 0, _rollPhase = 0;
};

// Stands beside a helicopter's body, and lets it smoke where it first strikes something.
class HelicopterSmoke : public Component {
 public:
  Ref<engine::ParticleEffect> Smoke;
  std::vector<Ref<engine::Collider>> IgnoreParts;  // its own: what strikes them, or is one of them, doesn't count

  void SetCanSmoke(bool can) { _canSmoke = can; }

  static void Describe(Type<HelicopterSmoke>& type);

 protected:
  void OnCollisionEnter(const engine::Collision& collision) override;

 private:
  bool _canSmoke = false, _isSmoked = false;
};

// Tells when something comes near, and when it is away; in its first frame, which of the two it is.
class HelicopterTrigger : public Component {
 public:
  Ref<Object> Target;
  float Radius = 0;
  SceneEvent<> OnEnterEvent, OnExitEvent;

  static void Describe(Type<HelicopterTrigger>& type);

 protected:
  void OnFrame() override;

 private:
  std::optional<bool> _inside;
};
