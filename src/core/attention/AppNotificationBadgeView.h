#pragma once

#include "core/attention/AppNotifications.h"

namespace engine {
class RectTransform;
}

// Shows its mark while something at one of its paths is new.
class AppNotificationBadgeView : public Component {
 public:
  std::vector<std::string> Paths;
  bool InitOnStart = true;  // binds itself to Paths
  Ref<Object> Mark;
  bool HoldMarkUntilDisable = false;  // a mark that Hide puts out stays until the view is off

  void SetPath(const std::vector<std::string>& paths);
  bool Inited() const { return _inited; }
  bool IsShowed() const { return _isShowed; }
  bool IsActive() const;
  void Hide();  // the player has seen it
  void HoldMarkReset() { _holdMark = _holdMarkTrigger = false; }

  static void Describe(Type<AppNotificationBadgeView>& type);

 protected:
  void OnStart() override;
  void OnDisable() override;
  void OnDestroy() override { Unbind(); }

 private:
  void Unbind();
  void OnStateUpdate();
  void ShowMark(bool shown);

  std::vector<Ref<AppNotificationsNode>> _nodes;
  bool _inited = false, _isShowed = false, _holdMark = false, _holdMarkTrigger = false;
};

// Puts a path out once the player has seen what it stands for: when it is opened, scrolled into sight, or closed again.
class AppNotificationsCleaner : public Component {
 public:
  std::string Path;  // counts when Bage is none
  Ref<AppNotificationBadgeView> Bage;
  bool AutoHide = true;
  bool DetectScreenContain = false;              // only once it was in sight
  Ref<engine::RectTransform> ScreenContainArea;  // none: the screen's height
  bool RemoveOnDisable = false;                  // not before it is switched off

  void Hide();

  static void Describe(Type<AppNotificationsCleaner>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;

 private:
  bool InSight() const;

  bool _viewDetected = false;
};
