#pragma once

#include "Common.h"

class DailyMissionItemView;
class DailyMissionsManager;
namespace engine {
class Text;
}

// A row for each of the day's missions, and the time until new ones come. It is given its manager before it is shown.
class DailyMissionsScreen : public Component {
 public:
  Ref<Object> ItemsContent;
  Ref<DailyMissionItemView> ItemViewTemplate;
  Ref<engine::Text> TimeView;  // "RESETS IN 05:07:09"

  void Init(DailyMissionsManager* manager);
  const std::vector<Ref<DailyMissionItemView>>& ItemViews() const { return _itemViews; }

  static void Describe(Type<DailyMissionsScreen>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;

 private:
  void UpdateView();
  void Rebuild();
  void OnClaim(int index);

  Ref<DailyMissionsManager> _manager;
  std::vector<Ref<DailyMissionItemView>> _itemViews;
  int64_t _shownSeconds = -1;
};

// Shows the player's daily missions in a dialog of their own, one at a time.
class DailyMissionsOpener : public Component {
 public:
  AssetReference PopupReference;  // with a DailyMissionsScreen in it

  void Open();

  static void Describe(Type<DailyMissionsOpener>& type);

 private:
  bool _opened = false;
};

// Keeps a badge lit for each mission that waits to be claimed. The manager's events are bound to it.
class DailyMissionsNotificator : public Component {
 public:
  std::string NotifyPath = "daily_missions";  // a mission's badge lies below it, by its key

  void OnMissionComplete(std::string_view missionKey);
  void OnRewardTake(std::string_view missionKey);
  void OnRefresh();

  static void Describe(Type<DailyMissionsNotificator>& type);
};
