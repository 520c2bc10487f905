#pragma once

#include "Common.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}  // namespace engine

// What the player sees from the first frame until the first real scene is there. Stands in the first scene as a root
// object and fades away by itself.
class LoadingScreen : public Component {
 public:
  Ref<engine::CanvasGroup> Group;
  Ref<engine::RectTransform> Picture;  // covers the screen, whatever its shape; its authored size gives the proportions
  Ref<engine::Image> Bar;              // how far the start-up has come
  Ref<engine::Text> Tip;               // one of Tips
  std::vector<std::string> Tips;
  std::vector<AssetReference> Preload;  // large models of the next scene: workers read them while the services come up
  float FillTime = 0.6f;                // seconds that the whole bar takes at least
  float FadeTime = 0.35f;

  static void Describe(Type<LoadingScreen>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void OnProgress(float progress) { _progress = progress; }
  void OnSceneLoaded(engine::Scene*);

  Vec2 _pictureSize;
  float _progress = 0;
  bool _isLeaving = false;
};
