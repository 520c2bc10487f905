#pragma once

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/ConfigValue.h"

// A record that the remote values fill.
class IRemoteConfigData {
 public:
  virtual ~IRemoteConfigData() = default;
  virtual bool IsPermanent() const = 0;  // filled by the first fetch only
  virtual void UpdateNotify() = 0;

  // Fields whose keys are missing stay as they are: what the class itself says still counts.
  void Fill(const ConfigValues& values);

 protected:
  virtual const engine::TypeInfo& Fields() const = 0;
  virtual void* Record() = 0;
};

// The base of such records. There is one of each class, T, which whoever needs it resolves. Describe names T's remote
// keys:
//
//   class FilterData : public AbstractRemoteData<FilterData> {
//     std::string VelotraceFilter;
//     static void Describe(Type<FilterData>& type) { type.Field("VeloEventsFilter", &FilterData::VelotraceFilter); }
//
// Name the class in content/texts/RemoteDataTypes.txt and in RemoteData.cpp.
template <class T>
class AbstractRemoteData : public IRemoteConfigData {
 public:
  Event<const T&> Updated;

  bool IsPermanent() const override { return true; }
  void UpdateNotify() override { Updated.Raise(static_cast<const T&>(*this)); }
  static void RegisterInstance() {
    Tessaro::Logger().LogInfo("Bind " + NameOfType(typeid(T)));
    Tessaro::ServiceLocator().Bind<T>().FromInstance(std::make_shared<T>());
  }

 protected:
  const engine::TypeInfo& Fields() const override { return *engine::detail::RecordOf<T>(); }
  void* Record() override { return static_cast<T*>(this); }
};

class RemoteDataTypes {
 public:
  static void RegisterAll();  // those that the text asset "RemoteDataTypes" names, one a line
};
