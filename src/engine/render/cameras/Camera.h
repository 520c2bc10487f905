#pragma once

#include <array>

#include "engine/base/Event.h"
#include "engine/render/resources/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

enum class CameraKind { Game, SceneView, Preview, Reflection };
constexpr auto EnumNames(CameraKind) {
  return std::to_array<EnumName>({{"Game", 0}, {"SceneView", 1}, {"Preview", 2}, {"Reflection", 3}});
}

struct ViewRay {
  Vec3 Origin, Direction;
};

// Looks along its object's forward direction. Cameras draw in the order of their numbers.
class Camera : public Component {
 public:
  float Fov = 60;                // degrees from top to bottom
  float Near = 0.1f, Far = 400;  // metres
  bool Orthographic = false;
  float Size = 5;                    // half the height in metres, when orthographic
  LayerMask Mask = LayerMask::All;   // layers that it sees
  std::array<float, 32> LayerFar{};  // metres up to which each layer is drawn; 0: up to Far
  int Order = 0;
  CameraKind Kind = CameraKind::Game;
  bool Overlay = false;             // drawn over the cameras before it, without a sky of its own
  std::optional<Color> Background;  // instead of the sky; sRGB
  Ref<RenderTexture> Target;        // instead of the screen

  // The first enabled camera that draws the screen; null when there is none.
  static Camera* Main();

  Int2 PixelSize() const;
  Mat4 View() const;  // from the world into the camera's space, which looks along -z
  Mat4 Projection() const;
  // Pixels from the lower left corner, and metres in front of the camera: below 0 it lies behind, and x and y are
  // mirrored.
  Vec3 WorldToScreen(Vec3 point) const;
  ViewRay ScreenToRay(Vec2 pixels) const;

  void SetFov(float degrees) { Fov = degrees; }

  static Event<Camera*> BeforeDraw;          // what is handed to Graphics::Draw now shows for this camera alone
  static const std::vector<Camera*>& All();  // the enabled ones, in their order of drawing
  static void Describe(Type<Camera>& type);

 protected:
  void OnValidate() override;
  void OnEnable() override;
  void OnDisable() override;
};

// The six sides of what a camera sees.
struct Frustum {
  Vec4 Planes[6];  // normal inwards, distance
  static Frustum Of(const Mat4& viewProjection);
  bool Touches(const Bounds& box) const;
};

}  // namespace engine
