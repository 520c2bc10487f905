#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <typeindex>

#include "Common.h"

class IServiceInstaller;
class ServiceLocator;

// A class's own name, without its namespaces: log texts and the order of equal services go by it.
std::string NameOfType(const std::type_info& type);

// Into the SDK's log, for the templates below.
void LogLocatorError(const std::string& text);

// A service that looks its neighbours up, right after the locator has made it.
class IResolvable {
 public:
  virtual ~IResolvable() = default;
  virtual void ResolveDependencies(ServiceLocator& locator) = 0;
};

// --- what a binding gives ---
template <class T>
class IResolveStrategy {
 public:
  virtual ~IResolveStrategy() = default;
  virtual T* Resolve(ServiceLocator& locator) = 0;
  virtual std::vector<T*> ResolveMany(ServiceLocator& locator) {
    T* only = Resolve(locator);
    return only ? std::vector<T*>{only} : std::vector<T*>();
  }
};

// One given thing. An object or component that has been destroyed since reads as nothing.
template <class T>
class InstanceResolveStrategy : public IResolveStrategy<T> {
 public:
  explicit InstanceResolveStrategy(std::shared_ptr<T> instance) : _instance(std::move(instance)) {
    if constexpr (std::is_polymorphic_v<T>) _mortal = dynamic_cast<engine::Referable*>(_instance.get());
  }
  T* Resolve(ServiceLocator&) override { return _mortal.Id() && !_mortal ? nullptr : _instance.get(); }

 private:
  std::shared_ptr<T> _instance;
  Ref<engine::Referable> _mortal;
};

template <class T>
class MethodResolveStrategy : public IResolveStrategy<T> {
 public:
  explicit MethodResolveStrategy(std::function<T*()> getter) : _getter(std::move(getter)) {}
  T* Resolve(ServiceLocator&) override { return _getter ? _getter() : nullptr; }

 private:
  std::function<T*()> _getter;
};

// Makes one I when it is first asked for.
template <class T, class I>
class SingletonResolveStrategy : public IResolveStrategy<T> {
 public:
  T* Resolve(ServiceLocator& locator) override {
    if (_instance) return _instance.get();
    _instance = std::make_unique<I>();
    if constexpr (std::is_base_of_v<IResolvable, I>) _instance->ResolveDependencies(locator);
    return _instance.get();
  }

 private:
  std::unique_ptr<I> _instance;
};

// Makes a new I each time; all of them live as long as the binding.
template <class T, class I>
class TransientResolveStrategy : public IResolveStrategy<T> {
 public:
  T* Resolve(ServiceLocator& locator) override {
    I* made = _made.emplace_back(std::make_unique<I>()).get();
    if constexpr (std::is_base_of_v<IResolvable, I>) made->ResolveDependencies(locator);
    return made;
  }

 private:
  std::vector<std::unique_ptr<I>> _made;
};

// Several under one key; only ResolveMany gives them.
template <class T>
class MultipleInstancesResolveStrategy : public IResolveStrategy<T> {
 public:
  void Add(std::shared_ptr<T> instance) { _instances.emplace_back(std::move(instance)); }
  T* Resolve(ServiceLocator&) override {
    LogLocatorError(
        format("No option to resolve single instance for {} {}", NameOfType(typeid(T)), NameOfType(typeid(*this))));
    return nullptr;
  }
  std::vector<T*> ResolveMany(ServiceLocator& locator) override {
    std::vector<T*> all;
    for (InstanceResolveStrategy<T>& each : _instances)
      if (T* instance = each.Resolve(locator); instance && !std::ranges::count(all, instance)) all.push_back(instance);
    return all;
  }

 private:
  std::vector<InstanceResolveStrategy<T>> _instances;
};

// --- bindings ---
// A binding, whatever its key.
class IBindInfo {
 public:
  virtual ~IBindInfo() = default;

  // Whether what is bound here is a T too; makes nothing. Only a catch clause can tell without an object.
  template <class T>
  bool Gives() const {
    try {
      ThrowKey();
    } catch (T*) {
      return true;
    } catch (...) {
    }
    return false;
  }
  template <class T>
  T* ResolveAs() {  // null when it isn't one
    if (!Gives<T>()) return nullptr;
    try {
      ThrowResolved();
    } catch (T* resolved) {
      return resolved;
    }
    return nullptr;
  }

 private:
  virtual void ThrowKey() const = 0;
  virtual void ThrowResolved() = 0;
};

// What a service is bound to. Instances that are given as plain pointers stay their owner's.
//
//   locator.Bind<IDataSaver>().AsSingleton<PreferenceDataSaver>();
template <class T>
class BindInfo : public IBindInfo {
 public:
  explicit BindInfo(ServiceLocator& locator) : _locator(locator) {}

  template <class I>
  BindInfo& AsSingleton(bool lazyInitiate = true);  // one I, made now or when it is first resolved
  template <class I>
  BindInfo& AsTransient() {
    return Set(std::make_unique<TransientResolveStrategy<T, I>>());
  }
  BindInfo& FromMethod(std::function<T*()> getter) {
    return Set(std::make_unique<MethodResolveStrategy<T>>(std::move(getter)));
  }
  BindInfo& FromInstance(std::shared_ptr<T> instance) {
    return Set(std::make_unique<InstanceResolveStrategy<T>>(std::move(instance)));
  }
  template <class U>
  BindInfo& FromInstance(U* instance) {  // null when it is no T
    if constexpr (std::is_convertible_v<U*, T*>) return FromInstance(Unowned(instance));
    else return FromInstance(Unowned(dynamic_cast<T*>(instance)));
  }
  // One more under this key. Throws when the key already holds a single one.
  BindInfo& AddInstance(std::shared_ptr<T> instance);
  BindInfo& AddInstance(T* instance) { return AddInstance(Unowned(instance)); }

  T* Resolve() {
    if (_strategy) return _strategy->Resolve(_locator);
    Missing();
    return nullptr;
  }
  std::vector<T*> ResolveMany() {
    if (_strategy) return _strategy->ResolveMany(_locator);
    Missing();
    return {};
  }

 private:
  static std::shared_ptr<T> Unowned(T* instance) { return std::shared_ptr<T>(std::shared_ptr<void>(), instance); }
  static void Missing() {
    LogLocatorError("[ServiceLocator] No resolve strategy was presented for " + NameOfType(typeid(T)));
  }
  void ThrowKey() const override { throw static_cast<T*>(nullptr); }
  void ThrowResolved() override {
    T* resolved = Resolve();
    throw resolved;
  }
  BindInfo& Set(std::unique_ptr<IResolveStrategy<T>> strategy);

  ServiceLocator& _locator;
  std::unique_ptr<IResolveStrategy<T>> _strategy;
};

// --- the locator ---
// The SDK's services by their types, as a rule interfaces. What was never bound resolves to null: test for it.
class ServiceLocator {
 public:
  ServiceLocator();
  ~ServiceLocator();

  template <class T>
  BindInfo<T>& Bind();  // the key's one binding
  template <class T>
  BindInfo<T>& Bind(T* instance) {
    return Bind<T>().FromInstance(instance);
  }
  template <class T>
  bool UnBind();
  template <class T>
  T* Resolve() {
    BindInfo<T>* found = Find<T>();
    return found ? found->Resolve() : nullptr;
  }
  template <class T>
  T* ResolveInterface() {  // the first of ResolveAll
    std::vector<T*> all = ResolveAll<T>();
    return all.empty() ? nullptr : all.front();
  }
  // Whatever is a T, also when it is bound under a key below it, each once, in the order of binding. Slow: for
  // start-up.
  template <class T>
  std::vector<T*> ResolveAll();
  // All that were added under this very key, and without such a key ResolveAll.
  template <class T>
  std::vector<T*> ResolveMany() {
    BindInfo<T>* found = Find<T>();
    return found ? found->ResolveMany() : ResolveAll<T>();
  }

  // One of each class. It installs at once when its priority is Instant, else when the SDK starts.
  void AddInstaller(std::unique_ptr<IServiceInstaller> installer);
  template <class I>
  void RemoveInstaller() {
    RemoveInstaller(typeid(I));
  }
  void ProcessInstallers();  // those that wait, lowest priority first

  // Calls back once, when the key is next told what it gives.
  template <class T>
  void SubscribeToBind(std::function<void(BindInfo<T>&)> callback);

  void Dispose();  // forgets all bindings

 private:
  template <class T>
  friend class BindInfo;
  struct InstallerInfo {
    std::type_index Type;
    std::unique_ptr<IServiceInstaller> Installer;
    bool IsInstalled;
  };

  template <class T>
  BindInfo<T>* Find() const {
    auto found = _dependencies.find(engine::IdOf<T>());
    return found == _dependencies.end() ? nullptr : static_cast<BindInfo<T>*>(found->second);
  }
  void AddBindSubscriber(engine::TypeId key, const std::string& name, std::function<void(IBindInfo&)> callback);
  void OnResolveStrategyDefined(engine::TypeId key, IBindInfo& binding);
  void RemoveInstaller(std::type_index type);
  void Install(InstallerInfo& info);

  std::vector<std::unique_ptr<IBindInfo>> _bindings;  // in the order of binding
  std::map<engine::TypeId, IBindInfo*> _dependencies;
  std::vector<std::unique_ptr<InstallerInfo>> _installers;
  std::vector<std::unique_ptr<InstallerInfo>> _removed;  // what they have installed may still point to them
  std::map<engine::TypeId, std::function<void(IBindInfo&)>> _bindSubscribers;
};

// --- behind the templates ---
template <class T>
BindInfo<T>& ServiceLocator::Bind() {
  if (BindInfo<T>* found = Find<T>()) return *found;
  auto* binding = new BindInfo<T>(*this);
  _bindings.emplace_back(binding);
  _dependencies.emplace(engine::IdOf<T>(), binding);
  return *binding;
}

template <class T>
bool ServiceLocator::UnBind() {
  BindInfo<T>* found = Find<T>();
  if (!found) return false;
  _dependencies.erase(engine::IdOf<T>());
  std::erase_if(_bindings, [found](const auto& binding) { return binding.get() == found; });
  return true;
}

template <class T>
std::vector<T*> ServiceLocator::ResolveAll() {
  std::vector<T*> all;
  for (size_t i = 0; i < _bindings.size(); ++i)  // making one may bind more
    if (T* resolved = _bindings[i]->template ResolveAs<T>(); resolved && std::ranges::count(all, resolved) == 0)
      all.push_back(resolved);
  return all;
}

template <class T>
void ServiceLocator::SubscribeToBind(std::function<void(BindInfo<T>&)> callback) {
  if (!callback) return LogLocatorError("Callback cannot be null.");
  AddBindSubscriber(engine::IdOf<T>(), NameOfType(typeid(T)), [callback = std::move(callback)](IBindInfo& binding) {
    callback(static_cast<BindInfo<T>&>(binding));
  });
}

template <class T>
BindInfo<T>& BindInfo<T>::Set(std::unique_ptr<IResolveStrategy<T>> strategy) {
  _strategy = std::move(strategy);
  _locator.OnResolveStrategyDefined(engine::IdOf<T>(), *this);
  return *this;
}

template <class T>
template <class I>
BindInfo<T>& BindInfo<T>::AsSingleton(bool lazyInitiate) {
  if (dynamic_cast<SingletonResolveStrategy<T, I>*>(_strategy.get())) {
    LogLocatorError("Singleton already registered for " + NameOfType(typeid(T)));
    return *this;
  }
  auto strategy = std::make_unique<SingletonResolveStrategy<T, I>>();
  if (!lazyInitiate) strategy->Resolve(_locator);
  return Set(std::move(strategy));
}

template <class T>
BindInfo<T>& BindInfo<T>::AddInstance(std::shared_ptr<T> instance) {
  if (!_strategy) Set(std::make_unique<MultipleInstancesResolveStrategy<T>>());
  auto* several = dynamic_cast<MultipleInstancesResolveStrategy<T>*>(_strategy.get());
  if (!several) throw std::logic_error(NameOfType(typeid(T)) + " is bound to a single instance already");
  several->Add(std::move(instance));
  return *this;
}
