/*
 * Carries out the tree, pose, state and component operations of scene objects, and leaves making,
 * waking and ending to Lifecycle. World poses are worked out on demand: a change marks an object
 * and all below it dirty, and the next World() rebuilds the pose from the parent's. Operations
 * that create, reparent or switch an object change its data first and call Lifecycle::Settle last.
 * Look-ups go through the child lists in order, so sibling order decides which of several matches
 * wins.
 */
#include "engine/scene/Object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"

namespace engine {

// --- making and ending ---
Object* Object::Create(std::string_view name, Object* parent) {
  // Scenes::Active() makes an empty scene when there is none, so this works before any scene is
  // loaded.
  Object* object = Lifecycle::Make(name, parent ? nullptr : Scenes::Active(), parent);
  Lifecycle::Settle(object);
  return object;
}

Object* Object::Instantiate(const Object* original, Object* parent) {
  if (!original) throw std::runtime_error("Nothing is given to copy");
  Object* made = Lifecycle::Copy(original, parent ? nullptr : Scenes::Active(), parent);
  // The name is complete before Settle, because OnCreate may run in there and read it.
  made->Name += "(Clone)";
  Lifecycle::Settle(made);
  return made;
}

Object* Object::Instantiate(const Object* original, Vec3 position, Quat rotation, Object* parent) {
  if (!original) throw std::runtime_error("Nothing is given to copy");
  Object* made = Lifecycle::Copy(original, parent ? nullptr : Scenes::Active(), parent);
  made->Name += "(Clone)";
  // Both values are world values, also under a parent. They are set before Settle, so OnCreate
  // doesn't see the place of the original.
  made->SetPose(position, rotation);
  Lifecycle::Settle(made);
  return made;
}

// A negative delay counts as 0, so the time handed on is never earlier than the present game time.
void Object::Destroy(Referable* thing, float delay) { Lifecycle::Doom(thing, Clock::Game() + std::max(0.f, delay)); }
void Object::DestroyNow(Object* object) {
  if (object) Lifecycle::End(object);
}

bool Object::Doomed() const {
  for (const Object* at = this; at; at = at->_parent)
    if (at->_doomed) return true;
  return false;
}

// --- state and tree ---
void Object::SetActive(bool active) {
  // This compares the object's own flag, not Active(): below an inactive parent the flag can still
  // be switched.
  if (_activeSelf == active) return;
  _activeSelf = active;
  Lifecycle::Settle(this);
}

std::string Object::Path() const { return (_parent ? _parent->Path() : "") + "/" + Name; }

Object* Object::RootParent() {
  Object* root = this;
  while (root->_parent) root = root->_parent;
  return root;
}

// The walk starts at the object itself. For a null argument it runs off the top of the tree and
// gives false.
bool Object::IsBelow(const Object* other) const {
  const Object* at = this;
  while (at && at != other) at = at->_parent;
  return at != nullptr;
}

void Object::SetParent(Object* parent, bool keepWorldPose) {
  if (parent == _parent) return;
  // IsBelow is also true for the object itself, so this refuses that case too. A loop of parents
  // would keep World() and Path() from ever ending.
  if (parent && parent->IsBelow(this)) throw std::runtime_error(format("{} can't stand below itself", Path()));
  // Has to be read before _parent changes, since a dirty pose is worked out from the present
  // parent.
  Pose world = World();
  // An object with neither parent nor scene stands in no list. Its own _children serves as one
  // that doesn't hold it, so the erase finds nothing.
  auto& old = _parent ? _parent->_children : _scene ? _scene->_roots : _children;
  std::erase(old, this);
  engine::Scene* scene = parent ? parent->_scene : _scene;
  _parent = parent;
  if (parent) parent->_children.push_back(this);
  else if (scene) scene->_roots.push_back(this);
  if (scene != _scene) Lifecycle::MoveToScene(this, scene);
  if (keepWorldPose) {
    const Pose outer = parent ? parent->World() : Pose();
    // Divides the parent's scale out of the world scale: 6 under a parent of 2 becomes 3. Under a
    // scale of 0 the 6 is kept, as there is nothing to divide by.
    auto part = [](float whole, float by) { return by == 0 ? whole : whole / by; };
    SetLocal(
        {outer.PointInverse(world.Position),
         outer.Rotation.Inverse() * world.Rotation,
         {part(world.Scale.x, outer.Scale.x), part(world.Scale.y, outer.Scale.y), part(world.Scale.z, outer.Scale.z)}});
  }
  // Needed when the local pose is kept: the world pose then changes with the parent alone. After
  // SetLocal it returns at once.
  Touch();
  Lifecycle::Settle(this);
}

int Object::SiblingIndex() const {
  const auto& siblings = _parent ? _parent->_children : _scene ? _scene->_roots : _children;
  return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  if (!_parent && !_scene) return;
  auto& siblings = _parent ? _parent->_children : _scene->_roots;
  // Taken out first, so the index counts among the others. Moving B to 9 in A B C D leaves A C D,
  // the index is limited to 3, and the result is A C D B. MoveToEnd relies on this limit.
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + Clamp(index, 0, int(siblings.size())), this);
}

Object* Object::Find(std::string_view path) const {
  const Object* at = this;
  while (at && !path.empty()) {
    size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    path = slash == std::string_view::npos ? "" : path.substr(slash + 1);
    if (name == "..") {
      at = at->_parent;
    } else if (name.starts_with('*')) {
      at = at->FindDeep(name.substr(1));
    } else if (name != ".") {
      auto found = std::find_if(at->_children.begin(), at->_children.end(),
                                [&](const Object* child) { return child->Name == name; });
      at = found == at->_children.end() ? nullptr : *found;
    }
  }
  return const_cast<Object*>(at);
}

Object* Object::FindDeep(std::string_view name, bool ignoreCase) const {
  for (Object* child : _children) {
    // A child's whole branch is searched before the next child, so a deep match under the first
    // one wins over a direct child further on.
    if (ignoreCase ? EqualsIgnoreCase(child->Name, name) : child->Name == name) return child;
    if (Object* found = child->FindDeep(name, ignoreCase)) return found;
  }
  return nullptr;
}

void Object::KeepAcrossScenes() { Scenes::Keep(this); }

// --- components ---
Component* Object::Add(const TypeInfo& type) {
  Component* component = Lifecycle::Attach(this, type);
  if (_active) Lifecycle::Wake(component);
  return component;
}

void* Object::FindType(TypeId type) const {
  // As gives a pointer that fits the asked type. Get casts it from void* straight to T*, so the
  // component's own pointer wouldn't do.
  for (Component* component : _components)
    if (void* found = component->Info()->As(component, type)) return found;
  return nullptr;
}

void Object::Collect(detail::Finds all) const {
  for (Component* component : _components)
    if (void* found = component->Info()->As(component, all.Type)) all.Add(all.List, found);
}

void Object::CollectBelow(detail::Finds all, bool withInactive) const {
  if (!withInactive && !_active) return;
  Collect(all);
  for (const Object* child : _children) child->CollectBelow(all, withInactive);
}

// --- place ---
const Pose& Object::Refresh() const {
  // The parent's World() refreshes upwards as far as needed. Afterwards no ancestor is dirty,
  // which keeps the rule that below a dirty object everything is dirty.
  _world = _parent ? _parent->World() * _local : _local;
  _dirty = false;
  return _world;
}

void Object::Touch() {
  // Can stop here because all below is dirty already. Several moves without a read of World() in
  // between therefore raise _poseVersion once.
  if (_dirty) return;
  _dirty = true;
  ++_poseVersion;
  for (Object* child : _children) child->Touch();
}

void Object::SetLocal(const Pose& pose) {
  _local = pose;
  Touch();
}

void Object::SetPosition(Vec3 position) {
  _local.Position = _parent ? _parent->World().PointInverse(position) : position;
  Touch();
}

void Object::SetRotation(Quat rotation) {
  // The inverse of the parent's rotation goes in front, so that parent times local in Refresh
  // gives the wanted rotation again.
  _local.Rotation = _parent ? (_parent->Rotation().Inverse() * rotation).Normalized() : rotation;
  Touch();
}

void Object::SetPose(Vec3 position, Quat rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

void Object::LookAt(Vec3 point, Vec3 up) { SetRotation(Quat::Look(point - Position(), up)); }

void Object::Describe(Type<Object>& type) {
  type.Operation("SetActive", &Object::SetActive);
  type.Operation("SetPosition", &Object::SetPosition);
  type.Operation("SetLocalPosition", &Object::SetLocalPosition);
  type.Operation("SetAngles", &Object::SetAngles);
  type.Operation("MoveToEnd", &Object::MoveToEnd);
}

// --- components' own ---
Component::~Component() {
  if (_hasRoutines) Routines::StopAll(this);
}

void Component::SetEnabled(bool enabled) {
  if (_enabled == enabled) return;
  _enabled = enabled;
  // On an inactive object only the flag is stored; nothing is woken or put to sleep.
  if (!_object->_active) return;
  if (enabled) Lifecycle::Wake(this);
  else Lifecycle::Sleep(this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  // On an inactive object the routine isn't handed on, and the caller gets an empty handle.
  // Whether the component is enabled isn't asked.
  if (!_object->Active()) return {};
  _hasRoutines = true;
  return Routines::Start(this, std::move(routine));
}

void Component::Describe(Type<Component>& type) {
  type.Operation("SetEnabled", &Component::SetEnabled);
  type.Operation("StopAllRoutines", &Component::StopAllRoutines);
}

// Builds the path from the top by calling itself for the parent first. An object adds "/" and its
// name, a component adds ":" and its type to the path of its object, and anything else adds just
// its type name.
void AppendPath(std::string& text, const Referable& thing) {
  const TypeInfo* type = thing.Info();
  if (!type) return;
  auto* self = const_cast<Referable*>(&thing);
  if (auto* object = static_cast<Object*>(type->As(self, IdOf<Object>()))) {
    if (object->Parent()) AppendPath(text, *object->Parent());
    text.append("/").append(object->Name);
    return;
  }
  if (auto* component = static_cast<Component*>(type->As(self, IdOf<Component>()))) {
    if (component->Self()) AppendPath(text, *component->Self());
    text += ':';
  }
  text += type->Name;
}

}  // namespace engine
