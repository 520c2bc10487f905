#pragma once

#include <cstdint>
#include <functional>
#include <type_traits>

namespace engine {

struct TypeInfo;

// Anything that a Ref can name: objects, components, assets. Lives on the main thread.
class Referable {
 public:
  Referable();
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  virtual ~Referable();

  // Unique in the running process, never 0, constant for life. Later ones are higher.
  uint32_t Id() const { return _id; }
  const TypeInfo* Info() const { return _type; }

 private:
  friend struct TypeInfo;
  friend class RefBase;
  const TypeInfo* _type = nullptr;
  uint32_t _id;
  uint32_t _slot;
};

// The part of Ref that doesn't depend on the type.
class RefBase {
 public:
  uint32_t Id() const { return _id; }  // of what it named, also after its end; 0 for none

 protected:
  constexpr RefBase() = default;
  explicit RefBase(const Referable* target) : _slot(target ? target->_slot : 0), _id(target ? target->_id : 0) {}
  bool Alive() const { return _id != 0 && _living[_slot] == _id; }
  Referable* Thing() const;  // what it names, whatever its type; null once that is gone
  [[noreturn]] static void Missing(const char* wanted);

  uint32_t _slot = 0;
  uint32_t _id = 0;

 private:
  friend class Referable;
  static uint32_t* _living;  // the id that lives in each slot
};

namespace detail {
template <class T>
constexpr const char* Spelling() {
  return __PRETTY_FUNCTION__;
}
template <class T>
const Referable* AsReferable(const T* target) {
  if constexpr (std::is_base_of_v<Referable, T>) return target;
  else return dynamic_cast<const Referable*>(target);
}
}  // namespace detail

// A stored reference: reads as none once its target is destroyed. T is a class below Referable or an interface that
// such a class implements. Trivially copyable. Using an empty one throws an error that names the wanted type.
template <class T>
class Ref : public RefBase {
 public:
  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  Ref(T* target) : RefBase(target ? detail::AsReferable(target) : nullptr), _target(target) {}
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return Alive() ? _target : nullptr; }
  explicit operator bool() const { return Alive(); }
  T* operator->() const { return Alive() ? _target : (Missing(detail::Spelling<T>()), nullptr); }
  T& operator*() const { return *operator->(); }

  // Two references are equal when they name the same living thing, or both read as none.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  T* _target = nullptr;
};

}  // namespace engine
