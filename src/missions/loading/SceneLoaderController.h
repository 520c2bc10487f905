#pragma once

#include "Common.h"

// The scene that is being gone to, for the scenes between.
class SceneLoaderContext {
 public:
  static inline std::string NextSceneName;

  static void Set(std::string_view sceneName) { NextSceneName = sceneName; }
};

// What covers a scene while it is left. Its object starts switched off.
class SceneLoaderView : public Component {
 public:
  float WaitDuration = 0.2f;  // real seconds that it is shown before the load starts

  void Show() { Self()->SetActive(true); }

  static void Describe(Type<SceneLoaderView>& type);
};

// Leaves its scene for another one. It takes one request: whatever comes after it, a second tap for example, is
// ignored.
class SceneLoaderController : public Component {
 public:
  std::string LoaderBootstrapScene = "SceneLoader";  // holds a SceneLoaderBootstrap
  Ref<SceneLoaderView> View;                         // may be none
  SceneEvent<> PrepareLoadEvent;                     // before anything is loaded

  void Load(std::string_view sceneName) { Load(sceneName, false); }  // by way of the loader scene and its jobs
  void LoadDirect(std::string_view sceneName) { Load(sceneName, true); }
  void Load(std::string_view sceneName, bool isDirect);
  bool IsLoading() const { return _locked; }  // it has taken its request

  static void Describe(Type<SceneLoaderController>& type);

 private:
  Routine LoadIE(std::string sceneName);

  bool _locked = false;
};
