#pragma once

#include "Common.h"

class Shelter;

// A place that soldiers are sent to. Its events carry the soldier's object.
class WayPoint : public Component {
 public:
  enum class PointType { Transitional = 0, Stay = 1 };  // only at a Stay point does he take cover

  PointType Type = PointType::Stay;
  Ref<Shelter> ChildShelter;          // none: the first below it, also an inactive one
  SceneEvent<Object*> IncomingEvent;  // he set out for it
  SceneEvent<Object*> EnterEvent;     // he arrived, and has taken the cover if there is one
  SceneEvent<Object*> ExitEvent;      // he left its cover

  bool HasShelter() const { return Type == PointType::Stay && ChildShelter; }
  void OnIncoming(Object* actor) { IncomingEvent.Raise(actor); }
  void Enter(Object* actor) { EnterEvent.Raise(actor); }

  static void Describe(engine::Type<WayPoint>& type);

 protected:
  void OnCreate() override;
};
constexpr auto EnumNames(WayPoint::PointType) { return std::to_array<EnumName>({{"Transitional", 0}, {"Stay", 1}}); }
