/*
 * Measures how long the SDK, its modules and their services take to start, logs each time and
 * gathers them by module. InitStarted sets the zero point and has to come first, since the other
 * times are counted from it; InitCompleted hands the collected data to listeners. Services that
 * are subscribed report through events until they answer.
 */
#include "sdk/kernel/InitObserver.h"

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

float ModuleInfo::UserDependentTime() const {
  float sum = 0;
  for (const TimeRecord& record : Records)
    if (record.IsUserDependent) sum += record.Time;
  return sum;
}

ModuleInfo& InitObserver::InfoOf(ModuleType module) {
  ModuleInfo& info = _moduleInfos[module];
  // The name is filled in at first use, whichever kind of time arrives first.
  if (info.Name.empty()) info.Name = EnumerationsUtility::GetName(module) + "Module";
  return info;
}

void InitObserver::InitStarted() {
  Tessaro::Logger().LogInfo("Start TessaroSDK initialization");
  _timeSinceStartup = Clock::Live();
}

float InitObserver::InitCompleted() {
  float time = CurrentTime();
  Tessaro::Logger().LogInfo(format("TessaroSDK initialization time {}", time));
  OnInitDataReady.Raise({float(_timeSinceStartup), time, _moduleInfos});
  return time;
}

float InitObserver::SetModuleInitTime(ModuleType module, float startTime) {
  float time = InfoOf(module).InitTime = CurrentTime() - startTime;
  Tessaro::Logger().LogInfo(
      format("{} Initialization time: (+{}) {}", EnumerationsUtility::GetName(module), time, CurrentTime()));
  return time;
}

float InitObserver::SetModuleUnitInitTime(ModuleType module, const std::string& name, float startTime,
                                          bool isUserDependent) {
  float time = CurrentTime() - startTime;
  InfoOf(module).Records.push_back({isUserDependent, name, time});
  Tessaro::Logger().LogInfo(
      format("{} time in {} (+{}) {}", name, EnumerationsUtility::GetName(module), time, CurrentTime()));
  return time;
}

void InitObserver::SubscribeToInitializer(IInitializable& service, ModuleType module, const std::string& serviceName) {
  // A service that is subscribed already is left alone, so its handlers aren't added twice. The
  // current time serves as its start until OnStart replaces it.
  if (!_initializers.insert({&service, {serviceName, CurrentTime(), module}}).second) return;
  service.OnServiceInitializationStart.Add(this, &InitObserver::OnStart);
  service.OnServiceInitialized.Add(this, &InitObserver::OnAnswer);
}

void InitObserver::OnStart(IInitializable& service) { _initializers[&service].InitStartTime = CurrentTime(); }

void InitObserver::OnAnswer(IInitializable& service, InitializationStatus status) {
  // None is not an answer yet, so the handlers stay on.
  if (status == InitializationStatus::None) return;
  service.OnServiceInitializationStart.Remove(this, &InitObserver::OnStart);
  service.OnServiceInitialized.Remove(this, &InitObserver::OnAnswer);
  // Taking the entry out lets the same service be subscribed again later. A start at 1.5 and an
  // answer at 2.0 give a record of 0.5 seconds.
  Initializer done = _initializers.extract(&service).mapped();
  SetModuleUnitInitTime(done.Module, done.Name, done.InitStartTime, false);
}
