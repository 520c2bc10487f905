#pragma once

#include "characters/damage/IDamageable.h"

// A parked car that sounds and blinks when it is hit. It may stand on a child of the car: hits on the car reach it.
class CarAlarm : public Component, public IDamageable {
 public:
  struct AlarmItemData {
    Ref<AudioClip> Audio;
    float BlinkDelay = 0;  // seconds that the lights are on, then off
    float Duration = 0;

    static void Describe(Type<AlarmItemData>& type);
  };

  bool PlayOnce = true;  // never again after it has ended
  float TimeToOff = 10;  // seconds after the last hit
  Ref<Object> LightObject;
  Ref<AudioSource> AlarmSource;
  std::vector<AlarmItemData> AlarmItems;  // one of them, by chance

  void Call();
  void Stop();
  bool IsEnabled() const { return _isEnabled; }  // it sounds

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<CarAlarm>& type);

 protected:
  void OnCreate() override;
  void OnDisable() override { Stop(); }

 private:
  Routine StartIE();

  bool _isEnabled = false, _isPlayed = false;
  float _timer = 0;
};
