#pragma once

// What the application root starts, saves and ends: the AppContext.
class IAppRootModule {
 public:
  virtual ~IAppRootModule() = default;
  virtual bool IsInitialized() const = 0;
  virtual void Init() = 0;
  virtual void SaveData() = 0;
  virtual void Shutdown() = 0;
};
