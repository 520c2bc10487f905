/*
 * Asks the features in the graphics settings for their passes and counts those named Grayscale:
 * one for an ordinary camera while the switch is on, none for an overlay camera or with the switch
 * off.
 */
#include <gtest/gtest.h>

#include "engine/render/Graphics.h"
#include "world/post/GrayscaleFeature.h"
// Last, for the short names that it brings.
#include "tests/World.h"

TEST(Grayscale, OnlyTheGamesOwnCameraGetsItsPassAndOnlyWhileItIsOn) {
  auto passes = [](bool enabled, bool overlay) {
    GrayscaleFeature::IsEnabled = enabled;
    PassQueue queue;
    CameraView view;
    view.Overlay = overlay;
    for (const Ref<RendererFeature>& feature : Graphics::Settings().Features) {
      feature->Create();
      feature->AddPasses(queue, view);
    }
    return std::ranges::count_if(queue.Passes(),
                                 [](RenderPass* pass) { return pass->Name() == std::string("Grayscale"); });
  };
  EXPECT_EQ(passes(true, false), 1);
  EXPECT_EQ(passes(true, true), 0);
  EXPECT_EQ(passes(false, false), 0);
}
