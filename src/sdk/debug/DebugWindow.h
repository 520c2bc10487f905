#pragma once

#include <map>

#include "Common.h"

namespace engine {
class Button;
class Canvas;
class ContentSizeFitter;
class Image;
class RectTransform;
class Text;
}  // namespace engine

// What the debug panel's window is made of: rows of tabs, a page for each leaf tab, and sections on the pages.
namespace TessaroSDK::Module::Debug {

class DebugTabPanel;

struct Tab {
  std::string Label;
  Ref<DebugTabPanel> Panel;  // shows its button; none for the root
  std::vector<std::unique_ptr<Tab>> SubTabs;
};

// The window. It lives through changes of scene.
class DebugCoreView : public Component {
 public:
  Object* TabsParent() const { return _tabsParent.Get(); }
  Object* ContentParent() const { return _contentParent.Get(); }

  static void Describe(Type<DebugCoreView>& type);

 protected:
  void OnCreate() override;

 private:
  Ref<engine::Canvas> _mainCanvas;
  Ref<Object> _tabsParent, _contentParent;
  Ref<engine::Button> _closeButton;
};

// A heading that folds the rows below it away.
class ContentSection : public Component {
 public:
  static constexpr float FoldedHeight = 100;

  void Init(const std::string& label);
  Object* Container() const;  // of its rows
  void SetFolding(bool folded);
  void SetFoldedByDefault();
  void UpdateElements();  // runs each row's activity check

  static void Describe(Type<ContentSection>& type);

 protected:
  void OnValidate() override { _isFolded |= _isShouldBeFoldedByDefault; }
  void OnCreate() override;
  void OnEnable() override { SetFolding(_isFolded); }

 private:
  Routine Resize();

  Ref<engine::Text> _label, _foldSignField;
  Ref<engine::RectTransform> _container;
  Ref<engine::Button> _foldButton;
  Ref<engine::ContentSizeFitter> _contentSizeFitter;  // the container's
  bool _isFolded = false, _isShouldBeFoldedByDefault = false;
  RoutineHandle _resizing;
};

namespace DebugCore {

// A tab's button.
class TabView : public Component {
 public:
  Event<const Debug::Tab&> Clicked;

  void Init(const Debug::Tab& tab);
  const Debug::Tab& Tab() const { return *_tab; }
  void SetHighlighted(bool highlighted);

  static void Describe(Type<TabView>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  Ref<engine::Button> _button;
  Ref<engine::Text> _tabLabel;
  Ref<engine::Image> _background;
  Color _active, _inactive;            // of the background
  Color _activeLabel, _inactiveLabel;  // of the word on it
  const Debug::Tab* _tab = nullptr;
  int _click = 0;  // its listener
};

// A leaf tab's page. Content knows classes by their last name, and the game's menus have a TabContent.
class DebugTabContent : public Component {
 public:
  std::map<std::string, Ref<ContentSection>> ContentSections;  // by name

  // Where there is one of that name already, it logs a warning and gives that.
  ContentSection* AddSection(const std::string& name, const ContentSection* sectionTemplate);

  static void Describe(Type<DebugTabContent>& type);

 private:
  Ref<Object> _contentParent;
};

}  // namespace DebugCore

// One row of tabs.
class DebugTabPanel : public Component {
 public:
  const Tab* Parent = nullptr;  // whose sub-tabs it shows

  void Init(const Tab& parent, DebugCore::TabView* tabTemplate);
  void AddTab(const Tab& tab);
  void SetTabActive(const std::string& label);  // highlights that one alone

 private:
  void OnTabClicked(const Tab& tab);

  std::vector<Ref<DebugCore::TabView>> _tabs;
  Ref<DebugCore::TabView> _tabTemplate;
};

}  // namespace TessaroSDK::Module::Debug
