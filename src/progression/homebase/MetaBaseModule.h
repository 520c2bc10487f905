#pragma once

#include "Common.h"
#include "missions/scenesave/ISerializeSave.h"

// A part of the base that is locked at first and is unlocked for good. List it in an Entity, and it is remembered.
class MetaBaseModule : public Component, public ISerializeSave {
 public:
  SceneEvent<> ActivateEvent, DeactivateEvent;  // one of them when it is created
  SceneEvent<> UnlockEvent;                     // just now; ActivateEvent follows

  bool IsUnlocked() const { return _unlocked; }
  void Unlock();
  std::string GetSaveData() const override;
  void SetSaveData(const std::string& data) override;  // raises nothing

  static void Describe(Type<MetaBaseModule>& type);

 protected:
  void OnCreate() override { (_unlocked ? ActivateEvent : DeactivateEvent).Raise(); }

 private:
  bool _unlocked = false;  // may be authored
};

// Shows some objects exactly while another one is active.
class MetaBaseRenderer : public Component {
 public:
  Ref<Object> ObjectActivator;
  bool Showed = true;
  std::vector<Ref<Object>> HideableObjects;
  SceneEvent<bool> ShowEvent, ShowInvertEvent;

  void ShowStateChanged();

  static void Describe(Type<MetaBaseRenderer>& type);

 protected:
  void OnCreate() override { ShowStateChanged(); }
  void OnFrame() override;
};

// Marks what is shown in place of something that is locked.
class LockedObject : public Component {};
