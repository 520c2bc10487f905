#pragma once

#include <functional>

#include "Common.h"

// Things that are used again instead of being made anew. Whoever takes one gives it back with Release.
//
//   ObjectPool<Spark> pool({.Create = [] { return Object::Instantiate(spark); },
//                           .Take = [](Spark& spark) { spark.Self()->SetActive(true); },
//                           .Return = [](Spark& spark) { spark.Self()->SetActive(false); }});
template <class T>
class ObjectPool : public engine::Referable {
 public:
  struct Calls {
    std::function<T*()> Create;
    std::function<void(T&)> Take{}, Return{};
    std::function<void(T&)> Discard = [](T& thing) { Object::Destroy(thing.Self()); };  // those beyond the most
  };

  explicit ObjectPool(Calls calls, size_t defaultCapacity = 10, size_t maxSize = 10000)
      : _calls(std::move(calls)), _maxSize(maxSize) {
    _free.reserve(defaultCapacity);
  }

  T* Get() {
    while (!_free.empty() && !_free.back()) _free.pop_back();  // ended with its scene
    T* thing = nullptr;
    if (_free.empty()) {
      thing = _calls.Create();
      if (++_made > _free.capacity()) _free.reserve(2 * _made);  // now, not when they all come back
    } else {
      thing = _free.back().Get();
      _free.pop_back();
    }
    if (thing && _calls.Take) _calls.Take(*thing);
    return thing;
  }

  void Release(T* thing) {
    if (std::find(_free.begin(), _free.end(), thing) != _free.end()) return;
    if (_calls.Return) _calls.Return(*thing);
    if (_free.size() < _maxSize) _free.push_back(thing);
    else _calls.Discard(*thing);
  }

  void Clear() {  // discards those that wait
    for (Ref<T> thing : std::exchange(_free, {}))
      if (thing) _calls.Discard(*thing);
  }

  size_t CountInactive() const { return _free.size(); }

 private:
  Calls _calls;
  size_t _maxSize, _made = 0;
  std::vector<Ref<T>> _free;
};

// A component that goes back to its pool by itself. Whoever makes it sets Pool.
template <class T>
class PooledObject : public Component {
 public:
  Ref<ObjectPool<T>> Pool;

  virtual void Release() = 0;  // hands itself to Pool
};
