#pragma once

#include <map>

#include "sdk/kernel/Modules.h"
#include "sdk/kernel/ServicesInitializer.h"

// How long a module took to start, and what in it took the time.
struct ModuleInfo {
  struct TimeRecord {
    bool IsUserDependent;  // spent waiting for the player
    std::string Name;
    float Time;  // seconds
  };
  std::string Name;
  float InitTime = 0;
  std::vector<TimeRecord> Records;

  float UserDependentTime() const;
};

struct TessaroInitInfo {
  float TimeSinceStartup = 0;  // of the program, when the SDK began
  float InitTime = 0;          // of the whole SDK
  std::map<ModuleType, ModuleInfo> ModuleInfos;
};

// Records how long the SDK takes to start. Times are real seconds.
class IInitObserver {
 public:
  virtual ~IInitObserver() = default;
  Event<const TessaroInitInfo&> OnInitDataReady;  // at the end of the start-up

  virtual float CurrentTime() const = 0;  // since the SDK began
  virtual void InitStarted() = 0;
  virtual float InitCompleted() = 0;
  // What took from the start time until now; both return how long.
  virtual float SetModuleUnitInitTime(ModuleType module, const std::string& name, float startTime,
                                      bool isUserDependent) = 0;
  virtual float SetModuleInitTime(ModuleType module, float startTime) = 0;
  // Records the service's own start by itself.
  virtual void SubscribeToInitializer(IInitializable& service, ModuleType module, const std::string& serviceName) = 0;
};

class InitObserver : public IInitObserver {
 public:
  float CurrentTime() const override { return float(engine::Clock::Live() - _timeSinceStartup); }
  void InitStarted() override;
  float InitCompleted() override;
  float SetModuleUnitInitTime(ModuleType module, const std::string& name, float startTime,
                              bool isUserDependent) override;
  float SetModuleInitTime(ModuleType module, float startTime) override;
  void SubscribeToInitializer(IInitializable& service, ModuleType module, const std::string& serviceName) override;

 private:
  struct Initializer {
    std::string Name;
    float InitStartTime;
    ModuleType Module;
  };
  ModuleInfo& InfoOf(ModuleType module);
  void OnStart(IInitializable& service);
  void OnAnswer(IInitializable& service, InitializationStatus status);

  std::map<ModuleType, ModuleInfo> _moduleInfos;
  std::map<IInitializable*, Initializer> _initializers;
  double _timeSinceStartup = 0;
};
