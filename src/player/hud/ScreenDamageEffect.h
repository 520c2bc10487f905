#pragma once

#include "Common.h"

class PlayerHealth;
namespace engine {
class Image;
}

// Two pictures over the whole screen: one comes with heavy hits and beats while the player's health is low, the other
// lights up when he is healed.
class ScreenDamageEffect : public Component {
 public:
  Ref<engine::Image> PulseView;
  Curve PulseCurve;                    // one beat, over a second
  float PulseMaxPower = 0.1f;          // its height
  float EnableIfHealthFactor = 0.25f;  // below this share of his health it stays and beats,
  float PowerMinAmplifier = 2;         // as strongly as this times the share that is missing
  Ref<engine::Image> HealView;
  float HealShowTime = 1, HealStayDelay = 1, HealFadeTime = 2;  // seconds
  Color WhiteTransparentColor{1, 1, 1, 0};                      // of both while there is nothing to show

  void Initialize(PlayerHealth* playerHealth);  // throws the second time, and without one
  bool IsInitialized() const { return _isInitialized; }

  static void Describe(Type<ScreenDamageEffect>& type);

 protected:
  void OnFrame() override;
  void OnDisable() override { Clear(); }

 private:
  void Clear();
  void OnHeal();
  Routine HealIE();

  Ref<PlayerHealth> _healthComponent;
  RoutineHandle _heal;
  bool _isInitialized = false;
};
