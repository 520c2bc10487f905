#pragma once

#include <map>

#include "Common.h"

// The publisher's services by their interfaces.
class ServiceLocator {
 public:
  template <class T>
  void Bind(T* instance) { _instances[engine::IdOf<T>()] = instance; }
  template <class T>
  T* Resolve() const {  // null when nothing is bound
    auto found = _instances.find(engine::IdOf<T>());
    return found == _instances.end() ? nullptr : static_cast<T*>(found->second);
  }

 private:
  std::map<engine::TypeId, void*> _instances;
};
