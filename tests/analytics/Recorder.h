#pragma once

#include <gtest/gtest.h>

#include "analytics/framework/AbstractAnalyticsService.h"
#include "analytics/framework/AnalyticsModule.h"
#include "sdk/kernel/Tessaro.h"
#include "tests/World.h"

// An adapter that writes down what reaches its service: `name {"key":1}`, with `!` behind the name when forced.
class Recorder : public AbstractAnalyticsService {
 public:
  explicit Recorder(std::string name = "Velotrace", bool started = true) : _name(std::move(name)) {
    if (started) Answer(InitializationStatus::Success);
  }
  std::string Refused;  // the service throws at this event

  std::string ServiceName() const override { return _name; }
  void Answer(InitializationStatus status) { InvokeOnServiceInitialized(status); }
  std::vector<std::string> Take() { return std::exchange(_sent, {}); }

 private:
  void SendEventToService(const std::string& name, const EventProperties& properties, bool force) override {
    if (name == Refused) throw std::runtime_error("refused");
    _sent.push_back(name + (force ? "!" : "") + (properties.Size() ? " " + WriteJson(properties) : ""));
  }

  std::string _name;
  std::vector<std::string> _sent;
};
using Lines = std::vector<std::string>;

// The analytics module's families, without any of the real services.
struct FamiliesTest : testing::Test {
  void SetUp() override {
    Tessaro::Instance();
    AnalyticsModuleConfiguration::Configure();
    Tessaro::ServiceLocator().ProcessInstallers();
  }
  template <class T>
  static T& Get() {
    return *Tessaro::ServiceLocator().Resolve<T>();
  }
  template <class... Interface, class T>
  static void Enter(T& object) {
    (Tessaro::ServiceLocator().Bind<Interface>().AddInstance(&object), ...);
  }
};
