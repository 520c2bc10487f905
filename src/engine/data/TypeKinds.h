/*
 * Builds the Kind for a C++ type at compile time and first use, and fills the TypeInfo rows that
 * Types::Add registers. KindOf picks a ready-made kind for plain types, then a SpecialKind, and
 * otherwise lets MakeKind put one together from the type's form: reference, enumeration, list,
 * optional value, event or record. Kinds refer to elements and records through functions instead
 * of pointers, so tables can refer to each other in a circle. Records get their row from RecordOf
 * at first use, while classes go through Types::Add, bases before the classes derived from them.
 */
#pragma once

// The kinds of the plain types, and the templates behind Type.h. Include Type.h instead.
#include "engine/data/Type.h"

namespace engine {

// Layers by name in content ("Ground", or a list of names), a number in code and saves.
struct LayerMask {
  uint32_t Bits = 0;

  static const LayerMask All, Default;  // Default leaves out layer 2
  // Layer must lie between 0 and 31, as a wider shift of 32 bits is undefined.
  bool Has(int layer) const { return Bits >> layer & 1; }
  operator uint32_t() const { return Bits; }
};
// Defined out here because LayerMask isn't complete inside its own body. 0xfffffffb ends in the
// bits 1011, so bit 2 is the one left out.
inline constexpr LayerMask LayerMask::All{0xffffffff}, LayerMask::Default{0xfffffffb};

namespace detail {

extern const Kind BoolKind, IntKind, UIntKind, Int64Kind, FloatKind, DoubleKind, TextKind, Vec2Kind, Vec3Kind, Vec4Kind,
    QuatKind, ColorKind, Int2Kind, RectKind, BoundsKind, LayerMaskKind, CurveKind, GradientKind, BoolListKind;

// Expects raw memory of the right size and alignment. The brackets in T() matter: they zero plain
// numbers, which new T would leave undefined.
template <class T>
void Construct(void* at) {
  new (at) T();
}
// Ends the value but doesn't free its memory, which stays with the caller.
template <class T>
void Destroy(void* at) {
  static_cast<T*>(at)->~T();
}
// Assigns, so the target must already be constructed.
template <class T>
void Copy(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

// Fills in what any type needs; element, record and reference members stay null for the caller to
// set.
template <class T>
Kind BasicKind(Shape shape, const char* name) {
  Kind kind{shape, name};
  kind.Size = sizeof(T);
  kind.Construct = &Construct<T>;
  kind.Destroy = &Destroy<T>;
  kind.Copy = &Copy<T>;
  return kind;
}

// True when an EnumNames taking the enumeration can be found, also by its argument in the
// enumeration's own namespace.
template <class T>
concept NamedEnum = requires(T value) {
  EnumNames(value);
};

template <class T>
struct ListOf : std::false_type {};
template <class T>
struct ListOf<std::vector<T>> : std::true_type {
  using Element = T;
};
template <class T, size_t N>
struct ListOf<std::array<T, N>> : std::true_type {
  using Element = T;
  // Only arrays have a Count, and MakeKind tells fixed lists from growing ones by it.
  static constexpr size_t Count = N;
};
template <class T>
struct OptionalOf : std::false_type {};
template <class T>
struct OptionalOf<std::optional<T>> : std::true_type {
  using Element = T;
};
template <class T>
struct EventOf : std::false_type {};
template <class... A>
struct EventOf<SceneEvent<A...>> : std::true_type {
  static std::span<const Kind* const> Arguments() { return KindsOf<A...>(); }
};

Kind RefKind(TypeId wanted, const char* spelling);

template <class T>
Kind MakeKind() {
  if constexpr (IsRef<T>::value) {
    return RefKind(IdOf<typename IsRef<T>::Target>(), Spelling<typename IsRef<T>::Target>());
  } else if constexpr (std::is_enum_v<T>) {
    // ReadEnum and WriteValue go through an int pointer, so another size would touch the wrong
    // bytes.
    static_assert(sizeof(T) == sizeof(int), "authored enumerations are plain int");
    Kind kind = BasicKind<T>(Shape::Enum, "a name");
    if constexpr (NamedEnum<T>)
      kind.Names = []() -> std::span<const EnumName> {
        // The value only picks the overload. The result is kept in a static because the span
        // points into it.
        static const auto names = EnumNames(T{});
        return names;
      };
    return kind;
  } else if constexpr (ListOf<T>::value) {
    using E = typename ListOf<T>::Element;
    Kind kind = BasicKind<T>(Shape::List, "a list");
    kind.Element = &KindOf<E>;
    // This asks for the element's kind at once, while Element above is called later. A record with
    // a list of itself gets through, since a record's kind doesn't look at its fields.
    kind.HasReferences = KindOf<E>()->HasReferences;
    if constexpr (requires { ListOf<T>::Count; }) {
      kind.Count = ListOf<T>::Count;
      // Ignores the size, so ReadValue has to compare lengths before it fills the array.
      kind.Resize = [](void* list, size_t) -> void* { return static_cast<T*>(list)->data(); };
    } else {
      // Gives the new first element, since growing may move the storage and make earlier addresses
      // invalid. With the present size it changes nothing, which WriteValue and MoveReferences
      // rely on.
      kind.Resize = [](void* list, size_t size) -> void* {
        static_cast<T*>(list)->resize(size);
        return static_cast<T*>(list)->data();
      };
    }
    kind.SizeOf = [](const void* list) { return static_cast<const T*>(list)->size(); };
    return kind;
  } else if constexpr (OptionalOf<T>::value) {
    using E = typename OptionalOf<T>::Element;
    Kind kind = BasicKind<T>(Shape::Optional, "a value or null");
    kind.Element = &KindOf<E>;
    kind.HasReferences = KindOf<E>()->HasReferences;
    // Keeps a value that is already there, and gives null when asked for size 0.
    kind.Resize = [](void* value, size_t size) -> void* {
      auto& optional = *static_cast<T*>(value);
      if (!size) optional.reset();
      else if (!optional) optional.emplace();
      return size ? &*optional : nullptr;
    };
    kind.SizeOf = [](const void* value) -> size_t { return static_cast<const T*>(value)->has_value(); };
    return kind;
  } else if constexpr (EventOf<T>::value) {
    Kind kind = BasicKind<T>(Shape::Event, "a list of calls");
    kind.Arguments = &EventOf<T>::Arguments;
    kind.HasReferences = true;
    return kind;
  } else {
    static_assert(Described<T>, "a field of this type needs a Describe or a SpecialKind");
    // Calling RecordOf here would run Describe while this kind is still being made; a field that
    // lists the same record would then enter the unfinished static again.
    Kind kind = BasicKind<T>(Shape::Record, "an object");
    kind.Record = &RecordOf<T>;
    kind.HasReferences = true;  // asked of its fields when it matters
    return kind;
  }
}

// A record needs no registration: its table is made when the first class that holds one is.
template <class T>
const TypeInfo* RecordOf() {
  // Making the row and describing it are separate steps, so a call that comes back here during
  // Describe gets the row as far as it is filled.
  static TypeInfo* info = [] {
    auto* made = new TypeInfo;
    made->Name = Spelling<T>();
    made->Id = IdOf<T>();
    return made;
  }();
  static bool described = false;
  if (!described) {
    described = true;  // before, so that a record may hold a list of itself
    Type<T> type(*info);
    T::Describe(type);
  }
  return info;
}

template <class T>
uint32_t HooksOf();

// Whether a class without a Describe of its own stands right on a root, and so has nothing to lose.
template <class C>
constexpr bool OnlyRootDescribes() {
  // Naming Describe on a class without its own finds the inherited one, whose parameter tells
  // whose it is. Below a class Door with its own Describe that is Type<Door>&, so the answer is
  // false and Types::Add stops the build instead of losing Door's fields.
  if constexpr (requires { &C::Describe; })
    return std::is_same_v<decltype(&C::Describe), void (*)(Type<Component>&)> ||
           std::is_same_v<decltype(&C::Describe), void (*)(Type<DataAsset>&)>;
  else return true;
}

}  // namespace detail

template <class T>
const Kind* KindOf() {
  using namespace detail;
  // std::vector<bool> has to be caught in this chain, because ListOf would accept it too and its
  // elements have no addresses.
  if constexpr (std::is_same_v<T, bool>) return &BoolKind;
  else if constexpr (std::is_same_v<T, int>) return &IntKind;
  else if constexpr (std::is_same_v<T, uint32_t>) return &UIntKind;
  else if constexpr (std::is_same_v<T, int64_t>) return &Int64Kind;
  else if constexpr (std::is_same_v<T, float>) return &FloatKind;
  else if constexpr (std::is_same_v<T, double>) return &DoubleKind;
  else if constexpr (std::is_same_v<T, std::string>) return &TextKind;
  else if constexpr (std::is_same_v<T, Vec2>) return &Vec2Kind;
  else if constexpr (std::is_same_v<T, Vec3>) return &Vec3Kind;
  else if constexpr (std::is_same_v<T, Vec4>) return &Vec4Kind;
  else if constexpr (std::is_same_v<T, Quat>) return &QuatKind;
  else if constexpr (std::is_same_v<T, Color>) return &ColorKind;
  else if constexpr (std::is_same_v<T, Int2>) return &Int2Kind;
  else if constexpr (std::is_same_v<T, Rect>) return &RectKind;
  else if constexpr (std::is_same_v<T, Bounds>) return &BoundsKind;
  else if constexpr (std::is_same_v<T, LayerMask>) return &LayerMaskKind;
  else if constexpr (std::is_same_v<T, Curve>) return &CurveKind;
  else if constexpr (std::is_same_v<T, Gradient>) return &GradientKind;
  else if constexpr (std::is_same_v<T, std::vector<bool>>) return &BoolListKind;
  else if constexpr (requires { SpecialKind<T>::Get(); }) return SpecialKind<T>::Get();
  else {
    // One static for each type, so its address stays valid for the whole run and may be kept in
    // fields.
    static const Kind kind = MakeKind<T>();
    return &kind;
  }
}

// Works from left to right. Base<B>() and the roots are looked up as registered classes, so a base
// named after its derived class makes this throw.
template <class... T>
void Types::Add() {
  auto add = []<class C>(C*) {
    // Naming a class twice does no harm.
    if (Find(IdOf<C>())) return;
    auto* info = new TypeInfo;
    info->Name = TypeNameOf(detail::Spelling<C>());
    info->Id = IdOf<C>();
    // The cast to itself comes first; Implements and the bases add theirs behind it.
    info->Casts.push_back({IdOf<C>(), [](Referable* thing) -> void* { return static_cast<C*>(thing); }});
    Type<C> type(*info);
    if constexpr (detail::Described<C>) C::Describe(type);
    else static_assert(detail::OnlyRootDescribes<C>(), "give the class a Describe of its own that names its base");
    // Otherwise Create stays null and Make throws.
    if constexpr (!std::is_abstract_v<C> && std::is_default_constructible_v<C>)
      info->Create = []() -> Referable* { return new C; };
    if constexpr (std::is_base_of_v<Component, C>) info->Hooks = detail::HooksOf<C>();
    // Can be told only after Describe, which sets _based. A named base has already brought its
    // root's row along, so merging the root again would double its fields; Component and DataAsset
    // themselves are left out so they don't inherit from themselves.
    const TypeInfo* root = nullptr;
    if constexpr (std::is_base_of_v<Component, C> && !std::is_same_v<Component, C>)
      root = type._based ? nullptr : &Of<Component>();
    else if constexpr (std::is_base_of_v<DataAsset, C> && !std::is_same_v<DataAsset, C>)
      root = type._based ? nullptr : &Of<DataAsset>();
    Register(info, root);
  };
  (add(static_cast<T*>(nullptr)), ...);
}

}  // namespace engine
