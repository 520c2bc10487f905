#pragma once

#include "Common.h"

// Something that fighters may aim at. While it is switched on it stands in the list of AttackTargets.
class AttackTarget : public Component {
 public:
  int Tag = -1;                             // the owner's faction
  int Priority = 0;                         // higher ones are attacked first
  bool Active = true;                       // off: dead, or not to be attacked now
  Event<bool> PotentialDamageStateChanged;  // something threatens it (true), or nothing any more

  bool IsActive() const { return Active && EnabledAndActive(); }
  Object* AimTransform() const { return _aimTransform ? _aimTransform.Get() : Self(); }  // where to aim
  void SetAimTransform(Object* transform) { _aimTransform = transform; }
  void ActiveTarget();
  void DisableTarget();

  // What threatens it, such as a grenade that lies beside it.
  int PotentialDamageSourcesCount() const;
  bool PotentialDamageExists() const { return PotentialDamageSourcesCount() > 0; }
  void AddPotentialDamageSource(engine::Referable* source);
  void RemovePotentialDamageSource(engine::Referable* source);
  void ClearPotentialDamageSources();

  static void Describe(Type<AttackTarget>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

  virtual void OnRegistered() {}  // it now stands in the list
  virtual void OnRemoved() {}
  virtual void OnActiveTarget() {}
  virtual void OnDisableTarget() {}

 private:
  Ref<Object> _aimTransform;
  std::vector<Ref<engine::Referable>> _potentialDamageSources;
};

// A target that the player's aim selects, and that is marked while something threatens it.
class SelectableAttackTarget : public AttackTarget {
 public:
  bool AutoAiming = true;  // the player's automatic aim may take it
  bool AimLock = false;    // while it is selected the player's aim stays on it
  bool IsSelected = false;
  bool IsMarked = false;
  SceneEvent<> SelectedEvent, DeselectedEvent;
  SceneEvent<bool> ChangeSelectionEvent, ChangeMarkedEvent;
  SceneEvent<> MarkEnableEvent, MarkDisableEvent;

  void SelectTarget();
  void DeselectTarget();
  void SetMark();
  void HideMark();

  static void Describe(Type<SelectableAttackTarget>& type);

 protected:
  void OnRegistered() override;
  void OnRemoved() override;

 private:
  void OnPotentialDamageStateChanged(bool isMarked);
};

// Shows one thing while the target is selected, and another while it is marked.
class AttackTargetHighlight : public Component {
 public:
  Ref<SelectableAttackTarget> Target;
  Ref<Object> Selection, Mark;  // each may be none

  static void Describe(Type<AttackTargetHighlight>& type);

 protected:
  void OnStart() override;

 private:
  void OnChangeSelection(bool isSelected);
  void OnChangeMarked(bool isMarked);
};
