/*
 * Joins buttons and pages through shared tab entries. A click carries the button's entry to the
 * menu, which hides the selected entry and shows the new one; the entry's two events pass that on
 * to the button and page that subscribed in their Init. The menu keeps its entries alive through
 * _tabs, while buttons and pages only hold a Ref. AddTab must come first, because it links the
 * entry to its menu and the click to its handler.
 */
#include "core/screens/TabMenu.h"

namespace Vask::TabMenu {

// --- an entry --------------------------------------------------------------------------------------------------------
void TabEntry::Authored::Describe(Type<Authored>& type) {
  type.Field("Button", &Authored::Button);
  type.Field("Content", &Authored::Content);
}

int TabEntry::GetIndex() const { return Menu ? Menu->GetTabIndex(this) : -1; }

void TabEntry::Show() {
  IsShowed = true;
  ShowEvent.Raise();
}

void TabEntry::Hide() {
  IsShowed = false;
  HideEvent.Raise();
}

void TabEntry::Remove() {
  // The button may outlive its entry, so its click must not lead back to the menu. Hide then gives
  // button and page their unselected state, even if the tab wasn't the selected one.
  if (Button) Button->ClickEvent.Clear();
  Hide();
}

// --- its button ------------------------------------------------------------------------------------------------------
void TabButton::Describe(Type<TabButton>& type) {
  type.Field("CallClickIsSelected", &TabButton::CallClickIsSelected);
  type.Field("IsLocked", &TabButton::IsLocked);
  type.Field("ClickEvent", &TabButton::ClickEvent);
  type.Operation("Click", &TabButton::Click);
  type.Operation("SetLocked", &TabButton::SetLocked);
}

void TabButton::Init(TabEntry* tabEntry) {
  GetEntry = tabEntry;
  tabEntry->ShowEvent.Add(this, &TabButton::Show);
  tabEntry->HideEvent.Add(this, &TabButton::Hide);
  OnInited();
}

void TabButton::Click() {
  // The lock isn't checked here: a locked button still raises the event, and the menu refuses the
  // selection.
  if (CallClickIsSelected || !IsSelected) ClickEvent.Raise(GetEntry.Get());
}

void TabButton::SetLocked(bool locked) {
  // The exchange hands back the old value, so the look is renewed only on a real change.
  if (std::exchange(IsLocked, locked) != locked) OnStateUpdate();
}

void TabButton::SetState(bool selected) {
  if (std::exchange(IsSelected, selected) != selected) OnStateUpdate();
}

void TabButtonView::Describe(Type<TabButtonView>& type) {
  type.Base<TabButton>();
  type.Field("IconView", &TabButtonView::IconView);
  type.Field("NameView", &TabButtonView::NameView);
  type.Field("Normal", &TabButtonView::Normal);
  type.Field("Active", &TabButtonView::Active);
  type.Field("Locked", &TabButtonView::Locked);
}

void TabButtonView::OnStateUpdate() {
  // The lock wins over the selection: a tab that is both selected and locked shows Locked alone.
  if (Normal) Normal->SetActive(!IsSelected && !IsLocked);
  if (Active) Active->SetActive(IsSelected && !IsLocked);
  if (Locked) Locked->SetActive(IsLocked);
}

// --- its page --------------------------------------------------------------------------------------------------------
void TabContent::Describe(Type<TabContent>& type) {
  type.Field("ShowEvent", &TabContent::ShowEvent);
  type.Field("HideEvent", &TabContent::HideEvent);
  type.Operation("ShowTab", &TabContent::ShowTab);
}

void TabContent::Init(TabEntry* tabEntry) {
  GetTabEntry = tabEntry;
  tabEntry->ShowEvent.Add(this, &TabContent::Show);
  tabEntry->HideEvent.Add(this, &TabContent::Hide);
  OnInited();
}

// Needs a page that AddTab has taken up; before that there is no entry to go through.
void TabContent::ShowTab() { GetTabEntry->Menu->SelectTab(GetTabEntry->GetIndex()); }

void TabContent::Show() {
  OnShow();
  ShowEvent.Raise();
}

void TabContent::Hide() {
  OnHide();
  HideEvent.Raise();
}

void TabUIScreen::Describe(Type<TabUIScreen>& type) {
  type.Base<TabContent>();
  type.Field("HideOnInit", &TabUIScreen::HideOnInit);
  type.Field("CallDeactive", &TabUIScreen::CallDeactive);
}

void TabUIScreen::OnInited() {
  if (HideOnInit) View().Hide(true);
}

void TabUIScreen::OnShow() { View().Show(); }

void TabUIScreen::OnHide() {
  // Without CallDeactive the view stays as it is until another one is shown through its
  // controller.
  if (CallDeactive) View().Hide(true);
}

// --- the menu --------------------------------------------------------------------------------------------------------
void TabMenu::Describe(Type<TabMenu>& type) {
  type.Field("InitTabIndex", &TabMenu::InitTabIndex);
  type.Field("DefaultTabIndex", &TabMenu::DefaultTabIndex);
  type.Field("PreInitTabs", &TabMenu::PreInitTabs);
  type.Field("TabsRoot", &TabMenu::TabsRoot);
  type.Field("ContentRoot", &TabMenu::ContentRoot);
  type.Field("SelectEvent", &TabMenu::SelectEvent);
  type.Operation("SelectTab", &TabMenu::SelectTab);
  type.Operation("SelectDefaultTab", &TabMenu::SelectDefaultTab);
}

void TabMenu::Init() {
  // Set before the tabs are added, since SelectTab below calls Init again and must find it done.
  if (std::exchange(_inted, true)) return;
  for (const TabEntry::Authored& tab : PreInitTabs)
    AddTab(std::make_shared<TabEntry>(tab.Button.Get(), tab.Content.Get()));
  if (InitTabIndex >= 0) SelectTab(InitTabIndex);
}

void TabMenu::AddTab(std::shared_ptr<TabEntry> tabEntry) {
  _tabs.push_back(tabEntry);
  // Listed and linked before the button's Init, so that its OnInited can already ask for its
  // index.
  tabEntry->Menu = this;
  if (tabEntry->Button) {
    tabEntry->Button->Init(tabEntry.get());
    tabEntry->Button->ClickEvent.Add(this, &TabMenu::OnTabClick);
  }
  if (tabEntry->Content) tabEntry->Content->Init(tabEntry.get());
}

void TabMenu::SelectTab(int index) {
  Init();
  OnTabClick(GetTabEntry(index));
}

void TabMenu::OnTabClick(TabEntry* entry) {
  // Null passes on purpose and clears the selection: with three tabs, SelectTab(7) hides the
  // current one and selects none. A locked or already selected tab changes nothing.
  if (entry && ((entry->Button && entry->Button->IsLocked) || SelectedTab == entry)) return;
  Ref<TabEntry> next = entry;  // what is told to one may end another
  if (SelectedTab) SelectedTab->Hide();
  SelectedTab = next;
  // Also null when a listener of Hide has ended the entry.
  if (!next) return;
  next->Show();
  // Looked up after Show, so a listener that switched tabs meanwhile makes this the index selected
  // by then.
  SelectEvent.Raise(SelectedIndex());
}

int TabMenu::GetTabIndex(const TabEntry* tabEntry) const {
  for (size_t i = 0; i < _tabs.size(); ++i)
    if (_tabs[i].get() == tabEntry) return int(i);
  return -1;
}

TabEntry* TabMenu::GetTabEntry(int index) const {
  return index >= 0 && index < int(_tabs.size()) ? _tabs[size_t(index)].get() : nullptr;
}

void TabMenu::ClearTabs() {
  // Runs over a copy: listeners of Hide may change _tabs, and the copied pointers keep each entry
  // alive until the loop is done.
  for (const std::shared_ptr<TabEntry>& tab : std::vector(_tabs)) tab->Remove();
  _tabs.clear();
  SelectedTab = nullptr;
}

}  // namespace Vask::TabMenu
