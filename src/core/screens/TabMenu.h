#pragma once

#include "core/screens/UIScreenView.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace Vask::TabMenu {

class TabButton;
class TabContent;
class TabMenu;

// One tab: a button and its page. Either may be none.
class TabEntry : public engine::Referable {
 public:
  Ref<TabMenu> Menu;
  Ref<TabButton> Button;
  Ref<TabContent> Content;
  bool IsShowed = false;
  Event<> ShowEvent, HideEvent;

  TabEntry(TabButton* button, TabContent* content) : Button(button), Content(content) {}
  int GetIndex() const;
  void Show();
  void Hide();
  void Remove();

  // How scenes list tabs.
  struct Authored {
    Ref<TabButton> Button;
    Ref<TabContent> Content;
    static void Describe(Type<Authored>& type);
  };
};

// What the player taps. The press of a Button is bound to Click in the scene.
class TabButton : public Component {
 public:
  Ref<TabEntry> GetEntry;           // none before its menu took it up
  bool CallClickIsSelected = true;  // ClickEvent also comes when its tab is selected already
  bool IsSelected = false, IsLocked = false;
  SceneEvent<TabEntry*> ClickEvent;

  void Init(TabEntry* tabEntry);
  void Click();
  void SetLocked(bool locked);  // a locked tab can't be selected
  void Show() { SetState(true); }
  void Hide() { SetState(false); }
  void SetState(bool selected);
  int GetTabIndex() const { return GetEntry ? GetEntry->GetIndex() : -1; }

  static void Describe(Type<TabButton>& type);

 protected:
  virtual void OnInited() = 0;
  virtual void OnStateUpdate() = 0;
};

// Shows one of three looks.
class TabButtonView : public TabButton {
 public:
  Ref<engine::Image> IconView;
  Ref<engine::Text> NameView;
  Ref<Object> Normal, Active, Locked;

  static void Describe(Type<TabButtonView>& type);

 protected:
  void OnInited() override { OnStateUpdate(); }
  void OnStateUpdate() override;
};

// A page: its object is on while its tab is selected.
class TabContent : public Component {
 public:
  Ref<TabEntry> GetTabEntry;
  SceneEvent<> ShowEvent, HideEvent;

  void Init(TabEntry* tabEntry);
  void ShowTab();  // selects its own tab
  void Show();
  void Hide();

  static void Describe(Type<TabContent>& type);

 protected:
  virtual void OnInited() { Self()->SetActive(false); }
  virtual void OnShow() { Self()->SetActive(true); }
  virtual void OnHide() { Self()->SetActive(false); }
};

// A page that is a screen view too: tabs change with the views' transitions.
class TabUIScreen : public TabContent {
 public:
  bool HideOnInit = true;
  bool CallDeactive = false;  // the view hides by itself; else the next page's view replaces it

  static void Describe(Type<TabUIScreen>& type);

 protected:
  void OnInited() override;
  void OnShow() override;
  void OnHide() override;

 private:
  UISystem::UIScreenView& View() const { return *Ref<UISystem::UIScreenView>(Get<UISystem::UIScreenView>()); }
};

// A row of tabs, of which one or none is selected.
//
//   { "type": "TabMenu", "InitTabIndex": 0, "PreInitTabs": [ { "Button": "Tabs/Map", "Content": "Pages/Map" }, ... ] }
class TabMenu : public Component {
 public:
  Ref<TabEntry> SelectedTab;
  int InitTabIndex = -1;     // selected at the beginning; below 0: none
  int DefaultTabIndex = -1;  // for SelectDefaultTab; -1: none
  std::vector<TabEntry::Authored> PreInitTabs;
  Ref<engine::RectTransform> TabsRoot, ContentRoot;
  SceneEvent<int> SelectEvent;  // the new tab's index

  void Init();  // once; everything below does it when it is due
  void AddTab(std::shared_ptr<TabEntry> tabEntry);
  void SelectTab(int index);  // none when there is no such tab
  void SelectDefaultTab() { SelectTab(DefaultTabIndex); }
  int GetTabIndex(const TabEntry* tabEntry) const;  // -1 when it isn't here
  TabEntry* GetTabEntry(int index) const;           // null when there is none
  int SelectedIndex() const { return GetTabIndex(SelectedTab.Get()); }
  void ClearTabs();

  static void Describe(Type<TabMenu>& type);

 protected:
  void OnCreate() override { Init(); }

 private:
  void OnTabClick(TabEntry* entry);

  std::vector<std::shared_ptr<TabEntry>> _tabs;
  bool _inted = false;
};

}  // namespace Vask::TabMenu
