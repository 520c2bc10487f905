#pragma once

#include "Common.h"

enum class InitializationStatus { None = 0, Success = 1, Failed = 2, Warning = 3 };
constexpr auto EnumNames(InitializationStatus) {
  return std::to_array<EnumName>({{"None", 0}, {"Success", 1}, {"Failed", 2}, {"Warning", 3}});
}

// A service that has work to do before it can be used.
class IInitializable {
 public:
  virtual ~IInitializable() = default;
  Event<IInitializable&> OnServiceInitializationStart;
  Event<IInitializable&, InitializationStatus> OnServiceInitialized;  // its answer

  virtual int Priority() const = 0;  // higher ones start first
  virtual bool IsInitialized() const = 0;
  virtual void Initialize(bool isTrackingEnabled) = 0;
};

// The base of such services: do the work in Initialize, after the base's own, and end with InvokeOnServiceInitialized.
class AbstractInitializable : public IInitializable {
 public:
  int Priority() const override { return 0; }
  bool IsInitialized() const override { return _isInitialized; }
  void Initialize(bool /*isTrackingEnabled*/) override { OnServiceInitializationStart.Raise(*this); }

 protected:
  virtual void OnInitialized() {}
  void InvokeOnServiceInitialized(InitializationStatus status);

 private:
  bool _isInitialized = false;
};

// The base of managers that start services, one a frame, and say once how it went.
class ServicesInitializer {
 public:
  virtual ~ServicesInitializer() = default;
  Event<InitializationStatus> OnInitialized;  // when all have answered: Failed when one has

  Routine Initialize(std::vector<IInitializable*> services, bool isTrackingEnabled);
  bool IsInitialized() const { return _isInitialized; }
  // Those that have answered Success.
  const std::vector<IInitializable*>& AvailableServices() const { return _availableServices; }

 protected:
  virtual void AvailableServicesOnCollectionChanged() {}
  virtual void BeforeInitializationCallback(InitializationStatus) {}
  virtual void AfterInitializationCallback(InitializationStatus) {}
  // Says how it went now, with Warning where an answer is still missing. One that comes later is taken all the same.
  void Conclude();

 private:
  void OnServiceInitialized(IInitializable& service, InitializationStatus status);
  void SetAvailable(IInitializable* service, bool available);

  std::vector<IInitializable*> _availableServices, _initializingServices;
  bool _isAnyFailed = false, _isInitialized = false;
};
