/*
 * Holds a tree of path parts beside a flat set of the paths that are on. Show and Hide change the
 * node first, whose event then climbs to the root, and after that the set, which is saved whole at
 * once. Whether a node is active is not stored but asked of what lies below it. Load goes the
 * other way and switches nodes on from the saved set, without raising events.
 */
#include "core/attention/AppNotifications.h"

#include "engine/data/Preferences.h"
#include "engine/data/Records.h"

namespace {

struct AppNotificationsData {
  std::vector<std::string> activeKeys;

  static void Describe(Type<AppNotificationsData>& type) {
    type.Field("activeKeys", &AppNotificationsData::activeKeys);
  }
};

// Trims the two ends only, so " Shop / Akm " becomes "shop / akm". For a path of blanks alone,
// begin equals the size and the count wraps round to a huge one, which substr clips: the result is
// empty.
std::string Normalize(std::string_view path) {
  constexpr std::string_view Blanks = " \t\r\n\f\v";
  size_t begin = std::min(path.find_first_not_of(Blanks), path.size());
  return engine::ToLower(path.substr(begin, path.find_last_not_of(Blanks) + 1 - begin));
}

// Calls visit with each part of a path, empty ones too, until it returns false.
template <class Visit>
void EachPart(std::string_view path, Visit visit) {
  // With <= a splitter at the end yields one more, empty part: "a/" gives "a" and "".
  for (size_t begin = 0; begin <= path.size();) {
    size_t end = std::min(path.find(AppNotifications::PathSplitter, begin), path.size());
    if (!visit(path.substr(begin, end - begin))) return;
    begin = end + 1;
  }
}

}  // namespace

// --- one node --------------------------------------------------------------------------------------------------------
bool AppNotificationsNode::IsActive() const {
  return _selfState ||
         std::any_of(Children.begin(), Children.end(), [](const auto& child) { return child.second->IsActive(); });
}

std::string AppNotificationsNode::GetFullPath() const {
  if (!Parent) return "";
  return Parent->Parent ? Parent->GetFullPath() + AppNotifications::PathSplitter + Key : Key;
}

// One change can reach a listener several times. If only "shop/akm" is on and Hide puts it out,
// "shop" is told three times and the root four: through NotifyStateChanged, TryCollapseUpward and
// RecalculateUp. So listeners have to read the state anew, not count events.
void AppNotificationsNode::SetSelfState(bool state) {
  if (std::exchange(_selfState, state) == state) return;
  NotifyStateChanged();
  if (!state && Parent) Parent->TryCollapseUpward();
}

void AppNotificationsNode::NotifyStateChanged() {
  for (AppNotificationsNode* node = this; node; node = node->Parent) node->StateChangedEvent.Raise();
}

void AppNotificationsNode::TryCollapseUpward() {
  for (AppNotificationsNode* node = this; node && !node->IsActive(); node = node->Parent) node->NotifyStateChanged();
}

void AppNotificationsNode::RecalculateUp() {
  for (AppNotificationsNode* node = this; node && !node->IsActive(); node = node->Parent)
    node->StateChangedEvent.Raise();
}

// --- the tree --------------------------------------------------------------------------------------------------------
Ref<AppNotifications> AppNotifications::Instance;

void AppNotifications::Describe(Type<AppNotifications>& type) {
  type.Operation("Show", &AppNotifications::Show);
  type.Operation("Hide", &AppNotifications::Hide);
  type.Operation("HideRecursive", &AppNotifications::HideRecursive);
}

void AppNotifications::OnCreate() {
  if (Instance) return Object::Destroy(Self());
  Instance = this;
  Load();
}

// Hide takes no node out of the tree, so what is made here, even by a mere question to IsActive,
// stays until ClearAllNodes.
AppNotificationsNode* AppNotifications::GetOrCreateNode(std::string_view path) {
  AppNotificationsNode* node = _root.get();
  // The trimmed copy lives until EachPart returns, and the views of its parts hold just that long;
  // Key and the map make strings of their own.
  EachPart(Normalize(path), [&node](std::string_view key) {
    auto found = node->Children.find(key);
    if (found == node->Children.end()) {
      found = node->Children.emplace(key, std::make_unique<AppNotificationsNode>()).first;
      found->second->Key = key;
      found->second->Parent = node;
    }
    node = found->second.get();
    return true;
  });
  return node;
}

bool AppNotifications::TryGetNode(std::string_view path, AppNotificationsNode*& node) {
  node = _root.get();
  std::string normal = Normalize(path);
  if (normal.empty()) return true;
  EachPart(normal, [&node](std::string_view key) {
    auto found = node->Children.find(key);
    node = found == node->Children.end() ? nullptr : found->second.get();
    return node != nullptr;
  });
  return node;
}

void AppNotifications::Show(std::string_view path) {
  GetOrCreateNode(path)->SetSelfState(true);
  if (_paths.insert(Normalize(path)).second) Save();
}

void AppNotifications::Hide(std::string_view path) {
  AppNotificationsNode* node = GetOrCreateNode(path);
  node->SetSelfState(false);
  if (_paths.erase(Normalize(path))) Save();
  if (node->Parent) node->Parent->RecalculateUp();
}

void AppNotifications::HideRecursive(std::string_view path) {
  std::string normal = Normalize(path);
  if (normal.empty()) return;
  std::vector<std::string> below;
  // Collected first, as Hide erases from _paths. The splitter in the comparison keeps "shop" from
  // taking "shopping" with it.
  for (const std::string& each : _paths)
    if (each == normal || each.starts_with(normal + PathSplitter)) below.push_back(each);
  // A path below is longer than the one above it, so children go out before their parents.
  std::stable_sort(below.begin(), below.end(),
                   [](const std::string& a, const std::string& b) { return a.size() > b.size(); });
  for (const std::string& each : below) Hide(each);
  Hide(normal);
}

void AppNotifications::ClearAllNodes() {
  _paths.clear();
  Save();
  _root = std::make_unique<AppNotificationsNode>();
}

void AppNotifications::Load() {
  _paths.clear();
  AppNotificationsData data;
  if (std::string json = engine::Preferences::GetText(SaveKey); !json.empty()) try {
      engine::FromJson(json, data);
    } catch (const std::exception& problem) {
      Log::Error(format("What is new to the player can't be read ({}): no badge is on", problem.what()));
    }
  // Keys that differ only in case or outer blanks count once.
  for (const std::string& key : data.activeKeys)
    if (_paths.insert(Normalize(key)).second) GetOrCreateNode(key)->SetStateWithoutNotify(true);
}

void AppNotifications::Save() const {
  engine::Preferences::SetText(SaveKey, engine::ToJson(AppNotificationsData{{_paths.begin(), _paths.end()}}));
  engine::Preferences::Flush();
}

void AppNotifications::LogActiveNotifications() const {
  for (const std::string& path : _paths) Log::Info(" - " + path);
}
