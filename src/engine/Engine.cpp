#include "engine/Engine.h"

#include <malloc.h>

#include "engine/data/Assets.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scene.h"

namespace engine {

void StartEngine(const EngineOptions& options) {
  // Memory comes from the system in large steps: small ones cost a fifth of the start.
  mallopt(M_TOP_PAD, 64 << 20);
  mallopt(M_ARENA_MAX, 1);  // each worker would keep some for itself: 10 MB by the time the menu stands
  if (!options.Content.empty()) Assets::SetRoot(options.Content);
  RegisterScene();
  RegisterDevice();
  RegisterInput();
  RegisterPhysics();
  RegisterNavigation();
  RegisterAnimation();
  RegisterRender();
  RegisterUi();
  RegisterAudio();
  RegisterVideo();
  if (!options.PlayerFolder.empty()) Preferences::Open(options.PlayerFolder);
}

void StopEngine() {
  Scenes::Close();
  Preferences::Flush();
  Preferences::Finish();
}

}  // namespace engine
