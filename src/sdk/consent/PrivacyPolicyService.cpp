/*
 * Decides whether the player must see the privacy window, shows it and waits until he accepts.
 * InitializeGDPR sets the order: the consent status first, as the decision depends on it, then the
 * window, then the platform's own form. Two preference keys keep the answers, so an accepted
 * window returns at a later start only if the platform's consent has come to apply and wasn't
 * accepted yet. The module counts as initialized when this whole chain has ended.
 */
#include "sdk/consent/PrivacyPolicyService.h"

#include "engine/data/Preferences.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/consent/IWebPresenter.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"

using engine::Preferences;

namespace {

IConsentManager* ConsentManager() { return Tessaro::ServiceLocator().Resolve<IConsentManager>(); }

void OpenLink(const std::string& url) {
  // Without a presenter the request is dropped.
  if (IWebPresenter* presenter = Tessaro::WebPresenter()) presenter->Show(url);
}

}  // namespace

void PrivacyPolicySettings::Describe(Type<PrivacyPolicySettings>& type) {
  DescribeBase(type);
  type.Field("_windowTemplate", &PrivacyPolicySettings::WindowTemplate);
  type.Field("_privacyPolicyLink", &PrivacyPolicySettings::PrivacyPolicyLink);
  type.Field("_termsLink", &PrivacyPolicySettings::TermsLink);
  type.Field("PrivacyPolicyTexts", &PrivacyPolicySettings::Texts);
}

// --- PrivacyPolicyService --------------------------------------------------------------------------------------------
std::string PrivacyPolicyService::PrivacyPolicyLink() const {
  return PrivacyPolicySettings::Instance().PrivacyPolicyLink.CurrentPlatformValue();
}
std::string PrivacyPolicyService::TermsOfUseLink() const {
  return PrivacyPolicySettings::Instance().TermsLink.CurrentPlatformValue();
}
void PrivacyPolicyService::OpenPrivacyPolicyLink() { OpenLink(PrivacyPolicyLink()); }
void PrivacyPolicyService::OpenTermsOfUseLink() { OpenLink(TermsOfUseLink()); }

bool PrivacyPolicyService::IsGdprAccepted() const { return Preferences::GetInt(GdprKey); }
bool PrivacyPolicyService::IsTcfGdprAccepted() const { return Preferences::GetInt(TcfGdprKey); }
// Needs a bound manager that says he must be asked. While the status is unknown this is false, so
// the window may come once more at a later start.
bool PrivacyPolicyService::IsTcfGdprNeeded() const {
  return !IsTcfGdprAccepted() && ConsentManager() && ConsentManager()->IsUserConsentMutable();
}

// Only sets the key; AcceptPrivacyPolicy, which the window calls next, writes it out.
void PrivacyPolicyService::AcceptTcfPrivacyPolicy() { Preferences::SetInt(TcfGdprKey, 1); }

void PrivacyPolicyService::AcceptPrivacyPolicy() {
  // ShowGdpr waits for this besides the key. Where only the second acceptance is missing, the key
  // is 1 from before, and without the flag the window would vanish at once.
  _isGdprWindowConfirmed = true;
  Preferences::SetInt(GdprKey, 1);
  Preferences::Flush();
}

Routine PrivacyPolicyService::InitializeGDPR() {
  IConsentManager* consent = ConsentManager();
  if (consent) {
    // Must end before the window is decided on. It also ends on a time-out, so a silent platform
    // delays the start but doesn't stop it.
    co_await consent->Initialize();
    if (consent->IsUserConsentRequired())  // it loads while the player reads
      Tessaro::ServiceLocator().Resolve<IRoutineRunner>()->Run(consent->LoadConsentForm());
  }
  co_await ShowGdpr();
  // Called without a check, since it decides for itself whether a form is due.
  if (consent) co_await consent->ShowInitialConsentForm();
}

Routine PrivacyPolicyService::ShowGdpr() {
  IConsentManager* consent = ConsentManager();
  Tessaro::Logger().LogInfo(
      format("GDPR window decision: IsGdprAccepted: {}, IsTcfGdprAccepted: {}, IsUserConsentMutable: {}, "
             "IsUserConsentRequired: {}",
             IsGdprAccepted(), IsTcfGdprAccepted(), consent ? format("{}", consent->IsUserConsentMutable()) : "",
             consent ? format("{}", consent->IsUserConsentRequired()) : ""));
  // Both must be settled: with the first key at 1, the second at 0 and a status of Required, the
  // window comes again.
  if (IsGdprAccepted() && !IsTcfGdprNeeded()) co_return;

  Tessaro::Logger().LogInfo("Request GDPR");
  auto* observer = Tessaro::ServiceLocator().Resolve<IInitObserver>();
  const float start = observer ? observer->CurrentTime() : 0;
  const Object* original = PrivacyPolicySettings::Instance().WindowTemplate.Get();
  if (!original) {
    // Nobody could be asked: the game goes on, but nothing that hands on data starts.
    for (ModuleType module : {ModuleType::Analytics, ModuleType::Advertising})
      Tessaro::ModulesInitializer()->TrySetModuleActive(module, false);
    throw std::runtime_error("PrivacyPolicySettings names no window that can be read");
  }
  Ref<Object> window = Object::Instantiate(original);
  window->Name = "Privacy";
  // The wait below has no time-out, and the button that ends it is in this window, so a change of
  // scene must not take it away.
  window->KeepAcrossScenes();
  co_await Until([this] { return _isGdprWindowConfirmed && IsGdprAccepted(); });
  // Tested again, as the window may have gone during the wait.
  if (window) Object::Destroy(window.Get());
  if (observer) observer->SetModuleUnitInitTime(ModuleType::PrivacyPolicy, "user_gdpr_time", start, true);
}

// --- the module ------------------------------------------------------------------------------------------------------
void PrivacyPolicyModuleInstaller::InstallModule() {
  ServiceLocator().Bind<IPrivacyPolicyService>().AsSingleton<PrivacyPolicyService>();
}

Routine PrivacyPolicyModuleInstaller::Initialize() {
  co_await ServiceLocator().Resolve<IPrivacyPolicyService>()->InitializeGDPR();
  _isInitialized = true;
}

void PrivacyPolicyModuleConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<PrivacyPolicyModuleInstaller>());
}

void PrivacyPolicyModuleConfiguration::SetPrivacyPolicyTexts(const PrivacyPolicyTexts& texts) {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  // The first call binds a copy of its texts, and later ones are laid over it. The window reads
  // them when it is created, so they must be set before it shows.
  if (auto* bound = locator.Resolve<PrivacyPolicyTexts>()) bound->Override(texts);
  else locator.Bind<PrivacyPolicyTexts>().FromInstance(std::make_shared<PrivacyPolicyTexts>(texts));
}
