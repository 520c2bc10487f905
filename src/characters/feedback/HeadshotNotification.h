#pragma once

#include "core/damage/DamageData.h"

class HumanoidBotHealth;
class SimpleBot;
namespace engine {
class CanvasGroup;
}

// A badge that pops up where the player's headshot killed a bot, and whirls away.
class HeadshotNotification : public Component {
 public:
  static void Describe(Type<HeadshotNotification>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Show(DamageData damage);
  Routine PlayAnimation();

  Ref<HumanoidBotHealth> _humanoidBotHealth;  // the bot whose death it waits for: one of the two
  Ref<SimpleBot> _simpleBot;
  Ref<Object> _visual;                                                          // what turns and shrinks
  Ref<engine::CanvasGroup> _canvasGroup;                                        // its object is shown and hidden
  float _height = 0.5f;                                                         // metres above the part that was hit
  float _appearDuration = 0.15f, _stayDuration = 1, _disappearDuration = 0.5f;  // seconds
  float _disappearRotation = 540;                                               // degrees
  Ref<AudioClip> _showAudio;
  engine::RoutineHandle _animation;
};
