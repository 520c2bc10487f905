#pragma once

#include "Common.h"
#include "engine/render/resources/Texture.h"

class Image3DViewportContent;
namespace engine {
class Camera;
class RawImage;
}  // namespace engine

// Shows a small set of the world in an element of a canvas. The set is authored below the viewport with a camera of its
// own, and stands far from everything else while it is shown. Scene Widgets has one.
class Image3DViewport : public Component {
 public:
  Ref<engine::RawImage> Viewport;
  Int2 Resolution{256, 256};           // pixels
  bool HeightByViewportAspect = true;  // in place of the resolution's own height
  Ref<engine::Camera> RenderSource;
  Ref<Image3DViewportContent> ContentRoot;  // the set
  Vec3 ContentPosition{500, 500, 500};
  Event<> UpdateTextureEvent;  // there is a new texture

  engine::RenderTexture* GetTexture() const { return _texture.get(); }  // null when a side comes to 0
  void Rebuild();

  static void Describe(Type<Image3DViewport>& type);

 protected:
  void OnCreate() override { Rebuild(); }
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void ReleaseTexture();
  void OnQualityChanged(int level);
  Routine RestartCameraIE();

  std::unique_ptr<engine::RenderTexture> _texture;
};

// The set of a viewport. It goes back below its owner when that is switched off, and ends with it.
class Image3DViewportContent : public Component {
 public:
  Ref<Image3DViewport> Owner;
  Ref<Object> ContentRoot;  // takes the copies; none: its own object
  Ref<Object> ContentObject;

  void Join();
  // Shows that object, or a copy of it, at its parent's origin.
  void SetContent(Object* content, bool insantiate, bool deletePreviousContent);

  static void Describe(Type<Image3DViewportContent>& type);

 protected:
  void OnFrame() override;
};

// Shows what another viewport shows, without drawing it again.
class Image3DReprojectorViewport : public Component {
 public:
  Ref<Image3DViewport> Source;
  Ref<engine::RawImage> Viewport;

  void OnTextureUpdate();

  static void Describe(Type<Image3DReprojectorViewport>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};
