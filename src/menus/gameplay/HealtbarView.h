#pragma once

#include "Common.h"

class CanvasGroupFader;
class IAlive;
namespace engine {
class Image;
}

// The health bar of an enemy, or of anything else that has health. It comes with the first wound and goes at death; a
// second bar behind it shows for a while what was lost.
class HealtbarView : public Component {
 public:
  Ref<Object> IHealthTarget;  // with an IAlive on it; else the bar does nothing
  Ref<CanvasGroupFader> Fader;
  Ref<engine::Image> BarMain, BarDelayed;
  float UpdateDelay = 1;      // seconds from the last change until the second bar follows
  float UpdateSpeed = 0.2f;   // of the whole bar, a second
  bool UpdateAlways = false;  // shown as long as its target lives
  float LeastShown = 0.08f;   // of the whole bar: from afar less can't be seen, and who still fights isn't dead

  void Show();
  void Hide();

  static void Describe(Type<HealtbarView>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void OnHealthChanged(float value);
  void Refresh();
  void DropTrail();

  Ref<IAlive> _iHealth;
  bool _isChanged = false;
  double _lastChangeTime = 0;
};
