#pragma once

#include "sdk/debug/DebugBuilder.h"

namespace TessaroSDK::Module::Debug {

// The SDK's debug panel: a window of tabs (DebugConfig.cpp names them) that a floating widget opens. Modules add rows
// to its pages, as a rule from a registrar (DebugModule.h):
//
//   panel.CreateStatus({"Advertising", "Loaded", "Banner"}, false, IsActive, HasBanner, false);
//
// It is built when it is first asked for. Without its templates every call does nothing.
class TSSDKDebug {
 public:
  static constexpr float UpdateInterval = 0.5f;  // real seconds
  static TSSDKDebug& Instance();

  Object* DebugObject() const;             // the window
  void SetDebugActive(bool active);        // shows or hides that
  void OpenTab(const std::string& label);  // a group opens its first leaf; an unknown label changes nothing
  void UpdateTab(const std::string& tab);  // runs the activity checks of all its rows
  void SetSectionFoldedByDefault(const std::string& tab, const std::string& section);

  // Where a row goes. A section is made with its first row; a tab without a page logs an error and gets no row.
  struct Address {
    std::string Tab, Section, Label;
  };

  // Rows that follow the game. While one is shown and its update check says so, its activity check is run: every frame
  // or every UpdateInterval. Checks may be empty.
  void CreateButton(const Address& at, Check updateCheck, Check activityCheck, std::function<void()> action,
                    bool everyFrame);
  void CreateSlider(const Address& at, const SliderSetup& setup, Check updateCheck, Check activityCheck,
                    std::function<void(float)> action, bool everyFrame);
  void CreateInfo(const Address& at, std::function<std::string()> info, Check updateCheck, bool everyFrame);
  void CreateToggle(const Address& at, bool state, Check updateCheck, Check activityCheck,
                    std::function<void(bool)> action, bool everyFrame);
  void CreateStatus(const Address& at, bool state, Check updateCheck, Check activityCheck, bool everyFrame);

  // Rows that are told when to look: calling the result runs the activity check. It is empty when no row was made.
  using UpdateAction = std::function<void()>;
  UpdateAction CreateButton(const Address& at, Check activityCheck, std::function<void()> action);
  UpdateAction CreateSlider(const Address& at, const SliderSetup& setup, Check activityCheck,
                            std::function<void(float)> action);
  UpdateAction CreateInfo(const Address& at, std::function<std::string()> info);
  UpdateAction CreateToggle(const Address& at, bool state, Check activityCheck, std::function<void(bool)> action);
  UpdateAction CreateStatus(const Address& at, bool state, Check activityCheck);

  void CreateInfo(const Address& at, std::string text);
  void CreateDropdown(const Address& at, const std::vector<std::string>& options, int index,
                      std::function<void(int)> action);
  void CreateInputField(const Address& at, const std::string& text, std::function<void(std::string)> action);

 private:
  using Elements = std::vector<Ref<DebugObjectWithStateUpdate>>;

  TSSDKDebug() = default;
  void Build();
  DebugCore::DebugTabContent* PageOf(const std::string& tab);
  Object* GetContainerForElement(const std::string& tab, const std::string& section);
  template <class T, class... A>
  T* Create(Ref<T> DebugObjects::*kind, const Address& at, A&&... arguments);
  UpdateAction Follow(DebugObjectWithStateUpdate* element, Check activityCheck, Check updateCheck = nullptr,
                      bool everyFrame = false);
  static Routine Refresh(Elements& elements, float interval);

  DebugConfig _debugConfig;
  Ref<DebugObjects> _debugObjects;
  DebugBuilder _debugBuilder;
  Elements _objectsToUpdateEveryFrame, _objectsToUpdateEveryInterval;
  std::string _activeTab = "None";
};

}  // namespace TessaroSDK::Module::Debug
