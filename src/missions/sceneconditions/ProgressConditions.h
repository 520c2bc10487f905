#pragma once

#include "missions/sceneconditions/SceneCondition.h"

class MissionSO;

// Components that look at how far the player has come.

// --- by the number of his next level, from 1 ---
class LevelIndexMatch : public Component {
 public:
  int LevelIndex = 1;
  bool AndNextLevels = false;
  std::string Feature;  // from the level on which opens this (FeatureLevels.h), in place of the two above

  static void Describe(Type<LevelIndexMatch>& type);

 protected:
  LevelIndexMatch() = default;
  bool Matches() const;
};

// At its start.
class CallWhenLevelIndex : public LevelIndexMatch {
 public:
  SceneEvent<> Event;

  static void Describe(Type<CallWhenLevelIndex>& type);

 protected:
  void OnStart() override;
};

// The same, once for each key in the life of the save.
class CallWhenLevelIndexOnce : public CallWhenLevelIndex {
 public:
  std::string Key;

  static void Describe(Type<CallWhenLevelIndexOnce>& type);

 protected:
  void OnStart() override;
};

// When it is created.
class EnableOnLevelIndex : public LevelIndexMatch {
 public:
  Ref<Object> Target;  // is switched on or off; may be none
  SceneEvent<> EnableEvent, DeactiveEvent;

  static void Describe(Type<EnableOnLevelIndex>& type);

 protected:
  void OnCreate() override;
};

// When it is created.
class EnableLevelRange : public Component {
 public:
  int MinLevelIndex = 0, MaxLevelIndex = 2;  // both count
  SceneEvent<> EnableEvent, DeactiveEvent;

  static void Describe(Type<EnableLevelRange>& type);

 protected:
  void OnCreate() override;
};

// --- by his experience, when it is created ---
class EnableOnPlayerLevel : public Component {
 public:
  int MinLevel = 1;
  Ref<Object> Target;  // is switched on or off; none: its own object

  static void Describe(Type<EnableOnPlayerLevel>& type);

 protected:
  void OnCreate() override;
};

// --- by missions ---
// As it is now; it tells of changes while it is enabled.
class Condition_IsMissionComplete : public SceneCondition {
 public:
  Ref<MissionSO> Mission;
  int LevelIndex = -1;  // from 0 on: only that level of it

  bool IsComplete() const override;

  static void Describe(Type<Condition_IsMissionComplete>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnMissionChanged(MissionSO* mission);
  void OnLevelChanged(MissionSO* mission, int levelIndex);
};

// As it was when it was created.
class MissionsSnapshot : public SceneCondition {
 public:
  SceneEvent<> CompleteEvent, UnCompleteEvent;

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<MissionsSnapshot>& type);

 protected:
  void OnCreate() override;
  virtual bool Holds() const = 0;

 private:
  bool _isComplete = false;
};

class EnableIsMissionComplete : public MissionsSnapshot {
 public:
  Ref<MissionSO> Mission;
  int LevelIndex = -1;  // from 0 on: only that level of it

  static void Describe(Type<EnableIsMissionComplete>& type);

 protected:
  bool Holds() const override;
};

class EnableIsMissionsComplete : public MissionsSnapshot {
 public:
  std::vector<Ref<MissionSO>> Missions;  // all of them, which holds for none too

  static void Describe(Type<EnableIsMissionsComplete>& type);

 protected:
  bool Holds() const override;
};
