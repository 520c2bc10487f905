#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/data/Type.h"

namespace engine {

class Component;
class Scene;

namespace detail {
// What a look-up wants, and the list that takes what it finds.
struct Finds {
  template <class T>
  Finds(std::vector<T*>& list)
      : Type(IdOf<T>()),
        List(&list),
        Add([](void* to, void* found) { static_cast<std::vector<T*>*>(to)->push_back(static_cast<T*>(found)); }) {}
  TypeId Type;
  void* List;
  void (*Add)(void* list, void* found);
};
}  // namespace detail

// A thing in a scene: a name, a place in the world and in the tree, and components. Templates are objects too: they
// stand outside every scene and are only copied.
class Object : public Referable {
 public:
  // --- making and ending ---
  static Object* Create(std::string_view name, Object* parent = nullptr);  // without a parent, in the active scene
  // Copies an object or template with all below it; references inside the copy point into the copy. The copy is called
  // like the original with "(Clone)" behind it, and its OnCreate and OnEnable have run when this returns, if it is
  // active.
  static Object* Instantiate(const Object* original, Object* parent = nullptr);  // keeps the local pose
  static Object* Instantiate(const Object* original, Vec3 position, Quat rotation, Object* parent = nullptr);
  template <class T>
  static T* Instantiate(const T* original, Object* parent = nullptr);  // by a component on the original
  // Takes effect at one point of the frame; until then everything is there. The delay is game time.
  static void Destroy(Referable* objectOrComponent, float delay = 0);
  static void DestroyNow(Object* object);
  bool Doomed() const;  // marked for destruction, itself or with a parent
  bool IsTemplate() const { return _scene == nullptr; }
  engine::Scene* Scene() const { return _scene; }
  // Goes on living when the scene changes. Call it on a root object.
  void KeepAcrossScenes();

  // --- name and state ---
  std::string Name;
  std::string Tag;
  int Layer = 0;
  bool ActiveSelf() const { return _activeSelf; }
  bool Active() const { return _active; }  // in the hierarchy
  void SetActive(bool active);             // OnCreate, OnEnable and OnDisable of all below have run when it returns
  std::string Path() const;                // "/Yard/Soldier/Body"

  // --- the tree ---
  Object* Parent() const { return _parent; }
  Object* RootParent();
  const std::vector<Object*>& Children() const { return _children; }
  Object* Child(int index) const { return _children.at(size_t(index)); }
  void SetParent(Object* parent, bool keepWorldPose = true);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MoveToEnd() { SetSiblingIndex(1 << 30); }
  bool IsBelow(const Object* other) const;    // also true for itself
  Object* Find(std::string_view path) const;  // "Deck/Hinge"; ".." goes up, "*Hinge" looks at any depth
  Object* FindDeep(std::string_view name, bool ignoreCase = false) const;  // depth first, itself left out

  // --- components ---
  const std::vector<Component*>& Components() const { return _components; }
  template <class T>
  T* Add();
  Component* Add(const TypeInfo& type);
  // The first that is a T or implements it; null when there is none.
  template <class T>
  T* Get() const {
    return static_cast<T*>(FindType(IdOf<T>()));
  }
  template <class T>
  T* GetInParents(bool withInactive = false) const {  // itself first, then upwards
    for (const Object* at = this; at; at = at->_parent)
      if (withInactive || at->_active)
        if (T* found = at->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetInChildren(bool withInactive = false) const {  // itself first, then depth first
    if (!withInactive && !_active) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const Object* child : _children)
      if (T* found = child->GetInChildren<T>(withInactive)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    Collect(all);
    return all;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(bool withInactive = false) const {
    std::vector<T*> all;
    CollectBelow(all, withInactive);
    return all;
  }

  // --- place; world unless it says local ---
  const Pose& World() const { return _dirty ? Refresh() : _world; }
  const Pose& Local() const { return _local; }
  Vec3 Position() const { return World().Position; }
  Quat Rotation() const { return World().Rotation; }
  Vec3 WorldScale() const { return World().Scale; }
  Vec3 LocalPosition() const { return _local.Position; }
  Quat LocalRotation() const { return _local.Rotation; }
  Vec3 LocalScale() const { return _local.Scale; }
  Vec3 Angles() const { return Rotation().EulerAngles(); }
  Vec3 LocalAngles() const { return _local.Rotation.EulerAngles(); }
  Vec3 Forward() const { return Rotation().Forward(); }
  Vec3 Right() const { return Rotation().Right(); }
  Vec3 Up() const { return Rotation().Up(); }
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  void SetPose(Vec3 position, Quat rotation);
  void SetLocal(const Pose& pose);
  void SetLocalPosition(Vec3 position) { SetLocal({position, _local.Rotation, _local.Scale}); }
  void SetLocalRotation(Quat rotation) { SetLocal({_local.Position, rotation, _local.Scale}); }
  void SetLocalScale(Vec3 scale) { SetLocal({_local.Position, _local.Rotation, scale}); }
  void SetAngles(Vec3 degrees) { SetRotation(Quat::Euler(degrees)); }
  void SetLocalAngles(Vec3 degrees) { SetLocalRotation(Quat::Euler(degrees)); }
  void LookAt(Vec3 point, Vec3 up = Vec3::Up);

  Vec3 ToWorld(Vec3 localPoint) const { return World().Point(localPoint); }
  Vec3 ToLocal(Vec3 worldPoint) const { return World().PointInverse(worldPoint); }
  Vec3 DirectionToWorld(Vec3 local) const { return Rotation() * local; }  // without scale
  Vec3 DirectionToLocal(Vec3 world) const { return Rotation().Inverse() * world; }
  Vec3 VectorToWorld(Vec3 local) const { return Rotation() * (WorldScale() * local); }  // with scale

  // Counts up whenever the world pose may have changed; for rooms that copy it.
  uint32_t PoseVersion() const { return _poseVersion; }

  static void Describe(Type<Object>& type);  // SetActive and the like, for scene events

 private:
  friend class Component;
  friend class Lifecycle;
  friend struct Hooks;
  friend class Scenes;

  Object() = default;
  ~Object() override = default;
  void* FindType(TypeId type) const;
  void Collect(detail::Finds all) const;
  void CollectBelow(detail::Finds all, bool withInactive) const;
  const Pose& Refresh() const;
  void Touch();

  Pose _local;
  mutable Pose _world;
  mutable bool _dirty = false;  // a dirty object's children are all dirty
  bool _activeSelf = true, _active = false, _doomed = false;
  uint32_t _poseVersion = 0;
  Object* _parent = nullptr;
  engine::Scene* _scene = nullptr;
  std::vector<Object*> _children;
  std::vector<Component*> _components;
};

template <class T>
T* Object::Instantiate(const T* original, Object* parent) {
  return original ? Instantiate(original->Self(), parent)->template Get<T>() : nullptr;
}

}  // namespace engine
