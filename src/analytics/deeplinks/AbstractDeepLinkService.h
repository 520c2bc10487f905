#pragma once

#include "analytics/deeplinks/DeepLinkData.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

// Keeps the links that one source has told of. Several are bound under this key.
class IDeepLinkService {
 public:
  IDeepLinkService() = default;
  IDeepLinkService(const IDeepLinkService&) = delete;  // its records call it back
  IDeepLinkService& operator=(const IDeepLinkService&) = delete;
  virtual ~IDeepLinkService() = default;
  virtual void Initialise() = 0;
};

// The same, with its kind of record.
template <class TData>
class IDeepLinkServiceOf : public IDeepLinkService {
 public:
  Event<const TData&> DeepLinkDataUpdated, DeepLinkDataActivated;

  virtual TData& StartupDeepLinkData() = 0;
  virtual TData& LastForegroundDeepLinkData() = 0;
  virtual TData* GetDeepLinkData(DeepLinkType type) = 0;  // null, with an error, for a type that it doesn't keep
};

// The base of these services: from Initialise on it logs and raises what happens to its records.
template <class TData>
class AbstractDeepLinkService : public virtual IDeepLinkServiceOf<TData> {
 public:
  explicit AbstractDeepLinkService(::ServiceLocator& locator = Tessaro::ServiceLocator()) : ServiceLocator(locator) {}

  void Initialise() override {
    LogInfo("Initialising");
    Follow(this->StartupDeepLinkData());
    Follow(this->LastForegroundDeepLinkData());
  }

  TData* GetDeepLinkData(DeepLinkType type) override {
    if (type == DeepLinkType::Startup) return &this->StartupDeepLinkData();
    if (type == DeepLinkType::Foreground) return &this->LastForegroundDeepLinkData();
    Tessaro::Logger().LogError(format("Unknown deep link type: {}", EnumerationsUtility::GetName(type)));
    Tessaro::Logger().LogError("Argument out of range: type");
    return nullptr;
  }

  virtual void Dispose() {
    this->DeepLinkDataUpdated.Clear();
    this->DeepLinkDataActivated.Clear();
    dynamic_cast<MutableDeepLinkData&>(this->StartupDeepLinkData()).Dispose();
    dynamic_cast<MutableDeepLinkData&>(this->LastForegroundDeepLinkData()).Dispose();
  }

 protected:
  void Follow(TData& data) {
    data.Activated.Add(nullptr, [this, &data] { OnDeepLinkDataActivated(data); });
    data.Updated.Add(nullptr, [this, &data] { OnDeepLinkDataUpdated(data); });
  }
  virtual void OnDeepLinkDataActivated(const TData& data) {
    LogInfo("Deep link data activated: ", data);
    this->DeepLinkDataActivated.Raise(data);
  }
  virtual void OnDeepLinkDataUpdated(const TData& data) {
    LogInfo("Deep link data updated: ", data);
    this->DeepLinkDataUpdated.Raise(data);
  }

  // Behind the name of the service's class.
  void LogInfo(std::string_view message, std::string_view argument = "") const {
    Tessaro::Logger().LogInfo([&] { return format("{}: {}{}", NameOfType(typeid(*this)), message, argument); });
  }
  void LogInfo(std::string_view message, const IDeepLinkData& data) const {
    if (Tessaro::Logger().LogLevel() == ILogger::Level::Info) LogInfo(message, data.ToString());
  }

  ::ServiceLocator& ServiceLocator;
};
