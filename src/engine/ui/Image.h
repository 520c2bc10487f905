#pragma once

#include "engine/render/resources/Texture.h"
#include "engine/ui/Graphic.h"

namespace engine {

// Where a filled image grows to.
enum class ImageFill { Right, Left, Up, Down, Around };
constexpr auto EnumNames(ImageFill) {
  return std::to_array<EnumName>({{"Right", 0}, {"Left", 1}, {"Up", 2}, {"Down", 3}, {"Around", 4}});
}

// A picture on a canvas, or a plain coloured rectangle when it has none. The borders of a picture that has some
// (NAME.sprite.json) keep their size while its middle stretches. Bars and timers show a part of it by FillAmount; the
// borders aren't squeezed by that either.
class Image : public Graphic {
 public:
  Ref<Texture> Sprite;
  bool PreserveAspect = false;  // keeps the picture's proportions inside the rectangle
  ImageFill Fill = ImageFill::Right;
  float FillAmount = 1;   // 0 to 1
  bool Clockwise = true;  // for Around, which starts at the top
  float BorderScale = 1;  // size of the borders, in units a pixel

  void SetSprite(Texture* sprite) { Sprite = sprite; }
  void SetFillAmount(float amount) { FillAmount = amount; }
  void SetNativeSize();  // one unit a pixel

  // The part of its rectangle that the picture takes: smaller with PreserveAspect.
  Rect DrawingRect() const;

  // What a control shows in place of Sprite, while set.
  Ref<Texture> Override;

  void FillMesh(CanvasMesh& mesh) override;
  Texture* MainTexture() const override { return Override ? Override.Get() : Sprite.Get(); }
  bool TakeChanges() override;
  bool Wishes(int axis, LayoutSize& size) override;
  static void Describe(Type<Image>& type);

 private:
  detail::Watch<bool, ImageFill, float, bool, float> _seen;
};

// Any texture, that of a camera or a film for example.
class RawImage : public Graphic {
 public:
  Ref<engine::Texture> Texture;
  Rect Uv{0, 0, 1, 1};  // the part that is shown

  void FillMesh(CanvasMesh& mesh) override { mesh.AddQuad(Area()->Rect(), Color, Uv); }
  engine::Texture* MainTexture() const override { return Texture.Get(); }
  bool TakeChanges() override;
  static void Describe(Type<RawImage>& type);

 private:
  detail::Watch<Rect> _seen;
};

}  // namespace engine
