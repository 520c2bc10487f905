#include "engine/Engine.h"

#include "engine/data/Assets.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scene.h"

namespace engine {

void StartEngine(const EngineOptions& options) {
  if (!options.Content.empty()) Assets::SetRoot(options.Content);
  RegisterScene();
#ifdef ROOM_DEVICE
  RegisterDevice();
#endif
#ifdef ROOM_INPUT
  RegisterInput();
#endif
#ifdef ROOM_PHYSICS
  RegisterPhysics();
#endif
#ifdef ROOM_NAVIGATION
  RegisterNavigation();
#endif
#ifdef ROOM_ANIMATION
  RegisterAnimation();
#endif
#ifdef ROOM_RENDER
  RegisterRender();
#endif
#ifdef ROOM_UI
  RegisterUi();
#endif
#ifdef ROOM_AUDIO
  RegisterAudio();
#endif
  if (!options.PlayerFolder.empty()) Preferences::Open(options.PlayerFolder);
}

void StopEngine() {
  Scenes::Close();
  Preferences::Flush();
}

}  // namespace engine
