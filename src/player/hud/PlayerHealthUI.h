#pragma once

#include "Common.h"

class CanvasGroupFader;
class PlayerHealth;
namespace engine {
class HorizontalLayoutGroup;
class Image;
class Text;
}  // namespace engine

// The player's health as a bar and a number.
class PlayerHealthUI : public Component {
 public:
  Ref<CanvasGroupFader> ViewFader;
  Ref<engine::HorizontalLayoutGroup> HealthLayout;  // may be none; switched on by Initialize
  Ref<Object> HealthView;
  Ref<engine::Image> HealthBar;
  Ref<engine::Text> HealthValueView;
  Ref<Object> ArmorView;  // these three are unused
  Ref<engine::Image> ArmorBar;
  Ref<engine::Text> ArmorValueView;

  Ref<engine::Image> HealthTrail;  // may be none: behind the bar, shows what was just lost
  float TrailSpeed = 0.3f;         // of the whole bar, a second
  Ref<CanvasGroupFader> GainView;  // may be none: comes for GainTime seconds, with what he was just given and by what
  Ref<engine::Text> GainValueView, GainCauseView;
  float GainTime = 2;
  int LeastGain = 5;        // points: less isn't worth a word, unless a kit was spent on it
  float LowHealth = 0.35f;  // below this share the bar takes LowColor
  Color LowColor{1, 0.27f, 0.2f, 1};
  SceneEvent<bool> LowHealthEvent;  // it has become low, or is no longer

  void Initialize(PlayerHealth* playerHealth);  // throws the second time, and without one
  bool IsInitialized() const { return _isInitialized; }
  void Show();
  void Hide();

  static void Describe(Type<PlayerHealthUI>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;

 private:
  void Draw(float health);
  void OnHeal();
  void OnKitUsed(float amount);
  void ShowGain(std::string_view cause);

  Ref<PlayerHealth> _playerHealth;
  Color _usualColor;
  long _points = 0, _gained = 0;  // as shown; by the last change
  bool _isInitialized = false, _isLow = false;
};
