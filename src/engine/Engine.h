#pragma once

#include <filesystem>

namespace engine {

// Starts and ends the engine's rooms. The order of the rooms stands in Engine.cpp.
struct EngineOptions {
  std::filesystem::path PlayerFolder;  // where preferences live
  std::filesystem::path Content;       // empty: found by itself
};

void StartEngine(const EngineOptions& options);
void StopEngine();

// Each room registers its classes, asset loaders and steps of the frame in a function of this form, in its
// Register.cpp.
void RegisterScene();
void RegisterPhysics();
void RegisterNavigation();
void RegisterAnimation();
void RegisterRender();
void RegisterUi();
void RegisterAudio();
void RegisterVideo();
void RegisterInput();
void RegisterDevice();

}  // namespace engine
