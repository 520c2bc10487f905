#pragma once

#include "Common.h"

class IAppsFlyerListener;

// A plug-in of the attribution service; all that are added under this key go through its start with it.
class IAppsFlyerModule {
 public:
  virtual ~IAppsFlyerModule() = default;
  virtual void Install() = 0;
  virtual void Init() = 0;   // the SDK is initialised; the player may not have answered on his privacy yet
  virtual void Start() = 0;  // it has started
  virtual void SetDebug(bool isDebug) = 0;
  virtual void SetAppsFlyerListener(IAppsFlyerListener* listener) = 0;  // before Init
};

class AbstractAppsFlyerModule : public IAppsFlyerModule {
 public:
  void Install() override;
  void Init() override {}
  void Start() override {}
  void SetDebug(bool) override {}
  void SetAppsFlyerListener(IAppsFlyerListener* listener) override;
  IAppsFlyerListener* AppsFlyerListener() const;

 private:
  Ref<Component> _listener;
};

class MainAppsFlyerModule : public AbstractAppsFlyerModule {};
