/*
 * Holds the SDK's shared state and announces its start once, however often Initialize is called.
 */
#include "sdk/Tessaro.h"

bool Tessaro::_isInitialized = false;
Event<> Tessaro::OnInitialized;
Event<float> Tessaro::InitializationProgress;

::ServiceLocator& Tessaro::ServiceLocator() {
  // Made at the first call and never deleted, so it can still be reached while other statics are
  // destroyed.
  static auto* locator = new ::ServiceLocator;
  return *locator;
}

const Tessaro::Settings* Tessaro::GetSettings() {
  static const Settings settings;
  return &settings;
}

void Tessaro::Initialize() {
  // The flag is set before the events go out: listeners already see IsInitialized() as true, and
  // one that calls Initialize again returns here.
  if (std::exchange(_isInitialized, true)) return;
  InitializationProgress.Raise(1);
  OnInitialized.Raise();
}
