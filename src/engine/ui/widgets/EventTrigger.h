#pragma once

#include "engine/data/SceneEvent.h"
#include "engine/ui/Ui.h"

namespace engine {

// Calls what scene data or code binds when a finger does something to its object:
//   { "type": "EventTrigger", "Down": [ { "target": "/Gun", "call": "Fire" } ] }
// It only takes the kinds that something is bound to; the others go on to the objects above.
class EventTrigger : public Component {
 public:
  // For code: trigger->On(PointerKind::Up).Add(this, &Gun::Release).
  SceneEvent<>& On(PointerKind kind);
  bool Takes(PointerKind kind) const;

  static void Describe(Type<EventTrigger>& type);

 protected:
  void OnPointerDown(const PointerEvent&) override { Raise(PointerKind::Down); }
  void OnPointerUp(const PointerEvent&) override { Raise(PointerKind::Up); }
  void OnPointerClick(const PointerEvent&) override { Raise(PointerKind::Click); }
  void OnPointerEnter(const PointerEvent&) override { Raise(PointerKind::Enter); }
  void OnPointerExit(const PointerEvent&) override { Raise(PointerKind::Exit); }
  void OnPointerOver(const PointerEvent&) override { Raise(PointerKind::Over); }
  void OnBeginDrag(const PointerEvent&) override { Raise(PointerKind::BeginDrag); }
  void OnDrag(const PointerEvent&) override { Raise(PointerKind::Drag); }
  void OnEndDrag(const PointerEvent&) override { Raise(PointerKind::EndDrag); }

 private:
  void Raise(PointerKind kind) { (this->*Events[int(kind)]).Raise(); }
  static SceneEvent<> EventTrigger::*const Events[9];
  SceneEvent<> _down, _up, _click, _enter, _exit, _over, _beginDrag, _drag, _endDrag;
  uint32_t _asked = 0;
};

}  // namespace engine
