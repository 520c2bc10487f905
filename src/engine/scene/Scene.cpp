/*
 * Lists, loads, changes and searches scenes. Load leaves a SceneLoad in Next and has its file
 * read, on a worker unless the clock is stepped; ChangeIfDue picks it up once it is read and puts
 * the new scene in the old one's place. Kept objects stand in a scene of their own, which a change
 * doesn't touch. Searches go through the active scene first, then the kept one. State has no lock:
 * the worker writes to its SceneLoad and leaves the scenes alone.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <mutex>
#include <set>

#include "engine/base/Clock.h"
#include "engine/data/Assets.h"
#include "engine/data/Files.h"
#include "engine/data/ModelFile.h"
#include "engine/data/Problems.h"
#include "engine/device/Worker.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneFile.h"

namespace engine {

namespace {

struct State {
  Scene* Active = nullptr;
  Scene Kept;
  std::shared_ptr<SceneLoad> Next;
};

State& All() {
  // Never deleted, so no scene is torn down among the other statics when the program ends.
  static auto* state = new State;
  return *state;
}

std::filesystem::path FileOf(std::string_view name) {
  // Only names in the list get a path. Load takes an empty path to mean that there is no such
  // scene.
  const std::vector<std::string>& list = Scenes::List();
  return std::find(list.begin(), list.end(), name) == list.end()
             ? ""
             : Assets::Root() / "scenes" / (std::string(name) + ".json");
}

// The models that the objects are copies of, through any number of templates; but for those that were met before.
void FindModels(const Value& data, std::set<std::string>& met, std::vector<std::string>& models) {
  constexpr std::string_view Prefix = "models/";
  for (const Value& item : data.Items()) FindModels(item, met, models);
  for (const auto& [name, value] : data.Fields()) {
    FindModels(value, met, models);
    // The insert asks and marks in one step. The mark is set before the template's file is opened,
    // so templates that name each other don't send this round forever.
    if (name != "template" || !met.insert(value.Text()).second) continue;
    const std::filesystem::path file = Assets::FileOf(IdOf<Object>(), value.Text());
    if (file.empty()) continue;
    // The key "models/Tree" is noted as "Tree". Any other template is read and searched in its
    // turn.
    if (value.Text().starts_with(Prefix)) models.push_back(value.Text().substr(Prefix.size()));
    else try {
        FindModels(ReadJson(ReadFile(file)), met, models);
      } catch (const std::exception&) {  // is told when the template is made
      }
  }
}

// Side by side, before the scene is built: that would read them one after the other, on the main thread.
void ReadModels(const Value& scene) {
  static std::mutex mutex;
  static auto& met = *new std::set<std::string>;  // a worker may still read when the program ends
  std::vector<std::string> models;
  {
    // Two loads may be read on workers at the same time, and both use met. The lock covers the
    // search; the models are loaded after it is released.
    std::lock_guard lock(mutex);
    FindModels(scene, met, models);
  }
  Worker::ForEach(models.size(), [&](size_t i) { ModelFile::Load(models[i]); });
}

}  // namespace

Event<Scene*> Scenes::Loaded;
Event<> Scenes::Failed;

Scene* Scenes::Active() {
  State& all = All();
  // Made on first use, so callers needn't ask for null.
  if (!all.Active) {
    all.Active = new Scene;
    all.Active->Name = "Empty";
  }
  return all.Active;
}

const std::vector<std::string>& Scenes::List() {
  static std::filesystem::path listed;
  static std::vector<std::string> names;
  // The list is made once for each content root. A file added later under the same root isn't
  // noticed, and a change of root refills the vector that callers hold by reference.
  if (listed == Assets::Root()) return names;
  listed = Assets::Root();
  names.clear();
  std::error_code error;
  std::vector<std::string> found;
  // With the error code a missing folder gives no entries instead of an exception.
  for (const auto& entry : std::filesystem::directory_iterator(listed / "scenes", error))
    if (entry.path().extension() == ".json" && entry.path().stem() != "order")
      found.push_back(entry.path().stem().string());
  std::sort(found.begin(), found.end());
  if (std::filesystem::exists(listed / "scenes" / "order.json", error)) try {
      Problems problems("content/scenes/order.json");
      Value order = ReadJson(ReadFile(listed / "scenes" / "order.json"));
      for (const Value& name : order.Items()) {
        // A name moves from found to names. With A, B, C on disk and the order C, A, the list
        // becomes C, A and the remaining B is added below. A name written twice is reported the
        // second time, as it has left found by then.
        if (std::erase(found, name.Text())) names.push_back(name.Text());
        else problems.Add(name.Line, format("there is no scene \"{}\"", name.Text()));
      }
    } catch (const std::exception& problem) {
      Log::Error(format("content/scenes/order.json: {}. The scenes are taken by name", problem.what()));
    }
  names.insert(names.end(), found.begin(), found.end());
  return names;
}

std::shared_ptr<SceneLoad> Scenes::Load(int index) {
  const std::vector<std::string>& list = List();
  if (index >= 0 && index < int(list.size())) return Load(list[size_t(index)]);
  Log::Error(format("There is no scene number {}", index));
  return nullptr;
}

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name) {
  std::filesystem::path file = FileOf(name);
  if (file.empty()) {
    std::vector<std::string_view> known(List().begin(), List().end());
    Log::Error(format("There is no scene \"{}\"{}", name, Suggest(name, known)));
    return nullptr;
  }
  auto load = std::make_shared<SceneLoad>();
  load->_name = name;
  // Takes the place of a load that is still waiting. That one is never opened, and its Done()
  // stays false.
  All().Next = load;
  // Holds the load by shared pointer, so it lives until the worker is through, even if Next has
  // moved on.
  auto read = [load, file] {
    try {
      load->_data = std::make_shared<Value>(SceneFile::Read(file));
      ReadModels(*load->_data);
    } catch (const std::exception& problem) {
      load->_problem = FaultIn("content/scenes/" + load->_name + ".json", problem);
    }
    // Set last, after success and failure alike. ChangeIfDue looks at _data and _problem only once
    // it has seen this flag, so they need no lock.
    load->_read = true;
  };
  // With a stepped clock the file is read before Load returns, so the frame of the change doesn't
  // depend on a worker's speed.
  if (Clock::Stepped()) read();
  else Worker::Start(read);
  return load;
}

void Scenes::ChangeIfDue() {
  State& all = All();
  std::shared_ptr<SceneLoad> load = all.Next;
  if (!load || !load->_read) return;
  load->_progress = 0.9f;
  // The load stays in Next, so it is asked again at each call until activation is allowed.
  if (!load->AllowActivation) return;
  // Emptied before the scene is built: an OnCreate or a listener of Loaded may call Load, and that
  // request would be lost if this came later.
  all.Next = nullptr;
  if (!load->_data) {
    Log::Error(load->_problem + ". The scene isn't opened: mend the file, or take it again from the repository");
  } else {
    Problems problems("content/scenes/" + load->_name + ".json");
    Replace(*load->_data, load->_name, problems);
  }
  load->_progress = 1;
  load->_done = true;
  if (!load->_data) Failed.Raise();
}

void Scenes::Replace(const Value& data, std::string_view name, Problems& problems) {
  State& all = All();
  Scene* old = Active();
  // The old scene is still the active one while its objects end, so what runs then can still
  // search it.
  Lifecycle::Clear(*old);
  delete old;
  all.Active = new Scene;
  all.Active->Name = name;
  SceneFile::Build(data, all.Active, problems);
  // Comes after Build, which has filled the fields of all components by then. An OnCreate can thus
  // use objects that stand later in the file.
  Lifecycle::Settle(all.Active->_roots);
  Loaded.Raise(all.Active);
}

void Scenes::Examine(const Value& data, std::string_view file) {
  State& all = All();
  Scene* before = std::exchange(all.Active, new Scene);  // paths from the root start in the scene that is examined
  Problems problems{std::string(file)};
  SceneFile::Build(data, all.Active, problems);
  Lifecycle::Clear(*all.Active);
  // The earlier scene is put back in the same step that gives up the examined one. It may be null;
  // Active() then makes a new one when asked.
  delete std::exchange(all.Active, before);
}

Scene* Scenes::Open(std::string_view json, std::string_view name) {
  Problems problems{std::string(name)};
  Replace(ReadJson(json), name, problems);
  return Active();
}

void Scenes::Close() {
  State& all = All();
  // Drops a waiting load, so ChangeIfDue doesn't open it after the close.
  all.Next = nullptr;
  // What ends may still call on a service and so make it anew.
  while (!Active()->_roots.empty() || !all.Kept._roots.empty())
    for (Scene* scene : {Active(), &all.Kept}) Lifecycle::Clear(*scene);
}

void Scenes::Keep(Object* root) {
  State& all = All();
  // Objects with a parent, templates and objects that are kept already are passed over without a
  // message.
  if (root->_parent || !root->_scene || root->_scene == &all.Kept) return;
  std::erase(root->_scene->_roots, root);
  all.Kept._roots.push_back(root);
  all.Kept.Name = "Kept";
  Lifecycle::MoveToScene(root, &all.Kept);
}

void* Scenes::Find(TypeId type, bool withInactive) {
  // A lambda can't name itself, so it is handed in as self. An inactive object hides its whole
  // branch unless withInactive is set.
  auto look = [&](auto& self, const Object* object) -> void* {
    if (!withInactive && !object->Active()) return nullptr;
    if (void* found = object->FindType(type)) return found;
    for (const Object* child : object->Children())
      if (void* found = self(self, child)) return found;
    return nullptr;
  };
  for (const Scene* scene : {Active(), &All().Kept})
    for (const Object* root : scene->_roots)
      if (void* found = look(look, root)) return found;
  return nullptr;
}

void Scenes::FindAll(detail::Finds all, bool withInactive) {
  for (const Scene* scene : {Active(), &All().Kept})
    for (const Object* root : scene->_roots) root->CollectBelow(all, withInactive);
}

Object* Scenes::FindObject(std::string_view path) {
  bool whole = path.starts_with('/');
  if (whole) path.remove_prefix(1);
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash), rest = slash == std::string_view::npos ? "" : path.substr(slash + 1);
  for (const Scene* scene : {Active(), &All().Kept})
    for (Object* root : scene->_roots) {
      // "/Guards/First" needs a root called Guards and looks for First below it. Without the
      // leading slash, Guards may also stand at any depth. Each root is searched to the bottom
      // before the next, so a deep match in an earlier root wins over a later root of that name.
      Object* found = root->Name == first ? root->Find(rest) : nullptr;
      if (!found && !whole) {
        Object* deep = root->FindDeep(first);
        found = deep ? deep->Find(rest) : nullptr;
      }
      if (found) return found;
    }
  return nullptr;
}

}  // namespace engine
