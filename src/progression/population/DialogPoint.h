#pragma once

#include "progression/population/PopulationPoint.h"

namespace BasePopulation {

// Where two people meet and talk in turns, once the scene's DialogsController has opened it. Set ControllFromPoint, so
// that the first waits for the second.
class DialogPoint : public PopulationPoint {
 public:
  bool Active = false;  // it is open
  int TalkRepeat = 2;
  int TalkAnimCount = 3;
  Ref<PopulationUnit> Unit1, Unit2;  // as they arrived
  Ref<Object> StayPoint1, StayPoint2;
  SceneEvent<> DialogEndEvent;

  int TakeCount() const { return _takeCount; }
  int UserCount() const { return _userCount; }
  Object* GetStayPoint() const override { return (_takeCount == 1 ? StayPoint1 : StayPoint2).Get(); }
  bool IsFree() const override { return Active && _isFree; }
  void Take() override;
  void Use(PopulationUnit* unit) override;
  void Free() override {}  // the talk's end does

  static void Describe(Type<DialogPoint>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  Routine TalkIE();
  Routine SpeakIE(Ref<PopulationUnit> speaker);
  void End();

  int _takeCount = 0, _userCount = 0;
};

}  // namespace BasePopulation

// Opens one dialog point at a time, each once before any comes again.
class DialogsController : public Component {
 public:
  using DialogPoint = BasePopulation::DialogPoint;

  static inline std::vector<Ref<DialogPoint>> AllDialogsPoints;  // the enabled ones
  static DialogsController* Instance();
  int TimeToNextDialog = 10;  // seconds after the last one's end

  static void AddPoint(DialogPoint* point);  // closed
  static void RemovePoint(DialogPoint* point);

  static void Describe(Type<DialogsController>& type);

 protected:
  void OnStart() override { StartRoutine(ScheduleIE()); }

 private:
  Routine ScheduleIE();
  void OnDialogEnd();

  static inline Ref<DialogsController> _instance;
  std::vector<Ref<DialogPoint>> _bag;
  Ref<DialogPoint> _active;
};
