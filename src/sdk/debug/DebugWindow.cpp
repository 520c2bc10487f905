/*
 * Runs the parts of the debug window: rows of tab buttons, the pages behind them and the folding
 * sections on the pages. A click on a tab button travels through its Clicked event to the row that
 * made it, which has TSSDKDebug open the tab and then moves the highlight. Pages make their
 * sections from a template, by name, and a section folds by fixing the height of its container.
 */
#include "sdk/debug/DebugWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "sdk/debug/TSSDKDebug.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace TessaroSDK::Module::Debug {

// --- DebugCoreView ---
void DebugCoreView::OnCreate() {
  Self()->KeepAcrossScenes();
  _closeButton->Click.Add(this, [] { TSSDKDebug::Instance().SetDebugActive(false); });
}

void DebugCoreView::Describe(Type<DebugCoreView>& type) {
  type.Field("_mainCanvas", &DebugCoreView::_mainCanvas);
  type.Field("_tabsParent", &DebugCoreView::_tabsParent);
  type.Field("_contentParent", &DebugCoreView::_contentParent);
  type.Field("_closeButton", &DebugCoreView::_closeButton);
}

// --- ContentSection ---
void ContentSection::Init(const std::string& label) {
  Self()->Name = label;
  _label->SetText(label);
}

void ContentSection::OnCreate() {
  _foldButton->Click.Add(this, [this] { SetFolding(!_isFolded); });
}

Object* ContentSection::Container() const { return _container->Self(); }

void ContentSection::SetFolding(bool folded) {
  _isFolded = folded;
  // The sign shows what the next click will do, so a folded section has a plus.
  _foldSignField->Value = folded ? '+' : '-';
  // Stops a resize that may still be waiting for its frame, so that two quick clicks don't leave
  // two routines working on one container.
  StopRoutine(_resizing);
  _resizing = StartRoutine(Resize());
}

// Sets the flag besides folding, because OnValidate ors it into _isFolded: whenever that runs, the
// section is folded again, even if it was opened meanwhile.
void ContentSection::SetFoldedByDefault() {
  _isShouldBeFoldedByDefault = true;
  SetFolding(true);
}

// While open, the fitter sets the container's height; folded, it is turned off so that
// FoldedHeight can hold. The fixed height is set a frame later, and the parent is rebuilt last so
// that its layout takes in the new height.
Routine ContentSection::Resize() {
  _contentSizeFitter->SetEnabled(!_isFolded);
  engine::Ui::ForceRebuildImmediate(_container.Get());
  co_await NextFrame();
  if (_isFolded) _container->SetHeight(FoldedHeight);
  engine::Ui::ForceRebuildImmediate(engine::RectTransform::Of(Self()->Parent()));
}

void ContentSection::UpdateElements() {
  for (auto* element : Container()->GetAllInChildren<DebugObjectWithStateUpdate>(true)) element->RunActivityCheck();
}

void ContentSection::Describe(Type<ContentSection>& type) {
  type.Field("_label", &ContentSection::_label);
  type.Field("_container", &ContentSection::_container);
  type.Field("_foldButton", &ContentSection::_foldButton);
  type.Field("_foldSignField", &ContentSection::_foldSignField);
  type.Field("_contentSizeFitter", &ContentSection::_contentSizeFitter);
  type.Field("_isFolded", &ContentSection::_isFolded);
  type.Field("_isShouldBeFoldedByDefault", &ContentSection::_isShouldBeFoldedByDefault);
}

namespace DebugCore {

// --- TabView ---
void TabView::Init(const Debug::Tab& tab) {
  // Keeps the address and no copy, so the tab must outlive this view. Sub-tabs are held by
  // unique_ptr, so their addresses stay the same when the list grows.
  _tab = &tab;
  Self()->Name = tab.Label;
  _tabLabel->SetText(tab.Label);
}

void TabView::SetHighlighted(bool highlighted) {
  _background->Color = highlighted ? _active : _inactive;
  _tabLabel->Color = highlighted ? _activeLabel : _inactiveLabel;
}

void TabView::OnEnable() {
  // Added at each enable and removed at each disable, so that a row shown again doesn't raise
  // Clicked twice for one click.
  _click = _button->Click.Add(this, [this] { Clicked.Raise(*_tab); });
}

void TabView::OnDisable() {
  if (_button) _button->Click.Remove(_click);
}

void TabView::Describe(Type<TabView>& type) {
  type.Field("_button", &TabView::_button);
  type.Field("_tabLabel", &TabView::_tabLabel);
  type.Field("_background", &TabView::_background);
  type.Field("_active", &TabView::_active);
  type.Field("_inactive", &TabView::_inactive);
  type.Field("_activeLabel", &TabView::_activeLabel);
  type.Field("_inactiveLabel", &TabView::_inactiveLabel);
}

// --- DebugTabContent ---
ContentSection* DebugTabContent::AddSection(const std::string& name, const ContentSection* sectionTemplate) {
  // The index makes an empty entry for a new name, and the reference lets the branch below fill it
  // in place.
  Ref<ContentSection>& section = ContentSections[name];
  if (section) {
    Tessaro::Logger().LogWarning("Section with label " + name + " already exists");
  } else {
    section = Object::Instantiate(sectionTemplate, _contentParent.Get());
    section->Init(name);
  }
  return section.Get();
}

void DebugTabContent::Describe(Type<DebugTabContent>& type) {
  type.Field("_contentParent", &DebugTabContent::_contentParent);
}

}  // namespace DebugCore

// --- DebugTabPanel ---
void DebugTabPanel::Init(const Tab& parent, DebugCore::TabView* tabTemplate) {
  Self()->Name = parent.Label + "Panel";
  Parent = &parent;
  _tabTemplate = tabTemplate;
}

void DebugTabPanel::AddTab(const Tab& tab) {
  DebugCore::TabView* view = Object::Instantiate(_tabTemplate.Get(), Self());
  view->Init(tab);
  view->Clicked.Add(this, &DebugTabPanel::OnTabClicked);
  _tabs.push_back(view);
}

// An empty label, which OpenTab passes for the last step of a path, matches no named tab and so
// clears the whole row.
void DebugTabPanel::SetTabActive(const std::string& label) {
  for (const Ref<DebugCore::TabView>& view : _tabs) view->SetHighlighted(view->Tab().Label == label);
}

void DebugTabPanel::OnTabClicked(const Tab& tab) {
  TSSDKDebug::Instance().OpenTab(tab.Label);
  // Also reached when OpenTab returns early because the tab is open already.
  SetTabActive(tab.Label);
}

}  // namespace TessaroSDK::Module::Debug
