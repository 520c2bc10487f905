/*
 * Checks the viewport that shows a 3D set as a flat image: the size of its texture, the camera
 * that fills it, and the set's life beside its viewport. SetUp() builds a View with its Set, and a
 * Copy that must show the same texture as the View. The tests then change settings, call Rebuild()
 * and compare both sides.
 */
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Image.h"
#include "menus/preview/Image3DViewport.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct Image3DViewportTest : UiTest {
  void SetUp() override {
    Screen::SetSize(540, 960);
    Open(
        R"({"name": "View", "components": [{"type": "RectTransform", "Width": 300, "Height": 150}, {"type": "RawImage"},
        {"type": "Image3DViewport", "Viewport": ".", "RenderSource": "Set", "ContentRoot": "Set"}],
      "objects": [{"name": "Set", "components": [{"type": "Camera"}, {"type": "Image3DViewportContent", "Owner": ".."}]}]},
      {"name": "Copy", "components": [{"type": "RawImage"}, {"type": "Image3DReprojectorViewport", "Viewport": ".", "Source": "../View"}]})");
    View = &Part<Image3DViewport>("View");
    Set = View->ContentRoot;
  }
  Ref<Image3DViewport> View;
  Ref<Image3DViewportContent> Set;
};

TEST_F(Image3DViewportTest, TheTextureHasTheImagesShapeAndWithoutOneTheCameraRests) {
  // The height follows the image's shape: 256 * 150 / 300 = 128. Without HeightByViewportAspect it
  // stays at 256.
  EXPECT_EQ(View->GetTexture()->Size(), (Int2{256, 128}));
  View->HeightByViewportAspect = false;
  View->Rebuild();
  EXPECT_EQ(View->RenderSource->Target->Size(), (Int2{256, 256}));
  EXPECT_EQ(Part<RawImage>("Copy").Texture, View->GetTexture());

  Graphics::SetLevel(Graphics::Level() ? 0 : 1);
  // A change of the quality level switches the camera off until the next frame.
  EXPECT_FALSE(View->RenderSource->Enabled());
  Frame::Run();
  EXPECT_TRUE(View->RenderSource->Enabled());

  View->Resolution.y = 0;
  View->Rebuild();
  EXPECT_FALSE(View->GetTexture() || Part<RawImage>("Copy").Texture || Camera::Main());
}

TEST_F(Image3DViewportTest, TheSetStandsFarAwayAtItsOwnSizeAndGoesWithItsViewport) {
  // The second round shows that hiding and showing again neither moves nor scales the set.
  for (int shown = 0; shown < 2; ++shown) {
    EXPECT_EQ(Set->Self()->Position(), (Vec3{500, 500, 500}));
    EXPECT_EQ(Set->Self()->WorldScale(), (Vec3{1, 1, 1}));
    View->Self()->SetActive(false);
    Frame::Run();
    EXPECT_FALSE(Set->Self()->Active());
    View->Self()->SetActive(true);
  }
  Set->SetContent(Assets::Load<Object>("models/crate"), true, false);
  const Ref<Object> crate = Set->ContentObject;
  EXPECT_EQ(crate->Position(), Set->Self()->Position());
  Set->SetContent(nullptr, true, true);
  Frame::Run();
  // The Ref turns false once its object is destroyed, so this proves that the old content is gone.
  EXPECT_FALSE(crate);

  Object::Destroy(View->Self());
  Frame::Run(2);
  EXPECT_FALSE(Set);
}

}  // namespace
