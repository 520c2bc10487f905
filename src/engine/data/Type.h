#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Ref.h"
#include "engine/data/Value.h"

// The table that scenes, templates, data assets, saved records, the console and the content check read. A class fills
// its own row, once:
//
//   void Drawbridge::Describe(Type<Drawbridge>& type) {
//     type.Field("LowerTime", &Drawbridge::LowerTime);
//     type.Operation("Lower", &Drawbridge::Lower);
//   }
namespace engine {

class Object;
class Component;
class DataAsset;
class Problems;
struct Kind;
struct TypeInfo;
template <class T>
class Type;

using TypeId = const void*;
template <class T>
inline char TypeTag = 0;
template <class T>
constexpr TypeId IdOf() {
  return &TypeTag<std::remove_cv_t<T>>;
}

// Where a value comes from, for what it names.
struct Reading {
  bool Content = false;       // authored content: enumerations and references stand by name; else a saved record
  Object* Base = nullptr;     // where relative paths start
  Object* Root = nullptr;     // the template's root, or null in a scene, where '/' starts paths
  Problems* Found = nullptr;  // takes what is wrong; without it, wrong values are left out silently
};

enum class Shape : uint8_t {
  Bool,
  Int,
  UInt,
  Int64,
  Float,
  Double,
  Text,
  Enum,
  Floats,
  Color,
  Reference,
  Record,
  List,
  Optional,
  Event,
  Special
};

struct EnumName {
  std::string_view Name;
  int Value;
};

// How the values of one C++ type are made, copied, read and written.
struct Kind {
  engine::Shape Shape;
  const char* Name;  // "a number", for messages
  uint32_t Size = 0;
  uint32_t Count = 0;  // of a Floats; of a list with a fixed length, else 0
  void (*Construct)(void*) = nullptr;
  void (*Destroy)(void*) = nullptr;
  void (*Copy)(void* to, const void* from) = nullptr;
  const Kind* (*Element)() = nullptr;                  // of lists and optional values
  void* (*Resize)(void* list, size_t size) = nullptr;  // gives the first element
  size_t (*SizeOf)(const void* list) = nullptr;
  const TypeInfo* (*Record)() = nullptr;
  std::span<const EnumName> (*Names)() = nullptr;
  TypeId Wanted = nullptr;  // what a reference must name
  const char* WantedName = nullptr;
  std::span<const Kind* const> (*Arguments)() = nullptr;                // of events
  void (*Read)(void* to, const Value& from, const Reading&) = nullptr;  // of Special kinds
  Value (*Write)(const void* from) = nullptr;
  bool HasReferences = false;
};

// Reads one value; what doesn't fit is reported and leaves the target as it was.
void ReadValue(const Kind& kind, void* to, const Value& from, const Reading& reading);
// Writes one value in the form of saved records.
Value WriteValue(const Kind& kind, const void* from);
// Moves every reference inside a value from one thing to another, after a copy.
void MoveReferences(const Kind& kind, void* value, Referable* (*map)(void* context, Referable* old), void* context);

template <class T>
const Kind* KindOf();

// --- operations: methods that scenes, the console and scripts may call by name ---
struct Operation {
  using Method = void (Referable::*)();
  std::string_view Name;
  std::span<const Kind* const> Parameters;
  Method Target;
  void (*Call)(Referable* self, Method method, const void* const* arguments);
};

struct Field {
  std::string_view Name;
  uint32_t Offset;
  const engine::Kind* Kind;

  void* In(void* record) const { return static_cast<char*>(record) + Offset; }
  const void* In(const void* record) const { return static_cast<const char*>(record) + Offset; }
};

// Which of a component's hooks a class overrides; the others cost nothing.
enum class Hook : uint8_t {
  Create,
  Enable,
  Start,
  Frame,
  LateFrame,
  FixedStep,
  Disable,
  Destroy,
  AppPause,
  AppFocus,
  CollisionEnter,
  CollisionStay,
  CollisionExit,
  TriggerEnter,
  TriggerStay,
  TriggerExit,
  PointerDown,
  PointerUp,
  PointerClick,
  PointerEnter,
  PointerExit,
  PointerOver,
  BeginDrag,
  Drag,
  EndDrag,
  RootMotion,
  AnimatorIk,
  Count
};

struct TypeInfo {
  struct Cast {
    TypeId Id;
    void* (*To)(Referable*);
  };
  std::string_view Name;
  TypeId Id = nullptr;
  const TypeInfo* Base = nullptr;
  std::vector<engine::Field> Fields;          // inherited ones first
  std::vector<engine::Operation> Operations;  // own ones first
  std::vector<Cast> Casts;                    // to itself, its bases and its interfaces
  uint32_t Hooks = 0;
  int FrameOrder = 0, LateOrder = 0;  // places in the frame, see scene/Order.h
  Referable* (*Create)() = nullptr;   // null for records and abstract classes

  bool Has(Hook hook) const { return Hooks >> int(hook) & 1; }
  void* As(Referable* thing, TypeId id) const {
    for (const Cast& cast : Casts)
      if (cast.Id == id) return cast.To(thing);
    return nullptr;
  }
  bool Is(TypeId id) const {
    for (const Cast& cast : Casts)
      if (cast.Id == id) return true;
    return false;
  }
  const engine::Field* FindField(std::string_view name) const;
  const engine::Operation* FindOperation(std::string_view name) const;
  Referable* Make() const;  // a new one that knows its type

  static void SetType(Referable& thing, const TypeInfo& type) { thing._type = &type; }
};

void ReadRecord(const TypeInfo& type, void* record, const Value& from, const Reading& reading);
Value WriteRecord(const TypeInfo& type, const void* record);

// --- the registry of classes ---
class Types {
 public:
  // Each folder's Register.cpp names its classes here; the name is the class's own, without namespaces.
  template <class... T>
  static void Add();
  static const TypeInfo* Find(std::string_view name);
  static const TypeInfo* Find(TypeId id);
  static std::vector<const TypeInfo*> All();
  // The row of a registered class; throws when it isn't.
  template <class T>
  static const TypeInfo& Of() {
    static const TypeInfo& info = Registered(IdOf<T>(), detail::Spelling<T>());
    return info;
  }

 private:
  static const TypeInfo& Registered(TypeId id, const char* spelling);
  static std::string_view TypeNameOf(const char* spelling);
  static void Register(TypeInfo* type, const TypeInfo* root);  // root: what it stands on when it named no base
};

// --- what follows serves Describe ---
namespace detail {

template <class P>
struct Argument {
  using Stored = std::remove_cvref_t<P>;
  static const Stored& Pass(const Stored& value) { return value; }
};
template <class T>
struct Argument<T*> {
  using Stored = Ref<T>;
  static T* Pass(const Stored& value) { return value.Get(); }
};
template <>
struct Argument<std::string_view> {
  using Stored = std::string;
  static std::string_view Pass(const Stored& value) { return value; }
};

template <class... P>
std::span<const Kind* const> KindsOf() {
  static const std::array<const Kind*, sizeof...(P)> kinds{KindOf<typename Argument<P>::Stored>()...};
  return kinds;
}

template <class R, class... P>
struct Caller {
  static void Call(Referable* self, Operation::Method method, const void* const* arguments) {
    Apply(self, std::bit_cast<R (Referable::*)(P...)>(method), arguments, std::index_sequence_for<P...>());
  }
  template <size_t... I>
  static void Apply(Referable* self, R (Referable::*method)(P...), [[maybe_unused]] const void* const* arguments,
                    std::index_sequence<I...>) {
    (self->*method)(Argument<P>::Pass(*static_cast<const typename Argument<P>::Stored*>(arguments[I]))...);
  }
};

template <class T>
concept Described = requires(Type<T>& type) {
  T::Describe(type);
};

template <class T>
const TypeInfo* RecordOf();
void InheritInto(TypeInfo& info, const TypeInfo& base);
void AddOperation(TypeInfo& info, Operation operation);

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
  using Target = T;
};

}  // namespace detail

template <class... Args>
class SceneEvent;

// Specialised for types with a form of their own: provide `static const Kind* Get()`.
template <class T>
struct SpecialKind;

template <class T>
class Type {
 public:
  explicit Type(TypeInfo& info) : _info(info) {}

  // What the class is derived from, before anything else. Components and assets that say nothing stand on their root.
  template <class B>
  void Base() {
    static_assert(std::is_base_of_v<B, T>);
    Inherit(*BaseInfo<B>());
    _based = true;
  }
  // An interface by which look-ups and references find it.
  template <class I>
  void Implements() {
    static_assert(std::is_base_of_v<I, T>);
    _info.Casts.push_back(
        {IdOf<I>(), [](Referable* thing) -> void* { return static_cast<I*>(static_cast<T*>(thing)); }});
  }
  template <class M, class C>
  void Field(std::string_view name, M C::*member) {
    static_assert(std::is_base_of_v<C, T>);
    M T::*own = member;  // an offset, as this ABI keeps it
    _info.Fields.push_back({name, uint32_t(std::bit_cast<ptrdiff_t>(own)), KindOf<M>()});
  }
  template <class R, class C, class... P>
  void Operation(std::string_view name, R (C::*method)(P...)) {
    R (T::*own)(P...) = method;
    detail::AddOperation(_info, {name, detail::KindsOf<P...>(),
                                 std::bit_cast<engine::Operation::Method>(static_cast<R (Referable::*)(P...)>(own)),
                                 &detail::Caller<R, P...>::Call});
  }
  template <class R, class C, class... P>
  void Operation(std::string_view name, R (C::*method)(P...) const) {
    Operation(name, std::bit_cast<R (C::*)(P...)>(method));
  }
  // Places among the other classes' OnFrame and OnLateFrame; the numbers stand in scene/Order.h.
  void FrameOrder(int place) { _info.FrameOrder = place; }
  void LateOrder(int place) { _info.LateOrder = place; }

 private:
  template <class B>
  static const TypeInfo* BaseInfo() {
    if constexpr (std::is_base_of_v<Referable, B>) return &Types::Of<B>();
    else return detail::RecordOf<B>();
  }
  void Inherit(const TypeInfo& base) { detail::InheritInto(_info, base); }
  friend class Types;
  TypeInfo& _info;
  bool _based = false;
};

}  // namespace engine

#include "engine/data/TypeKinds.h"
