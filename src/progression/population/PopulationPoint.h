#pragma once

#include "progression/population/PopulationUnit.h"

namespace BasePopulation {

// A place where one person does something for a while, facing along its z. It is taken when he sets out for it, used
// while he is at it, and free again when he has found another.
class PopulationPoint : public Component {
 public:
  int Order = 0;  // people choose among the free ones of the highest
  PopulationType UserType = PopulationType::None;
  UnitStates UnitState = UnitStates::Idle;
  float StayTime = 5;              // seconds
  bool ControllFromPoint = false;  // he stays as long as it IsUsing, and it says what he does
  SceneEvent<> TakeEvent, FreeEvent, StartUsingEvent, EndUsingEvent;

  bool IsUsing() const { return _isUsing; }
  virtual Object* GetStayPoint() const { return Self(); }  // of the one who took it last
  virtual bool IsFree() const { return _isFree; }
  virtual void Take();
  virtual void Use(PopulationUnit* unit);
  virtual void EndUsing();
  virtual void Free();

  static void Describe(Type<PopulationPoint>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

  bool _isFree = true, _isUsing = false;
};

// Knows the points that are enabled.
class PopulationManager : public Component {
 public:
  static inline std::vector<Ref<PopulationPoint>> PopulationPoints;  // the highest Order first
  static PopulationManager* Instance();

  static void AddPoint(PopulationPoint* point);
  static void RemovePoint(PopulationPoint* point);
  // One by chance of the best free ones that take this kind; exPoint only when it is the one.
  static bool GetPoint(PopulationType type, Ref<PopulationPoint>& point, const PopulationPoint* exPoint = nullptr);
};

}  // namespace BasePopulation

// Marks the point with the guitar.
class GuitarPoint : public Component {};
