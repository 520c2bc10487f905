#pragma once

#include "Common.h"

class LocationAreaBounds;

// What the areas of every LocationAreaController look for, while it is enabled.
class LocationAreaTrackable : public Component {
 public:
  Vec3 Position;  // in the world, as of this frame

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override { UpdatePosition(); }
  virtual void UpdatePosition() { Position = Self()->Position(); }
};

// Tells when the first trackable comes into one of the areas below it, and when the last has left them.
class LocationAreaController : public Component {
 public:
  struct AreaData {
    bool IsActive = false;
    Bounds Container;
  };

  float CheckEverySeconds = 1;                 // game time
  SceneEvent<bool> ContainedStateUpdateEvent;  // before each of the other two
  SceneEvent<> EnterEvent, ExitEvent;
  bool IsContainedAnyTracker = false;  // as of the last check; for reading only

  static void AddTracker(LocationAreaTrackable* tracker);
  static void RemoveTracker(LocationAreaTrackable* tracker);

  static void Describe(Type<LocationAreaController>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  bool ContainsAnyTracker() const;

  static inline std::vector<Ref<LocationAreaTrackable>> _trackers;
  std::vector<Ref<LocationAreaBounds>> _areas;
  double _nextCheckTime = 0;
};

// One area: a box along the world's axes, around where its object stands when it wakes. It counts while it is enabled.
class LocationAreaBounds : public Component {
 public:
  Vec3 Size{1, 1, 1};  // metres

  const LocationAreaController::AreaData& GetData() const { return _areaData; }

  static void Describe(Type<LocationAreaBounds>& type) { type.Field("Size", &LocationAreaBounds::Size); }

 protected:
  void OnCreate() override;
  void OnEnable() override { _areaData.IsActive = true; }
  void OnDisable() override { _areaData.IsActive = false; }

 private:
  LocationAreaController::AreaData _areaData;
};
