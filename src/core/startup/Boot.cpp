#include "core/startup/Boot.h"

#include <clocale>

#include "sdk/kernel/Tessaro.h"

void Boot::Describe(Type<Boot>& type) { type.Field("AppStartScene", &Boot::AppStartScene); }

void Boot::OnCreate() {
  // Numbers read and write the same everywhere, whatever a library has set. The window keeps the screen awake by
  // itself.
  std::setlocale(LC_ALL, "C");
}

void Boot::OnStart() {
  Tessaro::OnInitialized.Add(this, &Boot::OnTessaroInitialized);
  Tessaro::InitializationProgress.Add(this, &Boot::OnInitializationProgress);
  if (Tessaro::IsInitialized()) OnTessaroInitialized();
}

void Boot::Unsubscribe() {
  Tessaro::OnInitialized.Remove(this, &Boot::OnTessaroInitialized);
  Tessaro::InitializationProgress.Remove(this, &Boot::OnInitializationProgress);
}

void Boot::OnTessaroInitialized() {
  Unsubscribe();
  Scenes::Load(AppStartScene);
}
