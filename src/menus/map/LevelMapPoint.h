#pragma once

#include "menus/selection/SelectableObject.h"
#include "missions/campaign/LocationsDataSO.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A mission on its location's map: locked, under way or complete. Bind its button to Select.
class LevelMapPoint : public SelectableObject {
 public:
  Ref<MissionSO> Mission;
  std::vector<Ref<LevelMapPoint>> ActivateIsComplete;  // it is locked until their missions are complete
  Ref<Object> Active, Locked, ProgressRoot;
  Ref<engine::Image> ProgressBarView;
  Ref<engine::Text> ProgressTextView;    // "2/5"; a complete mission of several levels goes on for ever, and says so
  float CompletedProgressTextScale = 2;  // of that sign
  Ref<LocationSO> Location;              // set by Init

  virtual bool IsComplete() const;
  virtual void Init(LocationSO* location, MissionSO* mission);
  virtual bool IsAvailable() const;
  virtual void OnClick() {}
  virtual void UpdateState();

  // For the console.
  void CompliteAll();
  void UnCompliteAll();

  static void Describe(Type<LevelMapPoint>& type);

 private:
  void DrawProgress();
};
