#pragma once

#include "menus/selection/SelectableObject.h"
#include "missions/campaign/LocationsDataSO.h"

class ActiveStateSwitcher;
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
  Ref<engine::Text> NameView;  // of the level that comes next, as its card says; may be none
  Ref<engine::Image> ProgressBarView;
  Ref<engine::Text> ProgressTextView;    // "2/5"; a complete mission of several levels goes on for ever, and says so
  float CompletedProgressTextScale = 2;  // of that sign
  // Its levels' places on the map, beside it, in their order; may be empty. It stands on that of the level that comes
  // next, and tells each its state: "next", "won" or "ahead".
  std::vector<Ref<ActiveStateSwitcher>> Stations;
  Ref<LocationSO> Location;  // set by Init

  virtual bool IsComplete() const;
  virtual void Init(LocationSO* location, MissionSO* mission);
  virtual bool IsAvailable() const;
  virtual void OnClick() {}
  virtual void UpdateState();
  std::string AboutStation(int index) const;  // why its level can't be played now

  // For the console.
  void CompliteAll();
  void UnCompliteAll();

  static void Describe(Type<LevelMapPoint>& type);

 private:
  void DrawProgress();
  void DrawStations();
};
