#pragma once

#include "Common.h"

// Components that raise their events as the scene comes up, always or by what the preferences remember.

// When it is created.
class EnableOnAwake : public Component {
 public:
  SceneEvent<> Event;

  static void Describe(Type<EnableOnAwake>& type) { type.Field("Event", &EnableOnAwake::Event); }

 protected:
  void OnCreate() override { Event.Raise(); }
};

// Each time it is enabled.
class CallOnEnable : public Component {
 public:
  SceneEvent<> Event;

  static void Describe(Type<CallOnEnable>& type) { type.Field("Event", &CallOnEnable::Event); }

 protected:
  void OnEnable() override { Event.Raise(); }
};

// At its start.
class CallOnStart : public Component {
 public:
  float Delay = 0;  // seconds of game time
  SceneEvent<> Event;

  static void Describe(Type<CallOnStart>& type);

 protected:
  void OnStart() override { StartRoutine(CallIE()); }

 private:
  Routine CallIE();
};

// Tells whether a flag is set that outlives the scene. Flags whose keys differ only in letter case are one.
class PreferenceActivator : public Component {
 public:
  bool FireOnEnable = true, FireOnStart = false;
  SceneEvent<> ActivateEvent, DeactivateEvent;

  void Fire() { (IsTriggered() ? ActivateEvent : DeactivateEvent).Raise(); }
  bool IsTriggered() const;
  void SetTrigger();  // stored with the next flush
  void ResetTrigger();

  static void Describe(Type<PreferenceActivator>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;

 private:
  std::string StoredKey() const;

  std::string _key = "key_name";  // authored
};

// Shows an object, or a copy of it, when it is created for the first time; ever after it hides that object.
class OnFirstRunSpawner : public Component {
 public:
  std::string PPKey = "OFRS";
  bool Copy = false;
  Ref<Object> Target;            // an object, or with Copy a template as well
  Ref<Object> Parent;            // of the copy
  bool AutoSetAsSpawned = true;  // else it is the first time until SetAsSpawned is called
  SceneEvent<> StartEvent;

  void SetAsSpawned();
  void DeleteKey();

  static void Describe(Type<OnFirstRunSpawner>& type);

 protected:
  void OnCreate() override;
};

// Tells whether there is a rewarded video: "no" whenever it is enabled, and from then on every change.
class EnableIsRewardExist : public Component {
 public:
  SceneEvent<> ExistEvent, NotExistEvent;

  static void Describe(Type<EnableIsRewardExist>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;

 private:
  std::string _placement = "IsRewardExist";  // authored
  bool _available = false;
};
