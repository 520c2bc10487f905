#pragma once

#include "Common.h"

// The scene that is being gone to, for the scenes between.
class SceneLoaderContext {
 public:
  static inline std::string NextSceneName;
};

// Leaves its scene for another one. It takes one request: whatever comes after it, a second tap for example, is
// ignored.
class SceneLoaderController : public Component {
 public:
  SceneEvent<> PrepareLoadEvent;  // before anything is loaded

  void LoadDirect(std::string_view sceneName);

  static void Describe(Type<SceneLoaderController>& type);

 private:
  Routine LoadIE(std::string sceneName);

  bool _locked = false;
};
