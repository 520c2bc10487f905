#pragma once

#include "sdk/kernel/ServiceInstaller.h"
#include "sdk/kernel/SettingsAsset.h"

// The debug panel as a module of the SDK. Nothing opens it yet, and no module fills its pages.
namespace TessaroSDK::Module::Debug {

class TSSDKDebug;

class TessaroDebug {
 public:
  static constexpr bool IsDebug = false;
};

class DebugModuleSettings : public SingletonSettingsAsset<DebugModuleSettings> {
 public:
  static inline Event<bool> OnDebugAvailabilityStatusChanged;

  bool IsDebugEnabled() const { return _isDebugEnabled; }
  void SetIsDebugEnabled(bool enabled);
  bool ExpandDebugPanelByDefault() const { return _expandDebugPanelByDefault; }

  static void Describe(Type<DebugModuleSettings>& type);

 private:
  bool _isDebugEnabled = true, _expandDebugPanelByDefault = false;
};

// A developer's choices, kept in the preferences for registrars that want them.
class DebugSettings {
 public:
  static bool IsFold();
  static void SetIsFold(bool fold);
  static int FontSize();
  static void SetFontSize(int size);
  static bool IsDebugModules();
  static void SetIsDebugModules(bool debug);
};

// What the SDK is made of.
class PackageData : public SingletonSettingsAsset<PackageData> {
 public:
  struct PackageInfo {
    std::string Package, DisplayName, Version;

    std::string DebugName() const;  // the display name without "TessaroSDK."
    static void Describe(Type<PackageInfo>& type);
  };
  const std::vector<PackageInfo>& Packages() const { return _packages; }

  static void Describe(Type<PackageData>& type);

 private:
  std::vector<PackageInfo> _packages;
};

// The base of what adds a module's rows to the panel.
class DebugRegistrarBase {
 public:
  virtual ~DebugRegistrarBase() = default;

 protected:
  static TSSDKDebug& Debug();
  static bool IsActive() { return true; }  // the checks of rows that need none of their own
  static bool IsUpdateNeeded() { return false; }
};

class DebugInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Debug; }

  static void InitializeAllDebugRegistrars() {}

 protected:
  void Install() override {}
};

class DebugConfiguration {
 public:
  static void Configure() {}
};

void RegisterTypes();  // all of this folder

}  // namespace TessaroSDK::Module::Debug
