/*
 * Builds the debug panel on first use, switches between its pages and adds rows to them. A row is
 * made by Create, which finds or makes its section and instantiates a template there; rows with
 * checks then pass through Follow, which hands the checks over and may put the row in one of two
 * lists. Two routines started by Build walk those lists, one every frame and one every
 * UpdateInterval. Where the window is missing, opening a tab or adding a row does nothing.
 */
#include "sdk/debug/TSSDKDebug.h"

#include "sdk/debug/DebugModule.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

namespace TessaroSDK::Module::Debug {

// The activity check of info rows, which take none from their caller.
static bool Always() { return true; }

TSSDKDebug& TSSDKDebug::Instance() {
  static TSSDKDebug* instance = nullptr;
  if (!instance) {
    // Assigned before Build runs, so that code called from Build that asks for the instance gets
    // this one and doesn't start a second build.
    instance = new TSSDKDebug;
    instance->Build();
  }
  return *instance;
}

void TSSDKDebug::Build() {
  const std::string key = format("sdk/{}", DebugConstants::DebugObjectsResourcesPath);
  if (engine::Assets::Exists(engine::IdOf<DebugObjects>(), key))
    _debugObjects = engine::Assets::Load<DebugObjects>(key);
  if (!_debugObjects)
    return Tessaro::Logger().LogError(
        format("No debug objects in resources {}", DebugConstants::DebugObjectsResourcesPath));
  Tessaro::Instance();  // it makes the runner, and what knows the safe area
  _debugBuilder.BuildMenu(_debugConfig, *_debugObjects);
  // Needs the levels and pages that BuildMenu made. Choosing a page before the window is hidden
  // means that one is already open when it is first shown.
  OpenTab("Modules");
  SetDebugActive(false);
  auto* runner = Tessaro::ServiceLocator().Resolve<IRoutineRunner>();
  // The routine keeps a reference to the list for good, which holds because the instance is never
  // deleted.
  runner->Run(Refresh(_objectsToUpdateEveryFrame, 0));
  runner->Run(Refresh(_objectsToUpdateEveryInterval, UpdateInterval));
}

Routine TSSDKDebug::Refresh(Elements& elements, float interval) {
  while (true) {
    co_await RealSeconds(interval);
    // Rows that are gone are dropped before the walk and not during it, so no index shifts under
    // the loop.
    std::erase_if(elements, [](const auto& element) { return !element; });
    // Goes by index and reads the size each time, since an added row can move the vector's storage
    // and would break iterators. The try is inside the loop, so one failing row is logged and the
    // rest still run.
    for (size_t i = 0; i < elements.size(); ++i) try {  // a check may add rows
        if (elements[i]) elements[i]->Refresh();
      } catch (...) {
        Log::Caught(elements[i].Get());
      }
  }
}

// --- the window ---
Object* TSSDKDebug::DebugObject() const { return _debugBuilder.CoreView ? _debugBuilder.CoreView->Self() : nullptr; }

void TSSDKDebug::SetDebugActive(bool active) {
  if (Object* window = DebugObject()) window->SetActive(active);
}

// The path runs from the root down to a leaf. With three labels, level 0 shows the row belonging
// to path[0] and highlights path[1], level 1 does so for path[1] and path[2], and level 2 hides
// its rows, as a leaf has none, before the break at depth 3. The break expects the levels in
// ascending order.
void TSSDKDebug::OpenTab(const std::string& label) {
  std::vector<std::string> path;
  if (!DebugObject() || label == _activeTab || !_debugConfig.TryGetPathToOption(label, path)) return;
  for (const auto& [level, panels] : _debugBuilder.TabLevels) {
    const auto depth = size_t(level);
    if (depth >= path.size()) break;
    for (const Ref<DebugTabPanel>& panel : panels) {
      const bool shown = panel->Parent->Label == path[depth];
      panel->Self()->SetActive(shown);
      if (shown) panel->SetTabActive(depth + 1 < path.size() ? path[depth + 1] : "");
    }
  }
  // Uses find because _activeTab starts as "None", which need not name a page. The old page is
  // hidden before the new one is shown: when a group leads back to the leaf that is already open,
  // both are the same page and it must end up visible.
  if (auto open = _debugBuilder.Content.find(_activeTab); open != _debugBuilder.Content.end())
    open->second->Self()->SetActive(false);
  _activeTab = path.back();
  // The last label of a path must have a page, since at throws for a missing key.
  _debugBuilder.Content.at(_activeTab)->Self()->SetActive(true);
}

// Gives null silently when there is no window, and with a logged error when the tab has no page,
// so callers can just return.
DebugCore::DebugTabContent* TSSDKDebug::PageOf(const std::string& tab) {
  if (!DebugObject()) return nullptr;
  if (auto found = _debugBuilder.Content.find(tab); found != _debugBuilder.Content.end()) return found->second.Get();
  Tessaro::Logger().LogError("No menu data for tab " + tab + "! Please check DebugConfig configuration");
  return nullptr;
}

void TSSDKDebug::UpdateTab(const std::string& tab) {
  if (DebugCore::DebugTabContent* page = PageOf(tab))
    for (const auto& [name, section] : page->ContentSections)
      if (section) section->UpdateElements();
}

void TSSDKDebug::SetSectionFoldedByDefault(const std::string& tab, const std::string& section) {
  DebugCore::DebugTabContent* page = PageOf(tab);
  if (!page) return;
  auto found = page->ContentSections.find(section);
  // A section exists only once its first row is made, so this has to be called after that.
  if (found != page->ContentSections.end() && found->second) found->second->SetFoldedByDefault();
  else Tessaro::Logger().LogError(format("No section {} in tab {}", section, tab));
}

// --- rows ---
Object* TSSDKDebug::GetContainerForElement(const std::string& tab, const std::string& section) {
  DebugCore::DebugTabContent* page = PageOf(tab);
  if (!page) return nullptr;
  auto found = page->ContentSections.find(section);
  // Looked up here first because AddSection logs a warning for a name it already has, which would
  // happen with every second row.
  if (found != page->ContentSections.end() && found->second) return found->second->Container();
  return page->AddSection(section, _debugObjects->Section.Get())->Container();
}

// The member pointer picks the template and fixes T: &DebugObjects::Button makes a button row. An
// empty label leaves the new object's name as it was, and without a container the result is null,
// which Follow accepts.
template <class T, class... A>
T* TSSDKDebug::Create(Ref<T> DebugObjects::*kind, const Address& at, A&&... arguments) {
  Object* container = GetContainerForElement(at.Tab, at.Section);
  if (!container) return nullptr;
  T* element = Object::Instantiate((*_debugObjects.*kind).Get(), container);
  if (!at.Label.empty()) element->Self()->Name = at.Label;
  element->Init(at.Label, std::forward<A>(arguments)...);
  return element;
}

// After the row's Init, so that a lamp shows what its check says and not its initial state.
TSSDKDebug::UpdateAction TSSDKDebug::Follow(DebugObjectWithStateUpdate* element, Check activityCheck, Check updateCheck,
                                            bool everyFrame) {
  // An empty function tells the caller that no row was made.
  if (!element) return nullptr;
  // Must come before the move below, which may leave updateCheck empty. A row without an update
  // check joins neither list.
  if (updateCheck) (everyFrame ? _objectsToUpdateEveryFrame : _objectsToUpdateEveryInterval).push_back(element);
  element->InitUpdate(std::move(updateCheck), std::move(activityCheck));
  // Holds a Ref and no bare pointer, so calling the action after the row has gone does nothing.
  return [row = Ref<DebugObjectWithStateUpdate>(element)] {
    if (row) row->RunActivityCheck();
  };
}

// Callers give the update check first, but Follow takes the activity check first. Both have the
// type Check, so the compiler won't notice a swap; the same goes for the overloads below.
void TSSDKDebug::CreateButton(const Address& at, Check updateCheck, Check activityCheck, std::function<void()> action,
                              bool everyFrame) {
  Follow(Create(&DebugObjects::Button, at, action), activityCheck, updateCheck, everyFrame);
}

void TSSDKDebug::CreateSlider(const Address& at, const SliderSetup& setup, Check updateCheck, Check activityCheck,
                              std::function<void(float)> action, bool everyFrame) {
  Follow(Create(&DebugObjects::Slider, at, setup, action), activityCheck, updateCheck, everyFrame);
}

void TSSDKDebug::CreateInfo(const Address& at, std::function<std::string()> info, Check updateCheck, bool everyFrame) {
  Follow(Create(&DebugObjects::Info, at, info), &Always, updateCheck, everyFrame);
}

void TSSDKDebug::CreateToggle(const Address& at, bool state, Check updateCheck, Check activityCheck,
                              std::function<void(bool)> action, bool everyFrame) {
  Follow(Create(&DebugObjects::Toggle, at, state, action), activityCheck, updateCheck, everyFrame);
}

void TSSDKDebug::CreateStatus(const Address& at, bool state, Check updateCheck, Check activityCheck, bool everyFrame) {
  Follow(Create(&DebugObjects::Status, at, state), activityCheck, updateCheck, everyFrame);
}

// Passes no update check, so the row is in neither list, and its activity check waits for the
// returned action or for UpdateTab.
TSSDKDebug::UpdateAction TSSDKDebug::CreateButton(const Address& at, Check activityCheck,
                                                  std::function<void()> action) {
  return Follow(Create(&DebugObjects::Button, at, action), activityCheck);
}

TSSDKDebug::UpdateAction TSSDKDebug::CreateSlider(const Address& at, const SliderSetup& setup, Check activityCheck,
                                                  std::function<void(float)> action) {
  return Follow(Create(&DebugObjects::Slider, at, setup, action), activityCheck);
}

TSSDKDebug::UpdateAction TSSDKDebug::CreateInfo(const Address& at, std::function<std::string()> info) {
  return Follow(Create(&DebugObjects::Info, at, info), &Always);
}

TSSDKDebug::UpdateAction TSSDKDebug::CreateToggle(const Address& at, bool state, Check activityCheck,
                                                  std::function<void(bool)> action) {
  return Follow(Create(&DebugObjects::Toggle, at, state, action), activityCheck);
}

TSSDKDebug::UpdateAction TSSDKDebug::CreateStatus(const Address& at, bool state, Check activityCheck) {
  return Follow(Create(&DebugObjects::Status, at, state), activityCheck);
}

// Wraps the fixed text in a function and goes through the overload above; the returned action is
// dropped, as the text can't change.
void TSSDKDebug::CreateInfo(const Address& at, std::string text) {
  CreateInfo(at, [text = std::move(text)] { return text; });
}

// Takes no checks, so it skips Follow and is not refreshed by the routines.
void TSSDKDebug::CreateDropdown(const Address& at, const std::vector<std::string>& options, int index,
                                std::function<void(int)> action) {
  Create(&DebugObjects::Dropdown, at, options, index, action);
}

void TSSDKDebug::CreateInputField(const Address& at, const std::string& text, std::function<void(std::string)> action) {
  Create(&DebugObjects::InputField, at, text, action);
}

}  // namespace TessaroSDK::Module::Debug
