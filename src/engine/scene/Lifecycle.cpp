/*
 * Takes objects and components from making to deletion and calls their hooks on the way. Settle
 * works out which objects changed their active state, then wakes or sleeps their components. A
 * component with a start or per-frame hook first waits in New; StartNew moves it into the crowd of
 * its class, which RunFixed, RunFrame and RunLate walk. Doom only notes a thing and its time, and
 * Bury ends it once that is due. Hooks may add, switch or end things at almost any point, so the
 * code holds a Ref across a call and tests it afterwards.
 */
#include "engine/scene/Lifecycle.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// The running components of one class, in the order in which they started. Holes are closed between frames.
struct Crowd {
  const TypeInfo* Type;
  // A member's _place is its index here, so one that leaves is replaced by null and the others
  // stay put. When b leaves a, b, c, the list is a, null, c with one hole; StartNew makes it a, c
  // and changes c's place from 2 to 1.
  std::vector<Component*> Members;
  int Holes = 0;
};

struct Doomed {
  Ref<Referable> Thing;
  // In game time, as Clock::Game gives it.
  double When;
};

struct Registry {
  std::unordered_map<const TypeInfo*, Crowd*> Crowds;
  std::vector<Crowd*> ByFrame, ByLate, ByFixed;  // in the classes' authored order
  std::vector<Ref<Component>> New;               // wait for their OnStart
  std::vector<Doomed> Graves;
  int64_t Births = 0;
};

// Made on first use and never freed, so it still exists while static objects are destroyed at
// exit.
Registry& All() {
  static auto* registry = new Registry;
  return *registry;
}

template <class Call>
void Guard(Ref<Component> component, Call call) {
  // The component comes in as a Ref: if the hook deletes it and then throws, the handler gets an
  // empty reference, not a dangling pointer.
  try {
    call();
  } catch (...) {
    Log::Caught(component.Get());
  }
}

// From the back, where a scene that ends finds its objects at once.
void Unlist(std::vector<Object*>& list, Object* object) {
  // The object must be in the list. The base of a reverse iterator points one behind its element,
  // hence the step back.
  list.erase(std::find(list.rbegin(), list.rend(), object).base() - 1);
}

constexpr uint32_t Bit(Hook hook) { return 1u << int(hook); }
constexpr uint32_t EachFrame = Bit(Hook::Frame) | Bit(Hook::LateFrame) | Bit(Hook::FixedStep);

void Insert(std::vector<Crowd*>& list, Crowd* crowd, int TypeInfo::*order) {
  // Strictly greater, so classes of equal order stay in the order in which their crowds were made.
  auto later = [&](const Crowd* other) { return other->Type->*order > crowd->Type->*order; };
  list.insert(std::find_if(list.begin(), list.end(), later), crowd);
}

Crowd& CrowdOf(const TypeInfo* type) {
  // Crowds live on the heap and are never freed, so the pointers in the three lists outlast any
  // growth of the map.
  Crowd*& crowd = All().Crowds[type];
  if (!crowd) {
    crowd = new Crowd{type, {}, 0};
    if (type->Has(Hook::Frame)) Insert(All().ByFrame, crowd, &TypeInfo::FrameOrder);
    if (type->Has(Hook::LateFrame)) Insert(All().ByLate, crowd, &TypeInfo::LateOrder);
    if (type->Has(Hook::FixedStep)) Insert(All().ByFixed, crowd, &TypeInfo::FrameOrder);
  }
  return *crowd;
}

// One error boundary for the whole crowd: after an error the loop goes on behind the one that failed.
template <class Call>
void Run(const std::vector<Crowd*>& crowds, Call call) {
  for (size_t c = 0; c < crowds.size(); ++c) {
    Crowd& crowd = *crowds[c];
    // The count is taken once: members that join during the loop first run in the next pass. They
    // are read by index because joining may move the vector's memory.
    size_t i = 0, count = crowd.Members.size();
    while (i < count) {
      try {
        for (; i < count; ++i)
          if (Component* member = crowd.Members[i]) call(member);
      } catch (...) {
        // Steps past the one that threw, or the loop would call it again without end. The entry
        // may be null by now if the component went to sleep before it threw.
        Log::Caught(crowd.Members[i++]);
      }
    }
  }
}

}  // namespace

// --- waking and sleeping ---
void Lifecycle::Mark(Object* object, bool active, std::vector<Change>& changes) {
  active = active && object->_activeSelf;
  // With no change here, nothing below changes either, so the whole branch can be skipped.
  if (object->_active == active) return;
  object->_active = active;
  // Entered before its children, so a parent's components get their hooks before those of its
  // children.
  if (!object->_components.empty()) changes.push_back({object, active});
  for (Object* child : object->_children) Mark(child, active, changes);
}

void Lifecycle::Settle(std::span<Object* const> objects) {
  static auto& changes = *new std::vector<Change>;  // a stack: what hooks switch lies behind ours
  const size_t first = changes.size();
  // The span is read to its end before the first hook runs. It may therefore refer to a list that
  // hooks change, as Clear does with the scene's roots.
  for (Object* object : objects)
    if (object->_scene)
      Mark(object, !object->_parent || object->_parent->_active, changes);  // templates sleep for ever
  // Hooks may end, add or switch anything: look at each component anew.
  for (size_t at = first; at < changes.size(); ++at) {
    // A copy, since a hook that switches something calls Settle again, which may move the vector's
    // memory. If that inner call turned this object back, the test on _active ends the work on the
    // outdated change.
    const auto [object, active] = changes[at];
    for (size_t i = 0; object && object->_active == active && i < object->_components.size(); ++i) {
      const Ref<Component> component = object->_components[i];
      if (active) {
        Wake(component.Get());
        continue;
      }
      Sleep(component.Get());
      if (component && !object->_active && std::exchange(component->_hasRoutines, false))
        Routines::StopAll(component.Get());
    }
  }
  changes.resize(first);
}

void Lifecycle::Wake(Component* component) {
  Ref<Component> alive = component;
  const TypeInfo& type = *component->Info();
  if (!component->_created) {
    // Set before the hook, so that a Wake from inside OnCreate doesn't call it a second time.
    // OnCreate also runs on a disabled component, because _enabled is only tested below.
    component->_created = true;
    ++All().Births;
    if (type.Has(Hook::Create)) Guard(component, [&] { component->OnCreate(); });
    if (!alive) return;
  }
  if (component->_running || !component->_enabled || !component->_object->_active) return;
  component->_running = true;
  // One that has started goes straight back, to the end of its crowd. A new one waits for
  // StartNew, and only if it has a hook that needs it.
  if (component->_started) {
    if (type.Hooks & EachFrame) {
      Crowd& crowd = CrowdOf(&type);
      component->_place = int(crowd.Members.size());
      crowd.Members.push_back(component);
    }
  } else if (type.Hooks & (EachFrame | Bit(Hook::Start))) {
    // Switching off and on before the start enters it twice; StartNew passes over the second entry
    // because _started is set by then.
    All().New.push_back(component);
  }
  if (type.Has(Hook::Enable)) Guard(component, [&] { component->OnEnable(); });
}

void Lifecycle::LeaveCrowd(Component* component) {
  if (component->_place < 0) return;
  Crowd& crowd = CrowdOf(component->Info());
  crowd.Members[size_t(component->_place)] = nullptr;
  ++crowd.Holes;
  component->_place = -1;
}

void Lifecycle::Sleep(Component* component) {
  if (!component->_running) return;
  // Cleared before OnDisable, so that a Sleep from inside the hook returns at once.
  component->_running = false;
  LeaveCrowd(component);
  if (component->Info()->Has(Hook::Disable)) Guard(component, [&] { component->OnDisable(); });
}

// --- the frame ---
void Lifecycle::StartNew() {
  Registry& all = All();
  for (auto& [type, crowd] : all.Crowds) {
    if (!crowd->Holes) continue;
    // Places may be renumbered here because the Starts step comes before the steps that walk the
    // crowds.
    std::erase(crowd->Members, nullptr);
    for (size_t i = 0; i < crowd->Members.size(); ++i) crowd->Members[i]->_place = int(i);
    crowd->Holes = 0;
  }
  for (size_t i = 0; i < all.New.size(); ++i) {  // an OnStart may bring more
    Component* component = all.New[i].Get();
    // One that sleeps is dropped, not kept: its next Wake enters it again.
    if (!component || component->_started || !component->_running || component->_doomed || component->_object->Doomed())
      continue;
    // Set before OnStart, and the crowd is joined first too. An OnStart that throws is thus not
    // repeated, and the per-frame hooks follow all the same.
    component->_started = true;
    ++all.Births;
    const TypeInfo& type = *component->Info();
    if (type.Hooks & EachFrame) {
      Crowd& crowd = CrowdOf(&type);
      component->_place = int(crowd.Members.size());
      crowd.Members.push_back(component);
    }
    if (type.Has(Hook::Start)) Guard(component, [&] { component->OnStart(); });
  }
  all.New.clear();
}

int64_t Lifecycle::Births() { return All().Births; }

void Lifecycle::RunFixed() {
  Run(All().ByFixed, [](Component* component) { component->OnFixedStep(); });
}
void Lifecycle::RunFrame() {
  Run(All().ByFrame, [](Component* component) { component->OnFrame(); });
}
void Lifecycle::RunLate() {
  Run(All().ByLate, [](Component* component) { component->OnLateFrame(); });
}

void Lifecycle::TellApp(Hook hook, void (Component::*method)(bool), bool value) {
  std::vector<Component*> all = Scenes::FindAll<Component>();
  // Refs, because a hook may end components further down the list. Whether one is running is
  // tested just before its call.
  std::vector<Ref<Component>> components(all.begin(), all.end());
  for (const Ref<Component>& component : components)
    if (component && component->_running && component->Info()->Has(hook))
      Guard(component.Get(), [&] { (component.Get()->*method)(value); });
}

// --- making ---
Object* Lifecycle::Make(std::string_view name, Scene* scene, Object* parent) {
  auto* object = new Object;
  TypeInfo::SetType(*object, Types::Of<Object>());
  object->Name = name;
  // A parent decides the scene, and the argument counts only for a root. An object with neither is
  // one that Settle passes over.
  object->_scene = parent ? parent->_scene : scene;
  object->_parent = parent;
  if (parent) {
    object->_dirty = true;
    parent->_children.push_back(object);
  } else if (scene) {
    scene->_roots.push_back(object);
  }
  return object;
}

Component* Lifecycle::Attach(Object* object, const TypeInfo& type) {
  Referable* made = type.Make();
  // In a class with several bases the Component part may lie at another address, so As finds it
  // instead of a plain cast.
  auto* component = static_cast<Component*>(type.As(made, IdOf<Component>()));
  component->_object = object;
  object->_components.push_back(component);
  return component;
}

void Lifecycle::Validate(Component* component) {
  Guard(component, [&] { component->OnValidate(); });
}

namespace {

// While a tree is copied: what each thing became.
struct CopyMap {
  std::vector<std::pair<uint32_t, Referable*>> Pairs;  // in the order of the old ids once sorted

  void Sort() {
    std::sort(Pairs.begin(), Pairs.end(), [](auto& a, auto& b) { return a.first < b.first; });
  }
  static Referable* Find(void* self, Referable* old) {
    auto& pairs = static_cast<CopyMap*>(self)->Pairs;
    // Binary search, so Sort must have run. With ids 4, 7, 9, looking for 8 stops at 9, doesn't
    // match and returns the old thing: references that lead out of the copied tree stay as they
    // are.
    auto found = std::lower_bound(pairs.begin(), pairs.end(), old->Id(),
                                  [](auto& pair, uint32_t id) { return pair.first < id; });
    return found != pairs.end() && found->first == old->Id() ? found->second : old;
  }
};

}  // namespace

// Works in two passes: first the whole tree is made, then fields are copied and references moved.
// That way a field may refer to something that comes later in the tree. Nothing is woken here; the
// caller has to settle the copy.
Object* Lifecycle::Copy(const Object* original, Scene* scene, Object* parent) {
  CopyMap map;
  std::vector<std::pair<const Component*, Component*>> components;
  auto copy = [&](auto& self, const Object* old, Object* under) -> Object* {
    Object* made = Make(old->Name, scene, under);
    made->Tag = old->Tag;
    made->Layer = old->Layer;
    made->_activeSelf = old->_activeSelf;
    made->_local = old->_local;
    made->_dirty = true;
    map.Pairs.emplace_back(old->Id(), made);
    for (const Component* component : old->_components) {
      // What is about to end isn't copied, so it has no entry in the map either.
      if (component->_doomed) continue;
      Component* twin = Attach(made, *component->Info());
      twin->_enabled = component->_enabled;
      map.Pairs.emplace_back(component->Id(), twin);
      components.emplace_back(component, twin);
    }
    made->_children.reserve(old->_children.size());
    for (const Object* child : old->_children)
      if (!child->_doomed) self(self, child, made);
    return made;
  };
  Object* made = copy(copy, original, parent);
  map.Sort();
  for (auto [old, twin] : components) {
    const TypeInfo& type = *old->Info();
    // Fields are reached from the start of the component's own class, not from its Component part,
    // so both sides are converted first.
    const void* from = type.As(const_cast<Component*>(old), type.Id);
    void* to = type.As(twin, type.Id);
    for (const Field& field : type.Fields) {
      field.Kind->Copy(field.In(to), field.In(from));
      MoveReferences(*field.Kind, field.In(to), &CopyMap::Find, &map);
    }
  }
  // Only after every field of the tree is filled, so OnValidate may look at other components of
  // the copy.
  for (auto [old, twin] : components) Validate(twin);
  return made;
}

// --- ending ---
void Lifecycle::Doom(Referable* thing, double when) {
  if (!thing || !thing->Info()) return;
  if (!thing->Info()->Is(IdOf<Object>()) && !thing->Info()->Is(IdOf<Component>()))
    throw std::runtime_error(format("A {} can't be destroyed: only objects and components can", thing->Info()->Name));
  // What is due now is marked at once, which already keeps it from starting or being copied. With
  // game time 10 and a time of 12.5 there is only a grave, and the thing lives on unmarked until
  // Bury finds it due.
  if (when <= Clock::Game()) {
    if (thing->Info()->Is(IdOf<Object>())) static_cast<Object*>(thing)->_doomed = true;
    else static_cast<Component*>(thing->Info()->As(thing, IdOf<Component>()))->_doomed = true;
  }
  All().Graves.push_back({thing, when});
}

void Lifecycle::Bury() {
  std::vector<Doomed>& graves = All().Graves;
  double now = Clock::Game();
  // By index and with a fresh size, since hooks may doom more while this runs; what is due of that
  // is ended in the same pass.
  for (size_t i = 0; i < graves.size(); ++i) {
    if (graves[i].When > now && graves[i].Thing) continue;
    Referable* thing = graves[i].Thing.Get();
    // Emptied before any hook runs, because the vector may move during one. The empty grave is
    // swept out at the end.
    graves[i].Thing = nullptr;
    if (!thing) continue;
    if (thing->Info()->Is(IdOf<Object>())) {
      End(static_cast<Object*>(thing));
      continue;
    }
    auto* component = static_cast<Component*>(thing->Info()->As(thing, IdOf<Component>()));
    Ref<Component> alive = component;
    component->_doomed = true;
    Sleep(component);
    if (alive && component->_created && component->Info()->Has(Hook::Destroy))
      Guard(component, [&] { component->OnDestroy(); });
    if (!alive) continue;
    // A hook may have switched the component on again and so back into its crowd, where its
    // pointer would outlive it.
    LeaveCrowd(component);
    std::erase(component->_object->_components, component);
    delete component;
  }
  std::erase_if(graves, [](const Doomed& grave) { return !grave.Thing; });
}

void Lifecycle::Farewell(Object* object) {
  const Ref<Object> alive = object;
  for (size_t i = 0; alive && i < object->_components.size(); ++i) {
    Component* component = object->_components[i];
    // Clearing _created makes OnDestroy run once, although Clear calls Farewell and End then calls
    // it again.
    if (component->Info()->Has(Hook::Destroy) && std::exchange(component->_created, false))
      Guard(component, [&] { component->OnDestroy(); });
  }
  for (size_t i = 0; alive && i < object->_children.size();) {
    Object* child = object->_children[i];
    Farewell(child);
    if (alive && i < object->_children.size() && object->_children[i] == child)
      ++i;  // else it has left, and the next stands here
  }
}

void Lifecycle::Remove(Object* object) {
  // Deletes from the leaves up and calls no hooks itself; End has run them before. Components
  // leave their crowd first, so that no frame loop reaches freed memory.
  for (Object* child : object->_children) Remove(child);
  for (Component* component : object->_components) {
    LeaveCrowd(component);
    delete component;
  }
  delete object;
}

void Lifecycle::End(Object* object) {
  const Ref<Object> alive = object;
  object->_doomed = true;
  // With its own flag off, Settle finds the whole tree inactive and sends every OnDisable before
  // Farewell sends the first OnDestroy. Either may delete the object, hence the tests in between.
  object->_activeSelf = false;
  Settle(object);
  if (alive) Farewell(object);
  if (!alive) return;
  // The parent is read only now, since a hook may have moved the object.
  if (object->_parent) Unlist(object->_parent->_children, object);
  else if (object->_scene) Unlist(object->_scene->_roots, object);
  Remove(object);
}

void Lifecycle::Clear(Scene& scene) {
  while (!scene._roots.empty()) {  // the hooks may make more
    const std::vector<Ref<Object>> roots(scene._roots.begin(), scene._roots.end());
    // All roots are switched off before Settle, so each hook finds the whole scene already
    // inactive.
    for (Object* root : scene._roots) root->_doomed = true, root->_activeSelf = false;
    Settle(scene._roots);
    for (const Ref<Object>& root : roots)
      if (root) Farewell(root.Get());
    // From the back, where Unlist starts to search and erasing moves the fewest entries.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root)
      if (*root) End(root->Get());
  }
}

void Lifecycle::MoveToScene(Object* object, Scene* scene) {
  // Changes only the scene pointers of the tree; the scenes' root lists are left to the caller.
  object->_scene = scene;
  for (Object* child : object->_children) MoveToScene(child, scene);
}

}  // namespace engine
