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

  void Initialize(PlayerHealth* playerHealth);  // throws the second time, and without one
  bool IsInitialized() const { return _isInitialized; }
  void Show();
  void Hide();

  static void Describe(Type<PlayerHealthUI>& type);

 private:
  void Draw(float health);

  Ref<PlayerHealth> _playerHealth;
  bool _isInitialized = false;
};
