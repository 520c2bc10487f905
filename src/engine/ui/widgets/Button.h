#pragma once

#include "engine/data/SceneEvent.h"
#include "engine/ui/UiPart.h"

namespace engine {

class Texture;

// What all controls have in common: they can be switched off, and they answer a thumb. A pressed control sinks in and
// springs back; the colours are laid over everything on it. Where it is drawn changes nothing about where it can be
// touched.
class Selectable : public UiPart {
 public:
  bool Interactable = true;  // off: it looks disabled and does nothing, but still stops touches
  float PressedScale = 0.94f;
  Color PressedColor{0.82f, 0.82f, 0.86f, 1};
  Color DisabledColor{0.6f, 0.62f, 0.66f, 0.55f};
  Ref<Texture> PressedSprite, DisabledSprite;  // of its own image; none: the colours say enough

  void SetInteractable(bool interactable) { Interactable = interactable; }
  bool IsInteractable() const;  // itself, and every canvas group above it

  bool TakeChanges() override;
  static void Describe(Type<Selectable>& type);
  static void Animate();  // for the frame loop

 protected:
  Selectable() = default;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnDisable() override;

 private:
  float Off() const;         // how disabled it should look; what comes up below a TapGuard lights up as that lets go
  void Change();             // begins to move towards its look
  bool Step(float seconds);  // true when it has arrived
  void Show();

  bool _pressed = false, _moving = false, _shown = false;
  float _press = 0, _from = 0, _time = 0;  // how far it has sunk; where and when that began
  bool _down = false;
  float _off = 0;  // how disabled it looks
};

// A button. Its look comes from an Image on the same object and from what stands below it; a press on any of that
// counts.
class Button : public Selectable {
 public:
  SceneEvent<> Click;

  void Invoke() { Click.Raise(); }  // the click's effect without a finger, even when it isn't interactable

  static void Describe(Type<Button>& type);

 protected:
  void OnPointerClick(const PointerEvent&) override;
};

}  // namespace engine
