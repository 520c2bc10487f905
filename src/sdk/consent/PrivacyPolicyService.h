#pragma once

#include "sdk/consent/PrivacyPolicyTexts.h"
#include "sdk/kernel/Modules.h"
#include "sdk/kernel/SettingsAsset.h"

class PrivacyPolicySettings : public SingletonSettingsAsset<PrivacyPolicySettings> {
 public:
  Ref<Object> WindowTemplate;  // with a PrivacyPolicyController
  PlatformSpecificStringSetting PrivacyPolicyLink, TermsLink;
  PrivacyPolicyTexts Texts;  // those that say something stand in for the window's own

  static void Describe(Type<PrivacyPolicySettings>& type);
};

// The step before everything else: the privacy window until the player has accepted it, then the consent form where
// his region asks for one. The window comes once more when it turns out later that it does.
class IPrivacyPolicyService {
 public:
  static constexpr std::string_view GdprKey = "TessaroGDPR", TcfGdprKey = "TessaroTcfGDPR";  // preferences

  virtual ~IPrivacyPolicyService() = default;
  virtual std::string PrivacyPolicyLink() const = 0;
  virtual std::string TermsOfUseLink() const = 0;
  virtual bool IsGdprAccepted() const = 0;
  virtual bool IsTcfGdprAccepted() const = 0;  // in the wording that announces the consent form
  virtual bool IsTcfGdprNeeded() const = 0;

  virtual Routine InitializeGDPR() = 0;
  virtual void AcceptPrivacyPolicy() = 0;
  virtual void AcceptTcfPrivacyPolicy() = 0;
  virtual void OpenPrivacyPolicyLink() = 0;
  virtual void OpenTermsOfUseLink() = 0;
};

class PrivacyPolicyService : public IPrivacyPolicyService {
 public:
  std::string PrivacyPolicyLink() const override;
  std::string TermsOfUseLink() const override;
  bool IsGdprAccepted() const override;
  bool IsTcfGdprAccepted() const override;
  bool IsTcfGdprNeeded() const override;

  Routine InitializeGDPR() override;
  void AcceptPrivacyPolicy() override;
  void AcceptTcfPrivacyPolicy() override;
  void OpenPrivacyPolicyLink() override;
  void OpenTermsOfUseLink() override;

 private:
  Routine ShowGdpr();

  bool _isGdprWindowConfirmed = false;  // in this run
};

class PrivacyPolicyModuleInstaller : public AbstractModuleInstaller {
 public:
  ModuleType Module() const override { return ModuleType::PrivacyPolicy; }
  Routine Initialize() override;

 protected:
  void InstallModule() override;
};

class PrivacyPolicyModuleConfiguration {
 public:
  static void Configure();
  // Before the SDK starts: the window's texts. Those that say something are laid over the ones set before.
  static void SetPrivacyPolicyTexts(const PrivacyPolicyTexts& texts);
};
