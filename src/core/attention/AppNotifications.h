#pragma once

#include <map>
#include <set>

#include "Common.h"

// One place in the tree of badges: a part of a path such as "shop/weapons/akm".
class AppNotificationsNode : public engine::Referable {
 public:
  std::string Key;
  AppNotificationsNode* Parent = nullptr;  // null for the root
  std::map<std::string, std::unique_ptr<AppNotificationsNode>, std::less<>> Children;

  bool IsActive() const;  // itself or anything below
  std::string GetFullPath() const;
  bool GetSelfState() const { return _selfState; }
  void SetSelfState(bool state);
  void SetStateWithoutNotify(bool state) { _selfState = state; }
  void RecalculateUp();  // tells those upwards that went off

  Event<> StateChangedEvent;

 private:
  void NotifyStateChanged();
  void TryCollapseUpward();

  bool _selfState = false;
};

// What is new to the player, by paths: a badge at "shop" shows as long as anything below it is new. Letter case and
// blanks around a path don't matter. What is on is remembered.
//
//   AppNotifications::Instance->Show("new_weapon/main/akm");
class AppNotifications : public Component {
 public:
  static constexpr char PathSplitter = '/';
  static constexpr std::string_view SaveKey = "AppNotificationsData";
  static Ref<AppNotifications> Instance;

  void Show(std::string_view path);
  void Hide(std::string_view path);           // only this one; what lies below stays
  void HideRecursive(std::string_view path);  // and all below
  bool IsActive(std::string_view path) { return GetOrCreateNode(path)->IsActive(); }
  void ClearAllNodes();  // every node ends: views must bind themselves again

  AppNotificationsNode* GetOrCreateNode(std::string_view path);
  bool TryGetNode(std::string_view path, AppNotificationsNode*& node);  // an empty path is the root
  void LogActiveNotifications() const;

  static void Describe(Type<AppNotifications>& type);

 protected:
  void OnCreate() override;

 private:
  void Load();
  void Save() const;

  std::unique_ptr<AppNotificationsNode> _root = std::make_unique<AppNotificationsNode>();
  std::set<std::string, std::less<>> _paths;  // those that are on
};
